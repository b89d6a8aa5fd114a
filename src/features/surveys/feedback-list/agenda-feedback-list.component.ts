import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { RemainingFeedbackService } from '#data/courses/remaining-feedback.service';
import { EmptyState } from '#ui/empty-state/empty-state';
import { OpenFeedback } from '#ui/feedback-list/feedback-list';
import { LoadFailed } from '#ui/load-failed/load-failed';

/** What still waits for the learner's opinion. */
@Component({
  selector: 'app-agenda-feedback-list',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'OPEN_FEEDBACK' | translate }}</h1>
      </div>
      <button nz-button nzType="primary" type="button" (click)="close()">
        {{ 'CLOSE' | translate }}
      </button>
    </div>
    @if (rows.error()) {
      <app-load-failed (retry)="rows.reload()" />
    } @else if (!rows.isReady()) {
      <div class="bones" aria-busy="true"><span class="bone"></span></div>
    } @else if (rows.value().length) {
      <app-open-feedback [rows]="rows.value()" />
    } @else {
      <app-empty-state title="NO_OPEN_FEEDBACK" />
    }
  `,
  imports: [EmptyState, LoadFailed, NzButtonModule, OpenFeedback, TranslatePipe],
})
export class AgendaFeedbackListComponent extends BaseComponent {
  private readonly service = inject(RemainingFeedbackService);

  protected readonly page = openPage('feedbacklist');
  protected readonly rows = this.page.load(
    'getFeedbackData',
    () => this.service.getFeedbackData(this.page.visitor.domainID, 'ALL', 'REMAINING'),
    [],
  );

  protected close(): void {
    localStorage.setItem('isFeedbackShown', 'true');
    void this._base._navigation.navigate(['index']);
  }
}
