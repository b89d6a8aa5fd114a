/*
 * Loads the batch that the page's address names, or starts an empty one, and keeps it as a chain
 * of signals: the stored batch and the mode give `initial`, and this gives the draft that the form
 * edits. The sections reach that form through `BatchPage`. A save asks about files left over,
 * checks the venue, puts the draft over the batch as it is stored at that moment, sends it and
 * tells the result. Clearing sets the id to 0 and the mode to new and raises `round`, so that the
 * chain starts afresh.
 */
import {
  Component,
  computed,
  inject,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { type FieldTree, form, validateTree, type ValidationError } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, type Observable, of, throwError } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { fileName } from '#core/file-address';
import { load } from '#core/load';
import { leaveAfter } from '#core/leave-after';
import { openPage } from '#core/open-page';
import { NotThere, repeatable } from '#core/refusal';
import { injectSay } from '#core/say';
import type { BatchReply, StoredBatch, TrainingBatchData } from '#protocol/classroom/batches';
import { checkElementIsAvailabe, type TrainingTemplateRow } from '#protocol/classroom/templates';
import { dayText } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
import { listOf } from '#protocol/list-of';
import { numberOf } from '#protocol/number-of';
import { isRefused } from '#protocol/says-no';
import type { Choice } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { EquivalenceApproachComponent } from '#ui/equivalence-approach/equivalence-approach.component';
import { FormSection } from '#ui/form-row/form-section';
import { injectFindGone, isChoiceGone } from '#ui/lists/gone-rows';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { AddModifyTrainingService } from '../add-modify-training.service';
import { TrainingTemplateService } from '../templates/training-template.service';
import { addressedBatch } from './addressed-batch';
import { BatchAccess } from './batch-access';
import { BatchAfter } from './batch-after';
import { BatchAssessments } from './batch-assessments';
import { BatchContacts } from './batch-contacts';
import { BatchDocuments } from './batch-documents';
import { type BatchDraft, type BatchMode, readBatch } from './batch-draft';
import { batchFaults } from './batch-faults';
import { loadBatchLists } from './batch-lists';
import { BatchPage, type QuickAddName } from './batch-page';
import { BatchPlace } from './batch-place';
import { batchRecord } from './batch-record';
import { BatchSessions } from './batch-sessions';
import { BatchTexts } from './batch-texts';
import { BatchTraining } from './batch-training';
import { batchOverLatest } from './latest-batch';
import { BatchQuickAdds, loggedAs } from './quick-adds';

/** The editor for a training batch. All its sections change the same draft. */
@Component({
  selector: 'app-tms-adminview',
  templateUrl: './tms-admin-view.component.html',
  styles: `
    @layer page {
      .anew {
        padding-block: var(--s2);
        border-top: 1px solid var(--line);
      }
    }
  `,
  imports: [
    BatchAccess,
    BatchAfter,
    BatchAssessments,
    BatchContacts,
    BatchDocuments,
    BatchPlace,
    BatchQuickAdds,
    BatchSessions,
    BatchTexts,
    BatchTraining,
    EditForm,
    EquivalenceApproachComponent,
    FormSection,
    LoadFailed,
    TranslatePipe,
  ],
  providers: [{ provide: BatchPage, useExisting: TMSAdminViewComponent }],
})
export class TMSAdminViewComponent extends BaseComponent implements BatchPage {
  private readonly questions = inject(ConfirmDialogService);
  private readonly say = injectSay();
  private readonly service = inject(AddModifyTrainingService);
  private readonly _trainingTemplateService = inject(TrainingTemplateService);

  readonly page = openPage(loggedAs('Create Admin View Clicked'));
  private readonly domainID = this.page.visitor.domainID;
  private readonly address = addressedBatch(
    this._base._encryptedStorage,
    inject(ActivatedRoute).snapshot.params['trainingBatchID'] as string | undefined,
  );
  /**
   * An id of 0 means that nothing is stored yet. It is also 0 without an address, but
   * `getBatchDetails` looks at the address first and fails then.
   */
  private readonly trainingBatch_ID = signal(this.address?.id ?? 0);
  readonly mode = signal<BatchMode>(this.address?.mode ?? 'modify');
  readonly minDate = dayText(new Date());

  /** The stored batch; empty for a new one. */
  protected readonly stored = load<StoredBatch>(
    ['classroomtraining', 'TMSAdminViewComponent', 'getBatchDetails'],
    () => this.getBatchDetails(this.trainingBatch_ID()),
    {},
  );
  readonly lists = loadBatchLists(this.page);
  private readonly findGoneVenues = injectFindGone(this.lists.venueListDataUnique, 'id');
  /** The active templates. */
  private readonly templateList = load<readonly TrainingTemplateRow[]>(
    ['classroomtraining', 'TMSAdminViewComponent', 'getTemplateList'],
    () =>
      this._trainingTemplateService
        .getTemplateList(this.domainID, 0)
        .pipe(map((rows) => listOf(rows).filter(({ active_Flag }) => isOn(active_Flag)))),
    [],
  );
  readonly templates = computed((): readonly Choice[] =>
    this.templateList
      .value()
      .map(({ templateID, templateName }) => ({ id: numberOf(templateID), text: templateName })),
  );
  /**
   * Whether the templates have arrived, or failed to. Without them the form has all sections, and
   * keeps them if the templates arrive later.
   */
  private readonly hasAsked = linkedSignal<boolean, boolean>({
    // A failed load counts as over, too. Otherwise `isReady` would stay false and the form would
    // never open without the templates.
    source: () => ['failed', 'ready'].includes(this.templateList.status()),
    // Once true, it stays true: if the list is loaded again and the source turns false, the value
    // from before still wins, and the form isn't taken away from under the user.
    computation: (isOver, before) => isOver || before?.value === true,
  });
  /**
   * Both are needed before the form opens. `initial` depends on `hasAsked`, so the moment when
   * this turns true replaces the draft, which would drop anything typed before.
   */
  protected readonly isReady = computed(() => this.stored.isReady() && this.hasAsked());

  /** Counts how often the form was cleared. */
  private readonly round = signal(0);
  /**
   * Builds the starting values. The draft, the equivalents and the known trainers all follow from
   * it, so each new run resets them together.
   */
  readonly initial = computed(() => {
    // Read only to depend on it. Clearing a form that is already new changes neither the id nor
    // the mode, and without this read the draft would keep what was typed.
    this.round();
    const batch = readBatch(this.stored.value(), this.mode());
    // The list is read untracked, so that rows arriving later don't rebuild the draft and discard
    // the user's changes. Only the single turn of `hasAsked` does that.
    const templates = this.hasAsked() ? untracked(this.templateList.value) : [];
    // If several templates are marked as default, the first in the list is taken.
    const usual = templates.find(({ isDefault }) => isOn(isDefault));
    // The default is for new and copied batches without a template. A stored batch that has none
    // is left so, since opening it must not change it.
    const takesUsual = !batch.template_ID && this.mode() !== 'modify';
    return takesUsual ? { ...batch, template_ID: numberOf(usual?.templateID) } : batch;
  });
  /**
   * The form writes into this copy. `initial` keeps the values from loading, which the save needs
   * for its comparison.
   */
  private readonly draft = linkedSignal(() => this.initial());
  readonly form = form(
    this.draft,
    (path) =>
      validateTree(path, ({ fieldTree, value }) =>
        batchFaults(value(), (block, field) => this.checkElementIsAvailabe(block, field)).map(
          ({ field, message, number, part, row = 0 }) => {
            // The row defaults to 0, so a row is looked up even for a fault that names none. It is
            // used only if the fault names a part. A fault with field `sessions`, row 1 and part
            // `sessionName` would show at the name of the second session; without the part, or if
            // that row is missing, it shows at `sessions` as a whole.
            const rows = field === 'organisers' ? fieldTree.organisers : fieldTree.sessions;
            const parts = rows[row] as Readonly<Record<string, FieldTree<unknown>>> | undefined;
            return {
              kind: 'batch',
              message: this.say(message) + (number ? `(${number})` : ''),
              fieldTree: (part && parts?.[part]) || fieldTree[field],
            };
          },
        ),
      ),
    { submission: { action: () => this.submitTrainingBatch() } },
  );
  /** The template in use. A stored batch may have a deactivated one. */
  private readonly templateData = computed(() => {
    // Both ids go through `numberOf`, so that they are compared in the same form. If none matches,
    // the template is undefined, and `checkElementIsAvailabe` is asked with that.
    const id = numberOf(this.draft().template_ID);
    return this.templateList.value().find(({ templateID }) => numberOf(templateID) === id);
  });
  /** What is being added in the dialog. */
  readonly adding = signal<QuickAddName | undefined>(undefined);
  protected readonly titles = {
    new: 'CREATECLASSROOMTRAINING',
    modify: 'CHANGE_BATCH',
    copy: 'COPY_BATCH',
  } as const;

  protected readonly equivalents = viewChild(EquivalenceApproachComponent);
  /** The equivalents of the batch. */
  protected readonly equivalence = linkedSignal(() => this.initial().equivalence);

  /** The trainers of each stored session when the batch was loaded. */
  private readonly allTrainerData = computed(
    () =>
      new Map(
        this.initial().sessions.map((one) => [
          one.timing_ID,
          new Set(one.batchTrainer.map(({ trainer_ID }) => trainer_ID)),
        ]),
      ),
  );
  private readonly editForm = viewChild(EditForm);

  /**
   * The sections and the validation both ask here, so that a field's display and its faults follow
   * the same template.
   */
  checkElementIsAvailabe(block: string, field?: string): boolean {
    return checkElementIsAvailabe(this.templateData(), block, field);
  }

  forgetTry(): void {
    this.editForm()?.isTried.set(false);
  }

  /**
   * Tells whether the trainer had a row in the session when the batch was loaded, whatever the
   * draft says now. The row's status isn't looked at, so a rejected trainer counts, too.
   */
  wasOn(timingID: number, trainer: number): boolean {
    // New sessions share the timing id 0 and so a single entry in the map, which holds the
    // trainers of the last of them. The check for more than 0 keeps that entry from answering for
    // the others.
    return timingID > 0 && Boolean(this.allTrainerData().get(timingID)?.has(trainer));
  }

  protected leave(): Promise<boolean> {
    return this._base._navigation.leaveFor(['/classroomtraining', 'addmodifytraining']);
  }

  /** Clears the form for a new batch. */
  protected async clearAll(): Promise<void> {
    // Without an edit form in the view the answer is undefined, which counts as a no.
    if (!(await this.editForm()?.mayClear())) return;
    // With the id 0 the load gives an empty batch, and with the mode new the save adds one instead
    // of changing the batch that was open.
    this.trainingBatch_ID.set(0);
    this.mode.set('new');
    this.round.update((count) => count + 1);
    // Called without a value, this clears only marks such as touched and dirty. The empty values
    // come from the new `initial`.
    this.form().reset();
    scrollTo({ top: 0 });
  }

  private getBatchDetails(id: number): Observable<StoredBatch> {
    // This comes before the check of the id: without an address the id is 0 as well, and an empty
    // form would open in the mode modify.
    if (!this.address) return throwError(() => new NotThere('No link has made this address'));
    if (!id) return of({});
    return this.service.getTrainingBatchData(this.domainID, id).pipe(
      map((batch) => {
        // A throw within `map` becomes an error of the stream, so a missing batch reaches the
        // callers in the same way as a failed request.
        if (!batch) throw new NotThere('There is no such batch');
        // Without its id, the save would add another batch.
        return { ...batch, trainingBatchID: id };
      }),
    );
  }

  /**
   * Only a venue that is gone returns an error for the form. The other outcomes return undefined,
   * so they leave no fault at a field.
   */
  private async submitTrainingBatch(): Promise<ValidationError.WithFieldTree | undefined> {
    if (!(await this.isWithoutFiles())) return undefined;
    // The equivalents are kept beside the form, so they have to be put into the batch here or they
    // would be missing from the record.
    const batch = { ...this.form().value(), equivalence: this.equivalence() };
    // A changed batch also adds something if one of its sessions is new. With the timing ids 71
    // and 0 this is true because of the second.
    const isAdding = this.mode() !== 'modify' || batch.sessions.some((one) => !one.timing_ID);
    const reply = await this.page.run(
      ['classroomtraining', 'Admin side list', 'submitTrainingBatch'],
      async () => {
        // Checked before the record is built, so that nothing is sent if the venue is gone.
        if (await this.isVenueGone(batch)) return 'no venue';
        const record = await repeatable(this.recordOver(batch));
        return firstValueFrom(this.service.addTrainingBatch(record));
      },
      {
        failure: { type: 'error', text: 'TRAININGNOTSUBMITTED', keep: true },
        adding: isAdding && this.initial(), // a new object once the form was cleared
      },
    );
    // The lost venue comes back as a plain value, so it is told at its field and not with the
    // failure text. After this, only undefined means that there was no reply; null goes on to
    // `tell` as an empty object.
    if (reply === 'no venue')
      return { kind: 'gone', message: 'VENUE_GONE', fieldTree: this.form.venueDetail_ID };
    // An empty reply is a success, too. Another try would add a second batch.
    if (reply !== undefined) await this.tell(reply ?? {});
    else scrollTo({ top: 0 });
    return undefined;
  }

  /**
   * Whether a colleague has deleted the venue since it was chosen here: the service would then store
   * the training without one, and tell nobody.
   */
  private isVenueGone({ venueDetail_ID: id }: BatchDraft): Promise<boolean> {
    return isChoiceGone(id, this.initial().venueDetail_ID, this.findGoneVenues);
  }

  /** The record to send: a stored batch as it is now, with what was changed here. */
  private async recordOver(batch: BatchDraft): Promise<TrainingBatchData> {
    // A new or copied batch has nothing stored to compare with, so the draft alone makes the
    // record, without a list of timing ids.
    if (this.mode() !== 'modify') return batchRecord(batch, this.domainID);
    const stored = await ask(this.getBatchDetails(this.trainingBatch_ID()));
    // If asking again brings nothing, the batch from loading takes the place of the latest one.
    const latest = readBatch(stored ?? this.stored.value(), 'modify');
    // Ids of 0 are dropped: 71, 0 and 72 become 71 and 72.
    const timings = latest.sessions.map(({ timing_ID }) => timing_ID).filter(Boolean);
    // Three states go in: the draft, the batch as it was loaded and the batch as it is now. The
    // loaded one is what tells a change made here from one made elsewhere in the meantime.
    return batchRecord(batchOverLatest(batch, this.initial(), latest), this.domainID, timings);
  }

  /** Asks before a save without files that were uploaded, but not added. */
  private async isWithoutFiles(): Promise<boolean> {
    const names = Object.values(this.form().value().files)
      .filter(Boolean)
      .map((file) => `“${fileName(typeof file === 'string' ? file : file.name)}”`);
    // With no file left over the answer is true at once, and nobody is asked.
    return (
      !names.length ||
      this.questions.confirm('BATCH_FILE_LEFT', {
        params: { names: names.join(', ') },
        button: 'SEND_WITHOUT',
      })
    );
  }

  /**
   * Logs and shows the result of a save that got a reply. Only a success leaves the page; after a
   * failure the form stays with its values for another try.
   */
  private async tell(reply: BatchReply): Promise<void> {
    const { message = '', trainingBatchID } = reply;
    // A batch id of 0 in the reply means failure, but a missing id doesn't.
    const hasFailed =
      isRefused(reply) || (trainingBatchID !== undefined && !numberOf(trainingBatchID));
    const isModified = this.mode() === 'modify';
    const log = loggedAs(isModified ? 'Modify Classroom training' : 'Add Classroom Training');
    const { _modalService } = this._base;
    if (hasFailed) {
      this.page.log({ ...log, result: 'FAILED', status: 'FAILED' });
      await _modalService.error(message || 'TRAININGNOTSUBMITTED');
      return;
    }
    this.page.log(log);
    // For a changed batch the message of the service is ignored. For an added one it is shown,
    // with a fixed text if it is empty.
    await _modalService.success(
      isModified ? 'TRAININGMODIFYSUCCESSFULLY' : message || 'BATCH_ADDED',
    );
    await leaveAfter(this.page, 0, () => this.leave());
  }
}
