import type { UserMasterValue, UserRecord } from '#protocol/sign-in/user-record';

interface FieldValue {
  readonly userFieldName: string;
  readonly userFieldStartValue: string | null;
  readonly Ref_User_ID: number;
  readonly userAccessLevel: string;
}

interface MasterValue {
  readonly Ref_UserMaster_ID: number;
  readonly UserMaster: string;
  readonly Ref_UserMasterData_ID: number;
  readonly UserMasterData: string;
  readonly Sequence: number;
}

/** The reply of newer servers to a sign-in, with the user's configured fields and user masters. */
export interface V10Reply {
  readonly Message: string;
  readonly FieldValues?: readonly FieldValue[] | null;
  readonly UserMasters?: readonly MasterValue[] | null;
}

const plain = (text: string | null | undefined) => (text ?? '').replace(/\s/g, '').toLowerCase();

/** Whether a message reports a successful sign-in. Servers differ in its blanks and capitals. */
export function isWelcome(message: string): boolean {
  return ['User Login Successful.', 'LOGIN'].some((one) => plain(one) === plain(message));
}

/**
 * The user's record from the reply of a newer server; null for an empty one. After a single
 * sign-on, the field for the password holds the secret that signs later requests.
 */
export function recordOf(
  reply: V10Reply | null,
  by: 'password' | 'sign-on' = 'password',
): UserRecord | null {
  if (!reply) return null;
  const { Message, FieldValues, UserMasters } = reply;
  const fields = FieldValues ?? [];
  const value = (name: string) =>
    fields.find(({ userFieldName }) => plain(userFieldName) === plain(name))?.userFieldStartValue ??
    '';
  const [email, name, mobile] = ['Email ID', 'Full Name', 'Mobile Number'].map(value) as [
    string,
    string,
    string,
  ];
  const record: Partial<UserRecord> = {
    Message,
    id: fields[0]?.Ref_User_ID ?? 0,
    UserCode: value('User_Code') || email,
    Email: email,
    full_name: name,
    FirstName: name,
    ScreenName: name,
    MobileNumber: mobile,
    PhoneNumber: mobile,
    hideProfile: by === 'sign-on',
    UserType: fields[0]?.userAccessLevel ?? '',
    userAccessLevel: fields[0]?.userAccessLevel ?? '',
    DateFormateID: 1,
    UserMasters: (UserMasters ?? []).map((row): UserMasterValue => ({
      ...row,
      UserMaster_Name: row.UserMaster,
      UserMasterData_Name: row.UserMasterData,
    })),
    userSSOKey: by === 'sign-on' ? value('Password') : '',
    isPartial: true,
  };
  return record as UserRecord;
}
