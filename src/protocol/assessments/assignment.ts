/** Finding assessments to assign, and what becomes of that. */

export interface AssessmentSearchRow {
  readonly assessmentID: number | string;
  readonly name?: string;
  readonly topicName?: string;
  readonly startDateTime?: string;
  readonly endDateTime?: string;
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
