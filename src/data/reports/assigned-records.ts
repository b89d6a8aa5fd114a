import type { AssignedCourse } from '#protocol/course-admin/corrections';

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

/**
 * The ids of assignments that have the same status as before. Learners go on while somebody decides
 * what becomes of their results, and he doesn't mean what they have reached since.
 */
export function unchangedAssignments(
  before: readonly AssignedCourse[],
  now: readonly AssignedCourse[],
): ReadonlySet<string> {
  // Each kind of assignment has a status of its own, such as "LearningPathStatus".
  const look = (row: AssignedCourse) =>
    JSON.stringify([
      String(row.Ref_Assignment_ID),
      Object.entries(row).filter(([field, value]) => /status/i.test(field) && value),
    ]);
  const left = new Set(now.map(look));
  const same = before.filter((row) => left.has(look(row)));
  return new Set(same.map(({ Ref_Assignment_ID }) => String(Ref_Assignment_ID)));
}
