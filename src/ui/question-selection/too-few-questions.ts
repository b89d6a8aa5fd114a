/*
 * Lists in a dialog what is missing, one line for each entry of `list`, which may be a single
 * text, several texts or records. Closing only emits `closed`; the dialog doesn't hide itself.
 */
import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { AssessmentSaved } from '#protocol/assessments/editor';
import { DialogFrame } from '../dialog-frame/dialog-frame';

/** What the banks lack, as the server tells it. */
@Component({
  selector: 'app-too-few-questions',
  template: `
    <app-dialog-frame
      id="insufficientDetailsPopup"
      title="TOO_FEW_QUESTIONS"
      (closed)="closed.emit()"
    >
      <p>{{ 'INSUFFICIENTQUESTION' | translate }}</p>
      <ul>
        @for (line of lines(); track $index) {
          <li>{{ line }}</li>
        }
      </ul>
    </app-dialog-frame>
  `,
  imports: [DialogFrame, TranslatePipe],
})
export class TooFewQuestions {
  readonly list = input<AssessmentSaved['QuestionList']>();
  readonly closed = output();

  /** Texts, or records of whatever the server tells. */
  protected readonly lines = computed(() => {
    // No list counts as an empty one. A record is reduced to its numbers and texts, so { a:
    // "Quay", b: 3, c: null } reads "Quay · 3"; entries that leave no text are dropped.
    const list = this.list() ?? [];
    return (typeof list === 'string' ? [list] : list)
      .map((one) =>
        typeof one === 'string'
          ? one
          : Object.values(one)
              .filter((value) => ['number', 'string'].includes(typeof value))
              .join(' · '),
      )
      .filter(Boolean);
  });
}
