import type { Observable } from 'rxjs';
import { ask } from '#core/asked-for';
import { NotThere, repeatable } from '#core/refusal';
import type { AdminTopicNode } from '#protocol/course-admin/courses';
import { listOf } from '#protocol/list-of';
import { numberOf } from '#protocol/number-of';

/** A topic in a tree. */
export interface TopicRow {
  readonly id: string;
  readonly text: string;
  readonly parent?: string;
}

/**
 * Fails if the topic above a new one was deleted meanwhile, for learners would never get to what
 * lies below.
 */
export async function findAbove(
  above: number | string,
  topics: Observable<readonly { readonly topicID?: number | string }[] | null>,
): Promise<void> {
  const id = numberOf(above);
  if (!id) return;
  const isThere = listOf(await repeatable(ask(topics))).some(
    ({ topicID }) => numberOf(topicID) === id,
  );
  if (!isThere) throw new NotThere(`No topic ${id}`);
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
