/*
 * Checks that amounts follow the page's language and keep their digits, while texts like "007"
 * come back unchanged.
 */
import { amountText } from './amount-pipe';

it.each([
  ['de', '29993', '29.993'],
  ['de', 4.2, '4,2'],
  ['fr', '4.0', '4,0'],
  ['en', '1234.56789', '1,234.56789'],
  ['de', '007', '007'],
  ['de', '3 of 4.5', '3 of 4.5'],
  ['de', undefined, ''],
])('writes in "%s" %s as "%s"', (language, value, text) => {
  document.documentElement.lang = language;
  expect(amountText(value)).toBe(text);
});
