/*
 * Pins how answers to quiz questions are built, judged, scored and shuffled, using small question
 * records whose ids, flags and scores mix numbers, strings and booleans. Answers are not written
 * by hand where a learner would click or drag: helpers replay the moves from an empty answer, so
 * most judging cases also exercise the functions that build answers. The fixtures derive from one
 * another by spreading, so a change to the shared options or targets shifts the expectations of
 * many cases.
 */
import { expect, it } from 'vitest';
import type { QuestionRecord, QuizConfigRecord } from '#protocol/assessments/quiz';
import {
  type Answer,
  arrange,
  buildQuiz,
  choose,
  drop,
  droppedIn,
  isCorrect,
  isFinished,
  type Quiz,
  scoreOf,
  takeBack,
} from './quiz';

/**
 * Options 1 and 3 are right, in three notations of the flag. Ticking 1 alone satisfies the
 * single-choice question, while the multiple-choice one needs both.
 */
const options = [
  { id: 1, name: 'Yes', isAnswer: true },
  { id: '2', name: 'No', isAnswer: 0 },
  { id: 3, name: 'Also', isAnswer: '1' },
];
/**
 * 10 and 11 are the groups, because their answers name entries: 12 and 13 belong in 10, and 14 in
 * 11.
 */
const targets = [
  { id: 10, answer: '12, 13' },
  { id: 11, answer: 14 },
  { id: '12' },
  { id: 13 },
  { id: 14 },
];
const single: QuestionRecord = { id: 1, questionTypeId: 1, options, score: '2' };
const several: QuestionRecord = { ...single, questionTypeId: 2 };
/**
 * Here an option's answer is its position, so the right order is 2, then 1.
 */
const sequence: QuestionRecord = {
  id: 2,
  questionTypeId: 3,
  options: [
    { id: 1, answer: '2' },
    { id: 2, answer: 1 },
  ],
};
const group: QuestionRecord = { id: 3, questionTypeId: 5, options: targets };

/** As the server may write it. */
const untidy = JSON.parse(
  JSON.stringify({
    ...group,
    columnType: null,
    options: targets.map((option) => ({ answer: null, ...option })),
  }),
) as QuestionRecord;

/**
 * Order matters: on a single choice the later click replaces the earlier one, and on a multiple
 * choice a repeated id unticks it.
 */
const clicks = (question: QuestionRecord, ...ids: readonly number[]) =>
  ids.reduce<Answer>((answer, id) => choose(question, answer, { id }), []);
/**
 * Each move pairs the entry's id, as a string, with the numeric id of the group it lands in.
 */
const drops = (question: QuestionRecord, ...moves: readonly (readonly [string, number])[]) =>
  moves.reduce<Answer>((answer, [moved, id]) => drop(question, answer, moved, { id }), []);

it.each([
  ['the right option', single, clicks(single, 2, 1), true],
  ['a wrong option', single, clicks(single, 1, 2), false],
  ['exactly the right ones', several, clicks(several, 3, 1), true],
  ['half of them', several, clicks(several, 1), false],
  ['one too many', several, clicks(several, 1, 2, 3), false],
  ['the right order', sequence, arrange([{ id: 2 }, { id: 1 }]), true],
  ['the order as it came', sequence, arrange(sequence.options ?? []), false],
  ['all in their groups', group, drops(group, ['14', 11], ['13', 10], ['12', 10]), true],
  ['one group left empty', group, drops(group, ['13', 10], ['12', 10]), false],
  ['what is null as missing', untidy, drops(untidy, ['14', 11], ['13', 10], ['12', 10]), true],
  ['nothing where nothing is right', { id: 4, questionTypeId: 2 }, [], false],
])('judges %s', (_, question, answer, isRight) => {
  expect(isCorrect(question, answer)).toBe(isRight);
});

/**
 * No group names 15, so it may stay unplaced.
 */
const spare = { ...group, options: [...targets, { id: 15 }] };
/**
 * 10 and 11 are named as entries but also have answers of their own, so placing 12 alone finishes
 * the question.
 */
const knotted = {
  ...group,
  options: [{ id: 10, answer: '11, 12' }, { id: 11, answer: 10 }, { id: 12 }],
};
it.each([
  ['an entry still to place', group, drops(group, ['14', 11], ['13', 10]), false],
  ['all entries placed', group, drops(group, ['14', 11], ['13', 10], ['12', 11]), true],
  ['one left that belongs nowhere', spare, drops(spare, ['14', 11], ['13', 10], ['12', 10]), true],
  ['targets that belong to others', knotted, drops(knotted, ['12', 10]), true],
  ['one tick of several', several, clicks(several, 1), true],
  ['no tick', several, [], false],
])('a question with %s is finished: %j', (_, question, answer, isDone) => {
  expect(isFinished(question, answer)).toBe(isDone);
});

it('has no answer left once the last tick is gone', () => {
  expect(clicks(several, 1, 1)).toEqual([]);
});

// The repeated drop on 11 checks that sharing an entry between groups still lists it once per
// group.
it('moves what lies elsewhere, unless it may lie in several places', () => {
  const moved = drops(group, ['12', 10], ['12', 11]);
  expect([droppedIn(moved, { id: 10 }), droppedIn(moved, { id: '11' })]).toEqual([[], ['12']]);
  expect(takeBack(moved, '12')).toEqual([]);

  const shared = drops({ ...group, columnType: 'Nonlinear' }, ['12', 10], ['12', 11], ['12', 11]);
  expect([droppedIn(shared, { id: 10 }), droppedIn(shared, { id: 11 })]).toEqual([['12'], ['12']]);
});

const config: QuizConfigRecord = { passingScore: '50', scoreDisplayType: 'Highest Score' };
const quizWith = (more: QuizConfigRecord, score: string | number = 1): Quiz => ({
  id: 1,
  name: '',
  config: { ...config, ...more },
  questions: [
    { ...single, score },
    { ...several, score },
  ],
});
/**
 * Keys are places in the quiz, not question ids, which are both 1 here. The first answer is right
 * and the second wrong, so equal scores give 1 of 2, or 50 percent.
 */
const half = { 0: clicks(single, 1), 1: clicks(several, 2) };

// With no marks to gain there is no percentage, and even a passing score of 0 isn't reached.
it.each([
  ['reaches the passing score', quizWith({}), half, 50, 'Completed'],
  ['is a point below', quizWith({ passingScore: 51 }), half, 50, 'Inprogress'],
  ['answers nothing where nothing is asked for', quizWith({ passingScore: 0 }), {}, 0, 'Completed'],
  ['gets no marks', quizWith({ passingScore: 0 }, 0), half, undefined, 'Inprogress'],
  ['is shown in an unknown way', quizWith({ scoreDisplayType: 'Best' }), half, 50, ''],
])('scores somebody who %s', (_, quiz, answers, percentage, status) => {
  expect(scoreOf(quiz, answers)).toMatchObject({ status });
  // Checked apart from the status, since toMatchObject would demand that an undefined percentage
  // exist as a key.
  expect(scoreOf(quiz, answers).percentage).toBe(percentage);
});

// A random value of 0 turns first, second, third into second, third, first. The question with null
// options therefore comes last, and the one with a null flag follows the quiz's setting and gives
// 2, 3, 1.
it('mixes questions and options as far as each allows it', () => {
  const nothing = JSON.parse('{"shuffleOptions":null,"options":null}') as Partial<QuestionRecord>;
  const questions = [
    { ...single, ...nothing },
    { ...single, shuffleOptions: nothing.shuffleOptions },
    { ...several, shuffleOptions: 0 },
  ];
  const mixed = buildQuiz(
    { id: 1, config: { shuffleQuestions: 1, shuffleOptions: true }, questions },
    () => 0,
  );
  const ids = mixed.questions.map((question) => question.options?.map(({ id }) => Number(id)));
  expect(ids).toEqual([[2, 3, 1], [1, 2, 3], []]);
});
