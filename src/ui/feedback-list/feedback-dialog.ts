/*
 * Shows the open feedback and ratings in a native dialog and remembers that they were shown. The
 * rows come from the common service when the component is created and go to the list unchanged.
 * The button only closes the dialog; its close event then runs the bookkeeping and tells the host.
 */
import { Component, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { CommonService } from '#core/common.service';
import { EventLog } from '#core/event-log';
import type { RemainingFeedbackRow } from '#protocol/surveys/paths';
import { OpenDialog } from '../dialog-frame/open-dialog';
import { OpenFeedback } from './feedback-list';

/** Says once a sign-in what still waits for the learner's opinion. */
@Component({
  selector: 'app-feedbacklist',
  template: `
    <dialog #dialog appOpenDialog [attr.aria-label]="'OPEN_FEEDBACK' | translate" (close)="leave()">
      <h2>{{ 'OPEN_FEEDBACK' | translate }}</h2>
      <app-open-feedback [rows]="rows" />
      <footer>
        <button nz-button nzType="primary" type="button" (click)="dialog.close()">
          {{ 'CLOSE' | translate }}
        </button>
      </footer>
    </dialog>
  `,
  imports: [NzButtonModule, OpenDialog, OpenFeedback, TranslatePipe],
})
export class FeedbackDialog {
  private readonly commonService = inject(CommonService);
  private readonly eventLog = inject(EventLog);

  readonly closed = output();

  /**
   * Field initialisers run in order, so the service must stay declared above. The rows are a
   * snapshot, feedback before ratings, and don't follow later changes in the service.
   */
  protected readonly rows = [
    ...this.commonService.getFeedbackData(),
    ...this.commonService.getRatingData(),
  ] as readonly RemainingFeedbackRow[];

  /**
   * Both marks are set before the host hears of the closing, so whatever it does next already
   * finds them.
   */
  protected leave(): void {
    this.commonService.isFeedbackShown = true;
    localStorage.setItem('isFeedbackShown', 'true');
    this.eventLog.write({
      module: 'FEEDBACKLIST',
      section: 'FEEDBACK',
      action: 'FEEDBACKLISTCLOSED',
      message: 'FEEDBACKLISTCLOSED',
    });
    this.closed.emit();
  }
}
