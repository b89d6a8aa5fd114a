/*
 * Plays the registration by e-mail address through the pages, with a demo world as the server. It
 * covers a taken address, a PIN that is too short and the sign-in that follows, then signs in once
 * more with the new PIN.
 */
import { codesOf } from '#demo-server/subjects/sign-in/passwords';
import { AppSessionObject } from '#core/app-session-object';
import { accountNamed } from '#demo-server/subjects/sign-in/sign-in';
import { enAppSession } from '#protocol/session-keys';
import { tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

/**
 * The state must come before the city, because a new state empties the city and decides which ones
 * are offered. The fields left out are optional.
 */
async function fill(client: TestClient, email: string): Promise<void> {
  await client.type('E-mail address', email);
  await client.type('First name', 'Ada');
  await client.type('Last name', 'Berg');
  await client.choose('State', '911');
  await client.choose('City', '921');
  await client.click('Send me a code');
}

it('registers by e-mail address, code and PIN, and goes on', async () => {
  const client = new TestClient();
  const tenant = tenantOf(client.world, 'b2b');
  const taken = accountNamed(tenant, 'learner');
  // Gives an existing account the address, so that the first attempt is refused.
  if (taken) taken.person = { ...taken.person, Email: 'taken@harbour.net' };
  await client.open('/login');
  await client.click('Register');
  await fill(client, 'taken@harbour.net');
  expect(client.text()).toContain('is registered already');
  await client.type('E-mail address', 'ada@harbour.net');
  await client.click('Send me a code');

  // The account exists before its PIN is set, so the code can be looked up by the person's id.
  const account = accountNamed(tenant, 'ada@harbour.net');
  const code = codesOf(client.tenant).get(account?.person.id ?? 0)?.code ?? '';
  await client.type('Code from', code);
  await client.click('Check the code');
  await client.type('MPIN of four digits', '123');
  await client.click('Register');
  expect(client.text()).toContain('Enter an MPIN of four digits');
  await client.type('MPIN of four digits', '1234');
  await client.type('MPIN again', '1234');
  await client.click('Register');
  expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('ada@harbour.net');
  expect(location.pathname).toBe('/b2b/index');
  expect(client.world.outbox.at(-1)?.body).toContain('/mailconfirmation/');

  // Signing in afresh shows that the PIN was stored, not just that the registration opened a
  // session.
  await client.open('/logout');
  await client.type('Username', 'ada@harbour.net');
  await client.type('Password', '1234');
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2b/index');
});
