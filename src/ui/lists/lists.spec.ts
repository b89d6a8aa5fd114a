/*
 * Checks the two list pipes by calling `transform` directly, without rendering: the HTML that
 * highlighting gives, and the order and identity of a sorted array.
 */
import { HighlightPipe } from './highlight.pipe';
import { SortPipe } from './sort.pipe';

const marked = (text: string) => `<mark class='highlight_color_global'>${text}</mark>`;

it.each([
  ['Course basics', 'course', `${marked('Course')} basics`],
  ['Course basics', 'xyz', 'Course basics'],
  ['axb a.b', 'a.b', `axb ${marked('a.b')}`],
  ['<img onerror=x> R&D', 'r&d', `&lt;img onerror=x&gt; ${marked('R&amp;D')}`],
  ['', 'a', ''],
])('marks in "%s" the words "%s"', (text, term, html) => {
  expect(new HighlightPipe().transform(text, term)).toBe(html);
});

// Strings are compared by code unit, so `B` (66) precedes `a` (97). The ids 1 and 2 tell the equal
// rows apart.
it('sorts capitals first and keeps the order of equals', () => {
  const rows = [{ name: 'b' }, { name: 'B' }, { name: 'a', id: 1 }, { name: 'a', id: 2 }];
  const sorted = new SortPipe().transform(rows, 'name');
  expect(sorted).toBe(rows);
  expect(rows.map(({ name, id = '' }) => `${name}${id}`)).toEqual(['B', 'a1', 'a2', 'b']);
  expect(new SortPipe().transform(null, 'name' as never)).toBeUndefined();
});
