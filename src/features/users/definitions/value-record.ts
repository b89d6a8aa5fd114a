/*
 * Turns the server's records about values into the shapes that the list and the form use. The wire
 * supplies the member names that differ between subjects, while a few names are fixed here. The
 * functions keep no state; readParentValues relies on idsOf for the ids that the page offers.
 */
import { isOff } from '#protocol/is-on';
import type { DefinitionWire, WireRecord } from '#protocol/users/definitions';
import type { Entry } from '#ui/lists/ticks';
import { readIDs, stateOf, textOf } from './definition-record';

/** A value as a row of the list. */
export interface ValueRow {
  readonly id: string;
  readonly name: string;
  /**
   * The master's name for display, unlike the member of the same name in ValueForm, which holds
   * its id.
   */
  readonly master: string;
  readonly state: string;
}

/** A master on which the chosen one depends, with its values. */
export interface ParentGroup {
  readonly name: string;
  readonly values: readonly Entry[];
}

export interface ValueForm {
  readonly master: string;
  readonly name: string;
  readonly description: string;
  /**
   * True unless the record says that it is off, so a new value starts as active.
   */
  readonly active_Flag: boolean;
}

export function valueRow(row: WireRecord, { values }: DefinitionWire): ValueRow {
  return {
    id: textOf(row[values.id]),
    name: textOf(row[values.name]),
    master: textOf(row['masterName']),
    state: stateOf(row),
  };
}

export function parentGroup(row: WireRecord, { rows, values }: DefinitionWire): ParentGroup {
  // A master without a list of values becomes an empty group.
  const list = (row[values.group] ?? []) as readonly WireRecord[];
  return {
    name: textOf(row[rows.name]),
    values: list.map((value) => ({
      id: textOf(value[values.id]),
      text: textOf(value[values.name]),
    })),
  };
}

export function readValue(details: WireRecord, { values }: DefinitionWire): ValueForm {
  return {
    master: textOf(details[values.master]),
    name: textOf(details[values.name]),
    description: textOf(details['description']),
    active_Flag: !isOff(details['active_Flag']),
  };
}

/** The ids of the stored values above, as the lists on the page write them. */
export function readParentValues(
  { parentIDs }: WireRecord,
  { values }: DefinitionWire,
  groups: readonly ParentGroup[],
): ReadonlySet<string> {
  return new Set(readIDs(parentIDs, values.parentID, idsOf(groups)));
}

/**
 * Goes group by group: groups with the ids 1, 2 and 5 give one list of 1, 2, 5.
 */
export function idsOf(groups: readonly ParentGroup[]): string[] {
  return groups.flatMap((group) => group.values.map(({ id }) => id));
}
