import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { RankersModuleKeys } from '#protocol/community/paths';
import type { RankRow } from '#protocol/home/home-boxes';
import { getTopRanks } from '#protocol/home/paths';
import { queryText } from '#protocol/query-text';

type Id = string | number;

/** The learners with the most points, overall and in their group. */
@Service()
export class TopRankService extends BaseService {
  /** A page that stands in another one names the board. */
  getOverAllRankers(
    count: number | '',
    domainID: Id,
    board: { readonly board_Name?: string } = {},
  ): Observable<RankRow[]> {
    return this.get(getTopRanks.getOverAllRanks, { DomainID: domainID, ...board }, count);
  }

  /** Without a master the server decides whose group it ranks. */
  GetMasterWiseRankers(
    count: number | '',
    domainID: Id,
    master: { readonly MasterName?: string } = {},
  ): Observable<RankRow[]> {
    return this.get(RankersModuleKeys.GetMasterRankers, { DomainID: domainID, ...master }, count);
  }

  private get(path: string, query: Record<string, Id>, count: number | ''): Observable<RankRow[]> {
    const whole = count ? { ...query, Count: count } : query;
    return this.api.get<RankRow[] | null>(queryText(path, whole)).pipe(map((rows) => rows ?? []));
  }
}
