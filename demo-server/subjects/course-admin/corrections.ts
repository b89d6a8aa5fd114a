/*
 * Lets administrators correct course records, one value at a time or many at once. Single
 * corrections and filled-in gaps open an attempt and write to it, while known contradictions are
 * found by a test and mended by a matching function. All of them change the stored attempt objects
 * directly. The raw SCORM values and the attempt's own status and score describe the same facts,
 * so the code that sets one often has to set the other.
 */
import { assignmentAt } from '#demo-server/subjects/assignment/assigned';
import {
  assignedCourses,
  isoDay,
  type LearnerCourse,
  learnersCourses,
  statusOf,
} from '#demo-server/subjects/course-admin/assigned-courses';
import { allAttemptsOf } from '#demo-server/subjects/courses/all-attempts';
import { type Attempt, openAttempt } from '#demo-server/subjects/courses/courses';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import type {
  MissingCourseDataRow,
  ScormValueCorrection,
} from '#protocol/course-admin/corrections';
import { UpdateCourseStatus, updatecoursestatusdetails } from '#protocol/course-admin/paths';
import { isFinal } from '#protocol/course-run/scorm-attempt';
import { numberOf } from '#protocol/number-of';

/**
 * Takes in staff as well as the accounts, so records can be corrected for both.
 */
const everybody = ({ accounts, staff }: Tenant): Account[] => [...accounts, ...staff];
const coursesOf = (tenant: Tenant) => [...publishedOf(tenant).courses.values()];

/** A day as attempts store it, made from "2026/03/09". */
const attemptDay = (day: string) => day.split(/[-/]/).reverse().join('/');
/**
 * The day in UTC, turned from "2026-03-09" into "09/03/2026".
 */
const today = () => attemptDay(new Date().toISOString().slice(0, 10));

function findLearners({ query, tenant }: Call) {
  // Without a search text this is '', which every text includes, so everybody is found.
  const wanted = (query.get('UserCodeOrEmail') ?? '').toLowerCase();
  return everybody(tenant)
    .filter(({ person: { Email, UserCode } }) =>
      [Email, UserCode].some((text) => text.toLowerCase().includes(wanted)),
    )
    .map(({ person }) => ({
      Ref_User_ID: person.id,
      User_Code: person.UserCode,
      User_Name: person.full_name,
      User_Email: person.Email,
    }));
}

function coursesOfLearner({ query, tenant }: Call) {
  // The code must match exactly. Without the parameter nobody matches, and the list of courses is
  // empty.
  const user = everybody(tenant).filter(({ person }) => person.UserCode === query.get('UserCode'));
  return learnersCourses(tenant, user, coursesOf(tenant)).map(({ attempt, course }) => ({
    Ref_CourseID: course.seen.id,
    CourseName: course.seen.name,
    CourseStatus: statusOf(attempt),
    RawScore: attempt?.score ?? '',
    LastAccessedDate: isoDay(attempt?.lastAccessed),
  }));
}

/** Sets a learner's status, also to a lower one, which only administrators may do. */
function setStatus(attempt: Attempt, status: Attempt['status']): void {
  attempt.status = status;
  // Keeps an existing completion day when the status is set to 'Completed' again, and uses today
  // if there is none. Any other status clears the day.
  attempt.completed = status === 'Completed' ? (attempt.completed ?? today()) : null;
}

const setScore = (attempt: Attempt, text: string) =>
  (attempt.score = text.trim() && !Number.isNaN(Number(text)) ? Number(text) : null);

function correct({ body, tenant }: Call): string {
  const sent = body as ScormValueCorrection;
  const account = everybody(tenant).find(({ person }) => person.id === numberOf(sent.Ref_User_ID));
  const course = publishedOf(tenant).courses.get(numberOf(sent.Ref_CourseID));
  // Comes before the attempt is opened, so an unknown user or course leaves the attempts
  // untouched.
  if (!account || !course) return 'FAILED';
  const attempt = openAttempt(allAttemptsOf(tenant), account, course.seen.id);
  const { DataElement: element, InputValue: value } = sent;
  // The value is stored as sent for any element. The two elements below also have a counterpart on
  // the attempt, which has to follow.
  attempt.values[element] = value;
  if (element === 'cmi.core.score.raw') setScore(attempt, value);
  if (element === 'cmi.core.lesson_status') {
    const isBegun = value && value !== 'not attempted';
    // A final value completes the attempt. An empty one or 'not attempted' resets it to
    // 'NotStarted', and anything else counts as in progress.
    setStatus(attempt, isFinal(value) ? 'Completed' : isBegun ? 'In Progress' : 'NotStarted');
  }
  return 'SUCCESS';
}

/** Fills in missing data of attempts. */
function syncMissing({ body, tenant }: Call): string {
  const { missingData } = body as { readonly missingData: readonly MissingCourseDataRow[] };
  for (const row of missingData) {
    const assigned = assignmentAt(tenant, row.Ref_Assignment_ID);
    // The first row without a known assignment or a reason ends the run. Rows before it are
    // already written.
    if (!assigned || !row.Reason) return 'FAILED';
    const attempt = openAttempt(allAttemptsOf(tenant), assigned.account, assigned.objectID);
    if (row.LastAccessedDate) attempt.lastAccessed = attemptDay(row.LastAccessedDate);
    // Has to precede the status: `setStatus` keeps a day that is already there for 'Completed',
    // but would put in today if it ran first. With another status it clears the day again.
    if (row.CourseCompletionDate) attempt.completed = attemptDay(row.CourseCompletionDate);
    if (row.CourseStatus)
      setStatus(attempt, row.CourseStatus === 'Completed' ? 'Completed' : 'In Progress');
    // Stored in lower case, so "Passed" becomes "passed", the form that `assessmentStatus` looks
    // up.
    if (row.AssessmentStatus)
      attempt.values['cmi.core.lesson_status'] = row.AssessmentStatus.toLowerCase();
    attempt.values['cmi.core.total_time'] = row.TotalAccessTime;
    // An empty score leaves the stored one alone, whereas `setScore` would clear it.
    if (row.RawScore) setScore(attempt, row.RawScore);
  }
  return 'SyncUserCourseMissingData';
}

/**
 * A test and its repair. `mend` has to make `isSo` false, or the attempt would be listed again
 * after the fix.
 */
interface Contradiction {
  readonly isSo: (attempt: Attempt) => boolean;
  readonly mend: (attempt: Attempt) => void;
}

/** Attempts with data that can't be right, and how each kind is corrected. */
const contradictions: Readonly<Record<string, Contradiction>> = {
  'Completed without a day': {
    isSo: ({ completed, status }) => status === 'Completed' && !completed,
    // The last access is the best day on record. Today stands in if there is none.
    mend: (attempt) => (attempt.completed = attempt.lastAccessed ?? today()),
  },
  'Score without a start': {
    // A score of 0 counts as a score, so the test is against null.
    isSo: ({ score, status }) => status === 'NotStarted' && score !== null,
    mend: (attempt) => (attempt.status = 'In Progress'),
  },
};

function contradicting(tenant: Tenant, name: string): (LearnerCourse & { attempt: Attempt })[] {
  const rows = learnersCourses(tenant, everybody(tenant), coursesOf(tenant));
  // Courses without an attempt can't contradict themselves and drop out. An unknown name has no
  // test and gives an empty list.
  return rows.flatMap(({ attempt, ...row }) =>
    attempt && contradictions[name]?.isSo(attempt) ? [{ ...row, attempt }] : [],
  );
}

const nameIn = ({ body }: Call) => (body as { readonly Inconsistency: string }).Inconsistency;

function fix(call: Call): string {
  // The rows are collected before the first repair and hold the stored attempts themselves, so
  // mending them changes the tenant's data. The reply is the same if nothing was found.
  const rows = contradicting(call.tenant, nameIn(call));
  for (const { attempt } of rows) contradictions[nameIn(call)]?.mend(attempt);
  return 'UPDATEQUERY';
}

/**
 * Uses the same search as `fix`, so it shows the records that a fix would change at that moment.
 */
const details = (call: Call) =>
  contradicting(call.tenant, nameIn(call)).map(({ account, attempt, course }) => ({
    UserCode: account.person.UserCode,
    UserName: account.person.full_name,
    CourseName: course.seen.name,
    CourseStatus: statusOf(attempt),
    RawScore: attempt.score,
    LastAccessedDate: isoDay(attempt.lastAccessed),
    CourseCompletionDate: isoDay(attempt.completed),
  }));

/**
 * The two lists are kept apart so that the routes for one record and those for many each pass
 * their own page to `onPages`.
 */
const ofOne = [page('updatecoursestatusdetails', 'Courses', 'Correct one record')];
const ofMany = [page('updatecoursestatus', 'Courses', 'Correct many records')];

/**
 * The contradictions' names double as identifiers: the count sends them out, and the details and
 * the fix look them up from the body. Renaming one therefore changes the protocol as well as the
 * label.
 */
export const corrections: Subject = {
  pages: [...ofOne, ...ofMany],
  administrators: {
    [`GET ${updatecoursestatusdetails.getUserDetails}`]: onPages('view', ofOne, findLearners),
    [`GET ${updatecoursestatusdetails.getCourseManagement}`]: onPages(
      'view',
      ofOne,
      coursesOfLearner,
    ),
    [`POST ${updatecoursestatusdetails.posCourseManagement}`]: onPages('edit', ofOne, correct),
    [`GET ${UpdateCourseStatus.IncontinenceDataCount}`]: onPages('view', ofMany, ({ tenant }) =>
      Object.keys(contradictions).map((Inconsistency) => ({
        Inconsistency,
        Records: contradicting(tenant, Inconsistency).length,
      })),
    ),
    [`POST ${UpdateCourseStatus.IncontinenceData}`]: onPages('view', ofMany, details),
    [`POST ${UpdateCourseStatus.FixIncontinenceData}`]: onPages('edit', ofMany, fix),
    [`POST ${UpdateCourseStatus.UserAssignedCourses}`]: onPages('view', ofMany, assignedCourses),
    [`POST ${UpdateCourseStatus.SyncUserMissingData}`]: onPages('edit', ofMany, syncMissing),
  },
};
