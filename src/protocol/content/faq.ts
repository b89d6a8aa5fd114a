/** A topic of frequently asked questions, in requests and replies of the administration. */
export interface FaqTopicRecord {
  /** 0 for a new topic. */
  readonly topicID?: number | string;
  /** 0 or absent at the top. */
  readonly parentID?: number | string;
  readonly domainID: number;
  readonly name?: string;
  readonly image?: string | null;
  readonly description?: string;
  /** The result of a save. */
  readonly response?: string;
}

/** The actions on topics, in the server's words. */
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
  /** The tenant's id, which the import calls so. */
  readonly domainID?: number;
}

/** A question as a row of the list. */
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
