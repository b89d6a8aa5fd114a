/*
 * Shows one group of the batch's rich texts, chosen by the input, each bound to its field in the
 * shared form. The batch's template decides which texts of the group appear, and without any the
 * whole section is left out. When closed, the section lists the labels of the texts that are
 * filled in.
 */
import { Component, computed, inject, input } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { injectSay } from '#core/say';
import { batchTexts } from '#data/classroom/batch-texts';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { RichText } from '#ui/rich-text/rich-text';
import { BatchPage, inShort } from './batch-page';

/** The section for texts that participants read: about the batch, or about the way there. */
@Component({
  selector: 'app-batch-texts',
  template: `
    @if (shown().length) {
      <app-form-section
        [title]="of() === 'about' ? 'BATCH_TEXTS' : 'BATCH_JOURNEY'"
        [holds]="holds()"
      >
        @for (one of shown(); track one.field) {
          <app-form-row class="whole" [for]="one.field" [label]="one.label">
            <app-rich-text [id]="one.field" [formField]="batch.form[one.field]" />
          </app-form-row>
        }
      </app-form-section>
    }
  `,
  imports: [FormField, FormRow, FormSection, RichText],
})
export class BatchTexts {
  protected readonly batch = inject(BatchPage);
  private readonly say = injectSay();

  /**
   * Being required, it can't be read before the parent has set it, so it is read in computed
   * signals and the template, not in the constructor.
   */
  readonly of = input.required<keyof typeof batchTexts>();

  /**
   * The block's name serves as both section and field in the check.
   */
  protected readonly shown = computed(() =>
    [...batchTexts[this.of()]].filter(({ block }) =>
      this.batch.checkElementIsAvailabe(block, block),
    ),
  );
  /**
   * Shows labels instead of contents, since rich texts are too long for one line. Empty texts are
   * skipped.
   */
  protected readonly holds = computed(() =>
    inShort(
      ...this.shown()
        .filter(({ field }) => this.batch.form[field]().value())
        .map(({ label }) => this.say(label)),
    ),
  );
}
