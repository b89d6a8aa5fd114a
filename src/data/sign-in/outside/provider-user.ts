import { decodePart } from '#protocol/signing/encryption';
import { type PublishedKey, isSignedBy } from '#protocol/signing/signed-token';
import {
  type LinkedInEmail,
  type LinkedInProfile,
  separator,
} from '#protocol/sign-in/social-sign-in';

/** Who has signed in with an account of another service. */
export interface ProviderUserRecord {
  readonly id: string;
  readonly name: string;
  readonly firstName: string;
  readonly lastName: string;
  readonly email: string;
  readonly photoUrl: string;
  /** The provider's name in capitals. */
  readonly provider: string;
  /** What proves the user; LinkedIn's access token, where it is that. */
  readonly idToken: string;
  readonly authToken: string;
  readonly authorizationCode: string;
}

interface Expected {
  readonly clientId: string;
  readonly nonce: string;
  readonly keys: readonly PublishedKey[];
}

/** The user whom a token names. Fails for one that wasn't made for this very sign-in. */
export function userOfToken(
  provider: string,
  token: string,
  { clientId, keys, nonce }: Expected,
): ProviderUserRecord {
  const claims = JSON.parse(decodePart(token.split('.')[1] ?? '')) as Record<string, unknown>;
  const isOurs = [claims['aud']].flat().includes(clientId) && claims['nonce'] === nonce;
  const isFresh = Number(claims['exp']) * 1000 > Date.now();
  if (!isSignedBy(token, keys) || !isOurs || !isFresh) throw new Error('Not our token');
  const text = (claim: string) => (typeof claims[claim] === 'string' ? claims[claim] : '');
  const name = text('name');
  const isMicrosoft = provider === 'Microsoft'; // which tells no parts of the name
  // Anybody can enter a colleague's address there: unless it was confirmed it proves nothing.
  const isConfirmed = [undefined, true, 'true'].some((yes) => claims['email_verified'] === yes);
  const address = isMicrosoft ? text('preferred_username') : text('email');
  return {
    id: text('sub'),
    name,
    firstName: isMicrosoft ? name : text('given_name'),
    lastName: isMicrosoft ? '' : text('family_name'),
    email: isConfirmed ? address : '',
    photoUrl: isMicrosoft ? '' : text('picture'),
    provider: provider.toUpperCase(),
    idToken: token,
    authToken: token,
    authorizationCode: '',
  };
}

/** The member whom the service has found by a code. */
export function linkedInUser(reply: string): ProviderUserRecord {
  const [profile = '', email = '', token] = reply.split(separator);
  if (!token) throw new Error('The code was refused');
  const { id, localizedFirstName, localizedLastName = '' } = JSON.parse(profile) as LinkedInProfile;
  return {
    id,
    name: [localizedFirstName, localizedLastName].filter(Boolean).join(' '),
    firstName: localizedFirstName,
    lastName: localizedLastName,
    email: (JSON.parse(email) as LinkedInEmail).elements[0]['handle~'].emailAddress,
    photoUrl: '',
    provider: 'LINKEDIN',
    idToken: token,
    authToken: '',
    authorizationCode: '',
  };
}
