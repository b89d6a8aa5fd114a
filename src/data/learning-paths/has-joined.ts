import { isOn } from '#protocol/is-on';
import type { LearningPathDetailsRow } from '#protocol/learning-paths/paths';

/** Whether the learner has joined the path: he is enrolled, or his manager has approved it. */
export function hasJoined({
  IsEnrolled,
  IsManagerApprove,
}: Pick<LearningPathDetailsRow, 'IsEnrolled' | 'IsManagerApprove'>): boolean {
  return isOn(IsEnrolled) || isOn(IsManagerApprove);
}
