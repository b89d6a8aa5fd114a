import { Component, input } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { ChoiceField } from '../choice-field/choice-field';
import type { LoadedChoices } from '../choice-field/choices-from';
import { choicesOverLatest } from '../edit-form/over-latest';
import { FormRow } from '../form-row/form-row';

/** A form that managers fill in, and when. */
export interface ManagerFeedback {
  readonly form: number;
  readonly period: string;
}

/** Joins what managers are asked, as changed here, with what colleagues have changed since. */
export const managersOverLatest = (
  entered: readonly ManagerFeedback[],
  opened: readonly ManagerFeedback[],
  latest: readonly ManagerFeedback[],
) => choicesOverLatest(entered, opened, latest, { form: 0, period: '' }, ({ form }) => form);

/** What managers are asked after something was learned, and when; the first row stays. */
@Component({
  selector: 'app-manager-feedback',
  templateUrl: './manager-feedback.html',
  imports: [ChoiceField, FormField, FormRow, NzIconModule, TranslatePipe],
  host: { class: 'fields whole' },
})
export class ManagerFeedbackRows {
  readonly rows = input.required<FieldTree<readonly ManagerFeedback[]>>();
  readonly forms = input.required<LoadedChoices>();
  /** The text of no form; without it one has to be chosen. */
  readonly none = input('');

  protected addRow(): void {
    this.rows()().value.update((rows) => [...rows, { form: 0, period: '' }]);
  }

  protected removeRow(at: number): void {
    this.rows()().value.update((rows) => rows.toSpliced(at, 1));
  }
}
