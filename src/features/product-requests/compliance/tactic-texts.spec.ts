/*
 * Checks both readers on names with three, two, one and no texts, where a lacking part reads as
 * "".
 */
import { headingOf, strategyTextOf } from './tactic-texts';

it.each([
  ['S1|2026|Everybody knows the rules', 'S1', 'Everybody knows the rules'],
  ['Export control|EC', 'Export control', ''],
  ['Gifts', 'Gifts', ''],
  [undefined, '', ''],
])('reads %s', (text, heading, strategy) => {
  expect([headingOf(text), strategyTextOf(text)]).toEqual([heading, strategy]);
});
