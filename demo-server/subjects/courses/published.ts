import { perTenant } from '#demo-server/memory';
import { demoTopics } from '#demo-server/subjects/assessments/demo-assessments';
import { assignmentsOf, withdrawnOf } from '#demo-server/subjects/assignment/assignments';
import { coursesOf, type DemoCourse } from '#demo-server/subjects/courses/demo-courses';
import {
  assignedCourses,
  pastCourses,
  phoneCourses,
  seedRecord,
} from '#demo-server/subjects/courses/demo-records';
import { withExpiry } from '#demo-server/subjects/courses/learner-view';
import { isOnGivenPath } from '#demo-server/subjects/learning-paths/path-store';
import type { Account, Tenant } from '#demo-server/world';
import type { StoredCourse } from '#protocol/course-admin/courses';
import type { TopicRecord } from '#protocol/courses/paths';

/** A topic of courses and assessments. */
export interface PublishedTopic {
  readonly id: number;
  /** The id of the topic above; 0 at the top. */
  readonly parent: number;
  readonly name: string;
  readonly description: string;
  readonly image: string;
}

/** A course as its learners see it, with the record that its administrator has saved. */
export interface PublishedCourse {
  readonly seen: DemoCourse;
  readonly record: StoredCourse;
}

interface Published {
  topics: PublishedTopic[];
  readonly courses: Map<number, PublishedCourse>;
}

/**
 * The tenant's courses and topics. At the largest tenant these include the courses of twenty years.
 */
export const publishedOf = perTenant(({ domainID, kind }): Published => {
  const archive = coursesOf('veteran');
  const courses = archive.courses.map((course) => ({ ...course, learners: ['veteran'] }));
  const lists = [
    coursesOf(),
    { topics: [], courses: [...assignedCourses, ...phoneCourses, ...pastCourses] },
    ...(kind === 'external' ? [{ ...archive, courses }] : []),
  ];
  const topics = [...lists.flatMap((one) => one.topics), ...demoTopics];
  return {
    topics: [...Map.groupBy(topics, ({ Topic_ID }) => Topic_ID).values()]
      .flatMap(([topic]) => topic ?? [])
      .map((topic) => ({
        id: Number(topic.Topic_ID),
        parent: Number(topic.ParentID),
        name: topic.Topic_Name,
        description: topic.Topic_Description ?? '',
        image: '',
      })),
    courses: new Map(
      lists
        .flatMap(({ courses }) => courses)
        .map((seen, i) => [seen.id, { seen, record: seedRecord(seen, i, domainID) }]),
    ),
  };
});

/** The active courses that this user may have, with their topics. */
export function publishedFor(
  tenant: Tenant,
  userCode = '',
): { readonly topics: readonly TopicRecord[]; readonly courses: readonly DemoCourse[] } {
  const { courses: all, topics } = publishedOf(tenant);
  const shown = [...all.values()].filter(({ record }) => record.courseActive && record.isVisible);
  const courses = shown.map(({ seen }) => withExpiry(seen));
  const archive = coursesOf(userCode);
  if (archive.courses === coursesOf().courses)
    return { topics: topicRecords(topics, courses), courses };
  // This user has only assigned courses.
  const given = courses.filter(
    ({ id, learners }) =>
      learners?.includes(userCode) || assignmentsOf(tenant).has(`${userCode} CourseIDs ${id}`),
  );
  const isNew = ({ Topic_ID: id }: TopicRecord) =>
    !archive.topics.some(({ Topic_ID }) => Topic_ID === id);
  const ownTopics = given.length ? topicRecords(topics, courses).filter(isNew) : [];
  return {
    topics: [...archive.topics, ...ownTopics],
    courses: [...archive.courses.filter(({ id }) => !all.has(id)), ...given],
  };
}

/** The topics of these courses, with all those above them. */
function topicRecords(
  topics: readonly PublishedTopic[],
  courses: readonly DemoCourse[],
): TopicRecord[] {
  const filled = new Set(courses.map(({ topicId }) => topicId));
  const leads = ({ id }: PublishedTopic): boolean =>
    filled.has(id) || topics.some((one) => one.parent === id && leads(one));
  const shown = topics.filter(leads);
  const parents = new Set(shown.map(({ parent }) => parent));
  return shown.map(({ description, id, name, parent }) => ({
    Topic_ID: id,
    Topic_Name: name,
    Topic_Description: description,
    ParentID: String(parent),
    IsParent: parents.has(id) ? 1 : 0,
    IsContentAvailable: filled.has(id) ? 1 : 0,
  }));
}

/** Whether the user has the course: from the start, by an assignment, or by a learning path. */
export function hasCourse(tenant: Tenant, userCode: string, course: DemoCourse): boolean {
  const { id, isOffered, learners } = course;
  const own = `${userCode} CourseIDs ${id}`;
  if (assignmentsOf(tenant).has(own)) return true;
  if (withdrawnOf(tenant).has(own)) return false;
  const isOwn = learners ? learners.includes(userCode) : !isOffered;
  return isOwn || isOnGivenPath(tenant, userCode, 'ELEARNING', id);
}

/** Whether a user has the course. The staff has only what was assigned to them. */
export function isLearnerOf(tenant: Tenant, account: Account, course: DemoCourse): boolean {
  const { UserCode } = account.person;
  return tenant.accounts.includes(account)
    ? hasCourse(tenant, UserCode, course)
    : assignmentsOf(tenant).has(`${UserCode} CourseIDs ${course.id}`);
}

export const learnersOf = (tenant: Tenant, course: DemoCourse): Account[] =>
  [...tenant.accounts, ...tenant.staff].filter((one) => isLearnerOf(tenant, one, course));
