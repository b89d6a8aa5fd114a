import { inject } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { AlertService } from '#core/alert.service';

/** Returns a function that shows at the top of the page that a form has missing values. */
export function injectTellGaps() {
  const alerts = inject(AlertService);
  return (gaps = 'Please Fill All Required Fields.') => {
    alerts.error(gaps, true);
    scrollTo({ top: 0 });
  };
}

/** Whether nothing is missing, but a save has found a chosen signature deleted. The form says so. */
export function isOnlyGone(form: FieldTree<unknown>): boolean {
  return form()
    .errorSummary()
    .every(({ message }) => message === 'SIGNATURE_GONE');
}
