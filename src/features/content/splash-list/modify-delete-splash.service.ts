import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { splashModule } from '#protocol/content/paths';
import type { SplashAction, SplashActionReply, SplashRecord } from '#protocol/content/splash';
import { queryText } from '#protocol/query-text';

/** The tenant's splash pages, and what is done to several at once. */
@Service()
export class ModifyDeleteSplashService extends BaseService {
  getSplashList(DomainID: number): Observable<SplashRecord[] | null> {
    return this.api.get(queryText(splashModule.splashList, { DomainID }));
  }

  modifyStatusDeleteSplash(action: SplashAction): Observable<SplashActionReply[] | null> {
    return this.api.post(splashModule.modifyStatusandDelete, action);
  }
}
