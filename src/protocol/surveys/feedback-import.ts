type Id = number | string;

/** A course, training or the like on which feedback can be imported. */
export interface FeedbackModuleObject {
  readonly ObjectID: Id;
  readonly ObjectName: string;
  readonly ManagerFeedBack?: readonly ManagerFeedbackPeriod[];
}

/** A period after which managers are asked about their team. */
export interface ManagerFeedbackPeriod {
  readonly Period: string;
  readonly ManagerFeedBackID: Id;
}

/** The answers of one user. Its fields keep the server's order. */
export interface FeedbackImportRecord {
  readonly DomainID: number;
  readonly ModuleID: Id;
  readonly ModuleCode: string;
  readonly FeedbackType: string;
  /** "0" for none. */
  readonly ManagerFeedBackID: Id;
  readonly UserCode: string;
  /** The answers by question: "C1_Q1|4~#C1_Q2|NA" */
  readonly FeedbackAndRating: string;
}

/** An answer that doesn't fit its question. */
export interface RejectedFeedback {
  readonly UserCode: string;
  /** "C1_Q1|9" */
  readonly FeedbackAndRating: string;
}
