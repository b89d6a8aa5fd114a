import type { UserSearchParams } from '#protocol/audiences/user-search';

/** By what the reports on learning paths are narrowed. Stored, and sent, in this order. */
export interface LPReportCriteria {
  readonly FromDate: string;
  readonly ToDate: string;
  readonly Ref_Domain_ID: number;
  /** The ids of the paths, joined by ",". */
  readonly Ref_LP_ID: string;
  readonly SearchBy: UserSearchParams['SearchBy'] | 'NA';
  readonly SearchParam: string;
  readonly Flag: UserSearchParams['Flag'] | 'NA';
  readonly MasterData: string;
}

/** By what the report on user types is narrowed. */
export interface LPUserTypeWiseCriteria {
  /** Names of learning paths, joined by "#|#". */
  readonly tagSearch: string;
  /** Ids of user types, joined by ",". */
  readonly selectedUserType: string;
}

/** A row of these reports: a learning path, and whatever the server tells of it. */
export type PathReportRow = Readonly<Record<string, unknown>>;
