/*
 * Imports a workbook of job forms in a single step that the shared import page runs. The file is
 * read into sheets, which `formsIn` turns into either a fault or a record as JSON text. Names that
 * match nothing in the workbook are put to the user before the record is sent. The server's reply
 * is then looked up in a table of known outcomes, and errors that come from sheer size turn into
 * advice to import less.
 */
import { Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { replyText } from '#protocol/reply-text';
import { ImportPage } from '#ui/sheet-import/import-page';
import {
  type ImportStep,
  type Progress,
  refused,
  type StepResult,
} from '#ui/sheet-import/import-step';
import { readSheets } from '#ui/sheets/read-sheets';
import { type FormsFault, formsIn, type LooseName } from './forms-sheet';
import { OjtFormService } from './ojt-form.service';

/**
 * Keyed by the reply in capitals. A reply that isn't a key here counts as a failure.
 */
const outcomes: Readonly<Record<string, string>> = {
  OJTFORMMODIFIED: 'Form Modified Successfully!!',
  OJTFORMADDED: 'Form Addedd Successfully!!',
};
/** How many characters a server may find too many at once. */
const large = 10_000_000;

/** The page that imports forms for learning at work, with their task groups and tasks. */
@Component({
  selector: 'app-ojtexcel',
  template: `
    <app-import-page
      heading="JOB_FORMS_IMPORT"
      about="JOB_FORMS_IMPORT_ABOUT"
      template="//Download/Form_Import_Sheet.xlsx"
      [page]="page"
      [steps]="steps"
    />
  `,
  imports: [ImportPage],
})
export class OjtExcelComponent extends BaseComponent {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly say = injectSay();
  private readonly service = inject(OjtFormService);

  protected readonly page = openPage('ojtexcel');
  protected readonly steps: readonly ImportStep[] = [
    {
      name: 'getexceldata',
      button: 'IMPORT_JOB_FORMS',
      failure: 'Something went wrong!!',
      staysWhen: 'not passed',
      run: (file, progress) => this.getexceldata(file, progress),
    },
  ];

  private async getexceldata(file: File, progress: Progress): Promise<StepResult> {
    const sheets = await readSheets(file);
    // Stays 0 until the record is about to be sent, so an earlier error isn't put down to the size
    // unless it is a `RangeError`.
    let size = 0;
    try {
      const { fault, looseNames, record, rowCount } = formsIn(sheets, this.page.visitor.domainID);
      if (fault) return this.refusal(fault);
      const loose = looseNames.map((one) => this.lineOf(one));
      if (loose.length && !(await this.mayLose(loose))) return refused(loose);
      size = record.length;
      // Turns the share sent into a count of rows: 0.5 of 5 rows shows as 2 of 5.
      const show = (share: number) => progress(Math.floor(share * rowCount), rowCount);
      const reply = await firstValueFrom(this.service.importForms(record, show));
      const text = outcomes[replyText(reply).trim().toUpperCase()];
      return text ? { isPassed: true, lines: [{ text }] } : refused(['Something went wrong!!']);
    } catch (error) {
      // An error while a record of 12,000,000 characters is sent leads to the advice, as does a
      // text too long to build. With a smaller record the error goes on to the caller, since fewer
      // forms wouldn't help.
      if (size < large && !(error instanceof RangeError)) throw error;
      this.page.report(error, 'getexceldata');
      return refused(['JOB_FORMS_TOO_MANY']);
    }
  }

  private lineOf({ name, rows, sheet }: LooseName): string {
    return this.say('IN_SHEET_ROW', { name: sheet, row: rows.join(' | '), text: `“${name}”` });
  }

  /** Asks before an import that replaces the content of existing forms. */
  private mayLose(lines: readonly string[]): Promise<boolean> {
    return this.dialogs.confirm('JOB_FORMS_LOOSE', {
      about: [this.say('JOB_FORMS_LOOSE_ABOUT'), '', ...lines].join('\n'),
      button: 'IMPORT_JOB_FORMS',
      isDanger: true,
    });
  }

  /**
   * A fault without a place becomes a line with its bold beginning. One with a place gets sheet
   * and row put before its text and is also shown in a dialog, whose closing isn't awaited.
   */
  private refusal({ place, strong, text }: FormsFault): StepResult {
    if (!place) return { isPassed: false, lines: [{ text, strong, isRefusal: true }] };
    const told = this.say('IN_SHEET_ROW', { ...place, text });
    void this._base._modalService.error(told);
    return refused([told]);
  }
}
