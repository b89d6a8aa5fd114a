import { bestScore, isMissing } from '#protocol/course-run/offline-run';
import { isFinal } from '#protocol/course-run/scorm-attempt';
import type { ScormTableRow, UserCourseStatusRow } from '#protocol/courses/device-records';

type Score = string | number | null | undefined;

/**
 * Joins an attempt that waits with what the server holds, so that sending it lowers no status or
 * score. The place that the learner has reached on this phone counts. If he has only opened the
 * course here, the server's stays: it may be a newer one.
 */
export function caughtUp(row: ScormTableRow, told: ScormTableRow | undefined): ScormTableRow {
  if (!told) return row;
  const isDone = isFinal(told.LessonStatus ?? '') && !isFinal(row.LessonStatus ?? '');
  const { LessonLocation, SuspendData } = told;
  return {
    ...row,
    ...(row.isIdle && { LessonLocation, SuspendData }),
    ...(isDone && { LessonStatus: told.LessonStatus }),
    ...(isBetter(told.RawScore, row.RawScore) && { RawScore: told.RawScore }),
  };
}

/** The status of an attempt's course, which is never behind the attempt. */
export function statusOver(status: UserCourseStatusRow, row: ScormTableRow): UserCourseStatusRow {
  const isDone = isFinal(row.LessonStatus ?? '') && !isFinal(status.Course_Status ?? '');
  return {
    ...status,
    ...(isDone && { Course_Status: 'Completed' }),
    ...(isBetter(row.RawScore, status.RawScore) && { RawScore: row.RawScore }),
  };
}

function isBetter(one: Score, other: Score): boolean {
  return !isMissing(one) && String(bestScore(other, String(one))) !== String(other);
}
