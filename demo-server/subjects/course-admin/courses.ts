/*
 * Saves, reads, activates and deletes courses in the tenant's published map, keyed by course id.
 * Each entry pairs the administrators' record with the view that learners see, and a save has to
 * renew both together. Saving checks for faults before it writes, then updates the map, the
 * ratings still to come and the equivalents. Deletion also looks at learners and learning paths,
 * so that nothing in use disappears.
 */
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { startFileOf } from '#demo-server/subjects/course-admin/packages';
import { changedView, learnerFields } from '#demo-server/subjects/courses/learner-view';
import {
  hasCourse,
  learnersOf,
  type PublishedCourse,
  publishedOf,
} from '#demo-server/subjects/courses/published';
import {
  equivalentsOf,
  keepEquivalents,
} from '#demo-server/subjects/learning-path-admin/equivalence-store';
import { unratedOf } from '#demo-server/subjects/courses/ratings';
import type { Call, Tenant } from '#demo-server/world';
import type { AdminCourseRecord, StoredCourse } from '#protocol/course-admin/courses';
import { numberOf } from '#protocol/number-of';

/** The day to store for "03-31-2024 11:59 PM" or "2024-03-31T12:00:00.000Z"; NaN for no date. */
function storedDay(sent: string): string {
  // An empty text stays empty and means no date, which differs from the text "NaN" for one that
  // cannot be read.
  if (!sent) return '';
  // "03-31-2024 11:59 PM" gives "2024-03-31T00:00:00"; other texts count by their first ten
  // characters, and month 13 ends as "NaN".
  const [, month, day, year] = /^(\d\d)-(\d\d)-(\d{4}) 11:59 PM$/.exec(sent) ?? [];
  const text = year ? `${year}-${month}-${day}` : sent.slice(0, 10);
  return Number.isNaN(Date.parse(text)) ? 'NaN' : `${text}T00:00:00`;
}

/**
 * Returns the code of the first fault found, or undefined if the course may be saved.
 */
function faultOf(tenant: Tenant, course: AdminCourseRecord): string | undefined {
  const [start, end] = [storedDay(course.courseStartDate), storedDay(course.courseEndDate)];
  // The stored form sorts as text in the order of time, so a plain comparison works. Equal days
  // are allowed, and an empty end means no end. A missing start passes here and is caught as a
  // required field below.
  if ([start, end].includes('NaN') || (end && end < start)) return 'DATEINVALID';
  const texts = [course.courseName, course.courseID, course.courseDescription];
  if (texts.some((text) => /<script/i.test(text))) return 'INVALIDINPUT';
  const { categoryID, courseTypeID, CourseTime, languageID, topicID } = course;
  const needed = [course.courseName, course.courseID, categoryID, courseTypeID, CourseTime];
  const file = course.isScorm ? course.coursePath : course.singleCourseFilePath;
  if (![...needed, languageID, topicID, start, file].every(Boolean)) return 'FIELDREQUIRED';
  // Leaves out the course itself, which could otherwise not be saved under its own unchanged name.
  const others = [...publishedOf(tenant).courses.values()].filter(
    ({ seen }) => seen.id !== numberOf(course.ref_CourseID),
  );
  const isTaken = (field: 'courseID' | 'courseName') =>
    others.some(({ record }) => record[field]?.toLowerCase() === course[field].toLowerCase());
  if (isTaken('courseID')) return 'COURSEIDALREADYEXISTS';
  return isTaken('courseName') ? 'COURSENAMEALREADYEXISTS' : undefined;
}

/** Saves a course. Learners see the change with their next request. */
export function saveCourse(call: Call): string {
  const { tenant, world } = call;
  const sent = call.body as AdminCourseRecord;
  const fault = faultOf(tenant, sent);
  if (fault) return fault;
  const { courses } = publishedOf(tenant);
  // Takes out the fields that the record does not keep under these names; the rest is copied as
  // sent.
  const { CourseTime, isPackageUpdate, managerFeedBackIDs, managerFeedBackPeriods, ...fields } =
    sent;
  const periods = managerFeedBackPeriods.split(',');
  // Splitting an empty text gives one empty entry, which would otherwise become a form without an
  // id.
  const forms = managerFeedBackIDs.split(',').filter(Boolean);
  const known = courses.get(numberOf(sent.ref_CourseID));
  // A new course gets the highest id plus one, so 902 is followed by 903. The extra 0 makes the
  // first id 1 when the map is empty.
  const id = known?.seen.id ?? Math.max(0, ...courses.keys()) + 1;
  const record: StoredCourse = {
    ...fields,
    ref_CourseID: id,
    courseTime: CourseTime,
    courseStartDate: storedDay(sent.courseStartDate),
    courseEndDate: storedDay(sent.courseEndDate),
    courseStartFile: startFileOf({ world }, sent.coursePath) ?? sent.courseStartFile,
    isMobile: Number(sent.isMobile),
    isOffline: Number(sent.isOffline),
    ManagerFeedBack: forms.map((ManagerFeedBackID, i) => ({
      ManagerFeedBackID,
      ManagerFeedBackPeriod: periods[i] ?? '',
    })),
  };
  // The new view is worked out before the entry is replaced, so changed() still finds the old
  // state in the map.
  courses.set(id, { record, seen: known ? changed(tenant, known, record) : created(id, record) });
  if (!known) unratedOf(tenant).add(`ELEARN ${id}`);
  keepEquivalents(tenant, 'Elearn', id, sent.equivalence);
  return known ? 'COURSEMODIFIED' : 'COURSEADDED';
}

/** Changes a course for its learners. They keep it, even if the catalogue offers it from now on. */
function changed(tenant: Tenant, { record, seen }: PublishedCourse, after: StoredCourse) {
  const view = changedView(seen, { ...record, courseEndDate: endOf(record) }, after);
  // A list of learners is fixed just once, when the offer changes and none exists yet. Even an
  // empty list counts as existing.
  if (view.isOffered === seen.isOffered || seen.learners) return view;
  const codes = tenant.accounts.map(({ person }) => person.UserCode);
  // Asks with the old view on purpose: those who had the course before the change are the ones who
  // keep it.
  return { ...view, learners: codes.filter((code) => hasCourse(tenant, code, seen)) };
}

/**
 * The empty name and topic 0 come before the learner fields, which may replace them. The fields
 * after them are set for each new course, with an empty list of learners.
 */
function created(id: number, record: StoredCourse) {
  const today = new Date().toISOString().slice(0, 10).split('-').reverse().join('/');
  return {
    id,
    name: '',
    topicId: 0,
    ...learnerFields(record),
    courseCreateDate: today,
    IsCourseExpired: 'No',
    LearningPathIDs: '',
    learners: [],
  };
}

/** A course's last day; "" for none, which the service writes as "1900-01-01". */
const endOf = ({ courseEndDate = '' }: StoredCourse) =>
  courseEndDate.startsWith('1900') ? '' : courseEndDate;

/**
 * Returns a list of one course, or an empty one for an unknown id. The learner count is worked out
 * on each call and not stored.
 */
export function courseDetails({ origin, query, tenant }: Call): StoredCourse[] {
  const course = publishedOf(tenant).courses.get(Number(query.get('Ref_Course_ID')));
  if (!course) return [];
  const { record, seen } = course;
  const path = record.singleCourseFilePath;
  return [
    {
      ...record,
      ...equivalentsOf(tenant, 'Elearn', seen.id),
      assignedUserCount: learnersOf(tenant, seen).length,
      courseEndDate: endOf(record) || '1900-01-01',
      singleCourseFilePath:
        typeof path === 'string' ? path.replace('{host}', new URL(origin).host) : '',
    },
  ];
}

/** Activates, deactivates or deletes each course in the query's list. */
export function changeStatus({ query, tenant }: Call): object[] {
  const { courses } = publishedOf(tenant);
  // Ids that are not in the map are skipped without a message.
  const chosen = (query.get('RefCourseID') ?? '').split(',').flatMap((id) => {
    const course = courses.get(Number(id));
    return course ? [course] : [];
  });
  if (query.get('Flag') === 'CourseDelete') {
    // One course in use blocks the whole list, so a deletion happens completely or not at all.
    const isInUse = chosen.some(
      ({ seen }) => learnersOf(tenant, seen).length > 0 || isStep(tenant, seen.id),
    );
    if (isInUse || !chosen.length) return [{ CourseDelete: '0' }];
    for (const { seen } of chosen) courses.delete(seen.id);
    return [{ CourseDelete: '1' }];
  }
  const courseActive = query.get('IsActive') === '1';
  const word = courseActive ? 'activated' : 'deactivated';
  // Stores a copy with the new status, so the old record still tells below whether anything
  // changed.
  const messages = chosen.map(({ record, seen }) => {
    courses.set(seen.id, { seen, record: { ...record, courseActive } });
    return record.courseActive === courseActive
      ? `${record.courseID} is already ${word}`
      : `${record.courseID} ${word} successfully`;
  });
  return [{ CourseStatus: messages.join(',') }];
}

/**
 * The kind has to match as well, since the number alone does not say that a step is a course.
 */
const isStep = (tenant: Tenant, id: number) =>
  [...pathsOf(tenant).values()].some(({ steps }) =>
    steps.some(([kind, step]) => kind === 'ELEARNING' && step === id),
  );
