/** Reports and their files: paths and records. */
export const AdminReport = {
  masterManagement: 'Admin/AdminReport/MasterManagement',
  ReportFilter: 'Admin/AdminReport/ReportFilter',
  getUserFilter: 'Admin/AdminReport/UserFilterList',
  postUserFilter: 'Admin/AdminReport/SaveUserFilter',
  liUsersReport: 'Admin/AdminReport/LearningInterventionUsersReport',
  audienceRuleReport: 'Admin/AdminReport/AudienceRuleReport',
  ElearnReports: 'Admin/AdminReport/ElearnReports',
  AssessmentReports: 'Admin/AdminReport/AssessmentReports',
  LibraryReports: 'Admin/AdminReport/LibraryReports',
  LearningPathReports: 'Admin/AdminReport/LearningPathReports',
  LPReferenceReport: 'Admin/AdminReport/LPReferenceReport',
  TMSIndividualReport: 'Admin/AdminReport/TMSIndividualReport',
  TMSFeedbackReport: 'Admin/AdminReport/TMSFeedbackReport',
  TrainingNewRequest: 'Admin/AdminReport/TrainingNewRequest',
  IMSGeneralReport: 'Admin/AdminReport/IMSGeneralReport',
  LoginHistoryReports: 'Admin/AdminReport/LoginHistoryReports',
  couponCodeReport: 'Admin/AdminReport/CouponCodeReport',
  OJTIndivisualReport: 'Admin/AdminReport/OJTIndivisualReport',
  LearningInterventionsUserList: 'Admin/AdminReport/LearningInterventionsUserList',
  AddedArticleInPSReport: 'Admin/AdminReport/AddedArticleInPSReport',
  UserAccessReport: 'Admin/AdminReport/UserAccessReport',
  WishListReport: 'Admin/AdminReport/WishListReport',
} as const;

export const reportMyPerformance = {
  getPerformanceReport: 'v1/Report/MyPerformance',
  getDropdown: 'v1/Report/MyPerformance/List',
  getCourseCompletionGraph: 'v1/leaderboard/PerformanceReport',
  getLPUserData: 'v1/Report/LearningPath',
  getB2CuserLPData: 'v1/Report/B2CLearningPath',
} as const;

export const reportTeamPerformance = {
  getCourseOrgReport: 'v1/Report/TeamCourseOrgReport',
  getAssessmentOrgReport: 'v1/Report/TeamAssessmentOrgReport',
  getCourse: 'v1/Report/CourseTeamPerformance',
  getAssessment: 'v1/Report/TeamAssessmentReport',
  getDropdown: 'v1/Report/TeamPerformance/List',
  getMaster: 'v1/Organisation/Report_GetUserMasterdata',
  getDrilDownReportData: 'v1/Report/TeamDrillDownReport',
} as const;

export const pointIndividualReport = {
  userReport: 'Admin/AdminReport/PointIndividualReport',
} as const;

export const PointOrganisationReport = {
  pointMaster: 'Admin/MasterManagement/PointMaster',
  pointReport: 'Admin/AdminReport/PointOrganisationReport',
} as const;

export const Dashboard = {
  dashboardCourseOrgReport: 'v1/Dashboard/CourseOrgReport',
  dashboardStatistics: 'v1/Dashboard/Statistics',
} as const;

export const downloadFile = {
  Fileid: 'v1/Download/File',
} as const;

export const downloadReportFile = {
  ReportFilePathDownload: 'v1/Download/ReportFile',
} as const;

export const PasswordSent = {
  Fileid: 'v1/Download/SendFilePassword',
} as const;

/** A user master with those of its values by which the user may filter. */
export interface MasterFilterGroup {
  readonly KeyID: number | string;
  readonly KeyName: string;
  readonly Sequence?: number;
  readonly TypeOfView?: 'TreeView' | 'ListView' | 'RadioBox' | 'Checkbox';
  readonly FilterCol: readonly MasterValue[];
}

export interface MasterValue {
  /** The value's id. For companies it is a text. */
  readonly MasterDataID: number | string;
  readonly MasterDataName: string;
  /** Ids of the masters that the value depends on, joined by ",". */
  readonly ParentMasters: string | null;
  /** Ids of the values in those masters that it belongs to, joined in the same way; 0 for none. */
  readonly ParentID: string | number | null;
}

/** A filter of a report. */
export interface ReportFilterRow {
  /** The part of the form that offers it: "USER", "USERMASTER", "LI" or "TRANSACTION". */
  readonly FilterUseBy: string;
  readonly FilterType: string;
  /** The id of a user master. */
  readonly FilterID: number | string;
  /** The filter's name in requests; for user masters, the master's name. */
  readonly FilterKey: string;
  /** The text that people read. Some filters have none. */
  readonly FilterName: string | null;
  readonly FilterValue: string;
  readonly Placeholder: string | null;
  readonly Sequence: number;
}

/** The filters for users. */
export interface ReportSearchObject {
  /** The tenant's id as text. */
  readonly DomainID: string;
  /** The fields that are filled in, joined by ",", and their values, joined by "~#". */
  readonly SearchBy: string;
  readonly SearchValue: string;
  /** Ids of the chosen values in user masters, joined by ",". */
  readonly MasterDataIDs: string;
  readonly ReportName: string;
  readonly ReportType: string;
}

/** The request for a report: the filters for users, and a member for each further filter. */
export type ReportRequest = Readonly<Record<string, unknown>>;

/** The names of reports' operations. */
export type ReportApi = keyof typeof AdminReport;

/** The audiences of users, and the rules for these audiences. */
export interface AudienceRuleReply {
  readonly UserAudiences?: readonly Readonly<Record<string, unknown>>[];
  readonly UserAudienceRules?: readonly Readonly<Record<string, unknown>>[];
}

/** A filter that a user has saved. */
export interface UserFilter {
  readonly userFilterID: number;
  readonly domainID: number | string;
  readonly userFilterName: string;
  readonly reportName: string;
  readonly description: string;
  readonly isDefault: boolean;
  readonly active_Flag: boolean;
  /** The server's reply to a save. */
  readonly response: string;
  readonly userFilterFiled: readonly UserFilterField[];
}

export interface UserFilterField {
  readonly filedId: number;
  readonly filedName: string;
  readonly filedValue: unknown;
  readonly filedFlag: boolean;
  readonly isMasterData: boolean;
}

/**
 * A user in a report, with his values in the user masters, and in most reports with his records.
 */
export type ReportUser = Readonly<Record<string, unknown>> & {
  readonly Ref_User_ID?: number | string;
  readonly userMasters?: readonly ReportUserMaster[];
};

export interface ReportUserMaster {
  readonly Ref_User_ID?: number | string;
  readonly MasterName: string;
  readonly UserMaster?: string;
}
