/*
 * Checks both decimal signs, and text that holds no number.
 */
import { measureOf } from './calc-numbers-only.directive';

it.each([
  ['12,5', 12.5],
  ['12.5', 12.5],
  ['', undefined],
  ['x', undefined],
])('reads "%s" as %s', (text, number) => {
  expect(measureOf(text)).toBe(number);
});
