import type { IndexDataService } from './index-data.service';

/** A list of the portal's home page. */
interface OfferList {
  readonly text: string;
  /** The list's name in the event log. Next comes the event for a click in it. */
  readonly logged: string;
  readonly event: string;
  readonly request: keyof IndexDataService & `get${string}`;
  /** The name of the request in the log. */
  readonly operation: string;
}

/** The lists, in the order in which they show and load. */
export const offerLists: readonly OfferList[] = [
  {
    text: 'RECOMMENDED',
    logged: 'Recomended',
    event: 'EVT_DISTRIBUTOR_HOME_RECOMMENDED',
    request: 'getRecommendedCourseListData',
    operation: 'getHomepageData-Recommended',
  },
  {
    text: 'MOST_VIEWED',
    logged: 'Most Viewed',
    event: 'EVT_DISTRIBUTOR_HOME_MOSTVIEWED',
    request: 'getMostViewedCourseListData',
    operation: 'getHomepageData-MostViewed',
  },
  {
    text: 'HIGHEST_RATED',
    logged: 'Highest Rated',
    event: 'EVT_DISTRIBUTOR_HOME_HIGHESTRATED',
    request: 'getMostRatedCourseListData',
    operation: 'getHomepageData-MostRated',
  },
  {
    text: 'RECENTLY_ADDED',
    logged: 'Recently Added',
    event: '',
    request: 'getRecentAddedCourseListData',
    operation: 'getHomepageData-recentAdded',
  },
  {
    text: 'RECENTLY_OPENED',
    logged: 'Recently Accessed',
    event: 'EVT_DISTRIBUTOR_HOME_RECENTLYACCESSED',
    request: 'getRecentAccessedModuleListData',
    operation: 'getHomepageData-recentAccessed',
  },
];
