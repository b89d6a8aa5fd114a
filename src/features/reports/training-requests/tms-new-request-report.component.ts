/*
 * Shows the trainings that learners have requested, with filters, a grid and an export. `filters`
 * tells the filter blocks what to load, and their choice arrives in `viewReport`, which asks for
 * the report, joins its lists into rows and unwraps the attachment paths. The rows go into
 * `found`, from which `rows`, the column names and the columns follow. `download` exports those
 * same rows and columns in the order of user ids.
 */
import { Component, computed, inject, signal, type TemplateRef, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ask } from '#core/asked-for';
import { CommonService } from '#core/common.service';
import { fileOfTenant } from '#core/file-address';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { rowsFor, textOf } from '#data/reports/report-fields';
import { type ReportRow, ReportFilterUtil } from '#data/reports/report-filter-util';
import { ReportService } from '#data/reports/report.service';
import type { ReportRequest } from '#protocol/reports/paths';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { firstLook, type GridColumn, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { FilterBlocks, type FilterChoice, type FilterPlan } from '#ui/report-frame/filter-blocks';
import {
  columnNames,
  columnTitle,
  gridColumn,
  type ReportGridOptions,
} from '#ui/report-grid/report-columns';
import { injectListExport } from '#ui/sheets/list-export';
import { unseen } from '../user-columns';
import { byUser, requestRows, type TrainingRequests } from './request-rows';

const api = 'TrainingNewRequest';
const attachment = 'RequestFilePath';
/** The columns that stand first. */
const first = ['UserName', 'RequestMessage', 'DescriptionMessage', attachment, 'RequestDate'];
const options: Pick<ReportGridOptions, 'dateFormatCloumn'> = {
  dateFormatCloumn: [
    { Column: 'DateOfJoining', Hours: 0 },
    { Column: 'RequestDate', Hours: 1 },
  ],
};

/** The report on trainings that learners have requested. */
@Component({
  selector: 'app-tmsnewrequest-report',
  templateUrl: './tms-new-request-report.component.html',
  styles: '@layer page { app-admin-grid { display: block; margin-top: var(--s3); } }',
  imports: [AdminGrid, FilterBlocks, TranslatePipe],
})
export class TMSNewRequestReportComponent {
  private readonly common = inject(CommonService);
  private readonly reportService = inject(ReportService);
  private readonly say = injectSay();
  private readonly export = injectListExport();
  /**
   * Undefined until the view exists. `columns` reads it as a signal, so the attachment column gets
   * its template once that is there.
   */
  private readonly link = viewChild<TemplateRef<unknown>>('link');

  protected readonly page = openPage('report', { component: 'TMSNewRequestReportComponent' });
  protected readonly filters: FilterPlan = {
    moduleCode: 'TRAINING',
    reportName: 'CLASSROOMTRAININGNEWREQUESTREPORT',
    api,
    unseen: [...unseen, 'trainingRequestReport'],
    learning: 'REPORT_OF_REQUESTS',
    isOptional: true,
    needsUsers: true,
    load: async (service, domainID) => {
      // `this.filters` is still being assigned here, but this function reads it only when called,
      // after the field is set.
      const { moduleCode, reportName } = this.filters;
      const { reportFilter } = await service.asyncTrainingApi(domainID, moduleCode, reportName);
      // No definitions give undefined rather than an empty block.
      if (!reportFilter.length) return undefined;
      const simple = { first: {}, others: 'none' } as const;
      return {
        learning: ReportFilterUtil.dynamicFieldsCreate(rowsFor('LI', reportFilter), {}, simple),
        records: [],
      };
    },
  };

  /** The rows; undefined before the first search. */
  protected readonly found = signal<readonly ReportRow[] | undefined>(undefined);
  protected readonly rows = rowsAtHand(computed(() => this.found() ?? []));
  /** The state of the list, which a new search keeps. */
  protected readonly look = signal(firstLook);
  private readonly names = computed(() => {
    const names = columnNames(this.rows.value());
    const others = names.filter((name) => !first.includes(name) && !unseen.includes(name));
    // Leading columns keep the order of `first` and appear only if the rows have them; the others
    // follow, without the unseen ones. Rows with City, RequestDate and UserName give UserName,
    // RequestDate, City, provided City is not unseen.
    return [...first.filter((name) => names.includes(name)), ...others];
  });
  protected readonly columns = computed(() =>
    this.names().map((name): GridColumn<ReportRow> => {
      const title = columnTitle(name, this.say);
      // The attachment column shows a link built from the row, and the others get their look from
      // `gridColumn`. Columns outside `first` are marked as spare.
      return {
        ...(name === attachment
          ? { field: name, name: title, template: this.link, value: (row) => this.addressOf(row) }
          : gridColumn(name, title, { ...options, data: this.rows.value() })),
        isName: name === 'UserName',
        isSpare: !first.includes(name),
      };
    }),
  );

  protected async viewReport({ learning, users }: FilterChoice): Promise<void> {
    // A second search is ignored while the page is busy.
    if (this.page.busy()) return;
    // The form's own `ReportType` is dropped, and `ViewMode`, if there is one, is sent in its
    // place as well as under its own key. Where both parts of the choice have a key, the one from
    // `learning` wins.
    const { ReportType: _, ...request }: ReportRequest = { ...users, ...learning };
    const viewMode = request['ViewMode'];
    const asked = { ...request, ...(viewMode !== undefined && { ReportType: viewMode }) };
    // The earlier rows go before the request starts, so they never stand under a newer choice. If
    // the run yields nothing, `found` stays undefined.
    this.found.set(undefined);
    const found = await this.page.run('viewReport', async () => {
      const reply = this.reportService.ElearnReports<TrainingRequests | null>(asked, api);
      // Waits for all paths and keeps the order of the rows. If one path cannot be unwrapped, the
      // whole run fails.
      return Promise.all(requestRows(await ask(reply)).map((row) => this.unwrapped(row)));
    });
    this.found.set(found);
  }

  /** A request has its attachment's path as the upload's reply told it, which may be wrapped. */
  private async unwrapped(row: ReportRow): Promise<ReportRow> {
    const path = textOf(row[attachment]);
    // A row without an attachment is passed on as it is; otherwise a copy gets the readable path,
    // which `addressOf` needs.
    return path ? { ...row, [attachment]: await this.common.decryptUrlString(path) } : row;
  }

  protected addressOf(row: ReportRow): string {
    const path = textOf(row[attachment]);
    // An empty path is returned as it is, so no address is made for a request without a file.
    return path && fileOfTenant(this.page.visitor.domainUrl, path);
  }

  /** Exports all rows, also those that the list's filters hide. */
  protected async download(): Promise<void> {
    // `byUser` returns a sorted copy, so the order on the screen does not change.
    const rows = byUser(this.rows.value());
    await this.page.run('allDataPerformance', () =>
      this.export('REPORT_TRAINING_REQUESTS', rows, this.columns()),
    );
  }
}
