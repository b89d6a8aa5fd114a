import { menuTree } from '#demo-server/subjects/tenant-settings/admin-menu';
import { newWorld } from '#demo-server/new-world';
import type { MenuStructureNode } from '#protocol/tenant-settings/paths';
import { tenantOf } from '#testing/signed-calls';
import { giveSmallMenu } from '#testing/small-menu';
import { canMove, findEntry, moveEntry, removeEntry } from './menu-changes';

const tenant = tenantOf(newWorld(), 'b2b');
giveSmallMenu(tenant);
const menu = menuTree({ tenant });
const entry = (id: number) => findEntry(menu, id) as MenuStructureNode;

/** The entries below the one with this id, with order, name and parent. */
const below = (changed: readonly MenuStructureNode[], id: number) =>
  (id ? (findEntry(changed, id)?.childrens ?? []) : changed).map(
    ({ DisplayName, DisplayOrder, ParentID }) => `${DisplayOrder} ${DisplayName} in ${ParentID}`,
  );

it('numbers the entries at both places after a move', () => {
  const moved = moveEntry(menu, entry(700), { parentID: 0, index: 1 });
  expect(below(moved, 0)).toEqual(['1 Tenant in 0', '2 Banners in 0', '3 Users in 0']);
  expect(findEntry(moved, 7)).toMatchObject({ HasChildrens: false, childrens: [] });

  const first = moveEntry(menu, entry(108), { parentID: 1, index: 0 });
  expect(below(first, 1).slice(0, 3)).toEqual([
    '1 Modules of other tenants in 1',
    '2 Rights profiles in 1',
    '3 New rights profile in 1',
  ]);
});

it('clears the folder’s sign when its last entry goes', () => {
  expect(findEntry(removeEntry(menu, entry(700)), 7)?.HasChildrens).toBe(false);
});

it.each([
  ['a page', 100, 105, false],
  ['itself', 7, 7, false],
  ['its own branch', 1, 7, false],
  ['a folder', 100, 7, true],
  ['the top', 700, 0, true],
])('takes an entry into %s: %i into %i is %s', (_, id, parentID, expected) => {
  expect(canMove(menu, entry(id), parentID)).toBe(expected);
});
