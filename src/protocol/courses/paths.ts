import { given } from '#protocol/says-no';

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

/** How many learners have given so many stars. */
export interface RatingRow {
  /** 1 to 5; a row with 0 says nothing. */
  readonly Rating: number | string;
  readonly Counts: number | string;
  readonly AVGRating?: number | string;
  /** Holds "SUCCESS" after a rating. */
  readonly Response?: string;
}

/** A topic of courses, which may lie in another one. */
export interface TopicRecord {
  readonly Topic_ID: number;
  readonly Topic_Name: string;
  readonly Topic_Description?: string;
  /** 0 for the top level; servers also send "0". */
  readonly ParentID: number | string;
  /** 1 when it has topics below it. */
  readonly IsParent: number | string;
  /** 1 when courses lie directly in it. */
  readonly IsContentAvailable: number | string;
}

/** How many learners have given each number of stars. */
export interface RatingCounts {
  readonly courseID?: number;
  readonly rating_5: number;
  readonly rating_4: number;
  readonly rating_3: number;
  readonly rating_2: number;
  readonly rating_1: number;
}

/** A course as learners get it. Yes and no are 1 and 0, and dates have the day first. */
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
  /** "NO" for a course in the catalogue that the learner hasn't chosen yet. */
  readonly IsEnrolled?: string;
  /** "-" for none. */
  readonly Score?: string | number;
  readonly assessmentAttempts?: string | number;
  readonly assessmentStatus?: string;
  readonly TotalAccessTime?: string;
  readonly Total_AccessTime?: string;
  readonly IsCertificate?: number;
  /** The learning paths that contain it, joined by ",". */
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
  /**
   * When the package was last changed. `IsPackageUpdate` says whether that was after the phone's
   * download.
   */
  readonly courseUpdatedDate?: string | null;
  readonly IsPackageUpdate?: number | string;
  /** An address without "https:", as are the next three. */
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
  /**
   * Whether feedback is still due. The next two say whether the assessments around the course can
   * be taken.
   */
  readonly feedback_Form?: string | number;
  readonly PreAssess_Availibility?: string | number;
  readonly PostAssess_Availibility?: string | number;
  readonly RatingOption?: number | string;
  readonly avgRating?: number | string;
  /** The learner's own stars; 0 for none. */
  readonly rating?: number;
  readonly allRatings?: readonly RatingCounts[];
}

/** The owner of a row in the phone's tables. */
export interface OwnRow {
  /** "0" once the owner's data were deleted. */
  readonly Active?: '0' | '1';
  readonly Ref_UserId?: string | number;
  readonly Ref_Domain_ID?: string | number;
}

/** A course in the phone's list. */
export interface DeviceCourseRecord extends CourseRecord, OwnRow {
  readonly student_name?: string;
  readonly ScormItemId?: '';
  /** "0" while the server doesn't have its present status. */
  readonly IsSyn?: '0' | '1';
  /** Whether the learning paths with it still have to be told that it was opened. */
  readonly updatedPersentage?: boolean | 0 | 1;
  /** Whether the learning paths with it still have to count their progress again. */
  readonly pathsOwed?: boolean;
  readonly LastAccessedOn?: string;
  readonly IsDownloaded?: '0' | '1' | 'pending';
  /** Where its files lie on the phone; "" if they aren't there. */
  readonly newUpdatedPath?: string;
  /** The downloaded file, its address, and the folder with its content. */
  readonly fileName?: string;
  readonly dUrl?: string;
  readonly localPath?: string;
}

/** The phone's list of courses, with rows for all its users. */
export interface CourseListFile {
  readonly topics: readonly (TopicRecord & OwnRow)[];
  readonly courses: readonly DeviceCourseRecord[];
}

export interface CourseTopicList {
  readonly topics: readonly TopicRecord[];
  readonly courses: readonly CourseRecord[];
}

/**
 * Fills in empty lists, since servers leave these out, or send nothing at all. A refusal in words
 * is an error.
 */
export function readCourseList(reply: Partial<CourseTopicList> | null): CourseTopicList {
  const { courses = [], topics = [] } = given(reply) ?? {};
  return { courses, topics };
}

/** Enrols the learner in something that the catalogue offers. */
export interface CatalogueEnrolRequest {
  readonly DomainID: string | number;
  readonly Module_ID: string | number;
  readonly ModuleType: 'Elearn' | 'LearningPath' | 'Assess';
}
