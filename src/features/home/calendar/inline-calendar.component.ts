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

/** A week from Sunday to Saturday. */
const week = [4, 5, 6, 7, 8, 9, 10].map((date) => new Date(2026, 0, date));

/** What invitations are answered with; other states of a training have no mark here. */
const answers = ['accepted', 'rejected', 'cancelled', 'noresponse'];

/** A month with the learner's trainings. */
@Component({
  selector: 'app-inline-calender',
  templateUrl: './inline-calendar.component.html',
  styleUrl: './inline-calendar.component.css',
  imports: [LoadFailed, Mark, NzIconModule, TranslatePipe],
})
export class InlineCalendarComponent extends BaseComponent {
  private readonly service = inject(TrainingCalendarService);
  private readonly dayText = injectDayText();

  protected readonly weekdays = week.map((day) => ({
    name: this.dayText(day, { weekday: 'long' }),
    short: this.dayText(day, { weekday: 'short' }),
  }));
  protected readonly legend = [
    ['done', 'ACCEPTED'],
    ['open', 'No Response'],
    ['missed', 'DECLINED'],
  ] as const;

  private readonly date = signal(firstOfMonth(new Date()));
  protected readonly currentMonth = computed(() => this.dayText(this.date(), { month: 'long' }));
  protected readonly currentYear = computed(() => this.date().getFullYear());
  protected readonly days = computed(() => monthGrid(this.currentYear(), this.date().getMonth()));
  /** Its number; 0 while another month shows. */
  protected readonly today = computed(() => {
    const today = new Date();
    return firstOfMonth(today).getTime() === this.date().getTime() ? today.getDate() : 0;
  });

  /** Emptied with each new month; late replies for another one are dropped. */
  protected readonly trainings = load(
    'unlogged',
    () => {
      const first = this.date();
      const last = new Date(first.getFullYear(), first.getMonth() + 1, 0);
      const domainID = this._base._appSessionObject.text(enAppSession.domainID);
      return this.service.gettrainingCalender(domainID, monthFirst(first), monthFirst(last));
    },
    [],
  );
  private readonly byDay = computed(() => {
    const days = new Map<number, { name: string; status: string }[]>();
    for (const { DateOfTraining = '', Training = [] } of this.trainings.value()) {
      const day = Number(DateOfTraining.split('/', 1)[0]);
      const own = Training.map((one) => ({ name: one.TrainingName, status: one.TrainingStatus }));
      days.set(day, [...(days.get(day) ?? []), ...own]);
    }
    return days;
  });
  protected readonly chosen = signal(0);

  protected goToLastMonth(): void {
    this.turn(-1);
  }

  protected goToNextMonth(): void {
    this.turn(1);
  }

  /** A second click leaves the day again. */
  protected choose(day: number): void {
    this.chosen.update((chosen) => (chosen === day ? 0 : day));
  }

  protected trainingsOn(day: number): { name: string; status: string }[] {
    return this.byDay().get(day) ?? [];
  }

  /** One mark for each kind of answer on that day. */
  protected marksOf(day: number): Progress[] {
    const found = this.trainingsOn(day).flatMap(
      ({ status }) => this.answerIn(status)?.progress ?? [],
    );
    return [...new Set(found)];
  }

  protected answerIn(status = ''): Status | undefined {
    const word = status.toLowerCase().replace(/\s/g, '');
    return answers.includes(word) ? readStatus(status) : undefined;
  }

  protected labelOf(day: number): string {
    const names = this.trainingsOn(day).map(({ name }) => name);
    return [`${day} ${this.currentMonth()}`, ...names].join(', ');
  }

  private turn(by: number): void {
    this.chosen.set(0);
    this.date.update((date) => new Date(date.getFullYear(), date.getMonth() + by, 1));
  }
}

function firstOfMonth(day: Date): Date {
  return new Date(day.getFullYear(), day.getMonth(), 1);
}
