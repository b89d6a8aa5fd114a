/** A user whom a search has found. */
export interface FoundLearner {
  readonly Ref_User_ID: number;
  readonly User_Code: string;
}

/** A course of this user. */
export interface LearnerCourseRow {
  readonly Ref_CourseID: number;
  readonly CourseName: string;
}

/** Corrects a value in a user's record of a course. */
export interface ScormValueCorrection {
  /** Its name in SCORM, such as "cmi.core.lesson_status". */
  readonly DataElement: string;
  readonly InputValue: string;
  readonly Ref_Domain_ID: number;
  readonly Ref_User_ID: FoundLearner['Ref_User_ID'];
  readonly Ref_CourseID: LearnerCourseRow['Ref_CourseID'];
}

/** A course that is assigned to a user, with his results. */
export interface AssignedCourse {
  readonly Ref_User_ID: number | string;
  readonly Ref_Assignment_ID: number | string;
  readonly CourseName?: string;
  readonly CourseType?: string;
  readonly CourseStatus?: string;
  readonly AssessmentStatus?: string;
  readonly TotalAccessTime?: string;
  readonly CourseCompletionDate?: string;
}

/** The users whom a search has found, and the courses assigned to them. */
export interface AssignmentsReply<Assigned = AssignedCourse> {
  readonly users?: readonly AssignedUser[];
  readonly assignedCourses?: readonly Assigned[];
}

export interface AssignedUser {
  readonly Ref_User_ID?: number | string;
  readonly UserCode?: string;
  readonly FirstName?: string;
}

/** The data to store for an assignment. Empty texts change nothing. */
export interface MissingCourseDataRow {
  readonly DomainID: number;
  readonly Ref_Assignment_ID: AssignedCourse['Ref_Assignment_ID'];
  readonly CourseStatus: string;
  readonly AssessmentStatus: string;
  readonly RawScore: string;
  /** "09:05:07". */
  readonly TotalAccessTime: string;
  readonly LastAccessedDate: string;
  readonly CourseCompletionDate: string;
  readonly Reason: string;
}

/**
 * The numbers of contradictory records, one for each kind. The server decides which kinds there
 * are.
 */
export type InconsistentData = Readonly<Record<string, unknown>>;
