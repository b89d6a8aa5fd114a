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
