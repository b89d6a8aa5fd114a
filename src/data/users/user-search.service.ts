import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { type MasterReply, readMasters } from '#protocol/reports/masters';
import { type MasterFilterGroup, reportTeamPerformance } from '#protocol/reports/paths';

/** Finds users by what they are. */
@Service()
export class UserSearchService extends BaseService {
  /** The masters with the values that this administrator may filter by. */
  getUserMaster(DomainID: number, RA_UserId: number): Observable<MasterFilterGroup[]> {
    const query = { DomainID, RA_UserId };
    return this.api
      .get<MasterReply[] | null>(queryText(reportTeamPerformance.getMaster, query))
      .pipe(map(readMasters));
  }
}
