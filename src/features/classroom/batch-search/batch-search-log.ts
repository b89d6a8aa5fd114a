import type { PageLog } from '#core/reply-table';

/** What the log says of the pages that search for batches. */
export const batchSearchLog: PageLog = {
  module: 'TMSASSIGN',
  section: 'TMSASSIGN',
  action: 'CLASSROOMLISTCLICKED',
  message: 'CLASSROOMLIST',
};
