import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import type { AuthorityRecord, MasterAccessRow } from '#protocol/users/paths';
import { idsOverLatest, overLatest, rowsOverLatest } from '#ui/edit-form/over-latest';
import { ticksIn } from '#ui/master-picker/narrow-masters';

export const accessFlags = [
  'usersNotApplicable',
  'selfDataAccess',
  'allMasterData',
  'visibleInReportFilters',
  'visibleInReportData',
] as const;
export type AccessFlag = (typeof accessFlags)[number];

/** The people whose data the holders of a profile may see. All ids are texts. */
export interface MasterAccess {
  /** The ids of user masters that limit the profile. */
  readonly masters: ReadonlySet<string>;
  /** The ids of the chosen values in these masters. */
  readonly ticked: ReadonlySet<string>;
  readonly flags: ReadonlyMap<string, ReadonlySet<AccessFlag>>;
}

/** Reads the stored rows: one for each chosen value, or a single one with the value 0. */
export function readAccess(rows: readonly MasterAccessRow[]): MasterAccess {
  const named = rows.filter(namesMaster);
  const values = named.map(valueIn).filter(Boolean);
  return {
    masters: new Set(named.map((row) => String(row.userMasterID))),
    ticked: new Set(values.map(String)),
    flags: new Map(
      named
        .toReversed() // of several rows for a master, the first one counts
        .map((row) => [
          String(row.userMasterID),
          new Set(accessFlags.filter((flag) => isOn(row[flag]))),
        ]),
    ),
  };
}

/** The stored values of a master. */
export function valuesOf(rows: readonly MasterAccessRow[], masterID: number | string): number[] {
  return rows
    .filter(({ userMasterID }) => String(userMasterID) === String(masterID))
    .map(valueIn)
    .filter(Boolean);
}

/**
 * Makes a row for each master, with all chosen values. Masters that are no longer on offer keep
 * theirs. Without any master, only a row of zeros stays, if the profile has one.
 */
export function writeAccess(
  { authorityID, masterAccess }: AuthorityRecord,
  masters: readonly MasterFilterGroup[],
  { ticked, flags }: Pick<MasterAccess, 'ticked' | 'flags'>,
  offered: readonly Pick<MasterFilterGroup, 'KeyID'>[],
): MasterAccessRow[] {
  const offeredIDs = new Set(offered.map(({ KeyID }) => String(KeyID)));
  const hidden = new Set(
    masterAccess
      .filter(namesMaster)
      .map(({ userMasterID }) => String(userMasterID))
      .filter((id) => !offeredIDs.has(id)),
  );
  const rows = [
    ...masters.map((master) => [String(master.KeyID), ticksIn(master, ticked)] as const),
    ...[...hidden].map((id) => [id, valuesOf(masterAccess, id)] as const),
  ].map(([id, values]) => ({
    authorityID,
    userMasterID: Number(id),
    userMasterDataID: null,
    userMasterDataIDs: values.join(),
    ...flagsOf(flags.get(id)),
  }));
  return rows.length ? rows : masterAccess.filter((row) => !namesMaster(row));
}

/** The rows of a save over those of colleagues, who may have other masters, values and flags. */
export function accessOverLatest(
  entered: readonly MasterAccessRow[],
  opened: readonly MasterAccessRow[],
  latest: readonly MasterAccessRow[],
): MasterAccessRow[] {
  const idOf = ({ userMasterID }: MasterAccessRow) => String(userMasterID);
  return rowsOverLatest(entered, opened, latest, idOf, (own, before, now) => {
    if (!namesMaster(own)) return own;
    const userMasterDataIDs = idsOverLatest('userMasterDataIDs', own, before, now);
    return { ...overLatest(own, before, now), userMasterDataIDs };
  });
}

function flagsOf(flags: ReadonlySet<AccessFlag> | undefined) {
  return Object.fromEntries(accessFlags.map((flag) => [flag, flags?.has(flag) ?? false])) as Record<
    AccessFlag,
    boolean
  >;
}

export function namesMaster({ userMasterID }: MasterAccessRow): boolean {
  return numberOf(userMasterID) !== 0;
}

/** The value's id; 0 for a master without a chosen value. */
function valueIn({ userMasterDataID }: MasterAccessRow): number {
  return numberOf(userMasterDataID ?? 0);
}
