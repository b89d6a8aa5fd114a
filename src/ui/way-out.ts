import { effect, inject } from '@angular/core';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { Device } from '#core/device/device';

/** While something shows in the page's place, the trail and the phone's back button lead out of it. */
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

/** Brings somebody back to where he is on the page now. */
export function wayBack(): () => void {
  const { scrollY } = window;
  const opener = document.activeElement;
  return () => {
    window.scrollTo({ top: scrollY });
    if (opener instanceof HTMLElement) opener.focus({ preventScroll: true });
  };
}
