/*
 * Finds assignments of learners by module and filters, and resets the ticked ones. A search only
 * stores its filters in `asked`; the loader behind `found` reads them, and columns, ticks and
 * chosen rows follow from the rows it yields. A reset works on the ticked rows, but searches once
 * more before it sends, so that only assignments still as shown go into the request. A new search
 * or another module clears the ticks, once the user has agreed to lose them.
 */
import { Component, computed, inject, Injector, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { askBeforeLoss } from '#core/leaving';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { renewShown, whenBack } from '#core/when-back';
import { whenDone } from '#core/when-done';
import {
  assignmentIDs,
  chosenAssignments,
  fatesOf,
  isBackAtStart,
  withRecords,
} from '#data/reports/assigned-records';
import { unseenOfCourses } from '#data/reports/course-filters';
import { fullName } from '#data/reports/report-filter-util';
import { ReportService } from '#data/reports/report.service';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { columnsOf, type GridColumn, lastingRows } from '#ui/admin-grid/grid-rows';
import { reloadRows } from '#ui/lists/latest-row';
import { ticksAmong } from '#ui/lists/ticks';
import { assignmentNames, leftAlone } from '#ui/report-frame/assignment-names';
import { FilterBlocks, type FilterChoice } from '#ui/report-frame/filter-blocks';
import { columnTitle } from '#ui/report-grid/report-columns';
import { Tabs } from '#ui/tabs/tabs';
import {
  type AssignedObject,
  LearningInterventionResetService,
} from './learning-intervention-reset.service';
import { type ResetModule, resetModules, resets } from './reset-modules';

/** The page that removes assignments of learners, or their results. */
@Component({
  selector: 'app-deassignment-management',
  templateUrl: './deassignment-management.component.html',
  styleUrl: './deassignment-management.component.css',
  imports: [AdminGrid, FilterBlocks, Tabs, TranslatePipe],
})
export class DeassignmentManagementComponent extends BaseComponent {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly injector = inject(Injector);
  private readonly reportService = inject(ReportService);
  private readonly say = injectSay();
  private readonly service = inject(LearningInterventionResetService);

  protected readonly page = openPage('DeassignmentManagement');
  /**
   * Must stand after `reportService` and `page`: `askEarly` starts loading while the fields are
   * still being set up, and reads both.
   */
  protected readonly modules = resetModules.map((module) => this.askEarly(module));
  protected readonly resets = resets;
  /**
   * Takes the wrapped module, not the plain one, so that the page uses the load that has already
   * begun.
   */
  protected readonly module = signal<ResetModule>(this.modules[0] ?? resetModules[0]);

  /**
   * Undefined until the first search and after a change of module. The loader then has nothing to
   * ask for.
   */
  protected readonly asked = signal<FilterChoice | undefined>(undefined);
  protected readonly found = lastingRows(
    this.page.load(
      'searchUserList',
      () => {
        const asked = this.asked();
        return asked && this.find(asked);
      },
      [],
    ),
  );
  /**
   * Fields hidden for courses are hidden for every module, as are those that begin with "ref_" in
   * any case. So `Ref_User_ID` gets no column, while `UserName` contains "name" and is therefore
   * not spare.
   */
  protected readonly columns = computed(() =>
    columnsOf(this.found.value())
      .filter(({ field }) => !unseenOfCourses.includes(field) && !/^ref_/i.test(field))
      .map(({ field }): GridColumn<AssignedObject> => ({
        field,
        name: columnTitle(field, this.say),
        isSpare: !/name|status/i.test(field),
      })),
  );
  /** Ids of the ticked assignments. Those that are gone take their ticks along. */
  protected readonly ticked = ticksAmong(() => assignmentIDs(this.found.value()));
  protected readonly chosen = chosenAssignments(this.found.value, this.ticked);
  private readonly mayDrop = askBeforeLoss(() => this.ticked().size > 0);
  protected readonly sendsMail = signal(false);
  protected readonly isReportView = signal(false);

  constructor() {
    super();
    // Learners go on meanwhile, and a reset takes what they have done.
    whenBack(() => renewShown(this.found));
  }

  /** Loads the filters of all modules at once. One that fails is loaded again when it is needed. */
  private askEarly(module: ResetModule): ResetModule {
    // The one promise that all calls of this module's `load` share, so a call during the early
    // load doesn't start a second one.
    let asked: ReturnType<ResetModule['load']> | undefined;
    const load = () => {
      asked ??= module.load(this.reportService, this.page.visitor.domainID);
      // Forgets a failed load, so that the next call starts afresh. The caller still receives the
      // rejection, because the original promise is returned and not the one from `catch`.
      asked.catch(() => (asked = undefined));
      return asked;
    };
    // Nobody waits for this early call, so its failure is swallowed here, or it would be an
    // unhandled rejection.
    void load().catch(() => undefined);
    return { ...module, load };
  }

  /**
   * Yields flat rows, the user's name and code first and the assignment's fields after them. If
   * both have a field of the same name, the assignment's value wins, since it is copied last.
   */
  private find({ learning, records, users }: FilterChoice): Observable<readonly AssignedObject[]> {
    const { moduleCode, search } = this.module();
    // The order decides when names clash: a later part overwrites an earlier one, so `records`
    // wins over all others.
    const request = { ...users, ReportType: moduleCode, ...learning, ...records };
    return this.service[search](request).pipe(
      map((reply) => {
        // Each user once, since he may have many records.
        const named = reply?.users?.map((user) => {
          // Only the fields inside `name` are copied from the user into the row. The id stays
          // outside, and further user fields are dropped.
          const { Ref_User_ID, UserCode } = user;
          return { Ref_User_ID, name: { UserName: fullName(user), UserCode } };
        });
        return withRecords(named, reply?.assignedCourses).map(
          ([{ name }, assigned]): AssignedObject => Object.assign({}, name, assigned),
        );
      }),
    );
  }

  /** Changes the module. The found users belong to the old one, so they are cleared. */
  protected async choose(module: ResetModule): Promise<void> {
    if (this.page.busy() || !(await this.mayDrop())) return;
    // With no filters the loader stops before `find`, so filters of the old module are not sent to
    // the new one's search.
    this.asked.set(undefined);
    this.ticked.set(new Set());
    this.module.set(module);
  }

  /**
   * If the user declines, the rows, ticks and filters stay as they are.
   */
  protected async searchUserList(choice: FilterChoice): Promise<void> {
    if (!(await this.mayDrop())) return;
    this.ticked.set(new Set());
    this.asked.set(choice);
  }

  protected async resetLI({ done, question, title, type }: (typeof resets)[number]): Promise<void> {
    // What was reset before would else look as if learners had gone on.
    const look = () => reloadRows(this.found, this.injector);
    if (this.chosen.hasOldRows() && !(await this.page.run('searchUserList', look))) return;
    const asked = this.asked();
    // Read after the reload, which may have taken ticks away, so the list can be empty here. It
    // then stays fixed: the rows named in the question are the ones compared in `send`.
    const before = this.chosen.rows();
    if (!asked || !before.length) return;
    // Only the removal of a status has a test for rows that are already as wanted. The other types
    // pass none.
    const isDoneAlready = type === 'REMOVESTATUS' ? isBackAtStart : undefined;
    // Stands outside `send` because the failure path and the final message read it too. Each try
    // that gets an answer overwrites it.
    let fates = fatesOf<AssignedObject>([]); // none until the first try has looked
    const send = async () => {
      fates = fatesOf(before, (await ask(this.find(asked))) ?? [], isDoneAlready);
      // With nothing left to send this still counts as done, so the dialog closes and the message
      // below tells what became of the rows.
      if (!fates.same.length) return true;
      // Sends the ids of unchanged rows joined by commas, so rows 12 and 15 go out as "12,15".
      await whenDone(
        this.service.resetAssignment({
          DomainID: this.page.visitor.domainID,
          ObjectCode: this.module().moduleCode,
          AssignmentIDs: fates.same.map((row) => row.Ref_Assignment_ID).join(),
          ResetType: type,
          IsReportView: this.isReportView(),
          IsMailSend: this.sendsMail() ? 'Yes' : 'No',
        }),
      );
      return true;
    };
    const isDone = await this.dialogs.confirm(question, {
      params: { count: before.length, names: assignmentNames(before, this.say) },
      button: title,
      isDanger: true,
      act: async () => {
        const isSent = await this.page.run('resetLI', send);
        if (!isSent) this.renew(fates.same); // they may have arrived all the same
        return isSent;
      },
    });
    if (!isDone) return;
    window.scrollTo({ top: 0 });
    this.ticked.set(new Set());
    this.sendsMail.set(false);
    this.isReportView.set(false);
    // Of three rows, suppose one was sent, one was already as wanted and one had changed: that is
    // a success, with the text on the rest added. If all three had changed, only the warning
    // appears.
    const left = leftAlone(fates, this.say);
    if (fates.same.length + fates.asWanted.length)
      this._base._alertService.success(`${this.say(done)} ${left}`.trim());
    else this._base._alertService.warning(left);
    // Renews the rows that were not sent as well, since the last look found them different from
    // what is shown.
    this.renew(before);
  }

  /**
   * Reports the rows to `chosen` before reloading. `resetLI` asks `hasOldRows` at its next start
   * and looks again first if need be.
   */
  private renew(reset: readonly AssignedObject[]): void {
    this.chosen.changed(reset);
    this.found.reload();
  }
}
