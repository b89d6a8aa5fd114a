import type { UserMasterValue } from '#protocol/sign-in/user-record';

/** Something that the tenant must know of each user, by the name that its administrator wrote. */
export interface MissingValue {
  readonly label: string;
  /** Nothing is known of it yet. */
  readonly data: '';
  /** Whether it is a master, whose values the server knows. */
  readonly isMaster: boolean;
}

/** What is known of a user, by names in any case. */
export type UserValues = Readonly<Record<string, unknown>>;

/** Names without blanks, in lower case. */
export function plainName(name: string): string {
  return name.replace(/\s/g, '').toLowerCase();
}

/** Which of the names stand for a master or a field of the user's that is empty; his values go by plain names. */
export function missingValues(names: readonly string[], user: UserValues): MissingValue[] {
  const masters = (user['usermasters'] ?? []) as readonly UserMasterValue[];
  return names.filter(Boolean).flatMap((label): MissingValue | [] => {
    const own = masters.filter((row) => plainName(row.UserMaster_Name) === plainName(label));
    if (own.length) {
      const isKnown = own.some((row) => row.UserMasterData_Name !== '-');
      return isKnown ? [] : { label, data: '', isMaster: true };
    }
    return user[plainName(label)] === '' ? { label, data: '', isMaster: false } : [];
  });
}

const recordFields = [
  'UserCode',
  'Salutation',
  'FirstName',
  'MiddleName',
  'LastName',
  'ScreenName',
  'MobileNumber',
  'PhoneNumber',
  'EmailID',
  'Address',
  'CountryID',
  'StateID',
  'CityID',
  'TimeZoneID',
  'DateFormateID',
  'Ref_Domain_ID',
  'UserImage',
  'Password',
  'DateOfJoining',
  'DateOfBirth',
  'CompanyName',
  'UserMaster',
  'Masters',
];

/**
 * The record that the server saves: the answers, by the names that the tenant's administrator
 * wrote, and "" for all that nobody asked for.
 */
export function masterDataRecord(
  answers: readonly (readonly [label: string, answer: string])[],
  user: { readonly UserCode: string; readonly EmailID: string; readonly Ref_Domain_ID: number },
): Readonly<Record<string, unknown>> {
  const fields = new Map<string, [name: string, value: string | number]>(
    recordFields.map((field) => [plainName(field), [field, '']]),
  );
  const others: [string, string][] = [];
  for (const [label, answer] of answers) {
    const name = label.replace(/\s/g, '');
    if (fields.has(plainName(name))) fields.set(plainName(name), [name, answer]);
    else others.push([name, answer]);
  }
  for (const [name, value] of Object.entries(user)) fields.set(plainName(name), [name, value]);
  return {
    ...Object.fromEntries(fields.values()),
    Masters: others.map(([MasterName, MasterDataName]) => ({
      MasterName,
      MasterData_ID: 0,
      MasterDataName,
    })),
    UniqueID: '',
  };
}
