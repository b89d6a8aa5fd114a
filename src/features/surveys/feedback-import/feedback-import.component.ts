/*
 * Lets an administrator choose a module, a giver, an object and, for some managers, a period, then
 * downloads a prepared workbook and takes a filled one through reading, checking and submitting.
 * The choices feed each other: module and giver decide the form type, that decides which objects
 * are loaded, and the chosen object decides the periods. Reading fills `users`, checking turns
 * them into the text in `checked`, and submitting sends that text, so the steps work only in this
 * order. The records take module, object and period from the current choices, not from the
 * workbook, so each change of a choice restarts the sheet.
 */
import { Component, computed, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { tenantFile } from '#core/file-address';
import type { FileRule } from '#core/file-rule';
import { load } from '#core/load';
import { openDownload } from '#core/open-external';
import { openPage } from '#core/open-page';
import { failureText } from '#core/refusal';
import { injectSay } from '#core/say';
import { listOf } from '#protocol/list-of';
import { replyText } from '#protocol/reply-text';
import type { FeedbackImportRecord, FeedbackModuleObject } from '#protocol/surveys/feedback-import';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import type { MessageLine } from '#ui/message-lines/message-lines';
import {
  type ImportStep,
  injectUserCheck,
  inTurn,
  loggedCheck,
  readingStep,
  refused,
  type StepResult,
} from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { FeedbackImportService } from './feedback-import.service';
import { feedbackIn, rejectedFaults, type UserFeedback } from './feedback-sheet';
import { type FeedbackGiver, formType, moduleTypes } from './module-types';

const place = (operation: string) =>
  ['FeedbackImportModule', 'FeedbackImportComponent', operation] as const;
const section = 'FeedbackImportModule';
/**
 * Goes out as ManagerFeedBackID whenever no period is chosen, both in the download request and in
 * the records.
 */
const noPeriod = '0';

/**
 * What the chosen object depends on. The module stands beside the list so that a change of module
 * can be told from a new list for the same module.
 */
interface ObjectChoices {
  readonly module: string;
  /** The choices; undefined until they have arrived. */
  readonly offered: readonly Choice[] | undefined;
}

/** The page that imports many users' feedback from a workbook that the server has prepared. */
@Component({
  selector: 'app-admin-module-feedbackimport',
  templateUrl: './feedback-import.component.html',
  imports: [ChoiceField, FormRow, SheetImport, TranslatePipe],
})
export class FeedbackImportComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(FeedbackImportService);
  private readonly sheet = viewChild.required(SheetImport);

  protected readonly page = openPage({
    module: 'LPASSIGN',
    section: 'LPASSIGN',
    action: 'LPASSIGNBYIMPORT',
    message: 'LPASSIGNBYIMPORT',
    result: 'CLICKEDSUCCESSFUL',
    status: 'SUCCESS',
  });
  private readonly domainID = this.page.visitor.domainID;
  protected readonly rule: FileRule = {
    moduleName: '',
    types: ['application/vnd.ms-excel'],
    extensions: ['xlsx', 'xls'],
    otherType: 'PLEASESELECTEXCELFILE',
  };
  protected readonly modules = moduleTypes.map(({ code, name }) => ({ id: code, text: name }));

  protected readonly module = signal('');
  protected readonly type = computed(() => moduleTypes.find(({ code }) => code === this.module()));
  protected readonly giver = signal<FeedbackGiver>('User');
  /**
   * Trainers are offered only where the module type has a form text for them; with no module
   * chosen, the list has just the first two.
   */
  protected readonly givers = computed((): readonly Choice[] => [
    { id: 'User', text: this.say('FEEDBACK_OF_USERS') },
    { id: 'Manager', text: this.say('FEEDBACK_OF_MANAGERS') },
    ...(this.type()?.trainer ? [{ id: 'Trainer', text: this.say('FEEDBACK_OF_TRAINER') }] : []),
  ]);
  /**
   * Without a module this falls back to the text for learning paths, but `objects` asks for
   * nothing until a module is chosen.
   */
  private readonly formType = computed(() => formType(this.module(), this.giver()));
  protected readonly objects = load<readonly (Choice & FeedbackModuleObject)[]>(
    place('getModuleObject'),
    () =>
      this.module()
        ? this.service.getModuleObjects(this.domainID, this.formType()).pipe(
            map((rows) =>
              listOf(rows).map((row) => ({
                ...row,
                id: String(row.ObjectID),
                text: row.ObjectName,
              })),
            ),
          )
        : undefined,
    [],
  );
  /** The chosen course or the like. It stays if another list has it, too. */
  protected readonly objectID = linkedSignal<ObjectChoices, string>({
    source: () => ({
      module: this.module(),
      offered: this.objects.isReady() ? this.objects.value() : undefined,
    }),
    // Another module clears the choice. Within one module, a list that is still loading counts as
    // offering it, so course '101' survives a change of giver while the new list is on its way,
    // and is dropped only if that list arrives without it.
    computation: ({ module, offered }, before) => {
      if (before?.source.module !== module) return '';
      const isOffered = offered?.some(({ id }) => id === before.value) ?? true;
      return isOffered ? before.value : '';
    },
  });
  private readonly object = computed(() =>
    this.objects.value().find(({ id }) => id === this.objectID()),
  );
  /**
   * Builds a new array whenever it is computed again, and `period` resets on that even if the
   * periods are the same.
   */
  protected readonly periods = computed(() => {
    const periods = this.giver() === 'Manager' ? this.object()?.ManagerFeedBack : [];
    return (periods ?? []).map((period) => ({
      ...period,
      id: String(period.ManagerFeedBackID),
      text: period.Period,
    }));
  });
  /** The chosen period, which is cleared when another course or the like is chosen. */
  protected readonly period = linkedSignal({ source: this.periods, computation: () => '' });

  /** The first field that still needs a choice. */
  protected readonly missing = computed(() => {
    // Follows the order in which the fields depend on each other. A period is asked for only if
    // the object has some; '' means that nothing is missing.
    const type = this.type();
    if (!type) return 'PLSELECTMODULETYPE';
    if (!this.object()) return type.missing;
    return this.periods().length && !this.period() ? 'PLEASESELECTMANAGERFEEDBACKFORM' : '';
  });

  protected readonly lines = signal<readonly MessageLine[]>([]);
  private users: readonly UserFeedback[] = [];
  /** The answers that the server has checked. */
  private checked = '';

  /**
   * The middle step joins the check of the users with the check of their answers. The users are
   * passed as a function, since no sheet has been read when this array is built.
   */
  protected readonly steps: readonly ImportStep[] = [
    {
      ...readingStep<UserFeedback>({
        sheet: 1, // the first sheet explains the ratings
        read: feedbackIn,
        keep: (users) => (this.users = users),
      }),
      name: place('validate'),
    },
    inTurn(
      {
        ...loggedCheck(this.page, injectUserCheck({ users: () => this.users }), {
          section,
          answered: 'Users checked',
        }),
        name: place('dataAnalysis'),
        button: 'CHECK_ANSWERS',
      },
      loggedCheck(
        this.page,
        {
          name: place('dataAnalysis'),
          button: 'CHECK_ANSWERS',
          failure: 'INVALIDFEEDBACKDATA',
          run: () => this.checkAnswers(),
        },
        { section, answered: '' },
      ),
    ),
    {
      name: ['Course Assign By Excel', 'CourseAssignByExcelComponent', 'submitExcel'],
      button: 'SUBMIT',
      failure: 'FEEDBACKUPLOADERROR',
      staysWhen: 'failed',
      run: () => this.submit(),
    },
  ];

  /** Changes the module. A sheet that was read belongs to the old one, so it is cleared. */
  protected moduleTypeChange(module: string): void {
    this.module.set(module);
    // The former giver may be a trainer, whom the new module may not have.
    this.giver.set('User');
    this.sheet().startOver();
  }

  protected feedbackTypeChange(giver: FeedbackGiver): void {
    // The object isn't cleared here: `objectID` keeps it if the list for the new giver has it,
    // too.
    this.giver.set(giver);
    this.sheet().startOver();
  }

  protected selectObject(id: string): void {
    this.objectID.set(id);
    this.sheet().startOver();
  }

  protected selectPeriod(id: string): void {
    this.period.set(id);
    this.sheet().startOver();
  }

  protected async downloadSheet(): Promise<void> {
    const missing = this.missing();
    this.lines.set(missing ? refused([missing]).lines : []);
    if (missing) return;
    const { domainID, service } = this;
    // Taken once, so that the request that removes the file names the same choices as the one that
    // made it, even if a field changes meanwhile.
    const choice = [this.formType(), this.periodID(), this.objectID(), this.module()] as const;
    // A null reply becomes '', which differs from having no result at all: only '' brings up the
    // message that no feedback is open.
    const reply = this.page.run(place('downloadSheet'), async () => ({
      path: (await firstValueFrom(service.downloadFeedbackExcel(domainID, ...choice))) ?? '',
    }));
    // Rejects when there is no path, so that the opening doesn't wait for an address that never
    // comes.
    const address = reply.then(async (made) => {
      if (!made?.path) throw new Error('There is no workbook');
      const path = await this._base._commonService.decryptUrlString(made.path);
      return tenantFile(this.page.visitor.domainUrl, path);
    });
    // Started before the first await, while the click still counts as the user's action, since
    // browsers may block a window that opens later. The catch turns a failure into a value, so
    // that none goes unhandled if the method returns early.
    const opened = openDownload(address).catch((error: unknown) => error);
    const made = await reply;
    if (made?.path === '') await this._base._modalService.error('NOPENDINGFEEDBACK');
    if (!made?.path) return;
    // The file must not be removed before this has settled. A failure is shown and reported, but
    // the removal below still follows.
    const error = await opened;
    if (error) {
      this._base._alertService.error(failureText(error));
      this.page.report(error, place('downloadSheet'));
    }
    // The server has made the file for this download only, and removes it now.
    service.downloadFeedbackExcel(domainID, ...choice, made.path).subscribe({
      error: (failure: unknown) => {
        this.page.report(failure, place('downloadSheet'));
      },
    });
  }

  /** The period's id in the server's form. Only managers have periods. */
  private periodID(): number | string {
    // The choice is held as text: '12' leads back to the period whose ManagerFeedBackID is 12, and
    // the id is returned as the server gave it.
    const chosen = this.periods().find(({ id }) => id === this.period());
    return chosen?.ManagerFeedBackID ?? noPeriod;
  }

  private async checkAnswers(): Promise<StepResult> {
    const records = this.users.map(({ answers, code }): FeedbackImportRecord => ({
      DomainID: this.domainID,
      ModuleID: this.object()?.ObjectID ?? '',
      ModuleCode: this.module(),
      FeedbackType: this.formType(),
      ManagerFeedBackID: this.periodID(),
      UserCode: code,
      FeedbackAndRating: answers,
    }));
    // Kept for `submit`, so that the text that is stored is the one that was checked.
    this.checked = JSON.stringify({ UploadModuleFeedBack: records });
    const request = this.service.validateModuleFeedback(this.formWith('FeedbackAndRating'));
    const rejected = (await firstValueFrom(request)) ?? [];
    const help = this.say('FEEDBACK_NOT_GIVEN');
    if (rejected.length) return refused(rejectedFaults(rejected, this.users, help));
    return { isPassed: true, lines: [{ text: 'DATAANALYSISSUCCESS' }] };
  }

  private async submit(): Promise<StepResult> {
    const request = this.service.postFeedback(this.formWith('FeedBackAndRating'));
    // Only this exact text counts as success; another reply is a failure even if the request
    // itself went through.
    const isStored = replyText(await firstValueFrom(request)) === 'Feedback uploaded successfully.';
    // Logs both outcomes, but a request that throws never gets here.
    this.page.log({
      module: 'LMSASSIGN',
      section: 'LMSASSIGN',
      action: 'COURSEASSIGNBYIMPORT',
      message: 'COURSEASSIGNBYIMPORT',
      result: 'ASSIGNSUCCESS',
      status: isStored ? 'SUCCESS' : 'FAILED',
    });
    if (!isStored) return refused(['FEEDBACKUPLOADERROR']);
    return { isPassed: true, lines: [{ text: 'FEEDBACKUPLOADSUCCESS' }] };
  }

  /**
   * The check and the upload read the same text from fields that differ in one capital:
   * FeedbackAndRating and FeedBackAndRating.
   */
  private formWith(field: string): FormData {
    const form = new FormData();
    form.append(field, this.checked);
    return form;
  }
}
