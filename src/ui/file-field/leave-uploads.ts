import { inject } from '@angular/core';
import type { CanDeactivateFn } from '@angular/router';
import { FileStore } from '#core/file-store';
import { Leaving } from '#core/leaving';

/** Asks before a page is left whose files are still on their way. */
export const leaveUploads: CanDeactivateFn<unknown> = async () => {
  const { uploads } = inject(FileStore);
  const leaving = inject(Leaving);
  const question = () => (leaving.isSending() ? 'LEAVE_UNSAVED' : 'UPLOAD_LEAVE');
  const leaves = await leaving.mayLeave([() => (uploads().length ? question() : '')]);
  if (leaves) for (const { cancel } of uploads()) cancel();
  return leaves;
};
