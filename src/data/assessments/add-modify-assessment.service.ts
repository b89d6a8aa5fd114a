/*
 * Fetches the choices that an assessment's editor offers, reads a stored assessment and sends the
 * edited one back. The methods turn their arguments into a request and hand it to the inherited
 * `api`. Nothing is kept here between calls, so callers hold the replies themselves, and several
 * of them may be null.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  AssessmentConfigRecord,
  AssessmentSaved,
  StoredAssessment,
} from '#protocol/assessments/editor';
import { AdminAssessment } from '#protocol/assessments/paths';
import type { BankQuestionRow, QuestionBankRow } from '#protocol/assessments/question-banks';
import type { AdminTopicNode } from '#protocol/course-admin/courses';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import type { CategoryEntry, Competencies, TrainingEntry } from '#protocol/reports/filter-lists';
import { competenciesByType } from '../competencies/competencies-by-type';

/** One assessment for its administrator, and the lists that it is built from. */
@Service()
export class AddModifyAssessmentService extends BaseService {
  getQuestionBank(DomainID: number): Observable<QuestionBankRow[]> {
    return this.api.get(queryText(AdminLearningPath.getQuestionBank, { DomainID }));
  }

  /** The questions of the named banks. */
  getQuestionList(DomainID: number, QuestionBankName: string): Observable<BankQuestionRow[]> {
    // The shorthand makes the parameters' names the keys that `queryText` gets, so renaming a
    // parameter changes the request.
    const query = { DomainID, QuestionBankName };
    return this.api.get(queryText(AdminLearningPath.getQuestionList, query));
  }

  getTopicList(request: {
    readonly domainID: number;
  }): Observable<readonly AdminTopicNode[] | null> {
    return this.api.post(AdminLearningPath.topicListDetails, request);
  }

  getTrainingCategory(DomainID: number): Observable<readonly CategoryEntry[] | null> {
    const query = { DomainID, CategoryName: '' };
    return this.api.get(queryText(AdminAssessment.getTrainingCategory, query));
  }

  getTrainingList(DomainID: number): Observable<readonly TrainingEntry[] | null> {
    return this.api.get(queryText(AdminAssessment.getTrainingList, { DomainID }));
  }

  getCompetency(DomainID: number): Observable<Competencies> {
    return competenciesByType(this.api, DomainID, AdminAssessment.getCompetency);
  }

  saveAssessment(assessment: AssessmentConfigRecord): Observable<AssessmentSaved | null> {
    // The record goes as text in a single form field. `append` would turn a bare object into
    // "[object Object]", and `JSON.stringify` leaves out fields that are undefined, so the server
    // doesn't hear of those.
    const form = new FormData();
    form.append('assessmentConfig', JSON.stringify(assessment));
    return this.api.post(AdminAssessment.saveAssessment, form);
  }

  /**
   * Even for one id the reply is a list, or null, so callers have to pick the row.
   */
  getAssessmentDetails(
    DomainID: number,
    AssessmentID: number | string,
  ): Observable<readonly StoredAssessment[] | null> {
    const query = { DomainID, AssessmentID };
    return this.api.get(queryText(AdminAssessment.getAssessmentDetails, query));
  }
}
