import type { FileRule } from '#core/file-rule';
import type { Edition } from '#data/edition';
import { attachmentRule } from '#data/support/attachment-rule';

export interface SupportFrame {
  readonly title: string;
  readonly attachment: FileRule;
  /** Whether a picture that the header has taken goes with the ticket. */
  readonly takesScreenshot: boolean;
  /** Whether the page begins anew whenever somebody comes back to it. */
  readonly startsAnew: boolean;
  /** Milliseconds between the message about a new ticket and the way home. */
  readonly leavesAfter: number;
}

const learnerFrame: SupportFrame = {
  title: 'SUPPORT',
  attachment: {
    ...attachmentRule,
    isPlain: false,
    types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif', 'audio/mp3', 'application/pdf'],
  },
  takesScreenshot: true,
  startsAnew: false,
  leavesAfter: 1300,
};

export const supportFrames: Readonly<Record<Edition, SupportFrame>> = {
  business: learnerFrame,
  calculator: learnerFrame,
  b2c: {
    title: 'Support',
    attachment: attachmentRule,
    takesScreenshot: false,
    startsAnew: true,
    leavesAfter: 1500,
  },
};
