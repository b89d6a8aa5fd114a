import type { ReplyTable } from '#core/reply-table';

/** What the server says of a saved record; these are its words for a success. */
export function personReplies(...done: readonly string[]): ReplyTable {
  return {
    USERCODEEXISTS: { type: 'error', text: 'USER_CODE_TAKEN', keep: true },
    EMAILEXISTS: { type: 'error', text: 'EMAIL_TAKEN', keep: true },
    EMAILIDEXISTS: { type: 'error', text: 'EMAIL_TAKEN', keep: true },
    ...Object.fromEntries(done.map((word) => [word, { type: 'success', text: word, keep: true }])),
  };
}
