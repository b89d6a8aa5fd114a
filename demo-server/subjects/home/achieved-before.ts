import type { Account } from '#demo-server/world';

/** Achieved before the demo began. */
const before: readonly (readonly [name: string, type: string, date: string, score: string])[] = [
  ['Health & Safety', 'LMS', '15/01/2025', '85'],
  ['Ropes & hooks & chains', 'Assessment', '20/12/2024', '70'],
  ['First aid~Gatehouse, room 2', 'TMS', '03/02/2024', '-'],
  ['New at the terminal', 'LearningPath', '11/11/2026', '-'],
];

/** Somebody who began this morning has achieved nothing. */
export const achievedBefore = (account: Account | undefined) =>
  account?.person.UserCode === 'lower' ? [] : before;
