/*
 * Pins down how pathOverLatest merges three states of a path: as entered here, as opened, and as
 * last stored by anyone. Each test builds all three and compares the merged result, covering
 * steps, feedback forms, the training with its category, and the audience.
 */
import { newPath, newStep, type PathForm, pathOverLatest, type PathStep } from './path-form';

const step = (objectID: number, condition = 'Completed'): PathStep => ({
  ...newStep(),
  module: 1,
  topicID: 3,
  objectID,
  condition,
});
/**
 * Leaves out the keys, which differ between readings and so can't be compared.
 */
const contentOf = (steps: readonly PathStep[]) =>
  steps.map(({ condition, objectID }) => `${objectID} ${condition}`);

it('keeps the steps that a colleague has added, changed, moved or removed since', () => {
  const opened = newPath({ steps: [step(101), step(105), step(105), step(107)] });
  const [first, second, third, last] = opened.steps;
  if (!first || !second || !third || !last) throw new Error('A step is missing');
  // The copy keeps the key of the third step, so it counts as a change to that step and not as a
  // new one.
  const own = { ...third, condition: 'Passed' };
  const entered = { ...opened, name: 'Ropes', steps: [first, second, own, last, step(109)] };
  // A new reading, whose steps have other keys.
  const latest = newPath({
    steps: [step(107), step(105, 'Viewed'), step(105), step(103)],
  });
  // The colleague removed 101, moved 107 to the front, changed the first 105 and added 103. Step
  // 109 was entered after 107 and follows it to its new place.
  const merged = pathOverLatest(entered, opened, latest);
  expect(merged.name).toBe('Ropes');
  expect(contentOf(merged.steps)).toEqual([
    '107 Completed',
    '109 Completed',
    '105 Viewed',
    '105 Passed',
    '103 Completed',
  ]);
});

it('adds no step twice whose save got no answer', () => {
  const opened = newPath({ steps: [step(101)] });
  const entered = { ...opened, steps: [...opened.steps, step(105, 'Passed')] };
  // Step 105 is already stored, as after a save whose answer got lost. It has to be recognised by
  // its content, and the condition entered here wins.
  const latest = newPath({ steps: [step(101), step(105)] });
  expect(contentOf(pathOverLatest(entered, opened, latest).steps)).toEqual([
    '101 Completed',
    '105 Passed',
  ]);
});

// Each row reads form:period. In the last case 3:30 was removed here while a colleague turned
// 3:365 into 3:180, so only 3:180 is left.
it.each([
  ['that both have added', '3:30', '', '3:365', '3:30 3:365'],
  ['once if both have changed when they come', '3:30 4:9', '3:90 4:9', '3:365 4:9', '3:30 4:9'],
  ['of which a colleague has changed another', '3:365', '3:30 3:365', '3:30 3:180', '3:180'],
])('keeps the forms for managers %s', (_, own, before, now, saved) => {
  const [entered, opened, latest] = [own, before, now].map((texts) => {
    // An empty text still gives one row, with form 0 and no period, because splitting it yields
    // one empty part.
    const rows = texts.split(' ').map((text) => {
      const [form, period = ''] = text.split(':');
      return { form: Number(form), period };
    });
    return newPath({ managerFeedback: rows });
  }) as [PathForm, PathForm, PathForm];
  const merged = pathOverLatest(entered, opened, latest).managerFeedback;
  expect(merged.map(({ form, period }) => `${form}:${period}`).join(' ')).toBe(saved);
});

it('gives no training the category of one that a colleague has linked meanwhile', () => {
  const opened = newPath({ categoryID: 1, trainingID: 2 });
  const latest = newPath({ categoryID: 2, trainingID: 5 });
  // Only the training was changed here. Merging field by field would pair training 3 with category
  // 2 of the colleague's training 5.
  const own = { categoryID: 1, trainingID: 3 };
  expect(pathOverLatest({ ...opened, ...own }, opened, latest)).toMatchObject(own);
});

// An undefined audience stands for a path outside the catalogue. That state wins if the audience
// is unchanged here, but gives way to a change from '1' to '1,2'.
it.each([
  ['to all whom either has ticked', '1,2', '1', '1,3', '1,3,2'],
  ['to nobody once a colleague has taken it out of the catalogue', '1', '1', undefined, undefined],
  ['as chosen here if a colleague has taken it out meanwhile', '1,2', '1', undefined, '1,2'],
])('recommends a path %s', (_, own, before, now, saved) => {
  const [entered, opened, latest] = [own, before, now].map((audience) =>
    newPath({ isVisible: audience !== undefined, audience: audience ?? '' }),
  ) as [PathForm, PathForm, PathForm];
  const { audience, isVisible } = pathOverLatest(entered, opened, latest);
  expect(isVisible ? audience : undefined).toBe(saved);
});
