/*
 * Shows one month of trainings, lets the user turn to the months around it, and opens the
 * trainings of one day. The signal `date` drives nearly everything: the names, the grid and the
 * request all derive from it. A reply is grouped by day number, and the marks, labels and
 * trainings of a day are read from those groups.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { BaseComponent } from '#core/base.component';
import { injectDayText } from '#core/day-text';
import { load } from '#core/load';
import { type Progress, readStatus, type Status } from '#data/courses/status';
import { enAppSession } from '#protocol/session-keys';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Mark } from '#ui/progress/progress';
import { TrainingCalendarService } from './home.service';
import { monthFirst, monthGrid } from './month-grid';

/** The days of any week from Sunday to Saturday, for their names. */
const week = [4, 5, 6, 7, 8, 9, 10].map((date) => new Date(2026, 0, date));

/** The answers to invitations that have a mark in the calendar. */
const answers = ['accepted', 'rejected', 'cancelled', 'noresponse'];

/** The calendar of a month with the learner's trainings. */
@Component({
  selector: 'app-inline-calender',
  templateUrl: './inline-calendar.component.html',
  styleUrl: './inline-calendar.component.css',
  imports: [LoadFailed, Mark, NzIconModule, TranslatePipe],
})
export class InlineCalendarComponent extends BaseComponent {
  private readonly service = inject(TrainingCalendarService);
  private readonly dayText = injectDayText();

  /**
   * The names run from Sunday, as the weeks of `monthGrid` do, so that each name fits its column.
   */
  protected readonly weekdays = week.map((day) => ({
    name: this.dayText(day, { weekday: 'long' }),
    short: this.dayText(day, { weekday: 'short' }),
  }));
  protected readonly legend = [
    ['done', 'ACCEPTED'],
    ['open', 'No Response'],
    ['missed', 'DECLINED'],
  ] as const;

  /**
   * Must hold the first day of a month at midnight, because `today` compares it by exact time.
   */
  private readonly date = signal(firstOfMonth(new Date()));
  protected readonly currentMonth = computed(() => this.dayText(this.date(), { month: 'long' }));
  protected readonly currentYear = computed(() => this.date().getFullYear());
  protected readonly days = computed(() => monthGrid(this.currentYear(), this.date().getMonth()));
  /** The number of today's day; 0 if another month shows. */
  protected readonly today = computed(() => {
    const today = new Date();
    return firstOfMonth(today).getTime() === this.date().getTime() ? today.getDate() : 0;
  });

  /** The month's trainings. Another month begins empty, and ignores late replies for this one. */
  protected readonly trainings = load(
    'unlogged',
    () => {
      const first = this.date();
      // Day 0 of the next month is the last day of this one: for February 2026, `new Date(2026, 2,
      // 0)` is 28 February.
      const last = new Date(first.getFullYear(), first.getMonth() + 1, 0);
      const domainID = this._base._appSessionObject.text(enAppSession.domainID);
      return this.service.gettrainingCalender(domainID, monthFirst(first), monthFirst(last));
    },
    [],
  );
  private readonly byDay = computed(() => {
    const days = new Map<number, { name: string; status: string }[]>();
    for (const { DateOfTraining = '', Training = [] } of this.trainings.value()) {
      // The day comes first in a reply: "05/03/2026" gives 5. Without a date the result is 0,
      // which no day of the grid has.
      const day = Number(DateOfTraining.split('/', 1)[0]);
      const own = Training.map((one) => ({ name: one.TrainingName, status: one.TrainingStatus }));
      // Appends, since several entries may have the same day.
      days.set(day, [...(days.get(day) ?? []), ...own]);
    }
    return days;
  });
  /**
   * The number of the open day; 0 if none is open.
   */
  protected readonly chosen = signal(0);

  protected goToLastMonth(): void {
    this.turn(-1);
  }

  protected goToNextMonth(): void {
    this.turn(1);
  }

  /** Shows the trainings of a day. A second click closes them. */
  protected choose(day: number): void {
    this.chosen.update((chosen) => (chosen === day ? 0 : day));
  }

  /**
   * Only the number counts, not the month, so this fits just the grid's days with `isOwn`.
   */
  protected trainingsOn(day: number): { name: string; status: string }[] {
    return this.byDay().get(day) ?? [];
  }

  /** The marks on a day, one for each kind of answer. */
  protected marksOf(day: number): Progress[] {
    const found = this.trainingsOn(day).flatMap(
      ({ status }) => this.answerIn(status)?.progress ?? [],
    );
    // Three trainings with two kinds of progress give two marks, in the order of their first
    // appearance.
    return [...new Set(found)];
  }

  protected answerIn(status = ''): Status | undefined {
    // "No Response" becomes "noresponse" and so matches `answers`. A status that isn't listed
    // there has no mark.
    const word = status.toLowerCase().replace(/\s/g, '');
    return answers.includes(word) ? readStatus(status) : undefined;
  }

  protected labelOf(day: number): string {
    const names = this.trainingsOn(day).map(({ name }) => name);
    return [`${day} ${this.currentMonth()}`, ...names].join(', ');
  }

  private turn(by: number): void {
    // Otherwise the day with the same number would be open in the new month.
    this.chosen.set(0);
    // The date rolls over years: month 12 is January of the next year, and month -1 is December of
    // the last.
    this.date.update((date) => new Date(date.getFullYear(), date.getMonth() + by, 1));
  }
}

function firstOfMonth(day: Date): Date {
  return new Date(day.getFullYear(), day.getMonth(), 1);
}
