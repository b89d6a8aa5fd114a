import { Component, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import type { Question } from '#core/confirm-dialog.service';
import { OpenDialog } from '../dialog-frame/open-dialog';

/** One question; Escape means no, unless a typed reason would go with it. */
@Component({
  selector: 'app-question',
  templateUrl: './question-dialog.html',
  imports: [OpenDialog, TranslatePipe],
})
export class QuestionDialog {
  readonly question = input.required<Question>();

  protected readonly isActing = signal(false);
  protected readonly hasFailed = signal(false);
  /** What a failed "yes" has told at the top of the page, which lies behind the question. */
  protected readonly told = inject(AlertService).failedSince();

  protected async agree(reason: string): Promise<void> {
    const { act } = this.question();
    if (this.isActing()) return;
    let isDone: boolean | undefined = false;
    this.isActing.set(true);
    this.hasFailed.set(false);
    try {
      isDone = act ? await act(reason) : true;
    } finally {
      this.isActing.set(false);
      this.hasFailed.set(!isDone);
    }
    if (isDone) this.question().answer(true);
  }
}
