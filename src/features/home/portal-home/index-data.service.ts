/*
 * Fetches the home page's course lists. The public methods choose a path and a length, and `list`
 * puts them into a common query. offerLists refers to these methods by name, so a new name has to
 * be changed there too.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { OfferRow } from '#protocol/home/home-boxes';
import { b2cIndex } from '#protocol/home/paths';
import { queryText } from '#protocol/query-text';

type Id = number | string;
/**
 * The reply can be null; the home page replaces that with an empty array.
 */
type Offers = Observable<readonly OfferRow[] | null>;

/** Requests for the lists on the portal's home page. Each has its own length. */
@Service()
export class IndexDataService extends BaseService {
  getRecommendedCourseListData(domainID: Id, start: number): Offers {
    return this.list(b2cIndex.recommended, domainID, start, 5);
  }

  getMostViewedCourseListData(domainID: Id, start: number): Offers {
    return this.list(b2cIndex.mostViewed, domainID, start, 6);
  }

  getMostRatedCourseListData(domainID: Id, start: number): Offers {
    return this.list(b2cIndex.mostRated, domainID, start, 6);
  }

  getRecentAddedCourseListData(domainID: Id, start: number): Offers {
    return this.list(b2cIndex.recentAdded, domainID, start, 6);
  }

  getRecentAccessedModuleListData(domainID: Id, start: number): Offers {
    return this.list(b2cIndex.recentAccessed, domainID, start, 6);
  }

  private list(path: string, DomainID: Id, StartIndex: number, Count: number): Offers {
    // StartIndex is where the list begins: the home page passes 0, which with a Count of 6 asks
    // for the first six rows.
    const query = { DomainID, Module: 'LEARNINGPATH', StartIndex, Count };
    return this.api.get(queryText(path, query));
  }
}
