import { computed, linkedSignal, type Signal, signal } from '@angular/core';
import { forkJoin, map, type Observable, of } from 'rxjs';
import { isOn } from '#protocol/is-on';
import { readMasters } from '#protocol/reports/masters';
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

/**
 * Loads the values of these masters, in their order. Of those that the server has no values for, only
 * mandatory ones stay, so that the form can say so.
 */
export function loadMasters(
  rows: readonly PersonFieldRow[],
  fetch: (name: string) => Observable<readonly MasterFilterGroup[] | null>,
): Observable<OfferedMasters> {
  const required = rows.filter(({ IsCompulsory }) => isOn(IsCompulsory));
  const lists = rows.map((row) => {
    const { Ref_UserMaster_Or_Field_ID: KeyID, UserMasterAndFieldName: KeyName } = row;
    const empty = required.includes(row) ? [{ KeyID, KeyName, FilterCol: [] }] : [];
    return fetch(KeyName.toUpperCase()).pipe(
      map((found) => readMasters(found?.length ? found : empty).slice(0, 1)),
    );
  });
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
   * With `opensAll` all lists are open; otherwise only those with a stored value, and mandatory ones
   * without any. With `sparesGone` a mandatory master may keep one that is no longer offered.
   */
  { opensAll = true, sparesGone = false } = {},
) {
  const open = linkedSignal<ReadonlySet<string>>(() => {
    const own = idsOf(stored());
    const shown = offered().masters.filter(
      (master) => opensAll || ticksIn(master, own).length || isBare(master),
    );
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
  /** Whether a mandatory master has no values. The form says so at once, before all is typed. */
  const isBare = ({ FilterCol, KeyID }: MasterFilterGroup) =>
    !FilterCol.length && required().has(String(KeyID));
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
  const faults = computed((): ReadonlyMap<string, string> => {
    const ids = new Set(missing().map(masterID));
    const shown = offered().masters.filter((one) => ids.has(idText(one.KeyID)));
    const told = isChecked() ? shown : shown.filter(isBare);
    return new Map(
      told.map((one) => [String(one.KeyID), isBare(one) ? 'NOTHING_TO_CHOOSE' : 'CHOOSE_ONE']),
    );
  });
  return {
    open,
    ticked,
    /** Stored values that no master has any more. They stay when a new one is ticked. */
    gone,
    /** Stored values that don't fit together. They stay until the user removes them. */
    kept: linkedSignal(() => hiddenTicks(offered().masters, idsOf(stored()))),
    /** The ids of mandatory masters. */
    required,
    /** What is wrong with mandatory masters, by their ids. */
    faults,
    /** The names of mandatory masters without a value. Their lists open. */
    check(): string[] {
      isChecked.set(true);
      open.update((now) => new Set([...now, ...faults().keys()]));
      return missing().map(({ UserMasterAndFieldName }) => UserMasterAndFieldName);
    },
  };
}
