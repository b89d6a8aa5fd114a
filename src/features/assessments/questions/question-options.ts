/*
 * Edits the options, match targets and right answers of a question in a signal form that the
 * parent passes in. Computed signals derive from the draft what the template shows, and the
 * handlers replace the draft through change(), so the form stays the one place that holds it.
 * Beside it, the component remembers rows that a shorter count has cut off, so that a longer count
 * can bring them back.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, linkedSignal } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import { questionTypes } from '#protocol/assessments/stored-questions';
import { type Choice, type ChoiceID, ChoiceField } from '#ui/choice-field/choice-field';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { OptionRows, type RowChange } from '#ui/option-rows/option-rows';
import { injectOptionLoss } from './option-loss';
import {
  type ColumnType,
  isPaired,
  newOption,
  newTarget,
  optionKind,
  type QuestionDraft,
  sharesOptions,
  type Typed,
  withAnswers,
  withColumns,
  withOptionCount,
  withRight,
  withRow,
  withTargetCount,
  withTargets,
} from './question-draft';
import { losesText } from './question-faults';
import { pictureRule } from './question-files';

/** The typed whole number; 0 for anything else, such as "1e9". */
const wholeNumber = (text: string) => (/^\d+$/.test(text.trim()) ? Number(text) : 0);

/**
 * The result has one entry for each row, in the same order, so a hint is found by the index of its
 * row.
 */
const hints = (rows: readonly { readonly text: string }[]) =>
  rows.map(({ text }) => (losesText(text) ? 'TEXT_GETS_LOST' : undefined));

/** The form for a question's options and right answers. */
@Component({
  selector: 'app-question-options',
  templateUrl: './question-options.html',
  styleUrl: './question-options.css',
  imports: [
    ChoiceField,
    FileField,
    FormField,
    FormRow,
    NgTemplateOutlet,
    OptionRows,
    TranslatePipe,
  ],
})
export class QuestionOptions {
  private readonly say = injectSay();

  readonly form = input.required<FieldTree<QuestionDraft>>();

  protected readonly newOption = newOption;
  protected readonly newTarget = newTarget;
  protected readonly pictureRule = pictureRule;
  protected readonly columnTypes = ['Linear', 'Nonlinear'].map((id) => ({ id, text: id }));
  protected readonly answerTypes: readonly Choice[] = [
    { id: 'MCSS', text: this.say('ONE_RIGHT_ANSWER') },
    { id: 'MCMS', text: this.say('SEVERAL_RIGHT_ANSWERS') },
  ];
  protected readonly draft = computed(() => this.form()().value());
  protected readonly mayLoseOptions = injectOptionLoss(() => this.draft());
  protected readonly isMatch = computed(() => this.draft().questionType === questionTypes.match);
  protected readonly isPaired = computed(() => isPaired(this.draft()));
  protected readonly isShared = computed(() => sharesOptions(this.draft()));
  protected readonly isSeveral = computed(() => this.draft().answerType === 'MCMS');
  protected readonly optionKind = computed(() => optionKind(this.draft()));
  /**
   * recordOf stores match entries for the same two kinds, so both places have to change together.
   */
  protected readonly hasTargets = computed(() => ['columns', 'groups'].includes(this.optionKind()));
  /**
   * With columns, the answer type is offered as a relation between them: 'Linear' allows only
   * MCSS, while another column type allows both. Without a column type there is nothing to choose.
   */
  protected readonly subTypes = computed((): readonly Choice[] => {
    const { columnType } = this.draft();
    if (!columnType) return [];
    if (columnType === 'Linear') return [{ id: 'MCSS', text: 'One To One' }];
    return [
      { id: 'MCSS', text: 'One To Many' },
      { id: 'MCMS', text: 'Many To Many' },
    ];
  });
  /**
   * The id is the target's key, which options hold in their own targets, so a changed text breaks
   * no match. A target without a text is shown by its kind and place; the second one gets the
   * number 2.
   */
  protected readonly targetChoices = computed((): readonly Choice[] => {
    const name = this.say(this.optionKind() === 'groups' ? 'GROUP' : 'RIGHT_OPTION');
    return this.draft().targets.map(({ key, text }, i) => {
      return { id: key, text: text || `${name} ${i + 1}` };
    });
  });
  protected readonly optionHints = computed(() => hints(this.draft().options));
  protected readonly targetHints = computed(() => hints(this.draft().targets));

  /**
   * The longest lists so far. While a number is typed, its first digit removes rows for a moment.
   */
  private readonly typed = linkedSignal({
    // As a string, the source is compared by value. Other edits to the draft therefore keep the
    // remembered rows, and only a new question type or column type drops them.
    source: () => `${this.draft().questionType} ${this.draft().columnType}`,
    computation: (): Typed => ({ options: [], targets: [] }),
  });

  protected addNoOfOption(text: string): void {
    const count = wholeNumber(text);
    // Skips counts below 2, including the 0 for text that is no whole number. On the way to 12,
    // the 1 changes nothing.
    if (!(count > 1) || count === this.draft().options.length) return;
    this.change((draft) => withOptionCount(draft, count, this.remember(draft)));
  }

  protected addNoOfRightOption(text: string): void {
    const count = wholeNumber(text);
    if (!(count > 1) || count === this.draft().targets.length) return;
    this.change((draft) => withTargetCount(draft, count, this.remember(draft)));
  }

  protected changeColumnType(type: ColumnType): void {
    this.change((draft) => withColumns(draft, type));
  }

  protected chooseAnswers(type: string): void {
    this.change((draft) => withAnswers(draft, type));
  }

  protected mark(at: number, isRight: boolean): void {
    this.change((draft) => withRight(draft, at, isRight));
  }

  protected match(at: number, targets: readonly ChoiceID[]): void {
    // Drops empty IDs, so that a cleared choice leaves no key behind in the draft.
    this.change((draft) => withTargets(draft, at, targets.filter(Boolean)));
  }

  protected follow(list: 'options' | 'targets', change: RowChange): void {
    if (change.type === 'changed') return;
    // remember() joins lists by place, so older rows no longer fit once rows have shifted. With A,
    // B, C, D remembered and B removed from A, B, C, it would add C, D to A, C and so double C.
    this.typed.set({ options: [], targets: [] });
    this.change((draft) => withRow(draft, list, change));
  }

  /**
   * Rows in the draft win, and remembered ones only fill the places after them. On the way from 5
   * rows to 30, the 3 leaves three rows in the draft but five here, so the 30 starts with all
   * five. It writes a signal and so can't be called from a computed one.
   */
  private remember({ options, targets }: QuestionDraft): Typed {
    const before = this.typed();
    const typed = {
      options: [...options, ...before.options.slice(options.length)],
      targets: [...targets, ...before.targets.slice(targets.length)],
    };
    this.typed.set(typed);
    return typed;
  }

  private change(act: (draft: QuestionDraft) => QuestionDraft): void {
    // The first call reads the input, the second the state of the field. The value is read only
    // now, so each change builds on the one before.
    const state = this.form()();
    state.controlValue.set(act(state.value())); // so that it counts as entered
  }
}
