/*
 * Tests the fields for a day and for a range inside a real form, from typed text to stored value
 * and shown message. `Page` offers one field for each case: a required day with a lower limit, a
 * closed range, a range with an open end and a range of numbers. The tests drive them by DOM
 * events through `openPage`, so parsing, writing out and the row's messages run together.
 */
import { Component, signal } from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { TestClient } from '#testing/test-client';
import { FormRow } from '../form-row/form-row';
import { DayField } from './day-field';
import { type Ends, RangeField } from './range-field';

const none: Ends = { from: '', to: '' };

@Component({
  template: `
    <app-form-row for="due" label="Due" [field]="form.due">
      <app-day-field id="due" earliest="2026-03-01" [formField]="form.due" />
    </app-form-row>
    <app-form-row for="joined" label="Joined" [field]="form.joined">
      <app-range-field id="joined" [formField]="form.joined" />
    </app-form-row>
    <app-form-row for="seen" label="Seen" [field]="form.seen">
      <app-range-field id="seen" openEnd [formField]="form.seen" />
    </app-form-row>
    <app-form-row for="score" label="Score" [field]="form.score">
      <app-range-field id="score" of="numbers" [formField]="form.score" />
    </app-form-row>
  `,
  imports: [DayField, FormField, FormRow, RangeField],
})
class Page {
  readonly form = form(signal({ due: '', joined: none, seen: none, score: none }), (field) =>
    required(field.due, { message: 'Choose a day.' }),
  );
}

/**
 * Gives the helpers that the tests share: `type` fills the fields of a row and leaves it, `said`
 * reads the row's message.
 */
async function openPage() {
  const client = new TestClient({ user: 'admin' });
  const { form } = await client.show(Page);
  const type = (id: string, ...texts: string[]) => {
    const row = client.element().querySelector(`#${id}`)?.closest('app-form-row');
    // The unseen calendar inputs are left out, so that index 0 is the start of a range and 1 its
    // end.
    const fields = row?.querySelectorAll<HTMLInputElement>('input:not([type=date])') ?? [];
    for (const [i, text] of texts.entries()) {
      const field = fields[i] as HTMLInputElement;
      field.value = text;
      // `input` brings the text into the component, and `change` completes a year of two digits,
      // so both are needed.
      for (const event of ['input', 'change']) field.dispatchEvent(new Event(event));
    }
    // It must bubble, since the components listen on their host elements and not on the inputs.
    // Called without texts, `type` does only this: it leaves the field.
    fields[0]?.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
    return client.settle();
  };
  const said = (id: string) =>
    client.element().querySelector(`#${id}`)?.closest('app-form-row')?.querySelector('[aria-live]')
      ?.textContent;
  return { client, form, said, type };
}

it('keeps a day as text, and says what is wrong with a typed one', async () => {
  const { client, form, said, type } = await openPage();
  // One text for each source of a fault: the form's `required`, a day that doesn't exist, and a
  // day before `earliest`. The last one is fine and clears the message.
  for (const [text, fault] of [
    ['', 'Choose a day.'],
    ['31/2/2026', 'There is no such day.'],
    ['28/2/2026', 'This day can’t be chosen here.'],
    ['9/3/2026', ''],
  ] as const) {
    await type('due', text);
    expect(said('due')).toBe(fault);
  }
  expect(form.due().value()).toBe('2026-03-09');
  expect(client.element().querySelector<HTMLInputElement>('#due')?.value).toBe('09/03/2026');
});

it('reads a year of two digits once the field is left, and shows what it has read', async () => {
  const { client, form, type } = await openPage();
  const shown = () => client.element().querySelector<HTMLInputElement>('#due')?.value;
  await type('due', '5/1/27');
  expect([form.due().value(), shown()]).toEqual(['2027-01-05', '05/01/2027']);
  await type('joined', '5/1/26', '6/1/26');
  expect(form.joined().value()).toEqual({ from: '2026-01-05', to: '2026-01-06' });
});

it('says nothing about a day while it is typed anew', async () => {
  const { client, said, type } = await openPage();
  const field = client.element().querySelector('#due') as HTMLInputElement;
  // Sends `input` alone, without `change` or `focusout`, so the field still counts as being typed
  // in.
  const write = async (text: string) => {
    field.value = text;
    field.dispatchEvent(new InputEvent('input', { bubbles: true }));
    await client.settle();
    return said('due');
  };
  await type('due', '9/3/2026');
  // "1" isn't a day yet, but no fault is told until the field is left.
  expect(await write('1')).toBe('');
  await type('due');
  expect(said('due')).toBe('There is no such day.');
  // A fault already on show stays while the text is unreadable. Once a day could be read it goes,
  // and further typing is calm again.
  expect(await write('10/')).toBe('There is no such day.');
  expect(await write('10/3/2026')).toBe('');
  expect(await write('10/3/')).toBe('');
});

it('lets a stored day stay, though it could not be chosen any more', async () => {
  const { client, form, said, type } = await openPage();
  // Set from the form's side, so the text is only formatted and not parsed against the limit of
  // 2026-03-01. On leaving, the written-out day equals the text, so nothing is set and the limit
  // still isn't applied.
  form.due().value.set('2025-12-24');
  await client.settle();
  await type('due');
  expect(said('due')).toBe('');
  expect(form.due().valid()).toBe(true);
});

// The pairs of numbers tell numeric order from text order: as texts, "9" would come after "10.5".
// In the last row, "ten" is unreadable and the other end is blank, and the unreadable one is told.
it.each([
  ['joined', '9/3/2026', '9/3/2026', '', { from: '2026-03-09', to: '2026-03-09' }],
  ['joined', '9/3/2026', '', 'Fill in both ends, or neither.', none],
  ['joined', '9/3/2026', '8/3/2026', 'The end is before the start.', none],
  ['seen', '', '8/3/2026', '', { from: '', to: '2026-03-08' }],
  ['score', '9', '10,5', '', { from: '9', to: '10.5' }],
  ['score', '10', '9', 'To cannot be less than From if you are defining Range', none],
  ['score', 'ten', '', 'Enter numbers only.', none],
] as const)('takes the range "%s" from "%s" to "%s": "%s"', async (id, from, to, fault, value) => {
  const { form, said, type } = await openPage();
  await type(id, from, to);
  expect(said(id)).toBe(fault);
  expect(form[id]().value()).toEqual(value);
});
