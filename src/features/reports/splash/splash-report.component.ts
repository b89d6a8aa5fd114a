/*
 * Shows one of three splash reports, with user masters to narrow its learners. The route's
 * `report` value selects the texts, names the load and names the service method to call. The
 * report loads at once for no chosen masters; ticks change only `chosen`, which is sent when
 * `search` runs. New rows in `found` then renew the columns and the page sizes, while changes made
 * in the grid come back through `change`.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { firstLook, type GridLook, pageSizes } from '#ui/admin-grid/grid-rows';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { MasterPicker } from '#ui/master-picker/master-picker';
import { ticksIn } from '#ui/master-picker/narrow-masters';
import { columnsAsSent } from '#ui/report-grid/report-columns';
import { stepsFor } from './page-steps';
import { type SplashReport, SplashReportService } from './splash-report.service';

const words = {
  getIndivisualSplashReport: { title: 'SPLASH_REPORT', about: 'SPLASH_REPORT_ABOUT' },
  getIndivisualSplashSummaryReport: {
    title: 'SPLASH_SUMMARY_REPORT',
    about: 'SPLASH_SUMMARY_REPORT_ABOUT',
  },
  getSplashOrgReport: {
    title: 'SPLASH_ORGANISATION_REPORT',
    about: 'SPLASH_ORGANISATION_REPORT_ABOUT',
  },
} as const satisfies Readonly<Record<SplashReport, object>>;

interface ReportView {
  readonly look: GridLook;
  readonly sizes: number[];
}

/** A report on answers to the tenant's splash pages. At first it has all learners. */
@Component({
  selector: 'app-admin-splashreport',
  templateUrl: './splash-report.component.html',
  styles: `
    @layer page {
      app-admin-grid {
        display: block;
        margin-top: var(--s4);
      }
    }
  `,
  imports: [AdminGrid, LoadFailed, MasterPicker, TranslatePipe],
})
export class SplashReportComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly splashReportService = inject(SplashReportService);

  protected readonly page = openPage('splashreport');
  /**
   * Read once, from the snapshot. Field initialisers run in order, so this must stay above `words`
   * and `found`, which use it.
   */
  private readonly report = inject(ActivatedRoute).snapshot.data['report'] as SplashReport;
  protected readonly words = words[this.report];

  /**
   * Starts as an empty list and is asked for up to three times. The report does not wait for it,
   * so it also shows when the masters fail.
   */
  protected readonly masters = load(
    ['Audience Management', 'AudeinceManagement', 'bindMasterData'],
    () => {
      const { domainID, id } = this.page.visitor;
      return this.splashReportService.getMasterData(domainID, id);
    },
    [],
    { retries: 2 },
  );
  protected readonly ticked = signal<ReadonlySet<string>>(new Set());
  /**
   * Joins the ticked ids with a comma after each, also the last: 103 and 205 give "103,205,". No
   * ticks give an empty text, the same as the first load sends.
   */
  private readonly chosen = computed(() =>
    this.masters
      .value()
      .flatMap((master) => ticksIn(master, this.ticked()))
      .map((id) => `${id},`)
      .join(''),
  );

  protected readonly found = this.page.load(this.report, () => this.request(''), []);
  protected readonly columns = computed(() => columnsAsSent(this.found.value(), this.say));
  /** Whether the screen is wide. Phones show ten cards on a page. */
  protected readonly isWide = innerWidth >= 768;
  /** How the report shows. A longer one has longer pages, and begins with the size in use. */
  protected readonly view = linkedSignal<readonly object[], ReportView>({
    source: () => this.found.value(),
    computation: ({ length }, before) => {
      if (!this.isWide) return { look: firstLook, sizes: pageSizes(length) };
      // The size in use carries over from the previous view, or is 10 at first. A first result of
      // 125 rows offers 10, 50, 100 and 125 and uses 100; 30 rows after that offer just 30 and
      // keep 100 for later.
      const { size, sizes } = stepsFor(length, before?.value.look.size || 10);
      return { look: { ...firstLook, size }, sizes };
    },
  });
  /** The page sizes on offer. All that the filters find stands on one page. */
  protected readonly sizes = computed(() => {
    const { look, sizes } = this.view();
    const isFiltered = Object.values(look.wanted).some((text) => text.trim());
    return () => (isFiltered ? [] : sizes);
  });

  /** Loads the report. After a failure the earlier one stays. */
  protected async search(): Promise<void> {
    const rows = await this.page.run(this.report, () => ask(this.request(this.chosen())));
    // An empty list is truthy, so a search that finds nothing still replaces the rows.
    if (rows) this.found.set(rows);
  }

  protected change(look: GridLook): void {
    this.view.update(({ sizes }) => ({ look, sizes }));
  }

  private request(masterDataIDs: string) {
    const { domainID, id } = this.page.visitor;
    // The three operations share one signature. User and domain are both numbers, so the compiler
    // would not notice if they changed places.
    return this.splashReportService[this.report](id, domainID, masterDataIDs);
  }
}
