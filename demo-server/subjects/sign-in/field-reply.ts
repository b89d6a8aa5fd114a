import type { Account } from '#demo-server/world';
import type { V10Reply } from '#protocol/sign-in/v10-record';

/**
 * The reply to a sign-in for newer clients, with the user's fields, and the secret that signs his
 * requests.
 */
export function fieldReply({ person }: Account, secret: string): V10Reply {
  const fields = {
    'Full Name': person.full_name,
    'Email ID': person.Email,
    'Mobile Number': person.MobileNumber,
    User_Code: person.UserCode,
    Password: secret,
  };
  return {
    Message: 'LOGIN',
    FieldValues: Object.entries(fields).map(([userFieldName, userFieldStartValue]) => ({
      userFieldName,
      userFieldStartValue,
      Ref_User_ID: person.id,
      userAccessLevel: person.userAccessLevel,
    })),
    UserMasters: person.UserMasters.map(({ UserMaster_Name, UserMasterData_Name, ...row }) => ({
      ...row,
      UserMaster: UserMaster_Name,
      UserMasterData: UserMasterData_Name,
    })),
  };
}
