/** Assessments as their learners see them. Servers may leave out what only says more. */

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
  /** "Not Started", "Failed", "Passed", or some spelling of "equivalent completed". */
  readonly status?: string;
  /** "Launch", "Expired", or why the learner can't start it. */
  readonly availability?: string;
  readonly isMandatory?: boolean | number | string;
  readonly startDate?: string;
  readonly assessmentCompletionTime?: number | string;
  /** Without its scheme. */
  readonly downloadURL?: string;
  readonly thumbnailURL?: string;
  /** In small letters it decides where the questions come from; see `getAssessmentQuestionList`. */
  readonly type?: string;
  /** Ids joined by commas, with or without blanks. */
  readonly LearningPathIDs?: string;
  /** The day on the certificate. */
  readonly Date?: string;
  /** The score on the certificate. */
  readonly percentage?: number | string;
  /** "-" while the learner has said nothing. */
  readonly expiry_Comment?: string;

  readonly description?: string;
  readonly expiryDate?: string;
  /** Minutes; 0 or nothing without a limit. */
  readonly duration?: number | string;
  readonly noOfQuestions?: number | string;
  readonly passingScore?: number | string;
  /** Attempts that the learner may make, 0 or nothing for any number, and those that he has made. */
  readonly noOfAttempts?: number | string;
  readonly attemptsTaken?: number | string;
  /** Whether one may go back to earlier questions. */
  readonly allowBack?: boolean | number | string;
  /** Whether the time limit holds. */
  readonly showClock?: boolean | number | string;
  readonly IsEnrolled?: string;
  /** Whether who passes gets a certificate. Older services don't say it, and give one. */
  readonly IsCertificate?: boolean | number | string;
}

export interface AssessmentListData {
  readonly topics: readonly AssessmentTopicRecord[];
  readonly assessmentList: readonly AssessmentRecord[];
}

/** What a learner says of an assessment that has expired. */
export interface ExpiryCommentRecord {
  readonly domainId: number;
  readonly assessmentId: number;
  readonly expiryComment: string;
}
