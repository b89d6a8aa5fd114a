/*
 * Lets an administrator filter assignments, tick some of them and write values into them through a
 * dialog. The chosen filters go into `asked`, from which the list loads; the ticks pick the
 * `chosen` rows, and `syncData` hands these to the dialog through `written`. After a save,
 * `follow` remembers what was written, so that the next `syncData` can tell a change by somebody
 * else from its own. Rows that may be out of date are loaded anew before the dialog opens.
 */
import { Component, inject, Injector, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Entered } from '#core/leaving';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { renewShown, whenBack } from '#core/when-back';
import { assignmentIDs, chosenAssignments } from '#data/reports/assigned-records';
import { filtersOfCourses, unseenOfCourses } from '#data/reports/course-filters';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { type GridColumn, lastingRows } from '#ui/admin-grid/grid-rows';
import { reloadRows } from '#ui/lists/latest-row';
import { assignmentNames } from '#ui/report-frame/assignment-names';
import { FilterBlocks, type FilterChoice, type FilterPlan } from '#ui/report-frame/filter-blocks';
import { assignmentRows, type CourseAssignmentStatusRow } from './assignment-rows';
import { InconsistentRecords } from './inconsistent-records';
import { StatusValuesDialog, type Written } from './status-values-dialog';
import { UpdateCourseStatusService } from './update-course-status.service';

const never = () => false;
const [moduleCode, reportName] = ['ELEARN', 'COURSEINDIVIDUALREPORT'] as const;

/** The page that corrects the status of many assignments at once. */
@Component({
  selector: 'app-updatecoursestatus',
  templateUrl: './update-course-status.component.html',
  styles: `
    @layer page {
      app-filter-blocks {
        display: block;
        margin-block: var(--s4);
      }
    }
  `,
  imports: [AdminGrid, FilterBlocks, InconsistentRecords, StatusValuesDialog, TranslatePipe],
})
export class UpdateCourseStatusComponent extends BaseComponent {
  private readonly injector = inject(Injector);
  private readonly say = injectSay();
  private readonly service = inject(UpdateCourseStatusService);

  protected readonly page = openPage('updatecoursestatus');
  protected readonly plan: FilterPlan = {
    moduleCode,
    reportName,
    api: 'ElearnReports',
    unseen: unseenOfCourses,
    load: async (service, domainID) =>
      filtersOfCourses(await service.asyncApi(domainID, moduleCode, reportName)),
    learning: 'REPORT_COURSES',
  };

  protected readonly asked = signal<FilterChoice | undefined>(undefined);
  protected readonly assignments = lastingRows(
    this.page.load(
      'getDataForGridbind',
      () => {
        // Before filters are chosen there is nothing to ask for. Reading the signal here ties the
        // list to it, so a new choice loads new rows.
        const asked = this.asked();
        if (!asked) return undefined;
        // Later properties win: `ReportType` replaces one of the same name in `users`, but would
        // give way to one in `learning`.
        const request = { ...asked.users, ReportType: moduleCode, ...asked.learning };
        return this.service.getViewReportData(request).pipe(map(assignmentRows));
      },
      [],
    ),
  );
  protected readonly columns: readonly GridColumn<CourseAssignmentStatusRow>[] = [
    {
      field: 'UserName',
      title: 'USER_NAME',
      text: ({ UserCode, UserName }) => `${UserName} (${UserCode})`,
    },
    { field: 'Ref_User_ID', title: 'USER_ID', text: ({ Ref_User_ID }) => String(Ref_User_ID) },
    { field: 'CourseName', title: 'COURSE' },
    { field: 'CourseType', title: 'COURSE_TYPE', isSpare: true },
    { field: 'AssessmentStatus', title: 'ASSESSMENT_STATUS', isSpare: true },
    { field: 'TotalAccessTime', title: 'ACCESS_TIME', isSpare: true },
    { field: 'CourseCompletionDate', title: 'COMPLETED_ON', isSpare: true },
    { field: 'CourseStatus', title: 'COURSE_STATUS' },
  ];
  protected readonly ticked = signal<ReadonlySet<string>>(new Set());

  /**
   * Ticks count as work that could be lost, so a new choice of filters asks before it drops them.
   */
  private readonly entered = new Entered(() => this.ticked());

  /** The assignments in the dialog, as they were when they were ticked. */
  protected readonly written = signal<readonly CourseAssignmentStatusRow[] | undefined>(undefined);
  protected readonly chosen = chosenAssignments(this.assignments.value, this.ticked);
  /** Whether somebody else has changed what was last written here. */
  private isOvertaken: (row: CourseAssignmentStatusRow) => boolean = never;

  constructor() {
    super();
    // Learners go on meanwhile, and what is written here replaces what they have reached.
    whenBack(() => renewShown(this.assignments));
  }

  /**
   * Offers the fixed sizes below the count and then the count itself, so the last one shows all
   * rows: 700 gives 100, 500 and 700, while 100 gives just 100 and 0 gives none.
   */
  protected readonly sizes = (count: number): number[] =>
    count ? [...[100, 500, 1000].filter((size) => size < count), count] : [];

  /**
   * A refusal leaves both the ticks and the list as they are. Otherwise the ticks go first, so
   * none is carried over into the new list.
   */
  protected async getDataForGridbind(choice: FilterChoice): Promise<void> {
    if (!(await this.entered.mayLeave())) return;
    this.ticked.set(new Set());
    this.asked.set(choice);
  }

  /** Called after a save. The ticks go, or the next values would be written into these rows too. */
  protected follow({ isWritten, rows }: Written): void {
    this.ticked.set(new Set());
    this.entered.forget();
    this.chosen.changed(rows);
    const ids = new Set(assignmentIDs(rows));
    // Judged only when `syncData` asks, against the rows as they are then. A row that was written
    // and no longer holds those values is overtaken; a row outside the last save never is.
    this.isOvertaken = (row) => ids.has(String(row.Ref_Assignment_ID)) && !isWritten(row);
    // A list that is on its way may be older than what was written.
    if (this.assignments.isLoading()) this.assignments.reload();
  }

  /** Loads the list anew after these were changed here, or may have been. */
  protected renew(changed: readonly CourseAssignmentStatusRow[]): void {
    // The rows no longer hold what was last written, and the reason lies here, so the old
    // comparison would blame somebody else.
    this.isOvertaken = never;
    this.chosen.changed(changed);
    this.assignments.reload();
  }

  protected async syncData(): Promise<void> {
    // What was written before would else look as if learners had gone on.
    const look = () => reloadRows(this.assignments, this.injector);
    // `rows` stays a function because it has to be read again after the wait: the reload may have
    // brought other values.
    const { hasOldRows, rows } = this.chosen;
    const isLate = hasOldRows() || this.assignments.isLoading();
    // With nothing ticked there is no need to load, and the message below follows at once. If the
    // load doesn't succeed, the dialog stays shut.
    if (isLate && rows().length && !(await this.page.run('getDataForGridbind', look))) return;
    const overtaken = rows().filter(this.isOvertaken);
    if (overtaken.length) {
      // The next press therefore opens the dialog with the same rows, now that the new values have
      // been shown.
      this.isOvertaken = never; // he is told once
      const names = assignmentNames(overtaken, this.say);
      this._base._alertService.warning(this.say('CORRECTED_SINCE', { names }));
    } else if (rows().length) this.written.set(rows());
    else this._base._alertService.error('Please select atleast one user');
  }
}
