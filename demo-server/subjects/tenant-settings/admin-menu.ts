/*
 * Builds the administrators' menu and lets them rearrange it. A tenant's menu is a flat list in
 * which ParentID makes the tree, and both the nested and the flat view are made from it by
 * recursion. Saving and deleting change that list in place, and bring the rights in the profiles
 * into line through changeRoles.
 */
import { exact } from '#demo-server/manners';
import { type MenuEntry, page } from '#demo-server/subjects/tenant-settings/menu-pages';
import {
  changeRoles,
  mayDo,
  menuOf,
  onPages,
} from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject, World } from '#demo-server/world';
import {
  type AdminMenuRow,
  common,
  type MenuDeletion,
  type MenuStructureNode,
  type MenuStructureOperation,
} from '#protocol/tenant-settings/paths';
import { rightsManagement } from '#protocol/users/paths';

const pages = [page('tenant/menustructure', 'Tenant', 'Menu', { id: 107, files: 'menustructure' })];

/** The entries directly below another one, in their order; 0 for the top level. */
function childrenOf(menu: readonly MenuEntry[], id: number): MenuEntry[] {
  // The filter makes a new array, so sorting leaves the tenant's own list in its order.
  return menu
    .filter(({ ParentID }) => ParentID === id)
    .sort((one, other) => one.DisplayOrder - other.DisplayOrder);
}

/** An entry with all folders above it, from the top; none if it doesn't exist. */
export function pathTo(menu: readonly MenuEntry[], id: number): MenuEntry[] {
  // The climb ends at an id that no entry has, such as 0 for the top level. It needs a menu
  // without loops, which is why saveEntry refuses to put an entry below itself.
  const entry = menu.find(({ MenuStructureID }) => MenuStructureID === id);
  return entry ? [...pathTo(menu, entry.ParentID), entry] : [];
}

/**
 * Holds inactive entries too and doesn't look at rights on single entries, unlike menuRows. The
 * nodes are copies, so the result can be changed without touching the menu.
 */
export function menuTree({ tenant }: Pick<Call, 'tenant'>, parent = 0): MenuStructureNode[] {
  return childrenOf(menuOf(tenant), parent).map((entry) => {
    const childrens = menuTree({ tenant }, entry.MenuStructureID);
    const DomainID = String(tenant.domainID);
    return { ...entry, DomainID, childrens, HasChildrens: childrens.length > 0 };
  });
}

/** The menu for the caller: the active entries that he may view, with the folders above them. */
function menuRows(call: Call, parent = 0): AdminMenuRow[] {
  // Inactive entries drop out before the recursion, so nothing below them is reached either. Each
  // folder comes right before its own entries.
  return childrenOf(menuOf(call.tenant), parent)
    .filter(({ ActiveFlag }) => ActiveFlag)
    .flatMap((entry) => {
      const below = menuRows(call, entry.MenuStructureID);
      const isShown = below.length > 0 || mayDo('view', entry.MenuStructureID, call);
      return isShown ? [menuRow(entry, call.origin), ...below] : [];
    });
}

/**
 * The image gets the host of the request in front, without a scheme. An entry without an image
 * keeps its empty value.
 */
function menuRow(entry: MenuEntry, origin: string): AdminMenuRow {
  return {
    Ref_MenuStructure_ID: entry.MenuStructureID,
    Parent_ID: String(entry.ParentID),
    Name: entry.DisplayName,
    PageUrl: entry.PageUrl ?? '',
    ImagePath: entry.ImagePath && `${new URL(origin).host}/${entry.ImagePath}`,
  };
}

/**
 * Saves an entry, and returns its id; 0 if it can't stand there, -1 if its name is in use there.
 */
function saveEntry(call: Call): number {
  const { world, tenant } = call;
  // These two steer the saving and are split off so that they don't end up in the stored entry.
  const { DomainID, ModifySequenceOrder, ...sent } = call.body as MenuStructureOperation;
  const { MenuStructureID: id, ParentID } = sent;
  const menu = menuOf(tenant);
  const known = menu.find(({ MenuStructureID }) => MenuStructureID === id);
  const above = pathTo(menu, ParentID);
  // The entry must be new or known, and belong to the caller's tenant. Its parent must be the top
  // level or a folder, that is an entry with an empty PageUrl. An entry that is found on the path
  // to its new parent would end up below itself.
  const canStandThere =
    DomainID === String(tenant.domainID) &&
    (id === 0 || known) &&
    (ParentID === 0 || above.at(-1)?.PageUrl === '') &&
    !above.some(({ MenuStructureID }) => MenuStructureID === id);
  if (!canStandThere) return 0;
  const name = sent.DisplayName.toLowerCase();
  const isTaken = childrenOf(menu, ParentID).some(
    (other) => other !== known && other.DisplayName.toLowerCase() === name,
  );
  if (isTaken) return -1;
  // Has to be read before Object.assign overwrites the ParentID.
  const left = known?.ParentID;
  const entry = known ?? { ...sent, MenuStructureID: nextID(world) };
  if (known) Object.assign(known, sent);
  else addEntry(entry, call);
  if (ModifySequenceOrder) {
    // The order is a list of ids: "12,5,9" gives entry 12 the place 1, entry 5 the place 2 and
    // entry 9 the place 3. Ids from other folders are passed over. This comes after the entry was
    // moved, so that it already counts among its new siblings.
    const order = ModifySequenceOrder.split(',').map(Number);
    renumber(order.flatMap((one) => childrenOf(menu, ParentID).filter(hasID(one))));
  }
  // Closes the gap in the folder that the entry has left; a new entry has left none.
  if (left !== undefined && left !== ParentID) renumber(childrenOf(menu, left));
  return entry.MenuStructureID;
}

const hasID = (id: number) => (entry: MenuEntry) => entry.MenuStructureID === id;

function renumber(siblings: readonly MenuEntry[]): void {
  for (const [i, entry] of siblings.entries()) entry.DisplayOrder = i + 1;
}

/** An id that no tenant has, since entries can be copied from one tenant to another. */
function nextID({ tenants }: World): number {
  return Math.max(...tenants.flatMap(menuOf).map((one) => one.MenuStructureID)) + 1;
}

/** Adds an entry, with all rights for the caller. */
function addEntry(entry: MenuEntry, { tenant, account }: Call): void {
  menuOf(tenant).push(entry);
  const { MenuStructureID: menuStructureID } = entry;
  const role = { menuStructureID, allowEdit: true, allowView: true, allowDelete: true };
  // The rights go to each profile of the caller, since menuRows would otherwise hide the new entry
  // even from him.
  changeRoles(tenant, ({ authorityID, menuStructure }) =>
    account?.authorityIDs.includes(authorityID) ? [...menuStructure, role] : menuStructure,
  );
}

/** Deletes an entry with all entries below it, and the rights on them. */
function deleteEntry({ tenant, body }: Call): string {
  const { MenuStructureID: id } = body as MenuDeletion;
  const menu = menuOf(tenant);
  // An entry's path ends with itself, so this drops the entry as well as all that lies below it.
  const left = menu.filter((one) => !pathTo(menu, one.MenuStructureID).some(hasID(id)));
  if (left.length === menu.length) return 'NOTFOUND';
  menu.splice(0, menu.length, ...left);
  // Runs after the menu was shortened, as it keeps just the rights whose entry is still there.
  changeRoles(tenant, ({ menuStructure }) =>
    menuStructure.filter((role) => menu.some(hasID(Number(role.menuStructureID)))),
  );
  return 'LEARNINGPATHDELETED';
}

export const adminMenu: Subject = {
  pages,
  administrators: {
    // Needs no right on a page, because menuRows itself leaves out what the caller may not view.
    [`GET ${common.adminModule}`]: (call) => menuRows(call),
    [`GET ${rightsManagement.MenuStructure}`]: onPages('view', pages, (call) =>
      exact(menuTree(call)),
    ),
    [`POST ${rightsManagement.MenuStructureOperation}`]: onPages('edit', pages, saveEntry),
    [`POST ${rightsManagement.ManageMenuStructure}`]: onPages('delete', pages, deleteEntry),
  },
};
