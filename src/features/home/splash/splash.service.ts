import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { widgetsModuleKeys } from '#protocol/home';
import type { SplashRow } from '#protocol/home-boxes';
import { queryText } from '#protocol/query-text';

/** Pages that a tenant puts before the home page, and the learner's answers. */
@Service()
export class SplashService extends BaseService {
  getSplash(domainID: string | number): Observable<SplashRow[]> {
    const query = { DomainID: domainID };
    return this._baseServiceHelper._apiService
      .get<SplashRow[] | null>(queryText(widgetsModuleKeys.splash, query))
      .pipe(map((pages) => pages ?? []));
  }

  splashCount(domainID: string | number, splashID: number): Observable<unknown> {
    const query = { DomainID: domainID, SplashID: splashID };
    return this._baseServiceHelper._apiService.post(
      queryText(widgetsModuleKeys.splashCount, query),
      '',
    );
  }
}
