/*
 * Lets an administrator pick a training and hands it to the attendance import. The picker's two
 * events fill the signals of the hand-over, and the button placed inside the picker then asks it
 * to go on. With no tick or several it shows an error; with exactly one it opens the import.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { openPage } from '#core/open-page';
import { batchSearchLog } from '../batch-search/batch-search-log';
import { TrainingBatchPickerComponent } from '../batch-search/training-batch-picker.component';
import { injectBatchHandOver } from './batch-hand-over';

/** The search for the training whose attendance is to be imported. */
@Component({
  selector: 'app-admin-tms-searchattendance',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'UPLOAD_ATTENDANCE' | translate }}</h1>
        <p>{{ 'SEARCH_ATTENDANCE_TEXT' | translate }}</p>
      </div>
    </div>
    <app-training-batch-picker
      batchStatus="Available,Completed,Expired"
      [page]="page"
      (batchID)="batches.batchID.set($event)"
      (checkedKeysEmitter)="batches.keys.set($event)"
    >
      <button class="ant-btn bordered_btn" type="button" (click)="redirectToattendanceupload()">
        {{ 'UPLOAD_ATTENDANCE' | translate }}
      </button>
    </app-training-batch-picker>
  `,
  imports: [TrainingBatchPickerComponent, TranslatePipe],
})
export class SearchAttendanceComponent {
  protected readonly page = openPage(batchSearchLog);
  /**
   * Created in a field initializer, since the function injects its services and would throw if
   * called from a click.
   */
  protected readonly batches = injectBatchHandOver();

  protected redirectToattendanceupload(): void {
    this.batches.uploadAttendance();
  }
}
