/*
 * Sorts the replies to an action on banners into refusals and successes, and adds a log to two of
 * the successes. A reply without an entry of its own falls to '*', a success without a log.
 */
import type { PageLog, ReplyTable } from '#core/reply-table';

const refused = { type: 'error', keep: true } as const;
const done = { type: 'success', keep: true } as const;

/**
 * The message also serves as the result.
 */
function logged(action: string, module: string, message: string): { log: PageLog } {
  return { log: { module, section: 'MODIFYDELETEBANNER', action, message, result: message } };
}

/** The meaning of replies to an action on banners. */
export const bannerReplies: ReplyTable = {
  'You cannot Delete Activate banner.': refused,
  'Atleast One Banner Should Be Activate.': refused,
  'You Cannot Delete Activated Child Banner.': refused,
  'Selected Banners Activated Successfully.': {
    ...done,
    ...logged('ACTIVATEBANNERCLICK', 'ACTIVATEBANNER', 'BANNERACTIVATESUCCESS'),
  },
  'Banner Deleted Successfully.': {
    ...done,
    ...logged('DELETEBANNERCLICK', 'DELETEBANNER', 'BANNERDELETESUCCESS'),
  },
  '*': done,
};
