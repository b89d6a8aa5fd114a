import type { ReplyTable } from '#core/reply-table';

/** What the server's words about a department mean. */
export const departmentReplies: ReplyTable = {
  '*already*': { type: 'error', keep: true },
  '*invalid*': { type: 'error', keep: true },
  '*fail*': { type: 'error', keep: true },
  '': { type: 'error', keep: true },
  '*': { type: 'success', keep: true },
};
