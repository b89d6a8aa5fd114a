/*
 * Loads the results for the chosen side, the learner or the team, and turns them into charts by
 * kind of course. Changing `side` changes the operation, which names both the service method and
 * the log entry, and so brings a new request. From the reply, `charts` builds one chart for each
 * kind through chartOf and drops those with nothing to show.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { defer } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { EventLog } from '#core/event-log';
import { load } from '#core/load';
import { SentProgress } from '#data/courses/sent-progress';
import { type Progress, readStatus } from '#data/courses/status';
import type { ChartEntry, PerformanceReply } from '#protocol/home/home-boxes';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';
import { HomeBox } from '#ui/home-box/home-box';
import { Dial } from '#ui/progress/dial';
import { Mark } from '#ui/progress/progress';
import { Slider } from '../slider/slider';
import { Tabs } from '#ui/tabs/tabs';
import { PerformanceGraphService } from './performance-graph.service';

interface Chart {
  readonly title: string;
  /**
   * One entry for each row of the reply, in its order, with zero values included.
   */
  readonly entries: readonly { of: Progress; text: string; value: number }[];
  /**
   * Sums by progress. A progress that no row has is absent rather than 0.
   */
  readonly parts: Partial<Record<Progress, number>>;
}

/**
 * The property of the reply that holds the rows, then the text key of the chart's title. Their
 * order is the order of the charts.
 */
const kinds = [
  ['Elearn', 'ELEARN'],
  ['Assess', 'ASSESSMENTS'],
  ['Training', 'CLASSROOM_TRAININGS'],
] as const;

const sides = [
  { key: 'USER', text: 'MY_PERFORMANCE' },
  { key: 'TEAM', text: 'TEAM_PERFORMANCE' },
] as const;

/** The box with charts of the learner's results, and for managers those of their team. */
@Component({
  selector: 'app-widgets-performancegraph-component',
  templateUrl: './performance-graph.component.html',
  styleUrl: './performance-graph.component.css',
  imports: [Dial, HomeBox, Mark, NgTemplateOutlet, Slider, Tabs, TranslatePipe],
})
export class PerformanceGraphWidgetComponent extends BaseComponent {
  private readonly eventLog = inject(EventLog);
  private readonly sentProgress = inject(SentProgress);
  private readonly service = inject(PerformanceGraphService);
  private readonly session = this._base._appSessionObject;

  /** The box's share of the row, in percent. */
  readonly share = input(100);

  protected readonly isManager = isOn(this.session.text(enAppSession.isManager));
  protected readonly sides = sides;
  protected readonly side = signal<'USER' | 'TEAM'>('USER');
  /** Milliseconds until the next chart. */
  protected readonly delay =
    Number(this.session.readSettings('txtGraphRotationTime').txtGraphRotationTime) || 2000;
  /**
   * The share must be above 60; exactly 60 is not wide. The window's width is no signal, so
   * resizing alone does not bring a new result.
   */
  protected readonly isWide = computed(
    () => this.share() > 60 && !matchMedia('(max-width: 767px)').matches,
  );

  /**
   * Must be a method name of PerformanceGraphService, since the request below calls the service by
   * it.
   */
  private readonly operation = computed(() =>
    this.side() === 'TEAM' ? 'getTeamPerformanceGraph' : 'getIndividualPerformanceGraph',
  );
  protected readonly reply = load<Partial<PerformanceReply>>(
    () => ['performancegraph', 'performancegraph.component', `${this.operation()}()`],
    () => {
      // The value is not used: reading it makes the request depend on it, so the charts load again
      // once progress was sent.
      this.sentProgress.times();
      const domainID = this.session.text(enAppSession.domainID);
      // Signals are read before defer, because its callback runs later, when reading them would no
      // longer be sure to register a dependency.
      const operation = this.operation();
      const side = this.side();
      // Ties the note in localStorage and the log entry to a subscription, so they are written
      // when the request really starts.
      return defer(() => {
        // The report opens the side that was last open here.
        localStorage.setItem('loadTeamPerformanceReport', String(side === 'TEAM'));
        this.log();
        return this.service[operation](domainID, side);
      });
    },
    {},
    { retries: 2 },
  );
  /**
   * A kind missing from the reply counts as no rows. Rows with 0 and 0 give no chart, while 0 and
   * 3 give one with both entries.
   */
  protected readonly charts = computed(() =>
    kinds
      .map(([kind, title]) => chartOf(title, this.reply.value()[kind] ?? []))
      .filter(({ entries }) => entries.some(({ value }) => value !== 0)),
  );

  private log(): void {
    this.eventLog.write({
      module: 'MYPERFORMANCEREPORT',
      section: 'VIEWREPORT',
      action: 'PERFORMANCEREPORT',
      message: 'PERFORMANCEREPORT',
      result: 'PERFORMANCEREPORT',
    });
  }
}

/**
 * Reads each row's status name into a progress and a text, then adds the values up by progress. A
 * name without a known progress counts as 'open'.
 */
function chartOf(title: string, rows: readonly ChartEntry[]): Chart {
  const entries = rows.map(({ name, value }) => {
    const { progress, text } = readStatus(name);
    return { of: progress ?? 'open', text, value: numberOf(value) };
  });
  const parts: Partial<Record<Progress, number>> = {};
  // Several rows can share a progress: values 3 and 2 make a part of 5. The first addition needs
  // the 0, or the sum would be NaN.
  for (const { of, value } of entries) parts[of] = (parts[of] ?? 0) + value;
  return { title, entries, parts };
}
