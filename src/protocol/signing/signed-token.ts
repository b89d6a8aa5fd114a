import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { decodePart, tokenBytes as bytesOf } from '#protocol/signing/encryption';

/** A published RSA key, as part of a JSON Web Key Set. */
export interface PublishedKey {
  readonly kty?: string;
  readonly kid?: string;
  readonly n?: string;
  readonly e?: string;
}

/** The bytes before the hash in a signature, which say that it is a SHA-256. */
const hashName = '3031300d060960864801650304020105000420';

/**
 * Whether one of these keys has made a token's RS256 signature. Calculated here, since browsers
 * keep their cryptography from pages on plain http.
 */
export function isSignedBy(token: string, keys: readonly PublishedKey[]): boolean {
  const [head = '', claims = '', signature = ''] = token.split('.');
  try {
    const { alg, kid } = JSON.parse(decodePart(head)) as { alg: string; kid?: string };
    if (alg !== 'RS256') return false;
    const hash = bytesToHex(sha256(utf8ToBytes(`${head}.${claims}`)));
    const made = bytesOf(signature);
    return keys
      .filter((key) => key.kty === 'RSA' && (!kid || !key.kid || key.kid === kid))
      .some((key) => opened(made, key) === padded(hash, made.length));
  } catch {
    return false; // not in the form of a token
  }
}

/** Opens a signature with a public key: its power to the key's exponent, in hexadecimal. */
function opened(signature: Uint8Array, { n = '', e = '' }: PublishedKey): string {
  const number = (bytes: Uint8Array) => BigInt(`0x${bytesToHex(bytes)}`);
  const [modulus, base] = [number(bytesOf(n)), number(signature)];
  if (bytesOf(n).length !== signature.length || base >= modulus) return '';
  let [result, square] = [1n, base];
  for (let exponent = number(bytesOf(e)); exponent > 0n; exponent >>= 1n) {
    if (exponent & 1n) result = (result * square) % modulus;
    square = (square * square) % modulus;
  }
  return result.toString(16).padStart(signature.length * 2, '0');
}

function padded(hash: string, length: number): string {
  const filling = length - 3 - hexToBytes(hashName + hash).length;
  return `0001${'ff'.repeat(Math.max(0, filling))}00${hashName}${hash}`;
}
