/*
 * Gives starRows one tally under words and one under digits, which JavaScript lists from '1' up,
 * and expects five stars first both times.
 */
import { starRows } from './star-rows';

it.each([
  ['their order', { Excellent: 3, Good: '1', Fair: 0, Poor: 0, Bad: 2 }],
  ['their numbers', { '1': 2, '2': 0, '3': 0, '4': '1', '5': 3 }],
])('reads stars by %s', (_, counts) => {
  const rows = starRows({ moduleType: 'ELEARN', avgRating: '3.5', AveRating: [counts] });
  expect(rows.map(({ Rating, Counts }) => [Rating, Counts])).toEqual([
    [5, 3],
    [4, 1],
    [3, 0],
    [2, 0],
    [1, 2],
  ]);
  expect(rows[0]?.AVGRating).toBe('3.5');
});
