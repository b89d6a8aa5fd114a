import { DestroyRef, inject } from '@angular/core';
import { Device } from '#core/device/device';
import { injectSay } from '#core/say';

/**
 * While the page shows, the phone's back button ends the app, if the user really wants that.
 * `closed` says whether something over the page took the button first.
 */
export function exitOnBack(priority: number, closed = () => false): void {
  const device = inject(Device);
  const say = injectSay();
  const ask = () => {
    if (closed()) return;
    if (confirm(say('Are you sure you want to exit?'))) void device.exit();
  };
  inject(DestroyRef).onDestroy(device.onBack(priority, ask));
}
