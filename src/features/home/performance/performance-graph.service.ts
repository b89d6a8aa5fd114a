/*
 * Fetches performance results from one path for both the learner and the team. The two public
 * methods differ in their fallback report type; the private one builds the query.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { widgetsModuleKeys } from '#protocol/home/paths';
import type { PerformanceReply } from '#protocol/home/home-boxes';
import { queryText } from '#protocol/query-text';

/** Requests for the results of the learner, and of a manager's team. */
@Service()
export class PerformanceGraphService extends BaseService {
  getIndividualPerformanceGraph(
    domainID: string | number,
    type = 'USER',
  ): Observable<PerformanceReply> {
    // The parameter's default covers undefined alone; this also replaces an empty type.
    return this.get(domainID, type || 'USER');
  }

  getTeamPerformanceGraph(domainID: string | number, type = 'TEAM'): Observable<PerformanceReply> {
    return this.get(domainID, type || 'TEAM');
  }

  private get(domainID: string | number, ReportType: string): Observable<PerformanceReply> {
    const query = { DomainID: domainID, ReportType };
    return this.api.get(queryText(widgetsModuleKeys.reportPerformance, query));
  }
}
