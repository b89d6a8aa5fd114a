import { Location } from '@angular/common';
import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationError,
  Router,
} from '@angular/router';

/**
 * For pages that go on to show something else, such as the next course. The returned function writes
 * its address into the browser, so that a reload or a copied link leads to it. The router knows only
 * the address by which the page was opened. It writes that again when the user is asked whether he
 * wants to leave, and stays: then it is put right.
 */
export function injectShownAddress(): (address: string) => void {
  const location = inject(Location);
  const page = inject(DestroyRef);
  let shown = '';
  const write = () => location.replaceState(shown, '', location.getState());
  const { events } = inject(Router);
  events.pipe(takeUntilDestroyed()).subscribe((step) => {
    const { GuardRejected } = NavigationCancellationCode;
    const isRefused = step instanceof NavigationCancel && step.code === GuardRejected;
    if (shown && (isRefused || step instanceof NavigationError)) write();
  });
  return (address) => {
    if (page.destroyed) return; // a late answer must not change the next page's address
    shown = address;
    write();
  };
}
