import { dayText, yearFirst, yearOrDayFirst } from '#protocol/dates';

/** Two days such as 2026-03-09. */
export interface DayRange {
  readonly from: string;
  readonly to: string;
}

/** The days of "2026/03/09 - 2026/03/31", which may begin with the day, too; "" for no such text. */
export function setDateRange(text: string): DayRange | '' {
  const days = (text.match(/\d+\/\d+\/\d+/g) ?? []).map(yearOrDayFirst);
  const [from, to] = days.map((day) => day && dayText(day));
  return from && to ? { from, to } : '';
}

/** The text of two days, such as "2026/03/09 - 2026/03/31"; "" unless both are known. */
export function setDateFormatter(from: string, to: string): string {
  return from && to ? `${from} - ${to}`.replace(/(?<=\d)-(?=\d)/g, '/') : '';
}

/** Today as pickers know it; `formatted` is "2026/3/9". */
export function currentDate() {
  const today = new Date();
  const [year, month, day] = [today.getFullYear(), today.getMonth() + 1, today.getDate()];
  return { year, month, day, formatted: `${year}/${month}/${day}` };
}

/** Whether a day lies in a range with both its ends. */
export function checkTwoDateBetween(start: string, candidate: string, end: string): boolean {
  const [from, day, to] = [start, candidate, end].map(yearFirst);
  return Boolean(from && day && to && from <= day && day <= to);
}
