/*
 * Checks which icon a status gets, embedded or not, and how many rows are found in replies of
 * different shapes.
 */
import { statusIcon, rowsOf } from './recent-items';

it.each([
  ['In Progress', false, 'inprogress'],
  ['Failed', true, 'inprogress'],
  ['Equivalent Completed', false, 'completed'],
  ['Equivalent Completed', true, undefined],
  ['Passed', true, 'completed'],
  ['Not Started', false, 'notStarted'],
  ['Not Attempted', false, undefined],
  ['Incomplete', false, 'inprogress'],
  ['Open', false, undefined],
] as const)('marks "%s", embedded: %s, by %s', (status, embedded, icon) => {
  // An undefined icon stands for a status without one, which has to give "".
  const address = icon ? `./assets/5/media/img/${icon}.svg` : '';
  expect(statusIcon(status, '5', embedded)).toBe(address);
});

// An element that isn't an object, such as "", is no row.
it.each([
  [null, 0],
  [[''], 0],
  [[{ RecentAssigned: [{}, {}] }], 2],
  [[{}, {}, {}], 3],
])('finds the rows in %j', (reply, count) => {
  expect(rowsOf(reply)).toHaveLength(count);
});
