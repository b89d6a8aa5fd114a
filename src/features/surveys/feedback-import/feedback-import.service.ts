import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import type { FeedbackModuleObject, RejectedFeedback } from '#protocol/surveys/feedback-import';
import { feedbackModuleKeys } from '#protocol/surveys/paths';

/** Requests that import feedback. */
@Service()
export class FeedbackImportService extends BaseService {
  /**
   * Makes a workbook and returns its path, or nothing if no feedback is open. Called with that path
   * instead of "Get", it removes the file.
   */
  downloadFeedbackExcel(
    DomainID: number,
    FeedBackType: string,
    ManagerFeedBackID: number | string,
    ModuleID: string,
    ModuleCode: string,
    FileUrl = 'Get',
  ): Observable<string | null> {
    const query = { DomainID, FeedBackType, ManagerFeedBackID, ModuleID, ModuleCode, FileUrl };
    return this.api.get(queryText(feedbackModuleKeys.downloadFeedbackExcel, query));
  }

  getModuleObjects(DomainID: number, FeedBackType: string): Observable<FeedbackModuleObject[]> {
    return this.api.get(queryText(feedbackModuleKeys.getModulesData, { DomainID, FeedBackType }));
  }

  /** Checks the answers, and returns those that can't be imported. */
  validateModuleFeedback(form: FormData): Observable<RejectedFeedback[] | null> {
    return this.api.post(feedbackModuleKeys.validateFeedbackData, form);
  }

  postFeedback(form: FormData): Observable<unknown> {
    return this.api.post(feedbackModuleKeys.uploadFeedbackData, form);
  }
}
