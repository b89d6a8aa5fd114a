import type { Say } from '#core/say';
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

/** What a question calls an assignment: Ana Lindqvist (learner): “Forklift: the daily check”. */
export function assignmentName(row: object): string {
  const { UserCode, UserName } = row as Readonly<Record<string, string | undefined>>;
  const isName = /^(course|assessment|learning_?path)_?name$/i;
  const [, name] = Object.entries(row).find(([field, value]) => isName.test(field) && value) ?? [];
  return `${UserName}${UserCode ? ` (${UserCode})` : ''}: “${name ?? ''}”`;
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

/** What may have become of an assignment since somebody ticked it. */
type Fate = 'same' | 'asWanted' | 'changed' | 'gone';

/**
 * The ids of ticked assignments by what has become of their status. Learners go on while somebody
 * decides about their results, and he doesn't mean what they have reached since. If his own request
 * has arrived and only its answer got lost, they are as he wanted them, or gone.
 */
export function fatesOf<Row extends AssignedCourse>(
  before: readonly Row[],
  now = before,
  isAsWanted: (now: Row, before: Row) => boolean = () => false,
): Readonly<Record<Fate, ReadonlySet<string>>> {
  const idOf = ({ Ref_Assignment_ID }: Row) => String(Ref_Assignment_ID);
  const look = (row: Row) => JSON.stringify([idOf(row), statusesOf(row)]);
  const looks = new Set(now.map(look));
  const latest = new Map(now.map((row) => [idOf(row), row]));
  const fateOf = (row: Row): Fate => {
    if (looks.has(look(row))) return 'same';
    const found = latest.get(idOf(row));
    if (!found) return 'gone';
    return isAsWanted(found, row) ? 'asWanted' : 'changed';
  };
  const fates: Record<Fate, Set<string>> = {
    same: new Set(),
    asWanted: new Set(),
    changed: new Set(),
    gone: new Set(),
  };
  for (const row of before) fates[fateOf(row)].add(idOf(row));
  return fates;
}

/** What somebody reads about assignments that his action has left alone; "" if there are none. */
export function leftAlone(
  { changed, gone }: Readonly<Record<'changed' | 'gone', ReadonlySet<string>>>,
  say: Say,
): string {
  return [
    changed.size && say('RESULTS_CHANGED', { count: changed.size }),
    gone.size && say('RESULTS_GONE', { count: gone.size }),
  ]
    .filter(Boolean)
    .join(' ');
}
