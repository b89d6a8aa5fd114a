import type { AppSessionObject } from '#core/app-session-object';
import { dateFormats, type UserProfileRecord } from '#protocol/home/profile';
import { enAppSession } from '#protocol/session-keys';
import type { UserRecord } from '#protocol/sign-in/user-record';

type Session = Pick<AppSessionObject, 'text' | 'list'>;

/** The profile from the session. Customers have a single name, and distributors have numbers. */
export function readProfile(session: Session, isCustomer: boolean): UserProfileRecord {
  const stored = (key: keyof typeof enAppSession) => session.text(enAppSession[key]);
  const told = (key: keyof typeof enAppSession) => (stored(key) === 'NA' ? '' : stored(key));
  const master = (name: string) =>
    session.list(enAppSession.UserMasters).find(({ UserMaster_Name }) => UserMaster_Name === name)
      ?.UserMasterData_Name;
  const names = [told('FirstName'), told('MiddleName'), told('LastName')] as const;
  const euin = stored('euin');
  return {
    Ref_Domain_ID: Number(stored('domainID')),
    FirstName: isCustomer ? joinedName(...names) : stored('FirstName'),
    MiddleName: isCustomer ? '' : stored('MiddleName'),
    LastName: isCustomer ? '' : stored('LastName'),
    UserCode: told('UserCode'),
    CountryID: told('CountyID'),
    Country: told('CountryName'),
    StateID: told('StateID'),
    state: told('StateName'),
    CityID: told('CityID'),
    city: told('CityName'),
    Address: told('Address'),
    EmailID: told('Email'),
    MobileNumber: stored('MobileNumber'),
    PhoneNumber: stored('PhoneNumber'),
    TimeZoneID: stored('TimeZoneID'),
    Language: stored('defaultLanguage'),
    ...(!isCustomer && { designation: master('Designation'), department: master('Department') }),
    Salutation: told('Salutation'),
    ScreenName: told('ScreenName'),
    DateFormateID: Number(stored('DateFormatID')) || 1,
    DateOfJoining: '',
    Password: '',
    UserMaster: '',
    UserImage: imagePath(stored('UserPhoto')),
    ...(isCustomer && {
      arn: stored('arn'),
      arnName: stored('arnName'),
      // It may hold an address or mobile number, which only serve to sign in.
      euin: euin.includes('@') || !Number.isNaN(Number(euin)) ? '' : euin,
    }),
  };
}

/** Fields that some sign-ins don't send, or only as a part of another one. */
const untold: ReadonlySet<string> = new Set<keyof UserProfileRecord>([
  'FirstName',
  'MiddleName',
  'LastName',
  'CountryID',
  'Country',
  'StateID',
  'state',
  'CityID',
  'city',
  'Address',
  'PhoneNumber',
  'TimeZoneID',
  'Salutation',
  'ScreenName',
  'DateFormateID',
  'UserImage',
  'arn',
  'arnName',
  'euin',
]);

const nameParts: ReadonlySet<string> = new Set(['FirstName', 'MiddleName', 'LastName']);

/**
 * The fields to save. Those that the sign-in didn't send are left out, unless the user has changed
 * them.
 */
export function knownProfile(
  session: Session,
  record: UserProfileRecord,
  before: UserProfileRecord,
): Partial<UserProfileRecord> {
  const user = JSON.parse(session.text(enAppSession.currentUser) || '{}') as Partial<UserRecord>;
  if (!user.isPartial) return record;
  const old = new Map<string, unknown>(Object.entries(before));
  const plain = (value: unknown) => String((value as string | number | undefined) ?? '').trim();
  const isChanged = ([key, value]: readonly [string, unknown]) =>
    plain(value) !== plain(old.get(key));
  // The first name's field shows the whole name, so a change replaces all its parts.
  const isRenamed = isChanged(['FirstName', record.FirstName]);
  const isKnown = (key: string) => !untold.has(key) || (isRenamed && nameParts.has(key));
  const known = Object.entries(record).filter((entry) => isKnown(entry[0]) || isChanged(entry));
  return Object.fromEntries(known);
}

/**
 * The parts of a name, each with a blank behind it. One that was joined before doesn't get another
 * blank with each save.
 */
function joinedName(first: string, middle: string, last: string): string {
  return middle || last ? `${first} ${middle} ${last} ` : `${first.trimEnd()} `;
}

/** The path of a photo at the server; "" for the placeholder. */
function imagePath(address: string): string {
  if (!hasPhoto(address)) return '';
  const at = address.indexOf('\\Images');
  return (at < 0 ? address.replace(/^https?:\/\/[^/]+\//, '') : address.slice(at)).trim();
}

export function hasPhoto(address: string): boolean {
  return address !== '' && !address.includes('user_icon');
}

/** The session's values after a save, in the same form as after a sign-in. */
export function savedSession(record: UserProfileRecord, isCustomer: boolean) {
  const { FirstName, LastName, MiddleName } = record;
  const names = [FirstName, MiddleName, LastName].map((name) => name.trim()).filter(Boolean);
  return [
    [enAppSession.FirstName, FirstName],
    [enAppSession.MiddleName, MiddleName],
    [enAppSession.LastName, LastName],
    [enAppSession.full_name, names.join(' ')],
    [enAppSession.PhoneNumber, record.PhoneNumber],
    [enAppSession.MobileNumber, record.MobileNumber],
    ['askedMobileNumber', ''],
    [enAppSession.defaultLanguage, record.Language],
    [enAppSession.TimeZoneID, record.TimeZoneID],
    [enAppSession.DateFormatID, record.DateFormateID],
    [enAppSession.DateFormat, dateFormats[record.DateFormateID - 1] ?? dateFormats[0]],
    ...(isCustomer
      ? ([
          [enAppSession.Email, record.EmailID],
          [enAppSession.UserCode, record.UserCode],
        ] as const)
      : []),
  ] as const;
}
