import { dayText, halfDayMoment, yearFirst } from '#protocol/dates';
import { type EndDate, noEnd } from '#ui/assign-by-excel/end-date';

/**
 * The limits of an assignment: when it is due, and when it expires. Each is a date or a number of
 * days.
 */
export interface DueExpiry {
  readonly due: EndDate;
  readonly expiry: EndDate;
}

export const noDueExpiry: DueExpiry = { due: noEnd, expiry: noEnd };

/** The date of a limit; "" for none. */
const dayOf = ({ by, date, isOn }: EndDate) => (isOn && by === 'date' ? date : '');

/** The number of days of a limit; 0 for none. */
export function daysOf({ by, days, isOn }: EndDate): number {
  return isOn && by === 'days' && /^\d+$/.test(days) ? Number(days) : 0;
}

function daysAfter(day: string | Date, count: number): Date {
  const start = typeof day === 'string' ? (yearFirst(day) ?? new Date(NaN)) : day;
  return new Date(start.getFullYear(), start.getMonth(), start.getDate() + count);
}

/** The number of days until a date. It is rounded, since summer time shortens one of them. */
function daysUntil(day: string, now: Date): number {
  return Math.round((daysAfter(day, 0).getTime() - daysAfter(now, 0).getTime()) / 86_400_000);
}

/** The last day of a limit; undefined for none. */
export function lastDay(end: EndDate, now: Date): Date | undefined {
  if (dayOf(end)) return daysAfter(dayOf(end), 0);
  return daysOf(end) ? daysAfter(now, daysOf(end)) : undefined;
}

/** The days that the calendars offer, such as "2026-03-09"; "" for no limit. */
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

/**
 * The text key of a fault in the two limits; "" for none. If a date and a number of days contradict
 * one another, the message is about the one that was changed last.
 */
export function endFault(ends: DueExpiry, now: Date, changed: EndDate['by'] = 'date'): string {
  const [own, other] = changed === 'date' ? [dateFault, daysFault] : [daysFault, dateFault];
  return own(ends, now) || other(ends, now);
}

function dateFault({ due, expiry }: DueExpiry, now: Date): string {
  const [today, dueDay, expiryDay] = [dayText(now), dayOf(due), dayOf(expiry)];
  if (expiryDay && expiryDay < today) return 'INVALIDEXPDATE';
  if (dueDay && dueDay < today) return 'INVALIDDUEDATE';
  if (dueDay && expiryDay && dueDay > expiryDay) return 'DUEEXPDATEVALIDATION';
  const expiresTooSoon = dueDay && daysOf(expiry) && daysOf(expiry) < daysUntil(dueDay, now);
  return expiresTooSoon ? 'DUEDATEEXPDAYSVALIDATION' : '';
}

function daysFault({ due, expiry }: DueExpiry, now: Date): string {
  const [dueDays, expiryDays] = [daysOf(due), daysOf(expiry)];
  if (dueDays && expiryDays && expiryDays < dueDays) return 'DUEEXPDAYSVALIDATION';
  const leastExpiry = dueDays ? dueDays + 1 : dayOf(due) ? daysUntil(dayOf(due), now) : 0;
  if (expiryDays && expiryDays < leastExpiry) return 'EXPDAYSVALIDATIONS';
  const isDueTooLate = dueDays && dayOf(expiry) && dueDays > daysUntil(dayOf(expiry), now);
  return isDueTooLate ? 'DUEDAYSVALIDATIONS' : '';
}

/**
 * A limit as the server reads it: "Mar 05 2031 02:30 PM". With a number of days, today's date is
 * sent.
 */
export function endText(end: EndDate, now: Date): string {
  const day = dayOf(end) ? daysAfter(dayOf(end), 0) : daysOf(end) ? now : undefined;
  return day ? halfDayMoment(day, end.time || '23:59') : '';
}
