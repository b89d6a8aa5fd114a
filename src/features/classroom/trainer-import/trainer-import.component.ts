/*
 * Turns users into trainers from a spreadsheet, in three steps that the import panel runs. The
 * first reads the sheet and keeps its trainers in a field, the second has their user codes
 * checked, and the third sends them with their rights profiles. The steps share nothing but that
 * field, so the later ones depend on the first having filled it.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { BatchAssignmentService } from '#data/classroom/batch-assignment.service';
import { replyText } from '#protocol/reply-text';
import { isRefused } from '#protocol/says-no';
import {
  type ImportStep,
  injectUserCheck,
  loggedCheck,
  readingStep,
  refused,
  type StepResult,
} from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { type SheetTrainer, trainersIn } from './trainer-sheet';

const place = (operation: string) =>
  ['Assessment Assign By Excel', 'AmsAssignByExcelComponent', operation] as const;

/** The page that makes users trainers, by a spreadsheet with their rights profiles. */
@Component({
  selector: 'app-admin-tms-trainerimport',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ 'TRAINER_IMPORT' | translate }}</h1>
        <p>{{ 'TRAINER_IMPORT_TEXT' | translate }}</p>
      </div>
    </div>
    <app-sheet-import
      template="/Download/SampleExcel_TrainerImport.xls"
      [page]="page"
      [steps]="steps"
    />
  `,
  imports: [SheetImport, TranslatePipe],
})
export class TrainerImportComponent extends BaseComponent {
  private readonly batches = inject(BatchAssignmentService);
  private readonly say = injectSay();

  protected readonly page = openPage('trainerimport');
  /**
   * Replaced as a whole whenever the reading step keeps a new sheet.
   */
  private trainers: readonly SheetTrainer[] = [];

  protected readonly steps: readonly ImportStep[] = [
    readingStep<SheetTrainer>({
      staysWhen: 'refused',
      // The row number is put straight after the text, and a full stop follows.
      read: ({ rows }) => trainersIn(rows, (row) => `${this.say('USERMISSING')}${row}.`),
      keep: (trainers) => (this.trainers = trainers),
    }),
    loggedCheck(this.page, {
      ...injectUserCheck({
        // A function, because the steps are built while the list is still empty. The list itself,
        // passed here, would stay empty.
        users: () => this.trainers,
        wording: 'trainers',
        failure: 'INVALIDDATA',
      }),
      name: place('dataAnalysis'),
    }),
    {
      name: place('submitExcel'),
      button: 'IMPORT_TRAINERS',
      failure: 'NOTASSIGNED',
      staysWhen: 'failed',
      run: () => this.submit(),
    },
  ];

  /**
   * Joins code and profile by "|" and the pairs by commas, as in "E00009|Editors,learner|Editors".
   * This is why trainersIn reports codes and profiles that contain either character.
   */
  private async submit(): Promise<StepResult> {
    const request = {
      TrainerAndAuthority: this.trainers
        .map(({ authority, code }) => `${code}|${authority}`)
        .join(),
      Ref_Domain_ID: this.page.visitor.domainID,
    };
    const word = replyText(await firstValueFrom(this.batches.trainerImport(request)));
    // An empty reply counts as a refusal too, and gets NOTASSIGNED as its text.
    if (!word || isRefused(word)) return refused([word || 'NOTASSIGNED']);
    return { isPassed: true, lines: [{ text: word }] };
  }
}
