import type { LogPlace } from '#core/load';
import type { Edition } from '#data/edition';
import type { Filter } from '#data/topic-lists/list-filters';

/** What differs between the editions of topic list and course list. */
export interface ListDifferences {
  readonly topicFilters: readonly Filter[];
  readonly courseFilters: readonly Filter[];
  /** Topics count courses by status, or the topics that end in courses. */
  readonly counts: 'courses' | 'leaves';
  /** How many levels below the topic count. */
  readonly depth: number;
  readonly countsEquivalent: boolean;
  readonly latestBy: 'courseStartDate' | 'courseCreateDate';
  /** Whether a list that is there already is asked for anew. */
  readonly loadsAnew: boolean;
  readonly title: string;
  /** What a failure of the tour is logged under, where it isn't its own operation. */
  readonly tourPlace?: LogPlace;
  /** The same for a course list that is asked for anew. */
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
