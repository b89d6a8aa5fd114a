import type { ReplyTable } from '#core/reply-table';
import { codeReplies } from '#protocol/sign-in/one-time-code';
import { changed, changeReplies, mailed } from './password-replies';

/** The messages for the server's replies when the portal's user asks for a code. */
export const mpinCodeReplies: ReplyTable = {
  [codeReplies.sent]: { type: 'success', text: 'OTP_TO_EMAIL', keep: true },
  [codeReplies.unknown]: {
    type: 'error',
    text: 'Email ID does not exists. Please register yourself to Login and access the courses',
    keep: true,
  },
  [codeReplies.limit]: {
    type: 'error',
    text: 'Maximum number for OTP request has been exceed.',
  },
  '*': { type: 'error' },
};

export const pinTexts = {
  missing: 'M-PIN Required',
  short: 'Please Enter 4 digit M-PIN',
  different: 'M-PIN Does Not Match.',
} as const;

/** The messages for the server's replies to a new MPIN. `success` is the text if it was changed. */
export function pinReplies(success: string): ReplyTable {
  return {
    ...changeReplies,
    [changed]: { type: 'success', text: success, keep: true },
    [mailed]: { ...changeReplies[mailed], text: success },
  };
}
