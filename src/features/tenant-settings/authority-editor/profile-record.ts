/*
 * Defines what an empty profile looks like, translates its type to and from two boxes, and finds
 * the first reason to refuse it. The editor starts from the empty profile, reads the type into its
 * form, writes it back for a save and posts only a record without a fault.
 */
import type { AuthorityRecord } from '#protocol/users/paths';
import { namesMaster } from './master-access';

/**
 * The single row of zeros means "no master", as namesMaster tells by the 0 in userMasterID.
 */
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

/** The types of users that a profile is for. */
export interface ProfileTypes {
  readonly typeAdminSel: boolean;
  readonly typeUserSel: boolean;
}

/**
 * An unknown or empty type gives false twice, which faultOf then reports as a missing type.
 */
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

export interface ProfileFault {
  readonly at: 'name' | 'types' | 'rights' | 'masters';
  readonly text: string;
}

/** The first fault in a profile; undefined for none. */
export function faultOf(profile: AuthorityRecord): ProfileFault | undefined {
  // The checks run in a fixed order and the first hit wins. Rights matter only to administrators
  // and masters only to users, so 'Both' needs the two.
  const { typeAdminSel, typeUserSel } = readTypes(profile.authorityType);
  if (!profile.authorityName.trim()) return { at: 'name', text: 'Please Enter Authority Name.' };
  if (!typeAdminSel && !typeUserSel) {
    return { at: 'types', text: 'Please Select Type of Authority.' };
  }
  if (typeAdminSel && !profile.menuStructure.length) {
    return { at: 'rights', text: 'Please Select Module(s).' };
  }
  // The length of the list wouldn't do, because a new profile already holds its row of zeros.
  if (typeUserSel && !profile.masterAccess.some(namesMaster)) {
    return { at: 'masters', text: 'Please Select Field(s) & Master(s).' };
  }
  return undefined;
}
