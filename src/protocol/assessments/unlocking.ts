import type { ReportUser, ReportUserMaster } from '#protocol/reports/paths';

/** The filters for locked assessments. Lists are joined by "," unless it says otherwise. */
export const lockedFilters = [
  ...(['DomainID', 'SearchBy', 'SearchValue', 'MasterDataIDs'] as const),
  ...(['UserFieldCode', 'UserFieldValue', 'AudienceIDs'] as const),
  ...(['TopicIDs', 'AssessmentIDs', 'QuestionBank', 'QuestionCategoryIDs'] as const),
  ...(['QuestionComplexityIDs', 'ScoreDisplayType', 'MinimumPassingFrom'] as const),
  ...(['MinimumPassingTo', 'Competency', 'Proficiency', 'LearningInterventionGroupIDs'] as const),
  ...(['AssessmentLevel', 'Catalogue', 'CertificateAvailable', 'AssessmentMandatory'] as const),
  ...(['AssessmentSequence', 'AssessmentStatus', 'AccessDate', 'AssignedDate'] as const),
  ...(['StartDate', 'DueDate', 'ExpiryDate', 'OverdueCountFrom', 'OverdueCountTo'] as const),
  ...(['TimeSpentFrom', 'TimeSpentTo', 'DurationFrom', 'DurationTo', 'AttemptsFrom'] as const),
  ...(['AttemptsTo', 'ScoreFrom', 'ScoreTo', 'UserAssessmentStatus'] as const),
] as const;

/** A search for locked assessments. Ranges of days are written "2026/03/01~#2026/03/31". */
export type LockedAssessmentQuery = Readonly<
  Partial<Record<(typeof lockedFilters)[number], unknown>>
>;

/** An assessment that a user can't take any more, since he has no attempts left. */
export interface LockedAssessmentRecord {
  readonly Ref_User_ID: number | string;
  /** The ids by which it is unlocked. */
  readonly AssessmentAssignIDs: number | string;
  readonly AssessmentName?: string;
  readonly AssesmentAttempt?: number | string;
  readonly AssesmentScore?: number | string;
  readonly AssessmentActive?: boolean | number | string;
  readonly AssessmentLevel?: string | null;
  readonly AssessmentLock?: number | string;
  readonly AssessmentMandatory?: boolean | number | string;
  readonly AssessmentSequenceName?: string;
  readonly AssessmentStatus?: string;
  readonly DueDate?: string;
  readonly ExpiryComment?: string;
  readonly LastAccessedDate?: string;
  readonly OverdueCount?: number | string;
  readonly Ref_Assessment_ID?: number | string;
  readonly TopicName?: string;
}

export interface LockedAssessmentReply {
  readonly users?: readonly ReportUser[];
  readonly userMasters?: readonly ReportUserMaster[];
  readonly lockedAssessment?: readonly LockedAssessmentRecord[];
}

export interface UnlockRequest {
  readonly DomainID: number;
  /** Joined by ",". */
  readonly AssessmentAssignIDs: string;
}

/** The server's reply after a success. */
export const unlocked = 'Assessment(s) unlocked successfully';
