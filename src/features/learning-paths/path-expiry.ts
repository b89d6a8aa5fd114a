import { yearFirst } from '#protocol/dates';

/** The last day of a path. The server has several ways to say that a path doesn't end. */
export function expiryOf(text = ''): Date | undefined {
  return text.startsWith('1900-01-01') ? undefined : yearFirst(text.split('T', 1)[0]);
}

export function hasPassed(day: Date | undefined): boolean {
  return day !== undefined && day.getTime() < new Date().setHours(0, 0, 0, 0);
}
