/** A user whom an administrator has looked up. */
export interface FoundLearner {
  readonly Ref_User_ID: number;
  readonly User_Code: string;
}

/** One of his courses. */
export interface LearnerCourseRow {
  readonly Ref_CourseID: number;
  readonly CourseName: string;
}

/** Writes one value into what a learner has on record for a course. */
export interface ScormValueCorrection {
  /** Its name in SCORM, such as "cmi.core.lesson_status". */
  readonly DataElement: string;
  readonly InputValue: string;
  readonly Ref_Domain_ID: number;
  readonly Ref_User_ID: FoundLearner['Ref_User_ID'];
  readonly Ref_CourseID: LearnerCourseRow['Ref_CourseID'];
}

/** Something that a user has been assigned, with what he has done of it. */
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

/** The users whom a search has found, and what they have been assigned. */
export interface AssignmentsReply<Assigned = AssignedCourse> {
  readonly users?: readonly AssignedUser[];
  readonly assignedCourses?: readonly Assigned[];
}

export interface AssignedUser {
  readonly Ref_User_ID?: number | string;
  readonly UserCode?: string;
  readonly FirstName?: string;
}

/** What is written into one assignment; an empty text leaves what is there. */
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

/** How many records contradict themselves in one way; the server decides what it tells of that. */
export type InconsistentData = Readonly<Record<string, unknown>>;
