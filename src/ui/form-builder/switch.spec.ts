/*
 * Shows the filter form in a small host page with a single switch field and reads the form's
 * emitted value before and after a click.
 */
import { Component, signal } from '@angular/core';
import type { FormValue } from '#data/reports/filter-answers';
import type { ReportField } from '#data/reports/report-fields';
import { TestClient } from '#testing/test-client';
import { FormBuilderComponent } from './form-builder.component';

const entry = (text: string) => ({ id: text, text });

@Component({
  template: '<app-formbuilder [fields]="fields" (onSubmit)="value.set($event)" />',
  imports: [FormBuilderComponent],
})
class Page {
  readonly value = signal<FormValue>({});
  readonly fields: readonly ReportField[] = [
    {
      type: 'switch-control',
      name: 'Mandatory',
      label: 'Mandatory',
      value: 'Yes',
      data: [entry('Yes'), entry('No')],
    },
  ];
}

it('switches between the two entries, beginning with the first', async () => {
  const client = new TestClient({ user: 'admin' });
  const host = await client.show(Page);
  // The form emits its value from an effect at the start too, so the first entry arrives without
  // any click.
  expect(host.value()).toEqual({ Mandatory: 'Yes' });
  client.element().querySelector<HTMLElement>('[role=switch]')?.click();
  // The click changes the answers, but the host hears of it only once the form's effect has run.
  await client.settle();
  expect(host.value()).toEqual({ Mandatory: 'No' });
});
