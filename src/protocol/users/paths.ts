/*
 * Groups the request paths for users, masters, companies, imports and rights as constant lookups,
 * and types the records for rights profiles and account locks. The paths are relative and have no
 * leading slash, so whoever uses one has to supply the base. `as const` gives each value a
 * literal, read-only type, but this holds for the compiler alone and checks nothing at run time.
 * `AuthorityRecord` and `DomainModules` both carry `MenuRole` rows, so a change to that type
 * reaches both.
 */
import type { MenuRole } from '#protocol/tenant-settings/paths';

/** Users, masters and rights: paths and records. */
export const addmodifyuser = {
  addmodifyuser: 'Admin/UserManagement/User',
  getAuthorityList: 'Admin/AuthorityManagement/Authority',
  getUserDetails: 'Admin/UserManagement/UserDetails',
  getUserList: 'Admin/UserManagement/UserList',
  loginProcess: 'v1/UserAuthentication/SignIn',
  managePassword: 'v1/UserAuthentication/ManagePassword',
  requestPassword: 'v1/UserAuthentication/RequestPassword',
  UserDetail: 'Admin/UserManagement/UserRecord',
  userList: 'v1/User/UserListByMasterData',
  usersSearchList: 'Admin/UserManagement/UserSearch',
} as const;

/**
 * `CheckUserFieldValue` goes to `Admin/UserManagement` while the others go to
 * `Admin/MasterManagement`, so one prefix can't serve them all.
 */
export const addModifyUserFields = {
  CheckUserFieldValue: 'Admin/UserManagement/CheckUserFieldValue',
  getControlType: 'Admin/MasterManagement/ControlType',
  getUserFieldDetails: 'Admin/MasterManagement/UserFieldDetails',
  getUserFieldsConfig: 'Admin/MasterManagement/FieldConfiguration',
  manageUserFields: 'Admin/MasterManagement/ManageUserField',
  postUserFields: 'Admin/MasterManagement/UserField',
} as const;

/**
 * Several paths differ only by `Data`, such as `ManageUserMaster` and `ManageUserMasterData`.
 * Mixing them up still compiles wherever a plain string is accepted.
 */
export const UserMaster = {
  addModifyUserMaster: 'Admin/UserMaster/AddModifyUserMaster',
  addModifyUserMasterData: 'Admin/UserMaster/AddModifyUserMasterData',
  getParentUserMasterList: 'Admin/UserMaster/ParentUserMasterList',
  getUserMasterDataDetails: 'Admin/UserMaster/UserMasterDataDetails',
  getUserMasterDataList: 'Admin/UserMaster/UserMasterDataList',
  getUserMasterDetails: 'Admin/UserMaster/UserMasterDetails',
  getUserMasterList: 'Admin/UserMaster/UserMasterList',
  manageUserMaster: 'Admin/UserMaster/ManageUserMaster',
  manageUserMasterData: 'Admin/UserMaster/ManageUserMasterData',
} as const;

/**
 * `getUserType` reads from the general `v1/Organisation/MasterData`; the other three stay under
 * `Admin/UserManagement`.
 */
export const UserImport = {
  downloadUserImportExcel: 'Admin/UserManagement/DownloadUserImportExcel',
  getUserType: 'v1/Organisation/MasterData',
  LockUnlockUsers: 'Admin/UserManagement/LockUnlockUsers',
  uploadUserImportExcel: 'Admin/UserManagement/UploadUserImportExcel',
} as const;

/**
 * Mirrors `UserMaster` key for key, with `Company` in place of `User`, so an entry added to one
 * may need its twin in the other.
 */
export const CompanyMaster = {
  addModifyCompanyMaster: 'Admin/CompanyMaster/AddModifyCompanyMaster',
  addModifyCompanyMasterData: 'Admin/CompanyMaster/AddModifyCompanyMasterData',
  getCompanyMasterDataDetails: 'Admin/CompanyMaster/CompanyMasterDataDetails',
  getCompanyMasterDataList: 'Admin/CompanyMaster/CompanyMasterDataList',
  getCompanyMasterDetails: 'Admin/CompanyMaster/CompanyMasterDetails',
  getCompanyMasterList: 'Admin/CompanyMaster/CompanyMasterList',
  getParentCompanyMasterList: 'Admin/CompanyMaster/ParentCompanyMasterList',
  manageCompanyMaster: 'Admin/CompanyMaster/ManageCompanyMaster',
  manageCompanyMasterData: 'Admin/CompanyMaster/ManageCompanyMasterData',
} as const;

/**
 * Keys that say supplier lead to company paths. `masterCategories` is the one entry outside
 * `Admin/CompanyManagement`.
 */
export const addModifyCompanyFields = {
  addmodifySupplier: 'Admin/CompanyManagement/Company',
  getCompanyFieldDetails: 'Admin/CompanyManagement/CompanyFieldDetails',
  getFieldsConfig: 'Admin/CompanyManagement/FieldConfiguration',
  getMasterType: 'Admin/CompanyManagement/MasterType',
  getSupplierDetails: 'Admin/CompanyManagement/CompanyDetails',
  manageCompanyFields: 'Admin/CompanyManagement/ManageCompanyField',
  masterCategories: 'Admin/MasterManagement/MasterCategory',
  postCompanyFields: 'Admin/CompanyManagement/CompanyField',
  supplierSearchList: 'Admin/CompanyManagement/CompanySearch',
} as const;

/**
 * `AuthorityManagement` is nested, so looping over the values meets an object among the strings.
 * Its `AuthorityList` repeats the path of `addmodifyuser.getAuthorityList`, and the two have to
 * change together.
 */
export const rightsManagement = {
  AuthorityManagement: {
    AuthorityList: 'Admin/AuthorityManagement/Authority',
    AuthorityDetails: 'Admin/AuthorityManagement/AuthorityDetails',
    HierarchicalMenu: 'Admin/AuthorityManagement/HierarchicalMenu',
  },
  DomainModuleAssignment: 'Admin/AuthorityManagement/DomainModuleAssignment',
  ManageMenuStructure: 'Admin/MenuManagement/ManageMenuStructure',
  MenuStructure: 'Admin/MenuManagement/MenuStructure',
  MenuStructureOperation: 'Admin/MenuManagement/MenuStructureOperation',
} as const;

export const historicalDataImport = {
  uploadUserCourseHistoricalData: 'Admin/UserManagement/UploadUserCourseHistoricalData',
} as const;

/** A rights profile as a row of the list. Both ids are the same. */
export interface AuthorityRow {
  readonly ID: number;
  /**
   * Capitalised here but `authorityID` in `AuthorityRecord`. Names are case-sensitive, so a row
   * can't stand in for a record unless it is mapped.
   */
  readonly AuthorityID: number;
  readonly AuthorityName: string;
  readonly AuthorityType: string;
}

/** A rights profile: the rights that it gives, and the people whose data its holders may see. */
export interface AuthorityRecord {
  readonly domainID: number;
  /** 0 for a new one. */
  readonly authorityID: number;
  readonly authorityName: string;
  /**
   * The empty text is a legal value beside the three kinds, so code that branches on this needs a
   * case for it.
   */
  readonly authorityType: 'Admin' | 'User' | 'Both' | '';
  readonly menuStructureIDs: string;
  readonly moduleSelectAll: boolean;
  readonly masterAccess: readonly MasterAccessRow[];
  /** The menu entries on which it gives rights. */
  readonly menuStructure: readonly MenuRole[];
}

/**
 * Choosing the values 4, 7 and 9 of one master gives three rows in a stored profile, each with its
 * own `userMasterDataID`, but a single row with `userMasterDataIDs` "4,7,9" when saved. Code that
 * loads a profile and saves it again has to fold the rows by `userMasterID`.
 */
export interface MasterAccessRow {
  readonly authorityID: number;
  readonly userMasterID: number;
  /** The id of a chosen value in a stored profile, which has a row for each. */
  readonly userMasterDataID: number | null;
  /** The ids of all chosen values when a profile is saved, joined by ",". */
  readonly userMasterDataIDs: string;
  readonly usersNotApplicable: boolean;
  readonly selfDataAccess: boolean;
  readonly allMasterData: boolean;
  readonly visibleInReportFilters: boolean;
  readonly visibleInReportData: boolean;
}

/** Gives a rights profile rights on menu entries, also for another tenant. */
export interface DomainModules {
  readonly domainID: number;
  readonly authorityID: number;
  readonly menuStructure: readonly MenuRole[];
}

/** Locks or unlocks accounts. */
export interface LockRequest {
  readonly DomainID: number;
  /** Joined by ",". */
  readonly UserIDs: string;
  /**
   * One action and one reason hold for all the ids, so locking some users and unlocking others
   * takes two requests.
   */
  readonly Action: 'LOCK' | 'UNLOCK';
  readonly Reason: string;
}
