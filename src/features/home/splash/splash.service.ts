import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { widgetsModuleKeys } from '#protocol/home';
import type { SplashRow } from '#protocol/home-boxes';
import { queryText } from '#protocol/query-text';

/** Pages that a tenant puts before the home page, and the learner's answers. */
@Service()
export class SplashService extends BaseService {
  getSplash(domainID: string | number): Observable<SplashRow[]> {
    const query = { DomainID: domainID };
    return this._baseServiceHelper._apiService.get(queryText(widgetsModuleKeys.splash, query));
  }

  splashCount(domainID: string | number, splashID: number): Observable<unknown> {
    const query = { DomainID: domainID, SplashID: splashID };
    return this._baseServiceHelper._apiService.post(
      queryText(widgetsModuleKeys.splashCount, query),
      '',
    );
  }
}
