import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { RankersModuleKeys } from '#protocol/community/paths';
import { getTopRanks } from '#protocol/home/paths';
import type { RankRow } from '#protocol/home/home-boxes';
import { queryText } from '#protocol/query-text';
import { isEmbedded } from '../index/embedded';

type Id = string | number;

/** The learners with the most points, overall and by department. */
@Service()
export class RankService extends BaseService {
  getTop10rank(count: number | '', domainID: Id): Observable<RankRow[]> {
    const board = isEmbedded() && { board_Name: 'overall' };
    return this.get(getTopRanks.getOverAllRanks, { DomainID: domainID, ...board }, count);
  }

  GetDepartmentWiseRankers(count: number | '', domainID: Id): Observable<RankRow[]> {
    const master = isEmbedded() && { MasterName: 'Department' };
    return this.get(RankersModuleKeys.GetMasterRankers, { DomainID: domainID, ...master }, count);
  }

  private get(path: string, query: Record<string, Id>, count: number | ''): Observable<RankRow[]> {
    const whole = count === '' ? query : { ...query, Count: count };
    return this.api.get<RankRow[] | null>(queryText(path, whole)).pipe(map((rows) => rows ?? []));
  }
}
