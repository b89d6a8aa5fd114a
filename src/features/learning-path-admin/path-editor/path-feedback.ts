import { Component, computed, input } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { numberOf } from '#protocol/number-of';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import { ManagerFeedbackRows } from '#ui/manager-feedback/manager-feedback';
import type { PathForm } from './path-form';
import { choicesOf, type PathLists } from './path-lists';

/** What follows once a path is done: a certificate, and what learners and managers are asked. */
@Component({
  selector: 'app-path-feedback',
  templateUrl: './path-feedback.html',
  imports: [ChoiceField, FormField, FormRow, ManagerFeedbackRows, TranslatePipe],
  host: { class: 'fields whole' },
})
export class PathFeedback {
  readonly form = input.required<FieldTree<PathForm>>();
  readonly lists = input.required<PathLists>();

  protected readonly ratings = computed(() => choicesOf(this.lists().ratings, 'ID', 'Name'));

  /** Nobody must answer what isn't asked in a window. */
  protected askInPopUp(isAsked: boolean, mandatory: FieldTree<boolean>): void {
    if (!isAsked) mandatory().value.set(false);
  }

  /** The scale from before the tick; who takes it back has changed nothing. */
  private unrated: number | null = 0;

  protected rate(isOn: boolean): void {
    const form = this.form();
    const scale = form.ratingID().value;
    if (isOn) {
      this.unrated = scale();
      scale.set(numberOf(this.lists().ratings.value()[0]?.ID) || null);
      return;
    }
    scale.set(this.unrated);
    form.isRatingMandatory().value.set(false);
    form.isRatingInPopUp().value.set(false);
  }
}
