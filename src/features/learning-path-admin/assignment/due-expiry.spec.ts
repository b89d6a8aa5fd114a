/*
 * Checks the rules for a due date and an expiry against a fixed moment: which pairs contradict one
 * another, how a limit is written for the server, and which days the calendars offer. Limits are
 * built as a date or as a number of days, so that all four combinations can be compared.
 */
import { type EndDate, noEnd } from '#ui/assign-by-excel/end-date';
import { endFault, endText, offeredDays } from './due-expiry';

/**
 * Months count from 0, so this is 5 March 2031. The late hour shows that whole days are compared:
 * a limit on the same day is still allowed.
 */
const now = new Date(2031, 2, 5, 22, 15);
const on = (date: string, time = ''): EndDate => ({ ...noEnd, isOn: true, date, time });
const after = (days: string): EndDate => ({ ...noEnd, isOn: true, by: 'days', days });

// Ten days from 5 March is 15 March, so a due date on the 15th fits and one on the 16th doesn't.
// If both are numbers, the expiry must be the greater: 5 and 5 is a fault.
it.each([
  [on('2031-03-04'), noEnd, 'INVALIDDUEDATE'],
  [noEnd, on('2031-03-04'), 'INVALIDEXPDATE'],
  [on('2031-03-04'), on('2031-03-04'), 'INVALIDEXPDATE'],
  [on('2031-03-05'), on('2031-03-05'), ''],
  [on('2031-03-06'), on('2031-03-05'), 'DUEEXPDATEVALIDATION'],
  [on('2031-03-15'), after('10'), ''],
  [on('2031-03-16'), after('10'), 'DUEDATEEXPDAYSVALIDATION'],
  [after('5'), on('2031-03-10'), ''],
  [after('6'), on('2031-03-10'), 'DUEDAYSVALIDATIONS'],
  [after('1'), on('2031-03-05'), 'DUEDAYSVALIDATIONS'],
  [after('40'), on('2031-04-14'), ''], // with the change to summer time in between
  [after('3'), after('7'), ''],
  [after('5'), after('5'), 'EXPDAYSVALIDATIONS'],
  [after('7'), after('3'), 'DUEEXPDAYSVALIDATION'],
  [after('0'), after('3'), ''],
  [{ ...on('2031-03-01'), isOn: false }, noEnd, ''],
])('compares calendar days: %j, %j: "%s"', (due, expiry, fault) => {
  expect(endFault({ due, expiry }, now)).toBe(fault);
});

it('has other words for a date and days that don’t fit once the days have changed', () => {
  // Day 11 is due but day 10 is the last, the same contradiction as in the table above. Only the
  // third argument changes which text is chosen.
  const ends = { due: on('2031-03-16'), expiry: after('10') };
  expect(endFault(ends, now, 'days')).toBe('EXPDAYSVALIDATIONS');
});

it.each([
  [on('2031-03-05'), 'Mar 05 2031 11:59 PM'],
  [on('2031-04-01', '14:30'), 'Apr 01 2031 02:30 PM'],
  [on('2031-04-01', '00:05'), 'Apr 01 2031 12:05 AM'],
  [after('3'), 'Mar 05 2031 11:59 PM'],
  [after('0'), ''],
  [on(''), ''],
])('writes %j as "%s"', (end, text) => {
  expect(endText(end, now)).toBe(text);
});

// An expiry after 4 days is 9 March, so the latest due day offered is the 8th. Two dates leave the
// earliest expiry empty.
it.each([
  [noEnd, noEnd, '', '2031-03-05'],
  [after('3'), noEnd, '', '2031-03-08'],
  [on('2031-03-31'), noEnd, '', '2031-04-01'],
  [on('2031-03-07'), on('2031-03-09'), '2031-03-08', ''],
  [noEnd, after('4'), '2031-03-08', '2031-03-05'],
])('offers days that fit: %j, %j', (due, expiry, latestDue, earliestExpiry) => {
  expect(offeredDays({ due, expiry }, now)).toMatchObject({ latestDue, earliestExpiry });
});
