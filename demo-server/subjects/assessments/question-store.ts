/*
 * Keeps the questions of each tenant in memory, starting from generated banks, and answers what
 * editors ask about banks, questions and complexities. A bank has no record of its own: it exists
 * as long as a question carries its name, and its categories and complexities are gathered from
 * its questions. Requests pass through questionsIn, which narrows the tenant's list to the banks
 * asked for, and are then shaped into rows. Names of categories come from the category store,
 * since questions hold only their ids.
 */
import { perTenant } from '#demo-server/memory';
import { categoriesOf } from '#demo-server/subjects/assessments/category-store';
import type { Call, Subject, Tenant } from '#demo-server/world';
import { AdminAssessment } from '#protocol/assessments/paths';
import {
  bankNamesIn,
  type BankQuestionRow,
  type QuestionBankRow,
} from '#protocol/assessments/question-banks';
import {
  questionTypes,
  type StoredOption,
  type StoredQuestion,
} from '#protocol/assessments/stored-questions';
import { numberOf } from '#protocol/number-of';

/**
 * The ids are 1, 2 and 3. Questions hold the name and not the id, so bankRows matches by name.
 */
export const complexities = ['Easy', 'Hard', 'Tricky'].map((name, i) => ({
  complexityID: i + 1,
  name,
}));

/**
 * The first text becomes the right option, so callers must put it there.
 */
const choice = (...texts: readonly string[]): StoredOption[] =>
  texts.map((option, i) => ({ option, rightanswer: i === 0, isLeftOption: true }));

/** Options that each belong to several right ones, named by their places. */
const shared = (right: readonly string[], options: Readonly<Record<string, readonly number[]>>) =>
  Object.entries(options).map(([option, places]): StoredOption => ({
    option,
    isLeftOption: true,
    matchTheOption: right.map((text, i) => ({ option: text, rightanswer: places.includes(i) })),
  }));
/** Options that each belong to a single right one, named by its place. */
const sorted = (right: readonly string[], options: Readonly<Record<string, number>>) =>
  shared(right, Object.fromEntries(Object.entries(options).map(([text, at]) => [text, [at]])));

/**
 * The order counts: the first of these becomes the first question of the bank "Quay", and so on.
 * Their texts and options replace the generated ones, but complexity, category, marks and
 * randomizing are set afterwards in demoQuestions and would win over values given here.
 */
const ofEachType: readonly (Partial<StoredQuestion> &
  Pick<StoredQuestion, 'answerType' | 'options' | 'question' | 'questionType'>)[] = [
  {
    questionType: questionTypes.normal,
    answerType: 'MCSS',
    questionImage: '~/assets/demo/crane.svg',
    questionInstruction: 'Think of a pendulum.',
    correctAnsweredFeedback: 'Any sign of doubt ends the lift.',
    attachment: [
      { attachmentName: 'crane-signals.pdf', attachmentImage: '~/media/crane-signals.pdf' },
    ],
    question: 'A crane’s load swings at 100% of its radius. What’s the signaller’s word?',
    options: choice('“Stop”', '“Don’t worry”', 'Wind < 5 knots: go on'),
  },
  {
    questionType: questionTypes.normal,
    answerType: 'MCMS',
    question: 'What belongs on every truck?',
    options: [...choice('Straps', 'Luck'), { option: 'Mats', rightanswer: true }],
  },
  {
    questionType: questionTypes.trueFalse,
    answerType: 'MCSS',
    question: 'A wet quay is as safe as a dry one.',
    options: choice('False', 'True'),
  },
  {
    questionType: questionTypes.sequence,
    answerType: 'MCSS',
    question: 'How does a shift begin?',
    options: choice('Read the log', 'Walk round the crane', 'Lift an empty hook'),
  },
  {
    questionType: questionTypes.match,
    answerType: 'MCSS',
    question: 'Which light is where?',
    options: sorted(['Port', 'Starboard'], { Red: 0, Green: 1 }),
  },
  {
    questionType: questionTypes.match,
    answerType: 'MCMS',
    mtcType: 'Nonlinear',
    question: 'What puts out what?',
    options: shared(['Burning pallets', 'Burning paint'], { Foam: [0, 1], Water: [0] }),
  },
  {
    questionType: questionTypes.group,
    answerType: 'MCSS',
    question: 'What burns, and what doesn’t?',
    options: sorted(['It burns', 'It doesn’t'], { Rope: 0, Diesel: 0, Steel: 1 }),
  },
];

/**
 * "Safety, north" contains a comma and begins like "Safety", so a list of bank names can't simply
 * be split at its commas. That is why questionsIn passes the known names along to bankNamesIn.
 */
const bankNames = [
  'Quay',
  'Safety, north',
  'Safety',
  'R&D',
  'Archive',
  ...Array.from({ length: 32 }, (_, i) => `Berth ${i + 1}`),
];

/** The questions of a bank with 5,000, of one with 20, and of many small ones. */
function demoQuestions({ domainID }: Tenant): StoredQuestion[] {
  // Banks without an entry get 8 questions. With 37 banks that makes 5000 + 20 + 35 * 8 = 5300
  // questions, with the ids 30001 to 35300.
  const sizes: Readonly<Record<string, number>> = { Archive: 5000, Quay: 20 };
  let questionID = 30_000;
  return bankNames.flatMap((questionBankName) =>
    Array.from({ length: sizes[questionBankName] ?? 8 }, (_, i): StoredQuestion => {
      // Past the end of the list this is undefined, and spreading undefined adds nothing, so the
      // remaining questions of "Quay" keep the generated text.
      const known = questionBankName === 'Quay' ? ofEachType[i] : undefined;
      // Properties are evaluated from top to bottom, so the category is computed with the id that
      // was just raised. For the first question, i is 0 and the id 30001; the remainder of 30001
      // by 3 is 1, which picks category 4.
      return {
        questionID: ++questionID,
        domainID,
        questionBankName,
        questionType: questionTypes.normal,
        answerType: 'MCSS',
        question: `${questionBankName}: what does rule ${i + 1} ask for?`,
        options: choice(`What rule ${i + 1} says`, 'Nothing at all', 'A signature'),
        ...known,
        complexity: complexities[i % 3]?.name ?? '',
        category: [{ categoryID: [2, 4, 5][(i + questionID) % 3] ?? 1 }],
        questionMarks: 1,
        randomizeOptions: i % 2 === 0,
      };
    }),
  );
}

/** The questions that authors have written. To change them, put a new list in place. */
export const questionsOf = perTenant((tenant): { all: readonly StoredQuestion[] } => ({
  all: demoQuestions(tenant),
}));

/**
 * A question has a list of categories, but only the first one counts here, for the rows of banks
 * as well as for the export.
 */
export const categoryOf = ({ category }: StoredQuestion): number =>
  numberOf(category?.[0]?.categoryID);

/** The names of all banks, the oldest first. */
export const banksOf = (tenant: Tenant): string[] => [
  ...new Set(questionsOf(tenant).all.map(({ questionBankName }) => questionBankName)),
];

/** The questions of the banks that a text names; all if it names none. */
export function questionsIn(tenant: Tenant, names: string): readonly StoredQuestion[] {
  const { all } = questionsOf(tenant);
  // This is the stored list itself and not a copy, so callers must not change it.
  if (!names) return all;
  // A set keeps the filter below quick, as it runs over thousands of questions.
  const banks = new Set(bankNamesIn(names, banksOf(tenant)));
  return all.filter(({ questionBankName }) => banks.has(questionBankName));
}

function bankRows({ query, tenant }: Call): QuestionBankRow[] {
  const categories = categoriesOf(tenant).all;
  const asked = query.get('QuestionBankName') ?? '';
  // Map.groupBy keeps the order in which banks first appear, so the rows come in the order of the
  // stored questions.
  const byBank = Map.groupBy(questionsIn(tenant, asked), (one) => one.questionBankName);
  return [...byBank].map(([QuestionBank, questions]) => {
    // The used ids only filter the tenant's categories. The result thus follows the order of the
    // category store, without duplicates, and an id that the store doesn't list drops out.
    // Complexities work the same way by name.
    const used = new Set(questions.map(categoryOf));
    const levels = new Set(questions.map(({ complexity }) => complexity));
    return {
      QuestionBank,
      Category: categories
        .filter(({ id }) => used.has(id))
        .map(({ id, name }) => ({ QuestionCategoryID: id, QuestionCategory: name })),
      Complexity: complexities
        .filter(({ name }) => levels.has(name))
        .map(({ complexityID, name }) => ({
          QuestionComplexityID: complexityID,
          QuestionComplexity: name,
        })),
    };
  });
}

function questionRows({ query, tenant }: Call): BankQuestionRow[] {
  // The map is built once, so that a bank of 5,000 questions doesn't search the categories anew
  // for each row. A question whose category isn't found gets an empty name.
  const names = new Map(categoriesOf(tenant).all.map(({ id, name }) => [id, name]));
  return questionsIn(tenant, query.get('QuestionBankName') ?? '').map((one) => ({
    QuestionID: one.questionID,
    QuestionBankName: one.questionBankName,
    Question: one.question,
    Category: names.get(categoryOf(one)) ?? '',
    Complexity: one.complexity ?? '',
  }));
}

/** What editors of questions and assessments offer in their drop-downs. */
export const questionStore: Subject = {
  administrators: {
    [`GET ${AdminAssessment.getQuestionBankName}`]: bankRows,
    [`GET ${AdminAssessment.getQuestions}`]: questionRows,
    // The list is the same for all tenants, so the handler needs nothing from the call.
    [`POST ${AdminAssessment.complexityListDetails}`]: () => complexities,
  },
};
