/** Which trainings people need: trainings by competencies, and what roles ask for. */

/** A text or a number, as the server has it. */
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
  /** Whether the needs analysis knows it. */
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
  /** Not every server tells it. */
  readonly applicableForLNA?: boolean;
  readonly competency?: readonly {
    readonly competencyCode: string;
    readonly competencyName?: string;
    /** That of its type, such as "#aa3300". */
    readonly competencyColor?: string;
  }[];
}

/** What deletes trainings. */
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

/** Somebody whose roles can be listed. */
export interface RoleHolder {
  readonly userCode: string;
  readonly userName: string;
  readonly emailID?: string;
  readonly designation?: string;
}

/** Roles that get trainings; ids are joined by ",". */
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

/** A training that somebody was assigned, or has asked for. */
export interface LnaReportRow {
  readonly UserCode: string;
  readonly UserName?: string;
  readonly TrainingName: string;
  /** "self", in any case, for one that he has asked for. */
  readonly ReportType?: string;
  /** "0" or nothing while nobody has decided, then "Accepted" or "Rejected". */
  readonly RequestStatus?: string;
  /** What the administrator says to it. */
  readonly AdminRemark?: string;
}

export type RequestedTrainingRow = Omit<LnaReportRow, 'ReportType'>;

export const isUndecided = ({ RequestStatus = '' }: Pick<LnaReportRow, 'RequestStatus'>): boolean =>
  ['', '0'].includes(RequestStatus);

/** What somebody would like to be trained in; ids are joined by ",". */
export interface TrainingWishes {
  readonly DomainID: number;
  readonly TrainingIDs: string;
}

/** How the server says that it has taken them. */
export const wishesTaken = 'TRAININGREQUESTED';

/** A row of a sheet that gives trainings to positions, with what its cells hold. */
export interface PositionTrainingRecord {
  readonly DomainID: number;
  readonly PositionCode: Value | boolean;
  readonly TrainingName: Value | boolean;
  readonly ZonalCode: Value | boolean;
}

/** A row of a sheet that decides on what people have asked for. */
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

/** What became of a row of a sheet. */
export interface LnaUploadResultRow {
  readonly Response?: string;
  /** "-" when there is nothing to report. */
  readonly PositionCode?: string;
  readonly TrainingName?: string;
}
