import { Component, computed, inject, input } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { injectSay } from '#core/say';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { RichText } from '#ui/rich-text/rich-text';
import { BatchPage, inShort } from './batch-page';

/** The texts of a batch, by the section of the template that shows each. */
const texts = {
  about: [
    { field: 'objective', block: 'Objectives', label: 'BATCH_OBJECTIVES' },
    { field: 'agenda', block: 'Agenda', label: 'AGENDA' },
    { field: 'pre_requisistes', block: 'Prerequisites', label: 'BATCH_PREREQUISITES' },
    { field: 'trainingEquipment', block: 'Training Equipment', label: 'BATCH_EQUIPMENT' },
    { field: 'other', block: 'Other', label: 'BATCH_OTHER' },
  ],
  journey: [
    { field: 'travel', block: 'Travle By', label: 'BATCH_TRAVEL' },
    { field: 'hotel', block: 'Near By Hotel', label: 'BATCH_HOTEL' },
    { field: 'siteToVisit', block: 'Site to Visit', label: 'BATCH_SITES' },
    { field: 'shoppingFacilities', block: 'Shopping Facilities', label: 'BATCH_SHOPS' },
  ],
} as const;

/** What participants read about the batch, or about the way there. */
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

  readonly of = input.required<keyof typeof texts>();

  protected readonly shown = computed(() =>
    [...texts[this.of()]].filter(({ block }) => this.batch.checkElementIsAvailabe(block, block)),
  );
  protected readonly holds = computed(() =>
    inShort(
      ...this.shown()
        .filter(({ field }) => this.batch.form[field]().value())
        .map(({ label }) => this.say(label)),
    ),
  );
}
