import { DestroyRef, inject } from '@angular/core';

/** Acts whenever somebody comes back to this window, from another tab or from a program beside it. */
export function whenBack(act: () => void): void {
  const stop = new AbortController();
  const comeBack = () => document.visibilityState === 'visible' && act();
  document.addEventListener('visibilitychange', comeBack, { signal: stop.signal });
  addEventListener('focus', comeBack, { signal: stop.signal });
  inject(DestroyRef).onDestroy(() => stop.abort());
}
