import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';

/** The types of courses that administrators can choose, with their names in uploads. */
export const courseTypes = [
  { id: 5, name: 'Audio Course', upload: 'AUDIO' },
  { id: 3, name: 'Video Course', upload: 'VIDEO' },
  { id: 4, name: 'Single File Course', upload: 'SINGLE' },
  { id: 20008, name: 'YouTube Course' },
  { id: 2, name: 'Scorm Course', upload: 'SCORM' },
] as const;

/** A competency that a course teaches. Its levels are joined by ",". */
export interface ModuleCompetency {
  readonly ModuleCode: string;
  readonly CompetencyType: string;
  readonly CompetencyCode: string;
  readonly CompetencyName: string;
  readonly ProficiencyCode: string;
  readonly ProficiencyName: string;
}

/** A feedback form for managers, with the period after which it is due. */
export interface ManagerFeedbackRow {
  readonly ManagerFeedBackID: number | string;
  readonly ManagerFeedBackPeriod: number | string;
}

interface EquivalentChoice {
  readonly isSelected: boolean;
  readonly selected: readonly unknown[];
}

export interface EquivalentTo {
  readonly elearn: EquivalentChoice;
  readonly assessment: EquivalentChoice;
  readonly classroomtraining: EquivalentChoice;
  readonly learningpath: EquivalentChoice;
  readonly documents: EquivalentChoice;
}

/** The fields of a course that are the same in requests and replies. */
interface CourseFields {
  readonly postAssessmentID: number;
  readonly preAssessmentID: number;
  readonly isLaunchInNewWindow: boolean;
  readonly courseTypeID: number;
  /** When learners get access to the forum: 1 on assignment, 2 on completion. */
  readonly forumToUser: number;
  readonly isCatalogue: boolean;
  readonly workPlace: number;
  readonly courseLevelID: number;
  readonly courseEndDate: string;
  readonly isRating: number;
  readonly ratingAppearInPopUp: boolean;
  readonly isRatingMandatory: number;
  readonly isCertificate: boolean;
  readonly isFeedback: number;
  readonly isFeedBackMandatory: boolean;
  /** Joined by ",". */
  readonly courseKeyword: string;
  readonly courseDescription: string;
  readonly certificateID: number;
  readonly coursePath: string;
  readonly courseStartFile: string;
  readonly domainID: number;
  readonly isFeedBackInPopUp: boolean;
  readonly ref_CourseID: number;
  readonly shortDescription: string;
  readonly bigImage: string;
  readonly thumbImage: string;
  readonly coursePDF: string;
  readonly demoVideo: string;
  readonly coursePrice: number;
  readonly courseActive: boolean;
  readonly isScorm: number;
  readonly scormItemID: number;
  readonly courseExpireDays: number;
  readonly discountInPercentage: number;
  readonly discountInAmount: number;
  readonly courseMandatory: number;
  readonly response: string;
  readonly isVisible: boolean;
  readonly isDownload: boolean;
  readonly microlearningCourseID: number;
  readonly courseOrientation: number;
  readonly manDays: number;
  readonly courseWidth: number;
  readonly courseHeight: number;
  readonly ModuleCompetency: readonly ModuleCompetency[];
  readonly ManagerFeedBack: readonly ManagerFeedbackRow[];
  readonly ref_Author_ID: number;
  readonly trainingID: number;
  readonly equivalentTo: EquivalentTo;
  readonly equivalence: readonly EquivalenceRow[];
  readonly courseName: string;
  /** The course's code, which administrators choose. */
  readonly courseID: string;
  readonly categoryID: number;
  readonly languageID: number;
  readonly topicID: number;
  readonly courseStartDate: string;
  /** The file or address of a course that isn't a package; 0 for packages. */
  readonly singleCourseFilePath: string | number;
  readonly ref_FF_ID: number;
  readonly assignedUserCount?: number;
}

/** A course as it is saved. */
export interface AdminCourseRecord extends CourseFields {
  readonly isMobile: boolean;
  readonly isOffline: boolean;
  readonly CourseTime: string;
  /** Joined by ",". */
  readonly managerFeedBackIDs: string;
  readonly managerFeedBackPeriods: string;
  readonly isPackageUpdate?: boolean;
}

/** A stored course. Any field may be missing. */
export type StoredCourse = Partial<
  CourseFields & {
    readonly isMobile: number | boolean;
    readonly isOffline: number | boolean;
    readonly courseTime: number | string;
  }
>;

/** A topic of courses. */
export interface AdminTopicNode {
  readonly topicID: number;
  /** "0" at the top. */
  readonly parentID?: number | string;
  readonly domainID: number;
  readonly name: string;
  readonly image?: string;
  readonly description?: string;
  /** The result of a change, which the first row carries. */
  readonly response?: string;
}

/** Asks for all topics. If it has a name, that topic is saved first. */
export interface TopicRequest extends Partial<Omit<AdminTopicNode, 'domainID'>> {
  readonly domainID: number;
}

/** Asks for all rows of a list. If it has a name, that is added first. */
export interface NameRequest {
  readonly domainID: number;
  readonly name?: string;
  readonly description?: string;
  readonly languageCode?: string;
}

export interface TopicDeletion {
  /** Joined by ",". */
  readonly topicIDs: string;
  readonly domainID: number;
  readonly Action: 'delete';
}

export interface CourseAuthorRecord {
  /** 0 for a new one. */
  readonly AuthorID: number;
  readonly AuthorName: string;
  readonly emailID: string;
  readonly phoneNo: string;
  readonly AuthorDescription: string;
  readonly domainID: number;
}

/** The result of adding a name, which the first row carries. */
export interface ListResponse {
  readonly response?: string;
}

export interface AuthorRow extends ListResponse {
  readonly AuthorID: number;
  readonly AuthorName: string;
}

/** The filters for courses. Lists are joined by ",", and missing fields limit nothing. */
export interface CourseSearchCriteria {
  readonly DomainID: number | string;
  readonly TopicIDs?: string;
  readonly CategoryIDs?: string;
  readonly CourseType?: string;
  readonly CompetencyType?: string;
  readonly Competency?: string;
  readonly Proficiency?: string;
  readonly LearningInterventionGroupIDs?: string;
  readonly Level?: string;
  readonly Catalogue?: string;
  readonly Mandatory?: string;
  readonly CourseStatus?: string;
  readonly CourseIDs?: string;
  readonly RefCourseIDs?: string;
  readonly LanguageIDs?: string;
  readonly Keywords: string;
  readonly Orientation?: string;
  readonly Compatibility?: string;
  readonly Rating?: string;
  readonly ManagerFeedback?: string;
  readonly UserFeedback?: string;
  readonly CertificateAvailable?: string;
  readonly StartDate: string;
  readonly EndDate: string;
  readonly DurationFrom?: string;
  readonly DurationTo?: string;
}

/** A course that a search has found. */
export interface FoundCourse {
  readonly ref_Course_ID: number;
  /** The course's code, which administrators choose. */
  readonly Course_ID: string;
  readonly Course_Name?: string;
  readonly Topic_Name?: string;
  readonly Course_Type?: string;
  readonly Start_Date?: string;
  readonly End_Date?: string;
  /** "Active" or "Inactive". */
  readonly Status?: string;
}
