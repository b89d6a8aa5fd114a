/*
 * Drives the steps through their public methods, without a page around them. Each row of the table
 * acts on a fresh object and then compares the level with the progress. The tests below it cover
 * hiding, and the rules that the table doesn't set.
 */
import { LevelSteps } from './level-steps';

const requests = { totalLevel: 10, fallsBack: true };

interface Case {
  readonly name: string;
  readonly act: (steps: LevelSteps) => void;
  readonly level: number;
  readonly progress: number;
}

/**
 * Ends only if a level at or after the target is open. Otherwise `continue` stays where it is, and
 * the loop would run forever.
 */
const reach = (steps: LevelSteps, level: number) => {
  while (steps.currentLevel() < level) steps.continue();
};

it.each<Case>([
  { name: 'continues from the first', act: (steps) => steps.continue(), level: 2, progress: 2 },
  {
    name: 'passes a hidden level',
    act: (steps) => {
      steps.hideLevel(true, '3');
      reach(steps, 4);
    },
    level: 4,
    progress: 4,
  },
  {
    name: 'passes it on the way back too',
    act: (steps) => {
      steps.hideLevel(true, '3');
      reach(steps, 4);
      steps.previous();
    },
    level: 2,
    progress: 4,
  },
  {
    name: 'loses progress from an earlier level',
    // From level 2 the next is 3, and as `fallsBack` is set, the progress drops from 5 to 3.
    act: (steps) => {
      reach(steps, 5);
      steps.changeLevel(2);
      steps.continue();
    },
    level: 3,
    progress: 3,
  },
  {
    name: 'keeps it once the last level was reached',
    // Progress 10 is no longer below `totalLevel`, so `continue` leaves it alone.
    act: (steps) => {
      reach(steps, 10);
      steps.changeLevel(4);
      steps.continue();
    },
    level: 5,
    progress: 10,
  },
  {
    name: 'stays where all later levels are hidden',
    act: (steps) => {
      steps.hideLevel(true, '2,3,4,5,6,7,8,9,10');
      steps.continue();
    },
    level: 1,
    progress: 1,
  },
  {
    name: 'never shows a level beyond the last',
    act: (steps) => {
      // Submitting raises the progress to 10 + 1, but there is no level 11 to go to.
      reach(steps, 10);
      steps.submitFormData();
      steps.next();
    },
    level: 10,
    progress: 11,
  },
  { name: 'stays at the first', act: (steps) => steps.previous(), level: 1, progress: 1 },
])('$name', ({ act, level, progress }) => {
  const steps = new LevelSteps(requests);
  act(steps);
  expect([steps.currentLevel(), steps.progressActive()]).toEqual([level, progress]);
});

it('hides each level once', () => {
  const steps = new LevelSteps(requests);
  steps.hideLevel(true, '3,4');
  steps.hideLevel(true, '4');
  steps.hideLevel(false, '3');
  expect([...steps.hideStageArray()]).toEqual([4]);
});

// At level 5 with progress 5, `next` does nothing. Going on from level 2 then keeps the larger of
// 5 and 3.
it('may keep progress, and stop at it', () => {
  const steps = new LevelSteps({ totalLevel: 12, stopsAtProgress: true });
  reach(steps, 5);
  steps.next();
  expect(steps.currentLevel()).toBe(5);
  steps.changeLevel(2);
  steps.continue();
  expect(steps.progressActive()).toBe(5);
});

it('may count as submitted until somebody continues', () => {
  const steps = new LevelSteps({ totalLevel: 12, startsSubmitted: true });
  expect(steps.submitted()).toBe(true);
  steps.continue();
  expect(steps.submitted()).toBe(false);
  steps.submitFormData();
  expect(steps.submitted()).toBe(true);
});
