/*
 * Posts the search for learners' points and gets the rows that describe the report's filters,
 * which come from the shared ReportService as an Observable and leave LPApi as a promise.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { ReportService } from '#data/reports/report.service';
import { pointIndividualReport, type ReportFilterRow } from '#protocol/reports/paths';
import type { PointIndividualReportRequest, PointUser } from '#protocol/reports/points';

/** Requests for the report on each learner's points. */
@Service()
export class PointsIndivisualReportService extends BaseService {
  private readonly reportService = inject(ReportService);

  /**
   * The reply may be null, so a caller has to provide for that before reading users from it.
   */
  usersManagement(request: PointIndividualReportRequest): Observable<PointUser[] | null> {
    return this.api.post(pointIndividualReport.userReport, request);
  }

  getReportFilter(
    domainID: number,
    moduleCode: string,
    reportName: string,
  ): Observable<ReportFilterRow[]> {
    return this.reportService.getReportFilter(domainID, moduleCode, reportName);
  }

  async LPApi(domainID: number, moduleCode: string, reportName: string) {
    const rows = this.getReportFilter(domainID, moduleCode, reportName);
    // Takes the first value and unsubscribes; the promise rejects if the request fails or ends
    // without a value.
    return { ReportFilter: await firstValueFrom(rows) };
  }
}
