import { storedDay, storedMoment, wordyMoment, yearFirst } from '#protocol/dates';

/** The moment that a rule has stored, in words or with the year first; nothing for none. */
export function ruleMoment(text: string | null | undefined): Date | undefined {
  return yearFirst(storedMoment(text));
}

/** What the server gets for a day; one that nobody has changed keeps its time. */
export function changedMoment(day: string, before: string | null | undefined): string {
  return wordyMoment(day && day === storedDay(before) ? ruleMoment(before) : yearFirst(day));
}
