/*
 * Checks that stored moments survive reading and writing, and how missing parts are treated. Noon
 * and midnight are covered because a clock of twelve hours writes both as 12.
 */
import { firstMinute, lastMinute, momentText, readMoment } from './moments';

it.each([
  ['2026/05/01 09:30 AM', '2026-05-01', '09:30'],
  ['2026/05/01 12:00 AM', '2026-05-01', '00:00'],
  ['2026/12/31 12:05 PM', '2026-12-31', '12:05'],
  ['2026/12/31 11:59 PM', '2026-12-31', '23:59'],
  ['', '', ''],
])('“%s” comes back as it was', (text, day, time) => {
  expect(readMoment(text)).toEqual({ day, time });
  // The first minute is only a fallback, unused by these rows.
  expect(momentText({ day, time }, firstMinute)).toBe(text);
});

it('reads no end in a day of 1900', () => {
  // The time is dropped together with the day.
  expect(readMoment('1900/01/01 05:30 AM')).toEqual({ day: '', time: '' });
});

it('starts a day without a time at its first minute, and ends it at the last', () => {
  const moment = { day: '2026-05-01', time: '' };
  expect(momentText(moment, firstMinute)).toBe('2026/05/01 12:00 AM');
  expect(momentText(moment, lastMinute)).toBe('2026/05/01 11:59 PM');
});
