import { secondText } from '#protocol/dates';
import { lastOpened } from './course-texts';

it.each([
  ['05/03/2026', '05/03/2026'], // from the server
  ['05/03/2026 02:07 PM', '05/03/2026'], // from a package that ran on the phone
  // From a film that was played on the phone.
  [secondText(new Date(2026, 2, 5, 14, 7, 9)), '05/03/2026'],
  ['-', '-'],
  ['', ''],
])('tells of %j the same day: %s', (lastAccessedDate, day) => {
  expect(lastOpened({ lastAccessedDate })).toBe(day);
});
