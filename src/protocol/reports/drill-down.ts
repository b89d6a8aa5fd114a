/** Asks for the results of a team at one level, such as its regions. */
export interface DrillDownRequest {
  readonly DomainID: string;
  readonly UserID: string;
  /** "" for all courses. */
  readonly CourseID: string;
  readonly Condition: string;
  /** The values of user masters that lead to the level, joined by ","; "" for the first level. */
  readonly SelectedMasterDataIDs: string;
}

export interface DrillDownRow {
  readonly Ref_UserMasterData_ID: number | string;
  readonly [figure: string]: unknown;
}

export interface DrillDownReply {
  /**
   * The user master whose values the rows stand for; "User" or "Users" on the last level, which
   * shows people.
   */
  readonly MasterName: string | null;
  readonly ReportData?: readonly DrillDownRow[] | null;
}
