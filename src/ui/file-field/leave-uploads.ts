import { inject } from '@angular/core';
import type { CanDeactivateFn } from '@angular/router';
import { FileStore } from '#core/file-store';
import { Leaving } from '#core/leaving';

/**
 * Asks before a page is left whose files are still on their way. While a form is being sent, it asks
 * what the form does, so nothing more if the user has just agreed to give that up.
 */
export const leaveUploads: CanDeactivateFn<unknown> = async (_, __, ___, next) => {
  const { uploads } = inject(FileStore);
  const leaving = inject(Leaving);
  const question = async () =>
    leaving.isSending() ? ((await leaving.reason(undefined, next)) ?? '') : 'UPLOAD_LEAVE';
  const leaves = await leaving.mayLeave([() => (uploads().length ? question() : '')]);
  if (leaves) for (const { cancel } of uploads()) cancel();
  return leaves;
};
