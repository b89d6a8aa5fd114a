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

/** How many learners gave a thing this many stars. */
export interface RatingRow {
  /** 1 to 5; a row with 0 says nothing. */
  readonly Rating: number | string;
  readonly Counts: number | string;
  readonly AVGRating?: number | string;
  /** Holds "SUCCESS" after a rating. */
  readonly Response?: string;
}

/** A topic of courses; topics lie in one another. */
export interface TopicRecord {
  readonly Topic_ID: number;
  readonly Topic_Name: string;
  readonly Topic_Description?: string;
  /** 0 for the top level; servers also send "0". */
  readonly ParentID: number | string;
  /** 1 when it has topics below it. */
  readonly IsParent: number | string;
  /** 1 when courses hang on it. */
  readonly IsContentAvailable: number | string;
}

/** How often a thing was given each number of stars. */
export interface RatingCounts {
  readonly courseID?: number;
  readonly rating_5: number;
  readonly rating_4: number;
  readonly rating_3: number;
  readonly rating_2: number;
  readonly rating_1: number;
}

/** A course as its learner sees it. Yes and no are 1 and 0; dates are day, month, year. */
export interface CourseRecord {
  readonly id: number;
  readonly name: string;
  readonly topicId: number;
  readonly description?: string;
  readonly type?: string;
  readonly thumbImage?: string;
  readonly courseLevel?: string;
  readonly courseStatus?: string;
  readonly courseMandatory?: number;
  readonly courseStartDate?: string | null;
  readonly courseCreateDate?: string | null;
  readonly CourseExpiredOn?: string | null;
  readonly CourseCompletionDate?: string | null;
  readonly lastAccessedDate?: string | null;
  readonly IsCourseExpired?: string;
  /** "NO" for one of the catalogue that the learner hasn't enrolled in. */
  readonly IsEnrolled?: string;
  /** "-" for none. */
  readonly Score?: string | number;
  readonly assessmentAttempts?: string | number;
  readonly assessmentStatus?: string;
  readonly TotalAccessTime?: string;
  readonly Total_AccessTime?: string;
  readonly IsCertificate?: number;
  /** The paths that it is a step of, joined by ",". */
  readonly LearningPathIDs?: string;

  /** Minutes. */
  readonly Course_Time?: number | string;
  readonly Course_Width?: number | null;
  readonly Course_Height?: number | null;
  readonly CourseOrientations?: string;
  readonly isLaunchInNewWindow?: number;
  /** Folder and start file of a package, below the tenant's address. */
  readonly launchURL?: string | null;
  readonly courseStartFile?: string | null;
  /** When the package was changed last, and whether that was since the phone took it. */
  readonly courseUpdatedDate?: string | null;
  readonly IsPackageUpdate?: number | string;
  /** These four arrive without their protocol. */
  readonly downloadURL?: string | null;
  readonly assessmentDownloadURL?: string | null;
  readonly pre_assessmentLaunchURL?: string | null;
  readonly post_assessmentLaunchURL?: string | null;

  readonly PreAssessmentName?: string;
  readonly PreAssessmentstatus?: string;
  readonly PostAssessmentPassingScore?: number | string | null;
  readonly PostAssessmentExpiredOn?: string | null;

  /** The feedback form; 0 for none. */
  readonly FF_ID?: number;
  /** Whether the form still waits, and whether the assessments around the course can be taken. */
  readonly feedback_Form?: string | number;
  readonly PreAssess_Availibility?: string | number;
  readonly PostAssess_Availibility?: string | number;
  readonly RatingOption?: number | string;
  readonly avgRating?: number | string;
  /** The learner's own; 0 for none. */
  readonly rating?: number;
  readonly allRatings?: readonly RatingCounts[];
}

/** Whose a row of the phone's tables is. */
export interface OwnRow {
  /** "0" once the owner's data were erased. */
  readonly Active?: '0' | '1';
  readonly Ref_UserId?: string | number;
  readonly Ref_Domain_ID?: string | number;
}

/** A course as the phone keeps it. */
export interface DeviceCourseRecord extends CourseRecord, OwnRow {
  readonly student_name?: string;
  readonly ScormItemId?: '';
  /** "0" while the server doesn't know its status yet. */
  readonly IsSyn?: '0' | '1';
  /** Whether its paths still have to hear that it was used. */
  readonly updatedPersentage?: boolean | 0 | 1;
  /** Whether its paths have to count their shares anew. */
  readonly pathsOwed?: boolean;
  readonly LastAccessedOn?: string;
  readonly IsDownloaded?: '0' | '1' | 'pending';
  /** Where the package or file lies; "" for nowhere. */
  readonly newUpdatedPath?: string;
  /** What was downloaded, from where, and the folder that it was put into. */
  readonly fileName?: string;
  readonly dUrl?: string;
  readonly localPath?: string;
}

/** The phone's course list, with the rows of everybody who uses it. */
export interface CourseListFile {
  readonly topics: readonly (TopicRecord & OwnRow)[];
  readonly courses: readonly DeviceCourseRecord[];
}

export interface CourseTopicList {
  readonly topics: readonly TopicRecord[];
  readonly courses: readonly CourseRecord[];
}

/** The whole form of a list: servers leave out what is empty, or all of it. */
export function readCourseList(reply: Partial<CourseTopicList> | null): CourseTopicList {
  const { courses = [], topics = [] } = reply ?? {};
  return { courses, topics };
}

/** Enrols the signed-in learner in something of the catalogue. */
export interface CatalogueEnrolRequest {
  readonly DomainID: string | number;
  readonly Module_ID: string | number;
  readonly ModuleType: 'Elearn' | 'LearningPath' | 'Assess';
}
