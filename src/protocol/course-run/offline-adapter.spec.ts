/*
 * Runs the adapter against a Map in place of the browser's storage, so that each test can compare
 * the tables before and after a run. `begin` fills the tables and opens course 7 for learner 3;
 * the tests then play the package's part through `api` and read the tables again. The rows of
 * course 8 show which numbers are taken and that other courses stay as they are.
 */
import { OfflineAdapter } from '#protocol/course-run/offline-adapter';

/**
 * The attempt starts with the numbers 0, which makes the adapter give it new ones. `setData` gets
 * its ids as text while the tables hold numbers, so the rows are found only if both are compared
 * as text.
 */
function begin(row: object = {}, course: object = {}) {
  const stored = new Map<string, string>();
  const tables = {
    scormTable: [
      { courseID: 7, userID: 3, cmiID: 0, communicationID: 0, RawScore: '90', ...row },
      { courseID: 8, userID: 3, cmiID: 41, communicationID: 17 },
    ],
    UserCourseStatusDetails: [],
    UserCourseStatusDetailsHistory: [{ Ref_UserCSDetails_ID: 5, CourseID: 8, UserID: 3 }],
    coursedata: { topics: [], courses: [{ id: 7, Ref_UserId: 3, Score: '90', ...course }] },
  };
  for (const [key, table] of Object.entries(tables)) stored.set(key, JSON.stringify(table));
  const adapter = new OfflineAdapter({
    getItem: (key) => stored.get(key) ?? null,
    setItem: (key, value) => void stored.set(key, value),
  });
  const read = (key: string) => JSON.parse(stored.get(key) ?? 'null') as Record<string, unknown>[];
  const readCourse = () =>
    (JSON.parse(stored.get('coursedata') ?? '') as { courses: object[] }).courses[0];
  vi.spyOn(console, 'debug').mockReturnValue();
  adapter.setData('7', '3', '5');
  return { api: adapter.api, read, readCourse, stored };
}

// The new numbers follow the highest in each table: 41 gives 42, 17 gives 18, and 5 in the history
// gives 6.
it('gives an attempt numbers of its own, and notes the launch', () => {
  const { api, read, stored } = begin({ TotalTime: '00:10:00' });

  expect(api.LMSGetValue('cmi.core.cmiID')).toBe('42');
  expect(api.LMSGetValue('cmi.core.total_time')).toBe('00:10:00');
  expect(api.LMSGetValue('cmi.core.lesson_status')).toBe('incomplete');
  expect(stored.get('CommunicationId')).toBe('18');
  expect(read('UserCourseStatusDetails')).toMatchObject([{ CourseID: '7', IsSyn: '0' }]);
  expect(read('UserCourseStatusDetailsHistory').at(-1)).toMatchObject({ Ref_UserCSDetails_ID: 6 });
});

// 00:10:00 and 00:05:20.50 make 00:15:20. The hour in `SessionTime` belongs to an earlier run and
// isn't added, nor is this run's time added again by the second end.
it('counts a run once, however often the package ends it', () => {
  vi.useFakeTimers();
  const { api, read, readCourse, stored } = begin({
    TotalTime: '00:10:00',
    SessionTime: '01:00:00',
  });
  api.LMSSetValue('cmi.core.score.raw', 65);
  api.LMSSetValue('cmi.core.session_time', '00:05:20.50');
  api.LMSSetValue('cmi.core.lesson_status', 'passed');
  expect(stored.has('shouldClose')).toBe(false);

  api.LMSFinish();
  api.LMSFinish();
  vi.runAllTimers();
  vi.useRealTimers();

  expect(readCourse()).toMatchObject({
    ...{ Score: '65', courseStatus: 'Completed', TotalAccessTime: '00:15:20' },
  });
  const ended = { Course_Status: 'passed', Assessment_Status: 'passed', RawScore: '65' };
  expect(read('UserCourseStatusDetails')).toMatchObject([ended]);
  expect(read('UserCourseStatusDetailsHistory')).toMatchObject([{ CourseID: 8 }, ended]);
  expect(stored.get('shouldClose')).toBe('yes');
});

// The second round sets "completed" after a first end with "incomplete", so the course shows that
// the later end was written too.
it('keeps each end of a package that begins anew, but leaves its window to the learner', () => {
  vi.useFakeTimers();
  const { api, readCourse, stored } = begin();
  for (const status of ['incomplete', 'completed']) {
    api.LMSInitialize();
    api.LMSSetValue('cmi.core.lesson_status', status);
    api.LMSFinish();
  }
  vi.runAllTimers();
  vi.useRealTimers();
  expect(readCourse()).toMatchObject({ courseStatus: 'Completed' });
  expect(stored.has('shouldClose')).toBe(false);
});

it('lets a package run whose tables are missing', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { api, stored } = begin();
  // The tables vanish after the launch: writing and ending now fail inside, yet the package hears
  // "true", and the window isn't told to close.
  stored.clear();
  expect(api.LMSSetValue('cmi.core.lesson_status', 'completed')).toBe('true');
  expect(api.LMSFinish()).toBe('true');
  expect(stored.has('shouldClose')).toBe(false);
});
