import { type ReportField, requestNames } from '#data/reports/report-fields';
import type { FlatReportFilter } from '#data/reports/report-filter-util';
import type { CourseSearchCriteria } from '#protocol/course-admin/courses';

/** The filters for courses, in the order of the request. */
const fields = [
  'TopicIDs',
  'CategoryIDs',
  'CourseType',
  'CompetencyType',
  'Competency',
  'Proficiency',
  'LearningInterventionGroupIDs',
  'Level',
  'Catalogue',
  'Mandatory',
  'CourseStatus',
  'CourseIDs',
  'RefCourseIDs',
  'LanguageIDs',
  'Keywords',
  'Orientation',
  'Compatibility',
  'Rating',
  'ManagerFeedback',
  'UserFeedback',
  'CertificateAvailable',
  'StartDate',
  'EndDate',
  'DurationFrom',
  'DurationTo',
] as const satisfies readonly (keyof CourseSearchCriteria)[];

/** Filters that are always sent empty. */
const unused = { Keywords: '', StartDate: '', EndDate: '' };

/** Whether the search can use a filter, since reports have others as well. */
export function narrowsCourses(field: ReportField): boolean {
  return requestNames(field).some(
    (name) => !(name in unused) && fields.some((one) => one === name),
  );
}

/**
 * The search request for the values of the filters. Filters that the tenant doesn't have are left
 * out.
 */
export function courseCriteria(DomainID: number, filters: FlatReportFilter): CourseSearchCriteria {
  const wanted: FlatReportFilter = { ...filters, ...unused };
  const used = fields.filter((field) => wanted[field] !== undefined);
  const criteria = Object.fromEntries(used.map((field) => [field, wanted[field]]));
  return { DomainID, ...(criteria as typeof unused) };
}
