/*
 * Assigns the users of an uploaded sheet to the chosen batches in three steps that the sheet
 * import component receives as a list: read the rows, check the users, submit. The steps share the
 * `users` field, which the reading step fills and the other two use, so neither has anything to
 * work on before a sheet has been read. The batch ids come from the common service. What the
 * server answers to the submission becomes the lines of the step's result and one log entry.
 */
import { Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { BatchAssignmentService } from '#data/classroom/batch-assignment.service';
import {
  type ImportStep,
  injectUserCheck,
  loggedCheck,
  readingStep,
  refused,
  type StepResult,
} from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { ChosenLearning } from '#ui/chosen-learning';
import { assignmentForm, assignmentLines } from './assignment-results';
import { invitationsIn, type SheetInvitation } from './assignment-sheet';

/**
 * Opens the page and is also the base of the log entry in `submit`.
 */
const assigning = {
  module: 'TMSASSIGN',
  section: 'TMSASSIGN',
  action: 'TRAININGASSIGNBYIMPORT',
  message: 'TRAININGASSIGNBYIMPORT',
};
const place = (operation: string) =>
  ['Training Assign By Excel', 'TMSAssignByExcelComponent', operation] as const;

/** The page that assigns the users in a spreadsheet to the chosen trainings. */
@Component({
  selector: 'app-admin-tms-assigndeassign',
  template: `
    <app-chosen-learning of="batches" heading="ASSIGN_TRAININGS_BY_SHEET">
      <app-sheet-import
        template="/Download/SampleExcel_ForTrainingAssignment.xls"
        [page]="page"
        [steps]="steps"
      />
    </app-chosen-learning>
  `,
  imports: [ChosenLearning, SheetImport],
})
export class TMSAssignByExcelComponent extends BaseComponent {
  private readonly service = inject(BatchAssignmentService);

  protected readonly page = openPage(assigning);
  /**
   * Read once, when the component is created, so that the check and the submission use the same
   * value.
   */
  private readonly batches = this._base._commonService.getAssignBatchIds();
  private users: readonly SheetInvitation[] = [];

  /**
   * Has to stay below `page`, which is passed on at once. Users and batches go in as functions,
   * because `users` is still empty when this list is built.
   */
  protected readonly steps: readonly ImportStep[] = [
    readingStep<SheetInvitation>({
      read: ({ rows }) => invitationsIn(rows),
      keep: (users) => (this.users = users),
    }),
    loggedCheck(
      this.page,
      {
        ...injectUserCheck({ users: () => this.users, batchIDs: () => this.batches }),
        name: place('dataAnalysis'),
      },
      { section: 'TMSAssignByExcelModule' },
    ),
    {
      name: place('submitExcel'),
      button: 'ASSIGN',
      failure: 'TMSNOTASSIGNED',
      staysWhen: 'failed',
      run: () => this.submit(),
    },
  ];

  private async submit(): Promise<StepResult> {
    const form = assignmentForm(this.users, this.page.visitor.domainID, this.batches);
    const results = await firstValueFrom(this.service.assignBatchToUser(form));
    // No answer and an empty answer both count as a refusal.
    if (!results?.length) return refused(['TMSNOTASSIGNED']);
    // One assigned entry is enough: of three results with one "TRAININGASSIGNMENT", the log gets
    // SUCCESS.
    const isDone = results.some(({ Response }) => Response === 'TRAININGASSIGNMENT');
    const status = isDone ? 'SUCCESS' : 'FAILED';
    this.page.log({ ...assigning, result: 'ASSIGNSUCCESS', status });
    return {
      isPassed: true,
      lines: assignmentLines(results, this._base._commonService.batchNames),
    };
  }
}
