type Id = number | string;

/** Something that people were asked about. */
export interface FeedbackModuleObject {
  readonly ObjectID: Id;
  readonly ObjectName: string;
  readonly ManagerFeedBack?: readonly ManagerFeedbackPeriod[];
}

/** When managers are asked about their staff. */
export interface ManagerFeedbackPeriod {
  readonly Period: string;
  readonly ManagerFeedBackID: Id;
}

/** The answers of one user, in the order in which the server reads them. */
export interface FeedbackImportRecord {
  readonly DomainID: number;
  readonly ModuleID: Id;
  readonly ModuleCode: string;
  readonly FeedbackType: string;
  /** "0" for none. */
  readonly ManagerFeedBackID: Id;
  readonly UserCode: string;
  /** "C1_Q1|4~#C1_Q2|NA" */
  readonly FeedbackAndRating: string;
}

/** An answer that doesn't fit its question. */
export interface RejectedFeedback {
  readonly UserCode: string;
  /** "C1_Q1|9" */
  readonly FeedbackAndRating: string;
}
