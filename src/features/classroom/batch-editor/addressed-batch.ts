import type { EncryptedStorage } from '#core/encrypted-storage';
import type { BatchMode } from './batch-draft';

export interface AddressedBatch {
  /** The batch's id; 0 for a new one. */
  readonly id: number;
  readonly mode: BatchMode;
}

/**
 * The batch in the editor's address, and whether to copy it; undefined if no link of ours has made
 * the address.
 */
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
