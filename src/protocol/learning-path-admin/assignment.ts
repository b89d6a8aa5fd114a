/** The period in which a step can be taken. */
export interface LearningPathAssignmentStep {
  /** From 1. */
  readonly stepNo: number;
  /** Such as "2026/03/09 14:05:00", in the time of the administrator. */
  readonly stepStartDateTime: string;
  readonly stepEndDateTime: string;
  readonly userCode: '';
  readonly response: '';
  /** How many hours before the step its mail is sent; "" for none. */
  readonly hours: number | '';
  readonly template: string;
}

/** Assigns a path of assessments to users, with a period for each step. */
export interface LearningPathAssignment {
  readonly learningPathID: number | string;
  readonly DomainID: number;
  readonly isDeepLink: boolean;
  /** Joined by ",". */
  readonly userIDs: string;
  readonly steps: readonly LearningPathAssignmentStep[];
}

export interface LearningPathAssignmentReply {
  readonly response: string;
  readonly userCode: string;
}

/** A value of a user master to whose people a module's objects are assigned. */
export interface ModuleMasterRow {
  readonly MasterName: string;
  readonly TypeOfView?: string;
  readonly MasterID: number | string;
  readonly MasterDataName: string;
  readonly MasterDataID: number | string;
  /** The value above it in the same master; "0" at the top. */
  readonly ParentID: string;
  readonly Sequence?: number;
}
