/*
 * Checks the date ranges that calendar requests use, above all where months differ in length.
 */
import { PrevNextClickRange, shownCalendar } from './calendar-ranges';

// The shown day is shared by the module, so it would leak into the next test.
afterEach(() => {
  shownCalendar.firstDay = undefined;
});

// Months count from 0, so 11 is December. Two months after 31 December 2027 is 29 February 2028,
// the last day there is.
it.each([
  ['31 December', [2027, 11, 31], 'PrevNextTodayClick', ['31-12-2027', '31-10-2027', '29-02-2028']],
  ['30 April', [2028, 3, 30], 'ListView', ['30-04-2028', '29-02-2028', '30-04-2030']],
] as const)('keeps to the months around %s', (_, [year, month, day], view, range) => {
  shownCalendar.firstDay = new Date(year, month, day);
  expect(PrevNextClickRange.init(view)).toEqual(range);
});

it('counts every day of a leap year’s February once', () => {
  vi.useFakeTimers({ now: new Date(2028, 1, 10) });
  const { ListOfDays } = window as unknown as { ListOfDays: { init(): unknown[] } };
  const days = ListOfDays.init();
  expect(days).toHaveLength(29);
  expect(days[0]).toEqual({ Date: '01-02-2028', FormattedDate: '2028-02-01' });
});
