/*
 * Shows the waiting feedback and ratings in a modal list that can't be left while mandatory ones
 * are open. Escape and the button both go through `end`, which closes the native dialog if nothing
 * holds the user back. The dialog's own close event then calls `leave`, which notes the closing
 * and tells the parent.
 */
import { Component, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonService } from '#core/common.service';
import { Leaving } from '#core/leaving';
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
      (cancel)="$event.preventDefault(); end(dialog, list)"
      (close)="leave()"
    >
      <h2>{{ 'OPEN_FEEDBACK' | translate }}</h2>
      <app-pending-feedback #list [feedback]="feedback" [ratings]="ratings" />
      <footer>
        <button class="ant-btn" type="button" [disabled]="list.left()" (click)="end(dialog, list)">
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
  /**
   * Has to be called while the fields are set up, since it injects services itself; the function
   * it returns can run later.
   */
  private readonly hide = injectHideFeedbackList();
  private readonly leaving = inject(Leaving);

  readonly closed = output();

  /**
   * Read once, when the dialog is made. Lists that are set in the service afterwards don't reach
   * it, so answered items stay in view until it closes.
   */
  protected readonly feedback = this.commonService.getFeedbackData() as PendingFeedbackItem[];
  protected readonly ratings = this.commonService.getRatingData() as PendingRatingItem[];

  /** Closes the dialog, after a question if a form in it has unsaved input. */
  protected async end(dialog: HTMLDialogElement, list: PendingFeedback): Promise<void> {
    // With a mandatory item left, the question about unsaved input isn't even asked. As the answer
    // comes later, the template has to prevent the browser's own closing on cancel at once.
    if (!list.left() && (await this.leaving.mayLeave())) dialog.close();
  }

  /**
   * Hangs on the close event rather than on `end`, so it runs after the dialog has really closed.
   */
  protected leave(): void {
    this.hide();
    this.closed.emit();
  }
}
