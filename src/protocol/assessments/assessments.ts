/** Assessments as learners get them. Some servers leave out fields that aren't essential. */

export interface AssessmentTopicRecord {
  readonly Topic_ID: number | string;
  readonly Topic_Name: string;
  /** "0" above everything. */
  readonly ParentID: number | string;
  readonly IsParent?: number | string;
  /** Whether assessments lie directly in the topic. */
  readonly IsContentAvailable?: number | string;
  readonly Topic_Description?: string;
  readonly courseCreateDate?: string;
}

export interface AssessmentRecord {
  readonly id: number | string;
  readonly name: string;
  readonly Topic_ID: number | string;
  /**
   * The learner's result: "Not Started", "Failed", "Passed", or some spelling of "equivalent
   * completed".
   */
  readonly status?: string;
  /** "Launch", "Expired", or why the learner can't start it. */
  readonly availability?: string;
  readonly isMandatory?: boolean | number | string;
  readonly startDate?: string;
  readonly assessmentCompletionTime?: number | string;
  /** The address of its picture without "https:". */
  readonly downloadURL?: string;
  readonly thumbnailURL?: string;
  /** The type, which decides where the questions come from; see `getAssessmentQuestionList`. */
  readonly type?: string;
  /** Ids joined by commas, with or without blanks. */
  readonly LearningPathIDs?: string;
  /** The day on the certificate. */
  readonly Date?: string;
  /** The score on the certificate. */
  readonly percentage?: number | string;
  /** The learner's comment on its expiry; "-" for none. */
  readonly expiry_Comment?: string;

  readonly description?: string;
  readonly expiryDate?: string;
  /** Minutes; 0 or nothing without a limit. */
  readonly duration?: number | string;
  readonly noOfQuestions?: number | string;
  readonly passingScore?: number | string;
  /**
   * How many attempts a learner has, 0 or nothing for any number. Next comes how many he has made.
   */
  readonly noOfAttempts?: number | string;
  readonly attemptsTaken?: number | string;
  /** Whether learners may go back to earlier questions. */
  readonly allowBack?: boolean | number | string;
  /** Whether the time limit counts. */
  readonly showClock?: boolean | number | string;
  readonly IsEnrolled?: string;
  /** Whether a learner who passes gets a certificate. Older servers don't send it, and give one. */
  readonly IsCertificate?: boolean | number | string;
}

export interface AssessmentListData {
  readonly topics: readonly AssessmentTopicRecord[];
  readonly assessmentList: readonly AssessmentRecord[];
}

/** A learner's comment on an expired assessment. */
export interface ExpiryCommentRecord {
  readonly domainId: number;
  readonly assessmentId: number;
  readonly expiryComment: string;
}
