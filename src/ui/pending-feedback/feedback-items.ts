import { Component, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonService } from '#core/common.service';
import type { PendingFeedbackItem } from '#protocol/surveys/feedback';
import { FeedbackFormComponent } from '../feedback-form/feedback-form.component';
import { RowIcon } from '../icon/row-icon';
import { AgendaDialog } from './agenda-dialog';
import { feedbackKey, feedbackKind, isMandatory, isOwnFeedback } from './feedback-kinds';

/** Feedback that waits, each with its form, which opens in place. */
@Component({
  selector: 'app-feedback-items',
  templateUrl: './feedback-items.html',
  styleUrl: './feedback-items.css',
  imports: [AgendaDialog, FeedbackFormComponent, RowIcon, TranslatePipe],
})
export class FeedbackItems {
  private readonly commonService = inject(CommonService);

  readonly items = input.required<readonly PendingFeedbackItem[]>();
  /** Tells that a form which must be filled in was sent. */
  readonly answered = output<PendingFeedbackItem>();
  /** Tells that any form was sent. */
  readonly sent = output<PendingFeedbackItem>();
  /** Tells that a form can't be filled in now. */
  readonly failed = output<PendingFeedbackItem>();

  protected readonly kindOf = feedbackKind;
  protected readonly isMandatory = isMandatory;
  protected readonly isOwn = isOwnFeedback;
  /** The training whose agenda shows. */
  protected readonly agendaOf = signal<PendingFeedbackItem | undefined>(undefined);
  protected readonly shown = signal('');
  /** Forms that were open once keep what was typed, also when their list is read anew. */
  protected readonly opened = signal<readonly string[]>([]);

  protected readonly keyOf = feedbackKey;

  protected toggle(key: string): void {
    this.shown.update((shown) => (shown === key ? '' : key));
    if (!this.opened().includes(key)) this.opened.update((keys) => [...keys, key]);
  }

  /**
   * Removes an answered item from the list that the next page gets, so that it doesn't ask again.
   */
  protected forget(item: PendingFeedbackItem): void {
    this.sent.emit(item);
    const others = this.commonService.getFeedbackData().filter((one) => one !== item);
    this.commonService.setFeedbackData(others);
  }
}
