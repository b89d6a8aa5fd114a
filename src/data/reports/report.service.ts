import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { AdminReport, type MasterFilterGroup, type ReportFilterRow } from '#protocol/reports/paths';

/** What reports can be filtered by. */
@Service()
export class ReportService extends BaseService {
  getReportFilter(
    DomainID: number,
    ModuleCode: string,
    ReportName: string,
  ): Observable<ReportFilterRow[]> {
    const query = { DomainID, ModuleCode, ReportName };
    return this.api.get(queryText(AdminReport.ReportFilter, query));
  }

  /** A list that begins with the master. */
  masterManagement(DomainID: number, UserMasterName: string): Observable<MasterFilterGroup[]> {
    const query = { DomainID, UserMasterName };
    return this.api.get(queryText(AdminReport.masterManagement, query));
  }
}
