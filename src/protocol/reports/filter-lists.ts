/** A topic for the filters of reports. */
export interface TopicEntry {
  /**
   * `CourseEntry` and `AssessmentEntry` may carry the same member, which links them to a topic.
   */
  readonly topicID: number;
  /** 0 at the top. */
  readonly parentID: number;
  readonly name: string;
}

export interface CourseEntry {
  readonly ref_CourseID: number;
  readonly courseName: string;
  /**
   * May be missing, so a choice by topic must also cope with courses that have none.
   */
  readonly topicID?: number;
}

export interface FeedbackEntry {
  readonly feedbackID: number;
  readonly name: string;
  /** The kind of feedback, such as "User Feedback On Course". */
  readonly typeName?: string;
}

export interface CategoryEntry {
  readonly categoryID: number;
  readonly name: string;
  /**
   * Unlike a topic's `parentID`, this may be missing, so code that builds a tree can't rely on a
   * number here.
   */
  readonly parent_ID?: number;
}

export interface GroupEntry {
  readonly learningInterventionGroupID: number;
  readonly name: string;
}

export interface AssessmentEntry {
  readonly assessmentID: number;
  readonly name: string;
  readonly topicID?: number;
}

export interface QuestionBankEntry {
  /**
   * The entry has no id: this text is all that tells one from another.
   */
  readonly QuestionBank: string;
}

export interface ComplexityEntry {
  readonly complexityID: number;
  readonly name: string;
}

export interface TrainingEntry {
  readonly trainingID: number;
  readonly name: string;
}

export interface VenueEntry {
  readonly venueDetailID: number;
  readonly name: string;
}

export interface LanguageEntry {
  readonly languageID: number;
  readonly name: string;
}

export interface DocumentEntry {
  readonly Ref_Document_ID: number;
  readonly Document_Name: string;
  /**
   * Comes as a boolean or a number or not at all, so a strict comparison with `true` misses a 1.
   */
  readonly Active_Flag?: boolean | number;
}

export interface DocumentTypeEntry {
  readonly Ref_DocType_ID: number;
  readonly Doc_Type: string;
}

export interface OjtFormEntry {
  readonly FormCode: string;
  readonly FormName: string;
}

/**
 * Two flat lists that belong together: a competency names its type by `competencyTypeCode`, and
 * the type's name has to be looked up in `competencyType`.
 */
export interface Competencies {
  readonly competencyType: readonly {
    readonly competencyTypeCode: string;
    readonly competencyTypeName: string;
  }[];
  readonly competency: readonly CompetencyEntry[];
}

export interface CompetencyEntry {
  readonly competencyCode: string;
  readonly competencyName: string;
  readonly competencyTypeCode: string;
  /**
   * The levels are nested in their competency, unlike the types, and the list may be missing.
   */
  readonly proficiency?: readonly {
    readonly proficiencyCode: string;
    readonly proficiencyName: string;
  }[];
}
