import type { Call } from '#demo-server/world';

/** Achieved before the demo began. */
const before: readonly (readonly [name: string, type: string, date: string, score: string])[] = [
  ['Health & Safety', 'LMS', '15/01/2025', '85'],
  ['Ropes & hooks & chains', 'Assessment', '20/12/2024', '70'],
  ['First aid~Gatehouse, room 2', 'TMS', '03/02/2024', '-'],
  ['Yard basics', 'LearningPath', '11/11/2026', '-'],
];

/** Learning paths that only customers were offered. */
const ofCustomers: typeof before = [
  ['R&D & Q&A', 'LearningPath', '04/09/2025', '90'],
  ['Savings, step by step', 'LearningPath', '21/10/2025', '75'],
];

/** Somebody who began this morning has achieved nothing. */
export function achievedBefore({ account, tenant }: Pick<Call, 'account' | 'tenant'>) {
  if (account?.isNewcomer) return [];
  return tenant.kind === 'b2c' ? [...before, ...ofCustomers] : before;
}
