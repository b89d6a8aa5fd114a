import { isOn } from '#protocol/is-on';

/** A rule that awards a badge. */
export interface BadgeRuleRow {
  readonly Rule_Code: string;
  readonly Rule_Name: string;
  readonly Is_Active?: unknown;
  /** Such as "Tue Dec 19 2023 00:00:00"; nothing for an open end. */
  readonly Start_Date?: string | null;
  readonly End_Date?: string | null;
}

export interface BadgeRuleBody {
  readonly Ref_Domain_ID: number;
  /** The rule's code; missing for a new one. */
  readonly Rule_Code?: string;
  readonly Rule_Name: string;
  readonly Is_Active: boolean;
  readonly Start_Date: string;
  readonly End_Date: string;
}

export interface BadgeConditionBody {
  readonly Ref_Domain_ID: number;
  readonly Rule_Code: string;
  readonly NumberofActivities: string;
  readonly MinimumCriteria: string;
  /** Joined by ","; so are the objects, of which there are none when all count. */
  readonly Activity_Codes: string;
  readonly AssignmentModule_Code: string;
  readonly ObjectIDs: string;
  /** 1 if all objects count, 0 if only the named ones do. */
  readonly AllCourses: 0 | 1;
}

/** A condition as a row of the list. */
export interface BadgeConditionRow {
  readonly RuleCondition_Code: string;
  readonly Module_Name?: string;
  readonly Activity_Names?: string;
  readonly NumberofActivities?: number | string;
  readonly MinimumCriteria?: number | string;
}

/** A condition with the stage of the badge that it leads to. */
export interface StagedConditionRow extends BadgeConditionRow {
  readonly BadgeStage?: string;
}

export interface BadgeConditionDetails {
  readonly Module_Type: string;
  readonly AssignmentModule_Code: string;
  readonly Activity_Codes?: string;
  readonly NumberofActivities?: number | string;
  readonly MinimumCriteria?: number | string;
  readonly AllCourses?: unknown;
  readonly ObjectIDs?: string;
}

export interface RuleBadgeRow {
  readonly BadgeName: string;
  readonly BadgeType?: string;
  readonly Badge_Code: string;
}

export interface BadgeStageRow {
  readonly BadgeStageDetails_Code: string;
  readonly BadgeStage: string;
}

export interface BadgeStageMap {
  readonly BadgeStageDetails_Code: string;
  readonly RuleCondition_Codes: string;
  readonly Rule_Code: string;
  readonly Is_Active: 1;
  readonly Is_Deleted: 0;
  readonly Ref_Domain_ID: number;
}

export interface TargetUsersBody {
  readonly Rule_Code: string;
  readonly Ref_UserMasterData_IDs: string;
  readonly Ref_Domain_ID: number;
  readonly Ref_User_ID: number;
  readonly User_Codes: string;
  readonly Is_Active: 1;
  readonly Is_Deleted: 0;
}

/** The people for whom a rule is: all with a value of a user master, or a single user. */
export interface TargetUserRow {
  readonly Ref_BadgeRuleTargetUser_ID: number | string;
  readonly UserMaster_Name?: string;
  readonly UserMasterData_Name?: string;
  readonly User_Code?: string;
  readonly full_name?: string;
}

/** Whether a badge has stages, which are earned one after another. */
export const hasStages = (badge: { readonly BadgeType?: string } | undefined) =>
  badge?.BadgeType === 'Progressive';

/** Whether a condition counts all objects of its module. */
export const countsAll = ({ AllCourses }: BadgeConditionDetails) => isOn(AllCourses);
