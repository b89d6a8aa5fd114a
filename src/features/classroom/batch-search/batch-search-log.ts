import type { PageLog } from '#core/reply-table';

/** The log entry for pages that search for batches. */
export const batchSearchLog: PageLog = {
  module: 'TMSASSIGN',
  section: 'TMSASSIGN',
  action: 'CLASSROOMLISTCLICKED',
  message: 'CLASSROOMLIST',
};
