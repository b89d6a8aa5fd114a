/*
 * Checks what is saved when the entered, the opened and the latest version of a path differ. One
 * table covers steps that were edited, added, removed or replaced, and a further test covers fixed
 * questions chosen by two people.
 */
import { freshStep, freshSteps, newAssessmentPath, pathOverLatest } from './assessment-path-form';

/**
 * Each call makes steps with new keys, as a fresh read of the stored path does.
 */
const path = (...descriptions: readonly string[]) => ({
  ...newAssessmentPath('Signals'),
  isStepwise: true,
  noOfSteps: String(descriptions.length),
  steps: descriptions.map((description) => ({ ...freshStep(), description })),
});
const opened = path('one', 'two');
const [first, second] = opened.steps;
/**
 * The changed step keeps its key, so it counts as edited and not as replaced.
 */
const own = { ...opened, steps: [{ ...first, description: 'own' }, second] } as typeof opened;

// The first case merges step by step. In the others the number of steps or the keys differ, so all
// steps come from one side.
it.each([
  ['both steps that two have changed', own, path('one', 'theirs'), ['own', 'theirs']],
  ['the steps of a colleague who wants more', opened, path('1', '2', '3'), ['1', '2', '3']],
  ['one’s own while a colleague has taken one away', own, path('theirs'), ['own', 'two']],
  ['new steps whole', { ...opened, steps: freshSteps(2) }, path('one', 'theirs'), ['', '']],
])('saves %s', (_, entered, latest, saved) => {
  const { noOfSteps, steps } = pathOverLatest(entered, opened, latest);
  expect(steps.map(({ description }) => description)).toEqual(saved);
  expect(noOfSteps).toBe(String(saved.length));
});

it('saves the questions that both have chosen for a step', () => {
  const chosen = (...ids: readonly number[]) => ({
    ...opened,
    isDrawn: false,
    steps: opened.steps.map((step) => ({
      ...step,
      questions: {
        ...step.questions,
        questions: ids.map((questionsID) => ({
          questionsID,
          questionBankName: 'Quay',
          question: `Question ${questionsID}`,
          categoryName: '',
          complexityName: '',
        })),
      },
    })),
  });
  // From 1 and 2, one person swaps 2 for 3 and the other adds 4, which leaves 1, 3 and 4.
  const saved = pathOverLatest(chosen(1, 3), chosen(1, 2), chosen(1, 2, 4));
  expect(saved).toEqual(chosen(1, 3, 4));
});
