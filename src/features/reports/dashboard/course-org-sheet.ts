/*
 * Turns course rows into sheet records by renaming members to readable heads, and gives the list
 * of those heads for the column order.
 */
import type { CourseOrgRow } from '#protocol/reports/dashboard';
import type { SheetRecord } from '#ui/sheets/report-sheet';

const heads: Readonly<Record<string, string>> = {
  domainName: 'Domain Name',
  domainAbbr: 'Domain Abbrevation',
  courseTopic: 'Course Topic',
  courseCategory: 'Course Category',
  courseType: 'Course Type',
  courseName: 'Course Name',
  courseRating: 'Course Rating',
  manDays: 'Man Days for Course Completion',
  userCount: 'No. of Users Course Assigned',
  courseCompletedCount: 'No. of Users Course Completed',
  courseInCompletedCount: 'No. of Users Course Not Completed',
  courseNotAttemptedCount: 'No. of Users Course Not Attempted',
};

/**
 * Follows the order in which the heads are declared, so moving an entry there moves its column.
 */
export const courseOrgColumns = Object.values(heads);

/** The rows under the sheet's own heads; whatever else they tell follows under its own name. */
export function courseOrgRecords(rows: readonly CourseOrgRow[]): SheetRecord[] {
  // For example, { courseName: 'Fire', courseLevel: 2 } becomes { 'Course Name': 'Fire',
  // courseLevel: 2 }.
  return rows.map((row) =>
    Object.fromEntries(Object.entries(row).map(([name, value]) => [heads[name] ?? name, value])),
  );
}
