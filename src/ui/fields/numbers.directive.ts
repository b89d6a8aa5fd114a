import { booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';

/** A field for numbers: whole or decimal, with or without a sign. */
@Directive({
  selector: '[Numbers], [NumbersOnly]',
  host: {
    '(keydown)': 'onKeyDown($event)',
    '(paste)': 'onPaste($event)',
    '(change)': 'onChange()',
  },
})
export class NumbersDirective {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  readonly allowDecimals = input(true, { transform: booleanAttribute });
  readonly allowSign = input(false, { transform: booleanAttribute });
  readonly decimalSeparator = input('.');

  onKeyDown(event: KeyboardEvent): void {
    const { key } = event;
    const isShortcut = (event.ctrlKey || event.metaKey) && ['a', 'c', 'v', 'x'].includes(key);
    if (!isShortcut && !this.allowedKeys().includes(key) && !/^[0-9]+$/.test(key)) {
      event.preventDefault();
    }
  }

  onPaste(event: ClipboardEvent): void {
    event.preventDefault();
    this.validateValue(event.clipboardData?.getData('text/plain') ?? '');
  }

  onChange(): void {
    this.validateValue(this.field.value);
  }

  /** Shows the number, or 0 for a text that is none; forms hear of it. */
  validateValue(text: string): void {
    const separator = this.decimalSeparator();
    const whole =
      (text.startsWith(separator) ? '0' : '') + text + (text.endsWith(separator) ? '0' : '');
    const value = this.test().test(whole) ? whole : '0';
    if (value === this.field.value) return;
    this.field.value = value;
    this.field.dispatchEvent(new Event('input', { bubbles: true }));
  }

  private allowedKeys(): string[] {
    const { selectionStart: caret, value } = this.field;
    const separator = this.decimalSeparator() === '.' ? '.' : ',';
    const isBehindMinus = value.includes('-') && (caret ?? 0) <= 1;
    const keys = ['Backspace', 'ArrowLeft', 'ArrowRight', 'Escape', 'Tab'];
    if (this.allowDecimals() && !value.includes(separator) && !isBehindMinus) keys.push(separator);
    if (this.allowSign() && !value.includes('-') && !value.startsWith(separator) && caret === 0) {
      keys.push('-');
    }
    return keys;
  }

  private test(): RegExp {
    const sign = this.allowSign() ? '-?' : '';
    const decimals = this.allowDecimals() ? `([${this.decimalSeparator()}][0-9]+)?` : '';
    const digits = this.allowDecimals() || this.allowSign() ? '[0-9]+' : '[0-9]*';
    return new RegExp(`^${sign}${digits}${decimals}$`);
  }
}
