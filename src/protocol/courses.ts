/** Courses and documents, as learners use them: paths and records. */
export const elearn = {
  getCourseList: 'v1/courses/Assigned',
  postStatus: 'v1/courses/Status',
  getLatestElearnData: 'v1/courses/GetLatest',
  postSyncedcall: 'v1/courses/Synced',
  viewCertificate: 'v1/Certificate/View',
  removeCertificate: 'v1/Certificate/Remove',
  setSCORMParam: 'v1/Scorm/Parameter',
  getCommunicationID: 'v1/Scorm/InitializeUser',
  UserKeyValues: 'v1/Scorm/UserKeyValues',
  courseDetailsLIVE: 'v1/courses/',
  courseDetailsUAT: 'v1/courses/Details',
} as const;

export const launchSCORM = {
  lmsinitialize: 'v1/Scorm/initialize?Ref_Domain_ID=',
  lmsgetvalue: 'v1/Scorm/getvalue',
  lmssetvalue: 'v1/Scorm/setvalue',
} as const;

export const SynchronizationModule = {
  getScormData: 'v1/Synchronization/GetScormData',
  SynchronizationScormData: 'v1/Synchronization/PostScormData',
} as const;

export const UserLibrary = {
  points: 'v1/Document/Points',
} as const;

export const rating = {
  post: 'v1/FeedBack/ModuleRating',
} as const;

/** A topic of courses; topics lie in one another. */
export interface TopicRecord {
  readonly Topic_ID: number;
  readonly Topic_Name: string;
  readonly Topic_Description?: string;
  /** 0 for the top level; servers also send "0". */
  readonly ParentID: number | string;
  /** 1 when it has topics below it. */
  readonly IsParent: number;
  /** 1 when courses hang on it. */
  readonly IsContentAvailable: number;
}

/** A course as lists and details show it. */
export interface CourseRecord {
  readonly id: number;
  readonly name: string;
  readonly topicId: number;
  readonly courseType?: string;
  readonly courseLevel?: string;
  readonly courseStatus?: string;
  /** Day, month, year. */
  readonly courseStartDate?: string | null;
  readonly courseCreateDate?: string | null;
  readonly IsCourseExpired?: string;
  /** 1 for a course that one has to take. */
  readonly courseMandatory?: number;
  readonly IsEnrolled?: string;
  readonly PreAssessmentName?: string;
  readonly PreAssessmentstatus?: string;
  /** These four arrive without their protocol. */
  readonly assessmentDownloadURL?: string | null;
  readonly downloadURL?: string | null;
  readonly pre_assessmentLaunchURL?: string | null;
  readonly post_assessmentLaunchURL?: string | null;
  readonly [field: string]: unknown;
}

export interface CourseTopicList {
  readonly topics: readonly TopicRecord[];
  readonly courses: readonly CourseRecord[];
}
