/*
 * Loads the question banks, the topics and, for an existing path, its stored record, and turns
 * them into one editable form value. That value sits in a signal which the form, the list of
 * steps, the open step and the summary lines derive from. Changes to the number of steps or the
 * creation strategy replace whole steps, after a question if content would be lost. A save of an
 * existing path first fetches the latest record and banks, lays the user's changes over them and
 * only then posts the result.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { form, FormField, validateTree } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, of } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { FileStore } from '#core/file-store';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import { injectSay } from '#core/say';
import { joinBanks } from '#data/assessments/question-set';
import { AdminLearningPathService } from '#data/learning-path-admin/admin-learning-path.service';
import type { AssessmentSaved } from '#protocol/assessments/editor';
import type { StoredAssessmentPath } from '#protocol/learning-path-admin/assessment-paths';
import { EditForm } from '#ui/edit-form/edit-form';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { injectUploadWait } from '#ui/file-field/upload-wait';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { PickTree } from '#ui/pick-tree/pick-tree';
import { findTicked, topicRows } from '#ui/pick-tree/topic-rows';
import { TooFewQuestions } from '#ui/question-selection/too-few-questions';
import { Tabs } from '#ui/tabs/tabs';
import { TagField } from '#ui/tag-field/tag-field';
import { latestPath, tellSaved } from '../path-editor/path-replies';
import { assessmentPathFaults, mostSteps } from './assessment-path-faults';
import {
  assessmentPathRecord,
  type AssessmentStep,
  freshSteps,
  isConfigured,
  newAssessmentPath,
  pathOverLatest,
  readAssessmentPath,
  takenBeside,
} from './assessment-path-form';
import { AssessmentStepFields } from './assessment-step-fields';

/** The editor for a path of assessments, whose questions are chosen from question banks. */
@Component({
  selector: 'app-learningpath-add',
  templateUrl: './add-learning-path.component.html',
  styles: `
    @layer page {
      ol {
        margin: 0;
        padding: 0;
        list-style: none;
      }
      li {
        border-bottom: 1px solid var(--line);
      }
    }
  `,
  imports: [
    AssessmentStepFields,
    EditForm,
    FormField,
    FormRow,
    FormSection,
    LoadFailed,
    NumbersDirective,
    PickTree,
    Tabs,
    TagField,
    TooFewQuestions,
    TranslatePipe,
    Waiting,
  ],
})
export class AddLearningPathComponent extends BaseComponent {
  protected readonly files = inject(FileStore);
  private readonly pathService = inject(AdminLearningPathService);
  private readonly questionDialog = inject(ConfirmDialogService);
  private readonly say = injectSay();
  /**
   * Asked at each save, which stops while it says that an upload is still running.
   */
  private readonly mustWait = injectUploadWait();

  protected readonly page = openPage('addlearningpath', { component: 'AddLearningPathComponent' });
  private readonly domainID = this.page.visitor.domainID;
  /** The path's id; 0 for a new one. */
  protected readonly learningPathId = this._base._encryptedStorage.idIn(
    inject(ActivatedRoute).snapshot.params['lpId'] as string | undefined,
  );

  /**
   * The steps of a stored path are read with these rows, and the steps' records list them again on
   * saving.
   */
  protected readonly banks = this.page.load(
    'getQuestionBank',
    () => this.pathService.getQuestionBank(this.domainID).pipe(map((rows) => rows ?? [])),
    [],
  );
  protected readonly topics = this.page.load(
    'getTopicList',
    () => this.pathService.getTopicList({ domainID: this.domainID }).pipe(map(topicRows)),
    [],
  );
  /**
   * For a new path this is undefined, which the rest of the class takes as the sign of a new path.
   */
  protected readonly stored = this.page.load<StoredAssessmentPath | undefined>(
    'loadLearningPathData',
    () => (this.learningPathId ? this.loadLearningPathData() : of(undefined)),
    undefined,
  );
  /**
   * The page is ready only when all three are, but a single error is enough for it to count as
   * failed.
   */
  protected readonly needed = [this.banks, this.topics, this.stored];
  protected readonly isReady = computed(() => this.needed.every((one) => one.isReady()));
  protected readonly hasFailed = computed(() => this.needed.some((one) => one.error()));

  /**
   * Taken once, outside the computed value below, which may run more than once.
   */
  private readonly firstName = this._base._commonService.takeLPName();
  /**
   * The values as they were opened. Saving compares the form with them to find out what the user
   * has changed, so edits must go to the path signal and never in here.
   */
  private readonly initial = computed(() => {
    const stored = this.stored.value();
    return stored
      ? readAssessmentPath(stored, this.banks.value())
      : newAssessmentPath(this.firstName);
  });
  /**
   * Edits last as long as the initial values stay the same. If the stored path is loaded again, or
   * the banks of a stored path are, the form starts anew from them and the edits are gone.
   */
  private readonly path = linkedSignal(() => this.initial());
  /** The steps as they were under the other selection of questions, for whoever goes back to it. */
  private otherSteps: readonly AssessmentStep[] = [];
  /**
   * The faults are found for the form as a whole and then attached to single fields. A fault with
   * a step goes to that step's field, or to the field of its name if the step has none; its part
   * becomes the kind.
   */
  protected readonly form = form(
    this.path,
    (path) =>
      validateTree(path, ({ fieldTree, value }) =>
        assessmentPathFaults(value(), this.say).map(({ field, message, part = 'path', step }) => ({
          kind: part,
          message,
          fieldTree: (step === undefined ? undefined : fieldTree.steps[step]) ?? fieldTree[field],
        })),
      ),
    { submission: { action: () => this.submit_Click() } },
  );
  /**
   * The steps with their fields. Each has a key, since a field of a replaced step can't be read any
   * more.
   */
  protected readonly steps = computed(() =>
    this.path().steps.flatMap(({ key }, at) => {
      // The value and the field tree are matched by place. A step without a field is left out.
      const field = this.form.steps[at];
      return field ? [{ key, field }] : [];
    }),
  );
  /** The key of the open step. A single step is always open. */
  protected readonly open = linkedSignal<number | undefined>(() => this.stored.value() && -1);
  /**
   * For a new path nothing is set, so the first step is open. A stored path starts with -1, which
   * is no step's key as keys count up from 1, so all its steps start closed.
   */
  protected readonly openKey = computed(() => this.open() ?? this.path().steps[0]?.key);

  /** Questions that the open step can't have, since other steps have them. */
  protected readonly taken = computed(() => {
    // With no step open, findIndex gives -1 and the questions of all steps count as taken.
    const { steps } = this.path();
    return takenBeside(
      steps,
      steps.findIndex(({ key }) => key === this.openKey()),
    );
  });

  /**
   * The last reply to a save, kept for the template. It is an empty object until then and after a
   * null reply.
   */
  protected readonly resp = signal<AssessmentSaved>({});
  protected readonly hasTooFew = signal(false);

  protected readonly strategies = [
    { key: 'GLOBAL', text: 'ONE_ASSESSMENT' },
    { key: 'STEPWISE', text: 'SEVERAL_ASSESSMENTS' },
  ];
  protected readonly selections = [
    { key: 'RANDOM', text: 'RANDOM_SELECTION' },
    { key: 'STATIC', text: 'FIXED_SELECTION' },
  ];
  /**
   * One-line summaries of the sections. The ticked topics are looked up among the loaded ones, so
   * an id that isn't in the list shows no text.
   */
  protected readonly lines = computed(() => {
    const { keywords, name, steps, topics } = this.path();
    const ticked = this.topics.value().filter(({ id }) => topics.has(id));
    return {
      details: [name, ...ticked.map(({ text }) => text), ...keywords].filter(Boolean).join(' · '),
      steps: this.say('STEPS_COUNT', { count: steps.length }),
    };
  });

  protected leave(): Promise<boolean> {
    return this._base._navigation.leaveFor(['/learningpath/list']);
  }

  /**
   * Going to several steps keeps the present one. Going back to a single assessment puts one fresh
   * step in place of all, so it asks first if any has content; when refused, the path stays as it
   * was.
   */
  protected async setCreationStrategy(kind: string): Promise<void> {
    const isStepwise = kind === 'STEPWISE';
    if (isStepwise === this.path().isStepwise) return;
    if (isStepwise || (await this.maySteps(1))) {
      this.path.update((path) => ({
        ...path,
        isStepwise,
        ...(!isStepwise && { noOfSteps: '1', steps: freshSteps(1) }),
      }));
      // Clears the key of a step that may be gone, so that the first one opens.
      this.open.set(undefined);
    }
  }

  /** Called when the number of steps has changed: replaces all steps by new ones. */
  protected async addNoSteps(): Promise<void> {
    // The typed number and the steps differ from here until the question is answered. A refusal
    // sets the number back, so with 3 steps a typed 5 becomes 3 again.
    const present = this.path().steps.length;
    const count = Number(this.path().noOfSteps);
    // The negated comparison also catches a text that isn't a number, since NaN fails each
    // comparison. An empty text counts as 0 and stops here too.
    if (!(count >= 1) || count > mostSteps || count === present) return;
    if (await this.maySteps(count)) {
      this.path.update((path) => ({ ...path, isAssign: '', steps: freshSteps(count) }));
      // The old keys have gone with the old steps, so the open one must be chosen again.
      this.open.set(undefined);
    } else this.path.update((path) => ({ ...path, noOfSteps: String(present) }));
  }

  /**
   * Switches between drawn and fixed questions. Only the attempts and the score display change
   * with it; the rest of each step stays.
   */
  protected setQuestionSelectionType(kind: string): void {
    const isDrawn = kind === 'RANDOM';
    if (isDrawn === this.path().isDrawn) return;
    const { steps } = this.path();
    // Steps are found by key, so those that were replaced since the last switch find no earlier
    // values.
    const before = new Map(this.otherSteps.map((step) => [step.key, step]));
    // Must come after the map above is built, as it overwrites the values that the map is made
    // from.
    this.otherSteps = steps;
    const usual = { noOfAttempt: '1', scoreDisplayType: 3 };
    // Earlier values win. Without them a switch to drawn questions takes the usual ones and a
    // switch to fixed questions keeps the present ones. So 3 attempts while drawn stay 3 when
    // fixed; changed to 5 there, they are 3 again on the way back.
    const valuesOf = (step: AssessmentStep) => {
      const { noOfAttempt, scoreDisplayType } = before.get(step.key) ?? (isDrawn ? usual : step);
      return { noOfAttempt, scoreDisplayType };
    };
    this.path.update((path) => ({
      ...path,
      isDrawn,
      steps: steps.map((step) => ({ ...step, ...valuesOf(step) })),
    }));
  }

  /** Asks whether the content of the present steps may be lost. */
  private async maySteps(count: number): Promise<boolean> {
    // Without content in any step nobody is asked, and the steps may be replaced at once.
    const lost = this.path().steps.filter(isConfigured).length;
    if (!lost) return true;
    const params = { count, lost };
    return this.questionDialog.confirm('STEPS_MADE_ANEW', { params, isDanger: true });
  }

  /**
   * Used for opening and again before saving. An empty or null reply becomes an error, so that an
   * existing path can't pass for a new one, whose value is undefined.
   */
  private loadLearningPathData() {
    return this.pathService.getLearningPathData(this.domainID, this.learningPathId).pipe(
      map((rows) => {
        const [path] = rows ?? [];
        if (!path) throw new NotThere('There is no such path');
        return path;
      }),
    );
  }

  /**
   * Joins the loaded banks with those the server has now, since the latest path is read with the
   * result.
   */
  private async banksNow() {
    const now = await ask(this.pathService.getQuestionBank(this.domainID));
    return joinBanks(this.banks.value(), now ?? []);
  }

  /**
   * Runs as the action of the form's submission. The order matters: the local checks come first,
   * then the latest path, the banks, the merged record and at last the post. Each return before
   * the post leaves the form as it is and sends nothing.
   */
  private async submit_Click(): Promise<void> {
    const { isStepwise, noOfSteps, steps } = this.path();
    // The question about new steps is still open.
    if (isStepwise && Number(noOfSteps) !== steps.length) return;
    // Of a picture on its way the steps know nothing yet.
    if (this.mustWait()) return;
    const stored = this.learningPathId
      ? await latestPath(this.page, this.questionDialog, this.loadLearningPathData())
      : undefined;
    if (this.learningPathId && !stored) return;
    // A new path has nothing to merge with and keeps the banks that are loaded already.
    const banks = stored
      ? await this.page.run('getQuestionBank', () => this.banksNow())
      : this.banks.value();
    if (!banks) return;
    // Three versions meet here: the form as entered, the values as opened and the record as stored
    // now. A new path goes out as entered.
    const path = stored
      ? pathOverLatest(this.path(), this.initial(), readAssessmentPath(stored, banks))
      : this.path();
    const record = assessmentPathRecord(path, { banks, domainID: this.domainID, stored });
    const topics = this.pathService.getTopicList({ domainID: this.domainID });
    const save = async () => {
      // This is awaited inside the save, so if it fails, nothing is posted.
      await findTicked(this.path().topics, this.initial().topics, topics, this.topics);
      return firstValueFrom(this.pathService.postAddLearningPath(record));
    };
    const adding = !this.learningPathId && this;
    const reply = await this.page.run('postAddLearningPath', save, { adding });
    // Undefined ends the save here without a message of its own; null goes on as an empty reply
    // with an empty word.
    if (reply === undefined) return;
    this.resp.set(reply ?? {});
    const word = reply?.Response?.trim() ?? '';
    // The word is compared without regard to case or outer spaces. Too few questions keep the user
    // on the page with an error; with other words tellSaved gets the function that leaves it.
    const isShort = word.toUpperCase() === 'INSUFFICIENTQUESTIONS';
    this.hasTooFew.set(isShort);
    if (isShort) {
      this._base._alertService.error(
        'Insufficient Questions Availabe As Per The Selected Configuration.',
      );
    } else {
      await tellSaved(this.page, word, 'AD Learning Path', () => this.leave());
    }
  }
}
