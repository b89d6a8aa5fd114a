import {
  booleanAttribute,
  Component,
  computed,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import { type FormValueControl, transformedValue } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { readableDay, typedDay } from '#protocol/dates';
import { isLeft } from '../form-row/is-left';
import { calmFault } from '../form-row/while-typing';
import { DayInput, dayOrder } from './day-input';

/** A day of a form, as text such as "2026-03-09"; "" for none. */
@Component({
  selector: 'app-day-field',
  template: `
    <app-day-input
      [earliest]="earliest()"
      [id]="id()"
      [latest]="latest()"
      [onlyChosen]="onlyChosen()"
      [readonly]="readonly()"
      [(text)]="typed"
    />
    @if (fault(); as message) {
      <span class="late" role="status">{{ message | translate }}</span>
    }
  `,
  imports: [DayInput, TranslatePipe],
  host: { '[attr.id]': 'null', '(focusout)': 'leave($event)' },
})
export class DayField implements FormValueControl<string> {
  private readonly order = dayOrder();
  private readonly field = viewChild.required(DayInput);

  readonly id = input.required<string>();
  /** The first and the last day that can be chosen. */
  readonly earliest = input('');
  readonly latest = input('');
  /** What the user reads about a day before or after these. */
  readonly outside = input('DAY_OUTSIDE');
  readonly readonly = input(false);
  /** Whether the day can only be chosen, not typed. */
  readonly onlyChosen = input(false);
  /**
   * Whether it stands outside a form. Then it tells itself when there is no such day, is empty
   * meanwhile, and its first and last day only guide the calendar.
   */
  readonly alone = input(false, { transform: booleanAttribute });
  readonly value = model.required<string>();
  readonly touch = output();

  protected readonly typed = transformedValue(this.value, {
    parse: (text: string) => {
      const day = text.trim() && typedDay(text, this.order);
      if (day === undefined) {
        const error = { kind: 'day', message: 'NO_SUCH_DAY' };
        return this.alone() ? { value: '', error } : { error };
      }
      if (this.alone()) return { value: day };
      const isOutside = day && (day < this.earliest() || (this.latest() && day > this.latest()));
      return isOutside ? { error: { kind: 'day', message: this.outside() } } : { value: day };
    },
    format: (day) => readableDay(day, this.order),
  });

  /** Whether what was typed is a day, or nothing. */
  readonly isReadable = computed(() => !this.typed.parseErrors().length);
  protected readonly fault = calmFault(() =>
    this.alone() && !this.isReadable() ? 'NO_SUCH_DAY' : '',
  );

  focus(): void {
    this.field().focus();
  }

  /** Empties the field, also of unreadable input, which the value doesn't have. */
  clear(): void {
    this.typed.set('');
  }

  /**
   * Called when the focus leaves the field: writes a readable day in full. An unchanged one keeps
   * its stored text, and may lie outside the limits.
   */
  protected leave(event: FocusEvent): void {
    if (!isLeft(event)) return;
    const day = readableDay(typedDay(this.typed(), this.order), this.order);
    if (day && day !== this.typed()) this.typed.set(day);
    this.touch.emit();
  }
}
