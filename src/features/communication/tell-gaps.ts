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

/**
 * Whether all that is wrong in a form are chosen signatures that colleagues have deleted. Their field
 * says so, and nothing is missing.
 */
export function lacksOnlySignatures(form: FieldTree<unknown>): boolean {
  return form()
    .errorSummary()
    .every(({ message }) => message === 'SIGNATURE_GONE');
}
