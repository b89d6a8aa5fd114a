/*
 * Assigns the task groups of a chosen form to users by means of a filled spreadsheet. The chosen
 * form code governs the template download and goes into the request. Importing runs three steps in
 * turn: the file is read and checked for faults, the users are checked, and the assignments are
 * submitted. The steps share the `assignments` field, which reading fills and the other two use,
 * so their order can't be changed. After a successful import the form code is cleared and the page
 * is back at its beginning.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openDownload } from '#core/open-external';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import type { MessageLine } from '#ui/message-lines/message-lines';
import {
  excelFiles,
  type ImportStep,
  injectUserCheck,
  inTurn,
  loggedCheck,
  refused,
  type StepResult,
} from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { readSheets } from '#ui/sheets/read-sheets';
import { assignmentsIn, type SheetAssignment } from './assignment-sheet';
import { OjtFormService } from './ojt-form.service';

const failure = 'Something went wrong!!';

/**
 * The page that assigns the task groups of a form to users, by a spreadsheet that the server
 * prepares.
 */
@Component({
  selector: 'app-ojtform',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ 'JOB_FORMS_ASSIGN' | translate }}</h1>
        <p>{{ 'JOB_FORMS_ASSIGN_ABOUT' | translate }}</p>
      </div>
    </div>
    <app-sheet-import
      [makesTemplate]="!!formCode()"
      [missing]="formCode() ? '' : 'JOB_FORM_MISSING'"
      [page]="page"
      [rule]="rule"
      [steps]="steps"
      [(lines)]="lines"
      (templateAsked)="downloadexcel()"
    >
      <app-form-row needed for="job-form" label="JOB_FORM">
        <app-choice-field id="job-form" [list]="forms" [(value)]="formCode" />
      </app-form-row>
    </app-sheet-import>
  `,
  imports: [ChoiceField, FormRow, SheetImport, TranslatePipe],
})
export class OjtFormComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(OjtFormService);

  protected readonly page = openPage('ojtform');
  private readonly domainID = this.page.visitor.domainID;
  protected readonly rule = excelFiles;
  /**
   * A null reply gives an empty list of choices.
   */
  protected readonly forms = this.page.load(
    'getFormName',
    () =>
      this.service
        .getfromname(this.domainID)
        .pipe(
          map((rows) =>
            (rows ?? []).map(({ FormCode, FormName }) => ({ id: FormCode, text: FormName })),
          ),
        ),
    [],
  );
  protected readonly formCode = signal('');
  protected readonly lines = signal<readonly MessageLine[]>([]);
  /**
   * Replaced with each file that is read. The template doesn't show it, so it needn't be a signal.
   */
  private assignments: readonly SheetAssignment[] = [];

  /**
   * Must stand below `service` and `page`, which it uses while the fields are initialised. That is
   * also when `injectUserCheck` can still inject.
   */
  protected readonly steps: readonly ImportStep[] = [
    inTurn(
      {
        name: 'uploaddata',
        button: 'ASSIGN',
        failure,
        staysWhen: 'not passed',
        run: (file) => this.read(file),
      },
      loggedCheck(
        this.page,
        injectUserCheck({
          // A function, because the array is replaced later; a plain value would stay the empty
          // one from the start.
          users: () => this.assignments,
          wording: 'codes',
          failure,
          service: this.service,
        }),
        { hearsFailures: false },
      ),
      { name: 'uploaddata', button: 'ASSIGN', failure, run: () => this.submit() },
    ),
  ];

  protected async downloadexcel(): Promise<void> {
    this.lines.set([]);
    const protocol = this._base._appSessionObject.text(enAppSession.domainProtoCol);
    await this.page.run('downloadexcel', async () => {
      // The code is read now, so the sheet belongs to the form that is chosen at the click.
      const reply = this.service.DownloadAaaignmentExcel(this.domainID, this.formCode());
      // `openDownload` gets the promise, not the finished address, and so is called while the
      // request is still under way.
      const address = firstValueFrom(reply).then((path) => {
        if (!path) throw new Error('There is no sheet');
        // Drops the two leading slashes of the path, so "//host/a.xlsx" adds "host/a.xlsx" to the
        // protocol. An empty reply has rejected the promise before this.
        return protocol + path.replace(/^\/\//, '');
      });
      await openDownload(address);
    });
  }

  private async read(file: File): Promise<StepResult> {
    // Takes the first sheet and ignores others. The user's date format is passed along for reading
    // the cells.
    const [sheet] = await readSheets(
      file,
      this._base._appSessionObject.text(enAppSession.DateFormatID),
    );
    this.assignments = assignmentsIn(sheet);
    // A row without a code has the same fault for each of its groups; the set reduces these to one
    // line. A sheet without rows has no faults and passes this step.
    const texts = new Set(this.assignments.flatMap((one) => this.faultsOf(one)));
    return texts.size ? refused([...texts]) : { isPassed: true, lines: [] };
  }

  private faultsOf({ code, date, group, row, sheetRow }: SheetAssignment): string[] {
    const faults: string[] = [];
    if (!code) faults.push(`${this.say('USERMISSING')}${sheetRow}.`);
    // The codes are sent in a list, where these characters have a meaning.
    if (/[,|]/.test(code)) faults.push(`'${code}' is not a valid user code`);
    // The message has two numbers: the assignment's among all, and the row's in the spreadsheet.
    // With two groups and no blank rows, the second group in row 3 is assignment 4.
    if (!date) {
      const text = `${this.say('All fields are mandatory in Tasks sheet')}${row}.`;
      faults.push(`${text} ${this.say('JOB_DATE_MISSING', { row: sheetRow, group })}`);
    }
    return faults;
  }

  private async submit(): Promise<StepResult> {
    const request = this.assignments.map(({ code, date, group }) => ({
      UserCode: code,
      FormCode: this.formCode(),
      DateOfAssignment: date,
      TaskGroup: group,
      DomainID: this.domainID,
    }));
    const reply = await firstValueFrom(this.service.importTaskgroup(request));
    // Any other reply, an empty one included, is a failure and leaves the chosen form as it is.
    if (replyText(reply, 'Response').toUpperCase() !== 'OJTASSIGNED') return refused([failure]);
    // Cleared after the request has used it. The page then asks for a form again, which keeps the
    // next file from going to the last form unnoticed.
    this.formCode.set('');
    return { isPassed: true, lines: [{ text: 'OJT Assign Successfully!!' }] };
  }
}
