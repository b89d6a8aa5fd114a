/*
 * Wraps the requests of the rank pages: two reads that carry the domain id in the query, and one
 * post that carries a whole record.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { Servers } from '#protocol/community/paths';
import type { RankConfigurationRecord, RankMasterRow } from '#protocol/community/ranks';
import { queryText } from '#protocol/query-text';

/** Requests for the user masters by which people are ranked. */
@Service()
export class RankConfigurationService extends BaseService {
  UserMaster(DomainID: number): Observable<RankMasterRow[]> {
    return this.api.get(queryText(Servers.UserMaster, { DomainID }));
  }

  RankConfiguration(DomainID: number): Observable<RankConfigurationRecord[]> {
    return this.api.get(queryText(Servers.RankConfiguration, { DomainID }));
  }

  /**
   * Serves new and changed records alike. The reply is left untyped, since RankForm reads it by
   * means of rankReplies.
   */
  addRankConfiguration(record: RankConfigurationRecord): Observable<unknown> {
    return this.api.post(Servers.addRank, record);
  }
}
