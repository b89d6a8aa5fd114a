import type { EncryptedStorage } from '#core/encrypted-storage';
import type { BatchMode } from './batch-draft';

export interface AddressedBatch {
  /** 0 for a new one. */
  readonly id: number;
  readonly mode: BatchMode;
}

/** What the last word of the editor's address says; nothing for one that no link has made. */
export function addressedBatch(
  storage: EncryptedStorage,
  parameter = '0',
): AddressedBatch | undefined {
  if (parameter === '0') return { id: 0, mode: 'new' };
  let text = '';
  try {
    text = storage.decrypt(parameter);
  } catch {
    return undefined;
  }
  const [id = '', word] = text.split('|');
  if (!/^\d+$/.test(id) || !Number(id)) return undefined;
  return { id: Number(id), mode: word === 'copy' ? 'copy' : 'modify' };
}

export const copyOf = (id: number | string): string => `${id}|copy`;
