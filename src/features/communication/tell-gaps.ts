import { inject } from '@angular/core';
import { AlertService } from '#core/alert.service';

/** Returns a function that shows at the top of the page that a form has missing values. */
export function injectTellGaps() {
  const alerts = inject(AlertService);
  return (gaps = 'Please Fill All Required Fields.') => {
    alerts.error(gaps, true);
    scrollTo({ top: 0 });
  };
}
