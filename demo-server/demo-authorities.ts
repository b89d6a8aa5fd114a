import { demoMenu } from '#demo-server/demo-admin-menu';
import type { AuthorityRecord } from '#protocol/users';

interface Profile {
  readonly type: AuthorityRecord['authorityType'];
  /** The rights on every entry of the menu. */
  readonly rights: readonly ('edit' | 'view' | 'delete')[];
}

/** The tenant's rights profiles by name; their ids count from 1. */
export const demoProfiles = {
  'All rights': { type: 'Both', rights: ['edit', 'view', 'delete'] },
  Auditors: { type: 'Admin', rights: ['view'] },
  Editors: { type: 'Admin', rights: ['edit'] },
  'Clean-up': { type: 'Admin', rights: ['view', 'delete'] },
  Learners: { type: 'User', rights: [] },
} as const satisfies Readonly<Record<string, Profile>>;

export function demoAuthorities(domainID: number): AuthorityRecord[] {
  return Object.entries<Profile>(demoProfiles).map(([authorityName, { type, rights }], i) => ({
    domainID,
    authorityID: i + 1,
    authorityName,
    authorityType: type,
    menuStructureIDs: '',
    moduleSelectAll: false,
    masterAccess: [],
    menuStructure: rights.length
      ? demoMenu().map(({ MenuStructureID: menuStructureID }) => ({
          menuStructureID,
          allowEdit: rights.includes('edit'),
          allowView: rights.includes('view'),
          allowDelete: rights.includes('delete'),
        }))
      : [],
  }));
}
