import { dayText, storedMoment, wordyMoment, yearFirst } from '#protocol/dates';

/** The moment that a rule has stored, in words or with the year first; nothing for none. */
export function ruleMoment(text: string | null | undefined): Date | undefined {
  return yearFirst(storedMoment(text));
}

/** The day of it for a form, such as 2026-03-09; "" for none. */
export function ruleDay(text: string | null | undefined): string {
  const moment = ruleMoment(text);
  return moment ? dayText(moment) : '';
}

/** What the server gets for a day; one that nobody has changed keeps its time. */
export function changedMoment(day: string, before: string | null | undefined): string {
  return wordyMoment(day && day === ruleDay(before) ? ruleMoment(before) : yearFirst(day));
}
