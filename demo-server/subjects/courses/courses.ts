/*
 * Answers learners' requests for course lists and catalogue enrolment, and takes the results that
 * running courses report. Attempts and enrolments are kept per tenant under keys of user id and
 * course id, and recordOf joins them with the course's fixed data at each request, so a list shows
 * the state of that moment. A course window first asks for its communication ID, which opens the
 * attempt, and then quotes that ID with the values it sends. Changes of status go through move,
 * except for results from elsewhere, which takeResult writes itself.
 */
import { perTenant } from '#demo-server/memory';
import { assessmentsFor } from '#demo-server/subjects/assessments/published';
import { endsOf } from '#demo-server/subjects/assignment/ends';
import { isGiven } from '#demo-server/subjects/assignment/assignments';
import { coursesOf, type DemoCourse } from '#demo-server/subjects/courses/demo-courses';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import { withExpiry } from '#demo-server/subjects/courses/learner-view';
import { packageAddress, versionOf } from '#demo-server/subjects/courses/packages';
import { hasCourse, publishedFor } from '#demo-server/subjects/courses/published';
import { ratingRows, starsOf, unratedOf } from '#demo-server/subjects/courses/ratings';
import { coursesFor } from '#demo-server/subjects/learning-path-admin/equivalence-store';
import { isOnGivenPath, joinPath, pathIDs } from '#demo-server/subjects/learning-paths/path-store';
import type { Account, Call, Replies, Subject, Tenant } from '#demo-server/world';
import {
  type CatalogueEnrolRequest,
  type CourseRecord,
  type CourseTopicList,
  elearn,
  type RatingCounts,
} from '#protocol/courses/paths';
import { generic } from '#protocol/event-log';
import type {
  CourseStatusUpdate,
  ScormInitializeReply,
  ScormParameterValue,
  ScormUserKeyValues,
} from '#protocol/course-run/scorm';
import { isFinal } from '#protocol/course-run/scorm-attempt';

/** What the server has stored of a learner's attempt at a course. */
export interface Attempt {
  /**
   * The number by which course windows name the attempt; attemptOf finds it again by this.
   */
  readonly communicationID: number;
  status: 'NotStarted' | 'In Progress' | 'Completed';
  /**
   * Null until a result arrives. Scores from course windows can raise it but not lower it.
   */
  score: number | null;
  /**
   * The highest count that a course window has sent, not a count kept here.
   */
  attempts: number;
  lastAccessed: string | null;
  completed: string | null;
  /**
   * What the course has stored under its SCORM names, such as 'cmi.suspend_data', handed back when
   * it is opened again.
   */
  values: Record<string, string>;
}

/** Attempts by user id and course id. */
export const attemptsOf = perTenant(demoAttempts);

/** The learner's attempt at a course that he has begun. */
export function attemptAt({ account, tenant }: Call, courseID: number): Attempt | undefined {
  // Without an account the key begins with "undefined", which fits no attempt that openAttempt has
  // stored, so the result is undefined.
  return attemptsOf(tenant).get(`${account?.person.id} ${courseID}`);
}

/** The learner's attempt, which begins at the first call. */
export function openAttempt(
  attempts: Map<string, Attempt>,
  account: Account,
  courseID: number,
): Attempt {
  const key = `${account.person.id} ${courseID}`;
  const known = attempts.get(key);
  // Callers get the stored object itself and change it in place; there is no step that writes it
  // back.
  if (known) return known;
  // A Map keeps the order of insertion, so the last value holds the newest number. An empty map
  // gives 6999 + 1 = 7000.
  const attempt: Attempt = {
    communicationID: ([...attempts.values()].at(-1)?.communicationID ?? 6999) + 1,
    status: 'NotStarted',
    score: null,
    attempts: 0,
    lastAccessed: null,
    completed: null,
    values: {},
  };
  attempts.set(key, attempt);
  return attempt;
}

/** Stores a result from elsewhere, unless the learner has completed the course here. */
export function takeResult(
  tenant: Tenant,
  account: Account,
  courseID: number,
  { score, date }: { readonly score: number; readonly date: string },
): void {
  const attempt = openAttempt(attemptsOf(tenant), account, courseID);
  // openAttempt has made a fresh attempt NotStarted if there was none, so this stops just those
  // who had already completed the course.
  if (attempt.status === 'Completed') return;
  Object.assign(attempt, { status: 'Completed', score, completed: date, lastAccessed: date });
}

/** Everybody has begun a course, except for the new employee. */
function demoAttempts({ accounts }: Tenant): Map<string, Attempt> {
  const attempts = new Map<string, Attempt>();
  for (const account of accounts) {
    const { courses: own } = coursesOf(account.person.UserCode);
    // Course 103 if the user has it, else his first one: the archive's ids begin at 10000, so its
    // reader begins with that course.
    const begun = own.find(({ id }) => id === 103) ?? own[0];
    if (begun && !account.isNewcomer) {
      move(openAttempt(attempts, account, begun.id), 'incomplete');
    }
  }
  return attempts;
}

/**
 * Today as DD/MM/YYYY, counted in UTC: '2026-03-05T…' splits at its non-digits and becomes
 * '05/03/2026'. Around midnight this can differ from the local day.
 */
function today(): string {
  const [year = '', month = '', day = ''] = new Date().toISOString().split(/\D/);
  return `${day}/${month}/${year}`;
}

/** Changes the status of an attempt. A completed course stays completed. */
export function move(attempt: Attempt, status: string): void {
  // This comes before the check for completion, so another visit to a completed course still
  // renews the day of last access, while its status and day of completion stay.
  attempt.lastAccessed = today();
  if (attempt.status === 'Completed') return;
  // An empty status is neither final nor a sign of progress: it leaves the status as it was, and
  // just the day of access changes.
  if (isFinal(status)) {
    attempt.status = 'Completed';
    attempt.completed = today();
  } else if (status) attempt.status = 'In Progress';
}

/**
 * A learner has a course if it is published for him or if he has enrolled in the catalogue. The
 * enrolment's key must have the form that the enrolment request below stores, such as '12 111' for
 * user 12 and course 111.
 */
export function isAssigned(call: Call, course: DemoCourse): boolean {
  const { account, tenant } = call;
  if (!account) return false;
  return (
    hasCourse(tenant, account.person.UserCode, course) ||
    enrolmentsOf(tenant).has(`${account.person.id} ${course.id}`)
  );
}

/**
 * The status of a course. It may be completed because the learner has completed something
 * equivalent.
 */
function statusOf(call: Call, courseID: number): string {
  const status = attemptAt(call, courseID)?.status ?? 'NotStarted';
  const isDone = (id: number) => attemptAt(call, id)?.status === 'Completed';
  // The learner's own completion comes first. Otherwise one completed course among the equivalent
  // ones is enough, even if he has not started this one.
  if (status === 'Completed' || !coursesFor(call.tenant, courseID).some(isDone)) return status;
  return 'Equivalent Completed';
}

/** A course as its learner sees it. */
function recordOf(call: Call, offer: DemoCourse): CourseRecord {
  // These three fields steer the demo and are taken off here, so that they don't travel to the
  // learner with the rest of the course.
  const { enrolmentsLeft, isOffered, learners, ...course } = offer;
  const { account, origin, tenant } = call;
  const { host } = new URL(origin);
  const attempt = attemptAt(call, course.id);
  // Stars are kept by user id under the module's key. Without a rating by this learner, his rating
  // is sent as 0.
  const own = starsOf(tenant).get(`ELEARN ${course.id}`);
  const { expiry } = endsOf(call, 'CourseIDs', course.id);
  // The order of the parts counts, as later ones replace fields of the same name. An expiry of
  // 2026-03-05 is turned into 05/03/2026 before it is merged. A package's address is preferred to
  // the course's own downloadURL, and '{host}' gives way to the host of the request. IsEnrolled is
  // 'NO' just for a catalogue course that the learner doesn't have yet.
  return {
    ...(expiry
      ? withExpiry({ ...course, CourseExpiredOn: expiry.split('-').reverse().join('/') })
      : course),
    downloadURL: (packageAddress(course) ?? course.downloadURL)?.replace('{host}', host),
    ...versionOf(tenant, course.id),
    launchURL: course.launchURL?.replace('{host}', host),
    LearningPathIDs: pathIDs(call, 'ELEARNING', course.id, course.LearningPathIDs),
    courseStatus: statusOf(call, course.id),
    Score: attempt?.score ?? '-',
    lastAccessedDate: attempt?.lastAccessed,
    CourseCompletionDate: attempt?.completed,
    rating: own?.get(account?.person.id ?? 0) ?? 0,
    ...ratingsOf(unratedOf(tenant).has(`ELEARN ${course.id}`), own),
    IsEnrolled: isOffered && !isAssigned(call, offer) ? 'NO' : 'YES',
  };
}

/**
 * A course that nobody has rated comes without a map, and the default makes that an empty one.
 */
function ratingsOf(isNew: boolean, own = new Map<number, number>()) {
  const rows = ratingRows([...own.values()], '', isNew);
  // Turns rows into one object: a row with Rating 5 and Counts 3 gives rating_5: 3. The average is
  // read from the first row.
  const counts = Object.fromEntries(rows.map(({ Counts, Rating }) => [`rating_${Rating}`, Counts]));
  return { avgRating: rows[0]?.AVGRating, allRatings: [counts as unknown as RatingCounts] };
}

export const known = ({ account, tenant }: Call) => publishedFor(tenant, account?.person.UserCode);

/**
 * The test sees the stored course, before recordOf adds the learner's results. The topics come
 * along unfiltered, so some may have no course in the list.
 */
export function listOf(call: Call, isMeant: (course: DemoCourse) => boolean): CourseTopicList {
  const { courses, topics } = known(call);
  return { topics, courses: courses.filter(isMeant).map((course) => recordOf(call, course)) };
}

function ownList(call: Call): CourseTopicList {
  return listOf(call, (course) => isAssigned(call, course));
}

function attemptOf({ account, tenant }: Call, communicationID: unknown): Attempt | undefined {
  // The blank after the id matters: without it user 1 would also get the attempts of user 12. As
  // the search stays within the learner's own attempts, another learner's number finds nothing.
  const own = [...attemptsOf(tenant)].filter(([key]) => key.startsWith(`${account?.person.id} `));
  return own
    .map(([, attempt]) => attempt)
    .find((a) => a.communicationID === Number(communicationID));
}

/** A day in an order that can be compared. Phones send MM/DD/YYYY or YYYY/MM/DD. */
function sortableDay(text: string): string {
  // Both '03/05/2026' and '2026/03/05' become '20260305'. An empty text stays empty and sorts
  // before any day. Comparing as text works as long as months and days have two digits.
  const [first = '', second = '', third = ''] = text.split('/');
  return first.length === 4 ? first + second + third : third + first + second;
}

/**
 * The courses that were used since a phone's last request. If there are any, all topics come with
 * them.
 */
function latest(call: Call): CourseTopicList {
  const since = sortableDay(call.query.get('LastSyncDate') ?? '');
  // Without the parameter this is Number(null), which is 0 and stands for all courses in the
  // filter below.
  const courseID = Number(call.query.get('CourseID'));
  const { courses: all, topics } = known(call);
  const courses = all
    .filter((course) => isAssigned(call, course) && [0, course.id].includes(courseID))
    .map((course) => recordOf(call, course))
    .filter(({ id, lastAccessedDate }) => {
      // Stored days are DD/MM/YYYY, so turning the parts round gives the order of sortableDay:
      // '05/03/2026' becomes '20260305'. A course without a last access gives '', which is before
      // any real day.
      const touched = (lastAccessedDate ?? '').split('/').toReversed().join('');
      // Courses that came by enrolment, assignment or a given path are sent whatever their day,
      // since a learner may have got them without opening them.
      const hasEnrolled =
        enrolmentsOf(call.tenant).has(`${call.account?.person.id} ${id}`) ||
        isGiven(call, 'CourseIDs', id) ||
        isOnGivenPath(call.tenant, call.account?.person.UserCode ?? '', 'ELEARNING', id);
      const isNew = versionOf(call.tenant, id).IsPackageUpdate === 1;
      // A course asked for by its id passes whatever its day; for the others one of the three
      // reasons is enough.
      return courseID !== 0 || hasEnrolled || isNew || touched >= since;
    });
  return { topics: courses.length > 0 ? topics : [], courses };
}

/** The courses of the catalogue. */
export function offeredCourses(call: Call): CourseTopicList {
  return listOf(call, ({ isOffered }) => Boolean(isOffered));
}

/** Requests of learners' pages. */
const users: Replies = {
  [`GET ${elearn.getLatestElearnData}`]: latest,
  // Answers with success and stores nothing.
  [`POST ${elearn.postSyncedcall}`]: () => 'SUCCESS',
  'GET v1/courses/CourseListWithTopic': ownList,
  [`GET ${elearn.getCourseList}`]: ownList,
  // Searches what is published for the user, not just what he has, so the details of a catalogue
  // course can be read before enrolling.
  [`GET ${elearn.courseDetailsUAT}`]: (call) =>
    listOf(call, ({ id }) => id === Number(call.query.get('CourseID'))),

  [`POST ${generic.catalogue_enroll}`]: (call) => {
    const { account, body, tenant } = call;
    const { Module_ID, ModuleType } = body as CatalogueEnrolRequest;
    const enrolments = enrolmentsOf(tenant);
    // Paths share the set of enrolments with courses and assessments, but joinPath does the work.
    if (ModuleType === 'LearningPath') {
      return joinPath(call, Number(Module_ID), enrolments);
    }
    const isAssessment = ModuleType === 'Assess';
    const offer = isAssessment ? assessmentsFor(call).assessments : known(call).courses;
    const module = offer.find(({ id }) => id === Number(Module_ID));
    if (!module || !account) return 'MODULENOTFOUND';
    // The key without its user. The word 'assess' keeps an assessment apart from a course with the
    // same id: ' assess 61' is not ' 61'.
    const place = isAssessment ? ` assess ${module.id}` : ` ${module.id}`;
    const own = `${account.person.id}${place}`;
    const isIn =
      !module.isOffered ||
      enrolments.has(own) ||
      isGiven(call, isAssessment ? 'AssessmentIDs' : 'CourseIDs', module.id);
    if (isIn) return 'MODULEENROLLED'; // he takes no second seat
    // Cutting the user's id off '12 111' leaves ' 111', so this counts the seats taken by
    // everybody in the tenant.
    const taken = [...enrolments].filter((key) => key.replace(/^\d+/, '') === place).length;
    // Course 111 has two seats: with two taken, 2 >= 2 refuses the third person. Without a limit
    // the comparison is with Infinity and lets everybody in.
    if (taken >= (module.enrolmentsLeft ?? Infinity)) return 'ENROLLATTEMPTSEXCEEDED';
    enrolments.add(own);
    return 'MODULEENROLLED';
  },
};

/** Requests that course windows send, too. */
const courseWindows: Replies = {
  [`POST ${elearn.setSCORMParam}`]: (call) => {
    const { communicationid, parameter, value } = call.body as ScormParameterValue;
    const attempt = attemptOf(call, communicationid);
    if (!attempt) throw new Error('No such attempt of this learner');
    attempt.values[parameter] = value;
    // Other parameters are just stored; they change neither the status nor the day of last access.
    if (parameter === 'cmi.core.lesson_status') move(attempt, value);
    return 'SUCCESS';
  },
  [`POST ${elearn.getCommunicationID}`]: (call): ScormInitializeReply[] => {
    const { account, body, tenant } = call;
    const courseID = Number((body as { courseId: string }).courseId);
    const course = known(call).courses.find(({ id }) => id === courseID);
    // An empty list, not an error, tells the window that there is no such course for this learner.
    if (!account || !course || !isAssigned(call, course)) return [];
    const attempt = openAttempt(attemptsOf(tenant), account, courseID);
    // Opening a course begins it. An attempt that is already begun keeps its day of last access
    // here.
    if (attempt.status === 'NotStarted') move(attempt, 'incomplete');
    const { values } = attempt;
    // A list of one. Most numbers go out as text, and a score that is still null as empty text, so
    // that it differs from a score of 0.
    return [
      {
        communicationid: attempt.communicationID,
        userCourseDetailsID: String(attempt.communicationID + 1000),
        suspend_data: values['cmi.suspend_data'] ?? '',
        raw: attempt.score === null ? '' : String(attempt.score),
        assessmentAttempts: String(attempt.attempts),
        lesson_status: values['cmi.core.lesson_status'] ?? '',
        lesson_location: values['cmi.core.lesson_location'] ?? '',
        credit: 'credit',
      },
    ];
  },
  [`POST ${elearn.UserKeyValues}`]: (call) => {
    const { assessmentAttempts, communicationid, obj } = call.body as ScormUserKeyValues;
    const attempt = attemptOf(call, communicationid);
    if (!attempt) throw new Error('No such attempt of this learner');
    // Read before the new values are merged, because it asks what was known until now. Once the
    // stored status is final, a later 'incomplete' in the same kind of request can't replace it.
    const hasPassed = isFinal(attempt.values['cmi.core.lesson_status'] ?? '');
    const status = hasPassed
      ? attempt.values['cmi.core.lesson_status']
      : obj['cmi.core.lesson_status'];
    // New values replace old ones of the same name, names that were not sent stay, and the status
    // chosen above comes last so that it wins over both.
    attempt.values = { ...attempt.values, ...obj, 'cmi.core.lesson_status': status ?? '' };
    // Text that is no number counts as 0, so it can't lower the count.
    attempt.attempts = Math.max(attempt.attempts, Number(assessmentAttempts) || 0);
    const score = parseFloat(obj['cmi.core.score.raw'] ?? '');
    // The best score stays: after 80, a 60 changes nothing. A missing score parses to NaN and is
    // passed over, so a null stays null.
    if (!Number.isNaN(score)) attempt.score = Math.max(attempt.score ?? 0, score);
    move(attempt, status ?? '');
    return 'SUCCESS';
  },
  [`POST ${elearn.postStatus}`]: ({ account, body, tenant }) => {
    const { CourseID, Course_Status } = body as CourseStatusUpdate;
    if (account) {
      const attempt = openAttempt(attemptsOf(tenant), account, Number(CourseID));
      // Put into small letters before it is judged, so 'Completed' arrives as 'completed'.
      move(attempt, Course_Status.toLowerCase());
    }
    return 'SUCCESS';
  },
};

export const courseList: Subject = { users, courseWindows };
