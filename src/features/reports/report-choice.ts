import { Component, computed, input, model } from '@angular/core';
import { ChoiceField } from '#ui/choice-field/choice-field';

/** One of the choices in the row above a learner's report. */
@Component({
  selector: 'app-report-choice',
  template: `
    <label class="unseen" [for]="for()" [id]="for() + '-label'">{{ label() }}</label>
    <app-choice-field [id]="for()" [list]="list()" [none]="none()" [(value)]="value" />
  `,
  // The unseen label must scroll along with its list.
  styles: '@layer page { :host { display: grid; position: relative; } }',
  imports: [ChoiceField],
})
export class ReportChoice<Value extends number | string> {
  /** The id of the field. */
  readonly for = input.required<string>();
  readonly label = input.required<string>();
  readonly choices = input.required<readonly { readonly value: Value; readonly label: string }[]>();
  readonly value = model.required<Value>();
  /** What says that nothing is chosen, where that may be. */
  readonly none = input('');

  protected readonly list = computed(() =>
    this.choices().map(({ value, label }) => ({ id: value, text: label })),
  );
}
