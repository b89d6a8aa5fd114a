import { isOn } from '#protocol/is-on';
import type { PendingFeedbackItem } from '#protocol/surveys/feedback';

interface Kind {
  readonly text: string;
  readonly icon: string;
  /** The class by which tenants' stylesheets know the kind. */
  readonly iconClass: string;
}

const path: Kind = { text: 'LEARNINGPATH', icon: 'branches', iconClass: 'feedback_learningpath' };
const kinds: Readonly<Record<string, Kind>> = {
  ELEARN: { text: 'ONE_COURSE', icon: 'read', iconClass: 'feedback_elearn' },
  ASSESS: { text: 'ASSESSMENT', icon: 'form', iconClass: 'feedback_assess' },
  TRAINING: { text: 'TRAINING', icon: 'team', iconClass: 'feedback_classroomtraining' },
  LEARNINGPATH: path,
  LP: path,
  SURVEY: { text: 'SURVEY', icon: 'bar-chart', iconClass: 'feedback_survey' },
};

/** What a module's word means; a word that nobody knows shows as it is. */
export function feedbackKind(moduleType: string): Kind {
  return kinds[moduleType.toUpperCase()] ?? { text: moduleType, icon: 'comment', iconClass: '' };
}

/** What tells one item from all others, also when they are read anew. */
export function feedbackKey(item: PendingFeedbackItem): string {
  const { feedbackID, managerFeedBackID, moduleID, moduleType, reporteeUserCode } = item;
  return [moduleType, moduleID, feedbackID, managerFeedBackID, reporteeUserCode].join();
}

/** Whether the user is asked about his own learning; else it is about one of his staff. */
export function isOwnFeedback({ FeedbackType }: PendingFeedbackItem): boolean {
  return FeedbackType?.toUpperCase() === 'USER';
}

export function isMandatory(item: { readonly isMandatory?: number | string }): boolean {
  return isOn(item.isMandatory);
}
