/*
 * Turns questions about one learner's results into GET requests. Callers pass plain ids; a method
 * gathers them in an object whose keys name the query's parameters, and queryText combines it with
 * a path for the inherited api. The service keeps no replies, and the row types are declared, not
 * checked at runtime. The edition matters for one request alone, the one about learning paths.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { TenantEdition } from '#data/edition';
import { ShowCertificateList } from '#protocol/home/paths';
import { queryText } from '#protocol/query-text';
import { reportMyPerformance } from '#protocol/reports/paths';
import type {
  AssessDrivenPathRow,
  MasterQuizRow,
  QuizRankingRow,
} from '#protocol/reports/quiz-rankings';

type Id = number | string;
type Row = Readonly<Record<string, unknown>>;

/** Requests for the learner's own results and his place in rankings. */
@Service()
export class MyPerformanceService extends BaseService {
  private readonly edition = inject(TenantEdition);

  getPerformanceReport(Ref_UserId: Id, Ref_DomainId: Id, accessIDs: Id): Observable<Row[]> {
    // The third argument goes out under another name, UserDomainAccessIDs. OwnPerformance passes
    // the domain's id for both this and Ref_DomainId.
    const query = { Ref_UserId, Ref_DomainId, UserDomainAccessIDs: accessIDs };
    return this.api.get(queryText(reportMyPerformance.getPerformanceReport, query));
  }

  getPerformanceDropdown(Ref_UserId: Id, Ref_DomainId: Id, accessIDs: Id): Observable<Row[]> {
    const query = { Ref_UserId, Ref_DomainId, UserDomainAccessIDs: accessIDs };
    return this.api.get(queryText(reportMyPerformance.getDropdown, query));
  }

  /**
   * The learner's results in learning paths. The portal for customers has another path for them.
   */
  getUserLearningPath(DomainID: Id, ReportType: string): Observable<Row[]> {
    const { getB2CuserLPData, getLPUserData } = reportMyPerformance;
    // Both paths take the same two parameters, so callers needn't know which one the edition
    // selects.
    const path = this.edition.isB2c() ? getB2CuserLPData : getLPUserData;
    return this.api.get(queryText(path, { DomainID, ReportType }));
  }

  getShowCertificate(
    DomainID: Id,
    RefUserId: Id,
    Flag: string,
    Ref_CourseID: Id,
  ): Observable<Row[]> {
    const query = { DomainID, RefUserId, Flag, Ref_CourseID };
    return this.api.get(queryText(ShowCertificateList.showAllCertificateListData, query));
  }

  getAssessDrivenLPList(DomainID: Id): Observable<AssessDrivenPathRow[]> {
    return this.api.get(queryText(ShowCertificateList.getADLPNameList, { DomainID }));
  }

  /** The ranking in quizzes. 0 stands for all paths or quizzes. */
  getQuizRankingList(
    DomainID: Id,
    Ref_LP_ID: number,
    Ref_Quiz_ID: number,
  ): Observable<QuizRankingRow[]> {
    // These three members are fixed, so callers can narrow the ranking by path and quiz alone.
    const everything = { FromDate: 0, ToDate: 0, MasterData: 0 };
    const query = { DomainID, Ref_LP_ID, Ref_Quiz_ID, ...everything };
    return this.api.get(queryText(ShowCertificateList.quizRankingList, query));
  }

  getMasterQuizReport(
    DomainID: Id,
    Ref_LP_ID: number,
    Ref_Quiz_ID: number,
    ReportLevel: string,
  ): Observable<MasterQuizRow[]> {
    // Unlike getQuizRankingList, this sends no days; the caller sets ReportLevel instead.
    const query = { DomainID, Ref_LP_ID, Ref_Quiz_ID, MasterData: 0, ReportLevel };
    return this.api.get(queryText(ShowCertificateList.masterQuizRanking, query));
  }
}
