import type { PendingFeedbackItem } from '#protocol/surveys/feedback';

/**
 * Feedback on the team. If the tenant wants it on courses and on trainings, all kinds show as soon
 * as one of these is open; otherwise only the kind that it wants.
 */
export function staffFeedback(
  items: readonly PendingFeedbackItem[],
  modules: readonly string[],
): PendingFeedbackItem[] {
  const ofStaff = items.filter(({ FeedbackType }) => FeedbackType === 'MANAGER');
  const asked = ofStaff.filter(({ moduleType }) => modules.includes(moduleType));
  return asked.length && modules.length > 1 ? ofStaff : asked;
}
