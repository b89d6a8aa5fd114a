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
import { pageLanguage } from '#core/day-text';
import { injectSay } from '#core/say';
import { dayText } from '#protocol/dates';
import { CalendarBasic, type CalendarMode } from './calendar-basic';
import { type CalendarItem, dayTitle, hoursOf, isOnDay, shownHours } from './day-groups';

export interface CalendarStep {
  readonly to: 'next' | 'prev' | 'today';
}

interface About {
  readonly text: string;
  /** The distance from the window's left edge, in pixels. */
  readonly left: number;
  readonly bottom: number;
}

/** On phones, weeks and days are lists, which have room for whole names. */
const viewsOnPhones: Partial<Record<CalendarMode, CalendarMode>> = {
  agendaDay: 'listDay',
  agendaWeek: 'listWeek',
};

/** The calendar with trainings and courses: a month, or a week or day with hours. */
@Component({
  selector: 'app-calendar-view',
  templateUrl: './calendar-view.html',
  styleUrl: './calendar-view.css',
  encapsulation: ViewEncapsulation.None, // the calendar draws its own elements
  imports: [TranslatePipe],
  host: { class: 'calander_view_main', '(window:resize)': 'isNarrow.set(hasPhoneWidth())' },
})
export class CalendarView {
  private readonly say = injectSay();

  readonly items = input.required<readonly CalendarItem[]>();
  /** Whether the items have come. Until then, nobody knows that a day has none. */
  readonly isLoaded = input.required<boolean>();
  readonly mode = input.required<CalendarMode>();
  /** The day at which it begins; today by default. */
  readonly firstDay = input<Date>();
  /** The step that the page's buttons have asked for. Each is a new object. */
  readonly step = input<CalendarStep>();
  readonly opened = output<CalendarItem>();
  /** Called when the calendar shows other days. */
  readonly moved = output();
  /** Called when the number of a day was clicked, which opens that day. */
  readonly modeChosen = output<CalendarMode>();

  protected readonly hasPhoneWidth = () => innerWidth < 768;
  /** Whether the calendar's columns are too narrow for names, as on phones. */
  protected readonly isNarrow = signal(this.hasPhoneWidth());
  /** What the calendar draws. */
  private readonly view = computed(
    () => (this.isNarrow() && viewsOnPhones[this.mode()]) || this.mode(),
  );

  /**
   * The chosen day in a month. On phones, its events show below. It follows the calendar, since only
   * the months around it are loaded.
   */
  protected readonly chosenDay = signal(dayText(new Date()));
  protected readonly onDay = computed(() =>
    this.items().filter(({ row }) => isOnDay(row, this.chosenDay())),
  );
  protected readonly dayTitle = computed(() => dayTitle(this.chosenDay()));

  /**
   * The description of the event under the pointer or focus. It shows over a month, which has no
   * room for texts.
   */
  protected readonly about = signal<About | undefined>(undefined);

  constructor() {
    afterNextRender(() => this.create());
    inject(DestroyRef).onDestroy(() => CalendarBasic.reInitcallbackEvent());
    effect(() => {
      const hours = shownHours(this.items());
      untracked(() => CalendarBasic.refresh(...hours));
    });
    effect(() => {
      const view = this.view();
      untracked(() => CalendarBasic.show(view));
    });
    effect(() => {
      const step = this.step();
      // Untracked, since the calendar reads the events, whose changes mustn't repeat the step.
      untracked(() => this.go(step));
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
    this.chooseShownDay();
    this.moved.emit();
  }

  private chooseShownDay(): void {
    this.chosenDay.set(dayText(CalendarBasic.day() ?? new Date()));
  }

  private create(): void {
    const showsDayBelow = () => this.isNarrow() && this.mode() === 'month';
    const leadTo = (day: Date) => {
      this.chosenDay.set(dayText(day));
      if (showsDayBelow()) return;
      this.modeChosen.emit('agendaDay');
      CalendarBasic.goTo(day);
    };
    const initialDate = this.firstDay();
    const eventsOf = (item: CalendarItem) => this.eventsOf(item);
    CalendarBasic.init(
      (_, show) => show(this.items().flatMap(eventsOf)),
      (event) => this.opened.emit(event.extendedProps['item'] as CalendarItem),
      {
        initialView: this.view(),
        ...(initialDate && { initialDate }),
        headerToolbar: { start: 'title' }, // the page has its own buttons
        // English without a country would write "December 24" and "4pm", unlike the list.
        locale: pageLanguage().replace(/^en$/, 'en-GB'),
        direction: document.dir === 'rtl' ? 'rtl' : 'ltr',
        // The same form as in the list.
        eventTimeFormat: { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' },
        allDayText: this.say('ALL_DAY'),
        moreLinkContent: ({ num }) =>
          showsDayBelow() ? `+${num}` : this.say('MORE_EVENTS', { count: num }),
        moreLinkClick: ({ date }) => (showsDayBelow() ? leadTo(date) : 'popover'),
        noEventsContent: this.say('NOTHING_THEN'),
        noEventsClass: 'nothing',
        navLinkDayClick: leadTo,
        dateClick: ({ date }) => {
          if (showsDayBelow()) leadTo(date);
        },
      },
    );
    this.chooseShownDay();
    CalendarBasic.refresh(...shownHours(this.items()));
    this.go(this.step());
  }

  private eventsOf(item: CalendarItem) {
    const { isCourse, name, row, status } = item;
    const state = status?.text && this.say(status.text);
    return hoursOf(item).map(({ end, start }) => ({
      title: name,
      start,
      ...(end && { end }),
      allDay: isCourse,
      extendedProps: {
        item,
        description: row.description,
        mark: status?.progress ?? 'open',
        state,
      },
    }));
  }
}
