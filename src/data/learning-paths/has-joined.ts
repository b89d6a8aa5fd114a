import { isOn } from '#protocol/is-on';
import type { LearningPathDetailsRow } from '#protocol/learning-paths/paths';

/** Whether the learner has the path, by himself or by his manager. */
export function hasJoined({
  IsEnrolled,
  IsManagerApprove,
}: Pick<LearningPathDetailsRow, 'IsEnrolled' | 'IsManagerApprove'>): boolean {
  return isOn(IsEnrolled) || isOn(IsManagerApprove);
}
