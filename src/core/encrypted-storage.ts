import { Service } from '@angular/core';
import {
  decryptText,
  decryptWithKey,
  encryptText,
  encryptWithKey,
} from '#protocol/signing/encryption';
import type { SessionKey } from '#protocol/session-keys';
import { clearStorage } from './clear-storage';

/**
 * A stored value as it is read: a text, a boolean for "true" and "false", null for an absent key.
 */
export type Stored = string | boolean | null;

/** The session store: every value lies encrypted in local storage. */
@Service()
export class EncryptedStorage {
  /** Values that were decrypted before, with the stored text, so that none is decrypted twice. */
  private readonly opened = new Map<string, { readonly text: string; readonly value: Stored }>();
  private readonly written = new Map<string, string>();

  set(key: SessionKey, value: string | number | boolean | null | undefined): void {
    const plain = String(value ?? '');
    const text = encryptText(plain);
    localStorage.setItem(String(key), text);
    this.opened.set(String(key), { text, value: meaning(plain) });
    this.written.set(String(key), text);
  }

  /**
   * Whether the stored value was written by this window, and not by another tab. Each encryption has
   * a new salt, so even the same value lies there as another text.
   */
  isOwn(key: SessionKey): boolean {
    return this.written.get(String(key)) === localStorage.getItem(String(key));
  }

  /** The value; fails for a damaged entry. */
  get(key: SessionKey): Promise<Stored> {
    return new Promise((resolve) => resolve(this.open(String(key))));
  }

  /** The value at once; a damaged entry counts as absent. */
  read(key: SessionKey): Stored {
    try {
      return this.open(String(key));
    } catch {
      return null;
    }
  }

  remove(key: SessionKey): void {
    localStorage.removeItem(String(key));
  }

  /** Empties local storage, also of plain entries, but for those that outlive every clearing. */
  clear(): void {
    clearStorage();
  }

  /** The stored form of a text, as launch data carries it too. */
  encrypt(text: string): string {
    return encryptText(text);
  }

  decrypt(text: string): string {
    return decryptText(text);
  }

  /** Encrypts an id, or a word that goes with one, for an address. */
  addressId(id: string | number): string {
    return this.encrypt(String(id));
  }

  /** The id that a route parameter holds; 0 when it holds none. */
  idIn(text: string | undefined): number {
    try {
      return Math.max(0, Number(this.decrypt(text ?? ''))) || 0;
    } catch {
      return 0;
    }
  }

  clientServerEncrypt(text: string, key: string): string {
    return encryptWithKey(text, key);
  }

  clientServerDecrypt(base64: string, key: string): string {
    return decryptWithKey(base64, key);
  }

  private open(key: string): Stored {
    const text = localStorage.getItem(key);
    if (text === null) return null;
    const known = this.opened.get(key);
    if (known?.text === text) return known.value;
    const value = meaning(decryptText(text));
    this.opened.set(key, { text, value });
    return value;
  }
}

function meaning(plain: string): string | boolean {
  return plain === 'true' || plain === 'false' ? plain === 'true' : plain;
}
