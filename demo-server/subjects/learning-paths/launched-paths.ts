/*
 * Serves learning paths whose steps start on the path's own page, and keeps count of how far the
 * learner got in them. A path comes from the fixed list here or else from the tenant's store, from
 * which launched brings it into the same form. Progress is written by countLaunched through
 * keepShare and later read with shareOf by the page, the list rows and the paths around an inner
 * path. That is why inner paths have to be counted before the outer ones.
 */
import { inDays } from '#demo-server/days';
import { dayText } from '#protocol/dates';
import { assessmentStatus } from '#demo-server/subjects/assessments/attempts';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { archive } from '#demo-server/archives';
import { pdfOf } from '#demo-server/pdf';
import { isGiven, isWithdrawn } from '#demo-server/subjects/assignment/assignments';
import { attemptAt } from '#demo-server/subjects/courses/courses';
import { packageAddress } from '#demo-server/subjects/courses/packages';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { starsOfPath } from '#demo-server/subjects/courses/ratings';
import type { DemoPath } from '#demo-server/subjects/learning-paths/demo-paths';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { keepShare, shareOf } from '#demo-server/subjects/learning-paths/shares';
import type { Call, Subject, Tenant } from '#demo-server/world';
import {
  learningpath,
  type LearningPathListRow,
  type LearningPathStepRecord,
  type LearningPathWithCoursesRow,
} from '#protocol/learning-paths/paths';

/**
 * Trainings have no place here; launched leaves them out.
 */
type Kind = 'ELEARNING' | 'ASSESSMENT' | 'LEARNINGPATH';
/**
 * The address may begin with {host}, which stepOf replaces with the host of the call.
 */
interface DemoDocument {
  readonly id: number;
  readonly address: string;
}
/**
 * In a step of kind LEARNINGPATH the condition is the share that the inner path must reach, so it
 * has to be a number as text. For the other kinds it is passed on to the page, while isDone goes
 * by the status alone.
 */
interface LaunchedPath {
  readonly id: number;
  readonly name: string;
  readonly about: string;
  /**
   * Without it the page and the list get the date 1900-01-01T00:00:00.
   */
  readonly expires?: string;
  /** Whether it is only a step of other paths. */
  readonly isInner?: boolean;
  /** Whether the catalogue offers it, so that only those have it who join. */
  readonly isOffered?: boolean;
  /** Codes of the users who have it; everybody by default. */
  readonly learners?: readonly string[];
  readonly hasCertificate?: boolean;
  /**
   * The id of a feedback form, which pathOf repeats on all steps of the path.
   */
  readonly form?: number;
  readonly steps: readonly (readonly [
    Kind,
    id: number,
    condition: string,
    document?: DemoDocument,
  ])[];
}

/** Paths whose steps start on the path's own page. */
const launchedPaths: readonly LaunchedPath[] = [
  {
    id: 511,
    name: 'Crane driver',
    about: 'From the first day on the quay to the cabin.',
    expires: `${dayText(inDays(20))}T00:00:00`,
    hasCertificate: true,
    form: 4,
    steps: [
      ['ELEARNING', 101, 'Completed', { id: 71, address: '{host}/media/crane-signals.pdf' }],
      ['LEARNINGPATH', 512, '100'],
      [
        ...(['ELEARNING', 105, 'Completed,Passed'] as const),
        { id: 72, address: '{host}/media/crane-signals.pdf?edition=2' },
      ],
      ['ASSESSMENT', 61, 'Passed'],
    ],
  },
  {
    id: 514,
    name: 'Ropes',
    about: 'Questions first, and then the work.',
    steps: [
      ['ASSESSMENT', 65, 'Passed'],
      ['ELEARNING', 106, 'Completed'],
    ],
  },
  {
    id: 515,
    name: 'On the ferry',
    about: 'Made for a crossing without a network.',
    learners: ['viewer', 'deputy'],
    steps: [
      ['ELEARNING', 122, 'Completed'],
      ['ELEARNING', 107, 'Completed'],
      ['ELEARNING', 105, 'Completed'],
    ],
  },
  {
    id: 512,
    name: 'Signals',
    about: 'How people are heard and seen.',
    isInner: true,
    steps: [
      ['ELEARNING', 106, 'Completed', { id: 73, address: '{host}/media/extinguishers.mp4' }],
      ['LEARNINGPATH', 513, '50'],
    ],
  },
  {
    id: 513,
    name: 'Radio',
    about: 'Short, clear, and in turn.',
    isInner: true,
    steps: [
      ['ELEARNING', 107, 'Completed', { id: 74, address: '{host}/media/radio-papers.zip' }],
      ['ELEARNING', 101, 'Completed'],
    ],
  },
];

/**
 * An inner path is judged by its kept share and not by a new count of its steps. Path 512 counts
 * within 511 at 100, and 513 within 512 from 50 on.
 */
function isDone(call: Call, [kind, id, condition]: LaunchedPath['steps'][number]): boolean {
  if (kind === 'LEARNINGPATH') return shareOf(call, id) >= Number(condition);
  if (kind === 'ASSESSMENT') return assessmentStatus(call, id) === 'Passed';
  return attemptAt(call, id)?.status === 'Completed';
}

/** Whether the learner has the path: from the start or by joining, unless it was taken back. */
export function isOwn(
  call: Pick<Call, 'account' | 'tenant'>,
  { id, isGivenOnly, isOffered }: Pick<DemoPath, 'id' | 'isGivenOnly' | 'isOffered'>,
): boolean {
  const { account, tenant } = call;
  // Joining or being given the path is enough by itself. Withdrawal is asked about here only for
  // paths that are neither offered nor given only, which a learner otherwise has from the start.
  return (
    enrolmentsOf(tenant).has(`${account?.person.id} path ${id}`) ||
    isGiven(call, 'LearningPathIDs', id) ||
    (!isOffered && !isGivenOnly && !isWithdrawn(call, 'LearningPathIDs', id))
  );
}

/** Counts a path's steps again, since a page has reported something. */
export function countLaunched(call: Call, pathID: number): void {
  // Paths of the tenant's store aren't in this list and end here without a change.
  const path = launchedPaths.find(({ id }) => id === pathID);
  if (!path) return;
  // When a page opens, paths within the path are counted, too.
  if (call.query.get('Module_ID') === '0') {
    // The inner ones go first, because isDone reads their kept shares. For 511 the order of
    // keeping is 513, 512, 511. The recursion ends only as long as no path contains itself,
    // directly or through others.
    for (const [kind, id] of path.steps) if (kind === 'LEARNINGPATH') countLaunched(call, id);
  }
  const done = path.steps.filter((step) => isDone(call, step)).length;
  keepShare(call, pathID, done, path.steps.length);
}

/**
 * Fills one record for any kind of step. At most one of course, inner path and assessment is
 * found, as each lookup asks for its own kind, and the fallbacks below take whichever is there. If
 * none is, the step still appears, with an empty name and Not Started.
 */
function stepOf(
  call: Call,
  [kind, id, condition, more]: LaunchedPath['steps'][number],
  i: number,
): LearningPathStepRecord {
  const { courses } = publishedOf(call.tenant);
  const course = kind === 'ELEARNING' ? courses.get(id)?.seen : undefined;
  const inner = kind === 'LEARNINGPATH' ? findPath(call.tenant, id) : undefined;
  const assessment = publishedAssessments(call.tenant).all.find(
    (one) => kind === 'ASSESSMENT' && one.id === id,
  );
  // Attempts are looked up for courses alone, so other kinds get NA as their completion date.
  const attempt = course && attemptAt(call, id);
  // Counted from the steps at this moment, while the score of the same record is the kept share.
  // With one of two steps done, StageCompleted reads 1/2.
  const innerDone = inner?.steps.filter((step) => isDone(call, step)).length;
  const whole = (address = '') => address.replace('{host}', new URL(call.origin).host);
  return {
    StepNo: String(i + 1),
    Step: kind,
    Condition: condition,
    ModuleID: id,
    ModuleTopicID: (course ?? assessment)?.topicId ?? 1,
    ModuleName: (course ?? inner ?? assessment)?.name ?? '',
    ModuleType: course?.type ?? (assessment ? 'Blended' : ''),
    ModuleStatus: assessment ? assessmentStatus(call, id) : (attempt?.status ?? 'Not Started'),
    ModuleScore: inner ? shareOf(call, id) : (attempt?.score ?? '-'),
    IsCertificate: course?.IsCertificate ?? 0,
    ModuleDescription: (course ?? assessment)?.description ?? inner?.about ?? '-',
    CompletionDate: attempt?.completed ?? 'NA',
    Availability: 'Launch',
    StageCompleted: inner ? `${innerDone}/${inner.steps.length}` : '-',
    IsMobileCompatible: true,
    ModuleLaunchUrl: whole(course?.launchURL ?? ''),
    ModuleStartFile: course?.courseStartFile ?? '',
    ModuleDownloadUrl: whole((course && packageAddress(course)) ?? course?.downloadURL ?? ''),
    ModuleDuration: course?.Course_Time ?? 0,
    ModuleOrientations: course?.CourseOrientations ?? '',
    Ref_Document_ID: more?.id ?? 0,
    DocumentUrl: whole(more?.address),
  };
}

/**
 * A path from the timeline in the form of the portal, which starts its courses and assessments
 * itself.
 */
function launched(path: DemoPath): LaunchedPath {
  // The word today stands in place of a date in some paths and would be no valid expiry for the
  // page, so it is dropped below like a missing one. Trainings are dropped as well: path 501 has
  // four steps in the store and three here, and the page numbers those three from 1 on.
  const { about = '-', certificate, expires, form, id, isOffered = false, name, steps } = path;
  return {
    id,
    isOffered,
    name,
    about,
    ...(expires !== undefined && expires !== 'today' && { expires }),
    ...(form !== undefined && { form }),
    hasCertificate: Boolean(certificate),
    steps: steps.flatMap(([kind, module, condition]) =>
      kind === 'TMS' ? [] : [[kind, module, condition] as const],
    ),
  };
}

function findPath(tenant: Tenant, wanted: number): LaunchedPath | undefined {
  const stored = pathsOf(tenant).get(wanted);
  // The fixed paths go before stored ones with the same id. A stored path is converted at each
  // lookup, so changes in the store show at once.
  return launchedPaths.find(({ id }) => id === wanted) ?? (stored && launched(stored));
}

function pathOf(call: Call): LearningPathWithCoursesRow[] {
  const wanted = Number(call.query.get('LearningPathID'));
  const path = findPath(call.tenant, wanted);
  // An unknown id gives an empty list and not an error.
  if (!path) return [];
  const { avgRating: Rating, RatingOption } = starsOfPath(call, path.id);
  // The page expects a list, even though it asks for a single path.
  return [
    {
      Ref_LearningPath_ID: path.id,
      LearningPathName: path.name,
      Description: path.about,
      Rating,
      RatingOption,
      ExpiryDate: path.expires ?? '1900-01-01T00:00:00',
      CompletionDate: 'NA',
      Percentage: shareOf(call, path.id),
      IsEnrolled: isOwn(call, path) ? 'YES' : 'NO',
      IsManagerApprove: 'NO',
      IsCertificate: path.hasCertificate ? 1 : 0,
      StepDetails: path.steps.map((step, i) => ({
        ...stepOf(call, step, i),
        FeedBack: path.form ? 1 : 0,
        FeedBackID: path.form ?? 0,
      })),
    },
  ];
}

/** The paths that the learner has. */
export function ownLaunched({ account }: Pick<Call, 'account'>): LaunchedPath[] {
  const { UserCode = '' } = account?.person ?? {};
  // Inner paths are left out, since they appear as steps of others. Without an account the code is
  // empty, so paths with a list of learners, such as 515, drop out, while 511 and 514 remain.
  return launchedPaths.filter(
    ({ isInner, learners }) => !isInner && (learners?.includes(UserCode) ?? true),
  );
}

/** These paths as rows of the learner's list. */
export function launchedRows(call: Call): LearningPathListRow[] {
  // The type is the same for all of these rows, as their steps start on the path's own page.
  return ownLaunched(call).map(({ expires, id, name }) => ({
    REF_LP_ID: id,
    LearningPath_Name: name,
    ExpiryDate: expires ?? '1900-01-01T00:00:00',
    percentage: shareOf(call, id),
    EquivalentStatus: '',
    LearningPathType: 'MASTER',
    ...starsOfPath(call, id),
  }));
}

/** Several documents in one archive. */
function papers() {
  // Both files in the archive have the same page as their content.
  const page = pdfOf([{ text: 'Radio', size: 40 }]);
  const bytes = archive(['words.pdf', 'numbers.pdf'].map((name) => ({ name, bytes: page })));
  return { type: 'application/zip', bytes, headers: { 'content-length': String(bytes.length) } };
}

/**
 * The archive's address has to stay the one that the document of path 513 names.
 */
export const pathLaunch: Subject = {
  beside: { 'GET /media/radio-papers.zip': papers },
  users: {
    [`GET ${learningpath.getLPWithCourseDetails}`]: pathOf,
    // Answers with success without counting anything.
    [`POST ${learningpath.DocumentViewCount}`]: () => 'SUCCESS',
  },
};
