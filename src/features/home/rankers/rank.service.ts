import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { TopRankService } from '#data/community/top-rank.service';
import type { RankRow } from '#protocol/home/home-boxes';
import { isEmbedded } from '../index/embedded';

type Id = string | number;

/** The top learners of the home page; in the portal's frame it names board and master. */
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
