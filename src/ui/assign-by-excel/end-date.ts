import { dayText } from '#protocol/dates';

/** When something expires or falls due: on a day, or so many days from now. */
export interface EndDate {
  readonly isOn: boolean;
  readonly by: 'date' | 'days';
  /** The day, such as "2026-03-09". */
  readonly date: string;
  readonly days: string;
  /** The time, such as "14:05"; "" for the end of the day. */
  readonly time: string;
}

export const noEnd: EndDate = { isOn: false, by: 'date', date: '', days: '', time: '' };

/** As the server reads it; days count from today. "" while switched off. */
export function endText({ by, date, isOn, time }: EndDate, now: Date): string {
  if (!isOn) return '';
  return `${by === 'date' ? date : dayText(now)} ${time ? `${time}:00` : '11:59 PM'}`;
}

export function endDays({ by, days, isOn }: EndDate): string {
  return isOn && by === 'days' ? days : '0';
}

function moment(end: EndDate, now: Date): number {
  const [year = 0, month = 0, day = 0] = (end.by === 'date' ? end.date : dayText(now))
    .split('-')
    .map(Number);
  const [hours = 0, minutes = 0] = (end.time || '23:59').split(':').map(Number);
  return new Date(year, month - 1, day + Number(endDays(end)), hours, minutes).getTime();
}

function missing({ by, date, days, isOn }: EndDate): boolean {
  return isOn && !(by === 'date' ? date : /^0*[1-9]\d*$/.test(days));
}

/** What is switched on, but not chosen. */
export function missingEnds(expiry: EndDate, due: EndDate): string[] {
  const noExpiry =
    missing(expiry) && (expiry.by === 'date' ? 'PLEASESELECTEXPIRYDATE' : 'PLEASESELECTEXPIRYDAYS');
  const noDue =
    missing(due) && (due.by === 'date' ? 'PLEASESELECTDUEDATE' : 'PLEASESELECTDUEINDAYS');
  return [noExpiry, noDue].filter((text) => text !== false);
}

/** What is wrong with the two ends; a day that is missing can't be compared. */
export function endFaults(expiry: EndDate, due: EndDate, now = new Date()): string[] {
  const gaps = missingEnds(expiry, due);
  const isPast = (end: EndDate) =>
    end.isOn && end.by === 'date' && Boolean(end.date) && moment(end, now) < now.getTime();
  const isWhole = expiry.isOn && due.isOn && !gaps.length;
  return [
    ...gaps,
    isPast(due) && 'DUEDATESHOULDBELESSTHANTODAY',
    isPast(expiry) && 'EXPIRYDATESHOULDBELESSTHANTODAY',
    isWhole && moment(due, now) > moment(expiry, now) && 'EXPIRYDATESHOULDBELESSTHANDUE',
  ].filter((text) => text !== false);
}
