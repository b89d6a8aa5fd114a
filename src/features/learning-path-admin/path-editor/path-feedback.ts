import { Component, computed, input } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { numberOf } from '#protocol/number-of';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import { ManagerFeedbackRows } from '#ui/manager-feedback/manager-feedback';
import { choicesOf } from './editor-list';
import type { PathForm } from './path-form';
import type { PathLists } from './path-lists';

/**
 * The fields for the end of a path: its certificate, and the feedback from learners and managers.
 */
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
  private readonly firstScale = computed(() => numberOf(this.lists().ratings.value()[0]?.ID));
  /** The scale that a save sends: the first one if the list came after the rating was switched on. */
  protected readonly scale = computed(() => this.form().ratingID().value() ?? this.firstScale());

  /** Sets whether feedback is asked in a dialog. Without that it can't be mandatory. */
  protected askInPopUp(isAsked: boolean, mandatory: FieldTree<boolean>): void {
    if (!isAsked) mandatory().value.set(false);
  }

  /** The scale before the rating was switched on, to restore it if that is undone. */
  private unrated: number | null = 0;

  protected rate(isOn: boolean): void {
    const form = this.form();
    const scale = form.ratingID().value;
    if (isOn) {
      this.unrated = scale();
      scale.set(this.firstScale() || null);
      return;
    }
    scale.set(this.unrated);
    form.isRatingMandatory().value.set(false);
    form.isRatingInPopUp().value.set(false);
  }
}
