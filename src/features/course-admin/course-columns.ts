import type { FoundCourse } from '#protocol/course-admin/courses';
import { columnsOf, type GridColumn } from '#ui/admin-grid/grid-rows';

/** "User_Code" and "UserCode" as people write it. */
const readable = (name: string) => name.replaceAll('_', ' ').replace(/([a-z])([A-Z])/g, '$1 $2');

/** What the server tells beside the first column, but for what only computers read. */
export function otherColumns<Row extends object>(
  rows: readonly Row[],
  first: keyof Row & string,
): GridColumn<Row>[] {
  return columnsOf(rows)
    .filter(({ field }) => field !== first && !/^ref_|^domain/i.test(field))
    .map(({ field }, i) => ({
      field: field as keyof Row & string,
      name: readable(field),
      isSpare: i > 0 && !/status/i.test(field),
    }));
}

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
