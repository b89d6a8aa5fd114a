import type { FaqTopicRecord } from '#protocol/content/faq';
import type { PickRow } from '#ui/pick-tree/pick-rows';
import type { Topic } from '#ui/topic-maintenance/topics';

/** The topics in the form that pages need. Those at the top have 0 as parent. */
export function topicsIn(records: readonly FaqTopicRecord[] | null | undefined): Topic[] {
  return (records ?? []).flatMap(({ topicID, parentID, name = '', description = '', image }) =>
    Number(topicID)
      ? {
          id: String(topicID),
          ...(Number(parentID) && { parent: String(parentID) }),
          name,
          description,
          ...(image && { image }),
        }
      : [],
  );
}

/** The topics as rows of a tree with boxes. */
export function pickRowsOf(topics: readonly Topic[]): PickRow[] {
  return topics.map(({ id, name, parent }) => ({ id, text: name, parent }));
}
