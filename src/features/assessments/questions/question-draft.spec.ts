/*
 * Tests the functions that derive a new draft from an old one, and those that list a draft's
 * faults. The tests share one matching question and spread it for variants, so they rely on the
 * functions leaving their input untouched. Results are mostly reduced to plain texts before they
 * are compared.
 */
import { questionTypes } from '#protocol/assessments/stored-questions';
import {
  type DraftOption,
  draftOf,
  newOption,
  newQuestion,
  type QuestionDraft,
  withAnswers,
  withOptionCount,
  withRight,
  withRow,
  withTargets,
} from './question-draft';
import { losesText, optionFaults, targetFaults } from './question-faults';

/**
 * The text doubles as the key, so options with equal texts also share a key. Further properties
 * override these defaults.
 */
const option = (text: string, more: Partial<DraftOption> = {}): DraftOption => ({
  ...newOption,
  key: text,
  text,
  ...more,
});
const target = (text: string) => ({ key: text, text });
const match: QuestionDraft = {
  ...newQuestion(),
  questionType: questionTypes.match,
  columnType: 'Linear',
  options: [option('Red', { targets: ['Port'] }), option('Green', { targets: ['Starboard'] })],
  targets: [target('Port'), target('Starboard')],
};
/**
 * Puts each option's matches behind its text, as in "Red Port". An option without a match shows
 * its text alone.
 */
const shown = ({ options, targets }: QuestionDraft) => [
  options.map((one) => [one.text, ...one.targets].join(' ')),
  targets.map(({ text }) => text),
];

// The third text comes back from what was typed before, and "Red" without "Port" shows that the
// matches are gone. Linear columns get a right option for each option, the new one empty;
// nonlinear ones start with none.
it('keeps typed texts for another number of options, and begins their matches anew', () => {
  const { options, targets } = match;
  const typed = { options: [...options, option('White')], targets };
  expect(shown(withOptionCount(match, 3, typed))).toEqual([
    ['Red', 'Green', 'White'],
    ['Port', 'Starboard', ''],
  ]);
  const nonlinear = { ...match, columnType: 'Nonlinear' } as const;
  expect(shown(withOptionCount(nonlinear, 1, typed))).toEqual([['Red'], []]);
});

// The row is already gone from its own list when the function is called, hence the slices. In
// linear columns the right option at the same place goes too; in nonlinear ones "Red" merely loses
// its match.
it('takes the twin of a row where as many right options stand beside the options', () => {
  const { options } = match;
  const one = withRow({ ...match, options: options.slice(1) }, 'options', {
    type: 'removed',
    at: 0,
  });
  expect(shown(one)).toEqual([['Green Starboard'], ['Starboard']]);
  const nonlinear = { ...match, columnType: 'Nonlinear', targets: match.targets.slice(1) } as const;
  expect(shown(withRow(nonlinear, 'targets', { type: 'removed', at: 0 }))).toEqual([
    ['Red', 'Green Starboard'],
    ['Starboard'],
  ]);
});

// Two options face a single right option, so no twin is added on the left. "Green" loses
// "Starboard", which isn't among the right options.
it('lets right options be added one by one where a sheet has brought none', () => {
  const [first] = match.targets;
  const draft = { ...match, targets: first ? [first] : [] };
  const added = withRow(draft, 'targets', { type: 'added', at: 0 });
  expect(shown(added)).toEqual([['Red Port', 'Green'], ['Port']]);
});

// In linear columns "Port" moves from "Red" to "Green", whose earlier match it replaces. In
// nonlinear ones both keep it.
it('uses each right option once, unless options may share it', () => {
  expect(shown(withTargets(match, 1, ['Port']))[0]).toEqual(['Red', 'Green Port']);
  const nonlinear = { ...match, columnType: 'Nonlinear' } as const;
  expect(shown(withTargets(nonlinear, 1, ['Port']))[0]).toEqual(['Red Port', 'Green Port']);
});

// An empty text and a missing one are both dropped, and the answer type is put in capitals.
it('opens a question of a sheet without the options that nobody has written', () => {
  const { answerType, options } = draftOf({
    questionID: 7,
    questionBankName: 'Quay',
    questionType: questionTypes.normal,
    answerType: 'mcms',
    question: 'What burns?',
    options: [{ option: 'Rope', rightanswer: 1 }, { option: 'Sand' }, { option: '' }, {}],
  });
  expect([answerType, ...options.map(({ text }) => text)]).toEqual(['MCMS', 'Rope', 'Sand']);
});

// Switching to a single answer keeps the first right option. Marking another one then clears it.
it('has one right answer, or several', () => {
  const right = ({ options }: QuestionDraft) => options.map(({ isRight }) => isRight);
  const several = { ...match, questionType: questionTypes.normal, answerType: 'MCMS' };
  const both = withRight(withRight(several, 0, true), 1, true);
  expect(right(both)).toEqual([true, true]);
  const single = withAnswers(both, 'MCSS');
  expect(right(single)).toEqual([true, false]);
  expect(right(withRight(single, 1, true))).toEqual([false, true]);
});

// Duplicates are compared exactly, so case and a trailing blank make a difference. Numbers in
// messages start at 1, and blank text counts as empty. With fewer than two filled options, one
// message replaces those for the single options.
it.each([
  [['A', 'A'], ['Options are duplicate.']],
  [['A', 'a '], []],
  [['A', 'B', ''], ['Please enter the value of option No 3']],
  [['A', 'B', ' ', ' '], [3, 4].map((no) => `Please enter the value of option No ${no}`)],
  [['A', '', ''], ['Please enter minimum 2 option.']],
])('finds faults in the options %j', (texts, faults) => {
  // All options are right here, so that only faults in the texts show. Without right ones a
  // further message follows, except for "True/False"; a draft without a type has no faults at all.
  const options = texts.map((text) => option(text, { isRight: true }));
  const draft = { ...newQuestion(), questionType: questionTypes.normal, options };
  expect(optionFaults(draft)).toEqual(faults);
  const unanswered = { ...draft, options: texts.map((text) => option(text)) };
  const missing = 'Please select minimmum one correct answer.';
  expect(optionFaults(unanswered)).toEqual([...faults, missing]);
  expect(optionFaults({ ...unanswered, questionType: 'True/False' })).toEqual(faults);
  expect(optionFaults({ ...draft, questionType: '' })).toEqual([]);
});

it('takes blanks for the text of an option that has a picture', () => {
  const options = [' ', '  '].map((text) => option(text, { file: 'hook.png', isRight: true }));
  const draft = { ...newQuestion(), questionType: questionTypes.normal, options };
  expect(optionFaults({ ...draft, hasOptionFiles: true })).toEqual([]);
  expect(optionFaults(draft)).toEqual(['Please enter minimum 2 option.']); // the files are left out
});

// A lone empty right option is accepted, but an empty one beside a filled one is reported by its
// number.
it.each([
  [[''], []],
  [['X', 'X'], ['Right options are duplicate.']],
  [['X', ''], ['Please enter the value of right option No 2']],
])('finds faults in the right options %j', (texts, faults) => {
  expect(targetFaults({ ...match, targets: texts.map(target) })).toEqual(faults);
});

// HTML takes a "less than" sign directly before a letter as the start of a tag, so "y" vanishes
// from the first text, but not when a blank follows the sign or it is escaped. Proper bold text
// loses nothing, while an unclosed tag or an unknown element does.
it.each([
  ['x<y', true],
  ['x < y', false],
  ['x &lt;y', false],
  ['a <b>bold</b> word', false],
  ['a <b bold word', true],
  ['<speed> in knots', true],
])('knows whether learners miss something of %s', (text, isLost) => {
  expect(losesText(text)).toBe(isLost);
});
