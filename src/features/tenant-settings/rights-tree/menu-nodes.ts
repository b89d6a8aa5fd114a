/*
 * Maps menu entries to tree nodes by id, text and children; the menu goes through `listOf` because
 * it may be null.
 */
import { listOf } from '#protocol/list-of';
import type { MenuStructureNode } from '#protocol/tenant-settings/paths';
import { treeOf } from '#ui/tree/tree-rows';

/** The administration's menu for a tree. */
export function menuNodes(menu: readonly MenuStructureNode[] | null) {
  return treeOf(
    listOf(menu),
    ({ MenuStructureID: id, DisplayName: text, childrens: children }) => ({
      id,
      text,
      children: listOf(children),
    }),
  );
}
