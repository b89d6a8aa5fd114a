import { booleanAttribute, computed, Directive, ElementRef, inject, input } from '@angular/core';

/** A typed measure as a number, whichever sign parts its decimals; nothing without one. */
export function measureOf(text: string): number | undefined {
  const number = text.trim() ? Number(text.replace(',', '.')) : NaN;
  return Number.isNaN(number) ? undefined : number;
}

const moving = ['Backspace', 'ArrowLeft', 'ArrowRight', 'Escape', 'Tab'];

/** What web views call keys that they don't name. */
const keyNames: Readonly<Record<number, string>> = {
  ...{ 8: 'Backspace', 9: 'Tab', 27: 'Escape', 37: 'ArrowLeft', 39: 'ArrowRight' },
  ...{ 109: '-', 173: '-', 188: ',', 189: '-', 190: '.' },
};
/** The key is one that a phone's keyboard keeps to itself. */
const hidden = 229;

interface PressedKey {
  readonly key: string;
  readonly keyCode: number;
}

/** A field for a measure: it takes digits, one decimal sign, and a minus where that makes sense. */
@Directive({
  selector: 'input[NumbersOnly], input[NewNumbersOnly]',
  host: {
    '[attr.inputmode]': 'inputMode()',
    '(keydown)': 'onKeyDown($event)',
    '(beforeinput)': 'onBeforeInput($event)',
    '(paste)': 'onPaste($event)',
    '(change)': 'onChange()',
  },
})
export class CalcNumbersOnlyDirective {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  readonly allowDecimals = input(true, { transform: booleanAttribute });
  readonly allowSign = input(false, { transform: booleanAttribute });
  readonly decimalSeparator = input('.');

  /** The number pads of phones have no minus. */
  protected readonly inputMode = computed(() => {
    if (this.allowSign()) return 'text';
    return this.allowDecimals() ? 'decimal' : 'numeric';
  });
  private readonly pattern = computed(() => {
    const sign = this.allowSign() ? '-?' : '';
    if (this.allowDecimals()) return new RegExp(`^${sign}[0-9]+([.,][0-9]+)?$`);
    return this.allowSign() ? /^-?[0-9]+$/ : /^[0-9]*$/;
  });

  onKeyDown(event: KeyboardEvent): void {
    const { ctrlKey, metaKey } = event;
    const key = this.getName(event);
    if (!key) return; // what it inserts is checked next
    const isShortcut = (ctrlKey || metaKey) && ['a', 'c', 'v', 'x'].includes(key);
    if (!moving.includes(key) && !isShortcut && !this.takes(key)) event.preventDefault();
  }

  /** "" where nothing tells which key it is. */
  private getName({ key, keyCode }: PressedKey): string {
    if (key && !['Unidentified', 'Process'].includes(key)) return key;
    if (!keyCode || keyCode === hidden) return '';
    return keyNames[keyCode] ?? String.fromCharCode(keyCode).toLowerCase();
  }

  /** Phones' keyboards insert text without telling a key. */
  onBeforeInput(event: InputEvent): void {
    const { data, inputType } = event;
    if (inputType !== 'insertText' || !data) return;
    const fits = data.length > 1 ? this.pattern().test(data) : this.takes(data); // suggestions are whole numbers
    if (!fits) event.preventDefault();
  }

  onPaste(event: ClipboardEvent): void {
    event.preventDefault();
    this.validateValue(event.clipboardData?.getData('text/plain') ?? '');
    // Browsers tell only of changes that were typed.
    this.field.dispatchEvent(new Event('change', { bubbles: true }));
  }

  onChange(): void {
    this.validateValue(this.field.value);
  }

  private takes(key: string): boolean {
    const { selectionStart, value } = this.field;
    const caret = selectionStart ?? value.length;
    const separator = this.decimalSeparator() === '.' ? '.' : ',';
    if (key === separator) {
      const isBehindMinus = value.includes('-') && caret <= 1;
      return this.allowDecimals() && !/[.,]/.test(value) && !isBehindMinus;
    }
    if (key === '-') {
      const isFree = !value.includes('-') && !value.startsWith(separator);
      return this.allowSign() && isFree && caret === 0;
    }
    return /^[0-9]$/.test(key);
  }

  /** Completes a number, and empties the field of anything else; its form hears of it. */
  private validateValue(text: string): void {
    const separator = this.decimalSeparator();
    const [before, after] = [text.startsWith(separator), text.endsWith(separator)];
    const whole = `${before ? '0' : ''}${text}${after ? '0' : ''}`;
    const value = this.pattern().test(whole) ? whole : '';
    if (value === this.field.value) return;
    this.field.value = value;
    this.field.dispatchEvent(new Event('input', { bubbles: true }));
  }
}
