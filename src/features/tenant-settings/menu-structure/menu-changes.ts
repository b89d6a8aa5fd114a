import { listOf } from '#protocol/list-of';
import type { MenuStructureNode, MenuStructureOperation } from '#protocol/tenant-settings/paths';

type Menu = readonly MenuStructureNode[];

export const emptyEntry: MenuStructureOperation = {
  DomainID: '',
  MenuStructureID: 0,
  ParentID: 0,
  DisplayName: '',
  DisplayOrder: 0,
  PageUrl: '',
  ImagePath: '',
  Description: '',
  ActiveFlag: false,
};

/**
 * The place for an entry: the id of the folder (0: at the top), and how many entries stand before
 * it.
 */
export interface Place {
  readonly parentID: number;
  readonly index: number;
}

/** The entries directly below another one, or at the top. */
export function entriesBelow(menu: Menu, parentID: number): Menu {
  return parentID === 0 ? menu : (findEntry(menu, parentID)?.childrens ?? []);
}

export function findEntry(menu: Menu, id: number): MenuStructureNode | undefined {
  for (const entry of menu) {
    const found = entry.MenuStructureID === id ? entry : findEntry(listOf(entry.childrens), id);
    if (found) return found;
  }
  return undefined;
}

/**
 * The menu after a save: a changed entry stays in its place, a new one is the last in its folder.
 */
export function putEntry(menu: Menu, saved: MenuStructureOperation): Menu {
  return changeBelow(menu, saved.ParentID, (siblings) => {
    const known = siblings.some((entry) => entry.MenuStructureID === saved.MenuStructureID);
    return known
      ? siblings.map((entry) =>
          entry.MenuStructureID === saved.MenuStructureID ? { ...entry, ...saved } : entry,
        )
      : [...siblings, { ...saved, HasChildrens: false, childrens: [] }];
  });
}

export function removeEntry(menu: Menu, { MenuStructureID, ParentID }: MenuStructureNode): Menu {
  return changeBelow(menu, ParentID, (siblings) =>
    siblings.filter((entry) => entry.MenuStructureID !== MenuStructureID),
  );
}

/** The menu after a move. The entries around the old and the new place get new numbers. */
export function moveEntry(menu: Menu, entry: MenuStructureNode, { parentID, index }: Place): Menu {
  const moved = { ...entry, ParentID: parentID };
  return changeBelow(removeEntry(menu, entry), parentID, (siblings) =>
    siblings.toSpliced(index, 0, moved),
  );
}

/** Whether an entry can be moved there: only into a folder, and not into itself. */
export function canMove(menu: Menu, entry: MenuStructureNode, parentID: number): boolean {
  if (parentID === 0) return true;
  const parent = findEntry(menu, parentID);
  return Boolean(parent && !parent.PageUrl) && !findEntry([entry], parentID);
}

function changeBelow(menu: Menu, parentID: number, change: (siblings: Menu) => Menu): Menu {
  if (parentID === 0) return numbered(change(menu));
  return menu.map((entry) => {
    const isParent = entry.MenuStructureID === parentID;
    const childrens = isParent
      ? numbered(change(listOf(entry.childrens)))
      : changeBelow(listOf(entry.childrens), parentID, change);
    return { ...entry, childrens, HasChildrens: childrens.length > 0 };
  });
}

function numbered(siblings: Menu): Menu {
  return siblings.map((entry, i) => ({ ...entry, DisplayOrder: i + 1 }));
}
