/*
 * Checks `doorWeight` with variations of one door: decimal commas and points, values as numbers or
 * texts, and missing measures or materials.
 */
import { doorWeight } from './door-weight';

const rows = [
  { Type: 'Material', Name: 'Wood', Value: '650' },
  { Type: 'Material', Name: 'Aluminium', Value: 2700 },
  { Type: 'TypeOfWood', Name: 'Board', Value: '700' },
  { Type: 'TypeOfWood', Name: 'MDF', Value: '750,5' },
];
/**
 * With the board's 700 this gives 2 * 0.5 * 18 * 700 / 1000 = 12.60; the empty handle weight
 * counts as 0.
 */
const door = {
  ...{ height: '2', width: '0,5', thickness: '18', handleWeight: '' },
  ...{ material: 'Wood', typeOfWood: 'Board' },
};

it.each([
  [{}, '12.60'],
  [{ handleWeight: '0.4' }, '13.00'],
  [{ typeOfWood: 'MDF' }, '13.51'],
  [{ material: 'Aluminium' }, '48.60'],
  [{ material: 'Glass' }, ''], // the weight of glass isn't known
  [{ width: '' }, ''],
])('a door with %j weighs %s', (changes, weight) => {
  expect(doorWeight({ ...door, ...changes }, rows)).toBe(weight);
});
