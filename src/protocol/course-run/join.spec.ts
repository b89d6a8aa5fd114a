/*
 * Tells a place from this device from a foreign one, and joins two records accordingly. The base
 * is built with `placeOf`, which `hasGoneOn` also applies to the server's side, so both are
 * compared in the same form.
 */
import { hasGoneOn, isNews, join, placeOf, progressOf } from '#protocol/course-run/join';

const [page, data, status, score] = [
  'cmi.core.lesson_location',
  'cmi.suspend_data',
  'cmi.core.lesson_status',
  'cmi.core.score.raw',
] as const;

// "03.50" and 3.5 both become "3.5;", both spellings of "a & b/ü" become "a b;", and long names
// end after 200 characters. The ";" keeps "1;" from being the beginning of "12;".
it.each([
  ['as it was told', 'Page 3', 'Page 3', false],
  ['trimmed', 'Page 3 ', 'Page 3', false],
  ['as a number', '03.50', 3.5, false],
  ['encoded', 'a & b/ü', 'a &amp; b/&uuml;', false],
  ['encoded for addresses', 'slide 3?x=1', 'slide%203%3Fx%3D1', false],
  ['cut', 'x'.repeat(300), 'x'.repeat(255), false],
  ['from another device', '3', '4', true],
  ['from the same chapter', '1.11', '1.1', true],
  ['with a name that begins alike', '12', '1', true],
  ['as nothing', '3', null, false],
])('knows a place that the server returns %s', (_, told, lesson_location, isElsewhere) => {
  const stored = progressOf({ lesson_location } as Parameters<typeof progressOf>[0]);
  expect(hasGoneOn(stored, [placeOf({ [page]: told })])).toBe(isElsewhere);
});

// A base entry only has to begin with the server's data, so the first 255 characters suffice,
// while a "9" in front matches nothing.
it('compares the data of a course that never tells its page, also when the server has cut them', () => {
  const told = Array.from({ length: 2000 }, (_, at) => `${at},`).join('');
  const base = [placeOf({ [data]: told })];
  expect(hasGoneOn(progressOf({ suspend_data: told.slice(0, 255) }), base)).toBe(false);
  expect(hasGoneOn(progressOf({ suspend_data: `9,${told}` }), base)).toBe(true);
});

it.each([
  ['ours, if nobody has gone on elsewhere', ['3', 'incomplete', '50'], ['5', 'incomplete', '50']],
  ['theirs, if somebody has', ['9', 'incomplete', ''], ['9', 'incomplete', '50']],
  ['with a completion and better score from there', ['3', 'passed', '90'], ['5', 'passed', '90']],
  ['theirs with those', ['9', 'passed', '90'], ['9', 'passed', '90']],
])('joins place and result: %s', (_, there, joined) => {
  // The data name their page, so a result with the page from one side and the data from the other
  // would fail.
  const progress = ([at = '', state = '', raw = '']: readonly string[]) => ({
    obj: { [page]: at, [data]: `up to ${at}`, [status]: state, [score]: raw },
  });
  // Only page 3 can have come from here: a server at 3 is behind, one at 9 has moved on.
  const base = [placeOf({ [page]: '3' })];
  const result = join(progress(['5', 'incomplete', '50']), progress(there), base);
  expect(result.obj).toEqual(progress(joined).obj);
  expect(isNews(result, progress(there))).toBe(joined.join() !== there.join());
});

// An empty base makes every place that isn't empty a foreign one; without a base, ours would stay.
it('keeps a completion and the better score that only this device has', () => {
  const ours = { obj: { [page]: '5', [status]: 'completed', [score]: '80' } };
  const { obj } = join(ours, { obj: { [page]: '9', [status]: 'incomplete', [score]: '70' } }, []);
  expect(obj).toMatchObject({ [page]: '9', [status]: 'completed', [score]: '80' });
});
