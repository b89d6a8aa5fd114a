/** Yes as the service writes it here; anything else is no. */
type Flag = number | string;

/** Feedback that somebody still has to give. */
export interface PendingFeedbackItem {
  /** "ELEARN", "TRAINING", "ASSESS", "LEARNINGPATH" or "SURVEY". */
  readonly moduleType: string;
  /** "USER" for feedback on one's own learning; all else is about somebody of one's staff. */
  readonly FeedbackType?: string;
  /** 1 when it must be given. */
  readonly isMandatory?: Flag;
  readonly moduleName?: string;
  /** Of a training it is the batch. */
  readonly moduleID?: number | string;
  readonly feedbackID?: number | string;
  readonly managerFeedBackID?: number | string;
  /** The one of the staff whom it is about. */
  readonly reporteeUserCode?: string;
  readonly reporteeName?: string;
}

/** Stars that somebody still has to give. */
export interface PendingRatingItem {
  readonly moduleType: string;
  readonly moduleID?: number | string;
  readonly moduleName?: string;
  readonly isMandatory?: Flag;
  readonly avgRating?: number | string;
  /** In its first element, how often each number of stars was given, the highest first. */
  readonly AveRating?: readonly Readonly<Record<string, number | string>>[];
}

export interface FeedbackQuestion {
  readonly Ref_CQM_ID: number | string;
  /** "Objective" for a choice from the form's scale; all others are answered in words. */
  readonly QuestionType: string;
  /** Counts for words only: a choice is always asked for. */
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
  /** The scale of all its choices. */
  readonly FeedbackRating?: readonly FeedbackRatingOption[];
}

/** Somebody's answers to a form. */
export interface FeedbackAnswerRecord {
  readonly feedBackID: number;
  /** 0 when somebody answers for himself. */
  readonly managerFeedBackID: number;
  readonly domainID: number;
  readonly moduleID: number;
  readonly moduleType: string;
  readonly reporteeCode?: string;
  /** Each question with its answer: "11#3#|12#5#|". */
  readonly ratingValue: string;
  readonly answerText: string;
  readonly feedbackComment: '';
}

/** Somebody of the staff who wants to learn something of the catalogue. */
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
