/*
 * Checks how the sections of an assessment's question selection are ticked, read, pruned, written
 * and found faulty. The cases share three made-up banks and four quotas, and their ids tie them
 * together: a number counts as long as a ticked bank has its category or complexity. Stored rows
 * go through `readSet` and come out of `writeSections`, while sections made here start from
 * `newSection` and `newSet`.
 */
import type { SectionRow } from '#protocol/assessments/editor';
import type { QuestionBankRow } from '#protocol/assessments/question-banks';
import {
  newSection,
  newSet,
  readSet,
  repeatedLevels,
  type SelectionSection,
  setFaults,
  tickCriterion,
  withBanks,
  writeSections,
} from './question-set';

const bank = (QuestionBank: string, category: number, complexity: number): QuestionBankRow => ({
  QuestionBank,
  Category: [{ QuestionCategoryID: category, QuestionCategory: `Category ${category}` }],
  Complexity: [{ QuestionComplexityID: complexity, QuestionComplexity: `Level ${complexity}` }],
});
/**
 * Ids differ from bank to bank, so dropping a bank drops exactly one category and one complexity.
 * The comma in the third name catches code that merely splits a list of names at commas.
 */
const banks = [bank('Alpha', 1, 7), bank('Beta', 2, 8), bank('Safety, north', 3, 9)];
const both = new Set(['Beta', 'Alpha']);

const quota = (field: 'categoryID' | 'complexityID', id: number, noOfQuestions: number) => ({
  assessmentID: 0,
  [field]: id,
  questionBankName: 'Alpha,Beta',
  noOfQuestions,
});
/**
 * Category 1 is Alpha's and 2 is Beta's; below, complexity 7 is Alpha's and 8 is Beta's. All four
 * quotas name both banks, as the rows written for these two must.
 */
const [fire, loads] = [quota('categoryID', 1, 3), quota('categoryID', 2, 4)];
const [easy, hard] = [quota('complexityID', 7, 5), quota('complexityID', 8, 6)];

describe('criteria of a section', () => {
  // Replays clicks in order, each on the section that the one before left behind.
  const tick = (...steps: [Parameters<typeof tickCriterion>[1], boolean][]) =>
    steps.reduce((section, [one, isOn]) => tickCriterion(section, one, isOn), newSection);
  // Slots have a fixed side: unticking the left criterion leaves a gap and doesn't move the right
  // one. The condition is undefined again as soon as fewer than two are ticked.
  it.each<[string, SelectionSection, SelectionSection['slots'], string | undefined]>([
    ['first on the left', tick(['COMPLEX', true]), ['COMPLEX', undefined], undefined],
    [
      'second on the right, joined by nothing yet',
      tick(['COMPLEX', true], ['CATEGORY', true]),
      ['COMPLEX', 'CATEGORY'],
      'Select',
    ],
    [
      'the right one stays there alone',
      tick(['CATEGORY', true], ['COMPLEX', true], ['CATEGORY', false]),
      [undefined, 'COMPLEX'],
      undefined,
    ],
    [
      'the left one comes back to the left',
      tick(['CATEGORY', true], ['COMPLEX', true], ['CATEGORY', false], ['CATEGORY', true]),
      ['CATEGORY', 'COMPLEX'],
      'Select',
    ],
  ])('%s', (_, section, slots, condition) => {
    expect([section.slots, section.condition]).toEqual([slots, condition]);
  });
});

describe('sections of a stored assessment', () => {
  // Undefined fields may stand here, since `toEqual` treats them like missing ones.
  const row = (fields: Partial<SectionRow>): SectionRow => ({
    selection: 1,
    condition: undefined,
    leftCondition: undefined,
    category: [],
    complexity: [],
    ...fields,
  });
  const two = { category: [fire, loads], complexity: [easy] };
  // Each case has the stored row, then the row expected back. Those in the mapped list must
  // survive the round trip unchanged, among them rows without a `leftCondition`, whose one
  // criterion stands on the right.
  it.each<[string, SectionRow, SectionRow]>([
    ['nothing', row({}), row({})],
    ...[
      row({ leftCondition: 'CATEGORY', category: [fire] }),
      row({ leftCondition: 'CATEGORY', condition: 'AND', ...two }),
      row({ leftCondition: 'COMPLEX', condition: 'OR', ...two }),
      row({ complexity: [easy, hard] }),
      row({ category: [loads] }),
    ].map((one): [string, SectionRow, SectionRow] => ['come back as they were', one, one]),
    [
      'an operator without a second criterion goes',
      row({ leftCondition: 'COMPLEX', condition: 'AND', complexity: [hard] }),
      row({ leftCondition: 'COMPLEX', complexity: [hard] }),
    ],
    [
      'a category that no ticked bank has goes',
      row({ leftCondition: 'CATEGORY', category: [fire, quota('categoryID', 3, 1)] }),
      row({ leftCondition: 'CATEGORY', category: [fire] }),
    ],
  ])('%s', (_, stored, sent) => {
    // Alpha and Beta are ticked here, so category 3, which belongs to the third bank, has to
    // vanish.
    const set = readSet({ questionBankName: 'Alpha,Beta', questionsConfig: [stored] }, banks);
    expect(writeSections(set, banks)).toEqual([sent]);
  });

  it('don’t send the numbers of a criterion that was taken back', () => {
    // The row has numbers for both criteria but names only the left one. After CATEGORY is
    // unticked, the complexity must still be sent, and the category's numbers must not.
    const set = readSet({ questionsConfig: [row({ leftCondition: 'CATEGORY', ...two })] }, banks);
    const sections = set.sections.map((one) => tickCriterion(one, 'CATEGORY', false));
    const [sent] = writeSections({ ...set, sections }, banks);
    expect(sent).toEqual(row({ complexity: [easy] }));
  });

  it('send no complexity that nobody has chosen, as fixed questions leave it behind', () => {
    const sections = [tickCriterion(newSection, 'COMPLEX', true)];
    const [sent] = writeSections({ ...newSet, banks: both, sections }, banks);
    expect(sent).toEqual(row({ leftCondition: 'COMPLEX' }));
  });
});

it('finds the banks in whatever names them, commas included', () => {
  const question = {
    questionsID: 5,
    questionBankName: 'Safety, north',
    question: '',
    categoryName: '',
    complexityName: '',
  };
  // No field lists the banks here: Alpha is known from a quota and the third bank from a question.
  // The question with id 0 has to be dropped, and the stored count of 1 must not become a total,
  // as the questions are fixed.
  const set = readSet(
    {
      questionSelectionStrategy: 'STATIC',
      noOfQuestions: 1,
      questions: [{ ...question, questionsID: 0, questionBankName: '' }, question],
      questionsConfig: [{ complexity: [{ ...easy, questionBankName: 'Alpha' }] }],
    },
    banks,
  );
  expect([...set.banks]).toEqual(['Alpha', 'Safety, north']);
  expect([set.total, set.questions]).toEqual([0, [question]]);
});

it('keeps numbers as long as a ticked bank has their category or complexity', () => {
  const section: SelectionSection = {
    ...newSection,
    categories: new Map([
      ['1', '3'],
      ['2', '4'],
    ]),
    levels: [{ id: '8', count: '6' }],
  };
  // Beta goes, and with it category 2 and complexity 8. The levels don't end up empty: one blank
  // row remains.
  const set = withBanks({ ...newSet, banks: both, sections: [section] }, new Set(['Alpha']), banks);
  expect(set.sections[0]?.categories).toEqual(new Map([['1', '3']]));
  expect(set.sections[0]?.levels).toEqual([{ id: '', count: '' }]);
});

it('finds the later ones of equal complexities', () => {
  // The 7 at place 0 is the first and isn't reported, those at 4 and 5 are. The blanks at 1 and 3
  // are equal too, but don't count as repeated.
  const levels = ['7', '', '8', '', '7', '7'].map((id) => ({ id, count: '' }));
  expect(repeatedLevels({ ...newSection, levels })).toEqual([4, 5]);
});

describe('what is missing', () => {
  const drawn = { ...newSet, banks: both };
  // An untouched section comes first, so the tested one is number 2 in the faults, which count
  // from 1, and the fault of section 1 shows up each time.
  const section = (fields: Partial<SelectionSection>) => ({
    ...drawn,
    sections: [newSection, { ...newSection, ...fields }],
  });
  const first = { message: 'SECTION_CRITERION_MISSING', section: 1 };
  // A missing bank hides the section's fault, which shows once banks are ticked, and a total of 20
  // makes criteria needless. "Select" counts as no operator yet. In the last case a single
  // criterion with an id and a count is complete, though it stands on the right.
  it.each([
    [newSet, [{ message: 'QUESTION_BANK_MISSING' }]],
    [{ ...drawn, total: 20 }, []],
    [drawn, [first]],
    [
      section({ slots: ['CATEGORY', 'COMPLEX'], condition: 'Select' }),
      [
        first,
        { message: 'SECTION_OPERATOR_MISSING', section: 2 },
        { message: 'SECTION_NUMBERS_MISSING', section: 2 },
      ],
    ],
    [section({ slots: [undefined, 'COMPLEX'], levels: [{ id: '7', count: '2' }] }), [first]],
  ])('%#', (set, faults) => {
    expect(setFaults(set, true)).toEqual(faults);
  });
});
