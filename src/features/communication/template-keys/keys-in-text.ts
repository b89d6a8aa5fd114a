/**
 * A text with the key at its end, unless it has the key already; or without the first one. Whatever
 * else somebody has typed stays.
 */
export function writeKey(text: string, key: string, isWanted: boolean): string {
  if (isWanted) return text.includes(key) ? text : text + key;
  const at = text.indexOf(key);
  return at < 0 ? text : text.slice(0, at) + text.slice(at + key.length);
}

/** The keys in a text, as far as texts can have them: braces around it, and no hyphen in it. */
export function keysIn(text: string): string[] {
  return text.match(/\{+[ -,.-Z^-z|~]+\}+/g) ?? [];
}

/** Those that nobody has defined; none while no key is known. */
export function unknownKeys(text: string, known: readonly string[]): string[] {
  return known.length ? keysIn(text).filter((key) => !known.includes(key)) : [];
}
