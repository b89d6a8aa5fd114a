/*
 * Shows the rows that a report page has loaded and exports them to a workbook. The parent owns the
 * page visit and the rows and passes them in; this component derives the columns from the rows, so
 * the grid and the workbook share one set of columns. The export runs through the parent's page
 * visit, whose busy state disables the button.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NavigationService } from '#core/navigation.service';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import type { PathReportRow } from '#protocol/reports/path-reports';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import type { LoadedRows } from '#ui/admin-grid/grid-rows';
import { PageLink } from '#ui/page-link';
import { columnsAsSent } from '#ui/report-grid/report-columns';
import { injectListExport } from '#ui/sheets/list-export';
import { dashInSecond, sheetColumns } from './report-cells';

/** The list of a report on learning paths, with a link back to its filters. */
@Component({
  selector: 'app-path-report',
  template: `
    <div class="page-head global_header">
      <h1 class="adminglobal_page_header">{{ title() | translate }}</h1>
      <a [appLink]="backAddress()">{{ 'REPORT_OTHER_FILTERS' | translate }}</a>
    </div>
    <app-admin-grid emptyTitle="NO_REPORT_ROWS" [columns]="columns()" [rows]="rows()">
      <button class="ant-btn" type="button" [disabled]="page().busy()" (click)="saveRows()">
        {{ 'EXPORT' | translate }}
      </button>
    </app-admin-grid>
  `,
  host: { '[attr.title]': 'null' }, // the title is shown within, not as a tooltip
  imports: [AdminGrid, PageLink, TranslatePipe],
})
export class PathReport {
  private readonly export = injectListExport();
  private readonly navigation = inject(NavigationService);
  private readonly say = injectSay();

  readonly page = input.required<PageVisit>();
  readonly title = input.required<string>();
  /** The address of the filter page, as words. */
  readonly back = input.required<readonly string[]>();
  /**
   * Holds the loader's object, not the rows themselves: `rows()` gives the object and
   * `rows().value()` the current rows.
   */
  readonly rows = input.required<LoadedRows<PathReportRow>>();

  /**
   * Required inputs can't be read while the fields are initialised. `computed` delays the reading
   * until the template asks for the value.
   */
  protected readonly backAddress = computed(() => this.navigation.addressOf(this.back()));
  protected readonly columns = computed(() => columnsAsSent(this.rows().value(), this.say));

  protected async saveRows(): Promise<void> {
    // The hook puts "-" for an empty, zero or false value in the second column. A 0 in the third
    // column stays 0.
    await this.page().run('exportToExcel', () =>
      this.export(
        this.title(),
        this.rows().value(),
        sheetColumns(this.columns()),
        'LearningPathName',
        dashInSecond,
      ),
    );
  }
}
