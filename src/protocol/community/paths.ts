/** Badges, rules that award them, and ranks: paths and records. */
export const badgeAnimation = {
  getBadges: 'v1/Badge/NewBadges',
} as const;

/**
 * Paths for badge rules, their conditions, stages and target users. A key can differ from the last
 * part of its path, so go by the path: `RulesList` fetches the objects of a module, while
 * `RuleList` fetches the rules themselves, and `RuleConds` adds a condition rather than listing
 * them.
 */
export const Rules = {
  Activities: 'Admin/RuleCondition/ActivityList',
  AddBadges: 'Admin/BadgeRule/AddBadge',
  AddRules: 'Admin/BadgeRule/AddRule',
  AssignBadge: 'Admin/BadgeRule/AssignBadge',
  AssignedBadgeDetails: 'Admin/BadgeRule/AssignedBadgeDetails',
  BadgesList: 'Admin/BadgeRule/BadgeList',
  BadgeStageList: 'Admin/BadgeRule/BadgeStageList',
  BadgeType: 'Admin/BadgeRule/BadgeType',
  DelRules: 'Admin/BadgeRule/DeleteRule',
  EditRuleCond: 'Admin/BadgeRule/EditRuleCondition',
  EditRules: 'Admin/BadgeRule/EditRule',
  ManadatoryMasterList: 'Admin/BadgeRule/MandatoryMasterList',
  ManageTargetUsers: 'Admin/BadgeRule/ManageTargetUsers',
  ModNames: 'Admin/RuleCondition/ModuleNameList',
  ModTypes: 'Admin/RuleCondition/ModuleTypeList',
  RmvAssignedBadge: 'Admin/BadgeRule/RemoveAssignedBadge',
  RmvBSfromRuleCond: 'Admin/BadgeRule/RemoveBadgeStage',
  RmvRuleCond: 'Admin/BadgeRule/RemoveRuleCondition',
  RmvTargetUsers: 'Admin/BadgeRule/RemoveTargetUser',
  RuleCondBSMap: 'Admin/BadgeRule/MapBadgeStage',
  RuleCondDtls: 'Admin/BadgeRule/RuleConditionDetails',
  RuleCondList: 'Admin/BadgeRule/RuleConditionList',
  RuleCondListForProg: 'Admin/BadgeRule/RuleConditionListWithStages',
  RuleConds: 'Admin/BadgeRule/AddRuleCondition',
  RuleList: 'Admin/BadgeRule/RuleList',
  RulesList: 'Admin/RuleCondition/ModuleObjectList',
  SpecificUserList: 'Admin/BadgeRule/SpecificUserList',
  TargetUserList: 'Admin/BadgeRule/TargetUserList',
} as const;

/**
 * Both parts of a ranking's setup are here: `UserMaster` for the masters and the other two for the
 * configuration. No path begins with "/", unlike those in `masterPages`.
 */
export const Servers = {
  addRank: 'Admin/RankManagement/AddRankConfiguration',
  RankConfiguration: 'Admin/RankManagement/RankConfiguration',
  UserMaster: 'Admin/RankManagement/UserMaster',
} as const;

/**
 * Stands under "v1/" like the path for new badges, not under "Admin/" like the rules and rank
 * settings.
 */
export const RankersModuleKeys = {
  GetMasterRankers: 'v1/leaderboard/MasterRanker',
} as const;
