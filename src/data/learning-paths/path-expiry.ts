import { storedMoment, yearFirst } from '#protocol/dates';

/** The last day of a path; "never" without one, nothing for a text that is no day. */
export function lastDay(text: string | null | undefined): Date | 'never' | undefined {
  const [day = ''] = storedMoment(text?.trim()).split('T');
  return ['', 'na'].includes(day.toLowerCase()) ? 'never' : yearFirst(day);
}

/** Whether a path is still open, which it is until its last day is over where the learner is. */
export function availabilityOf(
  text: string | null | undefined,
): 'available' | 'expired' | undefined {
  const day = lastDay(text);
  if (!day) return undefined;
  const isOver = day !== 'never' && day.getTime() < new Date().setHours(0, 0, 0, 0);
  return isOver ? 'expired' : 'available';
}
