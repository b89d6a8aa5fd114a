/*
 * Sends the requests behind the team report. Two methods ask about one course or assessment or
 * about all of them, two more ask for rows by user masters and days, and the others fill the
 * form's lists. Most replies go out as unknown, for the caller to read; only the user masters are
 * brought into shape here.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { type MasterReply, readMasters } from '#protocol/reports/masters';
import { type MasterFilterGroup, reportTeamPerformance } from '#protocol/reports/paths';

type Id = number | string;

/** The learner, the values in user masters, and the first and last day. */
type TeamPeriod = readonly [
  Ref_UserId: Id,
  Ref_DomainId: Id,
  UserDomainAccessIDs: Id,
  MasterDataIDs: string,
  Fromdate: string,
  ToDate: string,
];

/** Requests for the results of the learner's team. Days are written "4/3/2024". */
@Service()
export class TeamPerformanceService extends BaseService {
  getTeamCourseOrgReport(
    Ref_UserId: Id,
    Ref_DomainId: Id,
    UserDomainAccessIDs: Id,
    MasterDataIDs: string,
    Ref_CourseId: Id,
    FromDate: string,
    ToDate: string,
  ): Observable<unknown> {
    const asker = { Ref_UserId, Ref_DomainId, UserDomainAccessIDs };
    // The key is FromDate here but Fromdate in inPeriod, so the two queries can't share one
    // object.
    const query = { ...asker, MasterDataIDs, Ref_CourseId, FromDate, ToDate };
    return this.api.get(queryText(reportTeamPerformance.getCourseOrgReport, query));
  }

  /**
   * TeamPerformance also calls this apart from the form, with masters "0" and an empty id and
   * days, to get numbers it can fall back on.
   */
  getTeamAssessmentOrgReport(
    Ref_UserId: Id,
    Ref_DomainId: Id,
    UserDomainAccessIDs: Id,
    MasterDataIDs: string,
    Ref_AssessmentId: Id,
    FromDate: string,
    ToDate: string,
  ): Observable<unknown> {
    const asker = { Ref_UserId, Ref_DomainId, UserDomainAccessIDs };
    const query = { ...asker, MasterDataIDs, Ref_AssessmentId, FromDate, ToDate };
    return this.api.get(queryText(reportTeamPerformance.getAssessmentOrgReport, query));
  }

  /**
   * Takes the same tuple as getTeamPerformanceAssessment, so TeamPerformance can pick either by
   * its name in kinds and pass the same arguments.
   */
  getTeamPerformanceCourse(...asked: TeamPeriod): Observable<unknown> {
    return this.inPeriod(reportTeamPerformance.getCourse, asked);
  }

  getTeamPerformanceAssessment(...asked: TeamPeriod): Observable<unknown> {
    return this.inPeriod(reportTeamPerformance.getAssessment, asked);
  }

  private inPeriod(path: string, asked: TeamPeriod): Observable<unknown> {
    // The order is the contract: the last three members are all strings, so the compiler accepts
    // two days given the wrong way round.
    const [Ref_UserId, Ref_DomainId, UserDomainAccessIDs, MasterDataIDs, Fromdate, ToDate] = asked;
    const asker = { Ref_UserId, Ref_DomainId, UserDomainAccessIDs };
    return this.api.get(queryText(path, { ...asker, MasterDataIDs, Fromdate, ToDate }));
  }

  getTeamPerformanceDropdown(
    Ref_UserId: Id,
    Ref_DomainId: Id,
    UserDomainAccessIDs: Id,
  ): Observable<unknown> {
    const query = { Ref_UserId, Ref_DomainId, UserDomainAccessIDs };
    return this.api.get(queryText(reportTeamPerformance.getDropdown, query));
  }

  getMasterData(DomainID: Id, RA_UserId: Id): Observable<MasterFilterGroup[]> {
    return this.api
      .get<MasterReply[] | null>(
        queryText(reportTeamPerformance.getMaster, { DomainID, RA_UserId }),
      )
      .pipe(map(readMasters));
  }
}
