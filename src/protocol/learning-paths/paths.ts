import type { Sent } from '#protocol/courses/device-records';
import type { OwnRow, RatingRow } from '#protocol/courses/paths';

/** Learning paths, as learners use them: paths and records. */
export const learningpath = {
  assigned: 'v1/LearningPath/Assigned',
  b2clearningpath: 'v1/LearningPath/B2CAssigned',
  DocumentViewCount: 'v1/LearningPath/DocumentViewCount',
  getCertificate: 'v1/LearningPath/Certificate',
  getDetails: 'v1/LearningPath/Details/',
  getLPWithCourseDetails: 'v1/LearningPath/WithCourseDetails',
  getMasterLPDetails: 'v1/LearningPath/MasterDetails',
  lpStatus: 'v1/LearningPath/Status',
} as const;

/** A path in the learner's list. */
export interface LearningPathListRow {
  readonly REF_LP_ID: number;
  readonly LearningPath_Name?: string;
  /** "1900-01-01", "NA" or "" for none. */
  readonly ExpiryDate?: string | null;
  /** How much of it is done, in percent. */
  readonly percentage: number | string;
  readonly EquivalentStatus?: string;
  readonly LearningPathType?: string;
  /** The average of all learners' stars; 0 for none. */
  readonly avgRating?: number | string | null;
  readonly RatingOption?: readonly RatingRow[] | null;
}

/** One step of a path. */
export interface LearningPathDetailsRow {
  /** "ELEARNING", "ASSESSMENT" or "TMS", in any case. */
  readonly LP_STEP?: string;
  readonly LP_STEP_NO: number | string;
  /** The id of the course or assessment. Next comes that of its topic. */
  readonly LP_COURSEID: number | string;
  readonly LP_CATEGORYID: number | string;
  /** The id of a training's batch. */
  readonly LP_BATCHID?: number | string;
  /** The status words with which the step counts as done, joined by ",". */
  readonly CONDITION?: string;
  /**
   * The learner's results in this step: a list of `StepProgressEntry` as JSON text; missing or
   * empty if he has none.
   */
  readonly StepDetails?: string;
  readonly CompletionDate?: string;
  /** Whether the finished step gives a certificate: any number but 0. */
  readonly ISCERTIFICATE?: number | string;
  /** The fields from here on describe the path, and are the same in each row. */
  readonly REF_LP_ID?: number | string;
  readonly LearningPath_Name?: string;
  readonly Description?: string;
  readonly Percentage?: number | string;
  readonly ExpiryDate?: string;
  readonly IsEnrolled?: string;
  /** The average of all learners' stars; 0 for none. */
  readonly Rating?: number | string;
  readonly RatingOption?: readonly RatingRow[] | null;
  readonly IsManagerApprove?: string;
  readonly DueDateTime?: string;
  /** The id of its feedback form. */
  readonly Ref_FF_ID?: number | string;
}

/** The certificate of a finished path. */
export interface LearningPathCertificateRow {
  readonly ref_Course_id: number | string;
  /** The certificate's path at the tenant's address. */
  readonly CertificateUrl: string;
}

/** The learner's result in a step. The fields depend on the step's kind. */
export interface StepProgressEntry {
  readonly CourseID?: number;
  readonly Course_Status?: string;
  readonly FeedBack?: string | number;
  readonly CourseCompletion_Date?: string;
  readonly Description?: string;
  readonly Course_Keyword?: string;
  readonly Ref_Assestment_ID?: number | string;
  readonly Assessment_Status?: string;
  readonly Assesment_Date?: string;
  readonly Attended?: number | string;
  readonly TrainingClosureDate?: string;
}

type Id = number | string;

/** A path with the data by which its steps are started. */
export interface LearningPathWithCoursesRow {
  readonly Ref_LearningPath_ID: Id;
  readonly LearningPathName: string;
  readonly Description?: string;
  readonly Rating?: Id;
  readonly RatingOption?: readonly RatingRow[];
  readonly ExpiryDate?: string;
  readonly CompletionDate?: string;
  readonly Percentage?: Id;
  readonly IsEnrolled?: string;
  readonly IsManagerApprove?: string;
  readonly IsCertificate?: Id | boolean;
  readonly StepDetails?: readonly LearningPathStepRecord[];
}

/** One of its steps. */
export interface LearningPathStepRecord {
  readonly StepNo: Id;
  readonly Step: string;
  readonly Condition?: Id;
  readonly ModuleID: Id;
  readonly ModuleTopicID?: Id;
  readonly ModuleName: string;
  readonly ModuleType?: string;
  readonly ModuleStatus?: string;
  readonly ModuleScore?: Id;
  readonly FeedBack?: Id | boolean;
  readonly FeedBackID?: Id;
  readonly IsCertificate?: Id | boolean;
  readonly ModuleDescription?: string;
  readonly CompletionDate?: string;
  readonly Availability?: string;
  readonly StageCompleted?: string;
  readonly IsMobileCompatible?: Id | boolean;
  readonly ModuleLaunchUrl?: string;
  readonly ModuleStartFile?: string;
  readonly ModuleDownloadUrl?: string;
  readonly ModuleDuration?: Id;
  readonly ModuleLaunchWidth?: Id;
  readonly ModuleLaunchHeight?: Id;
  readonly ModuleOrientations?: string;
  readonly Ref_Document_ID?: Id;
  readonly DocumentUrl?: string;
}

/** A step in the phone's tables, with the learner's results from times without a network. */
export interface DeviceStepRecord extends LearningPathStepRecord, OwnRow {
  readonly Ref_LearningPath_ID?: Id;
  readonly student_name?: string;
  readonly ScormItemId?: '';
  /** Always "0". The next field says whether it is on the phone. */
  readonly IsDownloaded?: '0';
  readonly IsDownloadedOffline?: '0' | '1' | 'pending';
  /** Where its files lie on the phone; "" if they aren't there. */
  readonly newUpdatedPath?: string;
  /** "0" while the server doesn't have its present status. */
  readonly IsSyn?: Sent;
  readonly lastAccessedDate?: string;
  readonly LastAccessedDate?: string;
  readonly LastAccessedOn?: string;
  readonly TotalAccessTime?: string;
  readonly Total_AccessTime?: string;
  readonly assessmentAttempts?: Id;
  readonly assessmentStatus?: string;
  /** Whether its path still has to be told of a run. */
  readonly updatedPersentage?: boolean;
  /**
   * The step's status when the server last counted the path's `Percentage`. A success stays here,
   * even if the course is reset: the server may go on counting it.
   */
  readonly countedStatus?: string;
}

/** A path in the phone's tables, which belongs to one of its users. */
export interface LPWithCourseDetailsEntry extends LearningPathWithCoursesRow, OwnRow {
  /** "0" while the server doesn't have the present status of one of its steps. */
  readonly IsSyn?: Sent;
  readonly StepDetails?: readonly DeviceStepRecord[];
}

/** The kinds of news that the server gets about a step of a path. */
export interface PathNews {
  readonly action: 'LastAccessedDate' | 'Percentage' | 'UpdateLearningPath';
  readonly moduleName:
    'ALL' | 'ASSESSMENT' | 'Assessment' | 'Elearning' | 'ELEARNING' | 'LEARNINGPATH' | 'TMS';
  readonly moduleID: string | number;
}
