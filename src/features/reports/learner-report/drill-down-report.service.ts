/*
 * Posts the request for one level of the drill-down report and passes on the reply;
 * DrillDownReportComponent takes null as a level without rows.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { DrillDownReply, DrillDownRequest } from '#protocol/reports/drill-down';
import { reportTeamPerformance } from '#protocol/reports/paths';

@Service()
export class DrillDownReportService extends BaseService {
  getDrilDownReportData(request: DrillDownRequest): Observable<DrillDownReply | null> {
    return this.api.post(reportTeamPerformance.getDrilDownReportData, request);
  }
}
