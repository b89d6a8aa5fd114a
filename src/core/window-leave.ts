import { DestroyRef, inject, Service } from '@angular/core';
import { type Observable, of, timer } from 'rxjs';

/** Milliseconds that a page may still show after the user has left it for another one. */
const leavingTime = 10_000;

/**
 * Some browsers cancel all that still loads when the user leaves or reloads the page, which would
 * show an error for a moment.
 */
@Service()
export class WindowLeave {
  private leftAt = -Infinity;
  /** `PageExit` calls it, too, since some browsers fire the event a moment later. */
  readonly leave = () => void (this.leftAt = Date.now());

  constructor() {
    addEventListener('beforeunload', this.leave);
    inject(DestroyRef).onDestroy(() => removeEventListener('beforeunload', this.leave));
  }

  /**
   * Emits when a broken request counts as a failure: at once, or ten seconds later if the user was
   * leaving and the page is still there, as after a download.
   */
  whenStaying(): Observable<unknown> {
    return Date.now() < this.leftAt + leavingTime ? timer(leavingTime) : of(true);
  }
}
