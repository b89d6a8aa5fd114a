import type { Replies } from '#core/reply-table';
import type { DesignCenterRecord } from '#protocol/fittings/admin';
import { isOn } from '#protocol/is-on';

/** The meaning of the server's replies, which are text keys. */
export const centerReplies: Replies = {
  field: 'message',
  words: { '*': { type: 'success', keep: true } },
};

export const isActive = ({ Active }: DesignCenterRecord): boolean => isOn(Active);
