/*
 * Shows and exports the report by types of users from the criteria that the filter page stored.
 * The loaded rows determine the columns, and rows and columns together give the texts of the
 * table. Cells are told apart by position: columns 1 to 4 become "True" or "False", except in the
 * last row, which keeps its totals. The export applies the same rule through a cell hook.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { columnsAsSent } from '#ui/report-grid/report-columns';
import { injectListExport } from '#ui/sheets/list-export';
import { LearningPathReportService } from './learning-path-report.service';
import { criteriaOrFilters } from './path-criteria';
import { sheetColumns, typeCells, typeTexts } from './report-cells';

/** The report on learning paths by types of users. Its last row has the server's totals. */
@Component({
  selector: 'app-lpusertypewisereport-list',
  templateUrl: './lp-user-type-wise-report.component.html',
  styles: `
    @layer page {
      .total td {
        font-weight: 600;
      }
    }
  `,
  imports: [EmptyState, PageLink, TranslatePipe, Waiting],
})
export class LPUserTypeWiseReportComponent extends BaseComponent {
  private readonly export = injectListExport();
  private readonly reportService = inject(LearningPathReportService);
  private readonly say = injectSay();

  protected readonly page = openPage('lpusertypewisereport', {
    component: 'LPUserTypeWiseReportComponent',
  });
  private readonly back = ['learningpathreport/filter', 'usertypeassignment'];
  protected readonly backAddress = this._base._navigation.addressOf(this.back);
  private readonly criteria = criteriaOrFilters('LPUSERWISEASSIGNREPORT', this.back);
  protected readonly rows = this.page.load(
    'getUserTypeWiseAssignmentData',
    () => {
      if (!this.criteria) return undefined;
      const { selectedUserType, tagSearch } = this.criteria;
      const { domainID } = this.page.visitor;
      // The joined names go out as `LPName` and the joined ids as `UserType`. Either may be empty,
      // and the service then leaves it out.
      return this.reportService.getUserTypeWiseAssignmentData(
        domainID,
        tagSearch,
        selectedUserType,
      );
    },
    [],
  );
  protected readonly columns = computed(() => columnsAsSent(this.rows.value(), this.say));
  protected readonly lines = computed(() => {
    // The order of these names matters, since `typeTexts` finds the columns of types by their
    // index.
    const names = this.columns().map(({ field }) => field);
    // This is -1 without rows, which does no harm as the callback below then never runs. A single
    // row counts as the totals.
    const last = this.rows.value().length - 1;
    return this.rows.value().map((row, i) => typeTexts(row, names, i === last));
  });

  protected async saveRows(): Promise<void> {
    // Read once, so that the exported rows and the number of the totals row agree. The head is row
    // 0 in the sheet, so with 2 rows the totals are in row 2, which is `rows.length`.
    const rows = this.rows.value();
    await this.page.run('exportToExcel', () =>
      this.export(
        'LPUSERTYPEWISEASSIGNREPORT',
        rows,
        sheetColumns(this.columns()),
        undefined,
        typeCells(rows.length),
      ),
    );
  }
}
