import type { PageLog } from '#core/reply-table';

/** An entry of the event log about tickets. */
export const ticketLog = (action: string, module = 'SUPPORTDETAILS'): PageLog => ({
  module,
  section: 'SUPPORTMODULE',
  action,
  message: 'TICKETSUCCESS',
});
