/** Requests and replies of pages that find assessments and assign them. */

export interface AssessmentSearchRow {
  readonly assessmentID: number | string;
  readonly name?: string;
  readonly topicName?: string;
  readonly startDateTime?: string;
  readonly endDateTime?: string;
}

/** A search for assessments by the filters of a report. Ids and names are joined by ",". */
export interface AssessmentListQuery {
  readonly domainID: number;
  readonly topicIDs?: string;
  readonly assessmentIDs?: string;
  readonly assessmentName: '';
  readonly questionBank?: string;
  readonly questionCategoryIDs?: string;
  readonly questionComplexityIDs?: string;
  readonly scoreDisplayType: '';
  /** An empty range goes from 0 to 0, one that the page doesn't offer is null. */
  readonly minimumPassingFrom?: number | null;
  readonly minimumPassingTo?: number | null;
  readonly competency?: string;
  readonly proficiency?: string;
  readonly learningInterventionGroupIDs?: string;
  readonly assessmentLevel?: string;
  readonly catalogue?: string;
  readonly certificateAvailable: '';
  readonly assessmentMandatory?: string;
  readonly assessmentSequence?: string;
  readonly assessmentStatus?: string;
  readonly startDate: '';
  readonly endDate: '';
  readonly durationFrom?: number | null;
  readonly durationTo?: number | null;
  readonly attemptsFrom?: number | null;
  readonly attemptsTo?: number | null;
}

/** Whether an assessment stands before or after a course, or alone. */
export const assessmentSequences = ['ALL', 'PRE', 'POST'] as const;

/** An assignment for one user. */
export interface AssessmentAssignmentRow {
  readonly DomainID: number | string;
  readonly UserCode: string;
  /** Joined by commas. */
  readonly ObjectsID: string;
  /** The server's own spelling. */
  readonly ExipryInDays: '';
  readonly ObjectsType: 'ASSESSMENT';
  readonly IsMail: 'No';
  readonly Response: '';
}

export interface AssessmentAssignmentReply {
  /** The result: "TRAININGASSIGNMENT", "STATUSUPDATED", "ALREADYASSIGN" or "DATAISNOTEXISTS". */
  readonly Response: string;
  readonly UserCode?: string;
  readonly assessmentIds?: number | string;
}
