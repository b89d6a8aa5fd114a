import { perTenant } from '#demo-server/memory';
import type { Call } from '#demo-server/world';

type Learner = Pick<Call, 'account' | 'tenant'>;

/** The kinds of things that can be assigned, as requests name them. */
export type AssignedKind = 'AssessmentIDs' | 'CourseIDs' | 'DocumentIDs' | 'LearningPathIDs';

/** What is assigned to whom, as texts such as "learner CourseIDs 12". */
export const assignmentsOf = perTenant(() => new Set<string>());

/** What was taken from learners who would have it otherwise, in the same form. */
export const withdrawnOf = perTenant(() => new Set<string>());

/** Whether something that everybody has was taken from this learner. */
export function isWithdrawn({ account, tenant }: Learner, kind: AssignedKind, id: number): boolean {
  return withdrawnOf(tenant).has(`${account?.person.UserCode} ${kind} ${id}`);
}

/** Whether something was assigned to the learner, by hand or by a rule. */
export function isGiven({ account, tenant }: Learner, kind: AssignedKind, id: number): boolean {
  return assignmentsOf(tenant).has(`${account?.person.UserCode} ${kind} ${id}`);
}
