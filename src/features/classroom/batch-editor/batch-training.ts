/*
 * Provides the section for the training's basic data with its choices, and sums it up in one line
 * when closed. The values live in the form that BatchPage shares, and the drop-downs use the lists
 * that it holds. The form stores ids, so the names for the summary are looked up in those lists.
 */
import { Component, computed, inject } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { BatchPage, inShort } from './batch-page';
import { PlusButton } from './plus-button';

/** The section for the training's name, category and the like. */
@Component({
  selector: 'app-batch-training',
  templateUrl: './batch-training.html',
  imports: [
    ChoiceField,
    FormField,
    FormRow,
    FormSection,
    NumbersDirective,
    PlusButton,
    TranslatePipe,
  ],
})
export class BatchTraining {
  protected readonly batch = inject(BatchPage);
  private readonly say = injectSay();

  protected readonly form = this.batch.form;
  protected readonly lists = this.batch.lists;
  /**
   * The ids are the values for the form, while the texts are looked up once, when the section is
   * created.
   */
  protected readonly types = [
    { id: 'Internal', text: this.say('VENUE_INTERNAL') },
    { id: 'External', text: this.say('VENUE_EXTERNAL') },
  ];
  protected readonly holds = computed(() => {
    const { categoryID, language_ID, training_ID } = this.form().value();
    // Gives undefined for an unset id, or while the list lacks it, and inShort then leaves that
    // part out. The name appears once the list has it, since holds reads the list's signal.
    const nameIn = (list: readonly Choice[], id: number | null) =>
      list.find((one) => one.id === id)?.text;
    return inShort(
      nameIn(this.lists.linkTrainingList.value(), training_ID),
      nameIn(this.lists.categoryListData.value(), categoryID),
      nameIn(this.lists.languageListData.value(), language_ID),
    );
  });

  /**
   * Asks about one field within the block 'Training Details', so the name must match the one that
   * the batch's template uses.
   */
  protected shows(field: string): boolean {
    return this.batch.checkElementIsAvailabe('Training Details', field);
  }
}
