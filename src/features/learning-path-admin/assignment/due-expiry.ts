import { dayText, yearFirst } from '#protocol/dates';
import { type EndDate, noEnd } from '#ui/assign-by-excel/end-date';

/** Until when something is to be learned, and when it goes. Either is a day or a number of days. */
export interface DueExpiry {
  readonly due: EndDate;
  readonly expiry: EndDate;
}

export const noDueExpiry: DueExpiry = { due: noEnd, expiry: noEnd };

/** "" for none. */
const dayOf = ({ by, date, isOn }: EndDate) => (isOn && by === 'date' ? date : '');

/** 0 for none. */
export function daysOf({ by, days, isOn }: EndDate): number {
  return isOn && by === 'days' && /^\d+$/.test(days) ? Number(days) : 0;
}

function daysAfter(day: string | Date, count: number): Date {
  const start = typeof day === 'string' ? (yearFirst(day) ?? new Date(NaN)) : day;
  return new Date(start.getFullYear(), start.getMonth(), start.getDate() + count);
}

/** Calendar days; summer time makes some of them shorter. */
function daysUntil(day: string, now: Date): number {
  return Math.round((daysAfter(day, 0).getTime() - daysAfter(now, 0).getTime()) / 86_400_000);
}

/** The day on which it ends; nothing without an end. */
export function lastDay(end: EndDate, now: Date): Date | undefined {
  if (dayOf(end)) return daysAfter(dayOf(end), 0);
  return daysOf(end) ? daysAfter(now, daysOf(end)) : undefined;
}

/** What the calendars offer, as "2026-03-09"; "" for no limit. */
export function offeredDays({ due, expiry }: DueExpiry, now: Date) {
  const latestDue = daysOf(expiry)
    ? daysAfter(now, daysOf(expiry) - 1)
    : dayOf(expiry) && daysAfter(dayOf(expiry), -1);
  const earliestExpiry = daysOf(due)
    ? daysAfter(now, daysOf(due))
    : dayOf(due)
      ? !dayOf(expiry) && daysAfter(dayOf(due), 1)
      : now;
  return {
    earliestDue: dayText(now),
    latestDue: latestDue ? dayText(latestDue) : '',
    earliestExpiry: earliestExpiry ? dayText(earliestExpiry) : '',
  };
}

/** What is wrong with the two, as a text key; "" for nothing. */
export function endFault({ due, expiry }: DueExpiry, now: Date): string {
  const today = dayText(now);
  const [dueDay, expiryDay, dueDays, expiryDays] = [
    dayOf(due),
    dayOf(expiry),
    daysOf(due),
    daysOf(expiry),
  ];
  if (dueDay && dueDay < today) return 'INVALIDDUEDATE';
  if (expiryDay && expiryDay < today) return 'INVALIDEXPDATE';
  if (dueDay && expiryDay && dueDay > expiryDay) return 'DUEEXPDATEVALIDATION';
  if (dueDay && expiryDays && expiryDays < daysUntil(dueDay, now)) {
    return 'DUEDATEEXPDAYSVALIDATION';
  }
  if (dueDays && expiryDay && dueDays > daysUntil(expiryDay, now)) return 'DUEDAYSVALIDATIONS';
  if (dueDays && expiryDays && expiryDays < dueDays) return 'DUEEXPDAYSVALIDATION';
  if (dueDays && expiryDays && expiryDays === dueDays) return 'EXPDAYSVALIDATIONS';
  return '';
}

/** As the server reads it: "Mar 05 2031 02:30 PM". Days are sent with today's date. */
export function endText(end: EndDate, now: Date): string {
  const day = dayOf(end) ? daysAfter(dayOf(end), 0) : daysOf(end) ? now : undefined;
  if (!day) return '';
  const month = day.toLocaleDateString('en-US', { month: 'short' });
  const date = String(day.getDate()).padStart(2, '0');
  return `${month} ${date} ${day.getFullYear()} ${clock(end.time || '23:59')}`;
}

function clock(time: string): string {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  const two = (n: number) => String(n).padStart(2, '0');
  return `${two(hours % 12 || 12)}:${two(minutes)} ${hours < 12 ? 'AM' : 'PM'}`;
}
