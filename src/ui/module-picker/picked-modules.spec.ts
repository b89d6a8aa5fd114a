/*
 * Checks the two directions of the topic tree: deriving ticks from stored ids, and turning a new
 * set of ticks back into ids. Both run on one small tree, three levels deep at 1, 12 and 121.
 */
import type { PickRow } from '../pick-tree/pick-rows';
import { type PickedKind, tickTopics, treeTicks } from './picked-modules';

const topics: PickRow[] = [
  { id: '1', text: 'Safety' },
  { id: '11', text: 'Cranes', parent: '1' },
  { id: '12', text: 'Fire', parent: '1' },
  { id: '121', text: 'Foam', parent: '12' },
  { id: '2', text: 'Office' },
];
const stored = (...ids: string[]): PickedKind => ({ isSelected: true, ids: new Set(ids) });
const sorted = (ids: Iterable<string>) => [...ids].sort().join();

it('ticks a topic once all right below it are', () => {
  expect(sorted(treeTicks(topics, stored('11')))).toBe('11');
  expect(sorted(treeTicks(topics, stored('11', '12')))).toBe('1,11,12');
  // Derived ticks don't climb: 121 gives 12 its tick, but 12 isn't among the ids, so 1 stays
  // without one.
  expect(sorted(treeTicks(topics, stored('11', '121')))).toBe('11,12,121');
});

it.each<[string, string[], string[], string, string]>([
  ['a single topic stands for itself', ['2'], ['2', '121'], '121,2', '121,2'],
  ['one with others below stands for these', [], ['1'], '11,12', '1,11,12'],
  [
    'one that loses its tick takes those below along',
    ['11', '12', '2'],
    ['11', '12', '2'],
    '2',
    '2',
  ],
  ['one below takes only its own, and leaves no whole', ['11', '12'], ['1', '11'], '11', '11'],
])('%s', (_, before, now, ids, ticked) => {
  // No ticks are stored here, so the earlier ones come from the ids: 11 and 12 also tick 1, whose
  // absence from the new set then clears all three.
  const picked = tickTopics(topics, stored(...before), new Set(now));
  expect([sorted(picked.ids), sorted(picked.ticked ?? [])]).toEqual([ids, ticked]);
});
