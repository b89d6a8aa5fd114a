/*
 * Builds the requests for the splash reports and for the masters that narrow them. The three
 * report methods differ in their path alone and hand over to `rows`, which writes the query and
 * makes a list of the reply.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { ReportRow } from '#data/reports/report-filter-util';
import { splashModule } from '#protocol/content/paths';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import { type MasterReply, readMasters } from '#protocol/reports/masters';
import { type MasterFilterGroup, reportTeamPerformance } from '#protocol/reports/paths';

/** The operations for these reports. */
export type SplashReport =
  'getIndivisualSplashReport' | 'getIndivisualSplashSummaryReport' | 'getSplashOrgReport';

/**
 * Requests for reports on splash pages. Learners are chosen by their values in user masters,
 * "3,5,9,".
 */
@Service()
export class SplashReportService extends BaseService {
  /**
   * The page calls this method and the other two reports by name, so all three must keep the same
   * parameters in the same order.
   */
  getIndivisualSplashReport(userID: number, domainID: number, masterDataIDs: string) {
    return this.rows(splashModule.getSplashIndividualReport, userID, domainID, masterDataIDs);
  }

  getIndivisualSplashSummaryReport(userID: number, domainID: number, masterDataIDs: string) {
    const path = splashModule.getSplashIndividualSummaryReport;
    return this.rows(path, userID, domainID, masterDataIDs);
  }

  getSplashOrgReport(userID: number, domainID: number, masterDataIDs: string) {
    return this.rows(splashModule.getSplashOrgReport, userID, domainID, masterDataIDs);
  }

  /** The user masters, with the values that this administrator may choose. */
  getMasterData(DomainID: number, RA_UserId: number): Observable<MasterFilterGroup[]> {
    // The parameter names become the keys of the query, so renaming one changes the request.
    const query = { DomainID, RA_UserId, Role: 'ADMIN' };
    return this.api
      .get<MasterReply[] | null>(queryText(reportTeamPerformance.getMaster, query))
      .pipe(map(readMasters));
  }

  private rows(
    path: string,
    Ref_User_ID: number,
    Ref_Domain_ID: number,
    SelectedMaster_ID: string,
  ): Observable<readonly ReportRow[]> {
    // These keys are also sent as they are written. `SelectedMaster_ID` is the joined text of ids
    // and is empty when nobody has ticked a master.
    const query = { Ref_Domain_ID, Ref_User_ID, SelectedMaster_ID };
    // The reply may be null, which `listOf` handles, so callers deal with a list alone.
    return this.api.get<readonly ReportRow[] | null>(queryText(path, query)).pipe(map(listOf));
  }
}
