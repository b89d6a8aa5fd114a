import type { FlatDataRecord } from '#protocol/fittings/records';

interface Owner {
  readonly UserAccountID: string;
  readonly Ref_Domain_ID: string;
}

/** A calculator's data, with the user and tenant for whom they were loaded. */
export type CachedRecord = FlatDataRecord & Readonly<Record<keyof Owner, string | number>>; // earlier versions wrote numbers

/** The phone's file with the data for all its users. They stand in a list within a list. */
export type FlatDataFile = readonly (readonly CachedRecord[])[];

export const isOf = (owner: Owner) => (record: CachedRecord) =>
  String(record.UserAccountID) === owner.UserAccountID &&
  String(record.Ref_Domain_ID) === owner.Ref_Domain_ID;

/** The file with changed data for this user. Those for other users stay. */
export function mergeRecords(
  file: FlatDataFile,
  received: readonly FlatDataRecord[],
  owner: Owner,
): FlatDataFile {
  const isOwn = isOf(owner);
  const fresh = new Map(received.map((record) => [record.CalCode, record]));
  const known = file[0] ?? [];
  const updated = known.map((record) => {
    const news = isOwn(record) ? fresh.get(record.CalCode) : undefined;
    return news ? { ...record, ...news, ...owner } : record;
  });
  const codes = new Set(known.filter(isOwn).map(({ CalCode }) => CalCode));
  const added = [...fresh.values()].filter(({ CalCode }) => !codes.has(CalCode));
  return [[...updated, ...added.map((record) => ({ ...record, ...owner }))]];
}
