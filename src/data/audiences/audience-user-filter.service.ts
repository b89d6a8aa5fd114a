import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { UserSearchService } from '../users/user-search.service';
import type { PersonFound, UserSearchParams } from '#protocol/audiences/user-search';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import type { MasterFilterGroup } from '#protocol/reports/paths';

/** Searches for users, and what they can be told apart by. */
@Service()
export class AudienceUserFilterService extends BaseService {
  private readonly userSearchService = inject(UserSearchService);

  getMasterData(domainID: number, userAccountID: number): Observable<MasterFilterGroup[]> {
    return this.userSearchService.getUserMaster(domainID, userAccountID);
  }

  getuserList(
    DomainID: number,
    SearchBy: UserSearchParams['SearchBy'],
    SearchParam: string,
    MasterData: string,
    FromDate: string,
    ToDate: string,
    Flag: UserSearchParams['Flag'],
  ): Observable<PersonFound[]> {
    const query = { DomainID, SearchBy, SearchParam, MasterData, FromDate, ToDate, Flag };
    return this.api.get(queryText(AdminLearningPath.getUserList, query));
  }
}
