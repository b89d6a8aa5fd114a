/*
 * Checks the merging of course lists and the comparison of package versions with rows made by
 * hand, without a server or a phone. The merge tests pass the phone's list first and the server's
 * reply second, then look at topics, progress or the `Active` mark of the result.
 */
import type { CourseRecord, DeviceCourseRecord } from '#protocol/courses/paths';
import { isOutdated, mergeCourses } from './device-course-list';

const owner = { Active: '1', Ref_UserId: 7, Ref_Domain_ID: 1, student_name: 'Ana' } as const;
/**
 * Rows belong to learner 7, like `owner`, unless `more` says otherwise.
 */
const course = (id: number, topicId: number, more: Partial<DeviceCourseRecord> = {}) => ({
  id,
  topicId,
  name: 'Loads',
  Ref_UserId: 7,
  ...more,
});

// One told row is copied to all stored topics only if the phone has several rows of that course. A
// single stored row takes the reply's topic, so 5 becomes 6. A row of learner 8 is left out of the
// matching and stays as it was.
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
  // `IsSyn` of '0' lets the phone's progress fields win, so Completed stays. The name is not one
  // of them and comes from the server.
  const done = { courseStatus: 'Completed', IsSyn: '0', IsDownloaded: '1' } as const;
  const news = course(1, 5, { courseStatus: 'NotStarted', name: 'Loads, new' });
  const { courses } = mergeCourses(
    { topics: [], courses: [course(1, 5, done)] },
    { topics: [], courses: [news] },
    owner,
  );
  expect(courses).toMatchObject([{ ...done, name: 'Loads, new' }]);
});

it('takes a course that is gone from a whole list off the phone’s list, but not from a change', () => {
  const [list, reply] = [
    { topics: [], courses: [course(1, 5), course(2, 5)] },
    { topics: [], courses: [course(1, 5)] },
  ];
  // Course 2 is missing from the reply, so only a whole list marks it '0'. Otherwise its row is
  // returned untouched, and it never had an `Active`.
  const active = (isWhole: boolean) =>
    mergeCourses(list, reply, owner, { isWhole }).courses.map(({ Active }) => Active);
  expect([active(true), active(false)]).toEqual([
    ['1', '0'],
    ['1', undefined],
  ]);
});

it('keeps the status of a course whose attempt waits', () => {
  const stored = { topics: [], courses: [course(1, 5, { courseStatus: 'Completed', Score: 80 })] };
  const reply = { topics: [], courses: [course(1, 5, { courseStatus: 'NotStarted', Score: '-' })] };
  // These rows have no `IsSyn`, so the waiting set alone protects Completed and 80 from NotStarted
  // and '-'.
  const { courses } = mergeCourses(stored, reply, owner, { waiting: new Set([1]) });
  expect(courses).toMatchObject([{ courseStatus: 'Completed', Score: 80 }]);
});

// Equal versions are settled before the flag is read, so a flag of 1 alone doesn't make a package
// outdated. Without an old version and with a flag of 0 there is nothing to compare.
it.each([
  ['05/12/2025', '06/01/2026', 0, true], // January is newer than December
  ['06/01/2026', '05/12/2025', 0, false],
  ['06/01/2026', '06/01/2026', 1, false], // the server goes on saying so
  ['05/12/2025', '06/01/2026', 1, true],
  ['v10', 'v11', 0, true],
  [undefined, '06/01/2026', 0, false],
])('a package of %s, and now %s with %s: outdated is %s', (old, latest, IsPackageUpdate, is) => {
  const news = course(1, 5, { courseUpdatedDate: latest, IsPackageUpdate });
  expect(isOutdated(course(1, 5, { courseUpdatedDate: old }), news)).toBe(is);
});
