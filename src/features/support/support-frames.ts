import type { FileRule } from '#core/file-rule';
import type { Edition } from '#data/edition';
import { attachmentRule } from '#data/support/attachment-rule';

export interface SupportFrame {
  readonly title: string;
  readonly attachment: FileRule;
  /** Whether a screenshot that was made by the header is attached to the ticket. */
  readonly takesScreenshot: boolean;
  /** Whether the page begins anew each time the user comes back to it. */
  readonly startsAnew: boolean;
  /** Milliseconds for which the message about a new ticket shows before the home page opens. */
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
