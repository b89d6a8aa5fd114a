import { overLatest, rowsOverLatest, textsOverLatest } from './over-latest';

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
  expect({ ...saved, ticks: [...saved.ticks] }).toEqual({ ...entered, ticks: ['b', 'a', 'c'] });
});

it.each([
  ['one’s own days', { until: 6 }, { from: 7 }, { from: 1, until: 6, type: 'a', ticks: 'a' }],
  ['a colleague’s days', {}, { from: 7, until: 9 }, { from: 7, until: 9, type: 'a', ticks: 'a' }],
  ['both', { type: 'b' }, { until: 9, ticks: 'c' }, { from: 1, until: 9, type: 'b', ticks: 'a' }],
])('keeps together what has to fit: %s', (_, own, theirs, saved) => {
  const read = ({ ticks, ...others }: typeof opened) => ({ ...others, ticks: new Set(ticks) });
  const opened = { from: 1, until: 5, type: 'a', ticks: 'a' };
  const [entered, latest] = [own, theirs].map((changes) => read({ ...opened, ...changes }));
  if (!entered || !latest) throw new Error('Nothing to merge');
  const merged = overLatest(entered, read(opened), latest, ['from', 'until'], ['type', 'ticks']);
  expect(merged).toEqual(read(saved));
});

it('saves a chosen file, whatever the stored one is now', () => {
  const file = new File(['x'], 'x.png');
  expect(overLatest<{ it: unknown }>({ it: file }, { it: {} }, { it: 'y.png' }).it).toBe(file);
});

it('keeps rows that either has added or changed, and none that either has deleted', () => {
  const row = (id: number, a = '', b = '') => ({ id, a, b });
  const opened = [row(1), row(2), row(3), row(4), row(5)];
  const entered = [row(1, 'own'), row(2), row(4, 'own'), row(5), row(0, 'new'), row(0, 'new')];
  const latest = [row(1, '', 'theirs'), row(2, 'theirs'), row(3, 'theirs'), row(5), row(6)];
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

it('saves each language as its last translator has left it', () => {
  const texts = textsOverLatest(
    ['Hello', 'Moin', ''],
    ['Hello', 'Hallo', 'Ciao'],
    ['Hi', 'Na', ''],
  );
  expect(texts).toEqual(['Hi', 'Moin', '']);
});
