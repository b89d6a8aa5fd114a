/*
 * Edits one assessment, new or stored, and sends it as one record. The route's id decides what is
 * loaded; the stored assessment and the question banks give `initial`, from which the form starts
 * and with which a save compares the input. Submitting the form runs `submit_Click`, which loads
 * the assessment afresh, merges the changes into it and sends the result. `tell` then turns the
 * reply's word into a message, and after a success `goOn` decides where the user ends up. That
 * depends on `fromLP`: undefined means that the editor is a page of its own.
 */
import {
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { form, FormField, validateTree } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, type Observable, of, tap } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { leaveAfter } from '#core/leave-after';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import { injectSay } from '#core/say';
import { AddModifyAssessmentService } from '#data/assessments/add-modify-assessment.service';
import { joinBanks } from '#data/assessments/question-set';
import type {
  AssessmentConfigRecord,
  AssessmentSaved,
  StoredAssessment,
} from '#protocol/assessments/editor';
import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';
import { numberOf } from '#protocol/number-of';
import { ChoiceField } from '../choice-field/choice-field';
import { DayField } from '../day-field/day-field';
import { dayOrder } from '../day-field/day-input';
import { EditForm } from '../edit-form/edit-form';
import { EquivalenceApproachComponent } from '../equivalence-approach/equivalence-approach.component';
import { equivalentsOverLatest } from '../equivalence-approach/equivalence-rows';
import { NumbersDirective } from '../fields/numbers.directive';
import { FileField } from '../file-field/file-field';
import { FormRow } from '../form-row/form-row';
import { FormSection } from '../form-row/form-section';
import { GlobalMasterComponent } from '../global-master/global-master.component';
import { LoadFailed } from '../load-failed/load-failed';
import { PickTree } from '../pick-tree/pick-tree';
import { findTicked } from '../pick-tree/topic-rows';
import { QuestionSelection } from '../question-selection/question-selection';
import { TooFewQuestions } from '../question-selection/too-few-questions';
import { RichText } from '../rich-text/rich-text';
import { Tabs } from '../tabs/tabs';
import { AssessmentCompetencies } from './assessment-competencies';
import { type AssessmentFault, assessmentFaults } from './assessment-faults';
import {
  type AssessmentForm,
  assessmentOverLatest,
  assessmentRecord,
  newAssessment,
  readAssessment,
} from './assessment-form';
import { bannerRule } from './banner-rule';
import { loadEditorLists } from './editor-lists';
import { withoutLevel } from './proficiency-rows';
import { outcomeOf } from './save-outcome';
import { sectionLines } from './section-lines';

/** One assessment with its questions and all that its learners meet. Other pages may hold it too. */
@Component({
  selector: 'app-assessment-add',
  templateUrl: './assessment-add.component.html',
  styleUrl: './assessment-add.component.css',
  imports: [
    AssessmentCompetencies,
    ChoiceField,
    DayField,
    EditForm,
    EquivalenceApproachComponent,
    FileField,
    FormField,
    FormRow,
    FormSection,
    GlobalMasterComponent,
    LoadFailed,
    NumbersDirective,
    PickTree,
    QuestionSelection,
    RichText,
    Tabs,
    TooFewQuestions,
    TranslatePipe,
  ],
})
export class AssessmentAddComponent extends BaseComponent {
  private readonly alertService = inject(AlertService);
  private readonly assessmentService = inject(AddModifyAssessmentService);
  private readonly say = injectSay();
  private readonly dayOrder = dayOrder();

  /** Whether another page holds the editor; that one is told what was saved. */
  readonly fromLP = input<boolean>();
  readonly emitOutput = output<AssessmentSaved & { readonly topicID: number | string }>();
  /** Tells the page that holds the editor to take it away, since the user gives up. */
  readonly cancelled = output();

  protected readonly page = openPage('addmodifyassessment', {
    component: 'AssessmentAddComponent',
  });
  private readonly domainID = this.page.visitor.domainID;
  /** The assessment's id; 0 for a new one. */
  protected readonly assessmentID = this.readID();
  /**
   * Field initialisers run from top to bottom, so this must stay above `lists`, whose loading
   * depends on it.
   */
  protected readonly hasCompetencies = this._base._appSessionObject
    .tickedValues('chkModules')
    .includes('COMPETENCY-PROFICIENCY FRAMEWORK');
  protected readonly hasEquivalents = this._base._appSessionObject
    .tickedValues('rbtEquivalenceApproach')
    .includes('YES');
  protected readonly equivalents = viewChild(EquivalenceApproachComponent);
  /** What counts for the assessment; undefined until the user has changed that. */
  protected readonly equivalence = signal<readonly EquivalenceRow[] | undefined>(undefined);

  protected readonly lists = loadEditorLists(this.page, this.hasCompetencies);
  /**
   * The warning hangs on this load alone: `record` calls `loadAssessment` directly, so that a save
   * doesn't warn again.
   */
  protected readonly stored = this.page.load(
    'getAssessmentDetails',
    () => this.loadAssessment().pipe(tap((stored) => this.warnOfUsers(stored))),
    undefined,
  );
  /**
   * The form needs the assessment and the lists together: one that is still loading keeps
   * `isReady` false, and one error is enough for `hasFailed`.
   */
  protected readonly needed = [this.stored, ...Object.values(this.lists)];
  protected readonly isReady = computed(() => this.needed.every((one) => one.isReady()));
  protected readonly hasFailed = computed(() => this.needed.some((one) => one.error()));

  /**
   * The state before the user's input. A save needs it to tell what was changed here from what was
   * changed elsewhere, so edits go to the form's own copy and not to this.
   */
  private readonly initial = computed(() => {
    const stored = this.stored.value();
    return stored ? readAssessment(stored, this.lists.banks.value()) : newAssessment;
  });
  /**
   * The linked signal takes the user's input and starts again from `initial` when that changes.
   * One validator covers the whole form, since some rules span several fields; `fieldTree[field]`
   * then puts a fault on the field that it names, and the rest of the fault fills the gaps in its
   * message.
   */
  protected readonly form = form(
    linkedSignal(() => this.initial()),
    (path) =>
      validateTree(path, ({ fieldTree, value }) =>
        [...assessmentFaults(value()), ...this.levelFaults(value())].map(
          ({ field, message, ...about }) => ({
            kind: 'assessment',
            message: this.say(message, about),
            fieldTree: fieldTree[field],
          }),
        ),
      ),
    { submission: { action: () => this.submit_Click() } },
  );
  private readonly editForm = viewChild(EditForm);
  protected readonly resp = signal<AssessmentSaved>({ Response: '', QuestionList: [] });
  /**
   * Set anew by `tell` with each reply, so a later save with another outcome takes the notice
   * away.
   */
  protected readonly hasTooFew = signal(false);
  protected readonly lines = computed(() =>
    sectionLines(this.form().value(), this.lists, this.say, this.dayOrder),
  );

  protected readonly bannerRule = bannerRule;
  /**
   * The text's key is made from the id: "beginner" becomes "LEVEL_BEGINNER".
   */
  protected readonly levels = ['beginner', 'intermediate', 'advanced'].map((id) => ({
    id,
    text: this.say(`LEVEL_${id.toUpperCase()}`),
  }));
  protected readonly strategies = [
    { key: 'random', text: 'RANDOM_SELECTION' },
    { key: 'static', text: 'FIXED_SELECTION' },
  ];
  protected readonly scoreCalculations = [{ id: 1, text: 'Full marks Only on correct' }];
  protected readonly scoreDisplays = [
    { id: '1', text: 'First Attempt Score', about: 'FIRST_SCORE_ABOUT' },
    { id: '2', text: 'Latest Attempt Score', about: 'LATEST_SCORE_ABOUT' },
    { id: '3', text: 'Highest Score', about: 'HIGHEST_SCORE_ABOUT' },
    { id: '4', text: 'Average Score', about: 'AVERAGE_SCORE_ABOUT' },
  ];

  /** Asks before unsaved input gets lost, and tells whether it may. */
  async mayLeave(): Promise<boolean> {
    // While no `EditForm` is on the page there is no input to lose, so the missing answer counts
    // as a yes.
    return (await this.editForm()?.mayLeave()) ?? true;
  }

  protected setQuestionSelectionType(strategy: string): void {
    // The form keeps the choice as a boolean: "random" gives true, and another key such as
    // "static" gives false.
    this.form.isDrawn().value.set(strategy === 'random');
  }

  /**
   * Only undefined means that nobody holds the editor. With true and with false alike the holding
   * page is asked to take it away.
   */
  protected async leave(): Promise<void> {
    if (this.fromLP() === undefined) {
      await this._base._navigation.leaveFor(['assessment', 'list']);
    } else this.cancelled.emit();
  }

  /**
   * Kept apart from `assessmentFaults` because it needs the loaded competencies. Each name gives a
   * fault of its own on the same field: with Navigation ticked but none of its levels, the user
   * reads "Choose a level for Navigation."
   */
  private levelFaults({ measured, proficiencies }: AssessmentForm): AssessmentFault[] {
    const names = withoutLevel(this.lists.competencies.value(), measured, proficiencies);
    return names.map((name) => ({
      field: 'proficiencies',
      message: 'MEASURED_LEVEL_MISSING',
      name,
    }));
  }

  /**
   * Uses `inject`, so it may only be called while the component is being created, as the
   * initialiser of `assessmentID` does. A missing or empty id and "0" all give the number 0, which
   * is falsy, while "61" stays a string.
   */
  private readID(): string | 0 {
    const id = inject(ActivatedRoute).snapshot.params['assessid'] as string | undefined;
    return id && id !== '0' ? id : 0;
  }

  /** The stored assessment; undefined for a new one. */
  private loadAssessment(): Observable<StoredAssessment | undefined> {
    if (!this.assessmentID) return of(undefined);
    return this.assessmentService.getAssessmentDetails(this.domainID, this.assessmentID).pipe(
      map((rows) => {
        // Without a row the load must fail. Passing undefined on would look like a new assessment,
        // and `initial` would offer a blank form under an existing id.
        const [assessment] = rows ?? [];
        if (!assessment) throw new NotThere('There is no such assessment');
        return assessment;
      }),
    );
  }

  private warnOfUsers(stored: StoredAssessment | undefined): void {
    const count = numberOf(stored?.assignedUserCount);
    // Zero and NaN both fail this comparison, so neither leads to a warning.
    if (count > 0) this.alertService.warning(`This assessment is assigned to ${count} User(s).`);
  }

  /** The record to send: a stored assessment as it is now, with what was changed here. */
  private async record(): Promise<AssessmentConfigRecord> {
    // Loaded again at the time of saving, since a colleague may have saved after this form was
    // opened. `assessmentOverLatest` gets the input, the state it began with and the latest state:
    // if the passing score was set to 70 here while a colleague changed the quotas, the record
    // carries both.
    const latest = (await ask(this.loadAssessment())) ?? undefined;
    // The latest assessment may draw from a category that the form's own list of banks doesn't
    // have yet, so the banks are asked for again. A new assessment skips this, and an empty list
    // is joined instead.
    const now = latest && (await ask(this.assessmentService.getQuestionBank(this.domainID)));
    const banks = joinBanks(this.lists.banks.value(), now ?? []);
    const entered = this.form().value();
    const assessment = latest
      ? assessmentOverLatest(entered, this.initial(), readAssessment(latest, banks))
      : entered;
    const own = { assessID: this.assessmentID, banks, domainID: this.domainID };
    const record = assessmentRecord(assessment, latest, own);
    const equivalence = equivalentsOverLatest(
      this.equivalence(),
      this.stored.value()?.equivalence,
      latest?.equivalence,
    );
    // If there is no equivalence to send, the spread adds nothing and the record keeps what
    // `assessmentRecord` made.
    return { ...record, ...(equivalence && { equivalence }) };
  }

  private async submit_Click(): Promise<void> {
    const ticked = this.form.topics().value();
    const [topicID = 0] = ticked;
    // Looking up topics, merging and sending form one function, so a failure in any of these steps
    // rejects the promise that `run` gets. The save comes last and is not sent if an earlier step
    // fails.
    const save = async () => {
      const topics = this.assessmentService.getTopicList({ domainID: this.domainID });
      await findTicked(ticked, this.initial().topics, topics, this.lists.topics);
      return firstValueFrom(this.assessmentService.saveAssessment(await this.record()));
    };
    const adding = !this.assessmentID && this;
    const reply = await this.page.run('saveAssessment', save, { reasons: true, adding });
    window.scrollTo({ top: 0 });
    // Undefined ends the submit here and leaves the input in place. A null reply goes on as an
    // empty one: its word is "", which `outcomeOf` reads as refused, and the user sees
    // "SOMETHING_WENT_WRONG".
    if (reply === undefined) return;
    this.resp.set(reply ?? {});
    if (this.tell(reply?.Response ?? '')) await this.goOn({ ...reply, topicID: Number(topicID) });
  }

  /**
   * Shows the message that fits the reply and returns whether the assessment was saved.
   * "ASSESSMENTADDED" counts as saved, and its message is kept for one more page, since `goOn` may
   * leave this one. A refusal shows the server's own word unless that is blank.
   */
  private tell(word: string): boolean {
    const outcome = outcomeOf(word);
    this.hasTooFew.set(outcome === 'short');
    if (outcome === 'saved') this.alertService.success(word, true);
    else if (outcome === 'short') this.alertService.error('INSUFFICIENTQUESTION');
    else this.alertService.error(word.trim() || 'SOMETHING_WENT_WRONG');
    return outcome === 'saved';
  }

  private async goOn(saved: AssessmentSaved & { readonly topicID: number }): Promise<void> {
    const isInPath = this.fromLP();
    if (isInPath === false) return;
    if (isInPath) this.emitOutput.emit(saved); // its page closes this in a moment
    // For a held editor the callback just returns true, since closing is up to its page; otherwise
    // it calls `leave`.
    await leaveAfter(this.page, 5000, () => isInPath ?? this.leave());
  }
}
