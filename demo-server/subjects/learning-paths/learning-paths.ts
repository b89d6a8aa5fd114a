import { offeredAssessments } from '#demo-server/subjects/assessments/assessments';
import { assessmentStatus } from '#demo-server/subjects/assessments/attempts';
import { assessmentsOf } from '#demo-server/subjects/assessments/demo-assessments';
import { attemptAt, enrolmentsOf, offeredCourses } from '#demo-server/subjects/courses/courses';
import { demoCourses } from '#demo-server/subjects/courses/demo-courses';
import { countShare, launchedRows } from '#demo-server/subjects/learning-paths/launched-paths';
import type { Call, Subject } from '#demo-server/world';
import {
  type LearningPathDetailsRow,
  type LearningPathListRow,
  learningpath,
  type StepProgressEntry,
} from '#protocol/learning-paths/paths';

interface DemoPath {
  readonly id: number;
  readonly name: string;
  readonly expires?: string;
  readonly steps: readonly (readonly ['ELEARNING' | 'ASSESSMENT' | 'TMS', number, string])[];
  /** Whose path it is unless he joins it. */
  readonly isOffered?: boolean;
}

const demoPaths: readonly DemoPath[] = [
  {
    id: 501,
    name: 'New at the terminal',
    steps: [
      ['ELEARNING', 101, 'COMPLETED'],
      ['ELEARNING', 102, 'INPROGRESS,COMPLETED'],
      ['TMS', 31, 'ABSENT/PRESENT'],
      ['ASSESSMENT', 61, 'PASSED'],
    ],
  },
  {
    id: 502,
    name: 'Safe loads',
    expires: '2027-12-31T00:00:00',
    steps: [['ELEARNING', 101, 'COMPLETED']],
  },
  {
    id: 503,
    name: 'For trainers',
    isOffered: true,
    steps: [
      ['ELEARNING', 111, 'COMPLETED'],
      ['ELEARNING', 102, 'COMPLETED'],
      ['ASSESSMENT', 74, 'PASSED'],
    ],
  },
  {
    id: 504,
    name: 'Signals, day and night',
    steps: [
      ['ASSESSMENT', 75, 'PASSED'],
      ['ASSESSMENT', 76, 'PASSED'],
      ['ELEARNING', 107, 'COMPLETED'],
    ],
  },
];

export function ownPaths({ account, tenant }: Call): DemoPath[] {
  const joined = (id: number) => enrolmentsOf(tenant).has(`${account?.person.id} path ${id}`);
  return demoPaths.filter(({ id, isOffered }) => !isOffered || joined(id));
}

/** The learner's paths, with how far he is. */
export function pathRows(call: Call): LearningPathListRow[] {
  return [...ownPaths(call).map((path) => rowOf(call, path)), ...launchedRows(call)];
}

function rowOf(call: Call, path: DemoPath): LearningPathListRow {
  const done = path.steps.filter(
    ([kind, id]) =>
      (kind === 'ELEARNING' && attemptAt(call, id)?.status === 'Completed') ||
      (kind === 'ASSESSMENT' && assessmentStatus(call, id) === 'Passed'),
  );
  return {
    REF_LP_ID: path.id,
    LearningPath_Name: path.name,
    ExpiryDate: path.expires ?? '1900-01-01T00:00:00',
    percentage: Math.round((done.length / path.steps.length) * 100),
    EquivalentStatus: '',
    LearningPathType: 'STEPWISE',
  };
}

function stepsOf(call: Call, path: DemoPath): LearningPathDetailsRow[] {
  const { expires = 'NA', name, steps } = path;
  const own = {
    LearningPath_Name: name,
    Percentage: String(rowOf(call, path).percentage),
    ExpiryDate: expires,
    IsEnrolled: ownPaths(call).includes(path) ? 'YES' : 'NO',
    IsManagerApprove: 'NO',
  };
  return steps.map(([LP_STEP, id, CONDITION], i) => {
    const course = demoCourses.find((one) => LP_STEP === 'ELEARNING' && one.id === id);
    const assessment = assessmentsOf().assessments.find(
      (one) => LP_STEP === 'ASSESSMENT' && one.id === id,
    );
    const entry: StepProgressEntry | null = {
      ELEARNING: {
        CourseID: id,
        Course_Status: attemptAt(call, id)?.status ?? 'NotStarted',
        FeedBack: 0,
        CourseCompletion_Date: attemptAt(call, id)?.completed ?? '',
        Description: '~',
        Course_Keyword: '',
      },
      ASSESSMENT: {
        Ref_Assestment_ID: id,
        Assessment_Status: assessmentStatus(call, id),
        Assesment_Date: '',
      },
      TMS: null, // nobody has been invited yet
    }[LP_STEP];
    return {
      ...own,
      LP_STEP,
      LP_STEP_NO: i + 1,
      LP_COURSEID: id,
      LP_CATEGORYID: (course ?? assessment)?.topicId ?? 1,
      LP_BATCHID: LP_STEP === 'TMS' ? id : 0,
      CONDITION,
      // The service leaves quotes within descriptions as they are.
      StepDetails: entry
        ? JSON.stringify([entry]).replace('~', course?.description ?? '')
        : undefined,
    };
  });
}

export const pathList: Subject = {
  users: {
    [`GET ${learningpath.assigned}`]: pathRows,
    [`GET ${learningpath.b2clearningpath}`]: pathRows,
    'GET v1/Catalogue/CatalogueListWithTopic': (call) => {
      const type = call.query.get('CatalogueType');
      if (type === 'ASSESS') return offeredAssessments(call);
      if (type !== 'LearningPath') return offeredCourses(call);
      const offered = demoPaths.filter((path) => path.isOffered);
      return { LearningPath: offered.map((path) => rowOf(call, path)) };
    },
    // Nobody can finish the training and the assessment here, and so no path that has a certificate.
    [`GET ${learningpath.getCertificate}`]: () => [],
    [`GET ${learningpath.getDetails}`]: (call) => {
      const path = demoPaths.find(({ id }) => id === Number(call.segment));
      return path ? stepsOf(call, path) : [];
    },
    [`POST ${learningpath.lpStatus}`]: (call) => {
      countShare(call);
      return 'SUCCESS';
    },
  },
};
