/*
 * Turns the courses of one user into report rows and narrows them by the filters of a request.
 * Records are collected first, for courses that were attempted or given, and then tested against
 * two tables of checks, one about the course and one about the result. Both tables are keyed by
 * the names of request fields, and only fields that carry a value are tested. The check of results
 * is exported by itself, so other rows with a status, a score and a last visit can follow the same
 * rules.
 */
import { allAttemptsOf } from '#demo-server/subjects/courses/all-attempts';
import { isLearnerOf, publishedOf } from '#demo-server/subjects/courses/published';
import { frameworkOf } from '#demo-server/subjects/competencies/framework';
import { type ReportedCourse, reportedCoursesOf } from '#demo-server/subjects/reports/filter-lists';
import type { Cell } from '#demo-server/subjects/reports/report-files';
import { isLike, isWithin } from '#demo-server/subjects/users/find-users';
import type { Account, Tenant } from '#demo-server/world';

/** A user's record in a course. */
interface CourseRecord {
  readonly course: ReportedCourse;
  /** The type of the competency that it teaches. */
  readonly competencyType: string;
  /**
   * Spelt "Not Started" with a space, though an attempt says NotStarted, because the status filter
   * compares whole words.
   */
  readonly status: string;
  /**
   * Empty when there is no score, which is not the same as a score of 0.
   */
  readonly score: number | '';
  /** The last visit, as the service writes it: 2026-03-09T14:05:00. */
  readonly accessed: string;
  readonly completed: string;
}

/** The day "09/03/2026" as the service writes it in reports. */
export function isoDay(day: string | null | undefined): string {
  // The parts are reversed to put the year first, and midnight is added since the input has no
  // time. A missing or empty day stays empty.
  return day ? `${day.split('/').reverse().join('-')}T00:00:00` : '';
}

/** The courses that somebody has begun, or was given since. */
function recordsOf(tenant: Tenant, account: Account): readonly CourseRecord[] {
  const published = publishedOf(tenant).courses;
  const attempts = allAttemptsOf(tenant);
  const { competencies } = frameworkOf(tenant);
  const typeOf = ({ competency }: ReportedCourse) =>
    competencies.find(({ Competency_Code }) => Competency_Code === competency)
      ?.Competency_Type_Code ?? '';
  return reportedCoursesOf(tenant).flatMap((course): CourseRecord[] => {
    const attempt = attempts.get(`${account.person.id} ${course.id}`);
    const seen = published.get(course.id)?.seen;
    // Without an attempt, a course counts only if it is published, has a start date and has this
    // user as a learner. Otherwise it gives no record, not even one that says Not Started.
    if (!attempt && !(seen?.courseStartDate && isLearnerOf(tenant, account, seen))) return [];
    const status = attempt && attempt.status !== 'NotStarted' ? attempt.status : 'Not Started';
    return [
      {
        course,
        competencyType: typeOf(course),
        status,
        score: attempt?.score ?? '',
        accessed: isoDay(attempt?.lastAccessed),
        completed: isoDay(attempt?.completed),
      },
    ];
  });
}

/**
 * Compares whole entries as text: 1 is found in "1,2" but not in "12,20". Entries aren't trimmed,
 * so "1, 2" doesn't contain 2.
 */
const oneOf = (ids: string, id: number | string | undefined) => ids.split(',').includes(String(id));

/** For each filter, whether a record passes it. */
const filters: Readonly<Record<string, (record: CourseRecord, wanted: string) => boolean>> = {
  TopicIDs: ({ course }, ids) => oneOf(ids, course.topicID),
  RefCourseIDs: ({ course }, ids) => oneOf(ids, course.id),
  CategoryIDs: ({ course }, ids) => oneOf(ids, course.categoryID),
  LearningInterventionGroupIDs: ({ course }, ids) => oneOf(ids, course.groupID),
  LanguageIDs: ({ course }, ids) => oneOf(ids, course.languageID),
  CompetencyType: ({ competencyType }, codes) => oneOf(codes, competencyType),
  Competency: ({ course }, codes) => oneOf(codes, course.competency),
  Proficiency: ({ course }, codes) => oneOf(codes, course.proficiency),
  UserFeedback: ({ course }, ids) => oneOf(ids, course.feedbackID),
  ManagerFeedback: ({ course }, ids) => oneOf(ids, course.feedbackID),
  CourseType: ({ course }, types) => oneOf(types, course.type),
  Level: ({ course }, level) => course.level === level,
  // Words other than Yes ask for courses that aren't mandatory. "All" doesn't get this far, since
  // wantedBy drops it.
  Mandatory: ({ course }, word) => course.isMandatory === (word === 'Yes'),
  DurationFrom: ({ course }, minutes) => course.minutes >= Number(minutes),
  DurationTo: ({ course }, minutes) => course.minutes <= Number(minutes),
  Keywords: ({ course }, words) => words.split(',').some((word) => isLike(course.name, word)),
};

type Done = Pick<CourseRecord, 'accessed' | 'score' | 'status'>;

const recordFilters: Readonly<Record<string, (record: Done, wanted: string) => boolean>> = {
  UserCourseStatus: ({ status }, words) => oneOf(words, status),
  LastAccessedDate: ({ accessed }, range) => isWithin(accessed, range),
  // The test for "" comes first because JavaScript would compare it as 0 and let it pass a lower
  // bound of 0. So a record without a score fails once either bound is set.
  FromScore: ({ score }, least) => score !== '' && score >= Number(least),
  ToScore: ({ score }, most) => score !== '' && score <= Number(most),
};

/** Whether a record passes the request's filters for records. */
export const isWantedRecord = (record: Done, request: Readonly<Record<string, Cell>>): boolean =>
  wantedBy(recordFilters, request).every((passes) => passes(record));

/** The filters that a request has set. "All" and "" limit nothing. */
function wantedBy<Item>(
  filters: Readonly<Record<string, (record: Item, wanted: string) => boolean>>,
  request: Readonly<Record<string, Cell>>,
) {
  return Object.entries(filters).flatMap(([key, passes]) => {
    // Made text before it is tested, so the number 0 becomes "0" and still counts as a filter that
    // is set.
    const value = String(request[key] ?? '');
    return value && value !== 'All' ? [(record: Item) => passes(record, value)] : [];
  });
}

/** The records of a user that pass every filter of the request. */
export function courseRows(
  tenant: Tenant,
  account: Account,
  request: Readonly<Record<string, Cell>>,
) {
  const wanted = wantedBy(filters, request);
  return recordsOf(tenant, account)
    .filter((record) => wanted.every((passes) => passes(record)))
    .filter((record) => isWantedRecord(record, request))
    .map(({ course, status, score, accessed, completed }) => ({
      CourseName: course.name,
      CourseType: course.type,
      CourseStatus: status,
      Score: score,
      LastAccessedDate: accessed,
      CourseCompletionDate: completed,
    }));
}
