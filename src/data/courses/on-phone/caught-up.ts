import { markOf } from '#protocol/course-run/gone-on';
import { bestScore, isMissing } from '#protocol/course-run/offline-run';
import { isFinal } from '#protocol/course-run/scorm-attempt';
import type { ScormTableRow, UserCourseStatusRow } from '#protocol/courses/device-records';

/*
 * A learner may go on elsewhere while his phone still has a run to send. Unlike a browser, a phone
 * begins courses without asking the server, so what that holds may also be older than the run.
 */

type Score = string | number | null | undefined;

const placeIn = ({ LessonLocation, SuspendData }: ScormTableRow) => ({
  LessonLocation,
  SuspendData,
});

function markIn({ LessonLocation, SuspendData }: ScormTableRow): string {
  return markOf({ lesson_location: LessonLocation, suspend_data: SuspendData });
}

/** Whether the server can have this place from this phone, or has none. */
function isOwn(row: ScormTableRow, mark: string): boolean {
  return !mark || mark === markIn(row) || Boolean(row.known?.includes(mark));
}

/** An attempt as the server has just told it. */
export function asTold(news: ScormTableRow, known: ScormTableRow['known']): ScormTableRow {
  const at = Date.now();
  return { ...news, known, toldAt: at, told: { mark: markIn(news), at } };
}

/** An attempt that waits, when the server tells of it: notes where the learner is there. */
export function heard(row: ScormTableRow, news: ScormTableRow): ScormTableRow {
  const at = Date.now();
  const mark = markIn(news);
  const told = row.told?.mark === mark ? row.told : { mark, at };
  return { ...row, told, ...(isOwn(row, mark) && { toldAt: at }) };
}

/** An attempt without what the server's answers change in it. */
export function withoutNews(row: ScormTableRow): ScormTableRow {
  return { ...row, told: undefined, toldAt: undefined };
}

/** What an attempt notes when a run that began at `base` has moved on. */
export function movedFrom(base: ScormTableRow, latest: ScormTableRow, learntAt: number) {
  const { told, toldAt = 0 } = latest;
  const known = [...(base.known ?? []), markIn(base)];
  // He has learned here after that was told, so it is older.
  const isOlder = told && told.at < learntAt;
  if (isOlder) known.push(told.mark);
  return {
    known: known.slice(-10),
    learntAt,
    ...(isOlder && { toldAt: Math.max(toldAt, told.at) }),
  };
}

/** Whether the learner has probably been at the server's place since he learned on this phone. */
function hasGoneOn(row: ScormTableRow, news: ScormTableRow): boolean {
  const { known, learntAt, toldAt = 0 } = row;
  if (!known || !learntAt || isOwn(row, markIn(news))) return false;
  // It happened before the run or after it: likelier in the longer of the two times.
  return Date.now() - learntAt > learntAt - toldAt;
}

/** Joins an attempt that waits with what the server holds, so that sending it undoes nothing. */
export function caughtUp(row: ScormTableRow, told: ScormTableRow | undefined): ScormTableRow {
  if (!told) return row;
  const isDone = isFinal(told.LessonStatus ?? '') && !isFinal(row.LessonStatus ?? '');
  return {
    ...row,
    ...((row.isIdle || hasGoneOn(row, told)) && placeIn(told)),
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
