/** Classroom training: paths and records. */
export const classroomTrainingModuleKeys = {
  requestNewTraining: 'v1/TrainingManagement/RequestNewTraining',
  calenderDataMain: 'v1/TrainingManagement/Agenda',
  calenderData: 'v1/TrainingManagement/Calendar',
  acceptRejectCancelAll: 'v1/TrainingManagement/AcceptRejectCancel',
  sessionDetails: 'v1/TrainingManagement/Session',
  listViewData: 'v1/TrainingManagement/ListView',
  listUserParticipants: 'v1/TrainingManagement/Participants',
  listUserForSendNomination: 'v1/TrainingManagement/User',
  listUserForAttendanceGet: 'v1/TrainingManagement/Attendance',
  listUserForAttendancePost: 'v1/TrainingManagement/Attendance',
  agendaDetails: 'v1/TrainingManagement/AgendaDetails',
  trainingListDetails: 'Admin/MasterManagement/Training',
  categoryListDetails: 'Admin/MasterManagement/Category',
  managecategoryList: 'Admin/MasterManagement/ManageCategory',
  levelListDetails: 'Admin/MasterManagement/Level',
  trainerListDetails: 'Admin/TrainingManagement/TrainerDetails',
  venueListDetails: 'Admin/TrainingManagement/Venue',
  getVenueList: 'Admin/TrainingManagement/Venue',
  getModifyVenueList: 'Admin/TrainingManagement/VenueDetails',
  venueManage: 'Admin/TrainingManagement/ActiveDeactiveVenue',
  trainingManage: 'Admin/MasterManagement/ActiveDeactive',
  getTraningNameList: 'Admin/MasterManagement/Training',
  topicListDetails: 'Admin/MasterManagement/Topic',
  certificateListDetails: 'Admin/CertificateManagement/Certificate',
  feedbackListDetails: 'Admin/FeedbackManagement/Feedback',
  languageListDetails: 'Admin/MasterManagement/Language',
  assessmentListDetails: 'Admin/AssessManagement/Assessment',
  addTrainingBatch: 'Admin/TrainingManagement/Batch',
  getMasterData: 'v1/Organisation/GetUserMasterdata',
  initiateFeedback: 'v1/TrainingManagement/ActiveFeedBack',
  trainigList: 'Admin/TrainingManagement/Batch',
  template: 'Admin/MasterManagement/Template',
  getBatchDetails: 'Admin/TrainingManagement/',
  getTemplateList: 'Admin/MasterManagement/Template',
  setActiveDeActiveDeleteTemplate: 'Admin/MasterManagement/ActiveDeactiveTemplate',
  saveFile: 'v1/User/SaveFile',
  deleteActiveDeactive: 'Admin/TrainingManagement/ActiveDeactiveBatch',
  manageTopic: 'Admin/MasterManagement/ManageTopic',
  assignBatchToUser: 'Admin/AssignmentManagement/TrainingBatchToUser',
  checkUser: 'Admin/UserManagement/UserCheck',
  getExcelTemplate: 'Admin/TrainingManagement/DownloadAttendanceExcel',
  assessmentList: 'Admin/AssessManagement/AssessmentName',
  attendanceUpload: 'Admin/TrainingManagement/UploadUserTrainingAttendance',
  filtersTrainingList: 'Admin/TrainingManagement/BatchList',
  TrainerUsingExcel: 'Admin/TrainingManagement/TrainerUsingExcel',
} as const;

/** What the server has against a user. */
export interface UserCheckRow {
  /** The code and the row's number, with "|" between, as they were sent. */
  readonly User_Code?: string;
  readonly Response: string;
  /** The batch that he trains. */
  readonly BatchID?: number | string;
}

/** Somebody who gets batches. */
export interface BatchAssignmentRow {
  readonly DomainID: number;
  readonly UserCode: string;
  /** All chosen batches, joined by ",". */
  readonly TrainingBatchID: string;
  /** Whether he still has to answer the invitation himself. */
  readonly UserStatus: 'ACCEPT' | 'No Response';
  readonly ManagerStatus: 'ACCEPT';
  readonly Response: '';
}

/** What became of one user in one batch. */
export interface BatchAssignmentResult {
  readonly UserCode: string;
  readonly TrainingBatchID: number | string;
  readonly Response?: string;
}

/** At which sessions somebody was. */
export interface AttendanceRow {
  readonly DomainID: number;
  readonly TrainingBatchID: string;
  readonly UserCode: string;
  /** "P" or "A" for each session, joined by ",". */
  readonly UserAttendance: string;
}

/** What is done to batches. */
export type BatchAction = 'ACTIVE' | 'DEACTIVE' | 'DELETE';

export interface BatchActionRecord {
  /** Joined by ",". */
  readonly trainingBatchIDs: string;
  readonly domainID: number;
  readonly Action: BatchAction;
  readonly response: '';
}

/** What became of each batch; several may say the same. */
export interface BatchActionReply {
  readonly response?: string | null;
}

/** What a learner would like to learn in a classroom. */
export interface NewTrainingRequest {
  readonly RequestMessage: string;
  readonly DescriptionMessage: string;
  /** The path of the attached file as its upload gave it; "" without one. */
  readonly RequestFilePath: string;
  readonly DomainID: number | string;
  readonly Ref_User_ID: number | string;
}
