import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { CompetencyImportService } from '#data/competencies/competency-import.service';
import type { CompetencyImportRow } from '#protocol/competencies/competencies';
import type { MessageLine } from '#ui/message-lines/message-lines';
import { excelFiles, type ImportStep, type StepResult } from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { readSheets } from '#ui/sheets/read-sheets';
import { frameworkIn } from './framework-sheet';

/** Takes in types, competencies and their levels. Each sheet is checked and sent by itself. */
@Component({
  selector: 'app-competancyproficiencyimport',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ 'COMPETENCY_IMPORT' | translate }}</h1>
        <p>{{ 'COMPETENCY_IMPORT_TEXT' | translate }}</p>
      </div>
    </div>
    <app-sheet-import
      template="/Download/CompetencyProficiencyMasterImport.xlsx"
      [page]="page"
      [rule]="rule"
      [steps]="steps"
    />
  `,
  imports: [SheetImport, TranslatePipe],
})
export class CompetencyProficiencyImportComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(CompetencyImportService);

  protected readonly page = openPage('competancyproficiencyimport');
  protected readonly rule = excelFiles;
  protected readonly steps: readonly ImportStep[] = [
    {
      name: ['uploadexcel', 'postXlsxDataa', 'post'],
      button: 'IMPORT_COMPETENCIES',
      staysWhen: 'always',
      run: (file) => this.take(file),
    },
  ];

  private async take(file: File): Promise<StepResult> {
    const lines: MessageLine[] = [];
    for (const { name, rows } of await readSheets(file)) {
      const { faults, records } = frameworkIn(rows);
      for (const { isBlocking, row, text: fault } of faults) {
        const text = row
          ? this.say('IN_SHEET_ROW', { name, row, text: this.say(fault) })
          : this.say('IN_SHEET', { name, text: fault });
        if (isBlocking) void this._base._modalService.error(text);
        lines.push({ text, isRefusal: true });
      }
      if (!faults.length) lines.push(await this.send(name, records));
    }
    return { isPassed: lines.every(({ isRefusal }) => !isRefusal), lines };
  }

  private async send(name: string, records: readonly CompetencyImportRow[]): Promise<MessageLine> {
    const request = {
      JsonImportData: JSON.stringify(records),
      Ref_Domain_ID: String(this.page.visitor.domainID),
    };
    try {
      const word = await firstValueFrom(this.service.uploadCompetency(request));
      const text = word || this.say('SOMETHING_WENT_WRONG');
      return { text: this.say('IN_SHEET', { name, text }), isRefusal: !/success/i.test(word) };
    } catch (error) {
      this.page.report(error, ['uploadexcel', 'postXlsxDataa', 'post']);
      const text = this.say('SOMETHING_WENT_WRONG');
      return { text: this.say('IN_SHEET', { name, text }), isRefusal: true };
    }
  }
}
