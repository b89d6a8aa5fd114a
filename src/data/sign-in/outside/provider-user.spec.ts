/*
 * Checks which signed tokens `userOfToken` refuses, and when it passes on an email address.
 */
import { publishedKeys, signToken } from '#demo-server/outside/adfs-tokens';
import { userOfToken } from './provider-user';

/**
 * In whole seconds, as `exp` counts them.
 */
const now = Math.floor(Date.now() / 1000);
const claims = { aud: 'us', nonce: 'n', exp: now + 60, sub: '1', email: 'ana@mail.example' };

/**
 * Changes go in before signing, so a refusal comes from the changed claim and not from a broken
 * signature.
 */
function read(change: Partial<typeof claims & { email_verified: string }>) {
  const expected = { clientId: 'us', nonce: 'n', keys: publishedKeys().keys };
  return userOfToken('Google', signToken({ ...claims, ...change }), expected);
}

it.each([{ aud: 'another client' }, { nonce: 'of another sign-in' }, { exp: now - 1 }])(
  'refuses a token with %j',
  (change) => {
    expect(() => read(change)).toThrow();
  },
);

it.each([
  [{}, 'ana@mail.example'],
  [{ email_verified: 'true' }, 'ana@mail.example'],
  [{ email_verified: 'false' }, ''],
])('takes for proven, with %j, the address “%s”', (change, email) => {
  expect(read(change).email).toBe(email);
});
