/** What a SCORM 1.2 course finds as `API`. Packages call it with and without arguments. */
export interface ScormApi {
  /** The data elements as they stand. */
  readonly values: Readonly<Record<string, string>>;
  LMSInitialize(parameter?: string): string;
  LMSGetValue(element?: string): string;
  LMSSetValue(element?: string, value?: unknown): string;
  LMSCommit(parameter?: string): string;
  LMSFinish(parameter?: string): string;
  LMSGetLastError(): string;
  LMSGetErrorString(code?: string | number): string;
  LMSGetDiagnostic(code?: string | number): string;
}

declare global {
  interface Window {
    /** What a course looks for in its parent window and in its opener. */
    API?: ScormApi & { showPDF?(path: string): void };
    getLeaderBoardData?: () => object;
    /** The folder of a micro-learning course. */
    resolvePath?: string;
  }
}

/** All data elements of an attempt, as stored under `UserKeyValues` and posted. */
export interface ScormUserKeyValues {
  readonly domainid: string | number;
  readonly userCode: string;
  readonly courseID: string;
  readonly communicationid?: string | number;
  readonly userCourseDetailsID?: string | number;
  readonly score?: string;
  readonly assessmentAttempts?: number;
  readonly oldCourseStatus?: string;
  readonly obj: Readonly<Record<string, string>>;
  readonly interactionid: string;
}

/** One data element of an attempt. */
export interface ScormParameterValue {
  readonly domainid: number;
  readonly communicationid: number;
  readonly parameter: string;
  readonly value: string;
  readonly interactionid: '';
}

/** What the server knows of a learner's attempt when a course opens. */
export interface ScormInitializeReply {
  readonly communicationid?: string | number | null;
  readonly userCourseDetailsID?: string | number | null;
  readonly suspend_data?: string | null;
  readonly raw?: string | number | null;
  readonly assessmentAttempts?: string | number | null;
  readonly lesson_status?: string | null;
  readonly lesson_location?: string | null;
  readonly credit?: string | null;
}

/** The status of a course that has no run-time of its own. */
export interface CourseStatusUpdate {
  readonly DomainID: string | number;
  readonly CourseID: string | number;
  readonly Course_Status: string;
  /** Local time in the device's own form, without commas. */
  readonly LastAccessedDate: string;
  /** HH:MM:SS. */
  readonly TotalAccessTime: string;
}
