/*
 * Shows the team's results, with a chart from one request and a table from another. teamViewReport
 * checks the form and freezes it into asked, which both loaders read; arrived takes their replies
 * only as a matching pair. Heading, chart and grid follow arrived, so changes in the form don't
 * touch them before the next view. The third type bypasses this path: levels marks it as open, and
 * DrillDownReportComponent loads it.
 */
import {
  afterNextRender,
  Component,
  computed,
  effect,
  inject,
  Injector,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { tenantFile } from '#core/file-address';
import { lastValue } from '#core/last-value';
import { load } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { textOf } from '#data/reports/report-fields';
import type { ReportRow } from '#data/reports/report-filter-util';
import { enAppSession } from '#protocol/session-keys';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { AppChart } from '#ui/chart/app-chart';
import { DayField } from '#ui/day-field/day-field';
import { CompanyHead } from '#ui/print/company-head';
import { ReportOutput } from '#ui/print/report-output';
import { rowFigures } from '#ui/report-grid/row-figures';
import { injectListExport } from '#ui/sheets/list-export';
import { ReportChoice } from '../report-choice';
import { DrillDownReportComponent } from './drill-down-report.component';
import { logged } from './own-performance';
import type { ReportDifferences } from './report-differences';
import { flagged, itemsIn, lookAnew, type ReportItem, rowsIn, tellingColumns } from './report-rows';
import { TeamPerformanceService } from './team-performance.service';
import { chooseMasters, readTeamReport, sentDay, type TeamReport } from './team-reports';

/**
 * The keys of kinds. Type 3 is left out, so the compiler keeps the drill-down from being requested
 * through asked.
 */
type TeamType = 1 | 2;

const drillDown = 3;

/** The differences between the reports on courses and on assessments. */
const kinds = {
  1: {
    title: 'ELEARNORGREPORT',
    itemID: 'RefCourseId',
    file: 'COURSEORGREPORT',
    letter: 'C',
    organisation: 'getTeamCourseOrgReport',
    table: 'getTeamPerformanceCourse',
  },
  2: {
    title: 'ASSESSORGREPORT',
    itemID: 'Ref_assestment_id',
    file: 'ASSESSORGREPORT',
    letter: 'A',
    organisation: 'getTeamAssessmentOrgReport',
    table: 'getTeamPerformanceAssessment',
  },
} as const;

/**
 * One frozen set of filters. It is compared by identity, not by content, so each view must make
 * one new object and both requests must carry that same one.
 */
interface Asked {
  readonly type: TeamType;
  readonly masters: string;
  /** The only course or assessment in the report; undefined for all. */
  readonly item?: ReportItem | undefined;
  /** The value by which the service knows all. */
  readonly all: '' | '0';
  readonly from: string;
  readonly to: string;
}

interface Reply {
  /** The request for these rows. Replies with the same object belong together. */
  readonly asked: Asked;
  readonly rows: readonly ReportRow[];
}

/** The data that show. Heading, numbers and rows change together. */
interface Arrived {
  readonly asked: Asked;
  /**
   * All rows of the reply, also when one item was asked for; rows in the component narrows them.
   */
  readonly rows: readonly ReportRow[];
  /** The numbers for each kind of report. They stay if a reply has none. */
  readonly reports: Partial<Record<TeamType, TeamReport>>;
}

/**
 * The starting value of asked, so the first report needs no press of a button. It sends "" for all
 * items, while later views send "0".
 */
const everything: Asked = { type: 1, masters: '0', all: '', from: '', to: '' };

/** How many user masters show before the user opens the others. */
const firstMasters = 2;

/** The results of the learner's team in courses and assessments. */
@Component({
  selector: 'app-team-performance',
  templateUrl: './team-performance.html',
  imports: [
    AdminGrid,
    AppChart,
    CompanyHead,
    DayField,
    DrillDownReportComponent,
    ReportChoice,
    TranslatePipe,
  ],
})
export class TeamPerformance {
  private readonly alerts = inject(AlertService);
  private readonly exportRows = injectListExport();
  /**
   * afterNextRender is called from an event, outside an injection context, and would throw without
   * this injector.
   */
  private readonly injector = inject(Injector);
  private readonly output = inject(ReportOutput);
  private readonly say = injectSay();
  private readonly service = inject(TeamPerformanceService);
  private readonly session = inject(AppSessionObject);

  readonly page = input.required<PageVisit>();
  readonly edition = input.required<ReportDifferences>();

  private readonly chart = viewChild(AppChart);
  private readonly days = viewChildren(DayField);
  private readonly grid = viewChild<AdminGrid<ReportRow>>(AdminGrid);
  private readonly drill = viewChild(DrillDownReportComponent);
  private readonly domainID = this.session.text(enAppSession.domainID);
  /**
   * The user, the domain, and the domain again as UserDomainAccessIDs. As a fixed tuple it can be
   * spread into the first three parameters of the service's methods.
   */
  private readonly asker = [
    this.session.text(enAppSession.UserAccountID),
    this.domainID,
    this.domainID,
  ] as const;

  /** The type of the report that goes down level by level. It has no days. */
  protected readonly drillDown = drillDown;
  protected readonly ddlTeamType = signal<number>(1);
  protected readonly ddlTeamCourse = signal('');
  protected readonly fromDate = signal('');
  protected readonly toDate = signal('');
  /**
   * One value for each user master, by position; empty until the first choice.
   */
  private readonly chosenMasters = signal<readonly string[]>([]);
  protected readonly hasAllMasters = signal(false);
  /** The course in that report; undefined while another report shows. */
  private readonly levels = signal<{ readonly item?: ReportItem | undefined } | undefined>(
    undefined,
  );
  /**
   * The filters of the last request. A new object loads the report again, even with the same
   * filters.
   */
  private readonly asked = signal(everything);

  private readonly table = load<Reply | undefined>(
    logged('bindTeamPerformanceTable'),
    () => {
      // The object itself travels with the rows through map, so that arrived can tell which
      // request a reply belongs to.
      const asked = this.asked();
      const { from, masters, to, type } = asked;
      return this.service[kinds[type].table](...this.asker, masters, from, to).pipe(
        map((reply) => ({ asked, rows: rowsIn(reply) })),
      );
    },
    undefined,
  );
  private readonly organisation = load<Reply | undefined>(
    logged('bindCourseOrgReport'),
    () => {
      const asked = this.asked();
      const { all, from, item, masters, to, type } = asked;
      // An item with the id 12 sends "12"; without an item the service gets "0" after a view and
      // "" at the start. The table's request has no such parameter.
      const id = item?.id ?? all;
      return this.service[kinds[type].organisation](...this.asker, masters, id, from, to).pipe(
        map((reply) => ({ asked, rows: rowsIn(reply) })),
      );
    },
    undefined,
  );
  /** The results of everybody, for services whose reply lacks the numbers. */
  private readonly allAssessments = load(
    logged('bindAssessmentOrgReport'),
    () => this.service.getTeamAssessmentOrgReport(...this.asker, '0', '', '', ''),
    [],
  );
  private readonly failure = computed(() => this.table.error() ?? this.organisation.error());
  private readonly masterData = load(
    logged('bindMasterData'),
    () => this.service.getMasterData(this.domainID, this.asker[0]),
    [],
  );
  private readonly knownMasters = lastValue(this.masterData);
  private readonly dropdown = load(
    logged('bindteamPerformanceDropdown'),
    () => this.service.getTeamPerformanceDropdown(...this.asker),
    [],
  );

  /** The data that have arrived last. They stay while others load, and if that fails. */
  private readonly arrived = linkedSignal<
    readonly [table: Reply | undefined, organisation: Reply | undefined],
    Arrived | undefined
  >({
    source: () => [this.table.value(), this.organisation.value()],
    computation: ([table, organisation], before) => {
      // After a new view, one reply may be new while the other is missing or still the old one.
      // Their asked objects then differ, and the previous data stay, so the chart never shows
      // beside rows of another request.
      if (!table || table.asked !== organisation?.asked) return before?.value;
      const { asked, rows } = table;
      const { type } = asked;
      const { reports = {} } = before?.value ?? {};
      // Read untracked, so a late reply for everybody doesn't run this again. Only assessments
      // have this fallback.
      const first = type === 2 ? untracked(this.firstAssessments) : undefined;
      // Numbers already shown for this type go before those of everybody.
      const known = reports[type] ?? first;
      const report = readTeamReport(organisation.rows, kinds[type].letter, known);
      // The other type's report is carried along. Going from courses to assessments and back thus
      // finds the earlier course numbers as known.
      return { asked, rows, reports: { ...reports, [type]: report } };
    },
  });
  private readonly firstAssessments = computed(() =>
    readTeamReport(rowsIn(this.allAssessments.value()), 'A'),
  );

  protected readonly types = computed(() =>
    [
      { value: 1, label: this.say('ELEARNORGREPORT') },
      { value: 2, label: this.say('ASSESSORGREPORT') },
      { value: drillDown, label: this.say('DRILLDOWNREPORT') },
    ].filter(({ value }) => value !== drillDown || this.edition().hasDrillDown),
  );
  /**
   * Type 3 takes the rows flagged 1 as well, so the drill-down offers the same items as the course
   * report.
   */
  private readonly items = computed(() =>
    itemsIn(flagged(rowsIn(this.dropdown.value()), this.ddlTeamType() === 2 ? 2 : 1)),
  );
  protected readonly itemChoices = computed(() => [
    { value: '', label: this.say('ALL') },
    ...this.items().map(({ id, text }) => ({ value: id, label: text })),
  ]);
  protected readonly teamMasterArray = computed(() =>
    chooseMasters(this.knownMasters() ?? [], this.chosenMasters(), this.edition().narrows),
  );
  /**
   * An end of undefined makes slice take the whole list. With five masters, two show at first, and
   * all five once hasAllMasters is set.
   */
  protected readonly shownMasters = computed(() =>
    this.teamMasterArray()
      .slice(0, this.hasAllMasters() ? undefined : firstMasters)
      .map(({ master, value }) => ({
        name: master.KeyName,
        value,
        choices: master.FilterCol.map((one) => ({
          value: String(one.MasterDataID),
          label: one.MasterDataName,
        })),
      })),
  );
  protected readonly hasMoreMasters = computed(
    () => this.teamMasterArray().length > this.shownMasters().length,
  );
  /**
   * Hidden masters are sent, too. The values "12", "" and "7" become "12,7" in the learner's
   * editions and "12,0,7," in the portal.
   */
  protected readonly selectedMasterDataIds = computed(() =>
    this.edition().sentMasters(this.teamMasterArray().map(({ value }) => value)),
  );

  /**
   * Compares with undefined because a drill-down for all courses is an object whose item is
   * undefined.
   */
  protected readonly isDrillDown = computed(() => this.levels() !== undefined);
  /**
   * Prefers the filters of the data on screen to those being loaded, so the heading changes
   * together with the rows. Before the first pair arrives, it gives the pending ones.
   */
  private readonly shown = computed(() => this.arrived()?.asked ?? this.asked());
  private readonly kind = computed(() => kinds[this.shown().type]);
  protected readonly title = computed(() =>
    this.isDrillDown() ? 'DRILLDOWNREPORT' : this.kind().title,
  );
  /**
   * Stays empty until the dropdown is ready. An open drill-down goes first, and its missing item
   * reads as ALL.
   */
  protected readonly subtitle = computed(() =>
    this.dropdown.isReady() ? ((this.levels() ?? this.shown()).item?.text ?? this.say('ALL')) : '',
  );
  protected readonly report = computed(() => this.arrived()?.reports[this.shown().type]);
  protected readonly figures = computed(() => rowFigures(this.report()?.series ?? [], this.say));
  /**
   * Must stand below both loaders, as fields are initialized in order.
   */
  private readonly parts = [this.table, this.organisation];
  /** Whether new data are loading that will replace the present ones. */
  protected readonly isOutdated = computed(
    () => this.arrived() !== undefined && this.parts.some(({ isLoading }) => isLoading()),
  );
  /**
   * Makes two loaders look like one to the grid: the table's members are kept, and those that
   * depend on both replies are replaced.
   */
  protected readonly rows = {
    ...this.table,
    value: computed(() => {
      // Filters by the type's own id column, RefCourseId or Ref_assestment_id, after turning the
      // cell into text, as item ids are strings.
      const [{ item }, { itemID }] = [this.shown(), this.kind()];
      const { rows = [] } = this.arrived() ?? {};
      return item ? rows.filter((row) => textOf(row[itemID]) === item.id) : rows;
    }),
    status: computed(() => {
      // Once data have arrived, a later failure doesn't take them away. The alert in the
      // constructor reports it instead.
      if (this.arrived()) return 'ready';
      return this.parts.some(({ error }) => error()) ? 'failed' : 'loading';
    }),
    error: computed(() => (this.arrived() ? undefined : this.failure())),
    reload: () => {
      // Repeats just the failed request. The other reply still carries the current asked object,
      // so the two match when the missing one arrives.
      for (const part of this.parts) if (part.error()) part.reload();
      return true;
    },
  };
  /**
   * Uses all arrived rows, not the narrowed ones, so limiting the report to one item doesn't
   * remove columns.
   */
  protected readonly columns = computed(() =>
    tellingColumns(this.arrived()?.rows ?? [], this.say, this.report()?.masters),
  );

  /**
   * Starts anew when shown gives another object. With the same type, order and page size survive
   * and the page goes back to 1.
   */
  protected readonly look = linkedSignal({ source: this.shown, computation: lookAnew });

  constructor() {
    effect(() => {
      // Only failure is tracked. If arrived were tracked, too, new data could trigger the message
      // again. With nothing on screen yet, the grid's failed status tells the user.
      if (this.failure() && untracked(this.arrived)) this.alerts.error('SOMETHING_WENT_WRONG');
    });
  }

  /** Changes the kind of report, and loads it for everything. */
  protected chooseType(type: number): void {
    // Type and item must be set before teamViewReport reads them. Days and user masters keep their
    // values.
    this.ddlTeamType.set(type);
    this.ddlTeamCourse.set('');
    this.teamViewReport();
  }

  protected chooseMaster(at: number, value: string): void {
    // Starts from the full array because chosenMasters may still be empty, and with() throws a
    // RangeError for a position outside the array.
    const chosen = this.teamMasterArray().map((one) => one.value);
    this.chosenMasters.set(chosen.with(at, value));
    if (this.edition().narrows) this.masterData.reload();
  }

  protected teamViewReport(): void {
    // An invalid day would be left out, and the report have too much.
    const unread = this.days().find((day) => !day.isReadable());
    if (unread) {
      unread.focus();
      return;
    }
    this.page().log({
      module: 'TEAMPERFORMANCEREPORT',
      section: 'REPORTMODULE',
      action: 'VIEWREPORT',
      message: 'REPORTSUCCESS',
    });
    const type = this.ddlTeamType();
    // Comparing strings gives the order of days only if they are written year first with fixed
    // widths, so sentDay must come after the check. A first day needs a last day that isn't
    // earlier; the same day passes, as does a last day alone.
    const [from, to] = [this.fromDate(), this.toDate()];
    if (type !== drillDown && from && (!to || from > to)) {
      this.alerts.error('ENDDATEGREATERTHANSTARTDATE', true);
      this.days().at(-1)?.focus();
      return;
    }
    this.alerts.clear(); // clears the message about the last try
    const item = this.items().find(({ id }) => id === this.ddlTeamCourse());
    if (type === drillDown) {
      // Opens the drill-down at once if another report shows. If it is open already, the old
      // heading stays until showLevels has new rows.
      if (!this.isDrillDown()) this.levels.set({ item });
      // Waits for the render, since drill finds the component only when it is in the view.
      afterNextRender(() => void this.showLevels(item), { injector: this.injector });
      return;
    }
    // Closes the drill-down, so title and subtitle come from shown again.
    this.levels.set(undefined);
    // The signal compares by identity, so this literal always counts as a change and starts both
    // requests.
    this.asked.set({
      type: type === 2 ? 2 : 1,
      masters: this.selectedMasterDataIds(),
      item,
      all: '0',
      from: sentDay(from),
      to: sentDay(to),
    });
  }

  /**
   * Opens the report that goes down level by level. Its heading changes when the rows have arrived.
   */
  private async showLevels(item: ReportItem | undefined): Promise<void> {
    // Without the component, or if restart gives a falsy result, the heading stays as it was. An
    // empty id stands for no item.
    if (await this.drill()?.restart(item?.id ?? '')) this.levels.set({ item });
  }

  protected teamReset(): void {
    // The fields are cleared themselves, not just the signals: unreadable text left in one would
    // make teamViewReport stop at its first check.
    for (const day of this.days()) day.clear();
    for (const field of [this.ddlTeamCourse, this.fromDate, this.toDate]) field.set('');
    this.ddlTeamType.set(1);
    this.chosenMasters.set([]);
    this.masterData.reload();
    // Comes last, to read the emptied form. As the type is 1 again, it also leaves the drill-down.
    this.teamViewReport();
  }

  protected printTeamPerformanceChart(element: Element): void {
    // An empty subtitle is left out, so the title doesn't end in a hyphen.
    const title = [this.say(this.title()), this.subtitle()].filter(Boolean).join('-');
    const styles = `assets/${this.domainID}/CSS/custom/style.css`;
    const address = tenantFile(this.session.text(enAppSession.domainUrl), styles);
    void this.page().run('printTeamPerformanceChart', () =>
      this.output.printElement(title, element, address, this.grid()?.printedRows()),
    );
  }

  protected saveChart(format: 'pdf' | 'png'): void {
    const chart = this.chart();
    if (!chart) return;
    // The name follows the report on screen, not the type chosen in the form.
    const name = this.say(this.kind().file);
    void this.page().run('teamExportChart', () => this.output.saveChart(chart, name, format));
  }

  protected allDataTeamPerformance(): void {
    if (this.output.isRefused()) return;
    // These rows are already limited to the shown item, so the sheet has the same ones as the
    // grid's source.
    const rows: readonly ReportRow[] = this.rows.value();
    void this.page().run('allDataTeamPerformance', () =>
      this.exportRows(this.title(), rows, this.columns()),
    );
  }
}
