import { earnedModules, type End, noEnd, type RuleObject } from '#protocol/audiences/rules';
import { readableDay, typedDay } from '#protocol/dates';
import type { PickedObjects } from '#ui/object-picker/object-choice';

/** The columns that take a number of days or a date. */
export type EndName = 'due' | 'expiry' | 'start';

/** Something that a rule assigns, as a row of the list. */
export interface RuleRow extends RuleObject {
  readonly key: string;
  /** The typed texts of the row's cells, also invalid ones, with the cells' earlier values. */
  readonly typed: Readonly<
    Partial<Record<EndName, { readonly text: string; readonly before: End }>>
  >;
}

/**
 * The text in a cell. Stored rows may have both days and a date, and keep them until the cell is
 * changed.
 */
export function endText({ days, on }: End, order: string, hasClock: boolean): string {
  const [, clock = ''] = /T(\d\d:\d\d:\d\d)/.exec(on) ?? [];
  const moment = [readableDay(on, order), hasClock ? clock : ''].filter(Boolean).join(' ');
  return [days, moment].filter(Boolean).join(' / ');
}

/**
 * Reads a number of days, or a date with or without a time; without one the whole day counts.
 * Undefined for anything else, and for dates before `earliest`.
 */
export function readEnd(text: string, order: string, earliest: string): End | undefined {
  const typed = text.trim();
  if (/^\d{0,5}$/.test(typed)) return { ...noEnd, days: typed };
  const [, date = '', clock = ''] =
    /^(\S+)(?:\s+((?:[01]?\d|2[0-3]):[0-5]\d(?::[0-5]\d)?))?$/.exec(typed) ?? [];
  const day = typedDay(date, order);
  if (!day || day < earliest) return undefined;
  const [hours = '23', minutes = '59', seconds = clock ? '00' : '59'] = clock.match(/\d+/g) ?? [];
  return { ...noEnd, on: `${day}T${hours.padStart(2, '0')}:${minutes}:${seconds}` };
}

/** Whether one of the chosen things is in the list already, alone or with its whole module. */
export function isAssigned(picked: PickedObjects, rows: readonly RuleRow[]): boolean {
  const ids = new Set(picked.objects.map(({ id }) => id));
  return rows.some(
    (row) =>
      row.moduleCode === picked.moduleCode &&
      (ids.has(row.objectID) || (row.selectAll && row.moduleName !== 'Points')),
  );
}

export const isEarned = ({ moduleName }: RuleRow): boolean => earnedModules.includes(moduleName);

/** Whether nobody gets it, since none of its boxes is ticked. What is earned needs none. */
export function givesNothing(row: RuleRow): boolean {
  return !isEarned(row) && !row.isAssignment && !row.isRecommended && !row.catalog;
}

export function newRows(picked: PickedObjects): readonly RuleRow[] {
  const { isAll, moduleCode, moduleName, objects } = picked;
  return objects.map(({ id, name }) => ({
    key: `${moduleCode} ${id}`,
    typed: {},
    code: '',
    moduleCode,
    moduleName,
    objectID: id,
    objectName: name,
    selectAll: isAll,
    catalog: false,
    isRecommended: false,
    isAssignment: false,
    noOfAssignments: '',
    expiry: noEnd,
    due: noEnd,
    start: noEnd,
  }));
}

/** The list without these rows. What stays of a module no longer stands for all of it. */
export function withoutRows(
  rows: readonly RuleRow[],
  gone: ReadonlySet<string>,
): readonly RuleRow[] {
  const partial = new Set(rows.flatMap((row) => (gone.has(row.key) ? row.moduleCode : [])));
  return rows
    .filter(({ key }) => !gone.has(key))
    .map((row) =>
      row.selectAll && partial.has(row.moduleCode) ? { ...row, selectAll: false } : row,
    );
}
