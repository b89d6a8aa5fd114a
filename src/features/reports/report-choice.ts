import { Component, computed, input, model } from '@angular/core';
import { ChoiceField } from '#ui/choice-field/choice-field';

/** A drop-down above a learner's report. */
@Component({
  selector: 'app-report-choice',
  template: `
    <label class="unseen" [for]="for()" [id]="for() + '-label'">{{ label() }}</label>
    <app-choice-field [id]="for()" [list]="list()" [none]="none()" [(value)]="value" />
  `,
  // The hidden label has to scroll together with its field.
  styles: '@layer page { :host { display: grid; position: relative; } }',
  imports: [ChoiceField],
})
export class ReportChoice<Value extends number | string> {
  /** The id of the field. */
  readonly for = input.required<string>();
  readonly label = input.required<string>();
  readonly choices = input.required<readonly { readonly value: Value; readonly label: string }[]>();
  readonly value = model.required<Value>();
  /** The choice that stands for none; "" if there must be one. */
  readonly none = input('');

  protected readonly list = computed(() =>
    this.choices().map(({ value, label }) => ({ id: value, text: label })),
  );
}
