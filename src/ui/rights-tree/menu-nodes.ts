/*
 * Hands the menu to treeOf with a function that picks an entry's id, text and children from the
 * server's field names.
 */
import { listOf } from '#protocol/list-of';
import type { MenuStructureNode } from '#protocol/tenants/paths';
import { treeOf } from '../tree/tree-rows';

/** The administration's menu as a tree. */
export function menuNodes(menu: readonly MenuStructureNode[] | null) {
  return treeOf(
    listOf(menu),
    ({ MenuStructureID: id, DisplayName: text, childrens: children }) => ({
      id,
      text,
      children,
    }),
  );
}
