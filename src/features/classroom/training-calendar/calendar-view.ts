import { pageLanguage } from '#core/day-text';
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import { dayText } from '#protocol/dates';
import { CalendarBasic, type CalendarMode } from './calendar-basic';
import { type CalendarItem, dayTitle, isOnDay, shownHours } from './day-groups';

export interface CalendarStep {
  readonly to: 'next' | 'prev' | 'today';
}

interface About {
  readonly text: string;
  /** Pixels from the window's edges. */
  readonly left: number;
  readonly bottom: number;
}

/** Phones have no room for names in a month. */
const isNarrow = () => innerWidth < 768;

/** Trainings and courses in a calendar: a month, or a week or day with its hours. */
@Component({
  selector: 'app-calendar-view',
  templateUrl: './calendar-view.html',
  styleUrl: './calendar-view.css',
  encapsulation: ViewEncapsulation.None, // the calendar draws itself
  imports: [TranslatePipe],
  host: { class: 'calander_view_main' },
})
export class CalendarView {
  private readonly say = injectSay();

  readonly items = input.required<readonly CalendarItem[]>();
  readonly mode = input.required<CalendarMode>();
  /** Where it begins; today without one. */
  readonly firstDay = input<Date>();
  /** Where the page's buttons lead; a new object each time. */
  readonly step = input<CalendarStep>();
  readonly opened = output<CalendarItem>();
  /** The calendar shows other days now. */
  readonly moved = output();
  /** A day's number leads to that day. */
  readonly modeChosen = output<CalendarMode>();

  /** On phones what lies on it stands below the month. */
  protected readonly chosenDay = signal(dayText(new Date()));
  protected readonly onDay = computed(() =>
    this.items().filter(({ row }) => isOnDay(row, this.chosenDay())),
  );
  protected readonly dayTitle = computed(() => dayTitle(this.chosenDay()));

  /** A month has no room for descriptions: that of the event under pointer or focus lies above it. */
  protected readonly about = signal<About | undefined>(undefined);

  constructor() {
    afterNextRender(() => this.create());
    inject(DestroyRef).onDestroy(() => CalendarBasic.reInitcallbackEvent());
    effect(() => {
      const hours = shownHours(this.items());
      untracked(() => CalendarBasic.refresh(...hours));
    });
    effect(() => {
      const mode = this.mode();
      untracked(() => CalendarBasic.show(mode));
    });
    effect(() => {
      const step = this.step();
      untracked(() => this.go(step)); // the calendar reads the events, which must not move it again
    });
  }

  protected tell({ target }: Event): void {
    const event = target instanceof Element && target.closest('a, [tabindex]');
    const text = event && event.querySelector('.description')?.textContent;
    if (!text || this.mode() !== 'month') {
      this.about.set(undefined);
      return;
    }
    const { left, top } = event.getBoundingClientRect();
    this.about.set({ text, left, bottom: innerHeight - top + 4 });
  }

  private go(step: CalendarStep | undefined): void {
    if (!step || !CalendarBasic.isShown()) return;
    CalendarBasic.move(step.to);
    this.moved.emit();
  }

  private create(): void {
    const showsDayBelow = () => isNarrow() && this.mode() === 'month';
    const leadTo = (day: Date) => {
      if (showsDayBelow()) {
        this.chosenDay.set(dayText(day));
        return;
      }
      this.modeChosen.emit('agendaDay');
      CalendarBasic.show('agendaDay', day);
    };
    const initialDate = this.firstDay();
    const eventOf = (item: CalendarItem) => this.eventOf(item);
    CalendarBasic.init(
      (_, show) => show(this.items().map(eventOf)),
      (event) => this.opened.emit(event.extendedProps['item'] as CalendarItem),
      {
        initialView: this.mode(),
        ...(initialDate && { initialDate }),
        headerToolbar: { start: 'title' }, // the page has the buttons
        // English without a country would mean "December 24" and "4pm", unlike the list beside it.
        locale: pageLanguage().replace(/^en$/, 'en-GB'),
        direction: document.dir === 'rtl' ? 'rtl' : 'ltr',
        // As the server writes the times of the list.
        eventTimeFormat: { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' },
        allDayText: this.say('ALL_DAY'),
        moreLinkContent: ({ num }) =>
          showsDayBelow() ? `+${num}` : this.say('MORE_EVENTS', { count: num }),
        moreLinkClick: ({ date }) => (showsDayBelow() ? leadTo(date) : 'popover'),
        noEventsContent: this.say('NOTHING_THEN'),
        navLinkDayClick: leadTo,
        dateClick: ({ date }) => {
          if (showsDayBelow()) leadTo(date);
        },
      },
    );
    CalendarBasic.refresh(...shownHours(this.items()));
    this.go(this.step());
  }

  private eventOf(item: CalendarItem) {
    const { isCourse, name, row, status } = item;
    const state = status?.text && this.say(status.text);
    return {
      title: name,
      start: row.start,
      ...(row.end && { end: row.end }),
      allDay: isCourse,
      extendedProps: {
        item,
        description: row.description,
        mark: status?.progress ?? 'open',
        state,
      },
    };
  }
}
