/** Assigns things to learn to users. Two members have the server's own spelling. */
export interface ObjectsToUser {
  readonly DomainID: string | number;
  /** Codes joined by ",". */
  readonly UserCode: string;
  readonly CourseIDs: string;
  readonly DocumentIDs: string;
  readonly AssessmentIDs: string;
  readonly LearningPathIDs: string;
  readonly LearningInterventionGroupIDs: string;
  readonly ExipryInDays: number | string;
  readonly ExipryDateTime: string;
  readonly DueDays: number | string;
  readonly DueDateTime: string;
  readonly IsMail: 'Yes' | 'No';
  readonly Response: '';
}
