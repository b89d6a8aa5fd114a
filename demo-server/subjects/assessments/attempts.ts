import { inDays, slashDay } from '#demo-server/days';
import { perTenant } from '#demo-server/memory';
import type { DemoAssessment } from '#demo-server/subjects/assessments/demo-assessments';
import { assessmentsFor } from '#demo-server/subjects/assessments/published';
import type { Call, Tenant } from '#demo-server/world';

/** What the server has stored of a learner's attempts at an assessment. */
export interface Attempts {
  started: number;
  /** Percentages in the order in which they came. */
  readonly scores: number[];
  hasPassed: boolean;
  /** The last day on which a result arrived, such as "31/12/2026". */
  day?: string;
  /** How many attempts no longer count, since an administrator has unlocked the assessment. */
  forgiven?: number;
  /** The last result as it arrived, by which a repeated request is recognised. */
  latest: string;
  /** The learner's comment on its expiry. */
  comment?: string | undefined;
}

/** Attempts by user id and assessment id. */
const attemptsOf = perTenant(demoAttempts);

const nothing = (): Attempts => ({ started: 0, scores: [], hasPassed: false, latest: '' });

/** Everybody has passed one assessment, failed one and used up one, except for the new employee. */
function demoAttempts({ accounts }: Tenant): Map<string, Attempts> {
  const all = new Map<string, Attempts>();
  const day = slashDay(inDays(-30));
  for (const { isNewcomer, person } of accounts) {
    if (isNewcomer) continue;
    const put = (id: number, ...scores: number[]) => {
      const hasPassed = scores.some((score) => score >= 60);
      all.set(`${person.id} ${id}`, { started: scores.length, scores, hasPassed, latest: '', day });
    };
    put(62, 100);
    put(63, 25);
    put(72, 0, 50);
  }
  return all;
}

/** The learner's attempts at an assessment. Changes to the object are stored. */
export function attemptsAt(
  { account, tenant }: Pick<Call, 'account' | 'tenant'>,
  { comment, id }: DemoAssessment,
): Attempts {
  const key = `${account?.person.id} ${id}`;
  const known = attemptsOf(tenant).get(key) ?? { ...nothing(), comment };
  attemptsOf(tenant).set(key, known);
  return known;
}

/** A user's attempts, by the assessments' ids. */
export function attemptsBy(tenant: Tenant, userID: number): ReadonlyMap<number, Attempts> {
  const own = [...attemptsOf(tenant)].filter(([key]) => key.startsWith(`${userID} `));
  return new Map(own.map(([key, attempts]) => [Number(key.split(' ')[1]), attempts]));
}

/** How many attempts count against the limit. */
export const attemptsTaken = ({ forgiven = 0, started }: Attempts): number => started - forgiven;

export function forgetAssessment(tenant: Tenant, userID: number, id: number): void {
  attemptsOf(tenant).delete(`${userID} ${id}`);
}

/** The score that counts: the first, the last, the average or the best, as the assessment says. */
export function shownScore({ config }: DemoAssessment, scores: readonly number[]): number {
  const sum = scores.reduce((one, other) => one + other, 0);
  return (
    {
      'First Attempt Score': scores[0] ?? 0,
      'Latest Attempt Score': scores.at(-1) ?? 0,
      'Average Score': Math.round(sum / (scores.length || 1)),
    }[config?.scoreDisplayType ?? ''] ?? Math.max(0, ...scores)
  );
}

/** The learner's result, as learning paths and trainings show it. */
export function assessmentStatus(call: Call, id: number): 'Passed' | 'Failed' | 'Not Attempted' {
  const { assessments } = assessmentsFor(call);
  const assessment = assessments.find((one) => one.id === id);
  if (!assessment) return 'Not Attempted';
  const { hasPassed, scores } = attemptsAt(call, assessment);
  return hasPassed ? 'Passed' : scores.length ? 'Failed' : 'Not Attempted';
}
