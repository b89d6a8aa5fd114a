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

/** What lies directly below an entry, in its order; 0 for the top level. */
function childrenOf(menu: readonly MenuEntry[], id: number): MenuEntry[] {
  return menu
    .filter(({ ParentID }) => ParentID === id)
    .sort((one, other) => one.DisplayOrder - other.DisplayOrder);
}

/** The entry, after all folders above it; none for an entry that doesn't exist. */
export function pathTo(menu: readonly MenuEntry[], id: number): MenuEntry[] {
  const entry = menu.find(({ MenuStructureID }) => MenuStructureID === id);
  return entry ? [...pathTo(menu, entry.ParentID), entry] : [];
}

export function menuTree({ tenant }: Pick<Call, 'tenant'>, parent = 0): MenuStructureNode[] {
  return childrenOf(menuOf(tenant), parent).map((entry) => {
    const childrens = menuTree({ tenant }, entry.MenuStructureID);
    const DomainID = String(tenant.domainID);
    return { ...entry, DomainID, childrens, HasChildrens: childrens.length > 0 };
  });
}

/** The menu as somebody has it: the active entries that he may view, and the way to them. */
function menuRows(call: Call, parent = 0): AdminMenuRow[] {
  return childrenOf(menuOf(call.tenant), parent)
    .filter(({ ActiveFlag }) => ActiveFlag)
    .flatMap((entry) => {
      const below = menuRows(call, entry.MenuStructureID);
      const isShown = below.length > 0 || mayDo('view', entry.MenuStructureID, call);
      return isShown ? [menuRow(entry, call.origin), ...below] : [];
    });
}

function menuRow(entry: MenuEntry, origin: string): AdminMenuRow {
  return {
    Ref_MenuStructure_ID: entry.MenuStructureID,
    Parent_ID: String(entry.ParentID),
    Name: entry.DisplayName,
    PageUrl: entry.PageUrl ?? '',
    ImagePath: entry.ImagePath && `${new URL(origin).host}/${entry.ImagePath}`,
  };
}

/** The entry's id; 0 when it can't stand there, -1 when another there has its name. */
function saveEntry(call: Call): number {
  const { world, tenant } = call;
  const { DomainID, ModifySequenceOrder, ...sent } = call.body as MenuStructureOperation;
  const { MenuStructureID: id, ParentID } = sent;
  const menu = menuOf(tenant);
  const known = menu.find(({ MenuStructureID }) => MenuStructureID === id);
  const above = pathTo(menu, ParentID);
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
  const left = known?.ParentID;
  const entry = known ?? { ...sent, MenuStructureID: nextID(world) };
  if (known) Object.assign(known, sent);
  else addEntry(entry, call);
  if (ModifySequenceOrder) {
    const order = ModifySequenceOrder.split(',').map(Number);
    renumber(order.flatMap((one) => childrenOf(menu, ParentID).filter(hasID(one))));
  }
  if (left !== undefined && left !== ParentID) renumber(childrenOf(menu, left));
  return entry.MenuStructureID;
}

const hasID = (id: number) => (entry: MenuEntry) => entry.MenuStructureID === id;

function renumber(siblings: readonly MenuEntry[]): void {
  for (const [i, entry] of siblings.entries()) entry.DisplayOrder = i + 1;
}

/** No two tenants have an id in common by chance: entries can be copied from one to another. */
function nextID({ tenants }: World): number {
  return Math.max(...tenants.flatMap(menuOf).map((one) => one.MenuStructureID)) + 1;
}

/** Whoever adds an entry may do everything with it. */
function addEntry(entry: MenuEntry, { tenant, account }: Call): void {
  menuOf(tenant).push(entry);
  const { MenuStructureID: menuStructureID } = entry;
  const role = { menuStructureID, allowEdit: true, allowView: true, allowDelete: true };
  changeRoles(tenant, ({ authorityID, menuStructure }) =>
    account?.authorityIDs.includes(authorityID) ? [...menuStructure, role] : menuStructure,
  );
}

/** The entry goes with all below it, and with the rights on them. */
function deleteEntry({ tenant, body }: Call): string {
  const { MenuStructureID: id } = body as MenuDeletion;
  const menu = menuOf(tenant);
  const left = menu.filter((one) => !pathTo(menu, one.MenuStructureID).some(hasID(id)));
  if (left.length === menu.length) return 'NOTFOUND';
  menu.splice(0, menu.length, ...left);
  changeRoles(tenant, ({ menuStructure }) =>
    menuStructure.filter((role) => menu.some(hasID(Number(role.menuStructureID)))),
  );
  return 'LEARNINGPATHDELETED';
}

export const adminMenu: Subject = {
  pages,
  administrators: {
    [`GET ${common.adminModule}`]: (call) => menuRows(call),
    [`GET ${rightsManagement.MenuStructure}`]: onPages('view', pages, (call) =>
      exact(menuTree(call)),
    ),
    [`POST ${rightsManagement.MenuStructureOperation}`]: onPages('edit', pages, saveEntry),
    [`POST ${rightsManagement.ManageMenuStructure}`]: onPages('delete', pages, deleteEntry),
  },
};
