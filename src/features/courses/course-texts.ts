import type { Say } from '#core/say';
import { getCourseType } from '#data/courses/course-type';
import { readStatus } from '#data/courses/status';
import type { CourseRecord } from '#protocol/courses/paths';
import { monthFirst, readableDay, yearOrDayFirst } from '#protocol/dates';
import type { Sign } from '#ui/learner-list/signs';
import { isExpired } from './course-reader';

/** Type and duration of a course: "Interactive Course, 25 minutes". */
export function courseAbout(course: CourseRecord, say: Say): string {
  const minutes = Number(course.Course_Time);
  const length = minutes ? say('MINUTES', { count: minutes }) : '';
  const type = getCourseType(course.type);
  return [say(type), length].filter(Boolean).join(', ');
}

/**
 * Whether the assessment before the course is done. An equivalent counts, too, where that is
 * allowed.
 */
export function isPreAssessmentDone(
  { PreAssessmentName, PreAssessmentstatus = '' }: CourseRecord,
  countsEquivalent: boolean,
): boolean {
  if (!PreAssessmentName || ['passed', 'completed'].includes(PreAssessmentstatus)) return true;
  return countsEquivalent && PreAssessmentstatus.toLowerCase() === 'equivalent completed';
}

export function signsOf(course: CourseRecord, isReady: boolean): readonly Sign[] {
  return [
    isExpired(course) ? 'expired' : isReady ? 'available' : 'locked',
    ...(course.LearningPathIDs ? (['path'] as const) : []),
    ...(course.PreAssessmentName ? (['preAssessment'] as const) : []),
    ...(course.post_assessmentLaunchURL ? (['finalAssessment'] as const) : []),
  ];
}

/** The text beside the status: why the course can't start yet, otherwise a date. */
export function courseNote(course: CourseRecord, isReady: boolean, say: Say): string | undefined {
  const { CourseCompletionDate, CourseExpiredOn, courseStatus, PreAssessmentName } = course;
  if (isExpired(course)) return say('EXPIRED');
  if (readStatus(courseStatus).progress === 'done') return CourseCompletionDate ?? undefined;
  if (!isReady) return say('PRE_ASSESSMENT_OPEN', { name: PreAssessmentName });
  return CourseExpiredOn ? say('UNTIL_DAY', { day: CourseExpiredOn }) : undefined;
}

/**
 * The day of the learner's last visit. Courses on phones also have a time, and write the month
 * first.
 */
export function lastOpened(course: Pick<CourseRecord, 'lastAccessedDate'>): string {
  const text = course.lastAccessedDate ?? '';
  const isFromPhone = /^\d+\/\d+\/\d+ \d+:\d+:\d+ [AP]M$/.test(text);
  return readableDay(isFromPhone ? monthFirst(text) : yearOrDayFirst(text), 1) || text;
}
