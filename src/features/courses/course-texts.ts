import type { TranslateService } from '@ngx-translate/core';
import type { CourseRecord } from '#protocol/courses';
import { progressOf } from './course-filters';

/** What a type of course is called. */
export function getCourseType(type = ''): string {
  return type === 'SCORM Course' ? 'Interactive Course' : type;
}

/** Type and length: "Interactive Course, 25 minutes". */
export function courseAbout(course: CourseRecord, translate: TranslateService): string {
  const minutes = Number(course.Course_Time);
  const length = minutes ? (translate.instant('MINUTES', { count: minutes }) as string) : undefined;
  const type = getCourseType(course.type);
  return [type && (translate.instant(type) as string), length].filter(Boolean).join(', ');
}

/** The key of the status word. */
export function statusText({ courseStatus }: CourseRecord): string {
  const texts = { open: 'NOT_STARTED', begun: 'IN_PROGRESS', done: 'COMPLETED', missed: 'FAILED' };
  const progress = progressOf(courseStatus);
  return progress ? texts[progress] : (courseStatus ?? '');
}
