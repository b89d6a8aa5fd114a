/*
 * Searches a tenant's published courses for administrators. The request's fields become filters,
 * each filter is looked up by its name in a table of tests, and a course has to pass all that
 * apply. The tests read the stored record, while the name, id and type of a result row come from
 * the learners' view of the same course. A request that names just its domain skips the filters
 * and gets a short list of names.
 */
import { type PublishedCourse, publishedOf } from '#demo-server/subjects/courses/published';
import { levels, typeNames } from '#demo-server/subjects/courses/learner-view';
import { catalogueOf } from '#demo-server/subjects/competencies/framework';
import { reportedCourses } from '#demo-server/subjects/reports/filter-lists';
import type { Call, Tenant } from '#demo-server/world';
import type { FoundCourse, StoredCourse } from '#protocol/course-admin/courses';
import { numberOf } from '#protocol/number-of';

function rowOf(tenant: Tenant, { record, seen }: PublishedCourse): FoundCourse {
  const topic = publishedOf(tenant).topics.find(({ id }) => id === record.topicID);
  // Turns "2099-01-01T00:00:00" into "01/01/2099". Dates in 1900 stand for no date and give an
  // empty text, as does a missing one.
  const day = (text = '') =>
    text.startsWith('1900') ? '' : text.slice(0, 10).split('-').reverse().join('/');
  return {
    ref_Course_ID: seen.id,
    Course_ID: record.courseID ?? '',
    Course_Name: seen.name,
    Topic_Name: topic?.name ?? '',
    Course_Type: seen.type ?? '',
    Start_Date: day(record.courseStartDate),
    End_Date: day(record.courseEndDate),
    Status: record.courseActive ? 'Active' : 'Inactive',
  };
}

/** Whether a filter is empty or "All", and so limits nothing. */
export const isFree = (wanted: string) => ['', 'ALL'].includes(wanted.toUpperCase());
/** Whether the value is one of a list that is joined by ",". */
export const oneOf = (wanted: string, value: unknown) =>
  wanted.toLowerCase().split(',').includes(String(value).toLowerCase());
/**
 * Words other than YES, 1 and TRUE count as a no, and a no is a filter too: "No" passes just the
 * courses whose value is unset or 0.
 */
const yes = (wanted: string, value: unknown) =>
  ['YES', '1', 'TRUE'].includes(wanted.toUpperCase()) === Boolean(value);
/**
 * Courses without competencies give an empty list, so they fail the competency filters instead of
 * throwing.
 */
const competencies = ({ ModuleCompetency = [] }: StoredCourse) => ModuleCompetency;

/** For each filter, whether a course passes it. */
const criteria: Readonly<
  Record<string, (course: StoredCourse, wanted: string, tenant: Tenant) => boolean>
> = {
  // Compares whole entries as text: "1,12" finds topics 1 and 12, but not 2.
  TopicIDs: ({ topicID }, wanted) => oneOf(wanted, topicID),
  CategoryIDs: ({ categoryID }, wanted) => oneOf(wanted, categoryID),
  LanguageIDs: ({ languageID }, wanted) => oneOf(wanted, languageID),
  RefCourseIDs: ({ ref_CourseID }, wanted) => oneOf(wanted, ref_CourseID),
  CourseIDs: ({ courseID }, wanted) => oneOf(wanted, courseID),
  // Accepts the type's name as well as its number.
  CourseType: ({ courseTypeID = 0 }, wanted) =>
    oneOf(wanted, typeNames[courseTypeID]) || oneOf(wanted, courseTypeID),
  // Level numbers start at 1 and the list of names at 0, hence the subtraction.
  Level: ({ courseLevelID = 0 }, wanted) =>
    oneOf(wanted, levels[courseLevelID - 1]) || oneOf(wanted, courseLevelID),
  // The record holds the type's name but the filter holds codes, so the tenant's catalogue
  // translates the name first.
  CompetencyType: (course, wanted, tenant) =>
    competencies(course).some(({ CompetencyType }) => {
      const types = catalogueOf(tenant).competencyType;
      const type = types.find(({ competencyTypeName }) => competencyTypeName === CompetencyType);
      return oneOf(wanted, type?.competencyTypeCode);
    }),
  LearningInterventionGroupIDs: ({ ref_CourseID }, wanted) =>
    oneOf(wanted, reportedCourses.find(({ id }) => id === ref_CourseID)?.groupID),
  Competency: (course, wanted) =>
    competencies(course).some(({ CompetencyCode }) => oneOf(wanted, CompetencyCode)),
  // Both sides are lists here: a course with "P1,P3" passes the filter "P2,P3", because one shared
  // code is enough.
  Proficiency: (course, wanted) =>
    competencies(course).some(({ ProficiencyCode }) =>
      ProficiencyCode.split(',').some((code) => oneOf(wanted, code)),
    ),
  Catalogue: ({ isCatalogue }, wanted) => yes(wanted, isCatalogue),
  Mandatory: ({ courseMandatory }, wanted) => yes(wanted, courseMandatory),
  CourseMandatory: ({ courseMandatory }, wanted) => yes(wanted, courseMandatory),
  CourseStatus: ({ courseActive }, wanted) => oneOf(wanted, courseActive ? 'Active' : 'Inactive'),
  Rating: ({ isRating }, wanted) => yes(wanted, isRating),
  CertificateAvailable: ({ isCertificate }, wanted) => yes(wanted, isCertificate),
  UserFeedback: ({ ref_FF_ID }, wanted) => oneOf(wanted, ref_FF_ID),
  ManagerFeedback: ({ ManagerFeedBack = [] }, wanted) =>
    ManagerFeedBack.some(({ ManagerFeedBackID }) => oneOf(wanted, ManagerFeedBackID)),
  // Both duration limits are inclusive, so 30 to 30 finds courses of exactly 30.
  DurationFrom: ({ courseTime }, wanted) => numberOf(courseTime) >= Number(wanted),
  DurationTo: ({ courseTime }, wanted) => numberOf(courseTime) <= Number(wanted),
  // A course that is both mobile and offline passes with either word.
  Compatibility: ({ isMobile, isOffline }, wanted) =>
    (Boolean(isMobile) && oneOf(wanted, 'Mobile Only')) ||
    (Boolean(isOffline) && oneOf(wanted, 'Mobile Offline')),
  Course_ID: ({ courseID = '' }, wanted) => courseID.toLowerCase().includes(wanted.toLowerCase()),
  CourseName: ({ courseName = '' }, wanted) =>
    courseName.toLowerCase().includes(wanted.toLowerCase()),
  CompetencyName: (course, wanted) =>
    competencies(course).some(({ CompetencyName }) =>
      CompetencyName.toLowerCase().includes(wanted.toLowerCase()),
    ),
};

/** The courses that pass all filters of a request. */
export function wantedCourses(tenant: Tenant, request: object): PublishedCourse[] {
  // Null becomes an empty text and so limits nothing. Fields without a test, such as DomainID,
  // have to be dropped here: their lookup below would give undefined, and no course would pass.
  const wanted = Object.entries(request)
    .map(([field, value]) => [field, String(value ?? '')] as const)
    .filter(([field, value]) => field in criteria && !isFree(value));
  // With no filters left, every() is true and all courses are returned.
  return [...publishedOf(tenant).courses.values()].filter(({ record }) =>
    wanted.every(([field, value]) => criteria[field]?.(record, value, tenant)),
  );
}

/** All courses with a few of their fields. */
function nameCourses(tenant: Tenant) {
  return [...publishedOf(tenant).courses.values()].map(({ record, seen }) => ({
    ref_Course_ID: seen.id,
    courseName: seen.name,
    isActive: Number(record.courseActive ?? false),
  }));
}

/**
 * Finds courses. The filters come in the body or in the query; without any, the courses have few
 * fields.
 */
export function findCourses({ body, query, tenant }: Call) {
  // The query has to consist of this one key; a second key leads to the full search and its longer
  // rows.
  if ([...query.keys()].join() === 'DomainID') return nameCourses(tenant);
  // The body is spread last, so it wins where both name the same filter. Object() turns a missing
  // body into an empty object.
  const wanted = { ...Object.fromEntries(query), ...Object(body) } as object;
  return wantedCourses(tenant, wanted).map((course) => rowOf(tenant, course));
}
