/** Yes or no. 1 means yes, everything else no. */
type Flag = number | string;

/** Feedback that a user still has to give. */
export interface PendingFeedbackItem {
  /** "ELEARN", "TRAINING", "ASSESS", "LEARNINGPATH" or "SURVEY". */
  readonly moduleType: string;
  /**
   * "USER" for feedback on the user's own learning. Everything else is about a member of his team.
   */
  readonly FeedbackType?: string;
  /** 1 when it must be given. */
  readonly isMandatory?: Flag;
  readonly moduleName?: string;
  /** The id of the course or the like. For a training it is that of the batch. */
  readonly moduleID?: number | string;
  readonly feedbackID?: number | string;
  readonly managerFeedBackID?: number | string;
  /** The code of the team member whom it is about. */
  readonly reporteeUserCode?: string;
  readonly reporteeName?: string;
}

/** A rating that a user still has to give. */
export interface PendingRatingItem {
  readonly moduleType: string;
  readonly moduleID?: number | string;
  readonly moduleName?: string;
  readonly isMandatory?: Flag;
  readonly avgRating?: number | string;
  /**
   * How often each number of stars was given, the highest number first. Only the first element
   * counts.
   */
  readonly AveRating?: readonly Readonly<Record<string, number | string>>[];
}

export interface FeedbackQuestion {
  readonly Ref_CQM_ID: number | string;
  /** "Objective" if one chooses from the form's scale. All others are answered in words. */
  readonly QuestionType: string;
  /** Whether a text must be given. A choice must be in any case. */
  readonly IsMandatory?: boolean | Flag;
  readonly Feedback_CategoryName?: string;
  readonly Feedback_Question?: string;
}

export interface FeedbackRatingOption {
  readonly Ref_FRT_ID: number | string;
  readonly FRating_DisplayValue: string;
}

export interface FeedbackFormRecord {
  readonly FeedbackForm?: readonly FeedbackQuestion[];
  /** The scale for all choices in the form. */
  readonly FeedbackRating?: readonly FeedbackRatingOption[];
}

/** A user's answers to a form. */
export interface FeedbackAnswerRecord {
  readonly feedBackID: number;
  /** The period's id if he answers as a manager; 0 on his own learning. */
  readonly managerFeedBackID: number;
  readonly domainID: number;
  readonly moduleID: number;
  readonly moduleType: string;
  readonly reporteeCode?: string;
  /** The chosen step for each question: "11#3#|12#5#|". */
  readonly ratingValue: string;
  readonly answerText: string;
  readonly feedbackComment: '';
}

/** A request of somebody in the manager's team for something in the catalogue. */
export interface CatalogueEnrolmentRequest {
  readonly userID: number | string;
  readonly module_ID: number | string;
  readonly moduleType: string;
  readonly userName?: string;
  readonly moduleName?: string;
}

export interface CatalogueApprovalRecord {
  readonly domainID: number;
  readonly userID: number | string;
  readonly module_ID: number | string;
  readonly moduleType: string;
  readonly approve: 0 | 1;
  readonly managerRemark: string;
}
