/*
 * Binds the organisers and the report recipients to the form of the surrounding batch page. Rows
 * are added and removed by setting a new array in that form, so the short text follows at once. It
 * names the organisers first, then the main recipients; copy recipients aren't in it.
 */
import { Component, computed, inject } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { noOrganiser } from '#protocol/classroom/batches';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { TagField } from '#ui/tag-field/tag-field';
import { mailShape } from './batch-faults';
import { BatchPage, inShort } from './batch-page';

/** The section for the people in charge of the batch, and those who get its reports. */
@Component({
  selector: 'app-batch-contacts',
  templateUrl: './batch-contacts.html',
  imports: [FormField, FormRow, FormSection, NzIconModule, TagField, TranslatePipe],
})
export class BatchContacts {
  protected readonly batch = inject(BatchPage);

  protected readonly form = this.batch.form;
  protected readonly mailShape = mailShape;
  protected readonly holds = computed(() => {
    const { organisers, toEmailAdd } = this.form().value();
    return inShort(...organisers.map(({ orgName }) => orgName), ...toEmailAdd);
  });

  protected addRow(): void {
    // Each row gets its own copy, so that rows never share the `noOrganiser` object.
    this.form.organisers().value.update((rows) => [...rows, { ...noOrganiser }]);
  }

  protected removeRow(at: number): void {
    // `at` counts from 0; `toSpliced` leaves the old array as it was.
    this.form.organisers().value.update((rows) => rows.toSpliced(at, 1));
  }
}
