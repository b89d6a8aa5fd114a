/*
 * Shows the feedback and the ratings that the learner still has to give, with a button that closes
 * the list. Both are loaded together: until then the page shows that it is waiting, and if both
 * are empty it says so. The feedback is also handed to the common service on arrival.
 */
import { Component, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { RemainingFeedbackService } from '#data/surveys/remaining-feedback.service';
import type { PendingFeedbackItem, PendingRatingItem } from '#protocol/surveys/feedback';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Waiting } from '#ui/load-failed/waiting';
import { injectHideFeedbackList } from '#ui/pending-feedback/hide-feedback-list';
import { PendingFeedback } from '#ui/pending-feedback/pending-feedback';

/**
 * Has the same keys as the forkJoin below, whose result is used as it is.
 */
interface Open {
  readonly feedback: readonly PendingFeedbackItem[];
  readonly ratings: readonly PendingRatingItem[];
}

/** The list of feedback that the learner can still give. */
@Component({
  selector: 'app-agenda-feedback-list',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'OPEN_FEEDBACK' | translate }}</h1>
      </div>
      <button
        class="ant-btn"
        type="button"
        [disabled]="list()?.left()"
        (click)="hideFeedbackList()"
      >
        {{ 'CLOSE' | translate }}
      </button>
    </div>
    @if (!open.isReady()) {
      <app-waiting lines="1" [of]="open" />
    } @else {
      @if (!open.value().feedback.length && !open.value().ratings.length) {
        <app-empty-state title="NO_OPEN_FEEDBACK" />
      }
      <app-pending-feedback [feedback]="open.value().feedback" [ratings]="open.value().ratings" />
    }
  `,
  imports: [EmptyState, PendingFeedback, TranslatePipe, Waiting],
})
export class AgendaFeedbackListComponent extends BaseComponent {
  private readonly hide = injectHideFeedbackList();
  private readonly service = inject(RemainingFeedbackService);

  protected readonly page = openPage('feedbacklist');
  /**
   * Undefined until the data has arrived, since the child is rendered only then. The close button
   * is therefore enabled while the page waits, and follows `left()` afterwards.
   */
  protected readonly list = viewChild(PendingFeedback);
  protected readonly open = this.page.load<Open>(
    'getFeedbackData',
    () => {
      const { domainID } = this.page.visitor;
      // Emits once both requests have completed; if one fails, neither list is shown.
      return forkJoin({
        feedback: this.service.getFeedbackData(domainID, 'ALL', 'REMAINING'),
        ratings: this.service.getRemainingRatings(domainID, 'ALL', 'REMAINING'),
      }).pipe(tap(({ feedback }) => this._base._commonService.setFeedbackData(feedback)));
    },
    { feedback: [], ratings: [] },
  );

  /**
   * Hides the list before leaving for the index page, and doesn't wait for the navigation to end.
   */
  protected hideFeedbackList(): void {
    this.hide();
    void this._base._navigation.navigate(['index']);
  }
}
