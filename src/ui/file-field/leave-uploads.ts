import { inject } from '@angular/core';
import type { CanDeactivateFn } from '@angular/router';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { FileStore } from '#core/file-store';

/** Asks before a page is left whose files are still on their way. */
export const leaveUploads: CanDeactivateFn<unknown> = async () => {
  const { uploads } = inject(FileStore);
  const dialogs = inject(ConfirmDialogService);
  if (!uploads().length) return true;
  const leaves = await dialogs.confirm('UPLOAD_LEAVE', {
    button: 'UPLOAD_LEAVE_YES',
    isDanger: true,
  });
  if (leaves) for (const { cancel } of uploads()) cancel();
  return leaves;
};
