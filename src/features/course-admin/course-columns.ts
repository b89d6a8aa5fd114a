import type { FoundCourse } from '#protocol/course-admin/courses';
import { columnsOf, type GridColumn } from '#ui/admin-grid/grid-rows';

/** Courses found: the server decides what it tells of one beside its code. */
export function courseColumns(
  courses: readonly FoundCourse[],
  opens?: GridColumn<FoundCourse>['opens'],
): GridColumn<FoundCourse>[] {
  return [
    { field: 'Course_ID', title: 'COURSE_CODE', opens },
    ...columnsOf(courses)
      .filter(({ field }) => field !== 'Course_ID' && !/^ref_|^domain/i.test(field))
      .map(({ field }, i) => ({
        field: field as keyof FoundCourse,
        name: field.replaceAll('_', ' '),
        isSpare: i > 0 && field !== 'Status',
      })),
  ];
}
