import type { AuthorityRecord } from '#protocol/users/paths';
import { namesMaster } from './master-access';

export function newProfile(domainID: number): AuthorityRecord {
  return {
    domainID,
    authorityID: 0,
    authorityName: '',
    authorityType: '',
    menuStructureIDs: '',
    moduleSelectAll: false,
    masterAccess: [
      {
        authorityID: 0,
        userMasterID: 0,
        userMasterDataID: 0,
        userMasterDataIDs: '',
        usersNotApplicable: false,
        selfDataAccess: false,
        allMasterData: false,
        visibleInReportFilters: false,
        visibleInReportData: false,
      },
    ],
    menuStructure: [],
  };
}

/** Whom a profile is for. */
export interface ProfileTypes {
  readonly typeAdminSel: boolean;
  readonly typeUserSel: boolean;
}

export function readTypes(authorityType: string): ProfileTypes {
  const type = authorityType.trim().toLowerCase();
  return {
    typeAdminSel: ['admin', 'both'].includes(type),
    typeUserSel: ['user', 'both'].includes(type),
  };
}

export function writeTypes({
  typeAdminSel,
  typeUserSel,
}: ProfileTypes): AuthorityRecord['authorityType'] {
  if (typeAdminSel && typeUserSel) return 'Both';
  if (typeUserSel) return 'User';
  return typeAdminSel ? 'Admin' : '';
}

/** What keeps a profile from being saved; undefined for nothing. */
export function faultOf(profile: AuthorityRecord): string | undefined {
  const { typeAdminSel, typeUserSel } = readTypes(profile.authorityType);
  if (!profile.authorityName.trim()) return 'Please Enter Authority Name.';
  if (!typeAdminSel && !typeUserSel) return 'Please Select Type of Authority.';
  if (typeAdminSel && !profile.menuStructure.length) return 'Please Select Module(s).';
  if (typeUserSel && !profile.masterAccess.some(namesMaster)) {
    return 'Please Select Field(s) & Master(s).';
  }
  return undefined;
}
