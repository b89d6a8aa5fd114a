/*
 * Offers one import step, which handles the sheets of the chosen workbook one at a time. Each
 * sheet is checked first, and only one without faults is sent to the server. Both the faults and
 * the server's answer become lines, which the shared import code gathers into the step's result.
 */
import { Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { saysNo } from '#protocol/says-no';
import { ImportPage } from '#ui/sheet-import/import-page';
import type { ImportStep } from '#ui/sheet-import/import-step';
import type { ReadSheet } from '#ui/sheets/read-sheets';
import { CompetencyImportService } from '../competency-import.service';
import { injectEachSheet } from '../each-sheet';
import { frameworkIn } from './framework-sheet';

const sending = ['uploadexcel', 'postXlsxDataa', 'post'] as const;

/** The page that imports types, competencies and levels from a workbook, sheet by sheet. */
@Component({
  selector: 'app-competancyproficiencyimport',
  template: `
    <app-import-page
      heading="COMPETENCY_IMPORT"
      about="COMPETENCY_IMPORT_TEXT"
      template="//Download/CompetencyProficiencyMasterImport.xlsx"
      [page]="page"
      [steps]="steps"
    />
  `,
  imports: [ImportPage],
})
export class CompetencyProficiencyImportComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(CompetencyImportService);

  protected readonly page = openPage('competancyproficiencyimport');
  /**
   * Needs the page, so it must stay below that field.
   */
  private readonly eachSheet = injectEachSheet(this.page, sending);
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
    // A blocking fault also opens a dialog. It isn't awaited, so the lines appear without waiting
    // for the user to close it.
    for (const { isBlocking, row, text } of faults)
      if (isBlocking)
        void this._base._modalService.error(this.say('IN_SHEET_ROW', { name, row, text }));
    // One fault keeps the whole sheet from being sent, including its sound rows.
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
    // A failed request is not caught here. It rejects, and the caller turns it into a line for
    // this sheet and goes on with the next.
    const word = await firstValueFrom(this.service.uploadCompetency(request));
    const text = word || this.say('SOMETHING_WENT_WRONG');
    // Counts as done only if the reply contains "success" in any case and saysNo() finds no
    // refusal in it. An empty reply is thus a refusal, shown with the general text.
    return [{ text, isRefusal: saysNo(word) || !/success/i.test(word) }];
  }
}
