import { keysToClear } from '#protocol/session-keys';

/** Empties local storage, but for what outlives every clearing and the keys given. */
export function clearStorage({ keep }: { readonly keep?: readonly string[] } = {}): void {
  for (const key of keysToClear(Object.keys(localStorage), keep)) localStorage.removeItem(key);
}
