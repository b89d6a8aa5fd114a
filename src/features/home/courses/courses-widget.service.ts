/*
 * Builds the requests for the lists in the courses box. Each public method picks a path and a
 * query, and the private `get` joins them and sends the request. The replies stay `unknown`, so
 * callers must check their shape before they read rows. The parameters become the names in the
 * query, and their case differs between requests (`DomainID` and `domainId`, `Count` and `count`):
 * renaming a parameter changes what is sent.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import {
  assessWidgets,
  courseWidgets,
  learningpathWidgets,
  recentPathLists,
} from '#protocol/home/paths';
import { queryText } from '#protocol/query-text';
import { isEmbedded } from '../index/embedded';

type Id = string | number;

/** Requests for recently assigned, used and soon expiring learning. */
@Service()
export class CoursesWidgetService extends BaseService {
  recentlyAccessedCourses(DomainID: Id, Count: number): Observable<unknown> {
    return this.get(courseWidgets.accessed, { DomainID, startIndex: 0, Count });
  }

  recentlyAddedCourses(DomainID: Id, Count: number): Observable<unknown> {
    // Spreading `false` adds nothing, so `CoursesType` is sent only when embedded.
    const type = isEmbedded() && { CoursesType: 'RecentAssigned' };
    return this.get(courseWidgets.assigned, { DomainID, startIndex: 0, Count, ...type });
  }

  upcomingExpiryCourses(DomainID: Id, Count: number): Observable<unknown> {
    return this.get(courseWidgets.upcomingExpiry, { DomainID, startIndex: 0, Count });
  }

  recentlyAccessedAssessment(domainId: Id, Count: number): Observable<unknown> {
    return this.get(assessWidgets.accessed, { domainId, startIndex: 0, Count });
  }

  recentlyAddedAssessment(domainId: Id, count: number): Observable<unknown> {
    return this.get(assessWidgets.assigned, { domainId, startIndex: 0, count });
  }

  upcomingExpiryAssessment(domainId: Id, count: number): Observable<unknown> {
    return this.get(assessWidgets.upcomingExpiry, { domainId, startIndex: 0, count });
  }

  recentlyAccessedlearningpath(
    DomainID: Id,
    Count: number,
    list: keyof typeof recentPathLists,
  ): Observable<unknown> {
    // The two variants differ in the names, the start index and the case of the list's type, so a
    // change to one doesn't carry over to the other.
    const type = recentPathLists[list];
    return this.get(
      learningpathWidgets.accessedLP,
      isEmbedded()
        ? { DomainID, startIndex: 1, Count, Type: type }
        : { DomainID, StartIndex: 0, Count, ListType: type.toUpperCase() },
    );
  }

  private get(path: string, query: Record<string, Id>): Observable<unknown> {
    return this.api.get(queryText(path, query));
  }
}
