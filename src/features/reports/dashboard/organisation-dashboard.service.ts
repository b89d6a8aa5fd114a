/*
 * Builds the addresses of two GET requests, one for the figures of a kind and one for the course
 * rows.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import type { CourseOrgRow, OrganisationStatistics } from '#protocol/reports/dashboard';
import { Dashboard } from '#protocol/reports/paths';

/** Requests for the organisation's dashboard. */
@Service()
export class OrganisationDashboardService extends BaseService {
  /** The numbers between two days, such as 2026-03-09. An empty one limits nothing. */
  getOrganisationStatistics(
    DomainID: number,
    StatisticsType: string,
    FromDate: string,
    ToDate: string,
  ): Observable<OrganisationStatistics> {
    // The names of these members become the names in the query, so renaming a parameter changes
    // the request.
    const query = { DomainID, StatisticsType, FromDate, ToDate };
    return this.api.get(queryText(Dashboard.dashboardStatistics, query));
  }

  /**
   * Takes no days, so the range chosen on the dashboard doesn't limit these rows.
   */
  getCourseOrganisationalReport(DomainID: number): Observable<CourseOrgRow[]> {
    return this.api.get(queryText(Dashboard.dashboardCourseOrgReport, { DomainID }));
  }
}
