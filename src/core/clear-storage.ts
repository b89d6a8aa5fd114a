import { lastingKeys } from '#protocol/session-keys';

/** Empties local storage, but for what outlives every clearing and the keys given. */
export function clearStorage({ keep = [] }: { readonly keep?: readonly string[] } = {}): void {
  const kept = new Set([...lastingKeys, ...keep]);
  for (const key of Object.keys(localStorage)) {
    if (!kept.has(key)) localStorage.removeItem(key);
  }
}
