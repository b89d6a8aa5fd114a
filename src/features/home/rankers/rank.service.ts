/*
 * Passes both ranking requests on to TopRankService with one more object, which names the board or
 * the master when embedded and is empty otherwise. The embedding is checked at each call, so
 * nothing about it is kept here.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { TopRankService } from '#data/community/top-rank.service';
import type { RankRow } from '#protocol/home/home-boxes';
import { isEmbedded } from '../index/embedded';

type Id = string | number;

/** Requests for the best learners. Within the portal they name the ranking and its user master. */
@Service()
export class RankService {
  private readonly ranks = inject(TopRankService);

  getTop10rank(count: number | '', domainID: Id): Observable<RankRow[]> {
    const board = isEmbedded() ? { board_Name: 'overall' } : {};
    return this.ranks.getOverAllRankers(count, domainID, board);
  }

  GetDepartmentWiseRankers(count: number | '', domainID: Id): Observable<RankRow[]> {
    const master = isEmbedded() ? { MasterName: 'Department' } : {};
    return this.ranks.GetMasterWiseRankers(count, domainID, master);
  }
}
