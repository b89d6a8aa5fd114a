/*
 * Offers two searches that yield the same kind of rows: a GET with a few criteria in the address,
 * and a POST that carries a ready-made query.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { AssessmentListQuery, AssessmentSearchRow } from '#protocol/assessments/assignment';
import { AdminAssessment } from '#protocol/assessments/paths';
import { queryText } from '#protocol/query-text';

/** Requests that find assessments. */
@Service()
export class AssessmentSearchService extends BaseService {
  /**
   * The capitalised parameter names become the names in the query, so renaming one changes the
   * request.
   */
  getAssessmentList(
    DomainID: number,
    Name: string,
    topicIDs: readonly string[],
    Status: 'Active' | 'All',
    Sequence: string,
    StartDateTime: string,
    EndDateTime: string,
  ): Observable<AssessmentSearchRow[]> {
    const dates = { StartDateTime, EndDateTime };
    // Joins the topics with commas, '1,2' for two of them and an empty text for none.
    const query = { DomainID, Name, TopicIDs: topicIDs.join(), Status, Sequence, ...dates };
    return this.api.get(queryText(AdminAssessment.getAssessmentList, query));
  }

  /** Finds assessments by the filters of a report. */
  getAssessmentsLists(query: AssessmentListQuery): Observable<AssessmentSearchRow[]> {
    return this.api.post(AdminAssessment.getAssessmentsLists, query);
  }
}
