import { replyText } from '#protocol/reply-text';

/** Texts of an event-log entry, as translation keys. */
export interface PageLog {
  readonly module: string;
  readonly section: string;
  readonly action: string;
  readonly message: string;
  /** Follows the message as it stands, such as a name. */
  readonly about?: string;
  readonly result?: string;
  readonly status?: string;
}

export interface ReplyMeaning {
  readonly type: 'success' | 'error' | 'warning';
  /** What the user reads; without it the server's own word. */
  readonly text?: string;
  /** Keeps the message for the next page. */
  readonly keep?: boolean;
  readonly log?: PageLog;
  /** Where the page goes next, as words for `navigate`. */
  readonly next?: readonly string[];
}

/** What a server's words mean; "*" stands for all others. */
export type ReplyTable = Readonly<Record<string, ReplyMeaning>>;

const unexpected: ReplyMeaning = { type: 'error', text: 'SOMETHING_WENT_WRONG' };

/** The row of exactly this word, else of the same word in another case, else "*". */
export function meaningOf(text: string, replies: ReplyTable): ReplyMeaning {
  const word = text.trim();
  const same = Object.keys(replies).find((key) => key.toUpperCase() === word.toUpperCase());
  return replies[word] ?? replies[same ?? '*'] ?? unexpected;
}

/** Whether the table says anything about this reply. */
export function isExpected(reply: unknown, replies: ReplyTable): boolean {
  return meaningOf(replyText(reply), replies) !== unexpected;
}
