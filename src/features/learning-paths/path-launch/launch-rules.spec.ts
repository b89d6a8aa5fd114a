/*
 * Checks the rules by which a path's steps close, open, ask for feedback and get counted, without
 * any page or server. Rows are built from short words such as "x-", read with the rules of one of
 * the launch pages, and compared step by step. The same words give different results for business,
 * b2c and courses, so the tables also record how these pages differ. The tests without a network
 * use the phone rules and hand rows in through a callback.
 */
import type {
  LearningPathStepRecord,
  LearningPathWithCoursesRow,
} from '#protocol/learning-paths/paths';
import { coursesPage, masterPages } from './launch-pages';
import { countOffline, countUncounted, isClosed, nextStep, readLaunchSteps } from './launch-rules';

const { b2c, business } = masterPages;

/**
 * By default the step's number is also its module's ID, and the members in "more" override the
 * rest.
 */
const step = (StepNo: number, more: Partial<LearningPathStepRecord>): LearningPathStepRecord => ({
  StepNo,
  Step: 'ELEARNING',
  ModuleID: StepNo,
  ModuleName: `Step ${StepNo}`,
  Condition: 'Completed',
  ...more,
});

/**
 * A path whose steps are completed ("x") or not ("-"). Some close only with feedback, for which there
 * is a form ("f") or none ("u").
 */
function path(steps: string, more: Partial<LearningPathWithCoursesRow> = {}) {
  // The share counts every sign but "-", so "x--" gives 33 and "xf" gives 100 unless a test
  // overrides it. An empty word gives no steps and NaN, which is why tests that bring their own
  // steps also set a share.
  return {
    Ref_LearningPath_ID: 1,
    LearningPathName: 'Path',
    IsEnrolled: 'YES',
    Percentage: Math.round((steps.replaceAll('-', '').length / steps.length) * 100),
    StepDetails: Array.from(steps, (word, i) =>
      step(i + 1, {
        ModuleStatus: word === '-' ? 'Not Started' : 'Completed',
        ...('fu'.includes(word) && { Condition: 'Feedback submitted' }),
        FeedBackID: word === 'f' ? 4 : 0,
      }),
    ),
    ...more,
  };
}

// The three results stand for business, b2c and courses, in that order. The second row shows the
// difference: for "Passed" a mere "Completed" is enough only in b2c, whose rule is 'reached'.
it.each([
  ['ELEARNING', 'Completed,Passed', 'passed', [true, true, true]],
  ['ELEARNING', 'Passed', 'Completed', [false, true, false]],
  ['ELEARNING', 'Completed', 'passed', [true, true, true]],
  ['ELEARNING', 'Completed', 'Equivalent Completed', [true, true, true]],
  ['ASSESSMENT', 'Passed', 'Equivalent Completed', [true, true, true]],
  ['ASSESSMENT', 'Failed/Passed', 'Failed', [true, true, true]],
  ['ELEARNING', 'In Progress', 'Completed', [true, true, true]],
  ['ELEARNING', 'Feedback submitted', 'Completed', [true, true, true]],
  ['ELEARNING', 'In Progress,Completed', 'InProgress', [true, true, true]],
  ['ELEARNING', 'Completed', undefined, [false, false, false]],
  ['LEARNINGPATH', '60', 75, [true, true, true]],
  ['LEARNINGPATH', '50,80', 60, [true, false, false]],
  ['learningpath', '', '-', [true, true, true]],
])('closes a step of %s that asks for "%s" by "%s": %s', (Step, Condition, reached, expected) => {
  // The same value serves as status and as score, so one table covers both conditions in words and
  // shares of inner paths. An undefined value leaves the status empty.
  const one = step(1, {
    Step,
    Condition,
    ModuleStatus: String(reached ?? ''),
    ModuleScore: reached,
  });
  expect([business, b2c, coursesPage].map(({ rules }) => isClosed(one, rules))).toEqual(expected);
});

// Business opens just the first step that isn't done. In b2c a step opens if it is the first or
// the one before it is done. Courses open as many steps as are completed and one more: "x-x--" has
// two, so the first three open, wherever the completed ones lie.
it.each([
  ['---', 'business', [true, false, false]],
  ['x--', 'business', [false, true, false]],
  ['-x-', 'business', [true, false, false]], // the second step was completed outside the path
  ['xxx', 'business', [false, false, false]],
  ['x--', 'b2c', [true, true, false]],
  ['-x-', 'b2c', [true, false, true]],
  ['---', 'courses', [true, false, false]],
  ['x--', 'courses', [true, true, false]],
  ['x-x--', 'courses', [true, true, true, false, false]],
  ['xxx', 'courses', [true, true, true]],
] as const)('opens of the steps %s in %s: %s', (steps, kind, expected) => {
  const { rules } = { business, b2c, courses: coursesPage }[kind];
  const read = readLaunchSteps(path(steps), '1', rules);
  expect(read.map(({ linearActive }) => linearActive)).toEqual(expected);
});

// The share tells whether feedback was counted. Of "xf" at 50 only one of two steps counts, so the
// second still lacks it; at 100 both count. In "-f" at 50 the one counted step can only be the
// second, so nothing is lacking.
it.each([
  ['xf', 50, [false, true]],
  ['xf', 100, [false, false]],
  ['-f', 0, [false, true]],
  ['-f', 50, [false, false]], // feedback was given before the step's turn
  ['fx', 50, [true, false]],
  ['xf', undefined, [false, false]], // somebody who hasn't joined has no share
])(
  'says of the steps %s, of which %s%% count, which lack feedback: %s',
  (steps, share, expected) => {
    // An undefined share also makes the learner somebody who hasn't joined.
    const row = path(steps, { Percentage: share, IsEnrolled: share === undefined ? 'NO' : 'YES' });
    const read = (tellsFeedback: boolean) =>
      readLaunchSteps(row, '1', business.rules, undefined, tellsFeedback).map(
        (one) => one.lacksFeedback,
      );
    expect(read(true)).toEqual(expected);
    // Unless the caller asks for it with the last argument, no step is said to lack feedback.
    expect(read(false)).toEqual([false, false]);
  },
);

// With a form ("f") the step holds up the next one until the share counts it: at 0 the first stays
// open, at 33 the second opens. Without a form ("u") there is nothing to wait for, so the second
// opens even at 0.
it.each([
  ['f--', 0, 'business', [true, false, false]],
  ['f--', 33, 'business', [false, true, false]],
  ['u--', 0, 'business', [false, true, false]],
  ['ux-', 33, 'business', [false, false, true]],
  ['f--', 0, 'courses', [true, false, false]],
  ['f--', 33, 'courses', [true, true, false]],
  ['ux-', 33, 'courses', [true, true, true]],
] as const)(
  'opens of the steps %s, of which %i%% count in %s, the one after asked or unasked feedback: %s',
  (steps, Percentage, kind, expected) => {
    const { rules } = { business, courses: coursesPage }[kind];
    const read = readLaunchSteps(path(steps, { Percentage }), '1', rules);
    expect(read.map(({ linearActive }) => linearActive)).toEqual(expected);
  },
);

it('doesn’t count feedback on a phone that may not have been given, and goes on all the same', async () => {
  // The phone rules are optional in the type, hence the fallback. They don't lock until feedback,
  // which is why the second step opens below though the share stays 0.
  const { phoneRules: rules = business.rules } = business;
  const row = await countOffline('1', () => Promise.resolve(path('f-', { Percentage: 0 })), rules);
  expect(row?.Percentage).toBe(0);
  const steps = readLaunchSteps(row ?? path(''), '1', rules);
  expect(steps.map(({ linearActive }) => linearActive)).toEqual([false, true]);
});

// The first of four steps is done, which makes 25%. If the inner path is finished too, by its
// stages or its own share, two steps are done and 25% is too low, so the result is 2. At 50% both
// are counted already, and nothing is left to do.
it.each([
  [25, 0, '2/2', 2], // done, but the service hasn't heard of it
  [25, 100, '2/2', 2], // counted by itself only
  [25, 100, '-', 2],
  [50, 100, '2/2', 0],
  [25, 50, '1/2', 0],
  [25, 0, '-', 0],
  [25, 0, undefined, 0],
  [0, 0, '1/2', 0], // only a course lacks a count, which its end tells
])(
  'counts, of a path at %s%% with an inner one at %s%% and stages %s, %s steps anew',
  (Percentage, ModuleScore, StageCompleted, expected) => {
    const inner = step(2, { Step: 'LEARNINGPATH', Condition: '100', ModuleScore, StageCompleted });
    const { StepDetails } = path('x---');
    // Puts the inner path in place of the second step; with() counts from 0 and returns a copy.
    const row = path('', { Percentage, StepDetails: StepDetails.with(1, inner) });
    expect(countUncounted(row, coursesPage.rules)).toBe(expected);
  },
);

it('opens the next step, however the server rounds the share', () => {
  // Two of three steps are 66.67%, which servers may cut or round. Each of these shares has to
  // count as two steps.
  for (const Percentage of [66, 66.7, 67]) {
    const steps = readLaunchSteps(path('xx-', { Percentage }), '1', business.rules);
    expect(steps.map(({ linearActive }) => linearActive)).toEqual([false, false, true]);
  }
});

it('counts nothing for somebody who hasn’t joined the path', () => {
  const row = path('xx-', { IsEnrolled: 'NO', IsManagerApprove: 'NO' });
  const steps = readLaunchSteps(row, '1', business.rules);
  expect(steps.some(({ stepActive }) => stepActive)).toBe(false);
});

it('places the steps of an inner path, rounding halves up, and goes on within it', () => {
  // One of eight steps is 12.5%, which the score gives as 13. The first inner step must therefore
  // be placed at 13 too, or it wouldn't count as reached.
  const inner = step(1, { Step: 'LEARNINGPATH', ModuleID: 9, Condition: '100', ModuleScore: 13 });
  const row = path('', { StepDetails: [{ ...inner, StageCompleted: '1/8' }], Percentage: 0 });
  // The key names the outer path, the step's number and the inner path: step 1 of path 1 contains
  // path 9.
  const branches = new Map([['1/1.9', { status: 'ready', row: path('x-------') } as const]]);

  const steps = readLaunchSteps(row, '1', b2c.rules, branches);

  const places = steps[0]?.inner?.steps.map((one) => [one.currentPercent, one.stepActive]);
  expect(places?.slice(0, 2)).toEqual([
    [13, true],
    [25, false],
  ]);
  expect(steps[0]?.StageCompleted).toBe('(1 of 8)');
  const next = nextStep(steps);
  // The next step lies within the inner path: its step 2, with 9 as its own path and 1 as the
  // parent.
  expect([next?.StepNo, next?.Ref_LearningPath_ID, next?.parentLPID]).toEqual([2, '9', '1']);
});

it('shows the steps of an inner path before its turn, but opens none of them', () => {
  const inner = step(2, { Step: 'LEARNINGPATH', ModuleID: 9, Condition: '100', ModuleScore: 0 });
  const branches = new Map([['1/2.9', { status: 'ready', row: path('--') } as const]]);
  for (const status of ['Not Started', 'Completed']) {
    const row = path('', { StepDetails: [step(1, { ModuleStatus: status }), inner] });
    for (const { rules } of [business, b2c]) {
      // The share stays at 50 in both rounds, so only the status of the first step can make the
      // difference.
      const [, second] = readLaunchSteps({ ...row, Percentage: 50 }, '1', rules, branches);
      const open = second?.inner?.steps.map(({ linearActive }) => linearActive);
      // Even when the inner path's turn has come, only its first step opens, as its second waits
      // for that one.
      expect(open).toEqual([status === 'Completed', false]);
    }
  }
});

it('goes on without a network after a step that asks for "Passed", and counts what was done', async () => {
  const inner = step(2, { Step: 'LEARNINGPATH', ModuleID: 9, Condition: '100', ModuleScore: 0 });
  // A status as phones store it.
  const done = step(1, { Condition: 'Passed', ModuleStatus: 'Completed' });
  const StepDetails = [done, { ...inner, StageCompleted: '0/2' }, step(3, {})];
  // Stands in for what a phone has stored, by path ID. The inner path has one of its two steps
  // done, while the outer row still says "0/2".
  const rows = new Map([
    ['1', path('', { StepDetails, Percentage: 0 })],
    ['9', path('x-', { Percentage: 0 })],
  ]);
  const { phoneRules: rules = business.rules } = business;

  const row = await countOffline('1', (id) => Promise.resolve(rows.get(id)), rules);

  const steps = readLaunchSteps(row ?? path(''), '1', rules);
  // "Completed" satisfies "Passed" under the phone rules, so the inner path opens. The third step
  // stays closed, since the inner path is only half done.
  expect(steps.map(({ linearActive }) => linearActive)).toEqual([false, true, false]);
  expect(steps[1]?.StageCompleted).toBe('1/2');
});
