/*
 * Manages the rights profiles of a tenant, and passes menu entries on to other tenants. A profile
 * holds its rights as a list of roles, each for one menu entry, so profiles and menus refer to
 * each other by the entry's id. Saving replaces a profile as a whole, whereas assigning modules
 * merges roles into one and first adds the entries that the other menu lacks. Most requests stay
 * within the caller's tenant; askedTenant and assignModules can reach others.
 */
import { exact } from '#demo-server/manners';
import { menuTree, pathTo } from '#demo-server/subjects/tenant-settings/admin-menu';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import {
  authoritiesOf,
  changeRoles,
  menuOf,
  onPages,
} from '#demo-server/subjects/tenant-settings/menu-rights';
import { hostOf } from '#demo-server/tenants';
import { type Call, Refusal, type Subject, type Tenant } from '#demo-server/world';
import { Communication } from '#protocol/communication/paths';
import { numberOf } from '#protocol/number-of';
import type { DomainRow, MenuRole } from '#protocol/tenant-settings/paths';
import {
  type AuthorityRecord,
  type AuthorityRow,
  type DomainModules,
  type MasterAccessRow,
  rightsManagement,
} from '#protocol/users/paths';

const { AuthorityManagement, DomainModuleAssignment } = rightsManagement;
const pages = [
  page('authority/list', 'Tenant', 'Rights profiles', { id: 105 }),
  page('authority/add', 'Tenant', 'New rights profile', { id: 106 }),
];
/** Pages on which people get rights profiles, so that they read the names of these. */
const peoplePages = [
  page('users/addmodify', 'People', 'Add and change users'),
  page('users/details', 'People', 'User details'),
  page('users/basicdetails', 'People', 'Basic user details'),
  page('companies/addmodify', 'People', 'Add and change companies'),
];
/** The page on which other tenants get entries of the menu. */
const modulePages = [
  page('tenant/domainmodules', 'Tenant', 'Modules of other tenants', { id: 108 }),
];

/**
 * The tenant in the request. Only the page for other tenants may name another than the caller's.
 */
function askedTenant(call: Call): Tenant {
  const { world, tenant, query } = call;
  // A request without a DomainID looks for 0, and is answered with 404 unless a tenant has that
  // id.
  const asked = world.tenants.find(({ domainID }) => domainID === Number(query.get('DomainID')));
  if (!asked) throw new Refusal(404);
  // Calls onPages for its check alone, with a reply that does nothing. The caller's own tenant
  // needs no such right.
  if (asked !== tenant) onPages('view', modulePages, () => undefined)(call);
  return asked;
}

function profileRow({ authorityID, authorityName, authorityType }: AuthorityRecord): AuthorityRow {
  return {
    ID: authorityID,
    AuthorityID: authorityID,
    AuthorityName: authorityName,
    AuthorityType: authorityType,
  };
}

/**
 * A user master's values that a profile may see, in a row for each; they arrive in a row for each
 * master.
 */
function accessRows(row: MasterAccessRow): MasterAccessRow[] {
  // A row with "4,9" becomes two rows, with userMasterDataID 4 and 9, and the joined text is
  // cleared in both. A row with no ids still gives one row, with id 0.
  return row.userMasterDataIDs.split(',').map((id) => ({
    ...row,
    userMasterDataID: Number(id),
    userMasterDataIDs: '',
  }));
}

function saveProfile({ tenant, body }: Call): string {
  const record = body as AuthorityRecord;
  // The id is made a number first, because the comparisons below are strict and 0 marks a new
  // profile.
  const sent = { ...record, authorityID: numberOf(record.authorityID) };
  const authorities = authoritiesOf(tenant);
  const name = sent.authorityName.trim().toLowerCase();
  // The profile's own id is left out, so that it can keep its name when it is changed.
  const isTaken = authorities.some(
    (other) => other.authorityID !== sent.authorityID && other.authorityName.toLowerCase() === name,
  );
  if (isTaken) return 'AUTHORITYEXISTS';
  const isNew = sent.authorityID === 0;
  // New ids count on from the highest in this tenant, so profiles of two tenants may have the same
  // one.
  const authorityID = isNew
    ? Math.max(...authorities.map((one) => one.authorityID)) + 1
    : sent.authorityID;
  const at = authorities.findIndex((one) => one.authorityID === authorityID);
  // Without this, an unknown id would leave at as -1, and splice would overwrite the last profile.
  if (!isNew && at < 0) throw new Refusal(404);
  const masterAccess = sent.masterAccess.flatMap(accessRows);
  // The tenant's domainID comes after the sent fields and so replaces the one in the record.
  const profile = { ...sent, authorityID, domainID: tenant.domainID, masterAccess };
  // At the end of the list there is nothing to remove, so a new profile is appended; a known one
  // is replaced in its place.
  authorities.splice(isNew ? authorities.length : at, 1, profile);
  return isNew ? 'AUTHORITYADDED' : 'AUTHORITYMODIFY';
}

/**
 * Gives a profile of any tenant rights on entries. Missing ones are added to its menu, with their
 * folders.
 */
function assignModules({ world, tenant, body }: Call): string {
  const { menuStructure, ...ids } = body as DomainModules;
  const authorityID = numberOf(ids.authorityID);
  const target = world.tenants.find(({ domainID }) => domainID === numberOf(ids.domainID));
  if (!target || !authoritiesOf(target).some((profile) => profile.authorityID === authorityID)) {
    return 'AUTHORITYNOTFOUND';
  }
  // Entries are looked up in the caller's menu but written to the target's.
  const sent = new Set(menuStructure.map(idOf));
  const menu = menuOf(target);
  // Each path runs from the top down. Two entries in the same folder both bring that folder along,
  // but it is added once, since the menu is searched again for each.
  for (const entry of [...sent].flatMap((id) => pathTo(menuOf(tenant), id))) {
    const isThere = menu.some((one) => one.MenuStructureID === entry.MenuStructureID);
    // A copy, since saveEntry changes entries in place and would otherwise change them for both
    // tenants.
    if (!isThere) menu.push({ ...entry });
  }
  // Roles on the sent entries replace the old ones, so that no entry has two in the profile. Roles
  // on other entries stay.
  changeRoles(target, (profile) =>
    profile.authorityID === authorityID
      ? [...profile.menuStructure.filter((role) => !sent.has(idOf(role))), ...menuStructure]
      : profile.menuStructure,
  );
  return 'MODULEASSIGNED';
}

/**
 * The ids in roles are turned into numbers, as the set and the menu compare them strictly.
 */
const idOf = ({ menuStructureID }: MenuRole) => Number(menuStructureID);

/**
 * The list of profiles is also open to pages that merely show their names, and gives only rows
 * with id, name and type. The full record needs a right on the profile pages themselves, and comes
 * as a list that is empty for an unknown id.
 */
export const authorities: Subject = {
  pages: [...pages, ...modulePages],
  visitors: {
    // The first tenant in the world counts as the parent of all, so the order of the tenants
    // matters here.
    [`GET ${Communication.GetAllDomain}`]: ({ origin, world }) =>
      world.tenants.map((tenant, i): DomainRow => ({
        Ref_Domain_ID: tenant.domainID,
        DomainName: hostOf(tenant, origin),
        IsGlobalParent: i === 0 ? 1 : 0,
      })),
  },
  administrators: {
    [`GET ${AuthorityManagement.AuthorityList}`]: onPages(
      'view',
      [...pages, ...modulePages, ...peoplePages],
      (call) => authoritiesOf(askedTenant(call)).map(profileRow),
    ),
    [`GET ${AuthorityManagement.AuthorityDetails}/`]: onPages(
      'view',
      pages,
      ({ tenant, segment }) =>
        authoritiesOf(tenant).filter(({ authorityID }) => authorityID === Number(segment)),
    ),
    [`GET ${AuthorityManagement.HierarchicalMenu}`]: onPages(
      'view',
      [...pages, ...modulePages],
      (call) => exact(menuTree(call)),
    ),
    [`POST ${AuthorityManagement.AuthorityList}`]: onPages('edit', pages, saveProfile),
    [`POST ${DomainModuleAssignment}`]: onPages('edit', modulePages, assignModules),
  },
};
