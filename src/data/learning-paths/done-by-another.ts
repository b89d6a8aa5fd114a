import type { LearningPathListRow } from '#protocol/learning-paths/paths';

/** Whether another path has completed this one, whose own steps may not have begun. */
export function isDoneByAnother({ EquivalentStatus }: LearningPathListRow): boolean {
  return EquivalentStatus?.toLowerCase() === 'equivalent completed';
}
