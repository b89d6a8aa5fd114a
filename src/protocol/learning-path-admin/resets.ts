/** The kinds of resets: they delete the results, the assignment, or both. */
export type ResetType = 'REMOVESTATUS' | 'DEASSIGNMENT' | 'REMOVEASSIGNMENT';

export interface AssignmentResetRequest {
  readonly DomainID: number;
  /** The module, such as "ELEARN". */
  readonly ObjectCode: string;
  /** Joined by ",". */
  readonly AssignmentIDs: string;
  readonly ResetType: ResetType;
  readonly IsReportView: boolean;
  readonly IsMailSend: 'Yes' | 'No';
}
