/*
 * Shows the loaded training rows as one entry per batch, each with its sessions, a bullet class
 * and a link to its agenda. The rows come in through an input, and a computed value groups them
 * again whenever they change. The template asks the methods for the day and text of a session, and
 * a click on an entry writes an event and then opens the agenda.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectDayText } from '#core/day-text';
import { BaseComponent } from '#core/base.component';
import { EventLog } from '#core/event-log';
import type { Loaded } from '#core/load';
import { injectSay } from '#core/say';
import { timeAndPlace } from '#data/classroom/time-and-place';
import { LearningLink, type LearningPlace } from '#data/learning-link';
import { dayFirst } from '#protocol/dates';
import type { TrainingRow } from '#protocol/home/home-boxes';
import { GrowingList } from '#ui/growing-list/growing-list';
import { HomeBox } from '#ui/home-box/home-box';
import { PageLink } from '#ui/page-link';
import { Mark } from '#ui/progress/progress';
import { answerOf, groupBatches, type TrainingBatch } from '#data/classroom/training-batches';

const monthOnly = { month: 'short' } as const;

/**
 * UserType is required here, since the default has been filled in by then.
 */
interface ShownBatch extends TrainingBatch {
  readonly UserType: string;
  readonly agenda: LearningPlace;
}

/** The box with the next classroom trainings, which the home page has loaded. */
@Component({
  selector: 'app-widgets-upcomingtraining-component',
  templateUrl: './upcoming-training.component.html',
  styleUrl: './upcoming-training.component.css',
  imports: [GrowingList, HomeBox, Mark, PageLink, TranslatePipe],
})
export class UpcomingTrainingWidgetComponent extends BaseComponent {
  private readonly learningLink = inject(LearningLink);
  private readonly say = injectSay();
  private readonly dayText = injectDayText();

  protected readonly answerOf = answerOf;
  protected readonly bulletOf = ({ bulletcss }: ShownBatch) => bulletcss;
  /** How many trainings show; all after a click. */
  protected readonly shownRows = signal(5);

  readonly trainings = input.required<Loaded<readonly TrainingRow[]>>();

  protected readonly batches = computed(() =>
    groupBatches(this.trainings().value()).map((batch): ShownBatch => {
      // The default stands in for undefined only; null or an empty text would stay.
      const { BatchID, UserType = 'User' } = batch;
      // UserType must follow the spread, or the default would be missing from the entry.
      return { ...batch, UserType, agenda: this.learningLink.agenda(BatchID, UserType) };
    }),
  );

  /**
   * Writes the event once per instance. The required input can't be read in here, as it has no
   * value until the constructor is done.
   */
  constructor() {
    super();
    inject(EventLog).write({
      module: 'UPCOMINGDETAILS',
      section: 'WIDGETSMODULE',
      action: 'TRAININGLODE',
      message: 'TRAINGSUCCESS',
    });
  }

  protected redirectToAgenda({ agenda, BatchID, UserType }: ShownBatch): void {
    const module = this.say('UPCOMINGTRAININGS');
    const about = `Redirect to Agenda BatchID ${BatchID} as Type${UserType}`;
    const log = this._base._loggingService;
    log.setEventlog(module, module, 'Redirect To Agenda', about, '', this.say('SUCCESS'));
    // The event is written first; nothing waits for the promise of the opened page.
    void agenda.open();
  }

  /**
   * Without a readable date the result is undefined, so there is no day to show beside the entry.
   */
  protected dayOf({ SessionDate }: TrainingRow): { date: number; month: string } | undefined {
    const day = dayFirst(SessionDate);
    return day && { date: day.getDate(), month: this.dayText(day, monthOnly) };
  }

  /** The date, time and place of a session. That of the first one stands beside the entry. */
  protected aboutOf(session: TrainingRow, isFirst: boolean): string {
    const { SessionDate, SessionTime, Venue } = session;
    // The first session leaves out a readable date: with the time 10:00 it gives "10:00", a later
    // one "24/12/2026, 10:00". A date that can't be read stays as text even in the first.
    const date = isFirst && dayFirst(SessionDate) ? '' : SessionDate;
    // Empty parts are dropped before the join, so that no stray comma remains.
    return timeAndPlace([date, SessionTime].filter(Boolean).join(', '), Venue);
  }
}
