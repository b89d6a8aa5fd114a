import type { PageLog, ReplyTable } from '#core/reply-table';

/** The log has it when the page opens, and again after each change. */
export const departmentsShown: PageLog = {
  module: 'SUPPORTMANAGER',
  section: 'SUPPORTMANAGER',
  action: 'SUPPORTMANAGER',
  message: 'Create Admin View Clicked',
};

/** What the server's words about a department mean. */
export const departmentReplies: ReplyTable = {
  '': { type: 'error', keep: true },
  '*': { type: 'success', keep: true, log: departmentsShown },
};
