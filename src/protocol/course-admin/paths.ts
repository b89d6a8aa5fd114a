/** Administration of courses and documents: paths and records. */
export const AdminCourse = {
  addAdminCourse: 'Admin/CourseManagement/Course',
  Author: 'Admin/CourseManagement/Author',
  courseCategory: 'Admin/CourseManagement/Category',
  courseSearch: 'Admin/CourseManagement/CourseList',
  courseStatus: 'Admin/CourseManagement/CourseStatus',
  feedbackListDetails: 'Admin/FeedbackManagement/Feedback',
  getCoursecompliancereport: 'Admin/AdminReport/CourseComplianceReport',
  languageListDetails: 'Admin/MasterManagement/Language',
  modifyCourse: 'Admin/CourseManagement/CourseDetails/',
  saveFile: 'v1/User/SaveFile?DomainID=',
  searchCourse: 'Admin/CourseManagement/CourseSearch',
  singleFile: 'Admin/CourseManagement/UploadCourseFile',
  topicListDetails: 'Admin/MasterManagement/Topic',
} as const;

/**
 * Paths without a leading slash, to be joined to a base address. Two ending styles matter to
 * callers: `modifyDocument` closes with a slash and `saveFile` with an open `DomainID=`, so each
 * needs a value put directly behind it. `documentList` and `getDocument` are the same path, as are
 * `getTopicList` and `topicListData`; if one endpoint moves, both names must change.
 */
export const AdminLibrary = {
  addDocument: 'Admin/LibraryManagement/Document',
  documentList: 'Admin/LibraryManagement/DocumentList',
  documentStatus: 'Admin/LibraryManagement/DocumentStatus',
  getDocument: 'Admin/LibraryManagement/DocumentList',
  getDocumentType: 'Admin/LibraryManagement/DocumentType',
  getTopicList: 'Admin/LibraryManagement/Topic',
  ManageTopic: 'Admin/LibraryManagement/ManageTopic',
  modifyDocument: 'Admin/LibraryManagement/DocumentDetails/',
  saveFile: 'v1/User/SaveFile?DomainID=',
  topicListData: 'Admin/LibraryManagement/Topic',
} as const;

/**
 * `as const` keeps each path as a literal type and makes the names read-only for the compiler;
 * nothing freezes the object at run time.
 */
export const UpdateCourseStatus = {
  IncontinenceDataCount: 'Admin/CourseStatus/IncontinenceDataCount',
  SyncUserMissingData: 'Admin/CourseStatus/SyncUserMissingData',
  UserAssignedCourses: 'Admin/CourseStatus/UserAssignedCourses',
  IncontinenceData: 'Admin/CourseStatus/IncontinenceData',
  FixIncontinenceData: 'Admin/CourseStatus/FixIncontinenceData',
} as const;

/**
 * Shares the `Admin/CourseStatus/` prefix with `UpdateCourseStatus`, but the names differ from
 * their endpoints: `posCourseManagement` leads to `CorrectScormValue`, for example. Search by path
 * before adding another.
 */
export const updatecoursestatusdetails = {
  getCourseManagement: 'Admin/CourseStatus/UserCourseList',
  getUserDetails: 'Admin/CourseStatus/UserDetails',
  posCourseManagement: 'Admin/CourseStatus/CorrectScormValue',
  postInitializeCourseUser: 'Admin/CourseStatus/InitializeCourseUser',
} as const;
