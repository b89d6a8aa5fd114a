import type { ChosenQuestion, SectionQuotaRow, SectionRow } from '#protocol/assessments/editor';
import {
  type BankCategory,
  type BankComplexity,
  bankNamesIn,
  type QuestionBankRow,
} from '#protocol/assessments/question-banks';

export type Criterion = 'CATEGORY' | 'COMPLEX';

/** So many questions of one complexity; both are "" before anybody has chosen. */
export interface LevelQuota {
  readonly id: string;
  readonly count: string;
}

/** The criteria by which a part of the questions is drawn. */
export interface SelectionSection {
  /** The criteria, the one that was ticked first on the left. */
  readonly slots: readonly [Criterion | undefined, Criterion | undefined];
  /** Between two criteria; "Select" until somebody has chosen. */
  readonly condition?: string | undefined;
  /** The numbers of the ticked categories, as typed. */
  readonly categories: ReadonlyMap<string, string>;
  readonly levels: readonly LevelQuota[];
  /** The section as the server sent it: some of its fields go back though no form shows them. */
  readonly stored?: SectionRow;
}

/** The questions of one assessment, or how they are drawn. */
export interface QuestionSet {
  /** The names of the question banks that are ticked. */
  readonly banks: ReadonlySet<string>;
  /** How many questions are drawn from all banks; 0 if the sections say that. */
  readonly total: number;
  readonly sections: readonly SelectionSection[];
  /** Questions that were chosen one by one. */
  readonly questions: readonly ChosenQuestion[];
}

/** A new one each time, since forms mark what they hold. */
const noLevel = (): LevelQuota => ({ id: '', count: '' });
export const newSection: SelectionSection = {
  slots: [undefined, undefined],
  categories: new Map(),
  levels: [noLevel()],
};
export const newSet: QuestionSet = {
  banks: new Set(),
  total: 0,
  sections: [newSection],
  questions: [],
};

export const isRandom = (strategy: string | undefined): boolean =>
  (strategy || 'random').trim().toLowerCase() === 'random';

/**
 * Ticks or unticks a criterion. A second one stands on the right, unless the first one does
 * already.
 */
export function tickCriterion(
  section: SelectionSection,
  criterion: Criterion,
  isOn: boolean,
): SelectionSection {
  const [left, right] = section.slots;
  const other = [left, right].find((one) => one && one !== criterion);
  if (!isOn) {
    const free = (one: Criterion | undefined) => (one === criterion ? undefined : one);
    return { ...section, slots: [free(left), free(right)], condition: undefined };
  }
  if (!other) return { ...section, slots: [criterion, undefined] };
  const slots = right === other ? ([criterion, other] as const) : ([other, criterion] as const);
  return { ...section, slots, condition: 'Select' };
}

/** The places of complexities that stand further up already. */
export function repeatedLevels({ levels }: SelectionSection): number[] {
  return levels.flatMap(({ id }, at) =>
    id && levels.findIndex((one) => one.id === id) < at ? [at] : [],
  );
}

/** The categories and complexities of the ticked banks' questions, each once. */
export function offerOf(banks: readonly QuestionBankRow[], ticked: ReadonlySet<string>) {
  const own = banks.filter(({ QuestionBank }) => ticked.has(QuestionBank));
  const categories = new Map<string, BankCategory>();
  const complexities = new Map<string, BankComplexity>();
  for (const { Category, Complexity } of own) {
    for (const one of Category ?? []) categories.set(String(one.QuestionCategoryID), one);
    for (const one of Complexity ?? []) complexities.set(String(one.QuestionComplexityID), one);
  }
  return { categories, complexities };
}

/**
 * The banks with all that they offer now or have offered before: a colleague may have given an
 * assessment questions that are newer than its open form.
 */
export function joinBanks(
  before: readonly QuestionBankRow[],
  now: readonly QuestionBankRow[],
): QuestionBankRow[] {
  const all = [...before, ...now];
  const byName = new Map(all.map((bank) => [bank.QuestionBank, bank]));
  return [...byName].map(([name, bank]) => {
    const { categories, complexities } = offerOf(all, new Set([name]));
    return { ...bank, Category: [...categories.values()], Complexity: [...complexities.values()] };
  });
}

/** The set after other banks were ticked. It loses quotas for what none of them offers any more. */
export function withBanks(
  set: QuestionSet,
  ticked: ReadonlySet<string>,
  banks: readonly QuestionBankRow[],
): QuestionSet {
  const { categories, complexities } = offerOf(banks, ticked);
  const sections = set.sections.map((section): SelectionSection => {
    const levels = section.levels.filter(({ id }) => !id || complexities.has(id));
    return {
      ...section,
      categories: new Map([...section.categories].filter(([id]) => categories.has(id))),
      levels: levels.length ? levels : [noLevel()],
    };
  });
  return { ...set, banks: ticked, sections };
}

/** How many numbers somebody has typed for the criteria of all sections. */
export function countQuotas({ sections }: QuestionSet): number {
  return sections
    .flatMap(({ categories, levels, slots }) => [
      ...(slots.includes('CATEGORY') ? categories.values() : []),
      ...(slots.includes('COMPLEX') ? levels.map(({ count }) => count) : []),
    ])
    .filter(Boolean).length;
}

/** The names of the ticked banks as the server reads them, in the order of the list. */
export function bankText(ticked: ReadonlySet<string>, banks: readonly QuestionBankRow[]): string {
  const known = banks.map(({ QuestionBank }) => QuestionBank).filter((name) => ticked.has(name));
  return [...new Set([...known, ...ticked])].join();
}

/** The sections as the server takes them, with the quotas of their ticked criteria. */
export function writeSections(
  { banks: ticked, sections }: QuestionSet,
  banks: readonly QuestionBankRow[],
): SectionRow[] {
  const questionBankName = bankText(ticked, banks);
  const { categories: offered } = offerOf(banks, ticked);
  const quota = (field: 'categoryID' | 'complexityID', id: string, count: string) => ({
    assessmentID: 0,
    [field]: Number(id),
    questionBankName,
    noOfQuestions: Number(count),
  });
  return sections.map(({ categories, condition, levels, slots }, i) => ({
    selection: i + 1,
    condition,
    leftCondition: slots[0],
    category: slots.includes('CATEGORY')
      ? [...offered.keys()]
          .filter((id) => categories.has(id))
          .map((id) => quota('categoryID', id, categories.get(id) ?? ''))
      : [],
    complexity: slots.includes('COMPLEX')
      ? levels.flatMap(({ count, id }) => (id ? [quota('complexityID', id, count)] : []))
      : [],
  }));
}

/** The criteria of a stored section. If it names none, the one with quotas stands on the right. */
function storedSlots({
  category = [],
  complexity = [],
  leftCondition,
}: SectionRow): SelectionSection['slots'] {
  const has = { CATEGORY: category.length > 0, COMPLEX: complexity.length > 0 };
  if (leftCondition === 'CATEGORY') return ['CATEGORY', has.COMPLEX ? 'COMPLEX' : undefined];
  if (leftCondition === 'COMPLEX') return ['COMPLEX', has.CATEGORY ? 'CATEGORY' : undefined];
  return [undefined, has.COMPLEX ? 'COMPLEX' : has.CATEGORY ? 'CATEGORY' : undefined];
}

/** Reads stored sections, without quotas for what the ticked banks don't offer any more. */
function readSections(
  rows: readonly SectionRow[],
  ticked: ReadonlySet<string>,
  banks: readonly QuestionBankRow[],
): SelectionSection[] {
  const { categories, complexities } = offerOf(banks, ticked);
  const countsOf = (
    quotas: readonly SectionQuotaRow[] = [],
    field: 'categoryID' | 'complexityID',
  ) => new Map(quotas.map((quota) => [String(quota[field]), String(quota.noOfQuestions)]));
  const sections = rows.map((row): SelectionSection => {
    const slots = storedSlots(row);
    const levels = countsOf(row.complexity, 'complexityID');
    const shown = [...complexities.keys()].flatMap((id) => {
      const count = levels.get(id);
      return count === undefined ? [] : [{ id, count }];
    });
    return {
      slots,
      condition: slots[0] && slots[1] ? row.condition : undefined,
      categories: new Map(
        [...countsOf(row.category, 'categoryID')].filter(([id]) => categories.has(id)),
      ),
      levels: shown.length ? shown : [noLevel()],
      stored: row,
    };
  });
  return sections.length ? sections : [newSection];
}

/** What a stored assessment says of its questions. */
export interface StoredSet {
  readonly questionBankName?: string;
  readonly noOfQuestions?: number | string;
  readonly questions?: readonly ChosenQuestion[];
  readonly questionsConfig?: readonly SectionRow[];
  readonly questionSelectionStrategy?: string;
}

/** Reads a stored assessment's questions. Every bank that it names anywhere counts as ticked. */
export function readSet(stored: StoredSet, banks: readonly QuestionBankRow[]): QuestionSet {
  const { questionBankName = '', questionsConfig = [] } = stored;
  const questions = (stored.questions ?? []).filter(({ questionsID }) => Number(questionsID) !== 0);
  const quotas = questionsConfig.flatMap(({ category = [], complexity = [] }) => [
    ...category,
    ...complexity,
  ]);
  const named = [...quotas, ...questions].map((one) => one.questionBankName);
  const known = banks.map(({ QuestionBank }) => QuestionBank);
  const ticked = new Set(
    [...new Set([questionBankName, ...named])].flatMap((text) => bankNamesIn(text, known)),
  );
  return {
    banks: ticked,
    total: isRandom(stored.questionSelectionStrategy) ? Number(stored.noOfQuestions ?? 0) || 0 : 0,
    sections: readSections(questionsConfig, ticked, banks),
    questions,
  };
}

export interface SetFault {
  readonly message: string;
  /** The number of the section, from 1. */
  readonly section?: number;
}

const isCount = (text: string) => Number(text) > 0;

/** What the administrator still has to fill in or choose. */
export function setFaults(set: QuestionSet, isDrawn: boolean): SetFault[] {
  if (!set.banks.size) return [{ message: 'QUESTION_BANK_MISSING' }];
  if (!isDrawn) return set.questions.length ? [] : [{ message: 'QUESTIONS_MISSING' }];
  if (set.total > 0) return [];
  return set.sections.flatMap(({ categories, condition = '', levels, slots }, i) => {
    const [left, right] = slots;
    const counts = [...categories.values()];
    const isIncomplete =
      (slots.includes('CATEGORY') && !(counts.length && counts.every(isCount))) ||
      (slots.includes('COMPLEX') && !levels.every(({ count, id }) => id && isCount(count)));
    const messages = [
      !left && !right && 'SECTION_CRITERION_MISSING',
      left && right && !['AND', 'OR'].includes(condition) && 'SECTION_OPERATOR_MISSING',
      isIncomplete && 'SECTION_NUMBERS_MISSING',
    ];
    return messages.flatMap((message) => (message ? [{ message, section: i + 1 }] : []));
  });
}
