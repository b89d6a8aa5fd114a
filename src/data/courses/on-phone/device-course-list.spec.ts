import type { CourseRecord, DeviceCourseRecord } from '#protocol/courses/paths';
import { mergeCourses } from './device-course-list';

const owner = { Active: '1', Ref_UserId: 7, Ref_Domain_ID: 1, student_name: 'Ana' } as const;
const course = (id: number, topicId: number, more: Partial<DeviceCourseRecord> = {}) => ({
  id,
  topicId,
  name: 'Loads',
  Ref_UserId: 7,
  ...more,
});

it.each<[string, DeviceCourseRecord[], CourseRecord[], string[]]>([
  ['a new course', [], [course(1, 5)], ['1 in 5']],
  ['a course that has moved', [course(1, 5)], [course(1, 6)], ['1 in 6']],
  [
    'a course of two topics, told once',
    [course(1, 5), course(1, 6)],
    [course(1, 5)],
    ['1 in 5', '1 in 6'],
  ],
  ['a course of two topics', [], [course(1, 5), course(1, 6)], ['1 in 5', '1 in 6']],
  [
    'another learner’s course',
    [course(1, 5, { Ref_UserId: 8 })],
    [course(1, 6)],
    ['1 in 5', '1 in 6'],
  ],
])('merges %s', (_, courses, news, expected) => {
  const merged = mergeCourses({ topics: [], courses }, { topics: [], courses: news }, owner);
  expect(merged.courses.map(({ id, topicId }) => `${id} in ${topicId}`)).toEqual(expected);
});

it('keeps on the phone what the server doesn’t have yet', () => {
  const done = { courseStatus: 'Completed', IsSyn: '0', IsDownloaded: '1' } as const;
  const news = course(1, 5, { courseStatus: 'NotStarted', name: 'Loads, new' });
  const { courses } = mergeCourses(
    { topics: [], courses: [course(1, 5, done)] },
    { topics: [], courses: [news] },
    owner,
  );
  expect(courses).toMatchObject([{ ...done, name: 'Loads, new' }]);
});
