import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { CompetencyImportService } from '#data/competencies/competency-import.service';
import { excelFiles, type ImportStep } from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import type { ReadSheet } from '#ui/sheets/read-sheets';
import { injectEachSheet } from '../each-sheet';
import { frameworkIn } from './framework-sheet';

const sending = ['uploadexcel', 'postXlsxDataa', 'post'] as const;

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
      template="//Download/CompetencyProficiencyMasterImport.xlsx"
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
  private readonly eachSheet = injectEachSheet(this.page, sending);
  protected readonly rule = excelFiles;
  protected readonly steps: readonly ImportStep[] = [
    {
      name: sending,
      button: 'IMPORT_COMPETENCIES',
      staysWhen: 'always',
      run: (file) => this.eachSheet(file, (sheet) => this.take(sheet)),
    },
  ];

  private async take({ name, rows }: ReadSheet) {
    const { faults, records } = frameworkIn(rows);
    for (const { isBlocking, row, text } of faults)
      if (isBlocking)
        void this._base._modalService.error(this.say('IN_SHEET_ROW', { name, row, text }));
    if (faults.length)
      return faults.map(({ row, strong, text }) => ({
        row,
        strong,
        text: this.say(text),
        isRefusal: true,
      }));
    const request = {
      JsonImportData: JSON.stringify(records),
      Ref_Domain_ID: String(this.page.visitor.domainID),
    };
    const word = await firstValueFrom(this.service.uploadCompetency(request));
    const text = word || this.say('SOMETHING_WENT_WRONG');
    return [{ text, isRefusal: !/success/i.test(word) }];
  }
}
