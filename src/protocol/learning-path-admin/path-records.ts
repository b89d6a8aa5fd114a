import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';
import type { AssessmentEntry, CourseEntry } from '#protocol/reports/filter-lists';

/** Learning paths as administrators save them. */

/** A status in which a step counts as done. */
export interface LearningPathCondition {
  /** The kind of step that it belongs to, such as "ELEARNING", in any case. */
  readonly ConditionsType: string;
  readonly Conditions: string;
}

export interface SessionEntry {
  readonly timing_ID: number | string;
  readonly TrainingBatchID?: number | string;
  readonly sessionName?: string;
  readonly sessionStartDate?: string;
  readonly sessionStartTime?: string;
}

export interface PathBatchEntry {
  readonly TrainingBatchID: number | string;
  readonly BatchName?: string;
  readonly BatchID?: number | string;
  /** Name and number together, as pages show and send them. */
  readonly FullName?: string;
  readonly batchTiming?: readonly SessionEntry[];
}

export interface PathEntry {
  readonly ID: number | string;
  readonly Name: string;
  /** Whether it contains paths that contain others, so that it can't be a step. */
  readonly DepthExceed?: boolean | number | string;
}

export interface PathTopicEntry {
  readonly topicID: number | string;
  readonly name: string;
}

export interface RatingEntry {
  readonly ID: number | string;
  readonly Name: string;
}

/** The lists from which steps are chosen. They are sent with each step. */
export interface StepLists {
  readonly stepTopics: readonly PathTopicEntry[];
  readonly stepCourse: readonly CourseEntry[];
  readonly stepAssess: readonly AssessmentEntry[];
  readonly stepTraining: readonly PathBatchEntry[];
  readonly stepLPath: readonly PathEntry[];
}

export interface BlendedStepDetail extends StepLists {
  /** From 1. */
  readonly stepNo: number;
  /** The kind of the step as a word, such as "ELEARNING". */
  readonly step: string;
  /** The kind of the step as a number. */
  readonly stepID?: number;
  readonly objectID: number;
  readonly topicID: number;
  /** The id of the session; 0 for all. */
  readonly trainigSessionID: number;
  /** Joined by ",". */
  readonly condition: string;
  readonly domainID: number;
  readonly stepModules: readonly { readonly S_ID: number; readonly Module: string }[];
  readonly stepClosureCondition: readonly (LearningPathCondition & {
    readonly isSelect: boolean;
  })[];
  readonly stepClosureCount: number;
  readonly selectAllCondition: boolean;
  readonly sessionData?: readonly SessionEntry[] | undefined;
  readonly isNewAssessment?: boolean;
  readonly isAddReference?: boolean;
  readonly isLinkDoc?: boolean;
  readonly referenceUrl?: string;
  readonly documentID?: number;
  readonly lpClosurePercentage?: string;
}

export interface ManagerFeedbackEntry {
  readonly ManagerFeedBackID: number | string;
  readonly ManagerFeedBackPeriod?: number | string;
}

interface EquivalentKind {
  readonly isSelected: boolean;
  readonly selected: readonly unknown[];
}

/** A learning path. Some fields have the server's own spelling. */
export interface BlendedLearningPathRecord {
  /** 0 for a new path. */
  readonly id: number;
  readonly levelID: number;
  readonly categoryID: number;
  readonly trainingID: number;
  readonly displayType?: string;
  readonly ratingID: number;
  readonly feedbackID: number;
  readonly name: string;
  readonly description: string;
  readonly imagePath: string;
  readonly imageName: string;
  readonly isValiImageSize: boolean;
  readonly isValiImageFile: boolean;
  readonly imageHeight: number;
  readonly imageWight: number;
  readonly invalidResolution: boolean;
  /** 05-31-2026 */
  readonly expiryDate: string;
  readonly manDays: number;
  readonly isCertificate: boolean;
  readonly isAddReference?: boolean;
  readonly referenceUrl?: string;
  readonly documentID?: number;
  readonly isFeedbackMandatory: boolean;
  readonly feedbackAppearInPopUp: boolean;
  readonly IsRatingAvailable: boolean;
  readonly IsRatingMandatory: boolean;
  readonly RatingAppearInPopUp: boolean;
  readonly visibleInCatelogue: boolean;
  readonly managerFeedBackIDs: string;
  readonly managerFeedBackPeriods: string;
  /** "YES" once users have the path. */
  readonly isAssign: string;
  readonly domainID: number;
  /** Joined by ",". */
  readonly keywords: string;
  readonly learningPathType?: string;
  readonly isDirectLaunch?: boolean;
  readonly stepDetails: readonly BlendedStepDetail[];
  readonly stepFilters?: StepLists;
  readonly managerFeedBack: readonly ManagerFeedbackEntry[];
  readonly equivalence?: readonly EquivalenceRow[];
  readonly equivalentTo?: Readonly<
    Record<'elearn' | 'assessment' | 'training' | 'learningpath' | 'documents', EquivalentKind>
  >;
  /** Ids of masters' values, joined by ",". */
  readonly RecommendedMasterDataIDs?: string;
}

/**
 * A stored record, in which flags and numbers may have any form. Unknown fields are sent back
 * unchanged.
 */
type Loose<Record> = {
  readonly [Field in keyof Record]?: Record[Field] extends number | undefined
    ? number | string
    : Record[Field] extends boolean | undefined
      ? boolean | number | string
      : Record[Field];
};
export type StoredStep = Loose<BlendedStepDetail>;
export type StoredLearningPath = Omit<Loose<BlendedLearningPathRecord>, 'stepDetails'> & {
  readonly stepDetails?: readonly StoredStep[];
};
