import { DestroyRef, inject } from '@angular/core';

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
