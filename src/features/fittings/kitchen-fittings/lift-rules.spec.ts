/*
 * Checks the search for lift fittings on small tables of rows: by height and weight alone, with an
 * earlier result, and by the kind of door in a topic's name.
 */
import { findLift, liftCodes, type LiftMeasures, rowsFor } from './lift-rules';

const row = (No: string, CabinetHeight: string, CabinetWeight: string, Powerfactor = '') => ({
  ...{ ChildArticleNo: No, ChildArticleDescription: No, ChildQty: '1' },
  ...{ CabinetHeight, CabinetWeight, Powerfactor },
});
/**
 * The weights overlap from 8 to 12. A weight of 10 fits both rows, and the one with the higher
 * upper end wins; 5 fits only the light one.
 */
const weights = [row('light', '300-450', '5-12'), row('strong', '300-450', '8-15')];
/**
 * Height 40 and weight 12 give a power factor of 480, which fits the first three rows. "strong"
 * and "cap" share the highest upper end, 600, so both are found. "high" is for other heights.
 */
const powers = [
  row('light', '30-60', '5-20', '400-500'),
  row('strong', '30-60', '5-20', '450-600'),
  row('cap', '30-60', '5-20', '450-600'),
  row('high', '60-90', '5-30', '450-900'),
];
/**
 * Keeps undefined, for no search, apart from an empty list, for a search that found nothing.
 */
const numbers = (found: ReturnType<typeof findLift>) =>
  found?.map(({ ChildArticleNo }) => ChildArticleNo);

it.each([
  ['VN', weights, 300, 10, ['strong']],
  ['VN', weights, 450, 5, ['light']], // both ends belong to the range
  ['VN', weights, 451, 10, undefined], // there is no range for this height
  ['VN', weights, 300, 16, undefined],
  ['VN', weights, 300, undefined, undefined],
  ['VW', powers, 40, 12, ['strong', 'cap']],
  ['VW', powers, 40, 99, []],
  ['VW', [row('exact', '200-400', '', '2460-5000')], 300, 8.2, ['exact']],
  ['RQ-ALTO', powers, 40, 12, ['strong', 'cap']],
  ['RQ-ALTO', powers, 40, 21, undefined],
])('%s finds in %j at height %s and weight %s: %j', (system, rows, height, weight, articles) => {
  expect(numbers(findLift(system, { rows, height, weight }))).toEqual(articles);
});

it.each([
  // The weight was valid for the previous height. Some systems don't check it again.
  ['RQ-ALTO', { height: 40, weight: 25 }, undefined],
  ['RQ-MINI', { height: 40, weight: 25 }, []],
  ['RQ-MINI', { height: 70, weight: undefined }, undefined],
  ['VW', { height: 70, weight: undefined }, ['earlier']], // the weight was cleared
])('%s with an earlier result, then %j: %j', (system, { height, weight }, articles) => {
  // A weight of 25 fits the limits 5-30 at height 70, but not 5-20 at height 40. RQ-MINI skips the
  // check as the weight is unchanged, and then finds nothing for 40 × 25 = 1000.
  const source: LiftMeasures = { rows: powers, height: 70, weight: 25 };
  const earlier = { source, value: [row('earlier', '', '')] };
  expect(numbers(findLift(system, { rows: powers, height, weight }, earlier))).toEqual(articles);
  // A copy with equal rows counts as other data, since the arrays are compared by identity.
  const others = { rows: [...powers], height, weight: undefined };
  // The earlier result was for other data.
  expect(findLift(system, others, earlier)).toBeUndefined();
});

it.each([
  ['VW Wood', ['wood']],
  ['RQ-MINI Narrow Aluminium', ['narrow']],
  ['VN WIDE ALUMINIUM', ['wide', 'wide glass']],
])('%s has rows of its own', (name, expected) => {
  // Case and extra spaces mustn't matter. Wood ignores the glass type, while aluminium without one
  // belongs to neither kind.
  const rows = [
    { id: 'wood', Application: 'Wood', AluminiumGlassType: '' },
    { id: 'narrow', Application: 'Aluminium', AluminiumGlassType: 'Narrow Aluminium Glass' },
    { id: 'wide', Application: 'aluminium', AluminiumGlassType: 'Wide Aluminium' },
    { id: 'wide glass', Application: 'Aluminium', AluminiumGlassType: 'Wide  Aluminium Glass' },
    { id: 'neither', Application: 'Aluminium', AluminiumGlassType: '' },
  ];
  expect(rowsFor(name, rows).map(({ id }) => id)).toEqual(expected);
  expect(liftCodes).toContain(name.replace(/\s/g, '').toUpperCase());
});
