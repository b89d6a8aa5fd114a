import type { FlatDataRecord } from '#protocol/fittings/records';

interface Owner {
  readonly UserAccountID: string;
  readonly Ref_Domain_ID: string;
}

/** A calculator's data with the user and tenant that it was fetched for. */
export type CachedRecord = FlatDataRecord & Readonly<Record<keyof Owner, string | number>>; // earlier versions wrote numbers

/** The phone keeps the records of everybody who used it, in a list of one list. */
export type FlatDataFile = readonly (readonly CachedRecord[])[];

export const isOf = (owner: Owner) => (record: CachedRecord) =>
  String(record.UserAccountID) === owner.UserAccountID &&
  String(record.Ref_Domain_ID) === owner.Ref_Domain_ID;

/** The file with what the server has sent anew for this user; others' records stay as they are. */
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
