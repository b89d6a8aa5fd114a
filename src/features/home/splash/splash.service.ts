/*
 * Reads the splash rows of a domain and posts to the count address of one splash, both through the
 * API client of the base service. The parameters of both requests go into the query text.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { widgetsModuleKeys } from '#protocol/home/paths';
import type { SplashRow } from '#protocol/home/home-boxes';
import { queryText } from '#protocol/query-text';

/** Requests for the tenant's splash pages and the learner's answers. */
@Service()
export class SplashService extends BaseService {
  /**
   * A null reply becomes an empty list.
   */
  getSplash(domainID: string | number): Observable<SplashRow[]> {
    const query = { DomainID: domainID };
    return this.api
      .get<SplashRow[] | null>(queryText(widgetsModuleKeys.splash, query))
      .pipe(map((pages) => pages ?? []));
  }

  /**
   * Both ids go in the query, so the body is an empty string.
   */
  splashCount(domainID: string | number, splashID: number): Observable<unknown> {
    const query = { DomainID: domainID, SplashID: splashID };
    return this.api.post(queryText(widgetsModuleKeys.splashCount, query), '');
  }
}
