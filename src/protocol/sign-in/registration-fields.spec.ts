import {
  fits,
  RegistrationFormUtil,
  type UserFieldConfigRow,
  type UserFieldDefinition,
} from '#protocol/sign-in/registration-fields';
import {
  maskedEmail,
  maskedMobile,
  mobileNumber,
  registrationRecord,
} from '#protocol/sign-in/sign-up';

const mapUserFieldConfig = (rows: readonly UserFieldConfigRow[]) =>
  RegistrationFormUtil.mapUserFieldConfig(rows);
const createUserFieldForm = (fields: readonly UserFieldDefinition[]) =>
  RegistrationFormUtil.createUserFieldForm(fields);

function row(name: string, changes: Partial<UserFieldConfigRow> = {}): UserFieldConfigRow {
  return {
    UserMasterAndFieldName: name,
    Description: '',
    Label: name,
    ControlName: 'Textbox',
    SpecialCharacters: '',
    IsCompulsory: true,
    ControlIconClass: '',
    Sequence: 1,
    UserMasterOrField: 'UserField',
    VisibleAfterBtnClick: false,
    MinLength: 0,
    MaxLength: 0,
    Allow_Numeric: false,
    Allow_Special_Characters: false,
    TextboxRows: 0,
    ParentUserFieldCode: null,
    IsDuplicateAllowed: false,
    Ref_UserMaster_Or_Field_ID: `ID-${name}`,
    ...changes,
  };
}

it.each([
  ['12a', { Allow_Special_Characters: true, SpecialCharacters: '^[0-9]+$' }, false],
  ['123', { Allow_Special_Characters: true, SpecialCharacters: '^[0-9]+$' }, true],
  ['a1b', { Allow_Special_Characters: true, SpecialCharacters: '[0-9]' }, true],
  ['a1b', { Allow_Special_Characters: true, SpecialCharacters: '[' }, true],
  ['x', { SpecialCharacters: '^[0-9]+$' }, true],
  ['x', { Allow_Special_Characters: true, SpecialCharacters: null }, true],
  ['ab', { MinLength: 3 }, false],
  ['abcd', { MinLength: 3, MaxLength: 3 }, false],
])('judges "%s" by %j', (value, changes, isFit) => {
  const rules = createUserFieldForm(mapUserFieldConfig([row('Any Field', changes)]) ?? []);
  expect(fits(value, rules?.['AnyField'])).toBe(isFit);
});

it('knows fields that wait for another one', () => {
  const fields = mapUserFieldConfig([row('Email ID'), row('OTP', { ParentUserFieldCode: '12' })]);
  expect(fields).toMatchObject([
    { controlName: 'EmailID', parentID: '', enableRequired: true, enableResendBtn: false },
    { controlName: 'OTP', parentID: '12', enableRequired: false, enableResendBtn: true },
  ]);
});

it('makes nothing of an empty configuration', () => {
  expect(mapUserFieldConfig([])).toBeNull();
  expect(createUserFieldForm([])).toBeNull();
});

it('writes the record of a new user', () => {
  const fields = mapUserFieldConfig([
    row('Email ID'),
    row('Mobile Number'),
    row('State', { UserMasterOrField: 'UserMaster' }),
    row('Send', { ControlName: 'Button' }),
    row('Password'),
    row('Middle Name'),
  ]);
  const values = { EmailID: 'a@b.example', MobileNumber: '612', State: '7', Send: 'x' };
  const own = { domainID: 1, userID: 0, password: 42, countryCode: '+31' };
  const record = registrationRecord(fields ?? [], values, own);
  expect(record.userMasterDataIDs).toBe('7~GUEST');
  expect(
    record.userFieldMapping.map((one) => [one.userFieldCode, one.userFieldStartValue]),
  ).toEqual([
    ['id-email id', 'a@b.example'],
    ['id-mobile number', '+31612'],
    ['id-password', '42'],
  ]);
});

it.each([
  ['anna@b.example', 1, 'a**a@b.example'],
  ['ab@b.example', 1, 'ab@b.example'],
  ['abcdef@b.example', 2, 'ab**ef@b.example'],
  ['abcd@b.example', 2, 'abcd@b.example'],
])('hides most of %s, and keeps its order within Arabic text', (email, shown, masked) => {
  expect(maskedEmail(email, shown)).toBe(`\u200e${masked}`);
  expect(maskedMobile('0123456789')).toBe('\u200e012****789');
});

it.each([
  ['+94', '0771234567', '+94771234567'],
  ['+94', '771234567', '+94771234567'],
  ['+225', '0701234567', '+2250701234567'],
  ['', '0612345678', '0612345678'],
])('dials a number of %s, written as %s: %s', (code, typed, number) => {
  expect(mobileNumber(code, typed)).toBe(number);
});
