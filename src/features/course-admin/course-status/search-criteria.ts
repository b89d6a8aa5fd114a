import type { CourseSearchCriteria } from '#protocol/course-admin/courses';

/** The filters in an address; undefined if it has none. */
export function criteriaIn(text: string): CourseSearchCriteria | undefined {
  try {
    const value: unknown = JSON.parse(text);
    const isRecord = typeof value === 'object' && value !== null && !Array.isArray(value);
    return isRecord ? (value as CourseSearchCriteria) : undefined;
  } catch {
    return undefined;
  }
}
