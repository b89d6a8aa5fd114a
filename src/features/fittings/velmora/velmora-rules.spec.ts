/*
 * Checks the rules for fittings, the pivot's place and the gaps, with measures at their limits and
 * just beyond them.
 */
import { findFittings, findGaps, isOffCentre } from './velmora-rules';

/**
 * The plate covers all that the pivot does and more, so a door can suit both or the plate alone.
 */
const rows = [
  {
    id: 'pivot',
    DoorWeight: '1-20',
    DoorWidth: '300-701',
    TowardsHingeSide: '50-400',
    TowardsLockSide: '100-500',
  },
  {
    id: 'plate',
    DoorWeight: '1-80',
    DoorWidth: '300-1300',
    TowardsHingeSide: '50-600',
    TowardsLockSide: '100-900',
  },
];

it.each([
  [{ a: 300.2, b: 400, d: 20 }, ['pivot', 'plate']], // rounded up, A and B add up to 701
  [{ a: 301.2, b: 400, d: 20 }, ['plate']],
  [{ a: 300, b: 400, d: 20.1 }, ['plate']],
  [{ a: 300, b: 400, d: 81 }, undefined],
  [{ a: 300, b: undefined, d: 20 }, undefined],
])('finds for %j: %j', (measures, expected) => {
  expect(findFittings(rows, measures)?.map(({ id }) => id)).toEqual(expected);
  expect(findFittings([], measures)).toBeUndefined();
});

// B may be at most 70 % of A, which is 350 for 500.
it.each([
  [500, 351, true],
  [500, 350, false],
  [901, 900, false], // A itself is out of range
])('with A %s and B %s the pivot is off centre: %s', (a, b, expected) => {
  expect(isOffCentre(rows, { a, b, d: undefined })).toBe(expected);
});

// In the first case D is hypot(100, 10) - 100 + 2 = 2.50; E has the other 500 mm of the width and
// is 2.10.
it.each([
  [
    { a: 20, b: 600, d: 100 },
    { D: '2.50', E: '2.10' },
  ],
  [
    { a: 20, b: 600, d: 300 },
    { D: '2.17', E: '2.17' },
  ],
  [{ a: 20, b: 600, d: 301 }, undefined],
  [{ a: 20, b: 3001, d: 100 }, undefined],
  [
    { a: 20, b: 2, d: 1 },
    { D: '11.05', E: '11.05' },
  ],
  [{ a: 0, b: 600, d: 100 }, undefined],
])('needs beside %j: %j', (measures, expected) => {
  expect(findGaps(measures)).toEqual(expected);
});
