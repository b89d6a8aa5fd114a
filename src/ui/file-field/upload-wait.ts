import { computed, inject, Injector } from '@angular/core';
import { AlertService } from '#core/alert.service';
import { FileStore } from '#core/file-store';
import { whenEnded } from '#core/when-ended';

/**
 * For a save that needs the files on their way: whether there are any. The user is told to wait,
 * until none is left.
 */
export function injectUploadWait(): () => boolean {
  const alerts = inject(AlertService);
  const injector = inject(Injector);
  const { uploads } = inject(FileStore);
  const isSending = computed(() => uploads().length > 0);

  return () => {
    if (!isSending()) return false;
    alerts.error('UPLOAD_RUNNING');
    void alerts.endWith(whenEnded(isSending, injector));
    return true;
  };
}
