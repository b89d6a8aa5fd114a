import type { PageLog, ReplyTable } from '#core/reply-table';

/** The log entry for the list, written when the page opens and after each change. */
export const departmentsShown: PageLog = {
  module: 'SUPPORTMANAGER',
  section: 'SUPPORTMANAGER',
  action: 'SUPPORTMANAGER',
  message: 'Create Admin View Clicked',
};

/** The meaning of the server's replies for departments. */
export const departmentReplies: ReplyTable = {
  '': { type: 'error', keep: true },
  '*': { type: 'success', keep: true, log: departmentsShown },
};
