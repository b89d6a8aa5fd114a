import { readStatus } from '#data/courses/status';
import { withRecords } from '#data/reports/assigned-records';
import type {
  AssignedCourse,
  AssignmentsReply,
  MissingCourseDataRow,
} from '#protocol/course-admin/corrections';
import { dayText, yearOrDayFirst } from '#protocol/dates';

/** An assignment as a row of the list. */
export interface CourseAssignmentStatusRow extends AssignedCourse {
  readonly UserCode: string;
  readonly UserName: string;
}

export function assignmentRows(reply: AssignmentsReply | null): CourseAssignmentStatusRow[] {
  return withRecords(reply?.users, reply?.assignedCourses).map(([user, course]) => ({
    Ref_User_ID: course.Ref_User_ID,
    UserCode: user.UserCode ?? '',
    UserName: user.FirstName ?? '',
    Ref_Assignment_ID: course.Ref_Assignment_ID,
    CourseName: course.CourseName,
    CourseType: course.CourseType,
    CourseStatus: course.CourseStatus,
    AssessmentStatus: course.AssessmentStatus,
    TotalAccessTime: readSpan(course.TotalAccessTime),
    CourseCompletionDate: course.CourseCompletionDate,
  }));
}

/** The choice that leaves a status as it is. */
export const unchanged = 'Select';

export const noValues = {
  courseStatus: unchanged,
  assessmentStatus: unchanged,
  /** The form's days are written "2026-03-09"; "" stands for none. */
  completionDate: '',
  lastAccessDate: '',
  /** Hours and minutes, maybe seconds: "9:05" or "09:05:07". */
  totalAccessTime: '',
  rawScore: '',
  reason: '',
};

export const clockPattern = /^\d{1,2}:[0-5]?\d(:[0-5]?\d)?$/;

/** "9:05" as "09:05:00". */
function wholeSpan(text: string): string {
  const [hours = '', minutes = '', seconds = ''] = text.split(':');
  return [hours, minutes, seconds].map((part) => part.padStart(2, '0')).join(':');
}

/** A span such as "21:05:07". The service may write it as a time of day, "9:05:07 PM". */
function readSpan(text: string | undefined): string | undefined {
  const [, hours, rest = '', half = ''] = /^(\d+)(:.+) ([ap])m$/i.exec(text ?? '') ?? [];
  if (!hours) return text;
  return wholeSpan(`${(Number(hours) % 12) + (/p/i.test(half) ? 12 : 0)}${rest}`);
}

/** Its numbers, to compare it: "9:05" and "09:05:00" are one span. */
function partsOf(text = ''): string {
  const [hours = 0, minutes = 0, seconds = 0] = (text.match(/\d+/g) ?? []).map(Number);
  return String([hours, minutes, seconds]);
}

/** Whether an assignment shows these values, as far as the list tells them. */
export function hasValues(row: CourseAssignmentStatusRow, values: typeof noValues): boolean {
  const isStatus = (wanted: string, status?: string) =>
    wanted === unchanged || readStatus(wanted).text === readStatus(status).text;
  const completed = yearOrDayFirst(row.CourseCompletionDate ?? ''); // none while it is in progress
  return (
    isStatus(values.courseStatus, row.CourseStatus) &&
    isStatus(values.assessmentStatus, row.AssessmentStatus) &&
    partsOf(row.TotalAccessTime) === partsOf(values.totalAccessTime) &&
    (!completed || dayText(completed) === values.completionDate)
  );
}

/** The request that saves these values for each of the assignments. */
export function missingData(
  DomainID: number,
  assignments: readonly Pick<AssignedCourse, 'Ref_Assignment_ID'>[],
  values: typeof noValues,
): MissingCourseDataRow[] {
  const status = (text: string) => (text === unchanged ? '' : text);
  return assignments.map(({ Ref_Assignment_ID }) => ({
    DomainID,
    Ref_Assignment_ID,
    CourseStatus: status(values.courseStatus),
    AssessmentStatus: status(values.assessmentStatus),
    RawScore: values.rawScore,
    TotalAccessTime: wholeSpan(values.totalAccessTime),
    LastAccessedDate: values.lastAccessDate.replaceAll('-', '/'),
    CourseCompletionDate: values.completionDate.replaceAll('-', '/'),
    Reason: values.reason,
  }));
}
