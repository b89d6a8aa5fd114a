import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import type { FeedbackAnswerRecord, FeedbackFormRecord } from '#protocol/surveys/feedback';
import { feedbackModuleKeys } from '#protocol/surveys/paths';

/** One feedback form, and somebody's answers to it. */
@Service()
export class FeedbackFormService extends BaseService {
  /** `managerFeedbackID` is 0 unless somebody answers about one of his staff. */
  getFormDetails(
    domainID: string | number,
    moduleID: number,
    feedbackID: number,
    managerFeedbackID: number,
  ): Observable<FeedbackFormRecord[]> {
    const query = {
      DomainID: domainID,
      ModuleID: moduleID,
      FeedbackID: feedbackID,
      ManagerFeedBackID: managerFeedbackID,
    };
    return this.api
      .get<FeedbackFormRecord[] | null>(queryText(feedbackModuleKeys.feedbackFormGet, query))
      .pipe(map((records) => records ?? []));
  }

  postFormDetails(record: FeedbackAnswerRecord): Observable<unknown> {
    return this.api.post(feedbackModuleKeys.feedbackFormPost, record);
  }
}
