import { Directive } from '@angular/core';

const specialKeys = ['Backspace', 'Tab', 'End', 'Home'];

/** Cancels a key whose text, added at the field's end, breaks the rule. */
function filterKey(event: KeyboardEvent, rule: RegExp): void {
  const text = (event.target as HTMLInputElement).value + event.key;
  if (!specialKeys.includes(event.key) && !rule.test(text)) event.preventDefault();
}

/** A whole number of up to three digits. */
@Directive({ selector: '[myNumberOnly]', host: { '(keydown)': 'onKeyDown($event)' } })
export class NumberOnlyDirective {
  onKeyDown(event: KeyboardEvent): void {
    filterKey(event, /^[0-9]{1,3}$/);
  }
}

/** No punctuation but hyphen and low line. */
@Directive({ selector: '[splCharRestrict]', host: { '(keydown)': 'onKeyDown($event)' } })
export class SpecialCharRestrictDirective {
  onKeyDown(event: KeyboardEvent): void {
    filterKey(event, /^[^!-,./:-@[-^`{-~]*$/);
  }
}

/** A number from 0 to 100 with up to three decimals, wherever in the field one types. */
@Directive({ selector: '[decimalOnly]', host: { '(keydown)': 'onKeyDown($event)' } })
export class DecimalOnlyDirective {
  onKeyDown(event: KeyboardEvent): void {
    const { ctrlKey, key, metaKey } = event;
    if (key.length > 1 || ctrlKey || metaKey) return; // moves the caret, copies or pastes
    const { selectionEnd, selectionStart, value } = event.target as HTMLInputElement;
    const start = selectionStart ?? value.length;
    const text = value.slice(0, start) + key + value.slice(selectionEnd ?? value.length);
    if (!/^(100(\.0{0,3})?|[0-9]{1,2}(\.[0-9]{0,3})?)$/.test(text)) event.preventDefault();
  }
}
