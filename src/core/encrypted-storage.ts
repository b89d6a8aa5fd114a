import { Service } from '@angular/core';
import {
  decryptText,
  decryptWithKey,
  encryptText,
  encryptWithKey,
} from '#protocol/signing/encryption';
import type { SessionKey } from '#protocol/session-keys';
import { clearStorage } from './clear-storage';

/** What comes back: texts, but "true" and "false" as booleans; null for a key never written. */
export type Stored = string | boolean | null;

/** The session store: every value lies encrypted in local storage. */
@Service()
export class EncryptedStorage {
  /** What the stored texts mean, so that none is decrypted twice. */
  private readonly opened = new Map<string, { readonly text: string; readonly value: Stored }>();
  private readonly written = new Map<string, string>();

  set(key: SessionKey, value: string | number | boolean | null | undefined): void {
    const plain = String(value ?? '');
    const text = encryptText(plain);
    localStorage.setItem(String(key), text);
    this.opened.set(String(key), { text, value: meaning(plain) });
    this.written.set(String(key), text);
  }

  /** Whether this window has written what stands there, and no other tab. */
  isOwn(key: SessionKey): boolean {
    return this.written.get(String(key)) === localStorage.getItem(String(key));
  }

  /** Fails for a damaged entry. */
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

  /** Plain entries go too, but for what outlives every clearing. */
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

  /** An id, or a word that goes with one, as addresses carry it. */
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
