/*
 * Binds the participants' section to the form that the surrounding batch page owns, so changes
 * here go straight into the shared draft. The short text for the section's head follows the two
 * ticks for enrolment and nomination.
 */
import { Component, computed, inject } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import { FormSection } from '#ui/form-row/form-section';
import { BatchPage, inShort } from './batch-page';
import { MomentRow } from './moment-row';

/** The section for participants: who can enrol, and until when. */
@Component({
  selector: 'app-batch-access',
  templateUrl: './batch-access.html',
  imports: [FormField, FormSection, MomentRow, TranslatePipe],
})
export class BatchAccess {
  protected readonly batch = inject(BatchPage);
  private readonly say = injectSay();

  protected readonly form = this.batch.form;
  /**
   * An option that is off passes `false` in place of its text.
   */
  protected readonly holds = computed(() =>
    inShort(
      this.form.selfNomination().value() && this.say('BATCH_SELF_ENROL'),
      this.form.sendNomination().value() && this.say('BATCH_NOMINATION'),
    ),
  );
}
