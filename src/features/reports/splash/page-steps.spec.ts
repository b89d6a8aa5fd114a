/*
 * Checks the page sizes for empty and short results and for longer ones, which gain multiples of
 * 50 and all rows.
 */
import { stepsFor } from './page-steps';

it.each([
  [0, 10, [], 10],
  [5, 10, [5], 5],
  [30, 10, [10, 30], 10],
  [30, 5, [5, 30], 5],
  [50, 10, [10, 50], 50],
  [125, 10, [10, 50, 100, 125], 100],
  [30, 100, [30], 100],
  [160, 125, [125, 150, 160], 150],
])(
  'has for %i rows after pages of %i the steps %j, and %i a page',
  (count, before, sizes, size) => {
    expect(stepsFor(count, before)).toEqual({ sizes, size });
  },
);
