/*
 * Brings user lookups together: two methods pass straight on to `UserSearchService`, and one asks
 * the API itself. Mind the names: `getMasterData` calls the other service's `getUserMaster`,
 * whereas the `getUserMaster` here requests the banner masters.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { UserSearchService } from '../users/user-search.service';
import type { PersonFound } from '#protocol/audiences/user-search';
import { bannerModule } from '#protocol/content/paths';
import { queryText } from '#protocol/query-text';
import type { MasterFilterGroup } from '#protocol/reports/paths';

/** Searches for users, and what they can be told apart by. */
@Service()
export class AudienceUserFilterService extends BaseService {
  private readonly userSearchService = inject(UserSearchService);

  getMasterData(domainID: number, userAccountID: number): Observable<MasterFilterGroup[]> {
    return this.userSearchService.getUserMaster(domainID, userAccountID);
  }

  getUserMaster(DomainID: number): Observable<unknown> {
    return this.api.get(queryText(bannerModule.bannerMaster, { DomainID, Module: 'ALL' }));
  }

  /**
   * The parameters are taken from the method it forwards to, so a criterion added there is
   * accepted here without a change.
   */
  getuserList(
    ...criteria: Parameters<UserSearchService['getuserList']>
  ): Observable<PersonFound[]> {
    return this.userSearchService.getuserList(...criteria);
  }
}
