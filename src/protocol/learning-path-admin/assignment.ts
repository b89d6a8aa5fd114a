/** One step's window. */
export interface LearningPathAssignmentStep {
  /** From 1. */
  readonly stepNo: number;
  /** As "2026/03/09 14:05:00", in the time of whoever assigns. */
  readonly stepStartDateTime: string;
  readonly stepEndDateTime: string;
  readonly userCode: '';
  readonly response: '';
  /** Empty for none. */
  readonly hours: number | '';
  readonly template: string;
}

/** Gives a path of assessments to users, each step in its own time. */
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

/** A value of a master by which a module's objects are given to people. */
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
