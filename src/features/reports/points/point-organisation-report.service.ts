/*
 * Makes the requests for the report on points: its filter rows, the list of activities and the
 * report itself. The filter rows come from the report service that other reports can use too, the
 * rest from this report's own paths. `LPApi` joins the first two for whoever builds the filters.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseService } from '#core/base.service';
import { ReportService } from '#data/reports/report.service';
import { PointOrganisationReport, type ReportFilterRow } from '#protocol/reports/paths';
import type {
  PointMaster,
  PointOrganisationPart,
  PointOrganisationReportRequest,
} from '#protocol/reports/points';

/** Requests for the report on points by activity. */
@Service()
export class PointOrganisationReportService extends BaseService {
  private readonly reportService = inject(ReportService);

  pointManagement(
    request: PointOrganisationReportRequest,
  ): Observable<PointOrganisationPart[] | null> {
    return this.api.post(PointOrganisationReport.pointReport, request);
  }

  getReportFilter(
    domainID: number,
    moduleCode: string,
    reportName: string,
  ): Observable<ReportFilterRow[]> {
    return this.reportService.getReportFilter(domainID, moduleCode, reportName);
  }

  pointMaster(domainID: number): Observable<PointMaster[] | null> {
    return this.api.post(PointOrganisationReport.pointMaster, { domainID });
  }

  /**
   * The activities are asked for only once the filter rows are there, so if the first request
   * fails, the second isn't sent. `pointMaster` may be null, which the caller has to handle.
   */
  async LPApi(domainID: number, moduleCode: string, reportName: string) {
    const rows = this.getReportFilter(domainID, moduleCode, reportName);
    const ReportFilter = await firstValueFrom(rows);
    return { ReportFilter, pointMaster: await ask(this.pointMaster(domainID)) };
  }
}
