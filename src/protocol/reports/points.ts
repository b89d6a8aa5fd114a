/** Fields that all reports on points send. */
interface PointRequest {
  readonly ReportType: 'NORMAL';
  readonly SearchBy: string;
  readonly SearchValue: string;
  readonly UserFieldCode: '';
  readonly UserFieldValue: '';
  readonly MasterDataIDs: string;
  readonly AudienceIDs: '';
}

export interface PointIndividualReportRequest extends PointRequest {
  /** The tenant's id as text. */
  readonly DomainID: string;
  /** The fewest points, or "". */
  readonly Start_Rage: string;
  readonly End_Range: string;
}

export interface PointOrganisationReportRequest extends PointRequest {
  readonly DomainID: number;
  /** The only filter that isn't for users. */
  readonly filedName: string;
  readonly filedValue: unknown;
}

/** A learner with his points and his values in the user masters. */
export interface PointUser {
  readonly IndivisualPointReport?: readonly PointRow[] | null;
  readonly userMasters?:
    readonly { readonly MasterName: string; readonly UserMaster?: string | null }[] | null;
}

export interface PointRow {
  readonly SrNo: number | string;
  readonly Total_Point: number | string;
  readonly User_code: string;
  readonly User_name: string;
}

/** An activity that earns points. */
export interface PointMaster {
  readonly Point_Title?: string | null;
  readonly Point_UserMasterID: number | string;
}

export interface PointOrganisationPart {
  readonly pointorganisationreport?: readonly Readonly<Record<string, unknown>>[] | null;
}
