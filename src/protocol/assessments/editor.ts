import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';

/** Assessments as administrators edit them. */

/** How many questions of a category or a complexity are drawn. */
export interface SectionQuotaRow {
  readonly assessmentID: number | string;
  readonly categoryID?: number | string;
  readonly complexityID?: number | string;
  /** Joined by ",". */
  readonly questionBankName: string;
  readonly noOfQuestions: number | string;
}

/** The criteria by which a part of the questions is drawn. */
export interface SectionRow {
  /** The part's number, from 1. */
  readonly selection?: number | string;
  /** "AND" or "OR" between two criteria; "Select" if nothing was chosen. */
  readonly condition?: string | undefined;
  /** "CATEGORY" or "COMPLEX": the criterion that was ticked first. */
  readonly leftCondition?: string | undefined;
  readonly category?: readonly SectionQuotaRow[];
  readonly complexity?: readonly SectionQuotaRow[];
}

export interface ChosenQuestion {
  readonly questionsID: number | string;
  readonly questionBankName: string;
  readonly question: string;
  readonly categoryName: string;
  readonly complexityName: string;
}

export interface ProficiencySelection {
  readonly competencyCode: string;
  /** Its code. */
  readonly competencyType: string;
  readonly competencyName: string;
  readonly moduleCode: 'assessment';
  readonly proficiencyName: string;
  readonly proficiencyCode: string;
  readonly isSelected: boolean;
}

export interface AssessmentConfigRecord {
  readonly domainID: number;
  /** 0 for a new one. */
  readonly assessID: number | string;
  readonly topicID: number | string;
  readonly trainingID: number | string;
  readonly categoryID: number | string;
  readonly name: string;
  readonly description: string;
  readonly imagePath: string;
  readonly imageName?: string;
  readonly scoreDisplayType: number | string;
  readonly scoreCalculationType: number | string;
  /** Percent. The server's own spelling. */
  readonly passignScore: number | string;
  /** Minutes; 0 without a limit. */
  readonly duration: number | string;
  readonly manDays: number | string;
  /** 2026/05/01 09:30 AM */
  readonly startDateTime: string;
  readonly endDateTime: string;
  readonly noOfQuestions: number | string;
  /** 0 for any number of attempts. */
  readonly noOfAttempt: number | string;
  readonly isShowReport: boolean;
  /** The text of the report, encoded like a whole address. */
  readonly report: string;
  readonly passFeedback: string;
  readonly failFeedback: string;
  readonly isPreview: boolean;
  readonly isRepeatAllowed: boolean;
  readonly isQuestionRandomize: boolean;
  readonly isOptionsRandomize: boolean;
  readonly isMandatory: boolean;
  readonly isVisibleInCatalogue: boolean;
  readonly isCertificate: boolean;
  readonly isActive: boolean;
  readonly isVisible: boolean;
  /** Joined by ",". */
  readonly questionBankName: string;
  readonly userMasterDataIDs: string;
  readonly assessmentCompetency: readonly ProficiencySelection[];
  readonly questions: readonly ChosenQuestion[];
  readonly questionsConfig: readonly SectionRow[];
  /** "random" or "static", in any case. */
  readonly questionSelectionStrategy: string;
  readonly level: string;
  readonly equivalence: readonly EquivalenceRow[];
  readonly response: '';
}

/** An assessment from the server, which may write yes and no as 1 and 0. */
export type StoredAssessment = {
  readonly [Field in keyof AssessmentConfigRecord]?: AssessmentConfigRecord[Field] extends boolean
    ? boolean | number | string
    : AssessmentConfigRecord[Field];
} & { readonly assignedUserCount?: number | string };

export interface AssessmentSaved {
  readonly Response?: string;
  readonly AssessmentID?: number | string;
  /** Questions that the banks have too few of. */
  readonly QuestionList?: readonly (string | Readonly<Record<string, unknown>>)[] | string;
}
