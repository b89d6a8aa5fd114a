import type { ReplyTable } from '#core/reply-table';

/** The meaning of the service's replies for rules. */
export const ruleReplies: ReplyTable = {
  'Rule Already Exists': { type: 'error', keep: true },
  '': { type: 'error', text: 'SOMETHING_WENT_WRONG', keep: true },
  '*': { type: 'success', keep: true },
};
