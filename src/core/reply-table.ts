import { replyText } from '#protocol/reply-text';
import { isRefused, isSentence, saysNo } from '#protocol/says-no';

/** Texts of an event-log entry, as translation keys. */
export interface PageLog {
  readonly module: string;
  readonly section: string;
  readonly action: string;
  readonly message: string;
  /** Follows the message as it stands, such as a name. */
  readonly about?: string;
  readonly result?: string;
  /** The server's own words in place of the result: they go as they came. */
  readonly said?: string;
  readonly status?: string;
  /** Whether the texts go as they stand, though they may be keys too. */
  readonly isPlain?: boolean;
}

export interface ReplyMeaning {
  readonly type: 'success' | 'error' | 'warning';
  /** What the user reads; without it the server's own word. */
  readonly text?: string;
  /** Keeps the message for the next page. */
  readonly keep?: boolean;
  /** Milliseconds after which the message goes by itself. */
  readonly stays?: number;
  readonly log?: PageLog;
  /** Where the page goes next, as words for `navigate`. */
  readonly next?: readonly string[];
}

/**
 * What a server's words mean, in any case. "*linked*" stands for all texts that contain the word,
 * "*" for all others. Neither makes a success of a text that says no, unless its own words do.
 */
export type ReplyTable = Readonly<Record<string, ReplyMeaning>>;

/** A reply table for replies that hold the server's word in a certain field, or in any row. */
export interface PlacedReplies {
  readonly words: ReplyTable;
  /** The field that holds the word, such as `response`. */
  readonly field?: string;
  /** Whether to look in all rows of the reply; else only the first one counts. */
  readonly isInAnyRow?: boolean;
}

export type Replies = ReplyTable | PlacedReplies;

export interface ReadReply {
  /** The server's own word. */
  readonly word: string;
  readonly meaning: ReplyMeaning;
  /** Whether the page's table knows the word, or has "*" for all others. */
  readonly isExpected: boolean;
}

/** Numbers by which the service says that nothing was done, where others expect a word. */
const nothingDone = /^(0|-1)$/;

const unexpected: ReplyMeaning = { type: 'error', text: 'SOMETHING_WENT_WRONG' };

/**
 * Finds the server's word in a reply, and its meaning in the page's table. An entry for the whole
 * word goes before one for a part of it.
 */
export function readReply(reply: unknown, replies: Replies): ReadReply {
  const { words, field, isInAnyRow } = isPlaced(replies) ? replies : { words: replies };
  const rows: readonly unknown[] = Array.isArray(reply) && isInAnyRow ? reply : [reply];
  const texts = rows.map((row) => replyText(row, field).trim());
  for (const word of texts) {
    const meaning = meaningOf(word, words);
    if (meaning) return { word, meaning, isExpected: true };
  }
  const [word = ''] = texts;
  const meaning = words['*'] ?? unexpected;
  // A refusal may stand in another field than a success.
  const said = word || replyText(reply).trim();
  const isRefusal = nothingDone.test(said) || isRefused(reply, said);
  if (meaning.type !== 'success' || !isRefusal) {
    return { word, meaning, isExpected: meaning !== unexpected };
  }
  // The user reads a refusal that is a sentence; for a code word he gets the general message.
  // Neither goes by itself, even where the message of success does.
  const refused: ReplyMeaning = isSentence(said)
    ? { type: 'error', keep: meaning.keep }
    : unexpected;
  return { word: said, meaning: refused, isExpected: false };
}

function isPlaced(replies: Replies): replies is PlacedReplies {
  return 'words' in replies && !('type' in replies.words);
}

function meaningOf(word: string, table: ReplyTable): ReplyMeaning | undefined {
  const said = word.toUpperCase();
  const isRefusal = saysNo(word);
  const isPart = (key: string) => {
    const [, part] = /^\*(.+)\*$/.exec(key) ?? [];
    if (part === undefined || !said.includes(part.toUpperCase())) return false;
    return !isRefusal || table[key]?.type !== 'success' || saysNo(part);
  };
  const keys = Object.keys(table);
  const key =
    keys.find((one) => one === word) ??
    keys.find((one) => one.toUpperCase() === said) ??
    keys.find(isPart);
  return key === undefined ? undefined : table[key];
}
