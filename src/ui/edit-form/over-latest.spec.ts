/*
 * Checks the three-way merges that decide what a save sends if the stored record has changed since
 * its form was opened. Expected values follow from comparing what was entered, what was opened and
 * what is stored now: a difference between the first two is one's own change, one between the last
 * two is a colleague's. Sameness goes by content, so the cases can use fresh objects throughout.
 */
import {
  choicesOverLatest,
  idsOverLatest,
  overLatest,
  rowsOverLatest,
  textsOverLatest,
} from './over-latest';

// The columns are entered, opened, latest and saved. In the last case "b" was taken out here and
// "a" by a colleague, so of the latest ticks only "d" is kept, and the own "c" is added behind it.
// Sets within an array aren't merged tick by tick: the array counts as one value.
it.each([
  ['a colleague’s word', 'Quay', 'Quay', 'Pier', 'Pier'],
  ['one’s own', 'Dock', 'Quay', 'Pier', 'Dock'],
  ['one’s own empty one', '', 'Quay', 'Pier', ''],
  ['one’s own ticks within rows', [new Set('a')], [new Set('b')], [new Set('c')], [new Set('a')]],
  ['a list as a whole', [{ id: 1 }], [{ id: 1 }], [{ id: 2 }], [{ id: 2 }]],
  ['ticks of both', new Set(['a', 'c']), new Set(['a', 'b']), new Set(['b', 'd']), new Set('dc')],
])('saves %s', (_, entered, opened, latest, saved) => {
  const merged = overLatest({ it: entered }, { it: opened }, { it: latest });
  expect(merged).toEqual({ it: saved });
});

it('saves what stands in the form, in its order, while nobody else changes the record', () => {
  const opened = { ticks: new Set(['a', 'b']), rows: [{ id: 1 }, { id: 2 }], none: null, count: 0 };
  const entered = { ticks: new Set(['b', 'a', 'c']), rows: [{ id: 2 }], none: null, count: 0 };
  const saved = overLatest<typeof opened>(entered, opened, structuredClone(opened));
  // `toEqual` ignores the order of a Set, so the ticks are spread into an array to check that too.
  expect({ ...saved, ticks: [...saved.ticks] }).toEqual({ ...entered, ticks: ['b', 'a', 'c'] });
});

it('takes ticks from one person where they belong to another choice', () => {
  const opened = { kind: 'a', ticks: new Set(['a1']) };
  const latest = { kind: 'a', ticks: new Set(['a1', 'a2']) };
  const entered = { kind: 'b', ticks: new Set(['b1']) };
  // Without the group, the ticks would be merged singly and become "a2" and "b1", though "a2"
  // belongs to the kind that was left.
  expect(overLatest(entered, opened, latest, ['kind', 'ticks'])).toEqual(entered);
  expect(overLatest(opened, opened, latest, ['kind', 'ticks'])).toEqual(latest);
});

it.each([
  ['without the only one, which a colleague has taken out', '1,2', '', '2'],
  ['with the one that a colleague has added, though the only other was taken out', '', '1,3', '3'],
])('saves ids %s', (_, own, now, saved) => {
  // In the first case "1" is gone and the own "2" is left; in the second "1" was taken out here
  // and "3" is new.
  expect(idsOverLatest('ids', { ids: own }, { ids: '1' }, { ids: now })).toBe(saved);
});

it('saves a chosen file, whatever the stored one is now', () => {
  const file = new File(['x'], 'x.png');
  // As JSON a File is "{}", just like the opened value here, so `isSame` must treat a File as
  // changed without comparing it.
  expect(overLatest<{ it: unknown }>({ it: file }, { it: {} }, { it: 'y.png' }).it).toBe(file);
});

it('keeps rows that either has added or changed, and none that either has deleted', () => {
  const row = (id: number, a = '', b = '') => ({ id, a, b });
  const opened = [row(1), row(2), row(3), row(4), row(5)];
  const entered = [row(1, 'own'), row(2), row(4, 'own'), row(5), row(0, 'new'), row(0, 'new')];
  const latest = [row(1, '', 'theirs'), row(2, 'theirs'), row(3, 'theirs'), row(5), row(6)];
  // Row 3 was deleted here and goes despite a colleague's change; row 4 was deleted by them but
  // changed here, so it stays. Both new rows share the id 0 and must survive separately.
  expect(rowsOverLatest(entered, opened, latest, ({ id }) => id)).toEqual([
    row(1, 'own', 'theirs'),
    row(2, 'theirs'),
    row(4, 'own'),
    row(5),
    row(0, 'new'),
    row(0, 'new'),
    row(6),
  ]);
});

it.each([
  ['colleagues’ order, with new rows behind those that they followed', 'abNc', 'cba', 'cbNa'],
  ['colleagues’ order where nothing was moved here', 'ac', 'cXba', 'cXa'],
  ['one’s own order, with colleagues’ rows behind those that they followed', 'cba', 'aXbc', 'cbaX'],
  ['rows at the beginning', 'Nabc', 'Xabc', 'NXabc'],
])('saves %s', (_, entered, latest, saved) => {
  const [own, opened, now] = [entered, 'abc', latest].map((ids) =>
    Array.from(ids, (id) => ({ id })),
  );
  const rows = rowsOverLatest(own ?? [], opened ?? [], now ?? [], ({ id }) => id);
  // In the first case nothing was moved here, so "cba" sets the order and "N" goes behind "b". In
  // the third, "cba" is one's own order, and "X" goes behind "a".
  expect(rows.map(({ id }) => id).join('')).toBe(saved);
});

it.each([
  ['those of both', [1, 3, 0], [1, 2], [2, 4], [3, 4]],
  ['those that are left', [1, 2], [1], [0], [2]],
  ['none where each has taken out one', [1], [1, 2], [2], [0]],
  ['them as they stand while nobody else changes them', [0, 2, 0], [1], [1], [0, 2, 0]],
])('saves %s of several choices', (_, entered, opened, latest, saved) => {
  // Empty drop-downs (0) are dropped in a merge, and one comes back only if no choice is left.
  // When opened and latest agree, the entered list returns as it is, gaps included.
  expect(choicesOverLatest(entered, opened, latest, 0)).toEqual(saved);
});

it('saves each language as its last translator has left it', () => {
  const texts = textsOverLatest(
    ['Hello', 'Moin', ''],
    ['Hello', 'Hallo', 'Ciao'],
    ['Hi', 'Na', ''],
  );
  expect(texts).toEqual(['Hi', 'Moin', '']);
});
