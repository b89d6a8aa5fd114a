import { isOn } from '#protocol/is-on';
import { decryptWithKey, payloadKey } from '#protocol/signing/encryption';
import { enAppSession, type SessionKey } from '#protocol/session-keys';

/** A user's value in a user master, such as his city; "-" for none. */
export interface UserMasterValue {
  readonly Ref_UserMaster_ID: number;
  readonly UserMaster_Name: string;
  readonly Ref_UserMasterData_ID: number;
  readonly UserMasterData_Name: string;
  readonly Sequence: number;
}

/** The user in the reply to a sign-in. After a refusal only `Message` counts. */
export interface UserRecord {
  readonly Message: string;
  readonly id: number;
  readonly UserCode: string;
  readonly Salutation: string;
  readonly full_name: string;
  readonly FirstName: string;
  readonly MiddleName: string;
  readonly LastName: string;
  readonly ScreenName: string;
  readonly Email: string;
  readonly Address: string;
  readonly CountyID: number;
  readonly StateID: number;
  readonly CityID: number;
  readonly CountryName: string;
  readonly StateName: string;
  readonly CityName: string;
  readonly MobileNumber: string;
  readonly PhoneNumber: string;
  readonly TimeZoneID: number;
  readonly UserPhoto: string;
  readonly Gender: string;
  /** The type of user. "Admin" and "Administrator" may open the administration. */
  readonly UserType: string;
  readonly InternetAccess: string;
  readonly ActiveDays: number;
  readonly UCMMCode: string;
  readonly isManager: boolean | number;
  readonly hideProfile?: boolean | number | string | null;
  readonly userAccessLevel: string;
  readonly UserMasters: readonly UserMasterValue[];
  /** Spelled so on the wire. */
  readonly DateFormateID: number;
  readonly DateFormat: string;
  /** His roles as JSON text: a list with one record of `USER`, `MANAGER` and `TRAINER`. */
  readonly UserRole: string;
  /** The signing secret after a single sign-on, encrypted with the payload key. */
  readonly userSSOKey: string;
  /** Whether the server has further data on him that the reply lacks; see `recordOf`. */
  readonly isPartial?: boolean;
}

export interface SignInChoices {
  /** The typed password, or "SSO" after a single sign-on. */
  readonly password: string;
  readonly remember?: boolean | string | number | null;
  readonly userName?: string;
  /** How the tenant encrypts the secret of a single sign-on. With "md5" it isn't encrypted. */
  readonly technique?: string;
  readonly apiSecretKey: string;
}

type StoredPair = readonly [SessionKey, string | number | boolean | null | undefined];

const copied = [
  'UserCode',
  'Salutation',
  'full_name',
  'FirstName',
  'MiddleName',
  'LastName',
  'ScreenName',
  'Email',
  'Address',
  'CountyID',
  'StateID',
  'CityID',
  'CountryName',
  'StateName',
  'CityName',
  'MobileNumber',
  'PhoneNumber',
  'TimeZoneID',
  'UserPhoto',
  'Gender',
  'UserType',
  'InternetAccess',
  'ActiveDays',
  'UCMMCode',
] as const;

/** The values that a sign-in writes into the session store, in their order. */
export function userSession(user: UserRecord, choices: SignInChoices): readonly StoredPair[] {
  const { password, remember, userName = '' } = choices;
  const record = { ...user, hideProfile: user.hideProfile || false };
  return [
    [enAppSession.UserAccountID, record.id],
    [enAppSession.id, record.id],
    ...copied.map((field) => [enAppSession[field], record[field]] as const),
    [enAppSession.hasLoggedIn, true],
    [enAppSession.hideProfile, record.hideProfile],
    [enAppSession.userAccessLevel, record.userAccessLevel],
    [enAppSession.remember, remember],
    [enAppSession.username, remember ? userName : ''],
    [enAppSession.PassWord, remember ? password : ''],
    [enAppSession.isManager, isOn(record.isManager)],
    [enAppSession.UserMasters, JSON.stringify(record.UserMasters)],
    [enAppSession.UserPassWord, password === 'SSO' ? ssoKey(record, choices) : password],
    [enAppSession.LastLoginDate, String(new Date())],
    [enAppSession.currentUser, JSON.stringify(record)],
    [enAppSession.DateFormatID, record.DateFormateID],
    [enAppSession.DateFormat, record.DateFormat],
    [enAppSession.trainingUserRole, record.UserRole],
    ['askedMobileNumber', ''], // the record has the number that holds
  ];
}

function ssoKey({ userSSOKey }: UserRecord, { technique = '', apiSecretKey }: SignInChoices) {
  const isPlain = !userSSOKey || technique.toLowerCase() === 'md5';
  return isPlain ? userSSOKey : decryptWithKey(userSSOKey, payloadKey(apiSecretKey));
}
