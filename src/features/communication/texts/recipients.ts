import type { StaticRecipientKey } from '#protocol/communication/templates';
import { listOf } from '#protocol/list-of';

/** The recipients of a mail: words that the server knows, and typed addresses. */
export interface Recipients {
  readonly keys: readonly string[];
  /** The typed addresses, joined by ",". They count only if `other` is one of the keys. */
  readonly typed: string;
}

export const nobody: Recipients = { keys: [], typed: '' };

/** The word that opens the field for typed addresses. It is never sent. */
export const other = 'OTHER';

/** Finds texts that are surely no addresses. The mail server decides on the rest. */
const address = /^[^\s@;<>]+@[^\s@;<>.]+(\.[^\s@;<>.]+)+$/;

export function readStaticKeys(reply: string): string[] {
  const rows = listOf(JSON.parse(reply || '[]') as readonly StaticRecipientKey[] | null);
  return rows.flatMap(({ Value }) => Value || []);
}

const plain = (text: string) => text.trim().toUpperCase();
const split = (text: string) =>
  text
    .split(/[,;]/) // mail programs write ";" between addresses
    .map((entry) => entry.trim())
    .filter(Boolean);

/** The recipients in a record, with the words on offer separated from everything else. */
export function readRecipients(text: string, offered: readonly string[]): Recipients {
  const entries = split(text);
  const named = new Set(entries.map(plain));
  const words = new Set(offered.map(plain));
  const keys = offered.filter((word) => plain(word) !== other && named.has(plain(word)));
  const others = entries.filter((entry) => !words.has(plain(entry)));
  const isWord = (entry: string) => /^{{.*}}$/.test(entry);
  const typed = others.filter((entry) => !isWord(entry));
  // Words that are no longer on offer stay until the user removes them.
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

/** The typed texts that aren't addresses. */
export function wrongAddresses({ keys, typed }: Recipients): readonly string[] {
  return takesTyped(keys) ? split(typed).filter((entry) => !address.test(entry)) : [];
}
