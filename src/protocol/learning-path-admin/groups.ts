/** Saves a group of things to learn. */
export interface InterventionGroupRecord {
  readonly domainID: number;
  /** Missing for a new one. */
  readonly learningInterventionGroupID?: number;
  readonly name: string;
  readonly description: string;
  readonly active_Flag: boolean;
}

export interface InterventionGroup {
  readonly learningInterventionGroupID: number | string;
  readonly name?: string;
  readonly description?: string;
  readonly active_Flag?: boolean | number | string;
}

/** Adds something to a group, or removes it. */
export interface GroupInterventionRow {
  readonly DomainID: number;
  readonly LearningInterventionGroupID: number;
  readonly Ref_Object_ID: number;
  readonly ObjectCode: string;
  readonly Action: 'ASSIGN' | 'DEASSIGN';
  readonly response: '';
}

/** Something in a group. */
export interface GroupMembershipRow {
  readonly LearningInterventionGroupID: number | string;
  readonly GroupName: string;
  readonly ObjectID: number | string;
  readonly ObjectCode: string;
  readonly ObjectName: string;
}

export type GroupAction = 'ACTIVE' | 'DEACTIVE' | 'DELETE';

export interface GroupActionRequest {
  readonly domainID: number;
  /** Joined by ",". */
  readonly learningInterventionGroupIDs: string;
  readonly Action: GroupAction;
  readonly response: '';
}

/** The results for a group's content. The server sends their English texts, not these keys. */
export const membershipReplies = {
  LEARNINGINTERVENTIONASSIGN: 'The learning was assigned.',
  LEARNINGINTERVENTIODENASSIGN: 'The learning was taken out of the group.',
  MAPPINGNOTEXISTS: 'The group doesn’t hold this.',
} as const;
