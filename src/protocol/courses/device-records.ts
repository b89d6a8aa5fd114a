/** What a phone keeps of courses for times without a network, and what the server hears of it. */

type Id = string | number;

/** "0" while the server doesn't have the row as it is. */
export type Sent = '0' | '1';

/** The phone's copy of a learner's attempt at a package. */
export interface ScormTableRow {
  readonly courseID?: Id;
  readonly userID?: Id;
  /** Both are 0 as long as the server has no attempt. */
  readonly cmiID?: Id;
  readonly communicationID?: Id;
  readonly scormItemID?: Id;
  readonly courseName?: string;
  readonly LessonStatus?: string;
  readonly LessonLocation?: string;
  readonly SuspendData?: string;
  /** Of the last run. */
  readonly SessionTime?: string;
  /** Of all runs. */
  readonly TotalTime?: string;
  readonly RawScore?: Id;
  readonly MinScore?: Id;
  readonly MaxScore?: Id;
  readonly Entry?: string;
  readonly LessonMode?: string;
  readonly ExitType?: string;
  readonly LastAccessed_Date?: string;
  readonly IsSyn?: Sent;
  /** Whether no run here has moved on since the server last told the place: it may know a newer one. */
  readonly isIdle?: boolean;
}

/** Of one run, or of all runs of a learner at a course. Times are UTC to the minute. */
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

/** Attempts with their status, and each with its runs. */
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

/** A package or document that the phone has, had or fetches. */
export interface DownloadManagerEntry {
  readonly FileName?: string;
  readonly FilePath?: string;
  readonly FolderName: string;
  /** The id of whatever was downloaded; unique together with its module. */
  readonly courseid?: Id;
  /** What the transfer told at its end. */
  readonly downloadProgress?: '' | { readonly loaded: number; readonly total: number };
  /** Bytes. */
  readonly size?: '' | number;
  readonly DownloadStatus?: '' | 'pending' | 'Done';
  readonly IsDownloaded?: 0 | 1;
  readonly IsDeleted?: 0 | 1;
  readonly Ref_UserId: Id;
  readonly Ref_Domain_ID: Id;
  readonly Module?: 'Elearn' | 'Library';
  /** What the address ends in. */
  readonly fileType?: string;
  /** The folder that the download was put into, below the app's data. */
  readonly localPath?: string;
}

/** Something that earns a learner points. */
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
