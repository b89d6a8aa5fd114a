/*
 * Checks searchData on a small unsorted list that mixes number and text ids, and on one very deep
 * branch.
 */
import { TreeFilter } from './tree-filter';

interface Topic {
  readonly topicID: string | number;
  readonly parentID?: string | number | null;
  readonly name: string | null;
}

/**
 * No root leads to 3, 4 and 5, so "fire" must not find them although two of their names match.
 */
const topics: Topic[] = [
  { topicID: 12, parentID: 11, name: 'Lashing' },
  { topicID: 1, parentID: '0', name: 'Safety' },
  { topicID: 11, parentID: 1, name: 'Cranes' },
  { topicID: 13, parentID: '1', name: 'Fire' },
  { topicID: 2, name: 'Fire service' },
  { topicID: 21, parentID: 2, name: null },
  { topicID: 3, parentID: 99, name: 'Fire in a topic that is gone' },
  { topicID: 4, parentID: 5, name: 'Fire in a circle' },
  { topicID: 5, parentID: 4, name: 'Circle' },
];

// For "fire", 1 stays only as the way to 13, while 2 matches itself and brings 21, whose name is
// null.
it.each([
  ['lash', [1, 11, 12]],
  ['CRANES', [1, 11, 12]],
  ['fire', [1, 13, 2, 21]],
  ['', [1, 11, 12, 13, 2, 21]],
  ['nowhere', []],
])('finds for "%s" the entries with all below them and the way to them', (text, ids) => {
  const filter = new TreeFilter();
  const found = filter.searchData(topics, text, 'name', 'topicID', 'parentID');
  expect(found.map(({ topicID }) => topicID)).toEqual(ids);
  expect(filter.flatData).toEqual(found);
});

it('goes through lists that are one long branch', () => {
  // Only the last name matches, so all 50,000 entries stay as the way to it.
  const branch = Array.from({ length: 50_000 }, (_, id) => ({
    id: id + 1,
    parent: id,
    name: `${id}`,
  }));
  expect(new TreeFilter().searchData(branch, '49999', 'name', 'id', 'parent')).toHaveLength(50_000);
});
