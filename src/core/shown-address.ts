import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationError,
  Router,
} from '@angular/router';

/**
 * Gives what writes into the address what the page shows by now, for a reload or a copy. The router
 * knows only what the page was opened with, and writes that again when the user stays after all.
 */
export function injectShownAddress(): (address: string) => void {
  const location = inject(Location);
  let shown = '';
  const write = () => location.replaceState(shown, '', location.getState());
  const { events } = inject(Router);
  events.pipe(takeUntilDestroyed()).subscribe((step) => {
    const { GuardRejected } = NavigationCancellationCode;
    const isRefused = step instanceof NavigationCancel && step.code === GuardRejected;
    if (shown && (isRefused || step instanceof NavigationError)) write();
  });
  return (address) => {
    shown = address;
    write();
  };
}
