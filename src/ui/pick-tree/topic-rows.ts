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

type Topics = Observable<readonly { readonly topicID?: number | string }[] | null>;

/**
 * Fails if the topic above a new one was deleted meanwhile, for learners would never get to what
 * lies below. The page's `list` then shows that it is gone.
 */
export async function findAbove(
  above: number | string,
  topics: Topics,
  list?: { reload(): unknown },
): Promise<void> {
  const id = numberOf(above);
  if (!id) return;
  const isThere = listOf(await repeatable(ask(topics))).some(
    ({ topicID }) => numberOf(topicID) === id,
  );
  if (isThere) return;
  list?.reload();
  throw new NotThere(`No topic ${id}`);
}

/** Fails if the topic that somebody has just ticked, as for a course, was deleted meanwhile. */
export async function findTicked(
  ticked: ReadonlySet<string>,
  before: ReadonlySet<string>,
  topics: Topics,
  list: { reload(): unknown },
): Promise<void> {
  const [topic = 0] = [...ticked].filter((id) => !before.has(id));
  await findAbove(topic, topics, list);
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
