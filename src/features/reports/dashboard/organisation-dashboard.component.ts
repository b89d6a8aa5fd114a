/*
 * Shows an organisation's learning figures in tabs, limited by a range of days, and lets the user
 * export the courses or print what is open. Each kind of figures has its own query signal and
 * loader, created once with the component. A click on a tab or a change of the days goes through
 * listClick, which sets the query of the open kind alone. The loader reacts to that query, and the
 * computed signals turn its latest value into groups for the template.
 */
import {
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { lastValue } from '#core/last-value';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { lastingReason } from '#core/refusal';
import { injectSay } from '#core/say';
import { listOf } from '#protocol/list-of';
import type { OrganisationStatistics } from '#protocol/reports/dashboard';
import { RangeField } from '#ui/day-field/range-field';
import { EmptyState } from '#ui/empty-state/empty-state';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { CompanyHead } from '#ui/print/company-head';
import { ReportOutput } from '#ui/print/report-output';
import { Tabs } from '#ui/tabs/tabs';
import { DashboardExcelExportService } from './dashboard-excel-export.service';
import { Measures } from './measures';
import { OrganisationDashboardService } from './organisation-dashboard.service';
import { kindOf, kinds, statisticsOf } from './statistics';

/** Tenants whose stylesheets know their dashboard by a class. */
const domainClassData: Readonly<Record<string, string>> = {
  20171: 'cls_Ostra',
  20185: 'cls_V9',
};

/**
 * What one kind of figures was last asked for. Both days may be empty, as they are at the start.
 */
interface Asked {
  readonly type: string;
  readonly from: string;
  readonly to: string;
}

/** The dashboard of an organisation's learning, with a tab for each kind. */
@Component({
  selector: 'app-index-dashboard',
  host: { '[class]': 'domainClass' },
  templateUrl: './organisation-dashboard.component.html',
  styleUrl: './organisation-dashboard.component.css',
  imports: [
    CompanyHead,
    EmptyState,
    FormField,
    FormRow,
    LoadFailed,
    Measures,
    RangeField,
    Tabs,
    TranslatePipe,
    Waiting,
  ],
})
export class OrganisationDashboardComponent extends BaseComponent {
  private readonly service = inject(OrganisationDashboardService);
  private readonly excelService = inject(DashboardExcelExportService);
  private readonly output = inject(ReportOutput);
  private readonly say = injectSay();
  private readonly printed = viewChild.required<ElementRef<HTMLElement>>('printed');

  protected readonly page = openPage('dashboard', { component: 'index.omponent' });
  private readonly domainID = this.page.visitor.domainID;
  protected readonly domainClass = domainClassData[this.domainID] ?? '';

  protected readonly tabList = kinds;
  protected readonly selectedItem = signal('OVERALL');
  protected readonly range = form(signal({ days: { from: '', to: '' } }));
  /**
   * Compared by content, so that a new object with the same two days doesn't count as a change and
   * cause another request.
   */
  private readonly days = computed(() => this.range.days().value(), {
    equal: (one, other) => one.from === other.from && one.to === other.to,
  });

  /** The numbers of each kind. They load independently of the open tab. */
  private readonly statistics = new Map(kinds.map(({ key }) => [key, this.figures()]));
  /**
   * Follows the open tab to the signals of its kind. The map has an entry for whatever kindOf
   * returns, since that is one of the kinds from which the map was made. The ask function is left
   * out, as listClick is the way to set a query.
   */
  protected readonly shown = computed(() => {
    const kind = kindOf(this.selectedItem());
    const { ask: _, ...figures } = this.statistics.get(kind.key) ?? this.figures();
    return { kind, ...figures };
  });
  /**
   * Before the first reply the empty object yields no groups.
   */
  protected readonly groups = computed(() => {
    const { kind, latest, loaded } = this.shown();
    // After a failure the numbers of all organisations are left out, since they may be for other
    // days.
    const { global: _, ...own } = kind;
    return statisticsOf(latest() ?? {}, loaded.error() ? own : kind, this.say);
  });
  /**
   * Turns false after a failed request too, because the groups then lack the numbers of all
   * organisations.
   */
  protected readonly isCompared = computed(() =>
    this.groups().some(({ measures }) => measures.some(({ global }) => global !== undefined)),
  );
  /** Whether the numbers that show may be for other days than the chosen ones. */
  protected readonly isOutdated = computed(() => {
    const { error, isLoading } = this.shown().loaded;
    return isLoading() || error() !== undefined;
  });
  /**
   * A lasting refusal is told apart from other failures, as asking again would not help there.
   */
  protected readonly isRefused = computed(
    () => lastingReason(this.shown().loaded.error()) === 'NO_ACCESS_TO_THIS',
  );

  constructor() {
    super();
    const title = this.say('DASHBOARD');
    const [name, icon] = ['dashboard', 'breadCrumb_dashboard'];
    this._base._breadCrumbService.add(title, name, title, name, icon, true, true);
    // The first run asks for the opening tab, later runs follow the days. Without untracked, the
    // effect would also depend on selectedItem, and every change of tab would ask twice: once from
    // the click and once from here.
    effect(() => {
      this.days();
      untracked(() => this.listClick(this.selectedItem()));
    });
  }

  /**
   * Makes the separate state for one kind. As kinds share nothing, a late reply for one tab can't
   * replace the figures of another.
   */
  private figures() {
    const asked = signal<Asked | undefined>(undefined);
    const loaded = load<OrganisationStatistics>(
      ['indexmodule', 'index.omponent', 'GetDashboardData(Type) '],
      () => {
        const query = asked();
        // Until its tab is first opened, a kind has no query and so sends no request.
        if (!query) return undefined;
        const { from, to, type } = query;
        return this.service.getOrganisationStatistics(this.domainID, type, from, to);
      },
      {},
    );
    return { ask: (query: Asked) => asked.set(query), loaded, latest: lastValue(loaded) };
  }

  /**
   * The tab is selected before its figures arrive, so it is active at once. The days are read at
   * the time of the click, which brings a tab up to date if they changed while another was open.
   * Each call makes a new query object, so choosing the same tab again also counts as a change.
   */
  protected listClick(type: string): void {
    this.selectedItem.set(type);
    this.statistics.get(kindOf(type).key)?.ask({ type, ...this.days() });
  }

  protected exportCourseOrgReport(): void {
    // Must come before the request, so that a refused output doesn't fetch rows for nothing.
    if (this.output.isRefused()) return;
    void this.page.run('exportCourseOrgReport', async () => {
      const rows = await ask(this.service.getCourseOrganisationalReport(this.domainID));
      // The reply can be null if there are no courses, whereas the export maps over its rows and
      // needs a list.
      await this.excelService.exportAsExcelFile(listOf(rows), this.say('COURSEORGREP'));
    });
  }

  protected printDiv(): void {
    // Printing takes the tenant's own stylesheet, whose path holds the domain's number, such as
    // /assets/20171/CSS/custom/style.css. The title names the open kind, so printed tabs can be
    // told apart.
    const { domainUrl } = this.page.visitor;
    const stylesheet = `${domainUrl}/assets/${this.domainID}/CSS/custom/style.css`;
    const title = `${this.say('DASHBOARD')} - ${this.say(this.shown().kind.text)}`;
    void this.page.run('printDiv', () =>
      this.output.printElement(title, this.printed().nativeElement, stylesheet),
    );
  }
}
