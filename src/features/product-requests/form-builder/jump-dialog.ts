/*
 * Lists the options of one question that have a text and lets the user pick a target for each. The
 * targets are computed from the question and the sections of the form. A choice goes through
 * lead() into the shared draft in FormQuestions and is then saved; the dialog keeps no copy of its
 * own.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { FormQuestions } from './form-questions';
import { FormSetup } from './form-setup';
import { jumpTargets } from './jump-targets';
import type { QuestionDraft } from './question-draft';

/** The dialog that sets which question follows each answer. */
@Component({
  selector: 'app-jump-dialog',
  template: `
    <app-dialog-frame title="LOGIC_JUMPS" (closed)="closed.emit()">
      <p>{{ 'LOGIC_JUMPS_TEXT' | translate }}</p>
      @for (option of question().options; track option.key) {
        @if (option.text) {
          <app-form-row asWritten [for]="'jump-' + $index" [label]="option.text">
            <app-choice-field
              [id]="'jump-' + $index"
              [list]="allOptions()"
              [none]="'NEXT_QUESTION' | translate"
              [value]="option.jumpsTo"
              (valueChange)="lead(option.key, $event)"
            />
          </app-form-row>
        }
      }
    </app-dialog-frame>
  `,
  imports: [ChoiceField, DialogFrame, FormRow, TranslatePipe],
})
export class JumpDialog {
  private readonly questions = inject(FormQuestions);
  private readonly say = injectSay();
  private readonly setup = inject(FormSetup);

  readonly question = input.required<QuestionDraft>();
  readonly closed = output();

  /**
   * Other sections come first, then questions. In section A of a form with A and B, the list
   * starts with B, followed by the questions of both whose text differs from this one's.
   */
  protected readonly allOptions = computed(() =>
    jumpTargets(this.question(), this.setup.sections(), (code) => this.questions.of(code)).map(
      ({ code: id, data, type }) => ({
        id,
        text: type === 'section' ? this.say('SECTION_NAMED', { name: data }) : data,
      }),
    ),
  );

  protected lead(option: string, jumpsTo: string): void {
    const { code } = this.question();
    // The draft must change first: the save gets only the question's code and the option's key,
    // not the new target.
    this.questions.changeOption(code, option, { jumpsTo });
    void this.questions.addUpdateOptions(code, option);
  }
}
