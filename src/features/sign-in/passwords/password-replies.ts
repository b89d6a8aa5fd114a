import type { ReplyTable } from '#core/reply-table';
import { codeReplies } from '#protocol/sign-in/one-time-code';

/** What becomes of a code for one of a user's own fields; the text says that it was sent. */
export function codeRequestReplies(text: string): ReplyTable {
  const sent = { type: 'success', text, keep: true } as const;
  return {
    [codeReplies.sent]: sent,
    [codeReplies.alsoSent]: sent,
    [codeReplies.unknown]: { type: 'error', text: 'EMAILDOESNOTEXIST', keep: true },
    [codeReplies.limit]: { type: 'error', text: 'MAXIMUMNUMBEROFOTPREQUEST', keep: true },
  };
}

/** What is wrong with a code that was sent there. */
export const verdictFaults: ReplyTable = {
  expired: { type: 'error', text: 'OTPEXPIRED', keep: true },
  wrong: { type: 'error', text: 'OTPENTEREDISINVALID', keep: true },
};

/** What a code that went to the e-mail address has proved. */
export const codeVerdicts = {
  valid: { type: 'success', text: 'VALID_OTP', keep: true },
  expired: { type: 'error', text: 'OTP_EXPIRED' },
  wrong: { type: 'error', text: 'OTP_INVALID' },
} satisfies ReplyTable;

/** The server's sentence for a new password or PIN, and for one that it has chosen itself. */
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
