import type { LogPlace } from '#core/load';
import type { Edition } from '#data/edition';
import type { Filter } from '#data/topic-lists/list-filters';

/** The differences between the editions in the lists of topics and courses. */
export interface ListDifferences {
  readonly topicFilters: readonly Filter[];
  readonly courseFilters: readonly Filter[];
  /** Whether topics count their courses by status, or the topics below them that have courses. */
  readonly counts: 'courses' | 'leaves';
  /** How many levels below a topic are counted. */
  readonly depth: number;
  readonly countsEquivalent: boolean;
  readonly latestBy: 'courseStartDate' | 'courseCreateDate';
  /** Whether a list that is known already loads again. */
  readonly loadsAnew: boolean;
  readonly title: string;
  /** The name under which a failed tour is logged; by default its operation. */
  readonly tourPlace?: LogPlace;
  /** The name under which a failed reload is logged. */
  readonly renewPlace: LogPlace;
  readonly singleCourse: string;
  readonly singleTopic: string;
}

const renewPlace = ['Elearn', 'elearncourses', 'getAllcourseData'] as const;

const business: ListDifferences = {
  topicFilters: ['level', 'availability', 'duty', 'sort'],
  courseFilters: ['level', 'availability', 'duty', 'sort'],
  counts: 'courses',
  depth: Infinity,
  countsEquivalent: true,
  latestBy: 'courseStartDate',
  loadsAnew: false,
  title: 'ELEARN',
  tourPlace: ['librarytopic', 'Get Library data', 'getLibraryData'],
  renewPlace: ['Elearn', 'elearntopic', 'getTopicData'],
  singleCourse: 'Single Topic Single LI',
  singleTopic: 'Single Topic Multiple LI',
};

export const listDifferences: Readonly<Record<Edition, ListDifferences>> = {
  business,
  calculator: {
    ...business,
    topicFilters: ['sort'],
    counts: 'leaves',
    countsEquivalent: false,
    latestBy: 'courseCreateDate',
    title: 'CALCULATOR',
    tourPlace: undefined,
    renewPlace,
  },
  b2c: {
    ...business,
    topicFilters: ['level', 'availability', 'sort'],
    courseFilters: ['level', 'availability', 'sort'],
    depth: 1,
    countsEquivalent: false,
    latestBy: 'courseCreateDate',
    loadsAnew: true,
    tourPlace: undefined,
    renewPlace,
    singleCourse: 'Single Topic Single Object',
    singleTopic: 'Single Topic Multiple Object',
  },
};
