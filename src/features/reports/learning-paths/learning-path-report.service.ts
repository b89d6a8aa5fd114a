/*
 * Turns calls from the report pages into requests: the organisation and summary reports post their
 * criteria as a body, while the report by types of users puts its filters in the query of a GET.
 * Master data comes through the user search service instead. Callers get the Observables as they
 * are.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { UserSearchService } from '#data/users/user-search.service';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import type { LPReportCriteria, PathReportRow } from '#protocol/reports/path-reports';

const { report } = AdminLearningPath;

/** Requests for reports on learning paths. */
@Service()
export class LearningPathReportService extends BaseService {
  private readonly userSearchService = inject(UserSearchService);

  getOrgReport(criteria: LPReportCriteria): Observable<PathReportRow[]> {
    return this.api.post(report.getOrgReport, criteria);
  }

  getSummaryReport(criteria: LPReportCriteria): Observable<PathReportRow[]> {
    return this.api.post(report.getSummaryReport, criteria);
  }

  /** The report by types of users. Empty filters aren't sent. */
  getUserTypeWiseAssignmentData(
    Ref_Domain_ID: number,
    LPName: string,
    UserType: string,
  ): Observable<PathReportRow[]> {
    // An empty string is falsy and spreads to nothing. Domain 1 with no name and the types
    // "901,903" gives { Ref_Domain_ID: 1, UserType: '901,903' }.
    const query = { Ref_Domain_ID, ...(LPName && { LPName }), ...(UserType && { UserType }) };
    return this.api.get(queryText(report.getUserTypeWiseAssignmentReport, query));
  }

  getMasterData(domainID: number, userAccountID: number): Observable<MasterFilterGroup[]> {
    return this.userSearchService.getUserMaster(domainID, userAccountID);
  }
}
