import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';

/** The types of courses as administrators choose them, by the names that uploads know. */
export const courseTypes = [
  { id: 5, name: 'Audio Course', upload: 'AUDIO' },
  { id: 3, name: 'Video Course', upload: 'VIDEO' },
  { id: 4, name: 'Single File Course', upload: 'SINGLE' },
  { id: 20008, name: 'YouTube Course' },
  { id: 2, name: 'Scorm Course', upload: 'SCORM' },
] as const;

/** A competency that a course teaches; several proficiencies are joined by ",". */
export interface ModuleCompetency {
  readonly ModuleCode: string;
  readonly CompetencyType: string;
  readonly CompetencyCode: string;
  readonly CompetencyName: string;
  readonly ProficiencyCode: string;
  readonly ProficiencyName: string;
}

/** A form that managers fill in, so long after the course. */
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

/** What the course's record holds both ways. */
interface CourseFields {
  readonly postAssessmentID: number;
  readonly preAssessmentID: number;
  readonly isLaunchInNewWindow: boolean;
  readonly courseTypeID: number;
  /** 1: on assignment, 2: on course completion. */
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
  /** The code that its administrator gave it. */
  readonly courseID: string;
  readonly categoryID: number;
  readonly languageID: number;
  readonly topicID: number;
  readonly courseStartDate: string;
  /** The file or address of other courses than packages; 0 for those. */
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

/** A course as it is loaded; anything may be missing. */
export type StoredCourse = Partial<
  CourseFields & {
    readonly isMobile: number | boolean;
    readonly isOffline: number | boolean;
    readonly courseTime: number | string;
  }
>;

/** A topic that courses are filed under. */
export interface AdminTopicNode {
  readonly topicID: number;
  /** "0" at the top. */
  readonly parentID?: number | string;
  readonly domainID: number;
  readonly name: string;
  readonly image?: string;
  readonly description?: string;
  /** In the first row: what became of a change. */
  readonly response?: string;
}

/** Asks for all topics; with a name it saves one before. */
export interface TopicRequest extends Partial<Omit<AdminTopicNode, 'domainID'>> {
  readonly domainID: number;
}

/** Asks for all rows of a list; with a name it adds one before. */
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

/** In the first row, what became of an added name. */
export interface ListResponse {
  readonly response?: string;
}

export interface AuthorRow extends ListResponse {
  readonly AuthorID: number;
  readonly AuthorName: string;
}

/** What courses are searched by; a list is joined by ",". A field that is missing narrows nothing. */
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
  /** Its own code. */
  readonly Course_ID: string;
  readonly Course_Name?: string;
  readonly Topic_Name?: string;
  readonly Course_Type?: string;
  readonly Start_Date?: string;
  readonly End_Date?: string;
  /** "Active" or "Inactive". */
  readonly Status?: string;
}
