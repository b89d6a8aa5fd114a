import { createPublicKey, generateKeyPairSync, type KeyObject, sign } from 'node:crypto';

const keyId = 'demo-signing-key';
let signingKey: KeyObject | undefined;

/** The key that signs tokens. It is made at its first use, since that takes a moment. */
function privateKey(): KeyObject {
  signingKey ??= generateKeyPairSync('rsa', { modulusLength: 2048 }).privateKey;
  return signingKey;
}

/** A signed token that holds these claims. */
export function signToken(claims: Readonly<Record<string, string | number>>): string {
  const header = { alg: 'RS256', typ: 'JWT', kid: keyId };
  const signed = [header, claims].map((part) => base64url(JSON.stringify(part))).join('.');
  return `${signed}.${sign('sha256', Buffer.from(signed), privateKey()).toString('base64url')}`;
}

/** The keys that tokens can be checked with, as a JSON Web Key Set. */
export function publishedKeys() {
  const key = createPublicKey(privateKey()).export({ format: 'jwk' });
  return { keys: [{ ...key, kid: keyId, use: 'sig', alg: 'RS256' }] };
}

const base64url = (text: string) => Buffer.from(text).toString('base64url');

/** Issuer and audience of the tokens that partners send people with. */
export const partner = { iss: 'https://partner.example', aud: 'jwtauthenticate' } as const;

/** The token with which a partner sends somebody. */
export function partnerToken(email: string, distributorId = 'D-100', userType = 'D'): string {
  const exp = Math.floor(Date.now() / 1000) + 3600;
  return signToken({ ...partner, email, distributorId, userType, exp });
}
