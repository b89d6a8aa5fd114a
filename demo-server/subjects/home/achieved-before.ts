import type { Call } from '#demo-server/world';

/** Achievements from before the demo began. */
const before: readonly (readonly [name: string, type: string, date: string, score: string])[] = [
  ['Health & Safety', 'LMS', '15/01/2025', '85'],
  ['Ropes & hooks & chains', 'Assessment', '20/12/2024', '70'],
  ['First aid~Gatehouse, room 2', 'TMS', '03/02/2024', '-'],
  ['Yard basics', 'LearningPath', '11/11/2026', '-'],
];

/** Achievements in learning paths that only customers have. */
const ofCustomers: typeof before = [
  ['R&D & Q&A', 'LearningPath', '04/09/2025', '90'],
  ['Savings, step by step', 'LearningPath', '21/10/2025', '75'],
];

/** What the caller had achieved before the demo; nothing for a new employee. */
export function achievedBefore({ account, tenant }: Pick<Call, 'account' | 'tenant'>) {
  if (account?.isNewcomer) return [];
  return tenant.kind === 'b2c' ? [...before, ...ofCustomers] : before;
}
