import type { ReplyTable } from '#core/reply-table';

/** The service says in words what it has done with a rule. */
export const ruleReplies: ReplyTable = {
  'Rule Already Exists': { type: 'error', keep: true },
  '': { type: 'error', text: 'SOMETHING_WENT_WRONG', keep: true },
  '*': { type: 'success', keep: true },
};
