/*
 * Serves the learner's paths: the lists, the catalogue, the steps of one path, certificates and
 * reports of progress. Reading and counting are separate: a report to the status route makes
 * countShare judge the steps and keep the share, and lists, details and certificates only read it.
 * Paths come from the tenant's store, from a long fixed list for one user, and from the launched
 * paths, which have their own lookup and their own count.
 */
import { slashDay } from '#demo-server/days';
import { offeredAssessments } from '#demo-server/subjects/assessments/assessments';
import { assessmentStatus } from '#demo-server/subjects/assessments/attempts';
import { recordFor } from '#demo-server/subjects/assessments/editor';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { endsOf } from '#demo-server/subjects/assignment/ends';
import { attendanceOf } from '#demo-server/subjects/classroom/path-step';
import { attemptAt, offeredCourses } from '#demo-server/subjects/courses/courses';
import { keepCertificate } from '#demo-server/subjects/courses/certificates';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { starsOfPath } from '#demo-server/subjects/courses/ratings';
import { type DemoPath, manyPaths } from '#demo-server/subjects/learning-paths/demo-paths';
import {
  countLaunched,
  isOwn,
  launchedRows,
  ownLaunched,
} from '#demo-server/subjects/learning-paths/launched-paths';
import { noteOpened } from '#demo-server/subjects/learning-paths/opened-paths';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { keepShare, shareOf } from '#demo-server/subjects/learning-paths/shares';
import { hasFeedback } from '#demo-server/subjects/surveys/feedback';
import { pdfOf } from '#demo-server/pdf';
import type { Call, Subject } from '#demo-server/world';
import {
  type LearningPathCertificateRow,
  type LearningPathDetailsRow,
  type LearningPathListRow,
  learningpath,
  type StepProgressEntry,
} from '#protocol/learning-paths/paths';

/**
 * Launched paths aren't found here, so callers turn to findLaunched or countLaunched when this
 * gives nothing.
 */
const findPath = ({ tenant }: Call, wanted: number) =>
  pathsOf(tenant).get(wanted) ?? manyPaths.find(({ id }) => id === wanted);

/** A path whose steps start on its own page, as it shows beside them. */
function findLaunched(call: Call, wanted: number): DemoPath | undefined {
  const path = ownLaunched(call).find(({ id }) => id === wanted);
  // Cuts the document off each step, as a DemoPath has steps of three parts.
  return path && { ...path, steps: path.steps.map(([kind, id, word]) => [kind, id, word]) };
}

/** The active paths. */
const shownPaths = ({ tenant }: Call) =>
  [...pathsOf(tenant).values()].filter(({ isActive }) => isActive);

/** The paths that everybody may join. */
export const offeredPaths = (call: Call) => shownPaths(call).filter(({ isOffered }) => isOffered);

export function ownPaths(call: Call): DemoPath[] {
  const own: DemoPath[] = shownPaths(call).filter((path) => isOwn(call, path));
  // The user viewer also has the 500 paths of the long list, whatever isOwn would say of them.
  return call.account?.person.UserCode === 'viewer' ? [...own, ...manyPaths] : own;
}

/** The learner's paths, with his progress. */
export function pathRows(call: Call): LearningPathListRow[] {
  // Stored paths come first and launched ones after them.
  return [...ownPaths(call).map((path) => rowOf(call, path)), ...launchedRows(call)];
}

/**
 * The percentage is the share last kept, so it stays as it is until a report has it counted again.
 */
function rowOf(call: Call, path: DemoPath): LearningPathListRow {
  return {
    REF_LP_ID: path.id,
    LearningPath_Name: path.name,
    ExpiryDate: expiryOf(call, path) ?? '1900-01-01T00:00:00',
    percentage: shareOf(call, path.id),
    EquivalentStatus: path.isEquivalent ? 'Equivalent Completed' : '',
    LearningPathType: path.isMaster ? 'MASTER' : 'BLENDED',
    ...starsOfPath(call, path.id),
  };
}

/**
 * The day in UTC, as in 2030-01-31, which may differ from the local one around midnight.
 */
const today = () => new Date().toISOString().slice(0, 10);

/** A path's last day. One that was set with its assignment goes first. */
function expiryOf(call: Call, { expires, id }: DemoPath): string | undefined {
  // The default applies only if the assignment set no expiry, so an assigned date wins even over
  // today.
  const { expiry = expires === 'today' ? today() : undefined } = endsOf(
    call,
    'LearningPathIDs',
    id,
  );
  // A bare day gets a time added, so 2030-01-31 becomes 2030-01-31T00:00:00. A path's own expiry
  // already has one and goes out unchanged.
  return expiry ? `${expiry}T00:00:00` : expires;
}

/**
 * Whether the course of a step closes it. Some steps close once their course was begun, others only
 * with feedback on it.
 */
function closes(call: Call, id: number, condition: string): boolean {
  // A course that was never begun has no status and closes nothing.
  const { status } = attemptAt(call, id) ?? {};
  // In path 501 the condition IN PROGRESS,COMPLETED closes the step as soon as the course is
  // begun, while COMPLETED alone doesn't.
  if (status === 'In Progress') return /in progress/i.test(condition);
  // A condition such as Feedback submitted needs both the completed course and the learner's
  // feedback.
  return status === 'Completed' && (!/^feedback/i.test(condition) || hasFeedback(call, id));
}

/** Counts a path's progress again, since a page has reported something. */
function countShare(call: Call, id: number): void {
  // This report says nothing about the steps, so the share stays untouched.
  if (call.query.get('Action') === 'LastAccessedDate') return;
  const path = findPath(call, id);
  if (!path) {
    countLaunched(call, id);
    return;
  }
  // The portal's page shows no trainings, and nobody could close such a step there.
  const steps = path.steps.filter(([kind]) => kind !== 'TMS' || call.tenant.kind !== 'b2c');
  // Done and total both come from the filtered steps, or a path with a training could never be
  // full for b2c. Path 501 counts out of three there and out of four elsewhere. An inner path is
  // judged by its kept share, which isn't counted again here.
  const done = steps.filter(
    ([kind, module, condition]) =>
      (kind === 'LEARNINGPATH' && shareOf(call, module) >= Number(condition)) ||
      (kind === 'ELEARNING' && closes(call, module, condition)) ||
      (kind === 'ASSESSMENT' && assessmentStatus(call, module) === 'Passed') ||
      (kind === 'TMS' && attendanceOf(call, module).some(({ Attended }) => Attended === 1)),
  );
  keepShare(call, id, done.length, steps.length);
}

/**
 * Gives one row for each step, and the path's own data is repeated on all of them. A path without
 * steps therefore gives no rows.
 */
function stepsOf(call: Call, path: DemoPath): LearningPathDetailsRow[] {
  const { name, steps } = path;
  const { avgRating: Rating, RatingOption } = starsOfPath(call, path.id);
  const own = {
    LearningPath_Name: name,
    Description: path.about,
    Percentage: String(rowOf(call, path).percentage),
    ExpiryDate: expiryOf(call, path) ?? 'NA',
    IsEnrolled: pathRows(call).some((row) => row.REF_LP_ID === path.id) ? 'YES' : 'NO',
    IsManagerApprove: 'NO',
    REF_LP_ID: path.id,
    Rating,
    RatingOption,
    Ref_FF_ID: path.form ?? 0,
    DueDateTime: endsOf(call, 'LearningPathIDs', path.id).due ?? '',
  };
  return steps.map(([LP_STEP, id, CONDITION], i) => {
    const { courses } = publishedOf(call.tenant);
    const course = LP_STEP === 'ELEARNING' ? courses.get(id)?.seen : undefined;
    const assessment = publishedAssessments(call.tenant).all.find(
      (one) => LP_STEP === 'ASSESSMENT' && one.id === id,
    );
    // An assessment's certificate is set in its editor record, a course's on the course itself.
    const isCertified = assessment
      ? recordFor(call.tenant, assessment).isCertificate
      : course?.IsCertificate;
    // The whole table is built before the kind picks its entry, so attempts, assessments and
    // attendance are looked up with the id of any step, whatever its kind. These lookups have to
    // cope with ids that mean something else.
    const entry: StepProgressEntry | readonly StepProgressEntry[] = {
      ELEARNING: {
        CourseID: id,
        Course_Status: attemptAt(call, id)?.status ?? 'NotStarted',
        FeedBack: /feedback/i.test(CONDITION) ? 1 : 0,
        CourseCompletion_Date: attemptAt(call, id)?.completed ?? '',
        Description: '~',
        Course_Keyword: '',
      },
      ASSESSMENT: {
        Ref_Assestment_ID: id,
        Assessment_Status: assessmentStatus(call, id),
        Assesment_Date: '',
      },
      TMS: attendanceOf(call, id),
      LEARNINGPATH: [],
    }[LP_STEP];
    // A training brings a list and the others a single entry; this makes a list of both. It is
    // empty for an inner path, which then has no StepDetails.
    const entries = [entry].flat();
    return {
      ...own,
      LP_STEP,
      LP_STEP_NO: i + 1,
      LP_COURSEID: id,
      LP_CATEGORYID: (course ?? assessment)?.topicId ?? 1,
      LP_BATCHID: LP_STEP === 'TMS' ? id : 0,
      CONDITION,
      CompletionDate: '',
      ISCERTIFICATE: isCertified ? 1 : 0,
      // A description with quotes makes this JSON invalid, as with the real service.
      StepDetails: entries.length
        ? JSON.stringify(entries).replace('~', course?.description ?? '')
        : undefined,
    };
  });
}

/**
 * The learner's certificate for a path. Those of the demo have a fixed one, others get one for each
 * learner.
 */
function certificateOf({ account, tenant }: Call, path: DemoPath): string | undefined {
  // The path's name is renamed to module, because name is needed below for the learner's.
  const { certificate, id, name: module } = path;
  const isWanted = pathsOf(tenant).get(id)?.record?.isCertificate;
  // A fixed certificate is returned as it is. Without one, the result is undefined unless the
  // stored record asks for a certificate and somebody is signed in.
  if (certificate || !isWanted || !account) return certificate;
  const { full_name: name, id: userID } = account.person;
  const date = slashDay(new Date());
  // User and path together make the file name, as in path-12-503.pdf, so learners don't share a
  // file.
  return keepCertificate(tenant, `path-${userID}-${id}.pdf`, { name, module, date, score: '-' });
}

/**
 * Both list routes, the general one and the one for b2c, give the same rows.
 */
export const pathList: Subject = {
  beside: {
    // These files can't be removed.
    'GET /Certificates/safe-loads.pdf': () => ({
      type: 'application/pdf',
      bytes: pdfOf([{ text: 'Safe loads', size: 40 }]),
    }),
  },
  users: {
    [`GET ${learningpath.assigned}`]: pathRows,
    [`GET ${learningpath.b2clearningpath}`]: pathRows,
    'GET v1/Catalogue/CatalogueListWithTopic': (call) => {
      const type = call.query.get('CatalogueType');
      if (type === 'ASSESS') return offeredAssessments(call);
      // Any other type, and a missing one, gets the courses.
      if (type !== 'LearningPath') return offeredCourses(call);
      const offered = offeredPaths(call);
      return { LearningPath: offered.map((path) => rowOf(call, path)) };
    },
    [`GET ${learningpath.getCertificate}`]: (call): LearningPathCertificateRow[] =>
      ownPaths(call).flatMap((path) => {
        // Below a share of 100 this is false and the path is left out, so no certificate is made
        // early.
        const CertificateUrl = shareOf(call, path.id) === 100 && certificateOf(call, path);
        return CertificateUrl ? [{ ref_Course_id: path.id, CertificateUrl }] : [];
      }),
    [`GET ${learningpath.getDetails}`]: (call) => {
      const wanted = Number(call.segment);
      // The second lookup covers launched paths, but just those that the learner has. An unknown
      // id gives an empty list.
      const path = findPath(call, wanted) ?? findLaunched(call, wanted);
      return path ? stepsOf(call, path) : [];
    },
    [`POST ${learningpath.lpStatus}`]: (call) => {
      const { query } = call;
      // Opening is noted for a single path, so this action needs one id in Ref_LP_ID.
      if (query.get('Action') === 'UpdateLearningPath')
        noteOpened(call, Number(query.get('Ref_LP_ID')));
      // Several ids may come at once: "501,502" counts both paths again. A missing parameter
      // becomes id 0, and if no path has it, nothing is kept.
      for (const id of (query.get('Ref_LP_ID') ?? '').split(',')) countShare(call, Number(id));
      return 'SUCCESS';
    },
  },
};
