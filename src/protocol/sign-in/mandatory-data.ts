import type { UserMasterValue } from '#protocol/sign-in/user-record';

/** A field that the tenant needs of every user, and that this one hasn't filled in. */
export interface MissingValue {
  readonly label: string;
  /** Always empty. */
  readonly data: '';
  /** Whether it is a user master, from whose values the user chooses. */
  readonly isMaster: boolean;
}

/** A user's data, under names in any case. */
export type UserValues = Readonly<Record<string, unknown>>;

/** A name without blanks and in small letters, by which names are compared. */
export function plainName(name: string): string {
  return name.replace(/\s/g, '').toLowerCase();
}

/**
 * Those of the named fields and user masters that are empty for this user. His data go by plain
 * names.
 */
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
 * The record that saves the answers, by the names that the administrator has given. Fields that
 * weren't asked for are "".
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
