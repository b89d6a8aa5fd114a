/*
 * Finds locked assessments and unlocks those that are ticked. A choice of filters is put into the
 * asked signal, from which the loader makes a query and then the rows of the grid. The ticks are
 * kept apart from the rows, in mySelection, and are sent together when unlocking. A new search and
 * a successful unlock both clear them, so ids from earlier rows aren't sent later. Unlocking also
 * empties asked, which removes the rows until the next search.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { askBeforeLoss } from '#core/leaving';
import { openPage } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import { filtersOfAssessments } from '#data/reports/assessment-filters';
import { unlocked } from '#protocol/assessments/unlocking';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { Lock } from '#ui/form-row/lock';
import { FilterBlocks, type FilterChoice, type FilterPlan } from '#ui/report-frame/filter-blocks';
import { columnTitle } from '#ui/report-grid/report-columns';
import { type LockedAssessmentRow, lockedQuery, lockedRows, narrowsLocked } from './locked-rows';
import { UnlockAssessmentService } from './unlock-assessment.service';

const [moduleCode, reportName] = ['ASSESSMENT', 'UNLOCKASSESSMENT'] as const;

/** Columns that are hidden at first. */
const more = [
  ...['Active', 'DateOfJoining', 'UserEmail', 'UserType'],
  ...['country', 'State', 'City', 'Department', 'Designation'],
  ...['AssessmentActive', 'AssessmentLevel', 'AssessmentMandatory', 'AssessmentSequenceName'],
  ...['DueDate', 'ExpiryComment', 'LastAccessedDate', 'OverdueCount'],
];

/**
 * The reply that equals unlocked is the success; '*' covers other replies, which count as errors.
 */
const replies: ReplyTable = {
  [unlocked]: { type: 'success', text: 'ASSESSMENTUNLOCKED' },
  '*': { type: 'error' },
};

/** The page that unlocks assessments for learners who have no attempts left. */
@Component({
  selector: 'app-unlockassessment',
  templateUrl: './unlock-assessment.component.html',
  styles: '@layer page { app-admin-grid { display: block; margin-top: var(--s3); } }',
  imports: [AdminGrid, FilterBlocks, Lock, TranslatePipe],
})
export class UnlockAssessmentComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(UnlockAssessmentService);
  private readonly blocks = viewChild(FilterBlocks);

  protected readonly page = openPage('unlockassessment');
  protected readonly plan: FilterPlan = {
    moduleCode,
    reportName,
    api: 'AssessmentReports',
    unseen: [
      ...['Ref_User_ID', 'FirstName', 'LastName', 'MiddleName', 'Salutation', 'userMasters'],
      ...['assessmentIndividualReport', 'assessmentQuestionAttemptReport'],
      'assessmentOrganizationReport',
    ],
    // Keeps the filters that lockedQuery can send, and CompetencyType, which only limits another
    // choice. If there are no filters, the falsy value is passed on as it is.
    load: async (service, domainID) => {
      const lists = await service.asyncAssessmentApi(domainID, moduleCode, reportName);
      const filters = filtersOfAssessments(lists, { others: 'key' });
      return (
        filters && {
          learning: filters.learning.filter(narrowsLocked),
          records: filters.records.filter(narrowsLocked),
        }
      );
    },
    users: 'USERFILTERS',
    learning: 'ASSESSMENTFILTERS',
    records: 'ASSESSMENTTRANSACTIONALFILTERS',
  };

  private readonly asked = signal<FilterChoice | undefined>(undefined);
  protected readonly lockedData = this.page.load(
    'getLockedAssessment',
    () => {
      // While nothing is asked, this returns undefined and sends no request. follow() therefore
      // runs only on real replies, and the message about an empty search can't appear before the
      // first one.
      const asked = this.asked();
      return (
        asked &&
        this.service.getLockedAssessment(lockedQuery(asked)).pipe(
          map(lockedRows),
          tap((rows) => this.follow(rows)),
        )
      );
    },
    [],
  );
  /** The ids of the ticked assignments. */
  protected readonly mySelection = signal<ReadonlySet<string>>(new Set());
  /**
   * Asks only if there is something to lose: a user without the right to edit, or without ticks,
   * can search again at once.
   */
  private readonly mayDrop = askBeforeLoss(
    () => this.page.can('edit') && this.mySelection().size > 0,
  );
  protected readonly columns: readonly GridColumn<LockedAssessmentRow>[] = [
    { field: 'Name', title: 'NAME' },
    { field: 'AssessmentName', title: 'ASSESSMENT' },
    { field: 'UserCode', title: 'USER_CODE', isSpare: true },
    { field: 'TopicName', title: 'TOPIC', isSpare: true },
    { field: 'AssessmentStatus', title: 'STATUS', isSpare: true },
    { field: 'AssesmentScore', title: 'SCORE', isSpare: true },
    { field: 'AssesmentAttempt', title: 'ATTEMPTS' },
    ...more.map((field): GridColumn<LockedAssessmentRow> => {
      // These columns bring a finished name from columnTitle, where those above give a key as
      // their title.
      return { field, name: columnTitle(field, this.say), isSpare: true, isHidden: true };
    }),
  ];

  /** Searches again, and clears the ticks of earlier rows. */
  protected async getLockedAssessment(choice: FilterChoice): Promise<void> {
    // If the user declines, the rows, the ticks and the earlier search stay as they are.
    if (!(await this.mayDrop())) return;
    this.mySelection.set(new Set());
    this.asked.set(choice);
  }

  protected async unlockAssessData(): Promise<void> {
    // Makes one text of the ids, so ticks on 11 and 12 are sent as '11,12'.
    const ids = [...this.mySelection()].join();
    // The object around the reply keeps a falsy answer, such as null, apart from a failed request.
    // Such an answer still reaches tell(), while a failure ends at the next check with the ticks
    // kept.
    const reply = await this.page.run('unlockAssessData', async () => ({
      said: await firstValueFrom(this.service.unlockAssessData(this.page.visitor.domainID, ids)),
    }));
    if (!reply) return;
    window.scrollTo({ top: 0 });
    // A refusal leaves ticks and rows in place, so the same choice can be sent again.
    if (!this.page.tell(reply.said, replies)) return;
    this.mySelection.set(new Set());
    this.asked.set(undefined);
  }

  /**
   * Folds the filters after each reply, even an empty one; the scroll to the top and the message
   * are only for a search without rows.
   */
  private follow({ length }: readonly LockedAssessmentRow[]): void {
    this.blocks()?.fold();
    if (length) return;
    window.scrollTo({ top: 0 });
    this._base._alertService.error('SEARCHDATANOTFOUND');
  }
}
