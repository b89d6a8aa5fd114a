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
 * Paths for the definitions of single fields, whose members `userWire.fields` names.
 * `CheckUserFieldValue` alone lies under `UserManagement`; the others are under
 * `MasterManagement`.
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
 * Keys with `MasterData` concern the values of a master, the others the master itself. Mixing them
 * up sends the wrong ids, since `userWire` has `ref_UserMaster_ID` for a master but
 * `ref_UserMasterData_ID` for a value.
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
 * `getUserType` is the exception here: it goes to the general master data under `v1`, while the
 * rest are administration paths.
 */
export const UserImport = {
  downloadUserImportExcel: 'Admin/UserManagement/DownloadUserImportExcel',
  getUserType: 'v1/Organisation/MasterData',
  LockUnlockUsers: 'Admin/UserManagement/LockUnlockUsers',
  uploadUserImportExcel: 'Admin/UserManagement/UploadUserImportExcel',
} as const;

/**
 * Matches `UserMaster` entry by entry, but the records aren't interchangeable: a master's id is
 * `companyMasterCode` here and `ref_UserMaster_ID` there. `companyWire` has the names for this
 * side.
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
 * Keys that say "supplier" lead to paths that say "Company", so `supplierSearchList` is
 * `CompanySearch`. `masterCategories` is the only path outside `CompanyManagement`.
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
 * `AuthorityManagement` is a group of paths and not a path itself, so code that goes through the
 * values must expect an object among the strings. Its `AuthorityList` has the same path as
 * `addmodifyuser.getAuthorityList`; a change to one must be made to the other.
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

/**
 * Separate from `UserImport`, although the path has the same `Admin/UserManagement` prefix: this
 * upload is for users' past courses.
 */
export const historicalDataImport = {
  uploadUserCourseHistoricalData: 'Admin/UserManagement/UploadUserCourseHistoricalData',
} as const;
