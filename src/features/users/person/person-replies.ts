import type { ReplyTable } from '#core/reply-table';

/** What the server says of a saved record. It names its refusals; any other word is a success. */
export const personReplies: ReplyTable = {
  USERCODEEXISTS: { type: 'error', text: 'USERCODEEXISTS', keep: true },
  EMAILEXISTS: { type: 'error', text: 'EMAIL_TAKEN', keep: true },
  EMAILIDEXISTS: { type: 'error', text: 'EMAIL_TAKEN', keep: true },
  '': { type: 'error', text: 'SOMETHING_WENT_WRONG' },
  '*': { type: 'success', keep: true },
};
