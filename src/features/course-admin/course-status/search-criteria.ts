import type { CourseSearchCriteria } from '#protocol/course-admin/courses';

/** The criteria in an address; undefined for what is none. */
export function criteriaIn(text: string): CourseSearchCriteria | undefined {
  try {
    const value: unknown = JSON.parse(text);
    const isRecord = typeof value === 'object' && value !== null && !Array.isArray(value);
    return isRecord ? (value as CourseSearchCriteria) : undefined;
  } catch {
    return undefined;
  }
}
