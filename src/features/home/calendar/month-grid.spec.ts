/*
 * Checks the size and both ends of the grid: the 28 days of February 2026 fill four weeks, and
 * another week makes 35.
 */
import { monthGrid } from './month-grid';

it.each([
  ['February 2026, which begins on a Sunday', 2026, 1, 35, [1, 7]],
  ['March 2026', 2026, 2, 42, [1, 11]],
  ['May 2026, which ends on a Sunday', 2026, 4, 42, [26, 6]],
  ['October 2026, which ends on a Saturday', 2026, 9, 42, [27, 7]],
])('fills the weeks of %s', (_, year, month, cells, [first, last]) => {
  const days = monthGrid(year, month);
  expect([days.length, days[0]?.number, days.at(-1)?.number]).toEqual([cells, first, last]);
});
