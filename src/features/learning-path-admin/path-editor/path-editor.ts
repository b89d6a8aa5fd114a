/*
 * Carries one learning path from its stored state through the edit form to a saved record. The
 * stored path, or the start values of a new one, becomes the initial state, and a writable copy of
 * that backs the form. The steps in the copy tell which lists are needed, while reading the stored
 * path in turn waits for those lists to allow it. A submission looks for deleted objects, reads
 * the path again, merges the entries into that reading and only then saves. The initial state
 * therefore also serves as the common base of the merge.
 */
import { Component, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { form, FormField, validateTree, type ValidationError } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, of } from 'rxjs';
import { CommonService } from '#core/common.service';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { EncryptedStorage } from '#core/encrypted-storage';
import type { FileRule } from '#core/file-rule';
import { load } from '#core/load';
import { NavigationService } from '#core/navigation.service';
import type { PageVisit } from '#core/open-page';
import { NotThere } from '#core/refusal';
import { injectSay } from '#core/say';
import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';
import type { StoredLearningPath } from '#protocol/learning-path-admin/path-records';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { DayField } from '#ui/day-field/day-field';
import { dayOrder } from '#ui/day-field/day-input';
import { EditForm } from '#ui/edit-form/edit-form';
import { EquivalenceApproachComponent } from '#ui/equivalence-approach/equivalence-approach.component';
import { equivalentsOverLatest } from '#ui/equivalence-approach/equivalence-rows';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { MasterTicks } from '#ui/global-master/master-ticks';
import { isChoiceGone } from '#ui/lists/gone-rows';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { TagField } from '#ui/tag-field/tag-field';
import { choicesOf } from './editor-list';
import { pathFaults } from './path-faults';
import { PathFeedback } from './path-feedback';
import { newPath, pathOverLatest, readPath } from './path-form';
import { loadPathLists } from './path-lists';
import type { PathPlan } from './path-plan';
import { pathRecord, withEquivalents } from './path-record';
import { latestPath, tellSaved } from './path-replies';
import { PathStepList } from './path-step-list';
import { ReferenceFields } from './reference-fields';
import { sectionLines } from './section-lines';
import type { StepObjects } from './step-objects';

/**
 * The pixel size is an exact demand, whereas the number of bytes is an upper limit.
 */
const bannerRule: FileRule = {
  moduleName: 'LEARNINGPATH',
  types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif'],
  otherType: 'Please select valid image.',
  bytes: {
    most: 2_000_000,
    message: "Selected image size can't be greater than the defined size.",
  },
  pixels: {
    exactly: { width: 195, height: 144 },
    message: 'Selected Learning Path image is not valid.',
  },
};

/** The form of a learning path with its steps, which both editors use. */
@Component({
  selector: 'app-path-editor',
  templateUrl: './path-editor.html',
  imports: [
    ChoiceField,
    DayField,
    EditForm,
    EquivalenceApproachComponent,
    FileField,
    FormField,
    FormRow,
    FormSection,
    LoadFailed,
    MasterTicks,
    NumbersDirective,
    PathFeedback,
    PathStepList,
    ReferenceFields,
    TagField,
    TranslatePipe,
    Waiting,
  ],
})
export class PathEditor {
  private readonly navigation = inject(NavigationService);
  private readonly questionDialog = inject(ConfirmDialogService);
  private readonly say = injectSay();
  private readonly dayOrder = dayOrder();

  readonly page = input.required<PageVisit>();
  /**
   * Supplies what differs between the editors, such as reading, saving, start values and modules.
   * A required input throws if it is read before Angular has set it, so the fields below pass the
   * signal on or read it inside functions.
   */
  readonly plan = input.required<PathPlan>();

  /** The path's id; 0 for a new one. */
  protected readonly learningPathId = inject(EncryptedStorage).idIn(
    inject(ActivatedRoute).snapshot.params['lpId'] as string | undefined,
  );
  /**
   * Replaces the name in the plan's start values for a new path; a stored path keeps its own name.
   */
  private readonly firstName = inject(CommonService).takeLPName();

  /**
   * The user masters by which a path is recommended. A failure is tried three times, and logged
   * each time.
   */
  protected readonly masters = load(
    ['Audience Management', 'AudeinceManagement', 'bindMasterData'],
    () => {
      const { domainID, isB2C, service } = this.plan();
      return isB2C ? service.getMasterData(domainID, this.page().visitor.id) : undefined;
    },
    [],
    { retries: 2 },
  );
  /**
   * The second argument has to stay a function: usedModules is assigned further down, and its
   * answer changes as steps are added or get another module.
   */
  protected readonly lists = loadPathLists(
    this.plan,
    (module) => this.usedModules().has(module),
    this.learningPathId,
  );
  protected readonly stored = load<StoredLearningPath | undefined>(
    () => ['addlearningpath', this.plan().component, 'loadLearningPathData'],
    () => {
      // The two empty results differ. A bare undefined means there is nothing to read yet, while
      // of(undefined) is a finished answer without a path, as a new one needs.
      if (!this.lists.mayLoadPath()) return undefined;
      return this.learningPathId ? this.loadLearningPathData() : of(undefined);
    },
    undefined,
  );
  /**
   * As long as stored has no value, this gives the start values, even for a path with an id. Edits
   * don't change it, so findGone and the merge can compare against what was opened.
   */
  private readonly initial = computed(() => {
    const stored = this.stored.value();
    return stored ? readPath(stored) : newPath({ ...this.plan().start, name: this.firstName });
  });
  /**
   * Takes the edits, but starts again from initial whenever that gives a new value, for example
   * when the stored path arrives. Anything entered before that is replaced.
   */
  private readonly path = linkedSignal(() => this.initial());
  private readonly usedModules = computed(
    () => new Set(this.path().steps.map(({ module }) => module)),
  );
  /**
   * Undefined and an empty list mean different things to pathFaults: before loading, any closure
   * text of a step is accepted, whereas an empty list means that nothing is on offer and normally
   * no closure is demanded.
   */
  private readonly conditions = computed(() => {
    const { isReady, value } = this.lists.conditions;
    return isReady() ? value() : undefined;
  });
  /**
   * Each fault is attached to the narrowest field found. One with step 1 goes to the second step,
   * or to the whole list if that step has no field; one without a step goes to its named field.
   * The kind carries the faulty control of a step, or 'path' outside the steps.
   */
  protected readonly form = form(
    this.path,
    (path) =>
      validateTree(path, ({ fieldTree, value }) =>
        pathFaults(value(), this.conditions(), this.plan().closesPathsByShare).map(
          ({ field, message, part = 'path', step }) => ({
            kind: part,
            message,
            fieldTree: (step === undefined ? undefined : fieldTree.steps[step]) ?? fieldTree[field],
          }),
        ),
      ),
    { submission: { action: () => this.addModifyLearningPath() } },
  );
  protected readonly categories = choicesOf(this.lists.categories, 'categoryID', 'name');
  protected readonly trainings = choicesOf(this.lists.trainings, 'trainingID', 'name');
  protected readonly bannerRule = bannerRule;
  protected readonly lines = computed(() =>
    sectionLines(this.path(), this.lists, this.say, this.dayOrder),
  );

  protected readonly equivalents = viewChild(EquivalenceApproachComponent);
  /** The changed equivalents of the path; undefined if they are as stored. */
  protected readonly equivalence = signal<readonly EquivalenceRow[] | undefined>(undefined);
  /**
   * The type in the record that this editor built last, handed to the plan at the next save. Until
   * there is one, the type of the stored path takes its place.
   */
  private lastType = '';

  protected leave(): Promise<boolean> {
    return this.navigation.leaveFor([this.plan().list]);
  }

  /**
   * Called when the path is put into the catalogue or removed from it. Without the catalogue it
   * can't be recommended, so the audience is cleared after a question.
   */
  protected async showInCatalogue(isShown: boolean): Promise<void> {
    const { audience, isVisible } = this.form;
    if (isShown || !audience().value()) return;
    const options = { button: 'REMOVE', isDanger: true };
    // The form already says that the path is hidden when this question comes up. Refusing
    // therefore has to set isVisible back, which leaves the audience as it was.
    if (await this.questionDialog.confirm('REMOVE_FROM_CATALOGUE', options))
      audience().value.set('');
    else isVisible().value.set(true);
  }

  protected takeBanner({ name }: File): void {
    this.form.bannerName().value.set(name);
    window.scrollTo({ top: 0 });
  }

  private loadLearningPathData() {
    return this.plan()
      .read(this.learningPathId)
      .pipe(
        map((stored) => {
          // Without this error an empty answer would look like a new path: initial would fill the
          // form with start values although the id belongs to a stored one.
          if (!stored) throw new NotThere('There is no such path');
          return stored;
        }),
      );
  }

  /**
   * The faults of steps with something that a colleague has deleted since it was chosen here:
   * learners couldn't open them.
   */
  private async findGone(): Promise<ValidationError.WithFieldTree[]> {
    const opened = this.initial().steps;
    const asked = new Map<StepObjects, Promise<readonly string[]>>(); // steps share their lists
    const faults = this.path().steps.map(async (step, at) => {
      const [fieldTree, objects] = [this.form.steps[at], this.lists.objectsOf(step)];
      if (!fieldTree || !objects) return [];
      // The key alone isn't enough. Once a step has another module, its former objectID belongs to
      // a different kind of object and mustn't be compared.
      const stored = opened.find(({ key, module }) => key === step.key && module === step.module);
      const isGone = await isChoiceGone(step.objectID, stored?.objectID, () => {
        // The promise is kept, not its result, and nothing is awaited between get and set. Three
        // steps that share a list and are checked at the same time thus cause one request.
        const gone = asked.get(objects) ?? objects.findGone();
        asked.set(objects, gone);
        return gone;
      });
      const message = this.say('STEP_OBJECT_GONE', { number: at + 1 });
      return isGone ? [{ kind: 'object', message, fieldTree }] : [];
    });
    // Promise.all keeps the order of the steps, whichever answer comes first.
    return (await Promise.all(faults)).flat();
  }

  private async addModifyLearningPath(): Promise<ValidationError.WithFieldTree[] | undefined> {
    // Read once before the first await, so that the whole save uses the same page and plan even if
    // the inputs change meanwhile.
    const [page, plan, id] = [this.page(), this.plan(), this.learningPathId];
    const gone = await page.run('findGone', () => this.findGone());
    // Only an empty list lets the save go on. Undefined means that the check gave no result, and a
    // filled list is returned so that the form shows its faults.
    if (!gone || gone.length) return gone;
    const stored = id
      ? await latestPath(page, this.questionDialog, this.loadLearningPathData())
      : undefined;
    // Without the latest reading there would be nothing to merge with, and the save would
    // overwrite what colleagues have changed.
    if (id && !stored) return undefined;
    const { domainID, isB2C, modules } = plan;
    const context = { id, domainID, lists: this.lists, modules, stored };
    // The opened state is what tells a change made here from one made elsewhere, so all three
    // states are needed. A new path has no other version and goes as entered.
    const path = stored
      ? pathOverLatest(this.path(), this.initial(), readPath(stored))
      : this.path();
    // Comes after the merge, so that an audience from the stored path is dropped as well.
    const form = isB2C ? path : { ...path, audience: '' };
    const lastType = this.lastType || (stored?.learningPathType ?? '');
    const completed = plan.complete(pathRecord(form, context), form, context, lastType);
    // Merged on the same three-way principle as the form. The first argument is undefined if
    // nobody has changed the equivalents here.
    const equivalence = equivalentsOverLatest(
      this.equivalence(),
      this.stored.value()?.equivalence,
      stored?.equivalence,
    );
    const record = plan.hasEquivalents ? withEquivalents(completed, equivalence) : completed;
    // Set before the request goes out, so another try after a failed save uses this type too.
    this.lastType = record.learningPathType ?? '';
    const save = () => firstValueFrom(plan.save(record));
    // For id 0 this is the editor itself, for id 12 it is false.
    const adding = !id && this;
    const reply = await page.run('postLearningPathData', save, { adding });
    // Only undefined counts as no reply, so a null still leads to tellSaved. Without a reply the
    // editor stays open with its entries.
    if (reply !== undefined) await tellSaved(page, reply, plan.section, () => this.leave());
    return undefined;
  }
}
