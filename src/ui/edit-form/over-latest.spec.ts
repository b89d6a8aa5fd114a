import { overLatest } from './over-latest';

it.each([
  ['a colleague’s word', 'Quay', 'Quay', 'Pier', 'Pier'],
  ['one’s own', 'Dock', 'Quay', 'Pier', 'Dock'],
  ['one’s own empty one', '', 'Quay', 'Pier', ''],
  ['a list as a whole', [{ id: 1 }], [{ id: 1 }], [{ id: 2 }], [{ id: 2 }]],
  ['ticks of both', new Set(['a', 'c']), new Set(['a', 'b']), new Set(['b', 'd']), new Set('dc')],
])('saves %s', (_, entered, opened, latest, saved) => {
  const merged = overLatest({ it: entered }, { it: opened }, { it: latest });
  expect(merged).toEqual({ it: saved });
});

it('saves a chosen file, whatever the stored one is now', () => {
  const file = new File(['x'], 'x.png');
  expect(overLatest<{ it: unknown }>({ it: file }, { it: {} }, { it: 'y.png' }).it).toBe(file);
});
