/** Asks for one level of a team's results. */
export interface DrillDownRequest {
  readonly DomainID: string;
  readonly UserID: string;
  /** "" for all courses. */
  readonly CourseID: string;
  readonly Condition: string;
  /** The values of masters that lead to the level, joined by ","; "" for the first one. */
  readonly SelectedMasterDataIDs: string;
}

export interface DrillDownRow {
  readonly Ref_UserMasterData_ID: number | string;
  readonly [figure: string]: unknown;
}

export interface DrillDownReply {
  /** The master whose values the level shows; "User" or "Users" for the last one. */
  readonly MasterName: string | null;
  readonly ReportData?: readonly DrillDownRow[] | null;
}
