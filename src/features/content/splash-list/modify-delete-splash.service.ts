/*
 * Fetches the splash pages of a domain and sends the actions on them. Both methods can give null,
 * which the component turns into an empty list.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { splashModule } from '#protocol/content/paths';
import type { SplashAction, SplashActionReply, SplashRecord } from '#protocol/content/splash';
import { queryText } from '#protocol/query-text';

/** Requests for the list of splash pages, and actions on them. */
@Service()
export class ModifyDeleteSplashService extends BaseService {
  getSplashList(DomainID: number): Observable<SplashRecord[] | null> {
    return this.api.get(queryText(splashModule.splashList, { DomainID }));
  }

  /**
   * One request serves activating, deactivating and deleting; the `action` inside the body tells
   * them apart.
   */
  modifyStatusDeleteSplash(action: SplashAction): Observable<SplashActionReply[] | null> {
    return this.api.post(splashModule.modifyStatusandDelete, action);
  }
}
