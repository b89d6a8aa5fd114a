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

/** The bytes of one part of a web token. */
export function tokenBytes(part: string): Uint8Array {
  return fromBase64(part.replaceAll('-', '+').replaceAll('_', '/'));
}

/** The text of one part of a web token. */
export function decodePart(part: string): string {
  return new TextDecoder().decode(tokenBytes(part));
}

/** OpenSSL's way from a pass phrase to 32 bytes of key and 16 of IV (MD5, one round). */
function keyAndIv(passPhrase: string, salt: Uint8Array) {
  const secret = concatBytes(utf8ToBytes(passPhrase), salt);
  const first = md5(secret);
  const second = md5(concatBytes(first, secret));
  return { key: concatBytes(first, second), iv: md5(concatBytes(second, secret)) };
}

/** The Base64 text that `openssl enc -aes-256-cbc -md md5 -a -A` writes. */
export function encryptWithPassPhrase(text: string, passPhrase: string): string {
  const salt = randomBytes(8);
  const { key, iv } = keyAndIv(passPhrase, salt);
  return toBase64(concatBytes(salted, salt, cbc(key, iv).encrypt(utf8ToBytes(text))));
}

/** Fails for another pass phrase, and for texts of another form. */
export function decryptWithPassPhrase(base64: string, passPhrase: string): string {
  const bytes = fromBase64(base64);
  const { key, iv } = keyAndIv(passPhrase, bytes.slice(8, 16));
  // One wrong pass phrase in some 250 passes the padding test; broken UTF-8 gives it away.
  return new TextDecoder('utf-8', { fatal: true }).decode(cbc(key, iv).decrypt(bytes.slice(16)));
}

/** The form of stored values, route parameters and launch data: only letters, digits and "=". */
export function encryptText(text: string): string {
  return btoa(encryptWithPassPhrase(text, environment.storagePassPhrase));
}

export function decryptText(text: string): string {
  return decryptWithPassPhrase(atob(decodeURIComponent(text)), environment.storagePassPhrase);
}

/** The key of texts for the server, such as passwords and identifiers. */
export function payloadKey(apiSecretKey: string): string {
  return (apiSecretKey + environment.payloadPad).slice(0, 16);
}

/** AES-128-CBC whose key of 16 letters is the IV as well. */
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
