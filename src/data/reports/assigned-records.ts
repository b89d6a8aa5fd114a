import { linkedSignal, type Signal } from '@angular/core';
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

export function idsOf(rows: readonly AssignedCourse[]): ReadonlySet<string> {
  return new Set(rows.map(idOf));
}

interface Ticks<Row> {
  readonly rows: readonly Row[];
  readonly ids: ReadonlySet<string>;
  readonly own: ReadonlySet<string>;
}

/**
 * The ticked assignments by their ids, as they were when they were ticked. Their list loads anew
 * meanwhile, and nobody means what learners have reached out of his sight. Those that he has changed
 * himself since the list was loaded (`own`) count as they come next.
 */
export function asTicked<Row extends AssignedCourse>(
  rows: Signal<readonly Row[]>,
  ticked: Signal<ReadonlySet<string>>,
  own: Signal<ReadonlySet<string>>,
): Signal<ReadonlyMap<string, Row>> {
  return linkedSignal<Ticks<Row>, ReadonlyMap<string, Row>>({
    source: () => ({ rows: rows(), ids: ticked(), own: own() }),
    computation: (now, before) => {
      const known = (id: string) =>
        before?.source.own.has(id) ? undefined : before?.value.get(id);
      const chosen = now.rows.filter((row) => now.ids.has(idOf(row)));
      return new Map(chosen.map((row) => [idOf(row), known(idOf(row)) ?? row]));
    },
  }).asReadonly();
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
