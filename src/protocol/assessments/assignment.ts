/** Finding assessments to assign, and what becomes of that. */

export interface AssessmentSearchRow {
  readonly assessmentID: number | string;
  readonly name?: string;
  readonly topicName?: string;
  readonly startDateTime?: string;
  readonly endDateTime?: string;
}

/** Assessments by the filters of a report; ids and names are joined by ",". */
export interface AssessmentListQuery {
  readonly domainID: number;
  readonly topicIDs?: string;
  readonly assessmentIDs?: string;
  readonly assessmentName: '';
  readonly questionBank?: string;
  readonly questionCategoryIDs?: string;
  readonly questionComplexityIDs?: string;
  readonly scoreDisplayType: '';
  /** Ranges count from and to 0 where nobody has entered them, and null where they aren't offered. */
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

/** An assessment stands before or after a course, or by itself. */
export const assessmentSequences = ['ALL', 'PRE', 'POST'] as const;

/** One for each user. */
export interface AssessmentAssignmentRow {
  readonly DomainID: number | string;
  readonly UserCode: string;
  /** Joined by commas. */
  readonly ObjectsID: string;
  /** The server spells it so. */
  readonly ExipryInDays: '';
  readonly ObjectsType: 'ASSESSMENT';
  readonly IsMail: 'No';
  readonly Response: '';
}

export interface AssessmentAssignmentReply {
  /** "TRAININGASSIGNMENT", "STATUSUPDATED", "ALREADYASSIGN" or "DATAISNOTEXISTS". */
  readonly Response: string;
  readonly UserCode?: string;
  readonly assessmentIds?: number | string;
}
