import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { form, FormField } from '@angular/forms/signals';
import { CalcNumbersOnlyDirective, measureOf } from './calc-numbers-only.directive';

@Component({
  template: `<input
    NumbersOnly
    [formField]="form.width"
    [allowDecimals]="decimals()"
    [allowSign]="sign()"
  />`,
  imports: [CalcNumbersOnlyDirective, FormField],
})
class Host {
  readonly decimals = signal(true);
  readonly sign = signal(false);
  readonly form = form(signal({ width: '' }));
}

async function openField(decimals = true, sign = false) {
  const fixture = TestBed.createComponent(Host);
  const host = fixture.componentInstance;
  host.decimals.set(decimals);
  host.sign.set(sign);
  await fixture.whenStable();
  const field = (fixture.nativeElement as HTMLElement).querySelector('input') as HTMLInputElement;
  /** Whether the field takes it. */
  const takes = (event: Event) => field.dispatchEvent(event);
  return { field, host, takes };
}

it.each([
  ['12.5', true, false, '12.5'],
  ['12,5', true, false, '12,5'],
  ['.5', true, false, '0.5'],
  ['5.', true, false, '5.0'],
  ['1.2.3', true, false, ''],
  ['1x5', true, false, ''],
  ['-3', true, false, ''],
  ['-3', true, true, '-3'],
  ['-', false, true, ''],
  ['7.5', false, false, ''],
])(
  'makes of "%s" (decimals %s, sign %s) "%s", also for its form',
  async (text, decimals, sign, shown) => {
    const { field, host } = await openField(decimals, sign);
    field.value = text;
    field.dispatchEvent(new Event('input'));
    field.dispatchEvent(new Event('change'));
    expect([field.value, host.form.width().value()]).toEqual([shown, shown]);
  },
);

it('takes no letters, whether a key or only a text comes', async () => {
  const { field, takes } = await openField();
  field.value = '1.2';
  const key = (name: string) =>
    takes(new KeyboardEvent('keydown', { key: name, cancelable: true }));
  expect(['3', 'Backspace', 'x', '.', 'Delete', 'Enter', 'Unidentified'].map(key)).toEqual([
    ...[true, true, false, false, false, false, true],
  ]);
  const unnamed = (keyCode: number) => ({ keyCode, cancelable: true });
  const code = (keyCode: number) => takes(new KeyboardEvent('keydown', unnamed(keyCode)));
  expect([51, 8, 88, 190, 229].map(code)).toEqual([true, true, false, false, true]);
  const insert = (data: string) =>
    takes(new InputEvent('beforeinput', { data, inputType: 'insertText', cancelable: true }));
  expect(['3', 'x', '.', '0.4', 'x4'].map(insert)).toEqual([true, false, false, true, false]);
});

it.each([
  ['351', '351'],
  ['x', ''],
])('replaces all by a pasted "%s", and tells of "%s"', async (text, shown) => {
  const { field, host, takes } = await openField();
  field.value = '12';
  const heard: string[] = [];
  field.addEventListener('change', () => heard.push(field.value));
  const clipboardData = { getData: () => text };
  expect(takes(Object.assign(new Event('paste', { cancelable: true }), { clipboardData }))).toBe(
    false,
  );
  expect([heard, host.form.width().value()]).toEqual([[shown], shown]);
});

it.each([
  ['12,5', 12.5],
  ['12.5', 12.5],
  ['', undefined],
  ['x', undefined],
])('reads "%s" as %s', (text, number) => {
  expect(measureOf(text)).toBe(number);
});
