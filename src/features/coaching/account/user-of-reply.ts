import type { UserRecord } from '#protocol/sign-in/user-record';
import type { V10Reply } from '#protocol/sign-in/v10-record';
import { normalizeFieldName, valueOrEmpty } from './dynamic-form-helpers';

/** The user's data in the reply to this sign-in, which has no time zone and password. */
type CoachingUser = Partial<Omit<UserRecord, 'TimeZoneID'>> & {
  readonly username: string;
  readonly TimeZoneID: '';
};

/**
 * The user who has signed in, by his nickname; undefined after a refusal, and for users without a
 * type.
 */
export function userOfReply(reply: V10Reply | null): UserRecord | undefined {
  if (!reply || normalizeFieldName(reply.Message) !== 'login') return undefined;
  const fields = reply.FieldValues ?? [];
  const masters = reply.UserMasters ?? [];
  const value = (name: string) =>
    valueOrEmpty(
      fields.find(
        ({ userFieldName }) => normalizeFieldName(userFieldName) === normalizeFieldName(name),
      )?.userFieldStartValue,
    );
  const type = masters.find(({ UserMaster }) => normalizeFieldName(UserMaster) === 'usertype');
  const id = fields[0]?.Ref_User_ID;
  if (!id || !type?.UserMasterData) return undefined;
  const name = value('Nickname');
  const user: CoachingUser = {
    Message: reply.Message,
    id,
    MobileNumber: name, // older versions of the app read the nickname there
    PhoneNumber: value('Mobile Number'),
    username: name,
    Email: name,
    full_name: name,
    FirstName: name,
    ScreenName: name,
    UserCode: name,
    UserMasters: masters.map((row) => ({
      Ref_UserMaster_ID: row.Ref_UserMaster_ID,
      UserMaster_Name: row.UserMaster,
      Ref_UserMasterData_ID: row.Ref_UserMasterData_ID,
      UserMasterData_Name: row.UserMasterData,
      Sequence: row.Sequence,
    })),
    TimeZoneID: '',
    hideProfile: true,
    DateFormateID: 1,
    UserType: type.UserMasterData,
  };
  return user as unknown as UserRecord;
}
