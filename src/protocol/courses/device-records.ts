/**
 * The tables that a phone keeps of courses, and what it sends to the server when it has a network.
 */

type Id = string | number;

/** "1" once the server has the row in its present form, else "0". */
export type Sent = '0' | '1';

/** The phone's copy of a learner's attempt at a package. */
export interface ScormTableRow {
  readonly courseID?: Id;
  readonly userID?: Id;
  /** The ids of the attempt at the server; 0 before there is one. */
  readonly cmiID?: Id;
  readonly communicationID?: Id;
  readonly scormItemID?: Id;
  readonly courseName?: string;
  readonly LessonStatus?: string;
  readonly LessonLocation?: string;
  readonly SuspendData?: string;
  /** The time of the last run. */
  readonly SessionTime?: string;
  /** The time of all runs. */
  readonly TotalTime?: string;
  readonly RawScore?: Id;
  readonly MinScore?: Id;
  readonly MaxScore?: Id;
  readonly Entry?: string;
  readonly LessonMode?: string;
  readonly ExitType?: string;
  readonly LastAccessed_Date?: string;
  readonly IsSyn?: Sent;
  /**
   * Whether no run on this phone has changed the place since the server last sent it. The server
   * may then know a newer one.
   */
  readonly isIdle?: boolean;
}

/**
 * The status of one run, or of all runs of a learner at a course. Times are in UTC, to the minute.
 */
interface RunStatus {
  readonly CourseID: Id;
  readonly DomainID: Id;
  readonly UserID: Id;
  readonly Course_Status?: string;
  readonly Assessment_Status?: string;
  readonly AssessmentAttempts?: Id;
  readonly RawScore?: Id;
  readonly TotalTime?: string;
  readonly Suspend_Data?: string;
  readonly CourseCompletion_Date?: string;
  readonly LastAccessed_Date?: string;
}

export interface UserCourseStatusRow extends RunStatus {
  /** When the row was made. */
  readonly LastUpdated_Datetime?: string;
  /** When the last run began. */
  readonly lastAccessedDate?: string;
  readonly LAST_UPDATED_DATETIME?: string;
  /** When the last run ended. */
  readonly LastUpdatedDatetime?: string;
  readonly IsSyn?: Sent;
}

export interface UserCourseStatusHistoryRow extends RunStatus {
  /** Unique in the table. */
  readonly Ref_UserCSDetails_ID: Id;
  readonly LastUpdatedDatetime?: string;
  readonly IsSyn?: Sent;
}

/** Sends a learner's attempts with their status, and the runs of each. */
export interface ScormSyncPayload {
  readonly Communication: readonly (Omit<
    ScormTableRow,
    'courseID' | 'userID' | 'cmiID' | 'communicationID' | 'scormItemID' | 'courseName' | 'IsSyn'
  > & {
    readonly CourseID?: Id;
    readonly ScormItemID?: Id;
    readonly DomainID: number;
    readonly UserID?: Id;
    readonly CourseName?: string;
    readonly CourseDetails: readonly (RunStatus & {
      readonly CourseHistory: readonly RunStatus[];
    })[];
  })[];
}

/** A package or document that the phone has downloaded, is downloading, or has deleted. */
export interface DownloadManagerEntry {
  readonly FileName?: string;
  readonly FilePath?: string;
  readonly FolderName: string;
  /** The id of the course or document. It is unique only together with its module. */
  readonly courseid?: Id;
  /** The progress of the download at its end. */
  readonly downloadProgress?: '' | { readonly loaded: number; readonly total: number };
  /** Bytes. */
  readonly size?: '' | number;
  readonly DownloadStatus?: '' | 'pending' | 'Done';
  readonly IsDownloaded?: 0 | 1;
  readonly IsDeleted?: 0 | 1;
  readonly Ref_UserId: Id;
  readonly Ref_Domain_ID: Id;
  readonly Module?: 'Elearn' | 'Library';
  /** The ending of the address. */
  readonly fileType?: string;
  /** The folder with its content, below the app's data. */
  readonly localPath?: string;
}

/** An activity that earns points. */
export interface PointsTableRow {
  readonly Ref_User_ID: number;
  readonly Ref_Module_ID: number;
  readonly Ref_Domain_ID: number;
  readonly ModuleType: string;
  readonly ModuleStatus: string;
  /** UTC to the minute. */
  readonly CREATED_DATETIME: string;
  readonly IsSyn: Sent;
}
