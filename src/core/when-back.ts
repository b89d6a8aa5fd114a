import { DestroyRef, inject } from '@angular/core';
import type { Loaded } from './load';

/** Acts whenever somebody comes back to this window, from another tab or from a program beside it. */
export function whenBack(act: () => void): void {
  const stop = new AbortController();
  const { signal } = stop;
  let isAway = document.hidden;
  const leave = () => (isAway = true);
  const comeBack = () => {
    if (!isAway) return; // browsers tell a return twice
    isAway = false;
    act();
  };
  const turn = () => (document.hidden ? leave() : comeBack());
  document.addEventListener('visibilitychange', turn, { signal });
  addEventListener('blur', leave, { signal });
  addEventListener('focus', comeBack, { signal });
  inject(DestroyRef).onDestroy(() => stop.abort());
}

/**
 * Loads lists anew for somebody who has come back, except those that he still waits for: he would
 * wait from the beginning.
 */
export function renewShown(...lists: readonly Pick<Loaded<unknown>, 'reload' | 'status'>[]): void {
  for (const list of lists) if (list.status() !== 'loading') list.reload();
}
