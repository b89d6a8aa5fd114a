import type { PathPage } from '#data/way-here';

/** The differences between the pages with a timeline. */
export interface TimelinePage {
  /** Whether the server counts the progress again before the path loads. */
  readonly reportsVisit: boolean;
  /** Whether later requests name the path. */
  readonly namesPath: boolean;
  /** Whether learners can join the path, rate it, and load its certificate. */
  readonly isForMembers: boolean;
  /** Whether browsers leave out trainings and steps without details. */
  readonly isNarrowed: boolean;
  /** Whether an expired path has no next step. */
  readonly heedsExpiry: boolean;
  /** Whether phones store the path for times without a network. */
  readonly isKept: boolean;
  /** Whether a course or assessment leads back to this page. */
  readonly notesWay: boolean;
  /** Whether assessments open in the pages of another module. */
  readonly leavesModule: boolean;
  /** The page to which the feedback form leads back. */
  readonly back: PathPage;
}

export const timelinePages = {
  details: {
    reportsVisit: true,
    namesPath: true,
    isForMembers: true,
    isNarrowed: false,
    heedsExpiry: false,
    isKept: false,
    notesWay: false,
    leavesModule: false,
    back: 'details',
  },
  withCourses: {
    reportsVisit: false,
    namesPath: true,
    isForMembers: false,
    isNarrowed: true,
    heedsExpiry: true,
    isKept: true,
    notesWay: true,
    leavesModule: true,
    back: 'withcoursedetails',
  },
  portal: {
    reportsVisit: false,
    namesPath: false,
    isForMembers: false,
    isNarrowed: false,
    heedsExpiry: true,
    isKept: true,
    notesWay: false,
    leavesModule: true,
    back: 'masterdetails',
  },
} as const satisfies Readonly<Record<string, TimelinePage>>;
