/*
 * Takes a tenant and a year from two drop-downs and sends the pair as a new mapping. The parent
 * page passes in both lists, so nothing is loaded here. The form keeps the chosen ids as text, and
 * its submission calls save, which turns them into a record. The injected FormHost then gets the
 * request together with the table of replies.
 */
import { Component, inject, input, signal } from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import type { ReplyTable } from '#core/reply-table';
import type { CalendarPart } from '#protocol/tenant-settings/calendar';
import type { DomainRow } from '#protocol/tenant-settings/paths';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { FormRow } from '#ui/form-row/form-row';
import { DomainYearMappingService } from './calendar.services';
import { choicesOf } from './calendar-parts';

/**
 * A pair that is there already comes back as EXISTS and is shown as an error, unlike a plain
 * success.
 */
const replies: ReplyTable = {
  SUCCESS: { type: 'success', text: 'YEAR_SAVED' },
  EXISTS: { type: 'error', text: 'YEAR_EXISTS' },
};

/** The form that assigns a year to a tenant. */
@Component({
  selector: 'app-domain-year-form',
  template: `
    <app-edit-form title="NEW_YEAR" [form]="form">
      <div class="fields">
        <app-form-row label="DOMAIN" for="domain" [field]="form.Ref_Domain_ID">
          <app-choice-field
            id="domain"
            [formField]="form.Ref_Domain_ID"
            [list]="domainChoices(domains())"
          />
        </app-form-row>
        <app-form-row label="YEAR" for="year" [field]="form.YearCode">
          <app-choice-field id="year" [formField]="form.YearCode" [list]="choicesOf(years())" />
        </app-form-row>
      </div>
    </app-edit-form>
  `,
  imports: [ChoiceField, EditForm, FormField, FormRow],
})
export class DomainYearForm {
  private readonly list = inject(FormHost);
  private readonly service = inject(DomainYearMappingService);

  readonly domains = input.required<readonly DomainRow[]>();
  readonly years = input.required<readonly CalendarPart[]>();

  protected readonly choicesOf = choicesOf;
  /**
   * Both fields start empty, which the required rules report as a missing choice.
   */
  protected readonly form = form(
    signal({ Ref_Domain_ID: '', YearCode: '' }),
    (field) => {
      required(field.Ref_Domain_ID, { message: 'FIELD_MISSING' });
      required(field.YearCode, { message: 'FIELD_MISSING' });
    },
    { submission: { action: () => this.save() } },
  );

  protected domainChoices(domains: readonly DomainRow[]) {
    // The number becomes text because the form holds its value as text, and a choice is found by
    // an equal id.
    return domains.map(({ DomainName, Ref_Domain_ID }) => ({
      id: String(Ref_Domain_ID),
      text: DomainName,
    }));
  }

  private save(): Promise<void> {
    const { Ref_Domain_ID, YearCode } = this.form().value();
    // Only the tenant's id goes back to a number: "12" is sent as 12, while the year's code stays
    // text.
    const record = { Ref_Domain_ID: Number(Ref_Domain_ID), YearCode };
    // This form only adds entries, so the request needs no stored version and is passed on ready
    // made.
    const request = this.service.manageDomainYearMapping(record);
    return this.list.save('manageDomainYearMapping', request, replies);
  }
}
