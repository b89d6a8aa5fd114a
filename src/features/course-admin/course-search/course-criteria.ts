import type { ReportField } from '#data/reports/report-fields';
import type { FlatReportFilter } from '#data/reports/report-filter-util';
import type { CourseSearchCriteria } from '#protocol/course-admin/courses';

/** Filters that narrow courses, in the order in which the server takes them. */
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

/** These narrow nothing, whatever somebody has entered. */
const unused = { Keywords: '', StartDate: '', EndDate: '' };

/** Whether the search heeds the filter at all; reports have others beside it. */
export function narrowsCourses({ data, name, type }: ReportField): boolean {
  const keys = type === 'text-range' ? data.map(({ id }) => id) : [name];
  return keys.some((key) => !(key in unused) && fields.some((field) => field === key));
}

/** Courses as the filters describe them; what the tenant doesn't filter by is left out. */
export function courseCriteria(DomainID: number, filters: FlatReportFilter): CourseSearchCriteria {
  const wanted: FlatReportFilter = { ...filters, ...unused };
  const used = fields.filter((field) => wanted[field] !== undefined);
  const criteria = Object.fromEntries(used.map((field) => [field, wanted[field]]));
  return { DomainID, ...(criteria as typeof unused) };
}
