/*
 * Shows a picker of training batches with the status "Available" and, to visitors who can edit,
 * buttons for what to do with the ticked ones. The picker's events write the batch id and the
 * ticked keys straight into the hand-over object, so the selection lives there and not in this
 * component. The button handlers pass no selection; they only name the next step, and the
 * hand-over works with what the picker last reported. Visitors who can view but not edit see a
 * note in place of the buttons.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { openPage } from '#core/open-page';
import { batchSearchLog } from '../batch-search/batch-search-log';
import { TrainingBatchPickerComponent } from '../batch-search/training-batch-picker.component';
import { injectBatchHandOver } from './batch-hand-over';

/** The search for trainings to which people are to be assigned. */
@Component({
  selector: 'app-admin-tms-trainingsearch',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'ASSIGN_TRAININGS' | translate }}</h1>
        <p>{{ 'ASSIGN_TRAININGS_TEXT' | translate }}</p>
      </div>
    </div>
    <app-training-batch-picker
      batchStatus="Available"
      [page]="page"
      (batchID)="batches.batchID.set($event)"
      (checkedKeysEmitter)="batches.keys.set($event)"
    >
      @if (page.can('edit')) {
        <button class="ant-btn bordered_btn" type="button" (click)="redirectToSearchUser()">
          {{ 'ASSIGN' | translate }}
        </button>
        <button class="ant-btn bordered_btn" type="button" (click)="redirectToExelImport()">
          {{ 'ASSIGN_BY_SHEET' | translate }}
        </button>
        <button class="ant-btn bordered_btn" type="button" (click)="redirectToattendanceupload()">
          {{ 'UPLOAD_ATTENDANCE' | translate }}
        </button>
      } @else if (page.can('view')) {
        <p>{{ 'VIEW_ONLY' | translate }}</p>
      }
    </app-training-batch-picker>
  `,
  imports: [TrainingBatchPickerComponent, TranslatePipe],
})
export class SearchTrainingComponent {
  protected readonly page = openPage(batchSearchLog);
  /**
   * Shared by the template, which fills it, and the handlers below, which call it.
   */
  protected readonly batches = injectBatchHandOver();

  protected redirectToSearchUser(): void {
    this.batches.assign('usersearch');
  }

  protected redirectToExelImport(): void {
    this.batches.assign('assignbyimport');
  }

  protected redirectToattendanceupload(): void {
    this.batches.uploadAttendance();
  }
}
