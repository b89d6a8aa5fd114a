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
  const idOf = ({ Ref_Assignment_ID }: Row) => String(Ref_Assignment_ID);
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
