import {
  booleanAttribute,
  computed,
  Directive,
  ElementRef,
  inject,
  input,
  model,
  output,
} from '@angular/core';
import { type FormValueControl, transformedValue } from '@angular/forms/signals';
import { calmFault } from '../form-row/while-typing';
import { typedNumber } from './typed-number';

/**
 * A field for numbers: whole or decimal, with or without a sign. Everything can be typed; what is no
 * number stays to be mended, and is none meanwhile: the form says so and waits.
 */
@Directive({
  selector: 'input[Numbers]',
  exportAs: 'numbers',
  host: {
    '[attr.inputmode]': 'inputMode()',
    '[value]': 'typed()',
    '(input)': 'typed.set(field.value)',
    '(blur)': 'onLeave()',
  },
})
export class NumbersDirective implements FormValueControl<string> {
  protected readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  readonly allowDecimals = input(true, { transform: booleanAttribute });
  readonly allowSign = input(false, { transform: booleanAttribute });
  /** How decimals are shown; typed ones may have a point or a comma. */
  readonly decimalSeparator = input('.');
  readonly value = model('');
  readonly touch = output();

  /** The number pads of phones have no minus. */
  protected readonly inputMode = computed(() => {
    if (this.allowSign()) return 'text';
    return this.allowDecimals() ? 'decimal' : 'numeric';
  });
  protected readonly typed = transformedValue(this.value, {
    parse: (text: string) => {
      const number = this.read(text);
      return 'value' in number
        ? number
        : { value: '', error: { kind: 'number', message: number.fault } };
    },
    format: (number) => this.shown(number),
  });

  /** Whether what was typed is a number, or nothing. */
  readonly isReadable = computed(() => !this.typed.parseErrors().length);
  /** What a field outside a form row says about it. */
  readonly fault = calmFault(() => this.typed.parseErrors()[0]?.message ?? '');

  /** Called when the focus leaves the field: shows a readable number as it is stored. */
  protected onLeave(): void {
    const number = this.read(this.typed());
    const shown = 'value' in number ? this.shown(number.value) : this.typed();
    if ('value' in this.read(shown)) this.typed.set(shown); // "1,250" stays where "1.250" is unclear
    this.touch.emit();
  }

  private read(text: string) {
    const [decimals, sign] = [this.allowDecimals(), this.allowSign()];
    return typedNumber(text, { decimals, sign, separator: this.decimalSeparator() });
  }

  private shown(number: string): string {
    return number.replace('.', this.decimalSeparator());
  }
}
