/*
 * Checks how training rows are laid out by day and hour, using fixed rows with text dates. Some
 * rows go straight to `isOnDay` and `isOver`; others pass through `itemsIn` first, because
 * `shownHours` and `hoursOf` work on its entries. Two shared rows cover nights that touch the next
 * day.
 */
import type { TrainingEventRow } from '#protocol/classroom/trainings';
import { hoursOf, isOnDay, isOver, itemsIn, shownHours } from './day-groups';

const overnight = { start: '2026-03-09T22:00:00', end: '2026-03-10T06:00:00' };
/**
 * Ends exactly at midnight, so it isn't on the 10th: `isOnDay` needs an end later than
 * "2026-03-10T00:00:00".
 */
const untilMidnight = { start: '2026-03-09T22:00:00', end: '2026-03-10T00:00:00' };

it.each([
  ['2026-03-08', overnight, false],
  ['2026-03-09', overnight, true],
  ['2026-03-10', overnight, true],
  ['2026-03-11', overnight, false],
  ['2026-03-10', untilMidnight, false],
  ['2026-03-10', { start: '2026-03-09T09:00:00' }, false],
])('on %s shows %j: %s', (day, row, isThere) => {
  expect(isOnDay(row, day)).toBe(isThere);
});

// Only days count, and the later of start and end decides. So an end before the start, as in the
// last row, changes nothing.
it.each([
  ['2026-03-10', overnight, false], // somewhere it is still night
  ['2026-03-11', overnight, true],
  ['2026-03-09', { start: '2026-03-09T09:00:00' }, false],
  ['2026-03-10', { start: '2026-03-09T09:00:00' }, true],
  ['2026-03-09', { start: '2026-03-09T09:00:00', end: '2026-03-09T00:00:00' }, false],
])('on %s %j is over: %s', (today, row, isIt) => {
  expect(isOver(row, today)).toBe(isIt);
});

// The hours begin as 8 to 18 and can only widen: 06:30 to 19:15 gives 6 and 19 + 1 = 20.
it.each([
  [[], [8, 18]],
  [[{ start: '2026-03-09T06:30:00', end: '2026-03-09T19:15:00' }], [6, 20]],
  [[{ start: '2026-03-09T09:00:00' }], [8, 18]],
  [[overnight], [0, 24]],
  [[{ start: '2026-03-09T09:00:00', end: '2026-03-11T19:15:00' }], [8, 20]],
  [[{ CourseID: 1, start: '2026-03-09T00:00:00' }], [8, 18]],
  [[{ CourseID: 0, start: '2026-03-09T06:30:00' }], [6, 18]], // an event without course
])('shows the hours at which something happens: %j', (rows, hours) => {
  expect(shownHours(itemsIn(rows, 'USER'))).toEqual(hours);
});

// The limit is 24 hours: the course lasts 55, the night shift 8.
it('names both days of a session that takes several, but not of a night shift', () => {
  const about = (row: TrainingEventRow) => itemsIn([row], 'USER')[0]?.about ?? '';
  const course = { start: '2026-03-09T09:00:00', end: '2026-03-11T16:00:00' };
  expect(about({ ...course, SessionTime: '09:00 – 16:00' })).toContain(
    'Mon, 09 Mar 2026 – Wed, 11 Mar 2026, 09:00 – 16:00',
  );
  expect(about({ ...overnight, SessionTime: '22:00 – 06:00' })).not.toContain('Mar');
});

it.each([
  ['a session', {}, '09T09:00:00', '09T16:00:00', ['09T09:00:00 09T16:00:00']],
  ['a night shift', {}, '09T22:00:00', '10T06:00:00', ['09T22:00:00 10T06:00:00']],
  [
    'three days',
    {},
    '30T09:00:00',
    '32T16:00:00',
    ['30T09:00:00 30T16:00:00', '31T09:00:00 31T16:00:00', '32T09:00:00 32T16:00:00'],
  ],
  [
    'two nights',
    {},
    '09T22:00:00',
    '11T06:00:00',
    ['09T22:00:00 10T06:00:00', '10T22:00:00 11T06:00:00'],
  ],
  ['a course', { CourseID: 1 }, '09T00:00:00', '20T00:00:00', ['09T00:00:00 20T00:00:00']],
])('draws %s at its hours', (_, about, start, end, drawn) => {
  // Day 32 stands for 1 April, so the three days cross the end of a month.
  const march = (moment: string) => `2026-03-${moment}`.replace('03-32', '04-01');
  const items = itemsIn([{ ...about, start: march(start), end: march(end) }], 'USER');
  const hours = items.flatMap(hoursOf);
  expect(hours.map((part) => `${part.start} ${part.end}`)).toEqual(
    drawn.map((part) => part.split(' ').map(march).join(' ')),
  );
});
