import type { ReplyTable } from '#core/reply-table';
import { codeReplies } from '#protocol/one-time-code';

/** Why no code was sent to a user's own field. */
export const codeFaults: ReplyTable = {
  [codeReplies.unknown]: { type: 'error', text: 'EMAILDOESNOTEXIST', keep: true },
  [codeReplies.limit]: { type: 'error', text: 'MAXIMUMNUMBEROFOTPREQUEST', keep: true },
};

/** What is wrong with a code that was sent there. */
export const verdictFaults: ReplyTable = {
  expired: { type: 'error', text: 'OTPEXPIRED', keep: true },
  wrong: { type: 'error', text: 'OTPENTEREDISINVALID', keep: true },
};
