/*
 * Binds feedback and certificate fields to the form and the lists of the surrounding batch page,
 * and keeps no values of its own. Which fields appear depends on the page's settings, asked
 * through `shows`. The short text for the section is worked out from the ids in the form and the
 * loaded lists, so it changes with either.
 */
import { Component, computed, inject } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { ManagerFeedbackRows } from '#ui/manager-feedback/manager-feedback';
import { BatchPage, inShort } from './batch-page';

/** The section for the time after the batch: feedback and certificate. */
@Component({
  selector: 'app-batch-after',
  templateUrl: './batch-after.html',
  imports: [ChoiceField, FormField, FormRow, FormSection, ManagerFeedbackRows, TranslatePipe],
})
export class BatchAfter {
  protected readonly batch = inject(BatchPage);
  private readonly say = injectSay();

  protected readonly form = this.batch.form;
  protected readonly lists = this.batch.lists;
  protected readonly openings = [
    { id: 'Partial', text: this.say('FEEDBACK_AFTER_ONE') },
    { id: 'Full', text: this.say('FEEDBACK_AFTER_ALL') },
  ];
  /**
   * One available field is enough. The names are keys for the lookup and have to keep their exact
   * spelling, "Manddatory" included.
   */
  protected readonly hasFeedback = computed(() =>
    ['Trainer Feedback Form', 'Trainee/User Feedback Form', 'Is Manager Feedback Manddatory'].some(
      (field) => this.shows('Feedback Form', field),
    ),
  );
  protected readonly holds = computed(() => {
    const { certificate_ID, isCertAvailable, trainerFeedbackFormID, userFeedbackFormID } =
      this.form().value();
    const { certificateListData, feedbackListDataTrainer, feedbackListDataUser } = this.lists;
    // Ids are compared strictly, without converting types. Until a list holds the chosen id,
    // `find` gives undefined and there is no text for it. A certificate counts only while its tick
    // is on, even if an id is still in the form.
    return inShort(
      feedbackListDataUser.value().find(({ id }) => id === userFeedbackFormID)?.text,
      feedbackListDataTrainer.value().find(({ id }) => id === trainerFeedbackFormID)?.text,
      isCertAvailable && certificateListData.value().find(({ id }) => id === certificate_ID)?.text,
    );
  });

  protected shows(block: string, field: string): boolean {
    return this.batch.checkElementIsAvailabe(block, field);
  }
}
