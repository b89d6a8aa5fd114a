/** The topic of a question or reference. */
interface EntryTopic {
  /**
   * Compare it with an entry's Topic_ID as text: 5 === "5" is false, and the topic would lose its
   * entries.
   */
  readonly Topic_ID: number | string;
  readonly Topic_Name: string;
}

export interface FaqTopic extends EntryTopic {
  /** 0 at the top. */
  readonly ParentID?: number | string;
}

export interface FaqEntry {
  readonly Topic_ID: number | string;
  readonly Question: string;
  /** HTML. */
  readonly Answer?: string;
}

export interface FaqReply {
  readonly topicList?: readonly FaqTopic[];
  readonly FaqList?: readonly FaqEntry[];
}

export interface ReferenceEntry {
  readonly Topic_ID: number | string;
  readonly Title: string;
  readonly URL?: string;
}

/**
 * TopicList has a capital here but not in FaqReply, so the two replies can't be read by the same
 * key.
 */
export interface ReferencesReply {
  readonly TopicList?: readonly EntryTopic[];
  readonly ReferenceList?: readonly ReferenceEntry[];
}
