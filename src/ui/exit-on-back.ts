import { DestroyRef, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Device } from '#core/device/device';

/**
 * While the page shows, the phone's back button ends the app, if the user really wants that.
 * `closed` says whether something over the page took the button first.
 */
export function exitOnBack(priority: number, closed = () => false): void {
  const device = inject(Device);
  const translate = inject(TranslateService);
  const ask = () => {
    if (closed()) return;
    const question = translate.instant('Are you sure you want to exit?') as string;
    if (confirm(question)) void device.exit();
  };
  inject(DestroyRef).onDestroy(device.onBack(priority, ask));
}
