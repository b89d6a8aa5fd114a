import { effect, inject, type Signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { filter, map } from 'rxjs';

/** Whether a page that stays alive above its children is the one that shows. */
export function followTop(): Signal<boolean> {
  const route = inject(ActivatedRoute);
  const isOnTop = () => !route.snapshot.firstChild;
  const turns = inject(Router).events.pipe(
    filter((event) => event instanceof NavigationEnd),
    map(isOnTop),
  );
  return toSignal(turns, { initialValue: isOnTop() });
}

/** Acts whenever such a page shows again: it is not opened anew, and its trail has gone on. */
export function onReturn(isOnTop: Signal<boolean>, act: () => void): void {
  let wasCovered = false;
  effect(() => {
    const isBack = isOnTop() && wasCovered;
    wasCovered = !isOnTop();
    if (isBack) untracked(act);
  });
}
