/*
 * Swaps a tenant's whole menu for a fixed table of entries, numbering siblings by their order
 * there.
 */
import { menuOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Tenant } from '#demo-server/world';

/**
 * Reordering rows with the same parent changes their DisplayOrder.
 */
const rows = [
  [1, 0, 'Tenant', ''],
  [105, 1, 'Rights profiles', 'authority/list'],
  [106, 1, 'New rights profile', 'authority/add'],
  [107, 1, 'Menu', 'tenant/menustructure'],
  [108, 1, 'Modules of other tenants', 'tenant/domainmodules'],
  [109, 1, 'Sample page', 'tenant/globaladmin'],
  [7, 1, 'Home page', ''],
  [700, 7, 'Banners', 'modifydeletebanner'],
  [110, 1, 'Archive', ''],
  [100, 0, 'Users', 'users/list'],
] as const;

/** Gives the tenant a short menu that stays the same, whatever is added to the demo's. */
export function giveSmallMenu(tenant: Tenant): void {
  // DisplayOrder counts the rows so far with the same parent: "Archive" gets 7, as "Banners" lies
  // under 7, not 1.
  const entries = rows.map(([MenuStructureID, ParentID, DisplayName, PageUrl], i) => ({
    MenuStructureID,
    ParentID,
    DisplayName,
    PageUrl,
    DisplayOrder: rows.slice(0, i + 1).filter(([, parent]) => parent === ParentID).length,
    Description: '',
    ImagePath: '',
    ActiveFlag: true,
  }));
  // Changes the array in place; Infinity removes however many entries it had.
  menuOf(tenant).splice(0, Infinity, ...entries);
}
