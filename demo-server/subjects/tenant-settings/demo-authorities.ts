/*
 * Builds a tenant's first rights profiles from a short table. Each profile's rights are spread
 * over all entries of the menu it is given, so that menu must be complete before the call. The
 * people its holders may see come from `userMasters`, which turns the names in the table into ids.
 */
import type { MenuEntry } from '#demo-server/subjects/tenant-settings/menu-pages';
import { userMasters } from '#demo-server/subjects/users/demo-masters';
import type { AuthorityRecord } from '#protocol/users/paths';

/**
 * What the table states for a profile; the rest of the record is the same for all of them.
 */
interface Profile {
  readonly type: AuthorityRecord['authorityType'];
  /** The rights that it gives on every menu entry. */
  readonly rights: readonly ('edit' | 'view' | 'delete')[];
  /** The values of user masters whose people its holders may see. */
  readonly masters?: readonly string[];
}

/** The first rights profiles, with ids from 1 on. */
export const demoProfiles = {
  'All rights': {
    type: 'Both',
    rights: ['edit', 'view', 'delete'],
    masters: ['North', 'South', 'Overseas'],
  },
  Auditors: { type: 'Admin', rights: ['view'] },
  Editors: { type: 'Admin', rights: ['edit'] },
  'Clean-up': { type: 'Admin', rights: ['view', 'delete'] },
  Learners: { type: 'User', rights: [], masters: ['South', 'Antwerp', 'Coal quay'] },
} as const satisfies Readonly<Record<string, Profile>>;

/**
 * Ids follow the order of the table: "All rights" is 1 and Learners 5, so a profile put in between
 * renumbers those after it. Rights are copied as they stand: Editors get `allowView: false`,
 * though `mayDo` in the menu rights lets edit imply view. A profile without rights gets an empty
 * `menuStructure` instead of rows that allow nothing.
 */
export function demoAuthorities(domainID: number, menu: readonly MenuEntry[]): AuthorityRecord[] {
  return Object.entries<Profile>(demoProfiles).map(
    ([authorityName, { type, rights, masters = [] }], i) => ({
      domainID,
      authorityID: i + 1,
      authorityName,
      authorityType: type,
      menuStructureIDs: '',
      moduleSelectAll: false,
      masterAccess: userMasters(masters).map((value) => ({
        authorityID: i + 1,
        userMasterID: value.Ref_UserMaster_ID,
        userMasterDataID: value.Ref_UserMasterData_ID,
        userMasterDataIDs: '',
        usersNotApplicable: false,
        selfDataAccess: true,
        allMasterData: false,
        visibleInReportFilters: true,
        visibleInReportData: false,
      })),
      menuStructure: rights.length
        ? menu.map(({ MenuStructureID: menuStructureID }) => ({
            menuStructureID,
            allowEdit: rights.includes('edit'),
            allowView: rights.includes('view'),
            allowDelete: rights.includes('delete'),
          }))
        : [],
    }),
  );
}
