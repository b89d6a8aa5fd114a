/*
 * Tests the field directives through small host components, since their results show only in a
 * real input. Key filters are judged by whether a keydown gets cancelled, number fields by model
 * value, shown text and message after leaving. The later hosts check when a fault outside a form
 * row becomes visible, and how styles gather in a shadow root.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { TestClient } from '#testing/test-client';
import { EditedCell } from '../admin-grid/edited-cell';
import { FormRow } from '../form-row/form-row';
import { OptionRows } from '../option-rows/option-rows';
import {
  DecimalOnlyDirective,
  NumberOnlyDirective,
  SpecialCharRestrictDirective,
} from './key-filters';
import { NumbersDirective } from './numbers.directive';
import { ShadowCssDirective } from './shadow-css.directive';
import type { NumberKind } from './typed-number';

@Component({
  template: `
    <input id="digits" myNumberOnly />
    <input id="words" splCharRestrict />
    <input id="percent" decimalOnly />
  `,
  imports: [DecimalOnlyDirective, NumberOnlyDirective, SpecialCharRestrictDirective],
})
class Fields {}

async function fields() {
  const fixture = TestBed.createComponent(Fields);
  await fixture.whenStable();
  const field = (id: string) =>
    (fixture.nativeElement as HTMLElement).querySelector(`#${id}`) as HTMLInputElement;
  return { field };
}

// The filters judge the text that would result, not the key alone: "99" plus 9 gives three digits
// and passes, "999" plus 9 gives four and doesn't. Likewise b is refused after "a." because the
// point already breaks the rule, while Backspace stays free to remove it.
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
])('the field for %s with "%s" takes %s: %s', async (id, text, key, passes) => {
  const { field } = await fields();
  field(id).value = text;
  // Without cancelable, preventDefault would do nothing and defaultPrevented would stay false for
  // refused keys too.
  const event = new KeyboardEvent('keydown', { key, cancelable: true });
  field(id).dispatchEvent(event);
  expect(event.defaultPrevented).toBe(!passes);
});

@Component({
  template: `
    <app-form-row for="number" label="Price" [field]="form.price">
      <input
        Numbers
        id="number"
        [allowDecimals]="decimals()"
        [allowSign]="sign()"
        [decimalSeparator]="separator()"
        [formField]="form.price"
      />
    </app-form-row>
  `,
  imports: [FormField, FormRow, NumbersDirective],
})
class Price {
  readonly decimals = signal(true);
  readonly separator = signal('.');
  readonly sign = signal(false);
  /**
   * Starts with 7, so a row that expects an empty value proves that refused input clears the model
   * instead of leaving the old price.
   */
  readonly form = form(signal({ price: '7' }));
}

const whole = { decimals: false };
const signed = { sign: true };
const withComma = { separator: ',' };
/** In a browser that writes thousands with a point. */
const german = { language: 'de' };
const grouped = 'Leave out the thousands separator.';
// Columns are the typed text, the options, the model's value, the text shown after leaving and the
// message. The model always writes decimals with a point, so "12,5" with a comma as separator is
// stored as 12.5 but still shown as 12,5. Refused text stays in the field for correction while the
// model becomes empty. In the German rows "1.250" is refused as grouped, yet "16.76" and "0.125"
// pass as decimals.
it.each([
  ['12,50', {}, '12.50', '12.50', ''],
  ['12,5', withComma, '12.5', '12,5', ''],
  ['1,250', withComma, '1.250', '1,250', ''],
  ['1,250', german, '1.250', '1,250', ''],
  ['16,76', german, '16.76', '16.76', ''],
  ['0.125', german, '0.125', '0.125', ''],
  ['1.250', german, '', '1.250', grouped],
  ['1.250,5', german, '', '1.250,5', grouped],
  [' .5 ', {}, '0.5', '0.5', ''],
  ['7.', {}, '7', '7', ''],
  ['', {}, '', '', ''],
  ['-3', signed, '-3', '-3', ''],
  ['-3', {}, '', '-3', 'Enter numbers only.'],
  ['1.2.3', {}, '', '1.2.3', 'Enter numbers only.'],
  ['7 days', {}, '', '7 days', 'Enter numbers only.'],
  ['-', signed, '', '-', 'Enter numbers only.'],
  ['1,250', {}, '', '1,250', grouped],
  ['0,5', whole, '', '0,5', 'Enter a whole number.'],
])('a field for numbers takes "%s" (%j) as "%s"', async (text, kind, value, shown, fault) => {
  const options = kind as Partial<NumberKind> & Partial<typeof german>;
  const { decimals = true, language = 'en', separator = '.', sign = false } = options;
  // Must be worked out before the spy is set, which then gives this text for any number. German
  // yields 10.000 and English 10,000, so the page sees the browser's grouping mark whatever
  // machine runs the test.
  const thousands = (1e4).toLocaleString(language);
  const write = vi.spyOn(Number.prototype, 'toLocaleString').mockReturnValue(thousands);
  const client = new TestClient({ user: 'admin' });
  const page = await client.show(Price);
  page.decimals.set(decimals);
  page.separator.set(separator);
  page.sign.set(sign);
  await client.settle();
  await client.type('Price', text);
  const field = client.element().querySelector('input') as HTMLInputElement;
  field.dispatchEvent(new FocusEvent('blur'));
  await client.settle();
  // Restored ahead of the expectations, so that a failing one can't leave the mocked method to the
  // next row.
  write.mockRestore();
  expect([page.form.price().value(), field.value]).toEqual([value, shown]);
  // A missing live region would give undefined, not an empty text, so rows without a fault also
  // prove that the region exists.
  expect(client.element().querySelector('[aria-live]')?.textContent.trim()).toBe(fault);
  expect(page.form().valid()).toBe(!fault);
});

/**
 * Three places without a form row: a bare input that shows the directive's own fault, a list of
 * option rows and a grid cell. The last two are handed their fault by the host.
 */
@Component({
  template: `
    <div id="alone"><input Numbers #alone="numbers" /> {{ alone.fault() | translate }}</div>
    <app-option-rows
      id="rows"
      label="Option"
      [blank]="{}"
      [faults]="[fault(rows()[0]?.text)]"
      [(value)]="rows"
    />
    <div id="cell">
      <app-edited-cell
        label="Count"
        [fault]="fault(cell())"
        [value]="cell()"
        (entered)="cell.set('' + $event)"
      />
    </div>
  `,
  imports: [EditedCell, NumbersDirective, OptionRows, TranslatePipe],
})
class Lone {
  protected readonly cell = signal('');
  protected readonly rows = signal([{ key: 1, text: '' }]);
  /**
   * Any text counts as a fault here, since only the moment of showing it is tested; an empty field
   * has none.
   */
  protected fault(text = ''): string {
    return text ? 'NO_NUMBER' : '';
  }
}

it.each(['alone', 'rows', 'cell'])(
  'complains outside form rows once one leaves: %s',
  async (id) => {
    const client = new TestClient({ user: 'admin' });
    await client.show(Lone);
    const field = client.element().querySelector(`#${id} input`) as HTMLInputElement;
    field.value = 'x';
    field.dispatchEvent(new InputEvent('input', { bubbles: true }));
    await client.settle();
    // The fault already exists after typing x, but must stay hidden while the user is still in the
    // field.
    expect(client.text()).not.toContain('Enter numbers only.');
    // Unlike blur, focusout bubbles, so it also reaches listeners on elements around the input.
    field.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
    await client.settle();
    expect(client.element().querySelector(`#${id}`)?.textContent).toContain('Enter numbers only.');
  },
);

/**
 * The paragraph can carry a shadow root; an input can't, and attaching one throws in the browser.
 * Both stand in one template, so an error from the input would fail the test.
 */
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
  // Set only after the page has settled once; otherwise the first style would be replaced before
  // it was ever applied, and just the blue one would arrive.
  fixture.componentInstance.css.set('p { color: blue }');
  await fixture.whenStable();
  const [styled] = (fixture.nativeElement as HTMLElement).children;
  const styles = [...(styled?.shadowRoot?.children ?? [])].map(({ textContent }) => textContent);
  expect(styles).toEqual(['p { color: red }', 'p { color: blue }']);
});
