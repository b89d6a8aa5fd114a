import type { LearningPathListRow } from '#protocol/learning-paths/paths';

/** The records of learners' home page. Some servers leave out fields that aren't essential. */

/** A banner, with the module, document or address to which it leads. */
export interface HomeBannerRow {
  readonly bannerID: number;
  readonly bannerHeader: string;
  /** Below the tenant's address. */
  readonly bannerFilePath?: string;
  /** "/elearn/12/345", "/Forum", "Not Assigned" or "". */
  readonly moduleUrl?: string;
  readonly documentPath?: string;
  readonly redirectionURL?: string;
}

export interface SplashRow {
  readonly SplashID: number;
  readonly UploadType: 'Text' | 'Image' | 'Video';
  readonly SplashType: string;
  readonly Title: string;
  readonly Description?: string;
  /** Below the tenant's address. */
  readonly FilePath?: string;
}

/** How many things have a status. */
export interface ChartEntry {
  readonly name: string;
  readonly value?: number | string;
}

export interface PerformanceReply {
  readonly Elearn: readonly ChartEntry[];
  readonly Assess: readonly ChartEntry[];
  readonly Training: readonly ChartEntry[];
}

export interface RankRow {
  readonly Id: number;
  readonly RankNo: number;
  readonly Total_Point: number;
  readonly full_name?: string;
  /** The department, in rankings by master. */
  readonly Master_Name?: string;
}

/** Achievements. Each field is a list as JSON text. */
export interface AchievementReply {
  readonly UserAchievement?: string;
  readonly TeamAchievement?: string;
  readonly OrganisationAchievement?: string;
}

export interface AchievementRow {
  readonly Name: string;
  readonly Module?: string;
  readonly AchievedOn?: string;
}

/** One session of a training batch. */
export interface TrainingRow {
  readonly BatchID: number;
  readonly TrainingName: string;
  /** The day and the hours as texts. */
  readonly SessionDate?: string;
  readonly SessionTime?: string;
  readonly Venue?: string;
  readonly ManagerStatus?: string;
  readonly UserStatus?: string;
  /** The learner's role in the batch, for its agenda. */
  readonly UserType?: string;
}

/** The trainings of a day, which is written "09/06/2026" for 9 June. */
export interface TrainingDay {
  readonly DateOfTraining?: string;
  readonly Training?: readonly { readonly TrainingName: string; readonly TrainingStatus: string }[];
}

export interface RecentCourseRow {
  readonly CourseID: number;
  readonly TopicID: number;
  readonly CourseName: string;
  readonly CourseType?: string;
  readonly CourseStatus?: string;
  readonly ThumbImage?: string;
  readonly ExpiryDate?: string;
}

export interface RecentAssessmentRow {
  readonly AssessmentID: number;
  readonly TopicID: number;
  readonly AssessmentName: string;
  readonly AssessmentStatus?: string;
  readonly ExpiryDate?: string;
}

/**
 * An offer on the portal's home page: a learning path, or a course in it if the course is named.
 */
export interface OfferRow extends Partial<
  Pick<LearningPathListRow, 'ExpiryDate' | 'REF_LP_ID' | 'avgRating'>
> {
  readonly LearningPath_Name?: string;
  readonly LP_COURSEID?: number | string;
  readonly LP_CATEGORYID?: number | string;
}

export interface RecentPathRow {
  readonly LearningPathID: number;
  readonly LearningPathName?: string;
  /** "MASTER" or another kind. */
  readonly LearningPathType?: string;
  readonly LearningPathStatus?: string;
  readonly ExpiryDate?: string;
}
