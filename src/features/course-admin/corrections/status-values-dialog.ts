import { afterNextRender, Component, inject, Injector, input, output, signal } from '@angular/core';
import { form, FormField, pattern, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { unchangedAssignments } from '#data/reports/assigned-records';
import type { AssignedCourse } from '#protocol/course-admin/corrections';
import { replyText } from '#protocol/reply-text';
import type { LoadedRows } from '#ui/admin-grid/grid-rows';
import { DayField } from '#ui/day-field/day-field';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { rowsNow } from '#ui/lists/latest-row';
import { clockPattern, missingData, noValues, unchanged } from './assignment-rows';
import { UpdateCourseStatusService } from './update-course-status.service';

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
  readonly assignments = input.required<readonly AssignedCourse[]>();
  /** The list that has them. It loads anew before anything is written. */
  readonly latest = input.required<LoadedRows<AssignedCourse>>();
  readonly closed = output();
  /** Emits whether any of them was written. */
  readonly written = output<boolean>();

  protected readonly unchanged = unchanged;
  protected readonly courseStatuses = ['Completed', 'Inprogress'] as const;
  protected readonly assessmentStatuses = ['Passed', 'Failed'] as const;
  protected readonly fault = signal('');
  protected readonly form = form(
    signal(noValues),
    (path) => {
      required(path.completionDate, { message: 'ENTER_DAY' });
      required(path.lastAccessDate, { message: 'ENTER_DAY' });
      required(path.totalAccessTime, { message: 'ENTER_ACCESS_TIME' });
      pattern(path.totalAccessTime, clockPattern, { message: 'ENTER_ACCESS_TIME' });
      required(path.rawScore, { message: 'ENTER_SCORE' });
      needed(path.reason, 'ENTER_REASON');
    },
    { submission: { action: () => this.syncData() } },
  );

  /**
   * Cuts a percentage to 100. The field must have shown the typed number once, or it wouldn't
   * notice the change.
   */
  protected inputChange(): void {
    const cut = () => {
      const score = this.form.rawScore().value;
      const isTooMuch = Number(score()) > mostScore;
      if (isTooMuch) score.set(String(mostScore));
      this.fault.set(isTooMuch ? 'Value can not be greater than 100' : '');
    };
    afterNextRender({ write: cut }, { injector: this.injector });
  }

  private async syncData(): Promise<void> {
    const { domainID } = this.page().visitor;
    const before = this.assignments();
    let changed = 0;
    this.fault.set('');
    const isDone = await this.page().run('syncData', async () => {
      const now = await rowsNow(this.latest(), this.injector);
      const same = unchangedAssignments(before, now ?? before);
      const meant = before.filter((one) => same.has(String(one.Ref_Assignment_ID)));
      changed = before.length - meant.length;
      if (!meant.length) return true;
      const rows = missingData(domainID, meant, this.form().value());
      const reply = await firstValueFrom(this.service.syncData({ missingData: rows }));
      return replyText(reply).toUpperCase() === 'SYNCUSERCOURSEMISSINGDATA';
    });
    if (!isDone) {
      this.fault.set('Someting went wrong.');
      return;
    }
    const left = changed ? this.say('RESULTS_CHANGED', { count: changed }) : '';
    if (changed === before.length) this.alertService.warning(left);
    else this.alertService.success(`${this.say('Data synced successfully.')} ${left}`.trim());
    this.written.emit(changed < before.length);
    this.closed.emit();
  }
}
