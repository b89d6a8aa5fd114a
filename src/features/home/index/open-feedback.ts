/*
 * Loads what the user has still to rate or answer and puts it into the common service, where the
 * dialog can find it. The services are injected at once, the requests sent when the returned
 * function is called, one after the other.
 */
import { inject } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { ask } from '#core/asked-for';
import { CommonService } from '#core/common.service';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { readVisitor } from '#core/visitor';
import { RemainingFeedbackService } from '#data/surveys/remaining-feedback.service';

/**
 * Returns a function that loads open feedback and ratings for the dialog, and resolves with whether
 * there are any.
 */
export function injectOpenFeedback(): () => Promise<boolean> {
  const commonService = inject(CommonService);
  const errors = inject(GlobalErrorHandler);
  const service = inject(RemainingFeedbackService);
  const { domainID } = readVisitor(inject(AppSessionObject));
  return async () => {
    // Names the step for the log. If the second request fails, the ratings stay stored, but the
    // result is false, so callers see nothing as waiting.
    let operation = 'getRemainingRatings';
    try {
      const ratings = (await ask(service.getRemainingRatings(domainID, 'ALL', 'REMAINING'))) ?? [];
      commonService.setRatingData(ratings);
      operation = 'pendingFeedback';
      const feedback = (await ask(service.getFeedbackData(domainID, 'ALL', 'REMAINING'))) ?? [];
      commonService.setFeedbackData(feedback);
      return ratings.length + feedback.length > 0;
    } catch (error) {
      errors.logError(error, 'home', 'HomeComponent', operation);
      return false;
    }
  };
}
