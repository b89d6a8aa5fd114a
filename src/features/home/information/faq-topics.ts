import type { FaqEntry, FaqReply, FaqTopic } from '#protocol/home/topic-entries';

/** A topic with its questions, and the topics below it. */
export interface FaqGroup {
  readonly topic: FaqTopic;
  readonly QA: readonly FaqEntry[];
  readonly ST: readonly FaqGroup[];
}

/**
 * The topics at the top. Those whose parent is missing, or lies below themselves, are put there,
 * too.
 */
export function groupFaq({ topicList = [], FaqList = [] }: FaqReply): FaqGroup[] {
  const shown = new Set<FaqTopic>();
  const groupOf = (topic: FaqTopic): FaqGroup => {
    shown.add(topic);
    const isBelow = ({ ParentID }: FaqTopic) => Number(ParentID) === Number(topic.Topic_ID);
    return {
      topic,
      QA: FaqList.filter(({ Topic_ID }) => Number(Topic_ID) === Number(topic.Topic_ID)),
      ST: topicList.filter((one) => isBelow(one) && !shown.has(one)).map(groupOf),
    };
  };
  const ids = new Set(topicList.map(({ Topic_ID }) => Number(Topic_ID)));
  const top = topicList.filter(({ ParentID }) => !ids.has(Number(ParentID))).map(groupOf);
  const circles = topicList.flatMap((topic) => (shown.has(topic) ? [] : groupOf(topic)));
  return [...top, ...circles];
}
