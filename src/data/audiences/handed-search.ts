import type { EncryptedStorage } from '#core/encrypted-storage';
import { everybody, type UserSearchParams } from '#protocol/audiences/user-search';

/** The search that an address carries; nothing for one that no link has made. */
export function handedSearch(
  storage: EncryptedStorage,
  parameter: string | null,
): UserSearchParams | undefined {
  try {
    const sent: unknown = JSON.parse(storage.decrypt(parameter ?? ''));
    return typeof sent === 'object' && sent ? { ...everybody, ...sent } : undefined;
  } catch {
    return undefined;
  }
}
