import { attemptsAt } from '#demo-server/subjects/assessments/attempts';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { accountOf } from './signed-calls';
import type { TestClient } from './test-client';

/** The server has a result that the learner has reached in another tab, or on another device. */
export function takeElsewhere(
  { tenant, world }: Pick<TestClient, 'tenant' | 'world'>,
  name: string,
  ...scores: number[]
): void {
  const taken = publishedAssessments(tenant).all.find((one) => one.name === name);
  const account = accountOf(world, 'b2b', 'learner');
  const hasPassed = scores.some((score) => score >= 60);
  const result = { hasPassed, scores, started: scores.length };
  if (taken) Object.assign(attemptsAt({ account, tenant }, taken), result);
}
