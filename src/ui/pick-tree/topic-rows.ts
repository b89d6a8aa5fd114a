import type { AdminTopicNode } from '#protocol/course-admin/courses';
import { listOf } from '#protocol/list-of';
import { numberOf } from '#protocol/number-of';

/** A topic in a tree. */
export interface TopicRow {
  readonly id: string;
  readonly text: string;
  readonly parent?: string;
}

/** Topics as trees show them; of those at the top the server says that 0 is above them. */
export const topicRows = (
  topics: readonly Pick<AdminTopicNode, 'name' | 'parentID' | 'topicID'>[] | null,
): TopicRow[] =>
  listOf(topics).map(({ name, parentID, topicID }) => ({
    id: String(topicID),
    text: name,
    ...(numberOf(parentID) && { parent: String(parentID) }),
  }));
