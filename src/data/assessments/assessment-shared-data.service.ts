import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { pageAddress } from '#core/page-address';
import type {
  AssessmentListData,
  AssessmentRecord,
  ExpiryCommentRecord,
} from '#protocol/assessments/assessments';
import { assessModule } from '#protocol/assessments/paths';
import type { AssessmentStatusRecord, QuizRecord } from '#protocol/assessments/quiz';
import { queryText } from '#protocol/query-text';
import { ElearnSharedDataService } from '../courses/elearn-shared-data.service';

type Id = string | number;

/** The learner's assessments, as the server hears of them. */
@Service()
export class AssessmentSharedDataService extends BaseService {
  private readonly elearn = inject(ElearnSharedDataService);

  /** Whether the page shows the catalogue's offer, not the learner's own assessments. */
  isCatalogue(): boolean {
    return /catalogue\/(assess|subtopic)/.test(pageAddress());
  }

  getAssessmentData(domainID: Id): Observable<Partial<AssessmentListData> | null> {
    if (!this.isCatalogue()) return this.getOwnData(domainID);
    const query = { domainID, CatalogueType: 'ASSESS' };
    return this.api.get(queryText(assessModule.catalogueListWithTopic, query));
  }

  private getOwnData(domainID: Id): Observable<Partial<AssessmentListData> | null> {
    return this.api.get(queryText(assessModule.assessmentlistwithtopic, { domainID }));
  }

  /** The catalogue has no request for a single assessment, and sends all that it offers. */
  getAssessmentDetails(
    domainID: Id,
    assessmentId: Id,
  ): Observable<readonly AssessmentRecord[] | null> {
    if (this.isCatalogue()) {
      return this.getAssessmentData(domainID).pipe(map((list) => list?.assessmentList ?? []));
    }
    return this.getOwnAssessment(domainID, assessmentId);
  }

  /** One of the learner's own assessments, whichever page shows. */
  getOwnAssessment(domainID: Id, assessmentId: Id): Observable<readonly AssessmentRecord[] | null> {
    const address = queryText(`${assessModule.assessment}${assessmentId}/`, { domainID });
    return this.api.get(address);
  }

  /** All of the learner's own assessments, whichever page shows. */
  getOwnAssessments(domainID: Id): Observable<readonly AssessmentRecord[] | undefined> {
    return this.getOwnData(domainID).pipe(map((list) => list?.assessmentList));
  }

  /** `type` in small letters: only "blended" names the assessment's own questions. */
  getAssessmentQuestionList(
    assessmentId: Id,
    domainId: Id,
    type: string,
  ): Observable<Partial<QuizRecord> | null> {
    const path =
      type === 'blended' ? assessModule.details : assessModule.learningPathAssessmentDetails;
    return this.api.get(queryText(path, { domainId, AssestmentID: assessmentId }));
  }

  setAssessmentStatus(result: AssessmentStatusRecord): Observable<unknown> {
    return this.api.post(assessModule.status, result);
  }

  setAssessmentAttemptCount(domainId: Id, assessmentId: Id): Observable<unknown> {
    const query = { domainId, AssestmentID: assessmentId };
    return this.api.post(queryText(assessModule.attempts, query), {});
  }

  setAssessmentExpiryComments(
    domainId: Id,
    assessmentId: Id,
    expiryComment: string,
  ): Observable<{ readonly message?: string }> {
    const comment: ExpiryCommentRecord = {
      domainId: Number(domainId),
      assessmentId: Number(assessmentId),
      expiryComment,
    };
    return this.api.post(assessModule.expiryComment, comment);
  }

  /** The name goes as it is: an "&" is only encoded here. */
  loadCertificate(
    ...order: Parameters<ElearnSharedDataService['loadCertificate']>
  ): Observable<string> {
    return this.elearn.loadCertificate(...order);
  }

  deleteCertificate(domainID: Id, certificateName: string): Observable<unknown> {
    return this.elearn.deleteCertificate(domainID, certificateName);
  }
}
