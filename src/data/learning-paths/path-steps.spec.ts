/*
 * Builds rows as the service sends them, runs them through readSteps and checks which steps come
 * out as done, next and open, and what stateOf and shareOf make of them. Two sources compete
 * throughout: the status in a step's own details, and the service's count, which the tests pass as
 * a function that covers the first few step numbers. The tests fix how the two are reconciled,
 * since the count doesn't say which steps it means.
 */
import { checkIfStepAlreadyCompleted, readSteps, shareOf, stateOf } from './path-steps';

/**
 * StepDetails is the raw JSON text, as the service sends it. The number defaults to 1, so tests
 * with several steps whose order or count matters must pass their own.
 */
const row = (LP_STEP: string, CONDITION: string, StepDetails?: string, LP_STEP_NO = 1) => ({
  LP_STEP,
  LP_STEP_NO,
  LP_COURSEID: 7,
  LP_CATEGORYID: 3,
  CONDITION,
  StepDetails,
});

it('goes on behind what the service counts as done, though it tells nothing of it', () => {
  const rows = [1, 2, 3].map((number) => row('ELEARNING', 'COMPLETED', undefined, number));
  const nextAfter = (count: number) =>
    readSteps(rows, (number) => number <= count).find(({ isNext }) => isNext)?.number;
  // With a count of 2, both places go to steps 1 and 2, which have no status, so 3 is next. With 3
  // the whole path is counted, and no step is left to be next.
  expect([0, 2, 3].map(nextAfter)).toEqual([1, 3, undefined]);
});

it('calls no step done that the service says is not, and closes none for it', () => {
  const words = ['Completed', 'NotStarted', 'NotStarted', 'Completed', 'NotStarted'];
  const rows = words.map((word, i) =>
    row('ELEARNING', 'COMPLETED', `[{"Course_Status":"${word}"}]`, i + 1),
  );
  const read = (count: number, told: 'isDone' | 'isNext' | 'isOpen') =>
    readSteps(rows, (number) => number <= count)
      .filter((step) => step[told])
      .map(({ number }) => number);
  // Steps 1 and 4 use up the count of 2 by their own status, so nothing is left for step 2,
  // although its number is covered.
  expect(read(2, 'isDone')).toEqual([1, 4]);
  expect(read(2, 'isNext')).toEqual([2]);
  // Step 2 is open because the count covers it, 4 because it is done, and 3 because it is the
  // first that is neither. Only 5 has to wait.
  expect(read(2, 'isOpen')).toEqual([1, 2, 3, 4]);
  // A count of all steps outweighs even a status of NotStarted.
  expect(read(5, 'isDone')).toEqual([1, 2, 3, 4, 5]);
});

it.each([
  // The share, and what the service says of each step; nothing of some.
  [1, ['NotStarted', 'Completed'], [2], 1],
  [1, ['', 'Completed'], [2], 1],
  [2, ['', '', 'Completed'], [1, 3], 2],
  [2, ['NotStarted', 'Completed', 'Completed'], [2, 3], 1],
])('takes a share of %i steps for those that are done: %j', (count, words, done, next) => {
  // An empty word is passed on as empty details, which give no entries and so no status.
  const rows = words.map((word, i) =>
    row('ELEARNING', 'COMPLETED', word && `[{"Course_Status":"${word}"}]`, i + 1),
  );
  // In the third case the count is 2 and one step is done by status, which leaves one place. Step
  // 1 takes it, and step 2 gets none although it is covered too.
  const steps = readSteps(rows, (number) => number <= count);
  expect(steps.filter(({ isDone }) => isDone).map(({ number }) => number)).toEqual(done);
  expect(steps.find(({ isNext }) => isNext)?.number).toBe(next);
});

it('takes what else the service counts for an inner path, unless it may be a training that was begun', () => {
  const rows = [
    row('ELEARNING', 'COMPLETED', '[{"Course_Status":"Completed"}]', 1),
    row('TMS', 'PRESENT', undefined, 2),
    row('LEARNINGPATH', '100', undefined, 3),
    row('LEARNINGPATH', '100', undefined, 4),
  ];
  const doneOf = (some: typeof rows) =>
    readSteps(some, (number) => number <= 2).map(({ isDone }) => isDone);
  // One place is left after step 1. The first inner path takes it, although its number 3 isn't
  // covered, before the training at number 2 can.
  expect(doneOf(rows)).toEqual([true, false, true, false]);
  // The service may count a training after its first day.
  const begun = row('TMS', 'PRESENT', '[{"Attended":1},{"Attended":""}]', 2);
  // The begun training now reserves that place, so the inner path gets none. The empty second day
  // leaves the training without a status, which lets the count close it.
  expect(doneOf(rows.with(1, begun))).toEqual([true, true, false, false]);
});

it('finds the next step past a raw quote and an unreadable text', () => {
  const steps = readSteps([
    row(
      'Elearning',
      'COMPLETED',
      '[{"Course_Status":"Completed","Description":"A "big" \n load","Course_Keyword":"x"}]',
    ),
    row('ASSESSMENT', 'PASSED', '[{"Assessment_Status":"Failed"', 2),
    row(
      'TMS',
      'Absent/Present',
      '[{"Attended":0},{"Attended":1,"TrainingClosureDate":"1 May"}]',
      3,
    ),
    row('ASSESSMENT', 'PASSED', '[{"Assessment_Status":"Passed","Assesment_Date":"2 May"}]', 4),
    row('ASSESSMENT', 'PASSED', 'null', 5),
    row('ELEARNING', 'COMPLETED', undefined, 6),
    row('TMS', 'Present', '[{"Attended":1},{"Attended":0}]', 7),
    row('TMS', 'Present', '[{"Attended":1},{"Attended":1}]', 8),
    row('TMS', 'Present', '[{"Attended":"Y","TrainingClosureDate":"3/9/2026 2:05:00 PM"}]', 9),
    row(
      'ELEARNING',
      'COMPLETED',
      '[{"Course_Status":"Passed","Course_Keyword":"a "big" load"}]',
      10,
    ),
  ]);
  // No count is passed, so each step stands on its own status. Step 2 has cut-off JSON and thus no
  // entries. Step 3 closes despite a missed day because its condition accepts absence, while 7
  // needs every day. In step 10 the keyword can't be mended and is emptied, which saves the
  // status.
  expect(steps.map(({ date, isDone, isNext }) => [isDone, isNext, date])).toEqual([
    [true, false, ''],
    [false, true, ''],
    [true, false, '1 May'],
    [true, false, '2 May'],
    [false, false, ''],
    [false, false, ''],
    [false, false, ''],
    [true, false, ''],
    [true, false, '2026-03-09T14:05:00'],
    [true, false, ''],
  ]);
});

// Case and spaces don't matter, and a status beyond the wanted one closes the step too. The empty
// status needs its own case, since every string includes the empty one.
it.each([
  ['COMPLETED', 'In Progress', false],
  ['In Progress,Completed', 'InProgress', true],
  ['NOT STARTED', 'In progress', true],
  ['FAILED', 'Passed', true],
  ['COMPLETED', 'Equivalent Completed', true],
  ['COMPLETED', 'Incomplete', false],
  ['COMPLETED', '', false],
  ['1', '0', false],
  ['0,1', '0', true],
])('closes %s with "%s": %s', (condition, status, isDone) => {
  expect(checkIfStepAlreadyCompleted(condition, status)).toBe(isDone);
});

// A closed step still shows what really happened: a failed assessment stays FAILED although its
// condition accepts that.
it.each([
  ['ELEARNING', 'IN PROGRESS,COMPLETED', '{"Course_Status":"In Progress"}', 'IN_PROGRESS'],
  ['ELEARNING', 'COMPLETED', '{"Course_Status":"Equivalent Completed"}', 'COMPLETED'],
  ['ASSESSMENT', 'FAILED/PASSED', '{"Assessment_Status":"Failed"}', 'FAILED'],
  ['ELEARNING', 'NOT STARTED', '{"Course_Status":"NotStarted"}', 'NOT_STARTED'],
  ['TMS', 'ABSENT/PRESENT', '{"Attended":0}', 'Not Attended'],
  ['TMS', 'ABSENT/PRESENT', '{"Attended":1}', 'COMPLETED'],
  ['TMS', 'PRESENT', '{"Attended":0}', 'NOT_STARTED'], // its day may still come
])('says of a step of %s that closes with "%s" and has %s: %s', (kind, condition, entry, text) => {
  const [step] = readSteps([row(kind, condition, `[${entry}]`)]);
  expect(step && stateOf(step).text).toBe(text);
});

it.each([
  ['ELEARNING', 'Feedback submitted', '{"Course_Status":"Completed"}', 'FEEDBACKPENDING', 0],
  ['ELEARNING', 'COMPLETE FEEDBACK', '{"Course_Status":"Passed"}', 'FEEDBACKPENDING', 0],
  ['TMS', 'Feedback Submitted', '{"Attended":1}', 'FEEDBACKPENDING', 0],
  ['ELEARNING', 'Feedback submitted', '{"Course_Status":"In Progress"}', 'IN_PROGRESS', 0],
  ['ELEARNING', 'Feedback submitted', '{"Course_Status":"Feedback submitted"}', 'COMPLETED', 100],
  ['ELEARNING', 'Completed,Feedback submitted', '{"Course_Status":"Completed"}', 'COMPLETED', 100],
])(
  'says of a step of %s that closes with "%s" and has %s, before the service counts it: %s',
  (kind, condition, entry, text, share) => {
    const rows = [row(kind, condition, `[${entry}]`)];
    // One step looks done. With a count of 0 it is one too many and must lack feedback; with a
    // count of 1 nothing is missing.
    const textOf = (isCounted: boolean) =>
      readSteps(rows, () => isCounted, true).map((step) => stateOf(step).text);
    expect(textOf(false)).toEqual([text]);
    expect(textOf(true)).toEqual([text === 'FEEDBACKPENDING' ? 'COMPLETED' : text]);
    // Read without a count, a step that may lack feedback adds nothing to the share.
    expect(shareOf(readSteps(rows))).toBe(share);
  },
);
