import { effect, inject } from '@angular/core';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { Device } from '#core/device/device';

/**
 * For a form or another view that takes the page's place: while `isInside` holds, the trail and the
 * phone's back button call `leave`.
 */
export function leadsOut(isInside: () => unknown, leave: () => void): void {
  const device = inject(Device);
  const trail = inject(BreadcrumbService);
  effect((end) => {
    if (!isInside()) return;
    const release = device.onBack(1500, leave); // before the page's own way back
    trail.inside.set(leave);
    end(() => {
      release();
      trail.inside.set(undefined);
    });
  });
}

/** Remembers where the user is on the page. The returned function brings him back there. */
export function rememberPlace(): () => void {
  const { scrollY } = window;
  const opener = document.activeElement;
  return () => {
    window.scrollTo({ top: scrollY });
    if (opener instanceof HTMLElement) opener.focus({ preventScroll: true });
  };
}
