import type { FoundCourse } from '#protocol/course-admin/courses';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { otherColumns } from '#ui/admin-grid/other-columns';

/** Courses found: the server decides what it tells of one beside its code. */
export function courseColumns(
  courses: readonly FoundCourse[],
  opens?: GridColumn<FoundCourse>['opens'],
): GridColumn<FoundCourse>[] {
  return [
    { field: 'Course_ID', title: 'COURSE_CODE', opens },
    ...otherColumns(courses, 'Course_ID'),
  ];
}
