import type { Visitor } from '#core/visitor';
import type {
  CourseListFile,
  CourseRecord,
  CourseTopicList,
  DeviceCourseRecord,
} from '#protocol/courses/paths';
import { yearOrDayFirst } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { mergeRows } from './merge-rows';

/** What marks the rows of one learner. */
export interface Owner {
  readonly Active: '1';
  readonly Ref_UserId: number;
  readonly Ref_Domain_ID: number;
  readonly student_name: string;
}

export function stamp({ domainID, fullName, id }: Visitor): Owner {
  return { Active: '1', Ref_UserId: id, Ref_Domain_ID: domainID, student_name: fullName };
}

/** The rows of one learner; those that were erased don't count. */
export function ownRows({ courses, topics }: CourseListFile, userID: number): CourseListFile {
  const isOwn = (row: { Active?: string; Ref_UserId?: string | number }) =>
    row.Active !== '0' && Number(row.Ref_UserId) === userID;
  return { topics: topics.filter(isOwn), courses: courses.filter(isOwn) };
}

/** What the learner did without a network is newer than what the server says. */
const progress = [
  'courseStatus',
  'lastAccessedDate',
  'LastAccessedOn',
  'Score',
  'CourseCompletionDate',
  'assessmentAttempts',
  'assessmentStatus',
  'TotalAccessTime',
  'Total_AccessTime',
] as const satisfies readonly (keyof DeviceCourseRecord)[];

interface Reply {
  /** Whether the reply names all courses of the learner. */
  readonly isWhole?: boolean;
  /** Courses whose attempts the server doesn't have yet. */
  readonly waiting?: ReadonlySet<number>;
}

/**
 * The list with the server's rows; rows of other learners and of the phone itself stay. A course
 * has a row for each of its topics, and the server may tell of it only once.
 */
export function mergeCourses(
  list: CourseListFile,
  reply: CourseTopicList,
  { student_name, ...owner }: Owner,
  { isWhole = false, waiting = new Set() }: Reply = {},
): CourseListFile {
  const isOwn = ({ Ref_UserId }: DeviceCourseRecord) => Number(Ref_UserId) === owner.Ref_UserId;
  const own = list.courses.filter(isOwn);
  const courses = reply.courses.map((course) => ({ ...course, id: numberOf(course.id) }));
  const told = [...Map.groupBy(courses, ({ id }) => id)].flatMap(([id, news]) => {
    const rows = own.filter((course) => course.id === id);
    const isToldOnce = news.length === 1 && rows.length > 1;
    const placed = isToldOnce
      ? rows.flatMap(({ topicId }) => news.map((course) => ({ ...course, topicId })))
      : news;
    return placed.map((course): DeviceCourseRecord => ({ ...course, ...owner, student_name }));
  });
  const merged = mergeRows<DeviceCourseRecord>(own, told, {
    keyOf: ({ id }) => id,
    fresh: { newUpdatedPath: '', IsDownloaded: '0', ScormItemId: '', IsSyn: '1' },
    newer: ({ id, IsSyn }) => (IsSyn === '0' || waiting.has(id) ? progress : []),
    gone: (course) => (isWhole ? { ...course, Active: '0' } : course),
  });
  const topics = reply.topics.map((topic) => ({ ...topic, ...owner }));
  return {
    topics: topics.length ? topics : list.topics,
    courses: [...list.courses.filter((course) => !isOwn(course)), ...merged],
  };
}

/** Whether the server has a newer package than the one that the phone took. */
export function isOutdated(before: DeviceCourseRecord, news: CourseRecord): boolean {
  const [old, latest] = [before.courseUpdatedDate, news.courseUpdatedDate];
  if (old === latest) return false; // that one is on the phone already
  if (isOn(news.IsPackageUpdate)) return true;
  return isNewer(latest, old);
}

type Version = string | null | undefined;

/** Whether one version is newer than the other; without dates nobody knows. */
export function isNewer(latest: Version, old: Version): boolean {
  if (!old || !latest) return false;
  const [oldDay, latestDay] = [old, latest].map((text) => momentOf(text)?.getTime());
  return oldDay && latestDay ? latestDay > oldDay : latest > old;
}

/** Servers write the year or the day first. */
function momentOf(text: string): Date | undefined {
  const stated = yearOrDayFirst(text) ?? new Date(text);
  return isNaN(stated.getTime()) ? undefined : stated;
}
