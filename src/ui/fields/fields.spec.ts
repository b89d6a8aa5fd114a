import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import {
  DecimalOnlyDirective,
  NumberOnlyDirective,
  SpecialCharRestrictDirective,
} from './key-filters';
import { NumbersDirective } from './numbers.directive';
import { ShadowCssDirective } from './shadow-css.directive';

@Component({
  template: `
    <input id="digits" myNumberOnly />
    <input id="words" splCharRestrict />
    <input id="percent" decimalOnly />
    <input id="number" Numbers [allowSign]="sign()" (input)="heard.set(true)" />
  `,
  imports: [
    DecimalOnlyDirective,
    NumberOnlyDirective,
    NumbersDirective,
    SpecialCharRestrictDirective,
  ],
})
class Fields {
  readonly sign = signal(false);
  readonly heard = signal(false);
}

async function fields() {
  const fixture = TestBed.createComponent(Fields);
  await fixture.whenStable();
  const field = (id: string) =>
    (fixture.nativeElement as HTMLElement).querySelector(`#${id}`) as HTMLInputElement;
  return { fixture, field };
}

it.each([
  ['digits', '99', '9', true],
  ['digits', '999', '9', false],
  ['digits', '1', 'ArrowLeft', false],
  ['words', 'a-b_c', ' ', true],
  ['words', 'a', 'ü', true],
  ['words', 'a', '.', false],
  ['words', 'a', "'", false],
  ['words', 'a.', 'b', false],
  ['words', 'a.', 'Backspace', true],
  ['percent', '12', '.', true],
  ['percent', '10', '0', true],
  ['percent', '12.345', '6', false],
  ['percent', '', '-', false],
  ['percent', '12', 'ArrowLeft', true],
  ['number', '1', '.', true],
  ['number', '1.5', '.', false],
  ['number', '', '-', false],
])('the field for %s with "%s" takes %s: %s', async (id, text, key, passes) => {
  const { field } = await fields();
  field(id).value = text;
  const event = new KeyboardEvent('keydown', { key, cancelable: true });
  field(id).dispatchEvent(event);
  expect(event.defaultPrevented).toBe(!passes);
});

it.each([
  ['12.50', false, '12.50'],
  ['-5', false, '0'],
  ['-5', true, '-5'],
  ['.5', false, '0.5'],
  ['7.', false, '7.0'],
  ['7a5', false, '0'],
])(
  'a field for numbers corrects %s (signs: %s) to %s and tells the form',
  async (text, sign, shown) => {
    const { field, fixture } = await fields();
    fixture.componentInstance.sign.set(sign);
    await fixture.whenStable();
    field('number').value = text;
    field('number').dispatchEvent(new Event('change'));
    expect(field('number').value).toBe(shown);
    expect(fixture.componentInstance.heard()).toBe(text !== shown);
  },
);

@Component({
  template:
    '<p appShadowCss [shadowCustomCss]="css()"></p><input appShadowCss [shadowCustomCss]="css()" />',
  imports: [ShadowCssDirective],
})
class Shadowed {
  readonly css = signal('p { color: red }');
}

it('adds each style to the shadow root, and bears elements that can have none', async () => {
  const fixture = TestBed.createComponent(Shadowed);
  await fixture.whenStable();
  fixture.componentInstance.css.set('p { color: blue }');
  await fixture.whenStable();
  const [styled] = (fixture.nativeElement as HTMLElement).children;
  const styles = [...(styled?.shadowRoot?.children ?? [])].map(({ textContent }) => textContent);
  expect(styles).toEqual(['p { color: red }', 'p { color: blue }']);
});
