import type { FileRule } from '#core/file-rule';
import type { PictureSize } from '#core/picture-size';
import type { Replies, ReplyTable } from '#core/reply-table';
import type { AdminTopicNode, TopicRequest } from '#protocol/course-admin/courses';
import { listOf } from '#protocol/list-of';
import { numberOf } from '#protocol/number-of';
import type { Topic, TopicChange } from '#ui/topic-maintenance/topics';

/** The topics in the form that pages need. Those at the top have "0" as parent. */
export function topicsIn(rows: readonly AdminTopicNode[]): Topic[] {
  return listOf(rows).map(({ description = '', image = '', name, parentID, topicID }) => ({
    id: String(topicID),
    name,
    description,
    image,
    ...(numberOf(parentID) && { parent: String(parentID) }),
  }));
}

/** The request that saves a topic. A change names the topic above only if that is another one. */
export function topicRequest(
  domainID: number,
  { description, name, parent, picture, topic }: TopicChange,
): TopicRequest {
  return {
    topicID: numberOf(topic?.id),
    ...((parent ?? !topic) && { parentID: numberOf(parent) }),
    domainID,
    name,
    image: picture ?? topic?.image ?? '',
    description,
    response: '',
  };
}

export function topicPictureRule(
  moduleName: string,
  exactly: PictureSize,
  tooLarge: string,
): FileRule {
  return {
    moduleName,
    types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif', 'image/bmp'],
    otherType: 'VALIDATIONIMAGETYPESELECT',
    bytes: { most: 3_000_000, message: tooLarge },
    pixels: { exactly, message: 'VALIDATEFILESIZEWITHRESOLUTION' },
  };
}

/** The meaning of replies, with the words that only one page knows. An empty one isn't a success. */
export const topicReplies = (words: ReplyTable = {}): Replies => ({
  field: 'response',
  words: { '': { type: 'error' }, '*': { type: 'success' }, ...words },
});
