import type { ReplyTable } from '#core/reply-table';
import { codeReplies } from '#protocol/sign-in/one-time-code';

/**
 * The messages for the server's replies to a request for a code. `text` is shown if it was sent.
 */
export function codeRequestReplies(text: string): ReplyTable {
  const sent = { type: 'success', text, keep: true } as const;
  return {
    [codeReplies.sent]: sent,
    [codeReplies.alsoSent]: sent,
    [codeReplies.unknown]: { type: 'error', text: 'EMAILDOESNOTEXIST', keep: true },
    [codeReplies.limit]: { type: 'error', text: 'MAXIMUMNUMBEROFOTPREQUEST', keep: true },
  };
}

/** The messages for a wrong code. */
export const verdictFaults: ReplyTable = {
  expired: { type: 'error', text: 'OTPEXPIRED', keep: true },
  wrong: { type: 'error', text: 'OTPENTEREDISINVALID', keep: true },
};

/** The messages for the check of a code that was mailed. */
export const codeVerdicts = {
  valid: { type: 'success', text: 'VALID_OTP', keep: true },
  expired: { type: 'error', text: 'OTP_EXPIRED' },
  wrong: { type: 'error', text: 'OTP_INVALID' },
} satisfies ReplyTable;

/**
 * The server's replies after a change: to the user's new password, or to one that it has chosen.
 */
export const changed = 'Password Changed Successfully.';
export const mailed = 'Your password has been mailed to your Email Id.';

const log = {
  module: 'PASSWORDCHANGE',
  section: 'CHANGEPASSWORD',
  action: 'PASSWORD_CHANGED',
  message: 'PASSWORD_CHANGED',
  result: 'PASSWORD_CHANGED',
} as const;

export const changeReplies = {
  [changed]: {
    type: 'success',
    text: 'PASSWORD_CHANGED',
    keep: true,
    log,
  },
  [mailed]: {
    type: 'success',
    text: 'YOURPASSWORDHASBEENMAILEDTOEMAIL',
    keep: true,
    log,
  },
  NoSuchUser: { type: 'error', text: 'NO_SUCH_USER', keep: true },
  PasswordMatch: { type: 'error', text: 'CANNOTSETOLDPASSWORD', keep: true },
} satisfies ReplyTable;
