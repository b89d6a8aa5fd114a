import { DestroyRef, inject } from '@angular/core';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Device } from '#core/device/device';

/**
 * While the page shows, the phone's back button ends the app, if the user really wants that.
 * `closed` says whether something over the page took the button first.
 */
export function exitOnBack(priority: number, closed = () => false): void {
  const device = inject(Device);
  const dialogs = inject(ConfirmDialogService);
  const ask = async () => {
    if (closed()) return;
    if (await dialogs.confirm('Are you sure you want to exit?')) await device.exit();
  };
  inject(DestroyRef).onDestroy(device.onBack(priority, () => void ask()));
}
