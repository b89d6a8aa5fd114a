import { computed, linkedSignal, type Signal } from '@angular/core';
import type { AssignedCourse } from '#protocol/course-admin/corrections';
import { readStatus } from '../courses/status';

interface OfUser {
  readonly Ref_User_ID?: number | string;
}

/** Each user with each of his records, in the order of the users; others' records are left out. */
export function withRecords<User extends OfUser, Found extends OfUser>(
  users: readonly User[] = [],
  records: readonly Found[] = [],
): [User, Found][] {
  const own = new Map<OfUser['Ref_User_ID'], Found[]>();
  for (const record of records) {
    const known = own.get(record.Ref_User_ID);
    if (known) known.push(record);
    else own.set(record.Ref_User_ID, [record]);
  }
  return users.flatMap((user) =>
    (own.get(user.Ref_User_ID) ?? []).map((record): [User, Found] => [user, record]),
  );
}

const idOf = ({ Ref_Assignment_ID }: AssignedCourse) => String(Ref_Assignment_ID);

export function assignmentIDs(rows: readonly AssignedCourse[]): string[] {
  return rows.map(idOf);
}

interface Listed<Row> {
  readonly list: readonly Row[];
  readonly ids: ReadonlySet<string>;
}
interface Chosen<Row> {
  readonly rows: readonly Row[];
  /** Ids of what may have been changed here since the list was loaded. */
  readonly changed: ReadonlySet<string>;
}

/**
 * The ticked rows of a list, as they were when they were ticked. The list loads anew meanwhile, and
 * nobody means what learners have reached out of his sight. Only what he has changed himself counts
 * as the next list shows it.
 */
export function chosenAssignments<Row extends AssignedCourse>(
  list: Signal<readonly Row[]>,
  ticked: Signal<ReadonlySet<string>>,
) {
  const chosen = linkedSignal<Listed<Row>, Chosen<Row>>({
    source: () => ({ list: list(), ids: ticked() }),
    computation: (now, before) => {
      const seen = new Map(before?.value.rows.map((row) => [idOf(row), row]));
      let changed = before?.value.changed ?? new Set();
      if (now.list !== before?.source.list) {
        for (const id of changed) seen.delete(id);
        changed = new Set();
      }
      const rows = now.list.filter((row) => now.ids.has(idOf(row)));
      return { rows: rows.map((row) => seen.get(idOf(row)) ?? row), changed };
    },
  });
  return {
    rows: computed(() => chosen().rows),
    /** Whether anything may have been changed here since the list was loaded. */
    isOld: computed(() => chosen().changed.size > 0),
    /** Whether a ticked row may have been. Until the list has loaded anew, it looks as before. */
    hasOldRows: computed(() => chosen().rows.some((row) => chosen().changed.has(idOf(row)))),
    /** Called when these were changed here, or may have been. */
    changed: (rows: readonly Row[]) =>
      chosen.update((now) => ({
        ...now,
        changed: new Set([...now.changed, ...assignmentIDs(rows)]),
      })),
  };
}

/** Each kind of assignment has a status of its own, such as "LearningPathStatus". */
const statusesOf = (row: AssignedCourse) =>
  Object.entries(row).filter(([field, value]) => /status/i.test(field) && value);

/** Whether an assignment that had been begun is back at its beginning. */
export function isBackAtStart(now: AssignedCourse, before: AssignedCourse): boolean {
  const old = new Map(statusesOf(before));
  return statusesOf(now).every(
    ([field, value]) => value === old.get(field) || readStatus(String(value)).progress === 'open',
  );
}

/** Assignments by what has become of their status since somebody ticked them. */
export interface Fates<Row> {
  readonly same: readonly Row[];
  readonly asWanted: readonly Row[];
  readonly changed: readonly Row[];
  readonly gone: readonly Row[];
}

/**
 * Learners go on while somebody decides about their results, and he doesn't mean what they have
 * reached since. If his own request has arrived and only its answer got lost, the assignments are
 * as he wanted them, or gone.
 */
export function fatesOf<Row extends AssignedCourse>(
  before: readonly Row[],
  now = before,
  isAsWanted: (now: Row, before: Row) => boolean = () => false,
): Fates<Row> {
  const look = (row: Row) => JSON.stringify([idOf(row), statusesOf(row)]);
  const looks = new Set(now.map(look));
  const latest = new Map(now.map((row) => [idOf(row), row]));
  const fateOf = (row: Row): keyof Fates<Row> => {
    if (looks.has(look(row))) return 'same';
    const found = latest.get(idOf(row));
    if (!found) return 'gone';
    return isAsWanted(found, row) ? 'asWanted' : 'changed';
  };
  const fates = { same: [], asWanted: [], changed: [], gone: [] } as Record<
    keyof Fates<Row>,
    Row[]
  >;
  for (const row of before) fates[fateOf(row)].push(row);
  return fates;
}
