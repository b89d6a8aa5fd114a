/** Requests and replies of the needs analysis: which trainings people need for their roles. */

/** A value that may arrive as text or number. */
type Value = string | number;

export interface NeededTrainingRecord {
  /** 0 for a new one. */
  readonly trainingID: number;
  readonly topicID: number;
  readonly domainID: number;
  readonly name: string;
  readonly description: string | null;
  readonly categoryID: number | null;
  /** Codes, joined by ",". */
  readonly competencyIDs: string;
  readonly categoryName: string;
  readonly trainingStatus: string;
  readonly response: string;
  readonly competencyTypeCode: string | null;
  readonly isActive: boolean;
  /** Whether the needs analysis offers it. */
  readonly applicableForLNA: boolean;
}

export const newNeededTraining: NeededTrainingRecord = {
  trainingID: 0,
  topicID: 0,
  domainID: 0,
  name: '',
  description: '',
  categoryID: null,
  competencyIDs: '',
  categoryName: '',
  trainingStatus: '',
  response: '',
  competencyTypeCode: null,
  isActive: true,
  applicableForLNA: true,
};

export interface TrainingRow {
  readonly trainingID: Value;
  readonly trainingName: string;
  readonly description?: string;
  readonly categoryID?: Value;
  readonly competencyTypeCode?: string;
  readonly IsActive?: boolean;
  /** Some servers leave it out. */
  readonly applicableForLNA?: boolean;
  readonly competency?: readonly {
    readonly competencyCode: string;
    readonly competencyName?: string;
    /** The colour of its type, such as "#aa3300". */
    readonly competencyColor?: string;
  }[];
}

/** Deletes trainings. */
export interface TrainingRemoval {
  /** Joined by ",". */
  readonly trainingIDs: string;
  readonly domainID: number;
  readonly Action: 'DELETE';
  readonly response: '';
}

export interface RoleRow {
  readonly roleID: Value;
  readonly roleName: string;
}

export interface PositionRow {
  readonly positionCode: string;
  readonly positionName: string;
}

/** A user whose roles can be listed. */
export interface RoleHolder {
  readonly userCode: string;
  readonly userName: string;
  readonly emailID?: string;
  readonly designation?: string;
}

/** Assigns trainings to roles. Ids are joined by ",". */
export interface RoleTrainingRecord {
  readonly DomainID: number;
  readonly RolesIDs: string;
  readonly TrainingIDs: string;
}

export interface RoleTrainingRow {
  readonly roleID: Value;
  readonly roleName: string;
  readonly trainingID: Value;
  readonly trainingName: string;
}

/** A training that a user needs for his role or has requested. */
export interface LnaReportRow {
  readonly UserCode: string;
  readonly UserName?: string;
  readonly TrainingName: string;
  /** "self" in any case if the user has requested it himself. */
  readonly ReportType?: string;
  /** "0" or nothing while nobody has decided, then "Accepted" or "Rejected". */
  readonly RequestStatus?: string;
  /** The administrator's remark on it. */
  readonly AdminRemark?: string;
}

export type RequestedTrainingRow = Omit<LnaReportRow, 'ReportType'>;

export const isUndecided = ({ RequestStatus = '' }: Pick<LnaReportRow, 'RequestStatus'>): boolean =>
  ['', '0'].includes(RequestStatus);

/** Trainings that a user requests. Ids are joined by ",". */
export interface TrainingWishes {
  readonly DomainID: number;
  readonly TrainingIDs: string;
}

/** The server's reply when it has stored the request. */
export const wishesTaken = 'TRAININGREQUESTED';

/** A row of a spreadsheet that assigns trainings to positions. */
export interface PositionTrainingRecord {
  readonly DomainID: number;
  readonly PositionCode: Value | boolean;
  readonly TrainingName: Value | boolean;
  readonly ZonalCode: Value | boolean;
}

/** A row of a spreadsheet with decisions on requested trainings. */
export interface TrainingDecision {
  readonly DomainID: number;
  readonly UserCode: string;
  readonly TrainingName: string;
  readonly AdminStatus: string;
  readonly AdminRemark: string;
  readonly ManagerStatus: '';
  readonly ManagerRemark: '';
}

export interface PositionTrainings {
  readonly training: readonly PositionTrainingRecord[];
}

export interface TrainingDecisions {
  readonly training: readonly TrainingDecision[];
}

/** The result for a row of a spreadsheet. */
export interface LnaUploadResultRow {
  readonly Response?: string;
  /** The position's code; "-" if the row has no fault. */
  readonly PositionCode?: string;
  readonly TrainingName?: string;
}
