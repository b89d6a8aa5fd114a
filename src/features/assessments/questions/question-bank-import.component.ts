/*
 * Checks a spreadsheet of questions and imports it, and offers sheets to download, either empty or
 * with a bank's questions. The import has two steps: reading keeps the questions in a field, and
 * submitting uploads what was kept there. Reading depends on the bank's name and the number of
 * options, so the sheet has to be checked again when either changes. Both kinds of download share
 * one method, which has the server make the file, opens it and then returns the path for removal.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { tenantFile } from '#core/file-address';
import type { LogPlace } from '#core/load';
import { openDownload } from '#core/open-external';
import { openPage } from '#core/open-page';
import { failureText } from '#core/refusal';
import { injectSay } from '#core/say';
import type { QuestionBankRow } from '#protocol/assessments/question-banks';
import type { SentQuestion } from '#protocol/assessments/stored-questions';
import { replyText } from '#protocol/reply-text';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { FormRow } from '#ui/form-row/form-row';
import { ListPage } from '#ui/list-page/list-page';
import type { MessageLine } from '#ui/message-lines/message-lines';
import {
  type ImportStep,
  type Progress,
  readingStep,
  refused,
  type StepResult,
} from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { QuestionBankService } from './question-bank.service';
import { questionsIn } from './question-sheet';
import { injectQuestionUpload, uploadLog } from './question-upload';

const place = (operation: string): LogPlace => [
  'QuestionBankImportModule',
  'QuestionBankImportComponent',
  operation,
];

/** The service's replies to an import, with their texts in the event log. */
const outcomes: Readonly<Record<string, string>> = {
  QUESTIONADDED: 'Question Bank Uploaded Successfully',
  QUESTIONMODIFIED: 'Question Bank Modified Successfully',
};

/** The page that imports question banks from spreadsheets, and exports them. */
@Component({
  selector: 'app-admin-questionbankimport',
  templateUrl: './question-bank-import.component.html',
  styleUrl: './question-bank-import.component.css',
  imports: [FormRow, ListPage, SheetImport, TranslatePipe],
})
export class QuestionBankImportComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(QuestionBankService);
  private readonly upload = injectQuestionUpload();
  private readonly sheet = viewChild(SheetImport);

  protected readonly page = openPage(uploadLog('CLICKEDSUCCESSFUL'));
  private readonly domainID = this.page.visitor.domainID;
  protected readonly questionBankList = this.page.load(
    'getQuestionBankList',
    () => this.service.getQuestionBankList(this.domainID),
    [],
  );
  protected readonly columns: readonly GridColumn<QuestionBankRow>[] = [
    { field: 'QuestionBank', title: 'QUESTION_BANK' },
    {
      field: 'Category',
      title: 'CATEGORY',
      // The default covers a row without the field. Several names are joined by commas without
      // blanks.
      text: ({ Category = [] }) => Category.map((one) => one.QuestionCategory).join(),
    },
    {
      field: 'Complexity',
      title: 'COMPLEXITY',
      text: ({ Complexity = [] }) => Complexity.map((one) => one.QuestionComplexity).join(),
    },
  ];
  protected readonly commands: readonly RowCommand<QuestionBankRow>[] = [
    {
      title: 'DOWNLOAD_QUESTIONS',
      icon: 'download',
      act: ({ QuestionBank }) => this.getModifyExcel(QuestionBank),
    },
  ];

  protected readonly assessQbName = signal('');
  /** The bank whose spreadsheet was made last. Its name wasn't typed, but comes from there. */
  private readonly madeFor = signal('');
  protected readonly optCount = signal('5');
  /**
   * Empty text counts as 0 and other text as NaN, so both fail. A value such as 2.7 passes, and is
   * cut to 2 where it is used.
   */
  protected readonly hasOptions = computed(() => Number(this.optCount()) >= 2);
  /**
   * Names one thing at a time, the bank first. An empty string means that nothing is missing.
   */
  protected readonly missing = computed(() => {
    if (!this.assessQbName().trim()) return 'ENTERQBNAME';
    return this.hasOptions() ? '' : 'PLEASEENTEROPTCOUNT';
  });
  /**
   * The order matters, because the template download takes these three apart by position.
   */
  protected readonly templateColumns = [
    { text: 'QUESTION_INSTRUCTION', isOn: signal(false) },
    { text: 'FEEDBACK_ON_QUESTIONS', isOn: signal(false) },
    { text: 'FEEDBACK_ON_OPTIONS', isOn: signal(false) },
  ] as const;
  /**
   * A name that came from a download counts as empty: after fetching the bank "Quay", the first
   * entry is blank until the name is changed.
   */
  protected readonly entered = computed(() => [
    this.assessQbName() === this.madeFor() ? '' : this.assessQbName(),
    this.optCount(),
    ...this.templateColumns.map(({ isOn }) => isOn()),
  ]);
  protected readonly lines = signal<readonly MessageLine[]>([]);

  /**
   * Filled by the reading step and emptied after a successful import. A failed upload leaves it
   * alone, so another attempt sends the same questions.
   */
  private questions: readonly SentQuestion[] = [];
  /**
   * Has to stand above the steps, which spread it when the component is created.
   */
  private readonly reading = readingStep<SentQuestion>({
    staysWhen: 'refused',
    // The name and the number are read when the step runs, not when it is defined, so a repeated
    // check picks up new values.
    read: ({ rows }) =>
      questionsIn(rows, {
        domainID: this.domainID,
        bank: this.assessQbName().trim(),
        optionCount: Math.trunc(Number(this.optCount())),
      }),
    keep: (questions) => (this.questions = questions),
  });
  protected readonly steps: readonly ImportStep[] = [
    {
      ...this.reading,
      name: place('validate'),
      // Replaces the spread step's own run, to add the warning about stored questions.
      run: (file, progress) => this.readSheet(file, progress),
    },
    {
      name: place('submitExcel'),
      button: 'IMPORT_QUESTIONS',
      failure: 'QUESTIONNOTADDED',
      staysWhen: 'failed',
      run: () => this.submitExcel(),
    },
  ];

  /** Checks the sheet again, since that depends on the bank and the number of options. */
  protected retest(): void {
    // Does nothing while the view has no import element.
    this.sheet()?.repeat();
  }

  protected async getExcelTemplate(): Promise<void> {
    if (!this.hasOptions()) {
      this.lines.update((lines) => [...lines, ...refused(['PLEASEENTEROPTCOUNT']).lines]);
      return;
    }
    const [instruction, feedback, optionFeedback] = this.templateColumns;
    await this.download(place('getExcelTemplate'), (fileUrl) =>
      this.service.downloadQuestionBankExcel(
        this.domainID,
        Math.trunc(Number(this.optCount())),
        instruction.isOn(),
        feedback.isOn(),
        optionFeedback.isOn(),
        fileUrl,
      ),
    );
  }

  private async getModifyExcel(bank: string): Promise<void> {
    // Remembered before the request, so that a name typed while the server works isn't overwritten
    // by the bank's.
    const name = this.assessQbName();
    await this.download(
      place('getModifyExcel'),
      (fileUrl) => this.service.getModiftQuestionBankExcel(this.domainID, bank, fileUrl),
      () => {
        if (this.assessQbName() !== name) return; // another name was typed meanwhile
        this.madeFor.set(bank);
        this.assessQbName.set(bank);
        this.retest();
      },
    );
  }

  /** Downloads a spreadsheet. The server makes it, and removes it when it gets the path back. */
  private async download(
    operation: LogPlace,
    ask: (fileUrl: string) => Observable<unknown>,
    whenMade?: () => void,
  ): Promise<void> {
    // The word GET has the server make the file. An empty reply is treated as a failure inside the
    // run, so it is handled like a failed request.
    const made = this.page.run(operation, async () => {
      const path = replyText(await firstValueFrom(ask('GET')));
      if (!path) throw new Error('There is no sheet');
      return path;
    });
    const address = made.then(async (path) => {
      // After a failure the run yields undefined. Throwing here rejects the address, so that no
      // path is decrypted or opened.
      if (path === undefined) throw new Error('There is no sheet');
      const file = await this._base._commonService.decryptUrlString(path);
      return tenantFile(this.page.visitor.domainUrl, file);
    });
    // Called before anything is awaited, with a mere promise of the address, so that it still
    // belongs to the click, which browsers want for new windows. The catch turns a failure into a
    // value, so the rejection isn't left unhandled while the path is awaited.
    const opened = openDownload(address).catch((error: unknown) => error);
    const path = await made;
    // Without a path there is no file to remove and no name to take over.
    if (path === undefined) return;
    whenMade?.(); // the window with the file takes seconds to open
    const error = await opened;
    if (error) {
      this._base._alertService.error(failureText(error));
      this.page.report(error, operation);
    }
    // Comes after the opening has finished, since this request removes the file. It is sent even
    // if the opening failed, and its own failure is reported without an alert.
    ask(path).subscribe({ error: (failure: unknown) => this.page.report(failure, operation) });
  }

  /**
   * Warns that stored questions will be replaced. Sheets don't tell when they were made, so nobody can
   * know what colleagues have corrected since.
   */
  private async readSheet(file: File, progress: Progress): Promise<StepResult> {
    // Has to finish first, because it fills the questions that the next line looks through.
    const result = await this.reading.run(file, progress);
    // An id of "0" marks a new question. Ids "0" and "0" leave the result as it is, while "0" and
    // "12" bring the warning.
    if (!this.questions.some(({ questionID }) => questionID !== '0')) return result;
    const texts = ['VALIDATESUCCESS', 'QUESTIONS_REPLACED'].map((text) => this.say(text));
    return { ...result, lines: [{ text: texts.join(' ') }] };
  }

  private async submitExcel(): Promise<StepResult> {
    try {
      const word = replyText(await this.upload(this.questions)).trim();
      const result = outcomes[word];
      // A word outside the table is a failure too, even though the request itself succeeded. It
      // goes through the catch below like any other error.
      if (!result) throw new Error(`Unexpected reply: ${word}`);
      this.page.log(uploadLog(result));
      this.questions = [];
      this.assessQbName.set('');
      this.questionBankList.reload();
      return { isPassed: true, lines: [{ text: word }] };
    } catch (error) {
      const log = uploadLog('Question Bank Modified Failure', 'FAILED');
      this.page.log(log);
      // Thrown on after logging, so that the step fails and its own failure text applies.
      throw error;
    }
  }
}
