import { inject } from '@angular/core';
import { CommonService } from '#core/common.service';
import { EventLog } from '#core/event-log';

/** Notes that somebody has closed the list of open feedback: it comes once a sign-in. */
export function injectHideFeedbackList(): () => void {
  const commonService = inject(CommonService);
  const eventLog = inject(EventLog);
  return () => {
    commonService.isFeedbackShown = true;
    localStorage.setItem('isFeedbackShown', 'true');
    eventLog.write({
      module: 'FEEDBACKLIST',
      section: 'FEEDBACK',
      action: 'FEEDBACKLISTCLOSED',
      message: 'FEEDBACKLISTCLOSED',
      result: 'FEEDBACKLISTCLOSED',
    });
  };
}
