/*
 * Checks the reading and writing of dates by tables of texts and expected results. Readers that
 * return a `Date` are compared by local time or by absolute moment; the other functions return
 * texts, which are compared directly. Texts that can't be read give undefined, not an invalid
 * date.
 */
import {
  dayFirst,
  hyphenMoment,
  monthFirst,
  readableDay,
  secondsToHms,
  storedMoment,
  typedDay,
  withCentury,
  yearFirst,
} from '#protocol/dates';

/**
 * Cuts the weekday, seconds and zone from `toString()`, so "Mon Mar 09 2026 14:05:07 ..." becomes
 * "Mar 09 2026 14:05". An undefined date stays undefined.
 */
const written = (found: Date | undefined) => found?.toString().slice(4, 21);

// The reader's order decides only between numbers: a month's name overrides it, and "mar." before
// a complete date doesn't make it March. Days that don't exist, such as 30 February, are refused
// instead of rolling over into the next month.
it.each([
  [yearFirst, '2026-03-09', 'Mar 09 2026 00:00'],
  [yearFirst, '2026/03/09 14:05', 'Mar 09 2026 14:05'],
  [yearFirst, '2026-03-09T14:05:07.123', 'Mar 09 2026 14:05'],
  [dayFirst, '9-3-2026 12:30 AM', 'Mar 09 2026 00:30'],
  [monthFirst, '3/9/2026 2:05:00 PM', 'Mar 09 2026 14:05'],
  [monthFirst, '13/01/2026', undefined],
  [dayFirst, '30/02/2026', undefined],
  [yearFirst, '09/03/2026', undefined],
  [yearFirst, '09-Mar-2026', 'Mar 09 2026 00:00'],
  [monthFirst, '09-OCT-2026 14:05', 'Oct 09 2026 14:05'],
  [dayFirst, 'Mon Mar 09 2026 02:05 PM', 'Mar 09 2026 14:05'],
  [dayFirst, '30 Feb 2026', undefined],
  [yearFirst, 'Mar 2026', undefined],
  [dayFirst, 'mar. 10/11/2026', 'Nov 10 2026 00:00'],
  [yearFirst, '2026-11-10 Decided', 'Nov 10 2026 00:00'],
  [yearFirst, '2026-02-31T14:05:99Z', undefined],
  [yearFirst, 'NA', undefined],
  [yearFirst, null, undefined],
])('%o reads "%s" as %s', (read, text, expected) => {
  expect(written(read(text))).toBe(expected);
});

// Compares milliseconds, so the result doesn't depend on the zone in which the tests run: 19:35 at
// +05:30 is 14:05 UTC.
it.each(['2026-03-09T14:05:00Z', 'Mon Mar 09 2026 19:35:00 GMT+0530 (India Standard Time)'])(
  'reads "%s" of another time zone as that moment',
  (text) => {
    expect(yearFirst(text)?.getTime()).toBe(Date.UTC(2026, 2, 9, 14, 5));
  },
);

it.each([
  ['2026-03-09', '1', '09/03/2026'],
  ['2026-03-09T00:00:00', '2', '2026/03/09'],
  ['2026-03-09', '3', '03/09/2026'],
  ['-', '1', ''],
])('shows %s in the order %s as "%s"', (text, order, expected) => {
  expect(readableDay(text, order)).toBe(expected);
});

// Order 1 is day first, 2 year first and 3 month first, as a number or a text; an empty order is
// read as day first here. Eight digits without separators follow the order too, but a year must
// have four digits.
it.each([
  ['9/3/2026', 1, '2026-03-09'],
  ['09.03.2026', '', '2026-03-09'],
  ['09032026', 1, '2026-03-09'],
  ['3/9/2026', 3, '2026-03-09'],
  ['03092026', '3', '2026-03-09'],
  ['20260309', 2, '2026-03-09'],
  ['2026-03-09', 1, '2026-03-09'],
  ['29/2/2024', 1, '2024-02-29'],
  ['29/2/2026', 1, undefined],
  ['3/25/2026', 1, undefined],
  ['9/3/26', 1, undefined],
  ['9/3', 1, undefined],
  ['tomorrow', 1, undefined],
  ['9 March 2026', 1, '2026-03-09'],
  ['mar. 5 mai 2026', 1, undefined],
  ['9/3/20266', 1, undefined],
])('reads "%s", typed in order %s, as %s', (text, order, day) => {
  expect(typedDay(text, order)).toBe(day);
});

// `withCentury` runs before `typedDay`, which refuses short years: "5/1/27" gets 2027, while
// "1-5-62 " gets 1962.
it.each([
  ['5/1/27', 1, '2027-01-05'],
  ['1-5-62 ', 3, '1962-01-05'],
  ['5. 1. 27', 1, '2027-01-05'],
  ['050127', 1, '2027-01-05'],
  ['5/1/2027', 1, '2027-01-05'],
  ['27/1/5', 2, undefined],
  ['27/01/05', 2, undefined],
  ['5/1', 1, undefined],
  ['5 1.27', 1, '2027-01-05'],
])('reads "%s", typed to its end in order %s, as %s', (text, order, day) => {
  expect(typedDay(withCentury(text), order)).toBe(day);
});

it.each([
  ['2026-03-09T14:05:00', '03-09-2026 14:05:00'],
  ['09-Mar-2026 14:05', '09-Mar-2026 14:05'],
  ['', ''],
])('gives rules the stored "%s" back as "%s"', (stored, sent) => {
  expect(hyphenMoment(stored)).toBe(sent);
});

// The first day of 1900 stands for no date and gives an empty text.
it.each([
  ['30-Jun-2027 06:30 PM', '2027-06-30T18:30:00'],
  ['01-Jan-1900', ''],
  ['2027/06/30', '2027/06/30'],
  ['Never', 'Never'],
])('takes the stored "%s" for "%s"', (stored, moment) => {
  expect(storedMoment(stored)).toBe(moment);
});

// 3754.8 is 3600 + 2 × 60 + 34.8, and the fraction is dropped, not rounded.
it('writes a duration', () => {
  expect(secondsToHms(3754.8)).toBe('01:02:34');
});
