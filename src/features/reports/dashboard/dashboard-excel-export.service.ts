/*
 * Exports the dashboard's course rows by renaming their members and leaving the writing to the
 * general sheet service. It overrides two steps of that service: one prepares records and columns,
 * the other sets the name of the file.
 */
import { Service } from '@angular/core';
import type { CourseOrgRow } from '#protocol/reports/dashboard';
import { SheetExportService } from '#ui/sheets/excel-export.service';
import type { SheetRecord } from '#ui/sheets/report-sheet';

/**
 * The keys must match the members of a row exactly, since an unmatched member keeps its raw name.
 * The order here is the order of the columns.
 */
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
 * Exports a row for each course. Known columns stand first, others follow under the names of their
 * members.
 */
@Service()
export class DashboardExcelExportService extends SheetExportService {
  override exportAsExcelFile(rows: readonly CourseOrgRow[], name: string): Promise<void> {
    const records = rows.map((row): SheetRecord =>
      Object.fromEntries(
        Object.entries(row).map(([field, value]) => [heads[field] ?? field, value]),
      ),
    );
    // The heads are passed separately because a record's own order is that of the reply's members.
    return super.exportAsExcelFile(records, name, Object.values(heads));
  }

  /**
   * The time in milliseconds keeps later exports apart: "Courses" becomes something like
   * "Courses_export_1700000000000".
   */
  override saveAsExcelFile(content: Blob, name: string): Promise<void> {
    return super.saveAsExcelFile(content, `${name}_export_${Date.now()}`);
  }
}
