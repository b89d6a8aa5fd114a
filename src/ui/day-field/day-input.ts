import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  model,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { AppSessionObject } from '#core/app-session-object';
import { dayPattern, readableDay, typedDay, withCentury } from '#protocol/dates';
import { enAppSession } from '#protocol/session-keys';

/** The order of the user whose pages these are. */
export const dayOrder = () => inject(AppSessionObject).text(enAppSession.DateFormatID);

/**
 * A day as typed, in the user's order, or chosen from the browser's own calendar, whose field lies
 * unseen at the sign: it opens above dialogs, and on phones it is the one that people know.
 */
@Component({
  selector: 'app-day-input',
  template: `
    <input
      #words
      class="ant-input"
      autocomplete="off"
      [attr.inputmode]="onlyChosen() ? 'none' : 'numeric'"
      [attr.aria-label]="label()"
      [attr.id]="id() || null"
      [placeholder]="placeholder"
      [readOnly]="readonly()"
      [value]="text()"
      (change)="text.set(withCentury(text()))"
      (beforeinput)="refuse($event, calendar)"
      (click)="choose(calendar)"
      (input)="text.set(words.value)"
      (keydown.alt.arrowdown)="open(calendar)"
    />
    <nz-icon
      aria-hidden="true"
      nzType="calendar"
      (click)="readonly() || open(calendar)"
      (mousedown)="$event.preventDefault()"
    />
    <input
      #calendar
      aria-hidden="true"
      tabindex="-1"
      type="date"
      [disabled]="readonly()"
      [max]="latest()"
      [min]="earliest()"
      [value]="day()"
      (change)="text.set(shown(calendar.value))"
    />
  `,
  styleUrl: './day-input.css',
  imports: [NzIconModule],
  encapsulation: ViewEncapsulation.None,
  host: { '[attr.id]': 'null' }, // the control inside has the id, for its label
})
export class DayInput {
  private readonly order = dayOrder();
  private readonly words = viewChild.required<ElementRef<HTMLInputElement>>('words');

  readonly id = input('');
  /** The label for screen readers, where the page has none for the field. */
  readonly label = input<string>();
  readonly earliest = input('');
  readonly latest = input('');
  readonly readonly = input(false);
  /** Whether the day is chosen, not typed: whoever types or clicks gets the calendar. */
  readonly onlyChosen = input(false);
  readonly text = model.required<string>();

  protected readonly placeholder = dayPattern(this.order);
  protected readonly withCentury = withCentury;
  protected readonly day = computed(() => typedDay(this.text(), this.order) ?? '');

  focus(): void {
    this.words().nativeElement.focus();
  }

  protected refuse(event: InputEvent, calendar: HTMLInputElement): void {
    if (!this.onlyChosen() || event.inputType !== 'insertText') return;
    event.preventDefault();
    this.open(calendar);
  }

  protected choose(calendar: HTMLInputElement): void {
    if (this.onlyChosen() && !this.readonly()) this.open(calendar);
  }

  /** Opens the browser's calendar. On iPhones only the focus does that. */
  protected open(calendar: HTMLInputElement): void {
    if (CSS.supports('-webkit-touch-callout', 'none')) calendar.focus();
    else calendar.showPicker();
  }

  protected shown(day: string): string {
    return readableDay(day, this.order);
  }
}
