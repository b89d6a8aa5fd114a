import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import type { PendingFeedbackItem, PendingRatingItem } from '#protocol/surveys/feedback';
import { feedbackModuleKeys } from '#protocol/surveys/paths';

/** Feedback and stars that somebody still has to give; the server may answer nothing for none. */
@Service()
export class RemainingFeedbackService extends BaseService {
  getFeedbackData(
    domainID: string | number,
    moduleType: string,
    status: string,
  ): Observable<PendingFeedbackItem[]> {
    const query = { DomainID: domainID, ModuleType: moduleType, FeedbackStatus: status };
    return this.get(queryText(feedbackModuleKeys.remainingFeedback, query));
  }

  getRemainingRatings(
    domainID: string | number,
    moduleType: string,
    status: string,
  ): Observable<PendingRatingItem[]> {
    const query = { DomainID: domainID, ModuleType: moduleType, RatingStatus: status };
    return this.get(queryText(feedbackModuleKeys.remainingRatings, query));
  }

  private get<Item>(address: string): Observable<Item[]> {
    return this.api.get<Item[] | null>(address).pipe(map((rows) => rows ?? []));
  }
}
