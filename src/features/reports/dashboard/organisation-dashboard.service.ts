import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import type { CourseOrgRow, OrganisationStatistics } from '#protocol/reports/dashboard';
import { Dashboard } from '#protocol/reports/paths';

/** The figures of a whole organisation. */
@Service()
export class OrganisationDashboardService extends BaseService {
  /** Days such as 2026-03-09; "" for an open end. */
  getOrganisationStatistics(
    DomainID: number,
    StatisticsType: string,
    FromDate: string,
    ToDate: string,
  ): Observable<OrganisationStatistics> {
    const query = { DomainID, StatisticsType, FromDate, ToDate };
    return this.api.get(queryText(Dashboard.dashboardStatistics, query));
  }

  getCourseOrganisationalReport(DomainID: number): Observable<CourseOrgRow[]> {
    return this.api.get(queryText(Dashboard.dashboardCourseOrgReport, { DomainID }));
  }
}
