/** Audiences, rules and coupons: paths and records. */
export const audiencemanagementmodule = {
  addAudienceMaster: 'Admin/AudienceManagement/AddAudienceMaster',
  deleteAudienceMaster: 'Admin/AudienceManagement/DeleteAudienceMaster',
  filterMasterData: 'Admin/AudienceManagement/FilterMasterData',
  filterMasterDataAdd: 'Admin/AudienceManagement/AddFilterMasterData',
  filterMasterDataupdate: 'Admin/AudienceManagement/UpdateFilterMasterData',
  get_TargetAudience_FilterList: 'Admin/AudienceManagement/TargetAudienceFilterList',
  getAudienceFilterList: 'Admin/AudienceManagement/AudienceFilterList',
  getAudienceList: 'Admin/AudienceManagement/AudienceList',
  getAudienceMaster: 'Admin/AudienceManagement/AudienceMaster',
  getFilter: 'Admin/AudienceManagement/Filter',
  getObjectMapping: 'Admin/AudienceManagement/ObjectMapping',
  getTargetAudience: 'Admin/AudienceManagement/TargetAudience',
  getTargetAudienceList: 'Admin/AudienceManagement/TargetAudienceList',
  updateAudienceMaster: 'Admin/AudienceManagement/UpdateAudienceMaster',
} as const;

/**
 * The paths are relative and have no leading slash. Keys and path ends often differ:
 * AssignAudienceRuleList leads to AudienceList, and AssignAudienceRulesCondition to
 * RuleConditionList. Callers depend on the key and requests on the text, so renaming a key must
 * leave its path as it is.
 */
export const AssignAudienceRule = {
  AddAudienceRule: 'Admin/AudienceRule/AddAudienceRule',
  AddPoints: 'Admin/AudienceRule/AddPoints',
  AssignAudienceRuleList: 'Admin/AudienceRule/AudienceList',
  AssignAudienceRulesCondition: 'Admin/AudienceRule/RuleConditionList',
  AssignRuleTargetAudience: 'Admin/AudienceRule/AssignRuleTargetAudience',
  DeleteAssignment: 'Admin/AudienceRule/DeleteAssignment',
  GetTargetedAudienceData: 'Admin/AudienceRule/GetTargetedAudienceData',
  getUserTempTableData: 'Admin/AudienceRule/UserTempTableData',
  ProgressiveFilterList: 'Admin/AudienceRule/ProgressiveFilterList',
  RemoveAudienceRules: 'Admin/AudienceRule/RemoveAudienceRules',
  RuleList: 'Admin/AudienceRule/RuleList',
} as const;

/**
 * What the conditions call an event is an activity in the paths and rows: GetEventList leads to
 * ActivityList, and readConditionEvent fills eventCode from Activity_Code. DelRuleCondition is the
 * one path here that names a deletion; a single event is marked for it by the Flag "D" in the
 * record from deletedEvent.
 */
export const RuleConditionModule = {
  AddRuleCondition: 'Admin/RuleCondition/AddRuleCondition',
  AddRuleConditionEventMapping: 'Admin/RuleCondition/RuleConditionEventMapping',
  DelRuleCondition: 'Admin/RuleCondition/DeleteRuleCondition',
  GetEventList: 'Admin/RuleCondition/ActivityList',
  GetModNames: 'Admin/RuleCondition/ModuleNameList',
  GetModTypes: 'Admin/RuleCondition/ModuleTypeList',
  GetModuleListForRuleCondition: 'Admin/RuleCondition/ModuleObjectList',
  GetRuleConditionsDetails: 'Admin/RuleCondition/RuleConditionDetails',
} as const;

/**
 * Pictures for coupons have no path here, since couponUpload builds theirs from the classroom
 * module's saveFile. CouponCode and CouponCodeList differ only in their ending, and a mix-up still
 * compiles wherever a plain string is accepted.
 */
export const CouponManagement = {
  CouponCode: 'Admin/CouponManagement/CouponCode',
  CouponCodeList: 'Admin/CouponManagement/CouponCodeList',
  DeleteCouponCode: 'Admin/CouponManagement/DeleteCouponCode',
} as const;
