import { dayText } from '#protocol/dates';

/** The day in so many days, or before today, so that demo data is never out of date. */
export function inDays(days: number): Date {
  const day = new Date();
  day.setDate(day.getDate() + days);
  return day;
}

/** A day as "31/12/2026". */
export function slashDay(day: Date): string {
  return dayText(day).split('-').reverse().join('/');
}
