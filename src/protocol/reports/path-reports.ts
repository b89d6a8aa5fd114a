import type { UserSearchParams } from '#protocol/audiences/user-search';

/** The filters of reports on learning paths, in the order in which they are stored and sent. */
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

/** The filters of the report on types of users. */
export interface LPUserTypeWiseCriteria {
  /** Names of learning paths, joined by "#|#". */
  readonly tagSearch: string;
  /** Ids of user types, joined by ",". */
  readonly selectedUserType: string;
}

/** A learning path in these reports. The server decides which columns it has. */
export type PathReportRow = Readonly<Record<string, unknown>>;
