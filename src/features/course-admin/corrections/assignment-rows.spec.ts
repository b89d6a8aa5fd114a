/*
 * Checks both directions of the conversion: service replies into list rows, and form values into
 * the request that saves them.
 */
import { assignmentRows, missingData, noValues } from './assignment-rows';

const user = (Ref_User_ID: number | string) => ({
  Ref_User_ID,
  UserCode: `u${Ref_User_ID}`,
  FirstName: 'Ann',
});
const course = (Ref_User_ID: number | string, Ref_Assignment_ID: number) => ({
  Ref_User_ID,
  Ref_Assignment_ID,
});

it('gives each user his own assignments, in the order of the users', () => {
  // User 3 has no assignment and assignment 91 has no user here, so neither makes a row. The
  // second user 1, with a string id, doesn't repeat rows 11 and 12.
  const users = [user(2), user(1), user(3), user('1')];
  const assignedCourses = [course(1, 11), course(2, 21), course(1, 12), course(9, 91)];
  const rows = assignmentRows({ users, assignedCourses });
  expect(rows.map((row) => [row.UserCode, row.Ref_Assignment_ID])).toEqual([
    ['u2', 21],
    ['u1', 11],
    ['u1', 12],
  ]);
  expect(assignmentRows({ users })).toEqual([]);
});

// Twelve in the morning is 12 % 12 + 0 = 0, nine in the evening 9 + 12 = 21. Without AM or PM the
// text passes as it is, even beyond 24 hours.
it.each([
  ['12:05:07 AM', '00:05:07'],
  ['9:05:07 PM', '21:05:07'],
  ['26:05:07', '26:05:07'],
])('shows the time spent %s as %s', (TotalAccessTime, text) => {
  const assignedCourses = [{ ...course(1, 11), TotalAccessTime }];
  expect(assignmentRows({ users: [user(1)], assignedCourses })[0]?.TotalAccessTime).toBe(text);
});

// Each case overrides `noValues`, whose "Select" must go out as "".
it.each([
  [{ totalAccessTime: '09:05:07' }, { TotalAccessTime: '09:05:07' }],
  [{ totalAccessTime: '9:5:7' }, { TotalAccessTime: '09:05:07' }],
  [{ totalAccessTime: '14:30' }, { TotalAccessTime: '14:30:00' }],
  [{}, { TotalAccessTime: '00:00:00', CourseStatus: '', AssessmentStatus: '' }],
  [{ courseStatus: 'Inprogress' }, { CourseStatus: 'Inprogress', AssessmentStatus: '' }],
  [{ completionDate: '2026-03-09' }, { CourseCompletionDate: '2026/03/09', LastAccessedDate: '' }],
])('sends %j as %j', (values, sent) => {
  expect(missingData(7, [course(1, 11)], { ...noValues, ...values })[0]).toMatchObject(sent);
});
