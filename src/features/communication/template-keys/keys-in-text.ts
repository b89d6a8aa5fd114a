/**
 * Adds a key at the end of a text, unless it has that already, or removes the first one. Everything
 * else stays.
 */
export function writeKey(text: string, key: string, isWanted: boolean): string {
  if (isWanted) return text.includes(key) ? text : text + key;
  const at = text.indexOf(key);
  return at < 0 ? text : text.slice(0, at) + text.slice(at + key.length);
}

/** The keys in a text, which have braces around them and no hyphens. */
export function keysIn(text: string): string[] {
  return text.match(/\{+[ -,.-Z^-z|~]+\}+/g) ?? [];
}

/** The keys in a text that don't exist; none while the list of keys is empty. */
export function unknownKeys(text: string, known: readonly string[]): string[] {
  return known.length ? keysIn(text).filter((key) => !known.includes(key)) : [];
}
