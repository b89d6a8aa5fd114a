import type { PathPage } from '#data/way-here';

/** What differs between the pages that show a path as a timeline. */
export interface TimelinePage {
  /** Whether the server counts the share anew before the path loads. */
  readonly reportsVisit: boolean;
  /** Whether requests say from here on which path they are about. */
  readonly namesPath: boolean;
  /** Whether one can join the path, rate it and fetch its certificate. */
  readonly isForMembers: boolean;
  /** Whether browsers leave out trainings and steps without details. */
  readonly isNarrowed: boolean;
  /** Whether an expired path has no first step to go on with. */
  readonly heedsExpiry: boolean;
  /** Whether phones keep the path for times without a network. */
  readonly isKept: boolean;
  /** Whether a course or assessment leads back to this page. */
  readonly notesWay: boolean;
  /** Whether assessments open as pages of another module. */
  readonly leavesModule: boolean;
  /** Where the feedback form leads back to. */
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
