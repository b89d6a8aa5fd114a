import { Component, input, model } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { type Ends, RangeField } from '../day-field/range-field';
import { FormRow } from '../form-row/form-row';

/** A range to filter by. While one end is missing it filters nothing, and says so. */
@Component({
  selector: 'app-filter-range',
  template: `
    <app-form-row [field]="range" [for]="id()" [label]="label()">
      <app-range-field narrows [formField]="range" [id]="id()" [of]="of()" />
    </app-form-row>
  `,
  imports: [FormField, FormRow, RangeField],
})
export class FilterRange {
  readonly id = input.required<string>();
  readonly label = input.required<string>();
  readonly of = input.required<'days' | 'numbers'>();
  readonly value = model.required<Ends>();

  protected readonly range = form(this.value);

  /** Whether the range is valid; else focuses its field. */
  check(): boolean {
    const state = this.range();
    if (state.errors().every(({ kind }) => kind === 'open')) return true;
    state.markAsTouched();
    state.focusBoundControl();
    return false;
  }
}
