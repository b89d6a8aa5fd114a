/*
 * Puts two choice fields into a signal form: a single choice whose list fails on its first load,
 * and a multiple one whose list is there from the start. The tests work them as a user would, by
 * clicks, keys and focus, and then read the buttons' text and the form's record. Both hold stored
 * values that their lists lack, which must outlast loading and choosing.
 */
import { Component, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { of, throwError } from 'rxjs';
import { load } from '#core/load';
import { TestClient } from '#testing/test-client';
import { FormRow } from '../form-row/form-row';
import { ChoiceField } from './choice-field';

/**
 * Oslo gets 1, Rome 2 and Osaka 3, all as numbers.
 */
const cities = ['Oslo', 'Rome', 'Osaka'].map((text, i) => ({ id: i + 1, text }));

@Component({
  template: `
    <app-form-row for="city" label="City" [field]="form.city">
      <app-choice-field
        id="city"
        none="(any city)"
        [formField]="form.city"
        [list]="late"
        [mayChange]="mayChange"
      />
    </app-form-row>
    <app-form-row for="stops" label="Stops" [field]="form.stops">
      <app-choice-field id="stops" [formField]="form.stops" [list]="cities" />
    </app-form-row>
  `,
  imports: [ChoiceField, FormField, FormRow],
})
class Host {
  /**
   * Agrees to each change, so the number of calls tells how often the field has asked.
   */
  readonly mayChange = vi.fn(() => Promise.resolve(true));
  /**
   * No city has the id 9 or 7. The stops are stored as text though the list has numbers, so a
   * match depends on comparing both as strings.
   */
  readonly record = signal({ city: 9, stops: ['2', '7'] as (number | string)[] });
  protected readonly form = form(this.record);
  protected readonly cities = cities;
  /**
   * The first load finds 0 here and fails; later ones get the cities.
   */
  private tries = 0;
  protected readonly late = load(
    ['', '', ''],
    () => (this.tries++ ? of(cities) : throwError(() => new Error('503'))),
    [],
  );
}

async function openForm() {
  const client = new TestClient({ user: 'admin' });
  const { mayChange, record } = await client.show(Host);
  return {
    client,
    mayChange,
    record,
    shown: (id: string) => client.element().querySelector(`#${id}`)?.textContent.trim(),
  };
}

it('keeps what is stored while the list is missing, and when it lacks that', async () => {
  const { client, mayChange, record, shown } = await openForm();
  expect(shown('city')).toBe('…');
  await client.click('Try again');
  expect(shown('city')).toBe('9 (no longer offered)');
  // Loading the list must not write to the record, even when the stored id is not in it.
  expect(record().city).toBe(9);

  await client.choose('city', 'Rome');
  expect(shown('city')).toBe('Rome');
  expect(record().city).toBe(2);
  // Enter takes the first city that is found: the same one.
  client.element().querySelector<HTMLElement>('#city')?.click();
  await client.settle();
  await client.fill('#city-choices input', 'Rome');
  const enter = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true });
  client.element().querySelector('#city-choices input')?.dispatchEvent(enter);
  await client.settle();
  // One call for the change from 9 to 2. Taking Rome again yields the value already set, and
  // choose returns before it asks.
  expect(mayChange).toHaveBeenCalledOnce();
  // The entry for no choice has an empty id; as the record holds a number and no city has the id
  // 0, it is stored as 0.
  await client.choose('city', '(any city)');
  expect(record().city).toBe(0);
});

it('takes several choices, and gives stored ones back as they were', async () => {
  const { client, record, shown } = await openForm();
  expect(shown('stops')).toBe('Rome, 7 (no longer offered)');
  await client.choose('stops', 'Oslo');
  // Stored ids come back in the record's own form, as text, while the newly ticked Oslo comes as
  // the list's number.
  expect(record().stops).toEqual(['2', '7', 1]);
});

// Only a focusin elsewhere closes the list. A mere blur sends none, so the list stays open until
// the other field takes the focus.
it('closes its list behind whoever comes back from the browser’s own buttons', async () => {
  const { client } = await openForm();
  await client.click('Try again');
  const [city, stops] = ['#city', '#stops'].map((id) =>
    client.element().querySelector<HTMLElement>(id),
  );
  stops?.click();
  await client.settle();
  expect(stops?.ariaExpanded).toBe('true');
  (document.activeElement as HTMLElement).blur();
  expect(stops?.ariaExpanded).toBe('true');
  city?.focus();
  await client.settle();
  expect(stops?.ariaExpanded).toBe('false');
});

// "Os" finds Oslo and Osaka but not Rome, so Rome's name tells the states apart: gone while
// filtered, back after the first Escape, and gone again once the second has closed the list.
it('empties the search by Escape, and then closes the list', async () => {
  const { client } = await openForm();
  // Looks the list up anew at each call, so that the checks read its present content.
  const list = () => client.element().querySelector<HTMLElement>('#stops-choices');
  const escape = async () => {
    const key = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true });
    list()?.querySelector('input')?.dispatchEvent(key);
    await client.settle();
  };
  client.element().querySelector<HTMLElement>('#stops')?.click();
  await client.settle();
  await client.fill('#stops-choices input', 'Os');
  expect(list()?.textContent).not.toContain('Rome');
  await escape();
  expect(list()?.textContent).toContain('Rome');
  await escape();
  expect(list()?.textContent).not.toContain('Rome');
});
