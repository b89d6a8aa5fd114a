/** Frequently asked questions as their administration sends and gets them. */
export interface FaqTopicRecord {
  /** 0 for a new topic. */
  readonly topicID?: number | string;
  /** 0 or absent at the top. */
  readonly parentID?: number | string;
  readonly domainID: number;
  readonly name?: string;
  readonly image?: string | null;
  readonly description?: string;
  /** What the server says to a save. */
  readonly response?: string;
}

/** What is done to topics, by the server's words. */
export type FaqTopicAction = 'activate' | 'deactivate' | 'delete';

export interface FaqTopicActionRecord {
  readonly domainID: number;
  /** Joined by ",". */
  readonly TopicIDs: string;
  readonly action: string;
}

export interface FaqRecord {
  /** "0" or absent for a new question. */
  readonly Ref_FAQ_ID?: number | string;
  readonly Ref_Topic_ID: number | string;
  /** HTML, like the answer. */
  readonly Question: string;
  readonly Answer: string;
  /** Keywords for the search. */
  readonly FAQSearch: string;
  readonly Sequence?: number | string;
  /** 1 or 0 in replies. */
  readonly Active_Flag?: number | string | boolean;
  readonly Ref_Domain_ID?: number;
  /** The import names the tenant so. */
  readonly domainID?: number;
}

/** A question as lists tell it. */
export interface FaqRow extends FaqRecord {
  readonly Ref_FAQ_ID: number;
}

export interface FaqStatusRecord {
  readonly Ref_Domain_ID: number;
  /** Joined by ",". */
  readonly Ref_FAQ_IDs: string;
  /** 1 activates, 0 deactivates. */
  readonly FAQFlag: number;
}

/** The topic of a question. */
export interface FaqTopicDetails {
  readonly FAQRefTopicID: number | string;
  readonly FAQTopicName: string;
  readonly FAQTopicDesc?: string;
}
