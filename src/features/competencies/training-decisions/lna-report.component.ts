/*
 * Shows the trainings assigned and requested in a domain, and takes decisions on them by way of a
 * spreadsheet. One load of the report feeds the assigned rows, the open requests picked from them,
 * and the export. A filled-in sheet returns through the import step to postXlsxData, which checks
 * it, sends it, has both reports loaded again and turns the results into messages.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { load, type Loaded, type LogPlace } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { readStatus } from '#data/courses/status';
import { LnaService } from '#data/competencies/lna.service';
import {
  isUndecided,
  type LnaReportRow,
  type RequestedTrainingRow,
} from '#protocol/competencies/needs-analysis';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { MessageLine } from '#ui/message-lines/message-lines';
import { excelFiles, type ImportStep } from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import type { ReadSheet } from '#ui/sheets/read-sheets';
import { saveFile, writeWorkbook } from '#ui/sheets/sheets';
import { Tabs } from '#ui/tabs/tabs';
import { injectEachSheet, rowsSaid, sheetFault } from '../each-sheet';
import { decisionNews, decisionsIn } from './decision-sheet';
import { decisionWorkbook } from './decision-workbook';

const sending: LogPlace = ['uploadexcel', 'uploadexcel', 'post'];

/** Adds the two columns that administrators fill in. */
const withBlanks = (row: LnaReportRow) => ({ ...row, Status: ' ', Remark: ' ' });

/** The number of rows for a tab; undefined until they have arrived. */
const countOf = ({ isReady, value }: Loaded<readonly unknown[]>) =>
  isReady() && { count: value().length };

/** The report on trainings that people need or have requested, with the import of decisions. */
@Component({
  selector: 'app-lna-report',
  templateUrl: './lna-report.component.html',
  styleUrl: './lna-report.component.css',
  imports: [AdminGrid, SheetImport, Tabs, TranslatePipe],
})
export class LnaReportComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly say = injectSay();
  private readonly service = inject(LnaService);

  protected readonly page = openPage('lna', { component: 'reportassinged' });
  /**
   * Uses page, so it has to stay below it: fields are set in the order in which they stand.
   */
  private readonly eachSheet = injectEachSheet(this.page, sending, { reasons: true });
  /**
   * A null answer becomes an empty list. Each row then gets a single space as Status and Remark,
   * so both columns are in the export, yet decisionsIn treats them as missing until somebody fills
   * them in.
   */
  protected readonly ReportData = this.page.load(
    'Get',
    () =>
      this.service
        .getReportAssingedData(this.page.visitor.domainID)
        .pipe(map((rows: LnaReportRow[] | null) => (rows ?? []).map(withBlanks))),
    [],
  );
  protected readonly ReportRequestedData = load(
    ['lna', 'reportrequested', 'Get'],
    () => this.service.getReportRequestedData(this.page.visitor.domainID),
    [],
  );
  /** Requests without a decision. */
  protected readonly GetUserRequestedData = {
    ...this.ReportData,
    value: computed(() =>
      this.ReportData.value().filter(
        (row) => row.ReportType?.toLowerCase() === 'self' && isUndecided(row),
      ),
    ),
  };
  /**
   * A person without a name shows under the user code.
   */
  protected readonly columns: readonly GridColumn<RequestedTrainingRow>[] = [
    { field: 'UserName', title: 'NAME', text: ({ UserCode, UserName }) => UserName ?? UserCode },
    { field: 'UserCode', title: 'USER_CODE', isSpare: true },
    { field: 'TrainingName', title: 'TRAINING' },
  ];
  protected readonly decidedColumns: readonly GridColumn<RequestedTrainingRow>[] = [
    ...this.columns,
    {
      field: 'RequestStatus',
      title: 'STATUS',
      // The test for an open request goes first, so readStatus gets only the statuses of decided
      // ones.
      text: (row) =>
        this.say(isUndecided(row) ? 'TRAINING_UNDECIDED' : readStatus(row.RequestStatus).text),
    },
    { field: 'AdminRemark', title: 'TRAINING_REMARK', isSpare: true },
  ];
  /**
   * Holds the key of one of the tabs below.
   */
  protected readonly shown = signal('assigned');
  /**
   * Until its rows have arrived, countOf gives false, and spreading false adds nothing. The tab
   * then has no count at all, which differs from a count of 0.
   */
  protected readonly tabs = computed(() => [
    { key: 'assigned', text: 'TRAININGS_ASSIGNED', ...countOf(this.ReportData) },
    { key: 'requested', text: 'TRAININGS_ASKED', ...countOf(this.ReportRequestedData) },
  ]);

  protected readonly rule = excelFiles;
  protected readonly steps: readonly ImportStep[] = [
    {
      name: sending,
      button: 'DECISIONS_UPLOAD',
      staysWhen: 'always',
      // The step hands over the file; eachSheet reads it and passes postXlsxData a sheet, whose
      // messages go back the same way.
      run: (file) => this.eachSheet(file, (sheet) => this.postXlsxData(sheet)),
    },
  ];

  /** Exports all rows, whatever the lists show. Requests without a decision come first. */
  protected async save(): Promise<void> {
    // The filter keeps the row objects themselves, so includes can compare them by identity. A row
    // is thus either among the open ones or among the others, and none is exported twice.
    const open = this.GetUserRequestedData.value();
    const others = this.ReportData.value().filter((row) => !open.includes(row));
    await this.page.run('export', async () => {
      // The export puts the import's columns first, so the saved file can be filled in and
      // uploaded again.
      const book = await writeWorkbook([decisionWorkbook([...open, ...others])]);
      await saveFile(this.device, `${this.say('TRAININGS_ASSIGNED')}.xlsx`, book);
    });
  }

  private async postXlsxData({ rows }: ReadSheet): Promise<readonly MessageLine[]> {
    const sheet = decisionsIn(rows, this.page.visitor.domainID);
    // A fault ends the work before any request: one bad row keeps the whole sheet from being sent.
    if (sheet.fault) return [sheetFault(sheet.fault)];
    const request = this.service.postTrainingAcceptanceXlsxData({ training: sheet.training });
    // Decisions may have been saved though no answer came.
    const reply = await firstValueFrom(request).finally(() => {
      // The callback of finally runs after a success and after a failure, and hands the outcome
      // on. An error therefore still reaches the caller, while both lists are asked for again.
      this.ReportData.reload();
      this.ReportRequestedData.reload();
    });
    // The sheet goes along because decisionNews takes the row numbers from it, by the position of
    // each result.
    return decisionNews(rowsSaid(reply), sheet);
  }
}
