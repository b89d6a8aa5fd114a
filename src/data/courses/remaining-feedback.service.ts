/*
 * Asks which feedback forms and ratings a learner still owes. Both public methods build an address
 * and hand it to one private request, which turns a null reply into an empty list, so callers can
 * loop over the result without a check.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { feedbackModuleKeys, type RemainingFeedbackRow } from '#protocol/surveys/paths';

/** Feedback that a learner still has to give; the server may answer nothing for none. */
@Service()
export class RemainingFeedbackService extends BaseService {
  getFeedbackData(
    domainID: string | number,
    moduleType: string,
    status: string,
  ): Observable<RemainingFeedbackRow[]> {
    const query = { DomainID: domainID, ModuleType: moduleType, FeedbackStatus: status };
    return this.get(queryText(feedbackModuleKeys.remainingFeedback, query));
  }

  getRemainingRatings(
    domainID: string | number,
    moduleType: string,
    status: string,
  ): Observable<RemainingFeedbackRow[]> {
    // The status goes under RatingStatus here and under FeedbackStatus above; the two requests
    // have different addresses as well.
    const query = { DomainID: domainID, ModuleType: moduleType, RatingStatus: status };
    return this.get(queryText(feedbackModuleKeys.remainingRatings, query));
  }

  private get(address: string): Observable<RemainingFeedbackRow[]> {
    return this.api.get<RemainingFeedbackRow[] | null>(address).pipe(map((rows) => rows ?? []));
  }
}
