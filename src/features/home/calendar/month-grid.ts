export interface GridDay {
  readonly number: number;
  /** Whether the day belongs to the month, not to the one before or after. */
  readonly isOwn: boolean;
}

/**
 * The days in the weeks of a month, from Sunday to Saturday, with those of the months around it.
 */
export function monthGrid(year: number, month: number): GridDay[] {
  const length = new Date(year, month + 1, 0).getDate();
  const before = new Date(year, month, 1).getDay();
  const lastBefore = new Date(year, month, 0).getDate();
  const after = 6 - new Date(year, month, length).getDay();
  // Always six weeks, so that nothing below moves.
  const more = before + length + after < 36 ? 7 : 0;
  const days = (count: number, first: number, isOwn = false) =>
    Array.from({ length: count }, (_, i) => ({ number: first + i, isOwn }));
  return [
    ...days(before, lastBefore - before + 1),
    ...days(length, 1, true),
    ...days(after + more, 1),
  ];
}

/** A day as requests for trainings have it: month, day and year. */
export function monthFirst(day: Date): string {
  return `${day.getMonth() + 1}/${day.getDate()}/${day.getFullYear()}`;
}
