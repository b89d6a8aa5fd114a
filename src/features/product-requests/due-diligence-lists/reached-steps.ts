import type { Progress } from '#data/courses/status';
import type { DueDiligenceRow } from '../due-diligence/due-diligence-row';

/** How many of its first steps a request has reached, and when it reached the last of them. */
export function reachedSteps({ completeDateTime }: DueDiligenceRow, of: number) {
  const steps = completeDateTime.slice(0, of);
  const reached = steps.filter(({ date }) => date !== '-');
  const marks = steps.map(({ date }): Progress => (date === '-' ? 'open' : 'done'));
  return { marks, count: reached.length, of, last: reached.at(-1)?.date ?? '' };
}
