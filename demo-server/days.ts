import { dayText } from '#protocol/dates';

/** So many days from now, or before now: demo data never grows old. */
export function inDays(days: number): Date {
  const day = new Date();
  day.setDate(day.getDate() + days);
  return day;
}

/** "31/12/2026" */
export function slashDay(day: Date): string {
  return dayText(day).split('-').reverse().join('/');
}
