import type { FoundCourse } from '#protocol/course-admin/courses';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { otherColumns } from '#ui/admin-grid/other-columns';

/**
 * The columns for found courses. Only the course's code is certain, the server decides on the
 * others.
 */
export function courseColumns(
  courses: readonly FoundCourse[],
  opens?: GridColumn<FoundCourse>['opens'],
): GridColumn<FoundCourse>[] {
  return [
    { field: 'Course_ID', title: 'COURSE_CODE', opens },
    ...otherColumns(courses, 'Course_ID'),
  ];
}
