import type { Replies } from '#core/reply-table';
import type { DesignCenterRecord } from '#protocol/fittings/admin';
import { isOn } from '#protocol/is-on';

/** The server answers with the key of what people read. */
export const centerReplies: Replies = {
  field: 'message',
  words: { '*': { type: 'success', keep: true } },
};

export const isActive = ({ Active }: DesignCenterRecord): boolean => isOn(Active);
