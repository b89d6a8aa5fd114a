/*
 * Assigns chosen objects to users listed in a spreadsheet, with optional expiry and due dates and
 * mails. The work runs in three steps: the sheet is read and its codes kept, the server checks
 * those codes, and the assignment is sent. The steps share the kept users, so the later two depend
 * on the first. The dates can change between steps, and are therefore checked again in each.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { codeFaults, type NumberedCode } from '#data/classroom/user-check';
import type { ObjectsToUser } from '#protocol/audiences/assignment';
import { injectUntick } from '../list-page/kept-ticks';
import {
  type ImportStep,
  injectUserCheck,
  loggedCheck,
  readingStep,
  refused,
  type StepResult,
} from '../sheet-import/import-step';
import { SheetImport } from '../sheet-import/sheet-import';
import { AssignByExcelService } from './assign-by-excel.service';
import type { AssignedKind } from './assigned-kind';
import { endDays, endFaults, endText, noEnd } from './end-date';
import { EndDateField } from './end-date-field';

const place = (operation: string) =>
  ['Assessment Assign By Excel', 'AmsAssignByExcelComponent', operation] as const;
/**
 * Answers that have a text of their own but still mean that nothing was assigned.
 */
const refusals = new Set(['MODULENOTSELECT', 'NORECORD', 'NOTASSIGNED']);

/** Assigns chosen objects to the users whose codes stand in a spreadsheet. */
@Component({
  selector: 'app-admin-commonassignbyexcel',
  template: `
    <app-sheet-import
      template="/Download/SampleExcel_ForAssignment.xls"
      [beside]="[expiry(), due(), mailSwitch()]"
      [missing]="moduleIds() ? '' : kind().words.MODULENOTSELECT"
      [page]="page()"
      [steps]="steps()"
    >
      @if (isExpiry()) {
        <app-end-date-field id="expiry" label="WITH_EXPIRY" [(value)]="expiry" />
      }
      <app-end-date-field id="due" label="WITH_DUE_DATE" [(value)]="due" />
      <label>
        <input
          type="checkbox"
          #mail
          [checked]="mailSwitch()"
          (change)="mailSwitch.set(mail.checked)"
        />
        {{ 'SEND_ASSIGNMENT_MAILS' | translate }}
      </label>
    </app-sheet-import>
  `,
  imports: [EndDateField, SheetImport, TranslatePipe],
})
export class AssignByExcelComponent {
  private readonly service = inject(AssignByExcelService);
  private readonly untick = injectUntick();
  private readonly say = injectSay();

  readonly page = input.required<PageVisit>();
  /**
   * Supplies the texts for the server's answers and the name of the member that carries the ids.
   */
  readonly kind = input.required<AssignedKind>();
  /** The ids of the chosen objects, joined by ",". */
  readonly moduleIds = input.required<string>();
  /** Whether objects of this kind can expire. */
  readonly isExpiry = input(false);

  protected readonly expiry = signal(noEnd);
  protected readonly due = signal(noEnd);
  protected readonly mailSwitch = signal(false);
  /**
   * Filled by the reading step and read only when a later step runs, so it needs no signal.
   */
  private users: readonly NumberedCode[] = [];

  private readonly reading = readingStep<NumberedCode>({
    staysWhen: 'refused',
    read: ({ rows }) => {
      // Trimming here keeps blanks out of both the check and the final request.
      const codes = rows.map(({ User_Code = '' }) => User_Code.trim()); // nobody sees blanks
      const faults = codeFaults(codes, (row) => `${this.say('USERMISSING')}${row}.`);
      // Faults stand at the index of their code, with an empty text for a good one, and rows count
      // from 1.
      return {
        records: codes.map((code, i) => ({ code, row: i + 1 })),
        // Codes travel in a list with their rows.
        faults: faults.map((fault, i) => {
          const code = codes[i] ?? '';
          const text = `'${code}' is not a valid user code at row no ${i + 1}.`;
          // A cell such as "A1,B2" would fall apart into two codes once joined, so it is refused
          // here. A fault already found for the row takes precedence.
          return fault === '' && /[,|]/.test(code) ? text : fault;
        }),
      };
    },
    keep: (users) => (this.users = users),
  });
  private readonly check = injectUserCheck({
    // A function rather than the list itself, because the list is replaced after this field is set
    // up.
    users: () => this.users,
    failure: 'INVALIDDATA',
    service: this.service,
  });

  /**
   * Recomputed when a date changes, so the buttons follow the current faults.
   */
  protected readonly steps = computed((): readonly ImportStep[] => {
    // With a wrong date the button stays until that is right.
    const isWrong = this.faults().length > 0;
    // Wraps a step so that it refuses to run while a date is wrong. The spread overrides the
    // step's own staysWhen, for example "failed" on the last step.
    const dated = (step: ImportStep): ImportStep => ({
      ...step,
      ...(isWrong && { staysWhen: 'refused' }),
      run: (file, progress) => {
        // Read afresh on each run, as the dates may have changed since the step was built.
        const faults = this.faults();
        return faults.length ? Promise.resolve(refused(faults)) : step.run(file, progress);
      },
    });
    return [
      {
        ...this.reading,
        name: place('validate'),
        // Not wrapped, because a wrapped step would stop at the dates and never report the faults
        // of the sheet.
        run: (file, progress) => this.validate(file, progress),
      },
      dated(loggedCheck(this.page(), { ...this.check, name: place('dataAnalysis') })),
      dated({
        name: place('submitExcel'),
        button: 'ASSIGN',
        failure: this.kind().words.NOTASSIGNED,
        staysWhen: 'failed',
        run: () => this.submit(),
      }),
    ];
  });

  /** Tells at once what is wrong with the days and with the sheet. */
  private async validate(...[file, progress]: Parameters<ImportStep['run']>): Promise<StepResult> {
    const faults = this.faults();
    // The sheet is read even with wrong dates, so that people can correct both in one go.
    const result = await this.reading.run(file, progress);
    if (!faults.length) return result;
    const { lines } = refused(faults);
    // A sheet that passed adds no lines of its own to a refusal caused by the dates; otherwise its
    // faults follow theirs.
    return { isPassed: false, lines: result.isPassed ? lines : [...lines, ...result.lines] };
  }

  private faults(): string[] {
    // Where objects can't expire, an expiry is ignored.
    return endFaults(this.isExpiry() ? this.expiry() : noEnd, this.due());
  }

  private async submit(): Promise<StepResult> {
    const { isExact, words } = this.kind();
    // If the request fails, this throws before the reset below, so the dates and the mail switch
    // stay as entered.
    const rows = (await firstValueFrom(this.service.assginByExcelImport(this.request()))) ?? [];
    // Many rows can give the same answer; each is shown once, and empty ones are dropped.
    const said = [...new Set(rows.flatMap(({ Response }) => Response || []))];
    if (!said.length) return refused([words.NOTASSIGNED]);
    this.expiry.set(noEnd);
    this.due.set(noEnd);
    this.mailSwitch.set(false);
    // Unless the kind wants exact words, "norecord" is looked up as "NORECORD": it gets its known
    // text but is still a refusal. A word without a text is shown as it came, also as a refusal.
    const lines = said.map((word) => {
      const key = isExact ? word : word.toUpperCase();
      const known = words[key];
      return { text: known ?? word, isRefusal: known === undefined || refusals.has(key) };
    });
    // One success is enough to untick the objects, whereas the step passes only if no answer is a
    // refusal.
    if (lines.some(({ isRefusal }) => !isRefusal)) this.untick(this.moduleIds());
    return { isPassed: lines.every(({ isRefusal }) => !isRefusal), lines };
  }

  private request(): ObjectsToUser {
    // Both dates are worked out from the same instant.
    const now = new Date();
    const expiry = this.isExpiry() ? this.expiry() : noEnd;
    // Each kind fills one of these, so the computed member must come after the spread or it would
    // be blanked.
    const none = { CourseIDs: '', DocumentIDs: '', AssessmentIDs: '', LearningPathIDs: '' };
    return {
      DomainID: this.page().visitor.domainID,
      UserCode: this.users.map(({ code }) => code).join(),
      ...none,
      [this.kind().ids]: this.moduleIds(),
      LearningInterventionGroupIDs: '',
      ExipryInDays: endDays(expiry),
      ExipryDateTime: endText(expiry, now),
      DueDays: endDays(this.due()),
      DueDateTime: endText(this.due(), now),
      IsMail: this.mailSwitch() ? 'Yes' : 'No',
      Response: '',
    };
  }
}
