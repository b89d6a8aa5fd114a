import type { ReplyTable } from '#core/reply-table';

/**
 * The meaning of the server's replies to a save. Unknown words are successes, since it names all
 * refusals.
 */
export const personReplies: ReplyTable = {
  USERCODEEXISTS: { type: 'error', text: 'USERCODEEXISTS', keep: true },
  EMAILEXISTS: { type: 'error', text: 'EMAIL_TAKEN', keep: true },
  EMAILIDEXISTS: { type: 'error', text: 'EMAIL_TAKEN', keep: true },
  '': { type: 'error', text: 'SOMETHING_WENT_WRONG' },
  '*': { type: 'success', keep: true },
};
