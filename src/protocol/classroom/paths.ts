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

/** The reason why a user can't be invited. */
export interface UserCheckRow {
  /** The user's code and his row in the sheet, joined by "|", as they were sent. */
  readonly User_Code?: string;
  readonly Response: string;
  /** The batch in which he is the trainer. */
  readonly BatchID?: number | string;
}

/** Assigns batches to a user. */
export interface BatchAssignmentRow {
  readonly DomainID: number;
  readonly UserCode: string;
  /** All chosen batches, joined by ",". */
  readonly TrainingBatchID: string;
  /** Whether the user is accepted already, or still has to answer the invitation. */
  readonly UserStatus: 'ACCEPT' | 'No Response';
  readonly ManagerStatus: 'ACCEPT';
  readonly Response: '';
}

/** The result for one user and one batch. */
export interface BatchAssignmentResult {
  readonly UserCode: string;
  readonly TrainingBatchID: number | string;
  readonly Response?: string;
}

/** The attendance of a user. */
export interface AttendanceRow {
  readonly DomainID: number;
  readonly TrainingBatchID: string;
  readonly UserCode: string;
  /** "P" for present or "A" for absent, for each session, joined by ",". */
  readonly UserAttendance: string;
}

/** The actions on batches, in the server's words. */
export type BatchAction = 'ACTIVE' | 'DEACTIVE' | 'DELETE';

export interface BatchActionRecord {
  /** Joined by ",". */
  readonly trainingBatchIDs: string;
  readonly domainID: number;
  readonly Action: BatchAction;
  readonly response: '';
}

/** The result for a batch. Several may have the same text. */
export interface BatchActionReply {
  readonly response?: string | null;
}

/** A learner's request for a training that isn't offered. */
export interface NewTrainingRequest {
  readonly RequestMessage: string;
  readonly DescriptionMessage: string;
  /** The attached file's path, as its upload has returned it; "" for none. */
  readonly RequestFilePath: string;
  readonly DomainID: number | string;
  readonly Ref_User_ID: number | string;
}
