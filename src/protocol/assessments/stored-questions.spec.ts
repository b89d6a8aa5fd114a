import { bankNamesIn } from '#protocol/assessments/question-banks';
import { learnerQuestion, type StoredOption } from '#protocol/assessments/stored-questions';

const ask = (questionType: string, answerType: string, options: readonly StoredOption[]) =>
  learnerQuestion({
    questionID: 7,
    questionBankName: 'Quay',
    questionType,
    answerType,
    question: 'Which?',
    options,
  });

it.each([
  ['Normal', 'MCSS', 1],
  ['True/False', 'MCSS', 1],
  ['Normal', 'MCMS', 2],
])('marks the right answers of %s with %s', (questionType, answerType, kind) => {
  const asked = ask(questionType, answerType, [
    { option: 'Rope', rightanswer: 'true' },
    { option: 'Hope', rightanswer: false },
  ]);
  expect(asked.questionTypeId).toBe(kind);
  expect(asked.options?.map(({ isAnswer }) => isAnswer)).toEqual([true, false]);
});

it('takes the stored order as the right one', () => {
  const { options } = ask('Sequencing (Drag & Drop)', 'MCSS', [
    { option: 'Look' },
    { option: 'Go' },
  ]);
  expect(options?.map(({ answer }) => answer)).toEqual(['1', '2']);
});

it('makes right options the targets, with the ids of what belongs there', () => {
  const match = (...right: boolean[]) =>
    right.map((rightanswer, i) => ({ option: ['Port', 'Starboard'][i] ?? '', rightanswer }));
  const { options } = ask('Grouping / Bucketing', 'MCSS', [
    { option: 'Left', matchTheOption: match(true, false) },
    { option: 'Green', matchTheOption: match(false, true) },
    { option: 'Red', matchTheOption: match(true, false) },
  ]);
  expect(options?.map(({ answer, name }) => [name, answer])).toEqual([
    ['Port', '701, 703'],
    ['Starboard', '702'],
    ['Left', undefined],
    ['Green', undefined],
    ['Red', undefined],
  ]);
});

it('finds banks whose names hold commas', () => {
  const known = ['Safety', 'Safety, north', 'Quay'];
  expect(bankNamesIn('Safety, north,Quay,Gone', known)).toEqual(['Safety, north', 'Quay']);
  expect(bankNamesIn('Safety,Quay', known)).toEqual(['Safety', 'Quay']);
  expect(bankNamesIn('', known)).toEqual([]);
});
