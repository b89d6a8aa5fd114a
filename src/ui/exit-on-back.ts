import { DestroyRef, inject } from '@angular/core';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Device } from '#core/device/device';

/**
 * Lets the phone's back button end the app while this page shows, after a question. `closed`
 * returns true if the button has closed something over the page instead.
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
