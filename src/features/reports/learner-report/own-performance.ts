/*
 * Shows one of the learner's own reports at a time, as a chart and a grid. The form and the report
 * on screen are separate states: chosen and ddlCourse hold the form's values, and
 * myPerFormance_ViewReport copies them into viewed, from which report, rows, columns and figures
 * are derived. Types 1 to 5 are cut out of one common reply by their TableFlag, while learning
 * paths have a request of their own.
 */
import { Component, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { load } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import type { ReportRow } from '#data/reports/report-filter-util';
import { enAppSession } from '#protocol/session-keys';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { AppChart } from '#ui/chart/app-chart';
import { ReportOutput } from '#ui/print/report-output';
import { rowFigures } from '#ui/report-grid/row-figures';
import { injectListExport } from '#ui/sheets/list-export';
import { ReportChoice } from '../report-choice';
import { QuizViews } from '../quiz-views/quiz-views';
import { EarnedCertificates } from './earned-certificates';
import { MyPerformanceService } from './my-performance.service';
import type { ReportDifferences } from './report-differences';
import {
  about,
  flagged,
  itemsIn,
  lookAnew,
  type ReportItem,
  rowsIn,
  tellingColumns,
} from './report-rows';

/**
 * Both numbers are also borders: types below 6 need the common records, and types above 7 are quiz
 * views. A new type must fit this order.
 */
const pathReport = 6;
const certificates = 7;

export const logged = (operation: string) =>
  ['reportmodule', 'index.component', `${operation}()`] as const;

/** The learner's own reports, one at a time. */
@Component({
  selector: 'app-own-performance',
  templateUrl: './own-performance.html',
  imports: [AdminGrid, AppChart, EarnedCertificates, QuizViews, ReportChoice, TranslatePipe],
})
export class OwnPerformance {
  private readonly exportRows = injectListExport();
  private readonly output = inject(ReportOutput);
  private readonly say = injectSay();
  private readonly service = inject(MyPerformanceService);
  private readonly session = inject(AppSessionObject);

  readonly page = input.required<PageVisit>();
  readonly edition = input.required<ReportDifferences>();

  private readonly chart = viewChild(AppChart);
  private readonly domainID = this.session.text(enAppSession.domainID);
  private readonly userID = this.session.text(enAppSession.UserAccountID);

  /** The chosen type of report; undefined for the first one. */
  private readonly chosen = signal<number | undefined>(undefined);
  /**
   * Without a choice this follows the edition: type 6 in the portal, type 1 in the others.
   */
  protected readonly ddlType = computed(() => this.chosen() ?? this.edition().first);
  protected readonly ddlCourse = signal('');
  private readonly viewed = signal<{
    readonly type: number;
    readonly item?: ReportItem | undefined;
    readonly subtitle: string;
  } | null>(null);
  protected readonly shown = computed(
    () => this.viewed() ?? { type: this.edition().first, item: undefined, subtitle: '' },
  );
  /**
   * An unknown type gets a title but no file names, so save does nothing for it.
   */
  protected readonly report = computed(
    () => this.edition().own[this.shown().type] ?? { title: this.edition().otherTitle },
  );

  private readonly dropdown = load(
    logged('bindMyPerformanceDropDown'),
    () => this.service.getPerformanceDropdown(this.userID, this.domainID, this.domainID),
    [],
  );
  /**
   * In the portal the first report is 6, so the records wait until a type below 6 shows. Going
   * from type 2 to 3 leaves this true, so that change alone doesn't notify the loader.
   */
  private readonly needsRecords = computed(
    () => this.edition().loadsAtOnce || this.shown().type < pathReport,
  );
  private readonly records = load(
    logged('bindMyPerformanceTable'),
    () =>
      this.needsRecords()
        ? this.service.getPerformanceReport(this.userID, this.domainID, this.domainID)
        : undefined,
    [],
  );
  private readonly userLPReport = load(
    logged('bindMyPerformanceTable'),
    () => this.service.getUserLearningPath(this.domainID, 'USER'),
    [],
  );

  protected readonly types = computed(() => {
    // Type 5, classroom attendance, is offered only if TMS is among the ticked modules.
    // Object.entries gives the types as strings in ascending order, hence Number below.
    const hasTrainings = this.session.tickedValues('chkModules').includes('TMS');
    return Object.entries(this.edition().own)
      .map(([type, { title }]) => ({ value: Number(type), label: this.say(title) }))
      .filter(({ value }) => value !== 5 || hasTrainings);
  });
  /** Whether the form was reset, after which the first report can also be limited to one course. */
  private readonly isReset = signal(false);
  /**
   * Counts only while no type has been chosen. Afterwards hasItems decides alone, so type 1 has no
   * course list once the user picks it himself.
   */
  private readonly narrowsFirst = computed(
    () => this.chosen() === undefined && (this.isReset() || this.edition().listsAtOnce),
  );
  protected readonly items = computed(() =>
    this.narrowsFirst() || this.edition().own[this.ddlType()]?.hasItems
      ? itemsIn(flagged(this.dropdown.value(), this.ddlType()))
      : [],
  );
  protected readonly itemChoices = computed(() => [
    { value: '', label: this.say('ALL') },
    ...this.items().map(({ id, text }) => ({ value: id, label: text })),
  ]);

  protected readonly isQuizView = computed(() => this.shown().type > certificates);
  protected readonly isOfCertificates = computed(() => this.shown().type === certificates);
  /**
   * Passes on the loader's other members and replaces value. The inner computed reads the reply,
   * so arriving rows update value without making a new object here. For type 2 it keeps the rows
   * flagged 2, then those about the item; learning paths skip the filter by flag.
   */
  protected readonly rows = computed(() => {
    const { item, type } = this.shown();
    const reply = type === pathReport ? this.userLPReport : this.records;
    const rows = computed(() => {
      const all = rowsIn(reply.value());
      return about(type === pathReport ? all : flagged(all, type), item);
    });
    return { ...reply, value: rows };
  });
  protected readonly look = linkedSignal({ source: this.shown, computation: lookAnew });
  protected readonly columns = computed(() => tellingColumns(this.rows().value(), this.say));
  protected readonly figures = computed(() =>
    rowFigures(this.rows().value(), this.say, this.report().countsStates),
  );
  protected readonly kind = computed(() =>
    this.report().countsStates && this.figures().series.length === 1 ? 'pie' : 'bar',
  );

  /** Changes the type of report, and shows it for all courses. */
  protected ddlTypeChange(type: number): void {
    // The form must be complete before the view reads it: an id left from the old type could match
    // an item in the new list.
    this.chosen.set(type);
    this.ddlCourse.set('');
    this.myPerFormance_ViewReport();
  }

  protected myPerFormance_ViewReport(): void {
    this.page().log({
      module: 'MYPERFORMANCEREPORT',
      section: 'REPORTMODULE',
      action: 'VIEWREPORT',
      message: 'REPORTSUCCESS',
    });
    const type = this.ddlType();
    const item = this.items().find(({ id }) => id === this.ddlCourse());
    // For type 2 without an item, the subtitle is "| " and the word for ALL; with an item named
    // Safety it is "| Safety". Type 1 without an item has no subtitle, and certificates never have
    // one.
    const subject = item?.text ?? (type === 1 ? '' : this.say('ALL'));
    const subtitle = subject && type !== certificates ? `| ${subject}` : '';
    this.viewed.set({ type, item, subtitle });
  }

  protected myPerFormance_Reset(): void {
    this.chosen.set(undefined);
    this.ddlCourse.set('');
    this.isReset.set(true);
    this.myPerFormance_ViewReport();
    // Has to come after the view, which has just filled viewed. In the portal, type 6 would
    // otherwise keep the subtitle for ALL, while the first report starts without one.
    this.viewed.set(null);
  }

  protected exportChart(): Promise<void> | undefined {
    return this.save('png');
  }

  protected exportChartPDF(): Promise<void> | undefined {
    return this.save('pdf');
  }

  protected allDataPerformance(): void {
    if (this.output.isRefused()) return;
    const rows: readonly ReportRow[] = this.rows().value();
    void this.page().run('allDataPerformance', () =>
      this.exportRows(this.report().title, rows, this.columns()),
    );
  }

  private save(format: 'pdf' | 'png'): Promise<void> | undefined {
    const chart = this.chart();
    // Takes the member named by format, so "png" reads the picture's file name. Portal reports
    // have no png, and saving one as a picture returns undefined.
    const { paper, [format]: name } = this.report();
    if (!chart || !name) return undefined;
    return this.page().run(`save ${format}`, () =>
      this.output.saveChart(chart, this.say(name), format, paper),
    );
  }
}
