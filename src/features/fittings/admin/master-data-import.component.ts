/*
 * Replaces the data of a chosen calculator by an uploaded workbook, and offers the present data
 * for download. Choosing a calculator rebuilds the import step and resets the sheet. The step
 * uploads the file, passes the place from the reply to a second request, and reads success or
 * failure from that reply's text. As an import takes long, the user may leave meanwhile; failures
 * then go to the global alert instead of the page.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Helpers } from '#core/helpers';
import { openDownload, openExternal } from '#core/open-external';
import { Device } from '#core/device/device';
import { openPage } from '#core/open-page';
import { failureText, isRepeatable, isUnanswered, repeatable } from '#core/refusal';
import { injectSay } from '#core/say';
import { latestDataMissing } from '#protocol/fittings/admin';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { type ImportStep, refused, type StepResult } from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { driveFileAddress } from '../data/server-file-address';
import { BomAdminService } from './bom-admin.service';
import { MappingCodeChoice, noCalculator } from './mapping-code-choice';

/** The page that replaces a calculator's data by a workbook. Only the server reads that. */
@Component({
  selector: 'app-calculator',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ 'MASTER_DATA' | translate }}</h1>
        <p>{{ 'MASTER_DATA_ABOUT' | translate }}</p>
      </div>
      <button class="ant-btn" type="button" [disabled]="page.busy()" (click)="downloadXlsxFile()">
        {{ 'LATEST_DATA' | translate }}
      </button>
    </div>
    <app-sheet-import
      #sheet
      [beside]="chosen()"
      [missing]="chosen().calculatorCode ? '' : 'CALCULATOR_FIRST'"
      [page]="page"
      [steps]="steps()"
    >
      <div class="fields">
        <app-mapping-code-choice
          [codes]="calculatorData"
          [chosen]="chosen()"
          (chosenChange)="chosen.set($event); sheet.startOver()"
        />
      </div>
    </app-sheet-import>
    <p role="status">
      @if (isImporting()) {
        {{ 'IMPORT_TAKES_MINUTES' | translate }}
      }
    </p>
  `,
  styles: '@layer page { [role=status] { margin-top: var(--s2); } }',
  imports: [MappingCodeChoice, SheetImport, TranslatePipe],
})
export class MasterDataImportComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly life = inject(DestroyRef);
  private readonly say = injectSay();
  private readonly service = inject(BomAdminService);

  protected readonly page = openPage('masterdataimport');
  protected readonly calculatorData = this.page.load(
    'getCalCodeList',
    () => this.service.getCalCodeList(this.page.visitor.domainID),
    [],
  );
  protected readonly chosen = signal(noCalculator);
  protected readonly isImporting = signal(false);
  /**
   * Rebuilt for each choice, so the button names the calculator and the step is bound to its code.
   * A later choice can't redirect a running import.
   */
  protected readonly steps = computed((): readonly ImportStep[] => {
    const { calculatorCode } = this.chosen();
    return [
      {
        name: 'postExcelData',
        button: this.say('IMPORT_DATA_OF', { name: calculatorCode }),
        staysWhen: 'not passed',
        goesOn: true,
        run: (file) => this.postExcelData(file, calculatorCode),
      },
    ];
  });

  /**
   * Resolves to a passed or refused result when the server has answered, and rejects when a
   * request fails. Nothing is replaced before the second request.
   */
  private async postExcelData(file: File, calculatorCode: string): Promise<StepResult> {
    Helpers.setLoading(false); // the user can go on to other pages meanwhile
    this.isImporting.set(true);
    try {
      const form = new FormData();
      form.append('uploadFile', file, file.name);
      const upload = firstValueFrom(this.service.ExcelImportProcess(form));
      // Marks a failed upload as one that can be repeated, since it has not changed the
      // calculator's data yet. The import request below has no such mark.
      const FileLocation = replyText(await repeatable(upload));
      if (!FileLocation || FileLocation === 'false') return this.refuse('SHEET_NOT_TAKEN');
      // The name is sent without its white space: 'NORLIN DRAWERS' becomes 'NORLINDRAWERS'.
      const reply = await firstValueFrom(
        this.service.importProcess({
          CalculatorName: calculatorCode.replace(/\s/g, ''),
          CheckProcess: 'MasterProcess',
          FileLocation,
          Ref_Domain_ID: this.page.visitor.domainID,
          Ref_User_ID: this._base._appSessionObject.text(enAppSession.UserAccountID),
        }),
      );
      // '1|Done' gives the word '1' and the message 'Done'. A bare '1' has no message, so the
      // default text is used. Any other word is a refusal, with the server's message if there is
      // one.
      const [word, message] = replyText(reply).split('|');
      if (word !== '1') return this.refuse(message || 'DATA_NOT_REPLACED');
      const text = message || 'DATA_REPLACED';
      this.page.tell(reply, { '*': { type: 'success', text, keep: true, stays: 5000 } });
      return { isPassed: true, lines: [] };
    } catch (error) {
      // With the page gone, nobody would see the thrown error there, so it is also told by an
      // alert. While the page exists, the caller alone shows it.
      if (this.life.destroyed) {
        // An import request without an answer may have changed the data. A lost upload is
        // unanswered as well, but repeatable, so it gets the ordinary failure text.
        const mayHaveWorked = isUnanswered(error) && !isRepeatable(error);
        this.refuse(mayHaveWorked ? 'MAY_HAVE_WORKED' : failureText(error));
      }
      throw error;
    } finally {
      // Runs after a success, a refusal and an error alike, so the note about the waiting time
      // can't stay behind.
      this.isImporting.set(false);
    }
  }

  /** Shows a failure, also if the user has gone to another page meanwhile. */
  private refuse(text: string): StepResult {
    if (this.life.destroyed) this._base._alertService.error(text);
    return refused([text]);
  }

  /**
   * Asks the server for a workbook and opens it. A missing file is an expected case with a message
   * of its own; other errors go on to page.run().
   */
  protected async downloadXlsxFile(): Promise<void> {
    await this.page.run('downloadXlsxFile', async () => {
      const scheme = this._base._appSessionObject.text(enAppSession.domainProtoCol);
      const request = this.service.downloadLatestExcelData(this.page.visitor.domainID);
      const place = firstValueFrom(request).then((reply) => replyText(reply));
      const address = place.then((text) => {
        const found = driveFileAddress(scheme, text);
        // Turns a reply that names no file into a rejection, so both ways of opening below end in
        // the same catch.
        if (!found) throw new Error(`No file at "${text}"`);
        return found;
      });
      try {
        // On a phone the address is awaited first. Elsewhere openDownload gets the promise itself
        // and so starts before the address is known.
        if (this.device.isPhone) openExternal(this.device, await address);
        else await openDownload(address);
      } catch (error) {
        // Tells the causes apart by the reply's text. If the request itself failed, awaiting it
        // again throws that error, which leaves the catch as well.
        if ((await place) !== latestDataMissing) throw error;
        void this._base._modalService.error('LATEST_DATA_MISSING');
      }
    });
  }
}
