import type { UserRecord } from '#protocol/sign-in/user-record';
import { recordOf, type V10Reply } from '#protocol/sign-in/v10-record';
import { normalizeFieldName } from './dynamic-form-helpers';

/** Who has signed in, by his nickname; undefined for a refusal, and for somebody of no type. */
export function userOfReply(reply: V10Reply | null): UserRecord | undefined {
  if (normalizeFieldName(reply?.Message) !== 'login') return undefined;
  const value = (name: string) =>
    (reply?.FieldValues ?? []).find(
      ({ userFieldName }) => normalizeFieldName(userFieldName) === normalizeFieldName(name),
    )?.userFieldStartValue ?? '';
  const UserType = (reply?.UserMasters ?? []).find(
    ({ UserMaster }) => normalizeFieldName(UserMaster) === 'usertype',
  )?.UserMasterData;
  const record = recordOf(reply);
  if (!record || !UserType) return undefined;
  const name = value('Nickname');
  const named = {
    username: name,
    Email: name,
    full_name: name,
    FirstName: name,
    ScreenName: name,
    UserCode: name,
  };
  return {
    ...record,
    ...named,
    MobileNumber: name, // older apps look for it there
    PhoneNumber: value('Mobile Number'),
    hideProfile: true,
    userAccessLevel: '',
    UserType,
  };
}
