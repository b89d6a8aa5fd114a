import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { RemainingFeedbackService } from '#data/surveys/remaining-feedback.service';
import type { PendingFeedbackItem, PendingRatingItem } from '#protocol/surveys/feedback';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { injectHideFeedbackList } from '#ui/pending-feedback/hide-feedback-list';
import { PendingFeedback } from '#ui/pending-feedback/pending-feedback';

interface Open {
  readonly feedback: readonly PendingFeedbackItem[];
  readonly ratings: readonly PendingRatingItem[];
}

/** What still waits for the learner's opinion. */
@Component({
  selector: 'app-agenda-feedback-list',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'OPEN_FEEDBACK' | translate }}</h1>
      </div>
      <button class="ant-btn" type="button" [disabled]="list.left()" (click)="hideFeedbackList()">
        {{ 'CLOSE' | translate }}
      </button>
    </div>
    @if (open.error()) {
      <app-load-failed (retry)="open.reload()" />
    } @else if (!open.isReady()) {
      <div class="bones" aria-busy="true"><span class="bone"></span></div>
    } @else if (!open.value().feedback.length && !open.value().ratings.length) {
      <app-empty-state title="NO_OPEN_FEEDBACK" />
    }
    <app-pending-feedback
      #list
      [feedback]="open.value().feedback"
      [ratings]="open.value().ratings"
    />
  `,
  imports: [EmptyState, LoadFailed, PendingFeedback, TranslatePipe],
})
export class AgendaFeedbackListComponent extends BaseComponent {
  private readonly hide = injectHideFeedbackList();
  private readonly service = inject(RemainingFeedbackService);

  protected readonly page = openPage('feedbacklist');
  protected readonly open = this.page.load<Open>(
    'getFeedbackData',
    () => {
      const { domainID } = this.page.visitor;
      return forkJoin({
        feedback: this.service.getFeedbackData(domainID, 'ALL', 'REMAINING'),
        ratings: this.service.getRemainingRatings(domainID, 'ALL', 'REMAINING'),
      }).pipe(tap(({ feedback }) => this._base._commonService.setFeedbackData(feedback)));
    },
    { feedback: [], ratings: [] },
  );

  protected hideFeedbackList(): void {
    this.hide();
    void this._base._navigation.navigate(['index']);
  }
}
