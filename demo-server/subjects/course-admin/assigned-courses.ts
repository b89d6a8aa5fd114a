/*
 * Works out which courses each learner has and answers the administrators' search over them.
 * Assignments, begun attempts and courses open to the account are merged per user, then each
 * course is paired with its attempt. The search narrows users and courses first and filters the
 * pairs by status, score and date afterwards. The text forms of status and day are exported, so
 * the correction pages show them alike.
 */
import { assignmentID, givenTo } from '#demo-server/subjects/assignment/assigned';
import { withdrawnOf } from '#demo-server/subjects/assignment/assignments';
import { wantedCourses } from '#demo-server/subjects/course-admin/course-search';
import { allAttemptsOf } from '#demo-server/subjects/courses/all-attempts';
import type { Attempt } from '#demo-server/subjects/courses/courses';
import { hasCourse, type PublishedCourse } from '#demo-server/subjects/courses/published';
import { isWantedRecord } from '#demo-server/subjects/reports/course-records';
import type { Cell } from '#demo-server/subjects/reports/report-files';
import { userOf } from '#demo-server/subjects/reports/reports';
import { findUsers } from '#demo-server/subjects/users/find-users';
import type { Account, Call, Tenant } from '#demo-server/world';
import type { AssignedCourse } from '#protocol/course-admin/corrections';

export interface LearnerCourse {
  readonly account: Account;
  readonly course: PublishedCourse;
  /**
   * Undefined if the learner has the course but no attempt is stored for it.
   */
  readonly attempt: Attempt | undefined;
}

/** The courses that each user has: assigned or begun, and not taken away since. */
export function learnersCourses(
  tenant: Tenant,
  users: readonly Account[],
  courses: readonly PublishedCourse[],
): LearnerCourse[] {
  const attempts = allAttemptsOf(tenant);
  const given = givenTo(tenant, users, 'CourseIDs');
  const withdrawn = withdrawnOf(tenant);
  // `hasCourse` is asked just for these accounts. Other users get their courses from assignments
  // and attempts.
  const canSignIn = new Set(tenant.accounts);
  const byID = new Map(courses.map((course) => [course.seen.id, course]));
  // Each wanted user starts with an empty list. Attempts of anybody else find no list below and
  // are skipped.
  const begun = new Map(users.map(({ person }) => [person.id, [] as number[]]));
  for (const key of attempts.keys()) {
    // A key such as "12 40" means user 12 and course 40. The same form is used to look up the
    // attempt at the end.
    const [userID, courseID] = key.split(' ').map(Number);
    begun.get(userID ?? 0)?.push(courseID ?? 0);
  }
  return users.flatMap((account) => {
    const { id, UserCode } = account.person;
    // The set keeps a course once even if it is assigned, begun and open to the account. The check
    // for withdrawal here applies to begun courses, because their attempts remain stored after the
    // course is taken away.
    const ids = new Set([
      ...(given.get(UserCode) ?? []),
      ...(begun.get(id) ?? []).filter((one) => !withdrawn.has(`${UserCode} CourseIDs ${one}`)),
      ...(canSignIn.has(account)
        ? courses.filter(({ seen }) => hasCourse(tenant, UserCode, seen)).map(({ seen }) => seen.id)
        : []),
    ]);
    return [...ids].flatMap((courseID) => {
      // Courses outside the given list drop out here, so a caller limits the result by what it
      // passes in.
      const course = byID.get(courseID);
      return course ? [{ account, course, attempt: attempts.get(`${id} ${courseID}`) }] : [];
    });
  });
}

export const statusOf = (attempt?: Attempt) =>
  !attempt || attempt.status === 'NotStarted' ? 'Not Started' : attempt.status;

/**
 * Turns "09/03/2026" into "2026-03-09". A missing day becomes an empty string.
 */
export const isoDay = (day?: string | null) => (day ? day.split('/').reverse().join('-') : '');

function assessmentStatus({ values }: Attempt): string {
  const status = values['cmi.core.lesson_status'] ?? '';
  // Any other lesson status, such as "incomplete", gives an empty text, since it says nothing
  // about passing.
  return { passed: 'Passed', failed: 'Failed' }[status] ?? '';
}

function rowOf(tenant: Tenant, { account, attempt, course }: LearnerCourse): AssignedCourse {
  const { id: objectID, name, type } = course.seen;
  return {
    Ref_User_ID: account.person.id,
    Ref_Assignment_ID: assignmentID(tenant, { kind: 'CourseIDs', account, objectID }),
    CourseName: name,
    CourseType: type ?? '',
    CourseStatus: statusOf(attempt),
    AssessmentStatus: attempt ? assessmentStatus(attempt) : '',
    TotalAccessTime: attempt?.values['cmi.core.total_time'] ?? '',
    CourseCompletionDate: isoDay(attempt?.completed),
  };
}

/** The users whom a search finds, with those of their courses that pass its filters. */
export function assignedCourses({ body, tenant }: Call) {
  const request = body as Readonly<Record<string, Cell>>;
  const users = findUsers(tenant, request);
  // A course without an attempt is still tested, as 'Not Started' with an empty score and day, so
  // a search can find courses that nobody has opened.
  const rows = learnersCourses(tenant, users, wantedCourses(tenant, request)).filter(
    ({ attempt }) =>
      isWantedRecord(
        {
          status: statusOf(attempt),
          score: attempt?.score ?? '',
          accessed: isoDay(attempt?.lastAccessed),
        },
        request,
      ),
  );
  // Users stay in the reply even if none of their courses passes the filters.
  return { users: users.map(userOf), assignedCourses: rows.map((row) => rowOf(tenant, row)) };
}
