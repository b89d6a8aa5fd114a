import type { Visitor } from '#core/visitor';
import type { CourseListFile, CourseTopicList, DeviceCourseRecord } from '#protocol/courses/paths';
import { numberOf } from '#protocol/number-of';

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
  'Score',
  'CourseCompletionDate',
] as const satisfies readonly (keyof DeviceCourseRecord)[];

/**
 * The list with the server's rows; rows of other learners and of the phone itself stay. A course
 * has a row for each of its topics, and the server may tell of it only once.
 */
export function mergeCourses(
  list: CourseListFile,
  reply: CourseTopicList,
  { student_name, ...owner }: Owner,
): CourseListFile {
  const isOwn = ({ Ref_UserId }: DeviceCourseRecord) => Number(Ref_UserId) === owner.Ref_UserId;
  const known = Map.groupBy(list.courses.filter(isOwn), ({ id }) => id);
  const courses = reply.courses.map((course) => ({ ...course, id: numberOf(course.id) }));
  for (const [id, news] of Map.groupBy(courses, (course) => course.id)) {
    const rows = known.get(id) ?? [];
    const [before] = rows;
    const isToldOnce = news.length === 1 && rows.length > 1;
    const told = news.flatMap((course) =>
      isToldOnce ? rows.map(({ topicId }) => ({ ...course, topicId })) : [course],
    );
    const fresh = {
      newUpdatedPath: '',
      IsDownloaded: '0',
      ScormItemId: '',
      IsSyn: '1',
    } as const;
    const kept = before?.IsSyn === '0' ? progress.map((field) => [field, before[field]]) : [];
    known.set(
      id,
      told.map((row) => ({
        ...(before ?? fresh),
        ...row,
        ...(Object.fromEntries(kept) as Partial<DeviceCourseRecord>),
        ...owner,
        student_name,
      })),
    );
  }
  const topics = reply.topics.map((topic) => ({ ...topic, ...owner }));
  return {
    topics: topics.length ? topics : list.topics,
    courses: [...list.courses.filter((course) => !isOwn(course)), ...[...known.values()].flat()],
  };
}
