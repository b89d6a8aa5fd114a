import type { HandOver } from '#core/hand-over';
import type { PageLog } from '#core/reply-table';
import type { ObjectsToUser } from '#protocol/audiences/assignment';

/** What sets one kind of objects apart when they are assigned. */
export interface AssignedKind {
  readonly moduleType: 'ASSESSMENT' | 'ELEARN' | 'LEARNINGPATH' | 'LIBRARY';
  readonly title: string;
  /** The member of the request that carries the ids. */
  readonly ids: keyof Pick<
    ObjectsToUser,
    'AssessmentIDs' | 'CourseIDs' | 'DocumentIDs' | 'LearningPathIDs'
  >;
  /** What the setting `chkModuleExpiry` calls it; such objects never expire without that. */
  readonly expiry?: string;
  readonly chosen: (page: HandOver) => string;
  /** The words of the page on which they are chosen. */
  readonly back: string;
  readonly log: PageLog;
  /** Whether the server's words count only in capitals, as they stand in `words`. */
  readonly isExact?: boolean;
  /** What the widget and the server say, as text keys. */
  readonly words: Readonly<Record<string, string>> & {
    readonly MODULENOTSELECT: string;
    readonly NOTASSIGNED: string;
  };
}

const common = { NORECORD: 'NORECORDFOUND' };

const opened = (module: string, action: string): PageLog => ({
  module,
  section: module,
  action,
  message: action,
  result: 'CLICKEDSUCCESSFUL',
});

export const assignedKinds = {
  assessments: {
    moduleType: 'ASSESSMENT',
    title: 'ASSIGN_ASSESSMENTS',
    ids: 'AssessmentIDs',
    expiry: 'ASSESS',
    chosen: (page) => page.getAssignAsess(),
    back: 'searchassess',
    log: {
      module: 'AMSASSIGN',
      section: 'AMSASSIGN',
      action: 'CLASSROOMLISTCLICKED',
      message: 'CLASSROOMLIST',
      result: 'CLICKEDSUCCESSFUL',
    },
    words: {
      ...common,
      MODULENOTSELECT: 'PLEASESELECASSESSFORASSIGN',
      NOTASSIGNED: 'ASSESSNOTASSIGNED',
      ASSESSMENTASSIGNMENT: 'ASSIGNSUCCESSS',
      ASSESSMENTASSIGNMENTUPDATED: 'ASSESSASSIGNUPDATE',
    },
  },
  courses: {
    moduleType: 'ELEARN',
    title: 'ASSIGN_COURSES',
    ids: 'CourseIDs',
    expiry: 'ELEARN',
    chosen: (page) => page.getAssignCourseIds(),
    back: 'coursesearch',
    log: opened('LMSASSIGN', 'Search Course Clicked'),
    words: {
      ...common,
      MODULENOTSELECT: 'PLEASESELECTCOURSEFORASSIGN',
      NOTASSIGNED: 'COURSENOTASSIGNED',
      COURSEASSIGNMENT: 'ASSIGNSUCCESSS',
      COURSEASSIGNMENTUPDATED: 'COURSEASSIGNMENTUPDATED',
    },
  },
  documents: {
    moduleType: 'LIBRARY',
    title: 'ASSIGN_DOCUMENTS',
    ids: 'DocumentIDs',
    chosen: (page) => page.getLibIds(),
    back: 'searchlibrary',
    log: opened('KMSASSIGN', 'Search Library Clicked'),
    isExact: true,
    words: {
      ...common,
      MODULENOTSELECT: 'PLEASESELECTKMSFORASSIGN',
      NOTASSIGNED: 'KMSNOTASSIGNED',
      DOCUMENTASSIGNMENT: 'ASSIGNSUCCESSS',
      DOCUMENTASSIGNMENTUPDATED: 'KMSASSIGNUPDATE',
    },
  },
  paths: {
    moduleType: 'LEARNINGPATH',
    title: 'ASSIGN_PATHS',
    ids: 'LearningPathIDs',
    expiry: 'LEARNING PATH',
    chosen: (page) => page.getLpIds(),
    back: 'searchlp',
    log: opened('LPASSIGN', 'LPASSIGNBYIMPORT'),
    isExact: true,
    words: {
      ...common,
      MODULENOTSELECT: 'PLEASESELECTLPFORASSIGN',
      NOTASSIGNED: 'LPNOTASSIGNED',
      LEARNINGPATHASSIGNMENT: 'ASSIGNSUCCESSS',
      LEARNINGPATHASSIGNMENTUPDATED: 'LPASSIGNUPDATE',
    },
  },
} as const satisfies Readonly<Record<string, AssignedKind>>;
