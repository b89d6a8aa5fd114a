import type { EncryptedStorage } from './encrypted-storage';

/** The id in a page's address: 0 for something new, undefined if no link of ours has made it. */
export function addressedID(
  storage: EncryptedStorage,
  parameter: string | undefined,
): number | undefined {
  if (!parameter || parameter === '0') return 0;
  try {
    const id = Number(storage.decrypt(parameter));
    return Number.isInteger(id) && id >= 0 ? id : undefined;
  } catch {
    return undefined;
  }
}
