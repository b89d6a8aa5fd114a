/*
 * Collects one set of values and writes it to all chosen assignments in a single request. Before
 * sending, the list is loaded anew, and `fatesOf` sorts the chosen rows by comparing them with
 * what it holds now; only rows found unchanged or already as wanted are sent. Success emits
 * `written` and then `closed`. Failure emits `failed` and keeps the dialog open, so the same
 * values can be tried again.
 */
import {
  afterNextRender,
  Component,
  computed,
  inject,
  Injector,
  input,
  output,
  signal,
} from '@angular/core';
import { form, FormField, pattern, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { fatesOf } from '#data/reports/assigned-records';
import { replyText } from '#protocol/reply-text';
import type { LoadedRows } from '#ui/admin-grid/grid-rows';
import { DayField } from '#ui/day-field/day-field';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { reloadRows } from '#ui/lists/latest-row';
import { assignmentNames, leftAlone } from '#ui/report-frame/assignment-names';
import {
  clockPattern,
  type CourseAssignmentStatusRow,
  hasValues,
  missingData,
  noValues,
  unchanged,
} from './assignment-rows';
import { UpdateCourseStatusService } from './update-course-status.service';

/** Assignments that were written, and whether one still has what was written. */
export interface Written {
  readonly rows: readonly CourseAssignmentStatusRow[];
  /**
   * Lets the receiver compare a later row with the values of this very submission, without knowing
   * them.
   */
  readonly isWritten: (now: CourseAssignmentStatusRow) => boolean;
}

const mostScore = 100;

/** The dialog that saves the same values for all chosen assignments. */
@Component({
  selector: 'app-status-values',
  templateUrl: './status-values-dialog.html',
  imports: [DayField, DialogFrame, FormField, FormRow, NumbersDirective, TranslatePipe],
})
export class StatusValuesDialog {
  private readonly alertService = inject(AlertService);
  private readonly injector = inject(Injector);
  private readonly say = injectSay();
  private readonly service = inject(UpdateCourseStatusService);

  readonly page = input.required<PageVisit>();
  readonly assignments = input.required<readonly CourseAssignmentStatusRow[]>();
  /** The list that has them. It loads anew before anything is written. */
  readonly latest = input.required<LoadedRows<CourseAssignmentStatusRow>>();
  readonly closed = output();
  /** Emits those that may have been written, though no answer came, or a bad one. */
  readonly failed = output<readonly CourseAssignmentStatusRow[]>();
  readonly written = output<Written>();

  protected readonly names = computed(() => assignmentNames(this.assignments(), this.say));
  protected readonly unchanged = unchanged;
  protected readonly courseStatuses = ['Completed', 'Inprogress'] as const;
  protected readonly assessmentStatuses = ['Passed', 'Failed'] as const;
  /**
   * Shared by the score check and by saving, so each replaces the other's message.
   */
  protected readonly fault = signal('');
  /** What was sent, if only in vain. */
  private sent: readonly CourseAssignmentStatusRow[] = [];
  protected readonly form = form(
    signal(noValues),
    (path) => {
      required(path.completionDate, { message: 'ENTER_DAY' });
      required(path.lastAccessDate, { message: 'ENTER_DAY' });
      required(path.totalAccessTime, { message: 'ENTER_ACCESS_TIME' });
      // Takes "9:05" and "09:05:07" but not "9:60". An empty text passes a pattern, which is why
      // `required` stands beside it.
      pattern(path.totalAccessTime, clockPattern, { message: 'ENTER_ACCESS_TIME' });
      required(path.rawScore, { message: 'ENTER_SCORE' });
      // Runs only when the rules above are met, so `syncData` needn't check the values again.
      needed(path.reason, 'ENTER_REASON');
    },
    { submission: { action: () => this.syncData() } },
  );

  /**
   * Cuts a percentage to 100. The field must have shown the typed number once, or it wouldn't
   * notice the change.
   */
  protected inputChange(): void {
    // "120" becomes "100" with a message. An empty text counts as 0 and stays, and so does one
    // that isn't a number, since NaN is not greater than 100.
    const cut = () => {
      const score = this.form.rawScore().value;
      const isTooMuch = Number(score()) > mostScore;
      if (isTooMuch) score.set(String(mostScore));
      this.fault.set(isTooMuch ? 'Value can not be greater than 100' : '');
    };
    // The injector is passed because an event handler runs outside an injection context.
    afterNextRender({ write: cut }, { injector: this.injector });
  }

  private async syncData(): Promise<void> {
    const { domainID } = this.page().visitor;
    // Rows and values are captured before the first wait, so later changes to the inputs or the
    // form can't mix into this submission.
    const before = this.assignments();
    const values = this.form().value();
    // Compares both statuses, the time spent and the completion day. Score, reason and last access
    // day take no part.
    const isWritten = (row: CourseAssignmentStatusRow) => hasValues(row, values);
    let fates = fatesOf(before);
    this.fault.set('');
    const isDone = await this.page().run('syncData', async () => {
      const now = await reloadRows(this.latest(), this.injector);
      fates = fatesOf(before, now, isWritten);
      // Where an earlier try has arrived, writing the same again changes nothing.
      this.sent = [...fates.same, ...fates.asWanted];
      // With nothing left to send, the request is skipped but the run still counts as done; the
      // user then gets the warning instead of the success message.
      if (!this.sent.length) return true;
      const rows = missingData(domainID, this.sent, values);
      const reply = await firstValueFrom(this.service.syncData({ missingData: rows }));
      // An answer alone isn't enough: any other text makes the result false and leads to the
      // failure branch, just as a failed request does.
      return replyText(reply).toUpperCase() === 'SYNCUSERCOURSEMISSINGDATA';
    });
    if (!isDone) {
      // The rows go out even so, because the server may have written them before the answer was
      // lost.
      this.failed.emit(this.sent);
      this.fault.set('Someting went wrong.');
      return;
    }
    const left = leftAlone(fates, this.say);
    if (this.sent.length)
      this.alertService.success(`${this.say('Data synced successfully.')} ${left}`.trim());
    else this.alertService.warning(left);
    // Emitted before `closed`, and with an empty list of rows if nothing was sent.
    this.written.emit({ rows: this.sent, isWritten });
    this.closed.emit();
  }
}
