import { Component, computed, inject, signal, type TemplateRef, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { fileOfTenant } from '#core/file-address';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { reportFields, rowsFor, textOf } from '#data/reports/report-fields';
import type { ReportRow } from '#data/reports/report-filter-util';
import { ReportService } from '#data/reports/report.service';
import type { ReportRequest } from '#protocol/reports/paths';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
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

const attachment = 'RequestFilePath';
/** These stand before what else the server tells. */
const first = ['UserName', 'RequestMessage', 'DescriptionMessage', attachment, 'RequestDate'];
const options: Pick<ReportGridOptions, 'dateFormatCloumn'> = {
  dateFormatCloumn: [
    { Column: 'DateOfJoining', Hours: 0 },
    { Column: 'RequestDate', Hours: 1 },
  ],
};

/** The trainings that learners have asked for. */
@Component({
  selector: 'app-tmsnewrequest-report',
  templateUrl: './tms-new-request-report.component.html',
  styles: '@layer page { app-admin-grid { display: block; margin-top: var(--s3); } }',
  imports: [AdminGrid, FilterBlocks, TranslatePipe],
})
export class TMSNewRequestReportComponent {
  private readonly reportService = inject(ReportService);
  private readonly say = injectSay();
  private readonly export = injectListExport();
  private readonly link = viewChild<TemplateRef<unknown>>('link');

  protected readonly page = openPage('report');
  protected readonly filters: FilterPlan = {
    moduleCode: 'TRAINING',
    reportName: 'CLASSROOMTRAININGNEWREQUESTREPORT',
    api: 'TrainingNewRequest',
    unseen: [...unseen, 'trainingRequestReport'],
    learning: 'REPORT_OF_REQUESTS',
    isOptional: true,
    needsUsers: true,
    load: async (service, domainID) => {
      const { moduleCode, reportName } = this.filters;
      const { reportFilter } = await service.asyncTrainingApi(domainID, moduleCode, reportName);
      if (!reportFilter.length) return undefined;
      const simple = { first: {}, others: 'none' } as const;
      return { learning: reportFields(rowsFor('LI', reportFilter), {}, simple), records: [] };
    },
  };

  private readonly asked = signal<ReportRequest | undefined>(undefined);
  protected readonly found = load(
    ['report', 'TMSNewRequestReportComponent', 'viewReport'],
    () => {
      const asked = this.asked();
      return (
        asked &&
        this.reportService
          .ElearnReports<TrainingRequests | null>(asked, this.filters.api)
          .pipe(map(requestRows))
      );
    },
    [],
  );
  private readonly names = computed(() => {
    const names = columnNames(this.found.value());
    const others = names.filter((name) => !first.includes(name) && !unseen.includes(name));
    return [...first.filter((name) => names.includes(name)), ...others];
  });
  protected readonly columns = computed(() =>
    this.names().map((name): GridColumn<ReportRow> => {
      const title = columnTitle(name, this.say);
      return {
        ...(name === attachment
          ? { field: name, name: title, template: this.link, value: (row) => this.addressOf(row) }
          : gridColumn(name, title, options)),
        isName: name === 'UserName',
        isSpare: !first.includes(name),
      };
    }),
  );

  protected viewReport({ learning, users }: FilterChoice): void {
    const { ReportType: _, ...request }: ReportRequest = { ...users, ...learning };
    const viewMode = request['ViewMode'];
    this.asked.set({ ...request, ...(viewMode !== undefined && { ReportType: viewMode }) });
  }

  protected addressOf(row: ReportRow): string {
    const path = textOf(row[attachment]);
    return path && fileOfTenant(this.page.visitor.domainUrl, path);
  }

  /** All rows, whatever the grid shows of them. */
  protected async download(): Promise<void> {
    const rows = byUser(this.found.value());
    await this.page.run('allDataPerformance', () =>
      this.export('REPORT_TRAINING_REQUESTS', rows, this.columns()),
    );
  }
}
