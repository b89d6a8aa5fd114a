import { Component, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonService } from '#core/common.service';
import type { PendingFeedbackItem, PendingRatingItem } from '#protocol/surveys/feedback';
import { OpenDialog } from '../dialog-frame/open-dialog';
import { injectHideFeedbackList } from './hide-feedback-list';
import { PendingFeedback } from './pending-feedback';

/** Asks once a sign-in for what still waits for somebody's opinion. */
@Component({
  selector: 'app-feedbacklist',
  template: `
    <dialog
      #dialog
      appOpenDialog
      id="FBPendingList"
      [attr.aria-label]="'OPEN_FEEDBACK' | translate"
      (cancel)="!list.left() || $event.preventDefault()"
      (close)="leave()"
    >
      <h2>{{ 'OPEN_FEEDBACK' | translate }}</h2>
      <app-pending-feedback #list [feedback]="feedback" [ratings]="ratings" />
      <footer>
        <button class="ant-btn" type="button" [disabled]="list.left()" (click)="dialog.close()">
          {{ 'CLOSE' | translate }}
        </button>
      </footer>
    </dialog>
  `,
  styles:
    '@layer page { dialog { width: min(720px, 100vw - 2 * var(--s2)) } h2 { margin-bottom: var(--s2) } }',
  imports: [OpenDialog, PendingFeedback, TranslatePipe],
})
export class FeedbackDialog {
  private readonly commonService = inject(CommonService);
  private readonly hide = injectHideFeedbackList();

  readonly closed = output();

  protected readonly feedback = this.commonService.getFeedbackData() as PendingFeedbackItem[];
  protected readonly ratings = this.commonService.getRatingData() as PendingRatingItem[];

  protected leave(): void {
    this.hide();
    this.closed.emit();
  }
}
