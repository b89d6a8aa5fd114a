/*
 * Edits a range of days or numbers as two texts and passes it to the form as one value. Typed text
 * goes through `put` into `typed`, whose `parse` reads both ends and checks them together. A value
 * set by the form comes back through `format`. On any fault the form gets an empty range and an
 * error, so it doesn't hold half of what was typed.
 */
import {
  booleanAttribute,
  Component,
  ElementRef,
  inject,
  input,
  model,
  output,
} from '@angular/core';
import { type FormValueControl, transformedValue } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { readableDay, typedDay } from '#protocol/dates';
import { typedNumber } from '../fields/typed-number';
import { FormRow } from '../form-row/form-row';
import { isLeft } from '../form-row/is-left';
import { DayInput, dayOrder } from './day-input';

/** Two days or two numbers, as texts; "" for an open end. */
export interface Ends {
  /**
   * The form's value has days like "2026-03-09". Inside `typed` the same shape holds the texts as
   * the user writes them.
   */
  readonly from: string;
  readonly to: string;
}

/**
 * Both sets need the same keys, because `wrong` looks up a message by the kind of range and then
 * by the kind of fault.
 */
const faults = {
  days: { unread: 'NO_SUCH_DAY', open: 'RANGE_OPEN', backwards: 'RANGE_BACKWARDS' },
  numbers: {
    unread: 'NO_NUMBER',
    open: 'From or To cannot be blank. Please provide valid inputs.',
    backwards: 'To cannot be less than From if you are defining Range',
  },
} as const;

/** A range of a form. Its end never lies before its start; while anything is wrong it is empty. */
@Component({
  selector: 'app-range-field',
  templateUrl: './range-field.html',
  styles: `
    @layer page {
      :host {
        display: flex;
        align-items: center;
        gap: 4px; /* a day needs all the room of half a narrow field */
      }
    }
  `,
  imports: [DayInput, TranslatePipe],
  host: { '[attr.id]': 'null', '(focusout)': 'isLeft($event) && touch.emit()' },
})
export class RangeField implements FormValueControl<Ends> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly order = dayOrder();

  readonly id = input.required<string>();
  readonly of = input<'days' | 'numbers'>('days');
  /** Whether one end is enough. */
  readonly openEnd = input(false, { transform: booleanAttribute });
  /** Whether it only narrows something: half a range then narrows nothing. */
  readonly narrows = input(false, { transform: booleanAttribute });
  readonly readonly = input(false);
  readonly value = model.required<Ends>();
  readonly touch = output();

  protected readonly sides = ['from', 'to'] as const;
  /** The row around the range, whose label names the first field. */
  protected readonly row = inject(FormRow, { optional: true });
  protected readonly isLeft = isLeft;
  protected readonly typed = transformedValue(this.value, {
    parse: (typed: Ends) => {
      const [from, to] = [this.read(typed.from), this.read(typed.to)];
      // The value is given along with the error; without it the form would keep the last good
      // range beside a message about another one.
      const wrong = (kind: keyof (typeof faults)['days']) => ({
        value: { from: '', to: '' },
        error: {
          kind,
          message: kind === 'open' && this.narrows() ? 'RANGE_IDLE' : faults[this.of()][kind],
        },
      });
      // Must come before the next check, where undefined would pass for a blank end.
      if (from === undefined || to === undefined) return wrong('unread');
      // True if exactly one end is blank. Two blank ends are fine and mean no range.
      if (!from !== !to && !this.openEnd()) return wrong('open');
      // Days compare rightly as texts, being year, month, day. Numbers don't: "9" > "10" is true
      // for texts.
      const isBackwards = this.of() === 'days' ? from > to : Number(from) > Number(to);
      // Order matters only with both ends filled: `Number('')` is 0, so from 5 to an open end
      // would else seem backwards.
      return from && to && isBackwards ? wrong('backwards') : { value: { from, to } };
    },
    format: ({ from, to }) => ({ from: this.shown(from), to: this.shown(to) }),
  });

  focus(): void {
    this.host.querySelector('input')?.focus();
  }

  protected put(side: keyof Ends, text: string): void {
    // Sets the whole range anew, so a change at one end also checks the other again.
    this.typed.update((typed) => ({ ...typed, [side]: text }));
  }

  /** undefined for what is neither day nor number. */
  protected read(text: string): string | undefined {
    const typed = text.trim();
    // A blank text is returned as "", which is an open end and not a fault.
    if (this.of() === 'days') return typed && typedDay(typed, this.order);
    const number = typedNumber(typed, { decimals: true, sign: true });
    // "10,5" gives "10.5", while "ten" has no `value` and gives undefined.
    return 'value' in number ? number.value : undefined;
  }

  private shown(text: string): string {
    return this.of() === 'days' ? readableDay(text, this.order) : text;
  }
}
