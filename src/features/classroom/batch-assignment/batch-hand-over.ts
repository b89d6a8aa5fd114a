import { inject, signal } from '@angular/core';
import { BaseHelper } from '#core/base.component';

/** Returns functions that open the next page with the ticked batches. */
export function injectBatchHandOver() {
  const { _alertService, _commonService, _encryptedStorage, _navigation } = inject(BaseHelper);
  const keys = signal<readonly string[]>([]);
  const batchID = signal('');
  return {
    keys,
    batchID,
    assign(word: string): void {
      if (!keys().length) {
        _alertService.error('PLEASESELECTTRAININGFORASSIGN');
        return;
      }
      _commonService.setAssignBatchIds(keys().join());
      void _navigation.navigate([word]);
    },
    /**
     * Opens the import of attendance. The batch is passed in memory, and by its name in the
     * address. Both must be the same.
     */
    uploadAttendance(): void {
      const [, second] = keys();
      if (!keys().length) _alertService.error('PLEASESELECTATTENDANCE');
      else if (second) _alertService.error(onlyOne);
      else {
        _commonService.setAssignBatchIds(keys().join(), batchID());
        void _navigation.navigate(['attendanceupload', _encryptedStorage.encrypt(batchID())]);
      }
    },
  };
}

const onlyOne = 'You can select one batch at a time for Attendance upload.';
