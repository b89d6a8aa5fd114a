/*
 * Draws a select for each question and reports changes, but keeps no answers itself. The parent
 * has to work out new questions from an `answered` event and pass them in, which then sets the
 * options and the selected one.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FormRow } from '#ui/form-row/form-row';
import type { Question } from './stepwise-selection';

/** A list of questions. Each can be answered after the one before it. */
@Component({
  selector: 'app-question-list',
  template: `
    @for (question of questions(); track question.field) {
      <app-form-row [for]="question.field" [label]="'FITTING_' + question.field.toUpperCase()">
        <select
          class="ant-input"
          #choice
          [id]="question.field"
          [disabled]="question.options.length === 0"
          (change)="answered.emit({ field: question.field, value: choice.value })"
        >
          <option value="" [selected]="!question.answer">{{ 'SELECT' | translate }}</option>
          @for (option of question.options; track option.text) {
            <option [value]="option.text" [selected]="option.text === question.answer">
              {{ option.text }}
            </option>
          }
        </select>
      </app-form-row>
    }
  `,
  imports: [FormRow, TranslatePipe],
  host: { class: 'ant-form ant-form-vertical measures' },
})
export class QuestionList {
  /**
   * Fields must be unique, as they serve as element ids and for tracking. A question without
   * options is disabled.
   */
  readonly questions = input.required<readonly Question[]>();
  /**
   * Going back to the first option emits an empty value, which means that the answer is withdrawn.
   */
  readonly answered = output<{ readonly field: string; readonly value: string }>();
}
