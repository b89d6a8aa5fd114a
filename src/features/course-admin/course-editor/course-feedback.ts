/*
 * Shows the feedback fields of a course form that its parent owns. The lists hold the forms for
 * learners and for managers together, and each field gets only its own kind.
 */
import { Component, computed, input } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { numberOf } from '#protocol/number-of';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { choicesFrom } from '#ui/choice-field/choices-from';
import { FormRow } from '#ui/form-row/form-row';
import { ManagerFeedbackRows } from '#ui/manager-feedback/manager-feedback';
import type { CourseForm } from './course-form';
import type { CourseLists } from './course-lists';

/** The fields for the feedback of learners and managers after a course. */
@Component({
  selector: 'app-course-feedback',
  templateUrl: './course-feedback.html',
  imports: [ChoiceField, FormField, FormRow, ManagerFeedbackRows, TranslatePipe],
  host: { class: 'whole' },
})
export class CourseFeedback {
  readonly form = input.required<FieldTree<CourseForm>>();
  readonly lists = input.required<CourseLists>();

  protected readonly userForms = computed(() => this.formsFor('User Feedback On Course'));
  protected readonly managerForms = computed(() =>
    this.formsFor('Manager Feedback On User For Course'),
  );

  /**
   * The kind must equal the typeName in the list to the letter, otherwise the field has nothing to
   * offer. The rows are passed on through choicesFrom, and numberOf turns each feedbackID into a
   * number for the choice's id.
   */
  private formsFor(kind: string) {
    return choicesFrom(this.lists().feedback, (rows) =>
      rows
        .filter(({ typeName }) => typeName === kind)
        .map(({ feedbackID, name }) => ({ id: numberOf(feedbackID), text: name })),
    );
  }
}
