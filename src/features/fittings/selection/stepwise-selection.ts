import { computed, linkedSignal, type Signal } from '@angular/core';
import { BomCalHelper, type FlatDataRow, type OptionItem, optionsOf } from '../data/bom-cal-helper';

/** The chosen values by field. */
export type Answers = Readonly<Record<string, string>>;

/** The questions of a calculator. */
export interface SelectionPlan {
  readonly fields: readonly string[];
  /** Whether the answers so far make a question unnecessary. */
  readonly isPassedOver?: (
    field: string,
    answers: Answers,
    rows: readonly FlatDataRow[],
  ) => boolean;
  /** The rows in which a field has this value. By default capitals don't matter. */
  readonly narrow?: (
    rows: readonly FlatDataRow[],
    field: string,
    value: string,
  ) => readonly FlatDataRow[];
}

export interface Question {
  readonly field: string;
  /** The choices; none until the questions before are answered. */
  readonly options: readonly OptionItem[];
  readonly answer: string;
}

export interface Selection {
  readonly questions: readonly Question[];
  /** The rows that fit all answers; undefined until the last one is given. */
  readonly found: readonly FlatDataRow[] | undefined;
}

const narrowByText: NonNullable<SelectionPlan['narrow']> = (rows, Field, Values) =>
  BomCalHelper.flexFilter(rows, [{ Field, Values }]);

/** The questions of a calculator, each with the choices that the answers before allow. */
export function stepwiseSelection(
  rows: readonly FlatDataRow[],
  { fields, isPassedOver = () => false, narrow = narrowByText }: SelectionPlan,
  answers: Answers,
): Selection {
  let left = rows;
  let isOpen = rows.length > 0;
  const known: Record<string, string> = {};
  const questions: Question[] = [];
  for (const field of fields) {
    if (isPassedOver(field, known, rows)) continue;
    const options = isOpen ? optionsOf(left, field) : [];
    if (isOpen && options.length === 0) continue; // a question without choices is left out
    const answer = isOpen ? (answers[field] ?? '') : '';
    questions.push({ field, options, answer });
    isOpen &&= answer !== '';
    if (!isOpen) continue;
    known[field] = answer;
    left = narrow(left, field, answer);
  }
  return { questions, found: isOpen ? left : undefined };
}

/**
 * The user's answers, which can be changed. A change clears all answers after it, and other rows
 * clear all.
 */
export function openSelection(
  rows: Signal<readonly FlatDataRow[]>,
  plan: () => SelectionPlan,
): {
  readonly questions: Signal<readonly Question[]>;
  readonly found: Signal<readonly FlatDataRow[] | undefined>;
  answer(field: string, value: string): void;
  reset(): void;
} {
  const answers = linkedSignal({ source: rows, computation: (): Answers => ({}) });
  const selection = computed(() => stepwiseSelection(rows(), plan(), answers()));
  return {
    questions: computed(() => selection().questions),
    found: computed(() => selection().found),
    answer(field, value) {
      const { fields } = plan();
      const before = fields.slice(0, fields.indexOf(field));
      answers.update((all) => ({
        ...Object.fromEntries(before.flatMap((one) => (all[one] ? [[one, all[one]]] : []))),
        [field]: value,
      }));
    },
    reset: () => answers.set({}),
  };
}
