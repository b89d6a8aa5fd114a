import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { UserSearchService } from '../users/user-search.service';
import type { PersonFound } from '#protocol/audiences/user-search';
import type { MasterFilterGroup } from '#protocol/reports/paths';

/** Searches for users, and what they can be told apart by. */
@Service()
export class AudienceUserFilterService extends BaseService {
  private readonly userSearchService = inject(UserSearchService);

  getMasterData(domainID: number, userAccountID: number): Observable<MasterFilterGroup[]> {
    return this.userSearchService.getUserMaster(domainID, userAccountID);
  }

  getuserList(
    ...criteria: Parameters<UserSearchService['getuserList']>
  ): Observable<PersonFound[]> {
    return this.userSearchService.getuserList(...criteria);
  }
}
