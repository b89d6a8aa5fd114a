import { computed, linkedSignal, type Signal, signal } from '@angular/core';
import { forkJoin, map, type Observable, of } from 'rxjs';
import { isOn } from '#protocol/is-on';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import { goneEntries } from '#ui/lists/ticks';
import { hiddenTicks, ticksIn } from '#ui/master-picker/narrow-masters';
import { idsOf } from './person-rows';
import type { PersonFieldRow } from './person-subject';

/** The masters of a form, with all their values. */
export interface OfferedMasters {
  readonly masters: readonly MasterFilterGroup[];
  /** Masters that have no list in the form. Users keep their values. */
  readonly unlisted?: readonly MasterFilterGroup[];
  /** The masters that must have a value. */
  readonly required: readonly PersonFieldRow[];
}

/** Loads the values of these masters, in their order. Masters without values are left out. */
export function loadMasters(
  rows: readonly PersonFieldRow[],
  fetch: (name: string) => Observable<readonly MasterFilterGroup[] | null>,
): Observable<OfferedMasters> {
  const lists = rows.map(({ UserMasterAndFieldName: name }) =>
    fetch(name.toUpperCase()).pipe(map((found) => (found ?? []).slice(0, 1))),
  );
  const required = rows.filter(({ IsCompulsory }) => isOn(IsCompulsory));
  return (lists.length ? forkJoin(lists) : of([])).pipe(
    map((found) => ({ masters: found.flat(), required })),
  );
}

/** An id as text in capitals, since servers write it in several ways. */
const idText = (id: string | number) => String(id).toUpperCase();
const masterID = (row: PersonFieldRow) => idText(row.Ref_UserMaster_Or_Field_ID);

/**
 * The ticked values of a form's masters. At first these are the stored ones, whose ids are joined
 * by ",".
 */
export function masterTicks(
  offered: Signal<OfferedMasters>,
  stored: Signal<string | null | undefined>,
  /**
   * With `opensAll` all lists are open; otherwise only those with a stored value. With `sparesGone` a
   * mandatory master may keep one that is no longer offered.
   */
  { opensAll = true, sparesGone = false } = {},
) {
  const open = linkedSignal<ReadonlySet<string>>(() => {
    const own = idsOf(stored());
    const shown = offered().masters.filter((master) => opensAll || ticksIn(master, own).length);
    return new Set(shown.map(({ KeyID }) => String(KeyID)));
  });
  const ticked = linkedSignal<ReadonlySet<string>>(() => idsOf(stored()));
  const values = computed(
    (): ReadonlySet<string> =>
      new Set(
        [...offered().masters, ...(offered().unlisted ?? [])].flatMap(({ FilterCol }) =>
          FilterCol.map(({ MasterDataID }) => String(MasterDataID)),
        ),
      ),
  );
  const gone = goneEntries(values, ticked);
  const required = computed((): ReadonlySet<string> => {
    const wanted = new Set(offered().required.map(masterID));
    const keys = offered().masters.map(({ KeyID }) => String(KeyID));
    return new Set(keys.filter((key) => wanted.has(idText(key))));
  });
  const missingIn = (ids: ReadonlySet<string>) =>
    offered().required.filter((row) => {
      const list = offered().masters.find(({ KeyID }) => idText(KeyID) === masterID(row));
      return !list?.FilterCol.some(({ MasterDataID }) => ids.has(String(MasterDataID)));
    });
  const missing = computed(() => {
    const keepsGone = sparesGone && gone().some(({ id }) => ticked().has(id));
    // Nobody knows the master of such a value: it may be any that had no other one.
    const spared = keepsGone ? missingIn(idsOf(stored())) : [];
    return missingIn(ticked()).filter((row) => !spared.includes(row));
  });
  const isChecked = signal(false);
  const missingLists = computed((): ReadonlySet<string> => {
    const ids = new Set(missing().map(masterID));
    return new Set(isChecked() ? [...required()].filter((id) => ids.has(idText(id))) : []);
  });
  return {
    open,
    ticked,
    /** Stored values that no master has any more. They stay when a new one is ticked. */
    gone,
    /** Stored values that don't fit together. They stay until the user removes them. */
    kept: linkedSignal(() => hiddenTicks(offered().masters, idsOf(stored()))),
    /** The ids of mandatory masters, and of those that had no value when the form was checked. */
    required,
    missingLists,
    /** The names of mandatory masters without a value. Their lists open. */
    check(): string[] {
      isChecked.set(true);
      open.update((now) => new Set([...now, ...missingLists()]));
      return missing().map(({ UserMasterAndFieldName }) => UserMasterAndFieldName);
    },
  };
}
