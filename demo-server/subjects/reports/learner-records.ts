import {
  assessmentStatus,
  attemptsAt,
  shownScore,
} from '#demo-server/subjects/assessments/attempts';
import { ownAssessments } from '#demo-server/subjects/assessments/assessments';
import { staffOf } from '#demo-server/subjects/classroom/batches';
import { allAttemptsOf } from '#demo-server/subjects/courses/all-attempts';
import { hasCourse, publishedFor } from '#demo-server/subjects/courses/published';
import { reportedCoursesOf } from '#demo-server/subjects/reports/filter-lists';
import type { Account, Call, Tenant } from '#demo-server/world';

/** A learner's result in a course or an assessment. */
export interface LearnerRecord {
  readonly id: number;
  readonly name: string;
  /** The status in the service's words: "Completed", "Not Started", "Passed". */
  readonly status: string;
  readonly score: number | '';
  readonly tries: number;
  /** Day, month and year of the last visit; "" for none. */
  readonly accessed: string;
  readonly completed: string;
}

/** A course that was deleted: only records are left of it. New courses never get its id. */
export const formerCourse = { id: 3, name: 'R&D <b>' };

/**
 * The forty people of a manager: first those of his trainings. The user with 2,000 courses isn't
 * one of them, since he would hide all others.
 */
export function teamOf(tenant: Tenant, account: Account | undefined): readonly Account[] {
  const near = staffOf(tenant, account).filter(({ person }) => person.UserCode !== 'veteran');
  const others = tenant.staff.filter((one) => one.state === 'active' && !near.includes(one));
  return near.length ? [...near, ...others.slice(0, 40 - near.length)] : [];
}

export function courseRecords({
  account,
  tenant,
}: Pick<Call, 'account' | 'tenant'>): LearnerRecord[] {
  if (!account) return [];
  const { UserCode, id: userID } = account.person;
  const isStaff = !tenant.accounts.includes(account);
  const own = isStaff ? [] : publishedFor(tenant, UserCode).courses;
  const assigned = new Set(
    own
      .filter((course) => course.courseStartDate && hasCourse(tenant, UserCode, course))
      .map(({ id }) => id),
  );
  const attempts = allAttemptsOf(tenant);
  const reported = reportedCoursesOf(tenant);
  const known = new Set(reported.map(({ id }) => id));
  const courses = [...reported, ...own.filter(({ id }) => !known.has(id))];
  const records = courses.flatMap(({ id, name }): LearnerRecord[] => {
    const attempt = attempts.get(`${userID} ${id}`);
    if (!attempt && !assigned.has(id)) return [];
    return [
      {
        id,
        name,
        status: attempt && attempt.status !== 'NotStarted' ? attempt.status : 'Not Started',
        score: attempt?.score ?? '',
        tries: attempt?.lastAccessed ? Math.max(1, attempt.attempts) : 0,
        accessed: attempt?.lastAccessed ?? '',
        completed: attempt?.completed ?? '',
      },
    ];
  });
  if (!isStaff) return records;
  const day = `0${1 + (userID % 9)}/12/2025`;
  const isDone = userID % 3 > 0;
  const former = {
    ...formerCourse,
    status: isDone ? 'Completed' : 'In Progress',
    score: isDone ? 60 + (userID % 40) : ('' as const),
    tries: 1,
    accessed: day,
    completed: isDone ? day : '',
  };
  return [...records, former];
}

export function assessmentRecords(call: Call): LearnerRecord[] {
  const own = ownAssessments(call).toSorted((one, other) => one.id - other.id);
  return own.map((assessment) => {
    const { id, name } = assessment;
    const { scores, started } = attemptsAt(call, assessment);
    const score = scores.length ? shownScore(assessment, scores) : '';
    const status = assessmentStatus(call, id);
    return { id, name, status, score, tries: started, accessed: '', completed: '' };
  });
}

export const isDone = ({ status }: LearnerRecord): boolean =>
  status === 'Completed' || status === 'Passed';

/** The call as if this user had sent it. */
export const asCaller = (call: Call, account: Account): Call => ({ ...call, account });
