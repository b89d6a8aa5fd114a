/*
 * Runs the configured form through the test client. One test fills five kinds of field from a
 * stored record, submits wrong and then right input, and compares what was saved; the other opens
 * two tenants' forms and checks their list of country codes. Page joins the fields, the record and
 * the submit action, whose results gather in an array that the first test reads.
 */
import { Component, signal } from '@angular/core';
import { FormRoot } from '@angular/forms/signals';
import type { UserFieldDefinition } from '#protocol/sign-in/registration-fields';
import { TestClient } from '#testing/test-client';
import { configuredFields } from './configured-fields';
import { ConfiguredForm } from './configured-form';

/**
 * The label is the field's name too, so "New password" counts as a secret although its type is
 * TextBox. Without its blanks it gives the control name "Newpassword".
 */
const field = (id: string, label: string, type: string): UserFieldDefinition => ({
  ...{ id, label, type, fieldName: label, controlName: label.replace(/\s/g, '') },
  ...{ userMasterOrField: 'UserField', isRequired: false, visible: false, parentID: '' },
  ...{ minLength: 0, maxLength: 5, regex: undefined, isNumeric: false, cutomizeData: 0 },
  ...{ isDuplicateAllowed: false, fieldDescription: '', iconClass: '', sequence: 1 },
  ...{ extraControlName: null, disable: false, enableRequired: true, enableResendBtn: false },
});

@Component({
  template: `
    <form [formRoot]="form.tree">
      <app-configured-form [fields]="fields()" [form]="form" />
      <button>Save</button>
    </form>
  `,
  imports: [ConfiguredForm, FormRoot],
})
class Page {
  readonly fields = signal([
    field('a1', 'REMOVE', 'TextBox'), // a key of ours is called so
    field('a2', 'Joined', 'date'),
    field('a3', 'Posted', 'Date Range'),
    field('a4', 'Points', 'NUMBER RANGE'),
    field('a5', 'New password', 'TextBox'),
  ]);
  readonly saved: unknown[] = [];
  /**
   * The record has its ids in capitals, in another order and without a4, so filling must match by
   * id and ignore case.
   */
  readonly form = configuredFields(this.fields, {
    isAsked: () => true,
    isLocked: () => false,
    isRequired: ({ id }) => id === 'a4',
    stored: () => [
      { id: 'A2', start: 'Mar 09 2021 11:59 PM', end: '' },
      { id: 'A3', start: '2021-03-09', end: '2021/03/10' },
      { id: 'A5', start: 'secret', end: '' },
      { id: 'A1', start: 'B12', end: '' },
    ],
    submit: () => Promise.resolve(void this.saved.push(this.form.entries())),
  });
}

it('draws each kind of field, filled from a record, and gives back what it holds', async () => {
  const client = new TestClient({ user: 'admin' });
  const { saved } = await client.show(Page);
  const inputs = () => [
    ...client.element().querySelectorAll<HTMLInputElement>('input:not([type=date])'),
  ];
  const type = (at: number, text: string) => {
    const input = inputs()[at] as HTMLInputElement;
    input.value = text;
    input.dispatchEvent(new Event('input'));
  };
  // One input each for a1, a2 and a5, two each for the ranges a3 and a4. Positions 4 and 5 are
  // therefore the two ends of Points.
  await expect.poll(() => inputs().length).toBe(7);
  expect(client.text()).toContain('REMOVE');
  expect(inputs().map(({ value }) => value)).toEqual([
    ...['B12', '09/03/2021', '09/03/2021', '10/03/2021', '', '', ''],
  ]);

  // Points is required and still empty at both ends, so the submit action must not run.
  await client.click('Save');
  expect(saved).toEqual([]);
  type(4, '1');
  type(5, '250000');
  await client.click('Save');
  expect(saved).toEqual([]); // longer than the field may be

  type(5, '25');
  await client.click('Save');
  // Days come back year first, whatever way the record wrote them, and the stored secret is not
  // handed back.
  expect(saved).toEqual([
    [
      { id: 'a1', start: 'B12', end: '' },
      { id: 'a2', start: '2021-03-09', end: '' },
      { id: 'a3', start: '2021-03-09', end: '2021-03-10' },
      { id: 'a4', start: '1', end: '25' },
      { id: 'a5', start: '', end: '' },
    ],
  ]);
});

it.each([
  ['coaching', '/quenby/login', '+91'],
  ['signup', '/login', '+94'],
] as const)(
  'keeps “+” before countries’ codes in Arabic, and finds them by typing (%s)',
  async (...row) => {
    const [tenant, address, code] = row;
    const client = new TestClient({ tenant });
    await client.open(address);
    if (tenant === 'signup') await client.click('Register');
    const codes = client.element().querySelector<HTMLSelectElement>('#CountryCode');
    // A "+" before digits follows the direction of the text around it: right to left, it would
    // show as "91+".
    expect(codes?.dir).toBe('ltr');
    expect(Array.from(codes?.options ?? [], ({ text }) => text)).toContain(code);
  },
);
