import type { ReplyTable } from '#core/reply-table';
import { codeReplies } from '#protocol/sign-in/one-time-code';
import { changed, changeReplies, mailed } from './password-replies';

/** What becomes of a request for a code at the portal. */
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

/** What the server says to a new MPIN, and the word for its success. */
export function pinReplies(success: string): ReplyTable {
  return {
    ...changeReplies,
    [changed]: { type: 'success', text: success, keep: true },
    [mailed]: { ...changeReplies[mailed], text: success },
  };
}
