/*
 * Picks random questions from a bank, either a plain total or as many as the quotas of each
 * section ask for, and reports what the bank couldn't supply. drawQuestions drops questions
 * without a right answer, shuffles the rest once and hands each section what earlier sections have
 * left. A shortage doesn't stop the draw: the caller gets the questions found together with the
 * list of missing ones.
 */
import { categoryOf, complexities } from '#demo-server/subjects/assessments/question-store';
import type { SectionQuotaRow, SectionRow } from '#protocol/assessments/editor';
import { questionTypes, type StoredQuestion } from '#protocol/assessments/stored-questions';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';

/** Questions that the banks have too few of. */
export interface Shortage {
  /** The id of a category, or the name of something else. */
  readonly what: number | string;
  readonly wanted: number;
  readonly found: number;
}

export interface Drawn {
  readonly questions: readonly StoredQuestion[];
  readonly missing: readonly Shortage[];
}

/** Whether a question has a right answer. Others are never drawn. */
export function canBeAsked({ options, questionType }: StoredQuestion): boolean {
  // A sequence has its answer in the order of its options, so no option needs a mark as right.
  if (questionType === questionTypes.sequence) return options.length > 0;
  // The mark may sit on the option itself or on one of the partners it is matched with.
  return options.some(({ matchTheOption = [], rightanswer }) =>
    [rightanswer, ...matchTheOption.map((one) => one.rightanswer)].some(isOn),
  );
}

/**
 * Each question gets its random key once, before sorting. A comparison that drew new numbers each
 * time would be inconsistent and give a skewed order.
 */
const mixed = (questions: readonly StoredQuestion[]) =>
  questions
    .map((question) => ({ question, at: Math.random() }))
    .toSorted((one, other) => one.at - other.at)
    .map(({ question }) => question);

interface Quota {
  readonly what: Shortage['what'];
  readonly wanted: number;
  readonly fits: (question: StoredQuestion) => boolean;
}

function quotas({ category = [], complexity = [] }: SectionRow) {
  const quota = (row: SectionQuotaRow, what: Quota['what'], fits: Quota['fits']): Quota => ({
    what,
    wanted: numberOf(row.noOfQuestions),
    fits,
  });
  return {
    categories: category.map((row) => {
      const id = numberOf(row.categoryID);
      return quota(row, id, (one) => categoryOf(one) === id);
    }),
    levels: complexity.map((row) => {
      const id = numberOf(row.complexityID);
      const name = complexities.find(({ complexityID }) => complexityID === id)?.name ?? '';
      return quota(row, name, (one) => one.complexity === name);
    }),
  };
}

/**
 * Draws the questions of a section. With AND, a question counts for its category and its
 * complexity.
 */
function drawSection(pool: readonly StoredQuestion[], section: SectionRow): Drawn {
  const { categories, levels } = quotas(section);
  const all = [...categories, ...levels];
  // Counts down what each quota still needs, keyed by the quota object itself.
  const left = new Map(all.map((one) => [one, one.wanted]));
  const isOpen = (one: Quota | undefined) => one !== undefined && (left.get(one) ?? 0) > 0;
  const taken = new Set<StoredQuestion>();
  const take = (question: StoredQuestion, counted: readonly (Quota | undefined)[]) => {
    taken.add(question);
    for (const one of counted) if (one && isOpen(one)) left.set(one, (left.get(one) ?? 0) - 1);
  };
  // With AND a question must fit a category and a level. The first pass takes questions that both
  // quotas still need; the second fills up with those that help at least one. With 2 wanted from a
  // category, 1 easy, and two easy questions of that category, the first pass takes one and the
  // second the other, so a level can end up with more than it asked for.
  if (section.condition === 'AND') {
    const pairs = pool
      .map((question) => ({
        question,
        counted: [categories, levels].map((list) => list.find(({ fits }) => fits(question))),
      }))
      .filter(({ counted }) => counted.every(Boolean));
    for (const { counted, question } of pairs) if (counted.every(isOpen)) take(question, counted);
    for (const { counted, question } of pairs) {
      if (!taken.has(question) && counted.some(isOpen)) take(question, counted);
    }
  } else {
    // Otherwise a question counts for one quota only, the first open one that it fits, with
    // categories served before levels.
    for (const one of all) {
      for (const question of pool) {
        if (isOpen(one) && !taken.has(question) && one.fits(question)) take(question, [one]);
      }
    }
  }
  const missing = all.filter(isOpen).map((one) => {
    return { what: one.what, wanted: one.wanted, found: one.wanted - (left.get(one) ?? 0) };
  });
  return { questions: [...taken], missing };
}

/** Draws questions by a total or by sections, none of them twice. */
export function drawQuestions(
  bank: readonly StoredQuestion[],
  total: number,
  sections: readonly SectionRow[],
): Drawn {
  const pool = mixed(bank.filter(canBeAsked));
  // A positive total wins, and the sections are then ignored.
  if (total > 0) {
    const missing = [{ what: 'Questions', wanted: total, found: pool.length }];
    return { questions: pool.slice(0, total), missing: pool.length < total ? missing : [] };
  }
  const questions = new Set<StoredQuestion>();
  const missing: Shortage[] = [];
  for (const section of sections) {
    const rest = pool.filter((question) => !questions.has(question));
    const drawn = drawSection(rest, section);
    for (const question of drawn.questions) questions.add(question);
    missing.push(...drawn.missing);
  }
  // With no total and no sections nothing would be drawn and nothing missed. This entry turns the
  // empty result into a shortage, so that save in editor.ts refuses it.
  if (!questions.size && !missing.length) missing.push({ what: 'Questions', wanted: 1, found: 0 });
  return { questions: [...questions], missing };
}
