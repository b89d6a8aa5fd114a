/*
 * Imports questions from a workbook into the ticked topic, and exports a topic's questions to a
 * spreadsheet. The import step hands its file to take, which reads the sheets, lets questionsIn
 * check them, and has send save the questions one request each. Faults of sheets and refusals of
 * rows are gathered into one result. The ticked topic is shared by both directions; it is cleared
 * when an import passes or an export starts.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import {
  excelFiles,
  type ImportStep,
  type Progress,
  refused,
  rowFailure,
  type StepResult,
} from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { SheetExportService } from '#ui/sheets/excel-export.service';
import { readFilledSheets } from '#ui/sheets/read-sheets';
import { FaqAdminService } from '../faq-admin.service';
import { FaqTopicTree, loadTopics } from '../faq-topic-tree';
import { type NumberedQuestion, questionsIn } from './faq-sheet';

/**
 * This is compared with the server's message to the letter, so its spelling must stay as it is.
 */
const added = 'Question and Answer Added Sucessfully';
/**
 * The same words end the fault that questionsIn gives for blank cells, so the two texts must
 * change together.
 */
const allNeeded = 'All fields are mandatory.';

/** The page that imports questions into a topic, and exports them. */
@Component({
  selector: 'app-faqadmin-importfaq',
  templateUrl: './import-faq.component.html',
  imports: [FaqTopicTree, SheetImport, TranslatePipe],
})
export class ImportFaqComponent extends BaseComponent {
  private readonly exporter = inject(SheetExportService);
  private readonly faqService = inject(FaqAdminService);
  private readonly say = injectSay();

  protected readonly page = openPage({
    module: 'IMPORTFAQ',
    section: 'IMPORTFAQ',
    action: 'CLASSROOMLISTCLICKED',
    message: 'FAQLIST',
  });
  private readonly domainID = this.page.visitor.domainID;
  protected readonly topics = loadTopics(this.page);
  protected readonly ticked = signal<ReadonlySet<string>>(new Set());
  /**
   * Holds the key of a reminder while no topic is ticked, else an empty text.
   */
  protected readonly missing = computed(() => (this.ticked().size ? '' : 'FAQ_IMPORT_TOPIC'));

  protected readonly rule = excelFiles;
  protected readonly steps: readonly ImportStep[] = [
    {
      name: 'uploadExcelFile',
      button: 'IMPORT_QUESTIONS',
      run: (file, progress) => this.take(file, progress),
    },
  ];

  protected async download(): Promise<void> {
    // A set keeps the order of insertion, so this is the topic that was ticked first.
    const [topic] = this.ticked();
    if (topic === undefined) return;
    await this.page.run('download_ExcelbyID', async () => {
      const rows = await ask(this.faqService.getFAQByTopic_ID(this.domainID, topic));
      if (rows?.length) {
        this.ticked.set(new Set());
        await this.exporter.exportAsExcelFile(
          rows.map((row) => ({ ...row })),
          'FAQ_Download_Sheet',
        );
      } else {
        this._base._alertService.error('No record available for the selected topic');
        this.page.after(2000, () => this._base._alertService.clear());
      }
    });
  }

  /** Imports the sheets of a workbook. One with a fault is left out. */
  private async take(file: File, progress: Progress): Promise<StepResult> {
    const [topic] = this.ticked();
    const book = await readFilledSheets(file);
    // A sheet's name is told only if the workbook has several filled sheets.
    const inSheet = (name: string, text: string) =>
      book.length > 1 ? this.say('FAQ_IN_SHEET', { name, text }) : text;
    const sheets = book.map(({ name, rows }) => ({ name, ...questionsIn(rows) }));
    const faults = sheets.flatMap((sheet) => {
      if (sheet.fault === undefined) return [];
      // The dialog isn't awaited, so questions from the other sheets are sent while it is open.
      if (sheet.isUrgent) void this._base._modalService.error(sheet.fault);
      return inSheet(sheet.name, sheet.fault);
    });
    // A sheet with a fault has no questions, and the default turns that into an empty list.
    const questions = sheets.flatMap(({ name, questions: found = [] }) =>
      found.map((question) => ({ name, question })),
    );
    let done = 0;
    // The requests run side by side. As send turns a failed request into a text, one failure
    // doesn't end the wait for the others, and the refusals keep the order of the rows.
    const refusals = await Promise.all(
      questions.map(async ({ name, question }) => {
        const refusal = await this.send(question, Number(topic));
        // Counts answers as they arrive, refused ones included, so it reaches the total in any
        // case.
        progress(++done, questions.length);
        return refusal === undefined ? undefined : inSheet(name, refusal);
      }),
    );
    const told = [...faults, ...refusals.flatMap((text) => text ?? [])];
    if (told.length) {
      // An undefined entry is a question that was saved. With two questions and one refusal, the
      // count is 1 and a line about the others is added.
      const count = refusals.filter((text) => text === undefined).length;
      const others = count ? [{ text: this.say('FAQ_OTHERS_ADDED', { count }) }] : [];
      const lines = refused(told).lines.map((line) => ({ ...line, strong: allNeeded }));
      // One fault or refusal is enough for the step not to pass, even if other questions were
      // saved. The topic then stays ticked.
      return { isPassed: false, lines: [...lines, ...others] };
    }
    this.ticked.set(new Set());
    return { isPassed: true, lines: [{ text: added }] };
  }

  /** Saves a question. Resolves with the reason if the server refuses it, else undefined. */
  private async send(
    { row, question }: NumberedQuestion,
    topic: number,
  ): Promise<string | undefined> {
    const record = { ...question, Ref_Topic_ID: topic, domainID: this.domainID };
    // Read before the request, because the connection may have changed by the time the error
    // arrives.
    const wasOnline = navigator.onLine;
    try {
      const { message } = await firstValueFrom(this.faqService.addmodifyFAQ(record));
      // Any message but the expected one counts as a refusal, and is shown as its reason with the
      // row's number.
      return message === added ? undefined : this.say('FAQ_ROW_REFUSED', { row, reason: message });
    } catch (error) {
      this.page.report(error, ['uploadexcel', 'uploadexcel', 'post']);
      return this.say('FAQ_ROW_REFUSED', { row, reason: this.say(rowFailure(error, wasOnline)) });
    }
  }
}
