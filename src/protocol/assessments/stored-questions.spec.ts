/*
 * Checks how stored questions turn into what learners get, and how a joined text is split into
 * bank names. Each row of the table overrides fields of a plain question, which goes through
 * `learnerQuestion`, and its options are compared as one short text. Question 7 numbers its
 * options from 7 * 1000 + 1 = 7001, and its targets from 7501.
 */
import { bankNamesIn } from '#protocol/assessments/question-banks';
import {
  learnerQuestion,
  questionTypes,
  type StoredOption,
  type StoredQuestion,
} from '#protocol/assessments/stored-questions';

const option = (text: string, rightanswer: StoredOption['rightanswer'] = false) => ({
  option: text,
  rightanswer,
});
/**
 * The flags go by position: the first is for target X, the second for Y. Without flags the option
 * has no entries.
 */
const matched = (text: string, ...own: (boolean | number)[]): StoredOption => ({
  option: text,
  matchTheOption: own.map((rightanswer, i) => ({ option: 'XY'[i] ?? '', rightanswer })),
});

// Ids are given before blank options drop out, places afterwards: in the sequence, C keeps 7003
// but takes place 2.
it.each<[string, Partial<StoredQuestion>, number, string, string?]>([
  [
    'one right answer',
    { answerType: 'MCSS', options: [option('A', 1), option('B', 0), option('')] },
    1,
    'A7001:true B7002:false',
  ],
  [
    'several, as a sheet names them',
    { questionType: 'True/False', answerType: 'mcms', options: [option('A', 'true'), option('B')] },
    2,
    'A7001:true B7002:false',
  ],
  [
    'a sequence, whose stored order is right',
    { questionType: questionTypes.sequence, options: [option('A'), option(''), option('C')] },
    3,
    'A7001=1 C7003=2',
  ],
  [
    'a match, whose options each have a target',
    { questionType: questionTypes.match, options: [matched('A', 0, 1), matched('B', 1, 0)] },
    4,
    'X7501=7002 Y7502=7001 A7001 B7002',
  ],
  [
    'a match whose options belong to several targets',
    {
      questionType: questionTypes.match,
      answerType: 'MCMS',
      mtcType: 'Nonlinear',
      options: [matched('A', true, true), matched('B', true, false)],
    },
    4,
    'X7501=7001, 7002 Y7502=7001 A7001 B7002',
    'Nonlinear',
  ],
  [
    'groups, one of which is empty',
    { questionType: questionTypes.group, options: [matched('A', true, false), matched('B')] },
    5,
    'X7501=7001 Y7502=, A7001 B7002',
  ],
])('asks learners for %s', (_, stored, kind, options, columnType = 'Linear') => {
  const asked = learnerQuestion({
    questionID: '7',
    questionBankName: 'Quay',
    questionType: questionTypes.normal,
    answerType: 'MCSS',
    question: 'Which?',
    options: [],
    ...stored,
  });
  // Targets and sequence options show "=", choices show ":", and options to move show neither.
  const texts = asked.options?.map(({ answer, id, isAnswer, name }) =>
    [name, id, answer && `=${answer}`, isAnswer !== undefined && `:${String(isAnswer)}`]
      .filter(Boolean)
      .join(''),
  );
  expect([asked.questionTypeId, texts?.join(' ')]).toEqual([kind, options]);
  expect(asked.columnType).toBe(columnType);
});

it('finds banks whose names hold commas', () => {
  const known = ['Safety', 'Safety, north', 'Quay'];
  // The longer name is tried first, since "Safety" would match too and leave " north" behind.
  // "Gone" is not a known bank, so it is skipped.
  expect(bankNamesIn('Safety, north,Quay,Gone', known)).toEqual(['Safety, north', 'Quay']);
  expect(bankNamesIn('Safety,Quay', known)).toEqual(['Safety', 'Quay']);
  expect(bankNamesIn('', known)).toEqual([]);
});
