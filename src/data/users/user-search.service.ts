/*
 * Asks the server for users that match a search, and for the masters and filters that a search can
 * be made with. Each method gathers its arguments in a query object, lets queryText join that to a
 * path, and returns the reply as an Observable.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { PersonFound, UserSearchParams } from '#protocol/audiences/user-search';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import { type MasterReply, readMasters } from '#protocol/reports/masters';
import {
  AdminReport,
  type MasterFilterGroup,
  type ReportFilterRow,
  reportTeamPerformance,
} from '#protocol/reports/paths';

/** Finds users by what they are. */
@Service()
export class UserSearchService extends BaseService {
  /** The masters with the values that this administrator may filter by. */
  getUserMaster(DomainID: number, RA_UserId: number): Observable<MasterFilterGroup[]> {
    // The shorthand makes each argument's name a key of the query, so renaming an argument also
    // changes what queryText is given.
    const query = { DomainID, RA_UserId };
    return this.api
      .get<MasterReply[] | null>(queryText(reportTeamPerformance.getMaster, query))
      .pipe(map(readMasters));
  }

  /**
   * Most of the arguments are plain strings, so the compiler wouldn't notice if a caller swapped
   * FromDate and ToDate.
   */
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

  /** By what users can be searched for. */
  getUserFilters(DomainID: number): Observable<ReportFilterRow[]> {
    // Only the domain varies; the two fixed words choose the list.
    const query = { DomainID, ModuleCode: 'User', ReportName: 'USERSEARCHLIST' };
    return this.api.get(queryText(AdminReport.ReportFilter, query));
  }
}
