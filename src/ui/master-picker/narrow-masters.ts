import type { MasterFilterGroup, MasterValue } from '#protocol/reports/paths';
import { idsIn } from '../pick-tree/pick-rows';

/** Masters with the values that remain, and the ticks on these; `ticked` holds ids of values. */
export interface NarrowedMasters {
  readonly masters: readonly MasterFilterGroup[];
  readonly ticked: ReadonlySet<string>;
}

/**
 * A value that depends on a master stays only if one of its parents is ticked there, as long as
 * that master has ticks. Ticks on values that disappear go too, and may narrow no more. Ticked ones
 * that are `kept` stay.
 */
export function narrowMasters(
  masters: readonly MasterFilterGroup[],
  ticked: ReadonlySet<string>,
  kept: ReadonlySet<string> = new Set(),
): NarrowedMasters {
  const ticks = new Map(
    masters.map((master) => [String(master.KeyID), new Set(ticksIn(master, ticked))]),
  );
  const gone = new Set<string>();
  const narrowed = masters.map((master) => {
    const FilterCol = master.FilterCol.filter((value) => {
      const id = String(value.MasterDataID);
      const stays = (kept.has(id) && ticked.has(id)) || hasParents(value, ticks);
      if (!stays) gone.add(id);
      return stays;
    });
    return FilterCol.length < master.FilterCol.length ? { ...master, FilterCol } : master;
  });
  const left = new Set([...ticked].filter((id) => !gone.has(id)));
  return left.size < ticked.size
    ? narrowMasters(masters, left, kept)
    : { masters: narrowed, ticked };
}

/** What stays ticked when a value that has lost its tick takes those of the values below it. */
export function untickBelow(
  masters: readonly MasterFilterGroup[],
  before: ReadonlySet<string>,
  ticked: ReadonlySet<string>,
): ReadonlySet<string> {
  const isLost = (id: string) => before.has(id) && !ticked.has(id);
  const left = new Set(ticked);
  for (const { MasterDataID, ParentID } of masters.flatMap(({ FilterCol }) => FilterCol)) {
    if (idsIn(ParentID).some(isLost)) left.delete(String(MasterDataID));
  }
  return left.size < ticked.size ? untickBelow(masters, before, left) : ticked;
}

/** Ticks that narrowing would take from a record as it is stored. */
export function hiddenTicks(
  masters: readonly MasterFilterGroup[],
  stored: ReadonlySet<string>,
): ReadonlySet<string> {
  const { ticked } = narrowMasters(masters, stored);
  return new Set([...stored].filter((id) => !ticked.has(id)));
}

/** The ids of a master's ticked values, in the order in which it lists them. */
export function ticksIn({ FilterCol }: MasterFilterGroup, ticked: ReadonlySet<string>): string[] {
  return FilterCol.map(({ MasterDataID }) => String(MasterDataID)).filter((id) => ticked.has(id));
}

/** A master with stored values that it no longer offers; of these a record knows only the ids. */
export function withStored(
  master: MasterFilterGroup,
  stored: readonly (number | string)[],
  say: (id: string) => string,
): MasterFilterGroup {
  const known = new Set(master.FilterCol.map(({ MasterDataID }) => String(MasterDataID)));
  const gone = stored
    .filter((id) => !known.has(String(id)))
    .map((id) => ({
      MasterDataID: Number(id),
      MasterDataName: say(String(id)),
      ParentMasters: null,
      ParentID: null,
    }));
  return gone.length ? { ...master, FilterCol: [...gone, ...master.FilterCol] } : master;
}

function hasParents(
  { ParentMasters, ParentID }: MasterValue,
  ticks: ReadonlyMap<string, ReadonlySet<string>>,
): boolean {
  const parents = idsIn(ParentID);
  return idsIn(ParentMasters).every((master) => {
    const ticked = ticks.get(master);
    return !ticked?.size || parents.some((id) => ticked.has(id));
  });
}
