import { storedDay, storedMoment, wordyMoment, yearFirst } from '#protocol/dates';

/**
 * The moment in a stored date, which has the month in words or the year first; undefined for none.
 */
export function ruleMoment(text: string | null | undefined): Date | undefined {
  return yearFirst(storedMoment(text));
}

/** The moment to save for a day. An unchanged day keeps its stored time. */
export function changedMoment(day: string, before: string | null | undefined): string {
  return wordyMoment(day && day === storedDay(before) ? ruleMoment(before) : yearFirst(day));
}
