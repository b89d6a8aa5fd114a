/*
 * Posts the two requests of the unlock page, the search with its query as given and the unlocking
 * with a body built here.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { UnlockAssessment } from '#protocol/assessments/paths';
import type {
  LockedAssessmentQuery,
  LockedAssessmentReply,
  UnlockRequest,
} from '#protocol/assessments/unlocking';

/** Requests that find locked assessments and unlock them. */
@Service()
export class UnlockAssessmentService extends BaseService {
  /**
   * The reply may be null, which lockedRows turns into an empty list.
   */
  getLockedAssessment(query: LockedAssessmentQuery): Observable<LockedAssessmentReply | null> {
    return this.api.post(UnlockAssessment.locked, query);
  }

  /**
   * Takes the ids as one text with commas between them.
   */
  unlockAssessData(DomainID: number, AssessmentAssignIDs: string): Observable<unknown> {
    const request: UnlockRequest = { DomainID, AssessmentAssignIDs };
    return this.api.post(UnlockAssessment.unlockAssess, request);
  }
}
