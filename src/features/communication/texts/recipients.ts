import type { StaticRecipientKey } from '#protocol/communication/templates';
import { listOf } from '#protocol/list-of';

/** Who gets a mail: words that the server knows, and addresses that somebody has typed. */
export interface Recipients {
  readonly keys: readonly string[];
  /** Joined by ",". They count only while `other` is among the keys. */
  readonly typed: string;
}

export const nobody: Recipients = { keys: [], typed: '' };

/** Opens the field for typed addresses. Mails never go to it. */
export const other = 'OTHER';

/** Refuses only what surely is none: the rest is for the mail server to say. */
const address = /^[^\s@;<>]+@[^\s@;<>.]+(\.[^\s@;<>.]+)+$/;

export function readStaticKeys(reply: string): string[] {
  const rows = listOf(JSON.parse(reply || '[]') as readonly StaticRecipientKey[] | null);
  return rows.flatMap(({ Value }) => Value || []);
}

const plain = (text: string) => text.trim().toUpperCase();
const split = (text: string) =>
  text
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean);

/** What a record says, with the words on offer told from all else. */
export function readRecipients(text: string, offered: readonly string[]): Recipients {
  const entries = split(text);
  const named = new Set(entries.map(plain));
  const words = new Set(offered.map(plain));
  const keys = offered.filter((word) => plain(word) !== other && named.has(plain(word)));
  const others = entries.filter((entry) => !words.has(plain(entry)));
  const isWord = (entry: string) => /^{{.*}}$/.test(entry);
  const typed = others.filter((entry) => !isWord(entry));
  // Words that are no longer on offer stay until somebody takes them away.
  const known = [...keys, ...others.filter(isWord)];
  return { keys: typed.length ? [...known, other] : known, typed: typed.join() };
}

export function writeRecipients({ keys, typed }: Recipients, separator = ','): string {
  const words = keys.filter((key) => plain(key) !== other);
  return [...words, ...(takesTyped(keys) ? split(typed) : [])].join(separator);
}

export function takesTyped(keys: readonly string[]): boolean {
  return keys.some((key) => plain(key) === other);
}

/** Typed addresses that aren't any. */
export function wrongAddresses({ keys, typed }: Recipients): readonly string[] {
  return takesTyped(keys) ? split(typed).filter((entry) => !address.test(entry)) : [];
}
