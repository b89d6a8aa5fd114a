import { perTenant } from '#demo-server/memory';
import type { Call } from '#demo-server/world';

type Learner = Pick<Call, 'account' | 'tenant'>;

/** How requests call what they assign. */
export type AssignedKind = 'AssessmentIDs' | 'CourseIDs' | 'DocumentIDs' | 'LearningPathIDs';

/** Who has to learn what: "learner CourseIDs 12". */
export const assignmentsOf = perTenant(() => new Set<string>());

/** What was taken from a learner who would else have it, in the same words. */
export const withdrawnOf = perTenant(() => new Set<string>());

/** Whether the learner lacks what everybody else has. */
export function isWithdrawn({ account, tenant }: Learner, kind: AssignedKind, id: number): boolean {
  return withdrawnOf(tenant).has(`${account?.person.UserCode} ${kind} ${id}`);
}

/** Whether somebody has assigned it to the learner, or a rule has. */
export function isGiven({ account, tenant }: Learner, kind: AssignedKind, id: number): boolean {
  return assignmentsOf(tenant).has(`${account?.person.UserCode} ${kind} ${id}`);
}
