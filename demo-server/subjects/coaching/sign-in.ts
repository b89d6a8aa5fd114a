/*
 * Provides the forms that coaching visitors may see and signs them in by mobile number or PIN.
 * openFields picks the rows of the login or registration form, built from the tenant's field
 * definitions. signInByNumber finds the account, takes the general reply of fieldReply and
 * reshapes its fields and user masters. isCoach is the test by which the other coaching code finds
 * coaches.
 */
import { fieldReply } from '#demo-server/subjects/sign-in/field-reply';
import { definitionsOf } from '#demo-server/subjects/users/definitions';
import { fieldRow, registrationRows } from '#demo-server/subjects/users/field-rows';
import type { Account, Call, Tenant } from '#demo-server/world';
import type { CoachingSignInRequest, FieldConfigurationRow } from '#protocol/coaching/sign-in';
import type { V10Reply } from '#protocol/sign-in/v10-record';

/** The fields of the sign-in form: a mobile number with a password, or a PIN. */
function loginRows(tenant: Tenant): FieldConfigurationRow[] {
  const { definitions } = definitionsOf(tenant);
  // Inactive definitions drop out, so switching a field off in the definitions also takes it off
  // the form.
  const named = (name: string) => definitions.filter((one) => one.isActive && one.name === name);
  const secret = {
    IsCompulsory: true,
    Allow_Special_Characters: false,
    MinLength: 0,
    MaxLength: 0,
  };
  // The fixed values are spread last, so they win over what the definition says about length and
  // special characters.
  const passwords = named('Password').map((one) => ({ ...fieldRow(one, 1), ...secret }));
  // The first password row is the pattern for the country and PIN rows below, which override only
  // some of its members. Without an active password field, neither of the two appears.
  const [password] = passwords;
  const countries = {
    UserMasterAndFieldName: 'CountryCode',
    Label: 'Country',
    ControlName: 'LISTVIEW',
    UserMasterOrField: 'UserMaster',
    Ref_UserMaster_Or_Field_ID: 'M0001',
  };
  const pin = {
    UserMasterAndFieldName: 'MPIN',
    Description: 'MPIN',
    Label: 'Or your PIN alone',
    Ref_UserMaster_Or_Field_ID: 'F0090',
    IsDuplicateAllowed: true,
  };
  return [
    ...passwords,
    ...named('Mobile Number').map((one) => ({
      ...fieldRow(one, 2),
      Description: '0123456789',
      Placeholder: '0123456789',
      ValidationMessage: 'Your number has ten digits.',
      IsCompulsory: true,
      Allow_Numeric: true,
      Allow_Special_Characters: true,
      SpecialCharacters: '^[0-9]{10}$',
      MinLength: 0,
      MaxLength: 0,
    })),
    ...(password
      ? [
          { ...password, ...countries },
          { ...password, ...pin },
        ]
      : []),
  ];
}

/** The fields of forms that visitors may see; undefined for forms of the administration. */
export function openFields({ tenant, query }: Call): FieldConfigurationRow[] | undefined {
  // Accepts any casing; a missing type ends as undefined, like an unknown one.
  const type = query.get('ConfigurationType')?.toUpperCase();
  if (type === 'LOGIN') return loginRows(tenant);
  return type === 'REGISTRATION' ? registrationRows(tenant) : undefined;
}

/** An account's PIN. They count from 4001, in the order of the accounts. */
const pinOf = ({ accounts }: Tenant, account: Account) => String(4001 + accounts.indexOf(account));

/**
 * Signs in by a mobile number. Later requests are signed with the nickname in the reply, without a
 * secret.
 */
export function signInByNumber({ tenant, body }: Call): V10Reply {
  const { userFieldValue, Password } = body as CoachingSignInRequest;
  // With a number, number and password must both fit one account. Without one, Password is read as
  // a PIN: 4003 is the third account, since indexOf gives 2. Changing the order of the accounts
  // therefore changes their PINs.
  const account = tenant.accounts.find((one) =>
    userFieldValue
      ? one.person.MobileNumber === userFieldValue && one.password === Password
      : pinOf(tenant, one) === Password,
  );
  // No match and an account that isn't active get the same message.
  if (account?.state !== 'active') return { Message: 'USERANDPASSWORDINCORRECT' };
  const { FieldValues, UserMasters, ...reply } = fieldReply(account, '');
  // Serves as the pattern for the Nickname row, which carries the account's UserCode; if the reply
  // has no fields, that row is left out.
  const [first] = FieldValues ?? [];
  return {
    ...reply,
    FieldValues: [
      ...(FieldValues ?? []).filter(({ userFieldName }) => userFieldName !== 'Password'),
      ...(first
        ? [{ ...first, userFieldName: 'Nickname', userFieldStartValue: account.person.UserCode }]
        : []),
    ],
    UserMasters: [
      ...(UserMasters ?? []).filter(({ UserMaster }) => UserMaster !== 'UserType'),
      {
        Ref_UserMaster_ID: 90,
        UserMaster: 'UserType',
        Ref_UserMasterData_ID: 900,
        UserMasterData: account.person.UserType,
        Sequence: 90,
      },
    ],
  };
}

/**
 * Compares exactly, casing included.
 */
export const isCoach = (account: Account) => account.person.UserType === 'Coach';
