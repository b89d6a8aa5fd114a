import { Service, signal } from '@angular/core';

/**
 * Grows whenever the server has taken what was learned without a network, or in a window that an
 * earlier page had opened: what it has said of courses before is old then. Requests that read it ask
 * anew.
 */
@Service()
export class SentProgress {
  readonly times = signal(0);
}
