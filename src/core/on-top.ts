import { effect, inject, type Signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import {
  ActivatedRoute,
  type ActivatedRouteSnapshot,
  NavigationEnd,
  Router,
  type RouterStateSnapshot,
} from '@angular/router';
import { filter, map } from 'rxjs';

/**
 * For a page that stays alive while the pages below it show (`nestedPage`): whether it shows itself.
 */
export function followTop(): Signal<boolean> {
  const route = inject(ActivatedRoute);
  const isOnTop = () => !route.snapshot.firstChild;
  const turns = inject(Router).events.pipe(
    filter((event) => event instanceof NavigationEnd),
    map(isOnTop),
  );
  return toSignal(turns, { initialValue: isOnTop() });
}

/**
 * Tells whether a `nestedPage` stays alive behind the next page, so that its forms keep their
 * input.
 */
export function injectStays(): (next?: RouterStateSnapshot) => boolean {
  const { snapshot } = inject(ActivatedRoute);
  return (next) => {
    let at: ActivatedRouteSnapshot | null = next?.root ?? null;
    while (at && at.routeConfig !== snapshot.routeConfig) at = at.firstChild;
    return String(at?.url) === String(snapshot.url);
  };
}

/**
 * Acts whenever a `nestedPage` shows again. It isn't opened anew then, and may have to restore its
 * trail.
 */
export function onReturn(isOnTop: Signal<boolean>, act: () => void): void {
  let wasCovered = false;
  effect(() => {
    const isBack = isOnTop() && wasCovered;
    wasCovered = !isOnTop();
    if (isBack) untracked(act);
  });
}
