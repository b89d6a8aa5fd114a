/*
 * Checks that rows are grouped by batch id and that two status texts lead to the right bullet
 * class.
 */
import { bulletCSS, groupBatches } from './training-batches';

it('gathers the sessions of a batch, wherever they stand', () => {
  // The index becomes the name, so rows 0, 2 and 3 share batch 7.
  const rows = [7, 9, 7, 7].map((BatchID, i) => ({ BatchID, TrainingName: `${i}` }));
  const batches = groupBatches(rows).map(({ session }) => session.map((one) => one.TrainingName));
  expect(batches).toEqual([['0', '2', '3'], ['1']]);
});

it.each([
  ['Accepted', 'ACCEPTED', 'traning_accept_bullet'],
  ['Accepted', 'Pending', 'traning_rejected_bullet'],
  ['', 'accepted', 'traning_rejected_bullet'],
  ['', undefined, 'traning_cancel_bullet'],
])('marks %s and %s', (manager, user, bullet) => {
  expect(bulletCSS(manager, user)).toBe(bullet);
});
