import { cbc } from '@noble/ciphers/aes.js';
import { hmac } from '@noble/hashes/hmac.js';
import { md5 } from '@noble/hashes/legacy.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, concatBytes, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { environment } from '#protocol/environment';

const salted = utf8ToBytes('Salted__');

export function toBase64(bytes: Uint8Array): string {
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
}

export function fromBase64(text: string): Uint8Array {
  return Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
}

/** The bytes in a part of a web token. */
export function tokenBytes(part: string): Uint8Array {
  return fromBase64(part.replaceAll('-', '+').replaceAll('_', '/'));
}

/** The text in a part of a web token. */
export function decodePart(part: string): string {
  return new TextDecoder().decode(tokenBytes(part));
}

/**
 * Makes the key (32 bytes) and IV (16 bytes) from a pass phrase as OpenSSL does: MD5, one round.
 */
function keyAndIv(passPhrase: string, salt: Uint8Array) {
  const secret = concatBytes(utf8ToBytes(passPhrase), salt);
  const first = md5(secret);
  const second = md5(concatBytes(first, secret));
  return { key: concatBytes(first, second), iv: md5(concatBytes(second, secret)) };
}

/** Encrypts a text as `openssl enc -aes-256-cbc -md md5 -a -A` does. */
export function encryptWithPassPhrase(text: string, passPhrase: string): string {
  const salt = randomBytes(8);
  const { key, iv } = keyAndIv(passPhrase, salt);
  return toBase64(concatBytes(salted, salt, cbc(key, iv).encrypt(utf8ToBytes(text))));
}

/** Decrypts such a text. Fails if the pass phrase is wrong, or the text wasn't encrypted so. */
export function decryptWithPassPhrase(base64: string, passPhrase: string): string {
  const bytes = fromBase64(base64);
  const { key, iv } = keyAndIv(passPhrase, bytes.slice(8, 16));
  // A wrong pass phrase may pass the padding test, once in some 250 times, but hardly yields valid
  // UTF-8.
  return new TextDecoder('utf-8', { fatal: true }).decode(cbc(key, iv).decrypt(bytes.slice(16)));
}

/**
 * Encrypts stored values, parameters of addresses and launch data. The result has only letters,
 * digits and "=".
 */
export function encryptText(text: string): string {
  return btoa(encryptWithPassPhrase(text, environment.storagePassPhrase));
}

export function decryptText(text: string): string {
  return decryptWithPassPhrase(atob(decodeURIComponent(text)), environment.storagePassPhrase);
}

/** The key that encrypts texts for the server, such as passwords. */
export function payloadKey(apiSecretKey: string): string {
  return (apiSecretKey + environment.payloadPad).slice(0, 16);
}

/** Encrypts by AES-128-CBC. The key has 16 letters, and is also the IV. */
export function encryptWithKey(text: string, key: string): string {
  const bytes = utf8ToBytes(key);
  return toBase64(cbc(bytes, bytes).encrypt(utf8ToBytes(text)));
}

export function decryptWithKey(base64: string, key: string): string {
  const bytes = utf8ToBytes(key);
  return new TextDecoder('utf-8', { fatal: true }).decode(
    cbc(bytes, bytes).decrypt(fromBase64(base64)),
  );
}

export function hmacSha256(text: string, key: string): string {
  return toBase64(hmac(sha256, utf8ToBytes(key), utf8ToBytes(text)));
}

export function md5Hex(text: string): string {
  return bytesToHex(md5(utf8ToBytes(text)));
}

export function md5Base64(text: string): string {
  return toBase64(md5(utf8ToBytes(text)));
}
