import { inject } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';

/**
 * Whether the tenant asks learners for feedback on courses or paths. Where it doesn't, no step waits
 * for any, though the service may never count one that closes with it.
 */
export function injectAwaitsFeedback(): boolean {
  const asked = inject(AppSessionObject).tickedValues('chkFeedBack');
  return asked.includes('ELEARN') || asked.includes('LEARNINGPATH');
}
