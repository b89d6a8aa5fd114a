/*
 * Filters a list with an undefined entry, which passes only when nothing but blanks was typed; a
 * blank inside the words counts.
 */
import { searched } from './searched';

it.each([
  ['assess ', ['Assessments', 'Reassessment']],
  [' ', ['Assessments', 'Reassessment', 'Library', undefined]],
  ['lib rary', []],
])('finds by "%s"', (typed, found) => {
  const texts = ['Assessments', 'Reassessment', 'Library', undefined];
  expect(texts.filter(searched(typed))).toEqual(found);
});
