import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  model,
  output,
  signal,
} from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { type AlertMessage, AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { lastValue } from '#core/last-value';
import { load } from '#core/load';
import { readVisitor } from '#core/visitor';
import { AddModifyAssessmentService } from '#data/assessments/add-modify-assessment.service';
import {
  bankText,
  countQuotas,
  newSection,
  offerOf,
  type QuestionSet,
  type SelectionSection,
  withBanks,
} from '#data/assessments/question-set';
import type { QuestionBankRow } from '#protocol/assessments/question-banks';
import { NumbersDirective } from '../fields/numbers.directive';
import { isLeft } from '../form-row/is-left';
import { FormRow } from '../form-row/form-row';
import { LoadFailed } from '../load-failed/load-failed';
import { TickList } from '../tick-list/tick-list';
import { SectionFields } from './section-fields';

/** The most questions that an assessment can draw: a larger number is taken for a slip. */
const mostQuestions = 101;

/** The banks of an assessment, and how its questions come out of them: drawn, or one by one. */
@Component({
  selector: 'app-question-selection',
  templateUrl: './question-selection.html',
  styleUrl: './question-selection.css',
  imports: [FormRow, LoadFailed, NumbersDirective, SectionFields, TickList, TranslatePipe],
  host: {
    role: 'group',
    '[attr.aria-labelledby]': "id() + '-label'",
    '[attr.id]': 'id()',
    '(focusout)': 'isLeft($event) && touch.emit()',
  },
})
export class QuestionSelection implements FormValueControl<QuestionSet> {
  private readonly alertService = inject(AlertService);
  private readonly assessmentService = inject(AddModifyAssessmentService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly questionDialog = inject(ConfirmDialogService);
  private readonly visitor = readVisitor(inject(AppSessionObject));

  readonly id = input('questions');
  readonly banks = input.required<readonly QuestionBankRow[]>();
  /** Whether questions are drawn; else they are chosen. */
  readonly isDrawn = input.required<boolean>();
  /** Questions that other assessments of the same path have, by id, with the place of those from 0. */
  readonly taken = input<ReadonlyMap<string, number>>(new Map());
  /** Whether questions of other assessments may be chosen again. */
  readonly repeats = input(false);
  /** The assessment's name for messages, where there are several. */
  readonly of = input('');
  /** The message when the user wants questions before he has ticked a bank. */
  readonly bankMissing = input('PLZSELQB');
  /** The message when he wants sections before that; `bankMissing` unless given. */
  readonly sectionBankMissing = input('');
  readonly value = model.required<QuestionSet>();
  readonly touch = output();

  protected readonly isLeft = isLeft;
  protected readonly bankEntries = computed(() =>
    this.banks().map(({ QuestionBank }) => ({ id: QuestionBank, text: QuestionBank })),
  );
  protected readonly offer = computed(() => offerOf(this.banks(), this.value().banks));
  /**
   * Whether there is one number for all questions. With ticked criteria the sections have their
   * own.
   */
  protected readonly hasTotal = computed(() => {
    const { sections, total } = this.value();
    return total > 0 || !sections.some(({ slots }) => slots.some(Boolean));
  });
  protected readonly typedTotal = linkedSignal({
    source: () => this.value().total,
    computation: (total) => String(total || ''),
  });
  protected readonly isTooMuch = computed(() => Number(this.typedTotal()) > mostQuestions);

  private readonly names = computed(() => bankText(this.value().banks, this.banks()));
  protected readonly offered = load(
    ['Assessment', 'QuestionSelection', 'getQuestionList'],
    () =>
      this.isDrawn() || !this.names()
        ? undefined
        : this.assessmentService.getQuestionList(this.visitor.domainID, this.names()),
    [],
  );
  private readonly lastOffered = lastValue(this.offered);
  private readonly rows = computed(() => {
    const { banks } = this.value();
    const rows = (this.lastOffered() ?? []).filter((one) => banks.has(one.QuestionBankName));
    return new Map(rows.map((row) => [String(row.QuestionID), row]));
  });
  protected readonly onlyChosen = signal(false);
  /** The questions to choose from. Chosen ones are known before the list has come. */
  protected readonly entries = computed(() => {
    const chosen = this.value().questions.map((one) => ({
      id: String(one.questionsID),
      text: one.question,
      about: [one.questionBankName, one.categoryName, one.complexityName],
    }));
    if (this.onlyChosen()) return chosen;
    const rows = [...this.rows()].map(([id, one]) => ({
      id,
      text: one.Question,
      about: [one.QuestionBankName, one.Category, one.Complexity],
    }));
    return [...chosen.filter(({ id }) => !this.rows().has(id)), ...rows];
  });
  private readonly about = computed(
    () => new Map(this.entries().map(({ about, id }) => [id, about.filter(Boolean).join(' · ')])),
  );
  protected readonly ticked = linkedSignal(
    (): ReadonlySet<string> =>
      new Set(this.value().questions.map(({ questionsID }) => String(questionsID))),
  );

  /** The message about the missing bank that shows, to take it away once there is one. */
  private told: AlertMessage | null = null;

  focus(): void {
    this.host.querySelector('input')?.focus();
  }

  protected aboutOf(id: string): string {
    return this.about().get(id) ?? '';
  }

  /** Chosen questions and the numbers of sections go with their bank, if the user agrees. */
  protected async selectQuestionBank(ticked: ReadonlySet<string>): Promise<void> {
    this.emptyErrors();
    const before = this.value();
    const gone = [...before.banks].filter((name) => !ticked.has(name));
    const staying = before.questions.filter((one) => !gone.includes(one.questionBankName));
    const lost = before.questions.length - staying.length;
    const after = withBanks(before, ticked, this.banks());
    const numbers = countQuotas(before) - countQuotas(after);
    this.value.set(after);
    const [message, about] = [
      lost ? 'BANK_TAKES_QUESTIONS' : [],
      numbers ? 'BANK_TAKES_NUMBERS' : [],
    ].flat();
    if (!message) return;
    const options = { params: { count: lost, numbers, names: gone.join(', ') }, isDanger: true };
    if (await this.questionDialog.confirm(message, { ...options, ...(about && { about }) })) {
      this.value.update((set) => ({ ...set, questions: staying }));
    } else this.value.set(before);
  }

  protected noOfQuestionsChange(text: string): void {
    this.typedTotal.set(text);
    const total = Number(text);
    if (!(total <= mostQuestions)) return;
    this.emptyErrors();
    if (total > 0 && !this.value().banks.size) {
      this.askForBank();
      this.takeBack(() => this.typedTotal.set(''));
    } else this.value.update((set) => ({ ...set, total }));
  }

  protected askForBank(text = ''): void {
    this.alertService.error(text || this.bankMissing());
    this.told = this.alertService.latest();
    window.scrollTo({ top: 0 });
  }

  protected changeSection(at: number, section: SelectionSection): void {
    this.value.update((set) => ({
      ...set,
      sections: set.sections.map((one, i) => (i === at ? section : one)),
    }));
  }

  protected addRemoveSection(at?: number): void {
    this.emptyErrors();
    this.value.update((set) => ({
      ...set,
      sections:
        at === undefined ? [...set.sections, newSection] : set.sections.filter((_, i) => i !== at),
    }));
  }

  protected selectionChange(ids: ReadonlySet<string>): void {
    const { questions } = this.value();
    const known = new Set(questions.map(({ questionsID }) => String(questionsID)));
    const added = [...ids].filter((id) => !known.has(id));
    const refused = this.repeats() ? undefined : added.find((id) => this.taken().has(id));
    if (refused !== undefined) {
      const step = (this.taken().get(refused) ?? 0) + 1;
      this.alertService.error(
        `Selected Question is Already Selected in Configuration of Step ${step}`,
      );
    }
    const chosen = added.flatMap((id) => {
      const row = this.rows().get(id);
      if (!row || (!this.repeats() && this.taken().has(id))) return [];
      return {
        questionsID: row.QuestionID,
        questionBankName: row.QuestionBankName,
        question: row.Question,
        categoryName: row.Category ?? '',
        complexityName: row.Complexity ?? '',
      };
    });
    const staying = questions.filter(({ questionsID }) => ids.has(String(questionsID)));
    this.value.update((set) => ({ ...set, questions: [...staying, ...chosen] }));
    if (refused === undefined) return;
    const accepted = this.ticked();
    this.ticked.set(ids);
    this.takeBack(() => this.ticked.set(accepted));
  }

  private emptyErrors(): void {
    if (this.told && this.told === this.alertService.latest()) this.alertService.clear();
    this.told = null;
  }

  /**
   * Restores the value after a refused change. The control has to render the refused one first, or
   * it would keep showing it.
   */
  private takeBack(action: () => void): void {
    afterNextRender({ write: action }, { injector: this.injector });
  }
}
