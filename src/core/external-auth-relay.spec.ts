/*
 * Tests how answers of an external sign-in service become the app's words, and which tenants are
 * offered that service. The first test feeds XML straight to `wordFor`; the others run the relay
 * in a test client, where `initMultiTenancy` has to finish before the relay is asked.
 */
import { outsideOf } from '#demo-server/outside/memory';
import { TestClient } from '#testing/test-client';
import { ExternalAuthRelay, wordFor } from './external-auth-relay';
import { MultiTenancy } from './multi-tenancy';

/**
 * The service's answer is JSON inside an XML string element, so two layers have to be unwrapped.
 */
const answer = (sentence: string) =>
  `<?xml version="1.0"?><string xmlns="urn:x">${JSON.stringify({ strAlertMessage: sentence })}</string>`;

// An exact comparison minds capitals, a loose one ignores them and doubled spaces. A sentence
// counts only for its own operation, and whatever can't be read gives 'false'.
it.each([
  ['/LoginAuthentication', answer('Please enter Correct Password.'), 'exact', 'INCORRECRPASSWORD'],
  ['/LoginAuthentication', answer('please enter correct password.'), 'exact', 'false'],
  ['/LoginAuthentication', answer('please  enter correct Password.'), 'loose', 'INCORRECRPASSWORD'],
  ['/ForgotPassword', answer('Logged In Successfully'), 'loose', 'false'],
  ['/ChangePassword', answer('Password has been changed successfully.'), 'exact', 'true'],
  ['/ChangePassword', '<string/>', 'exact', 'false'],
  ['/ChangePassword', '<string>null</string>', 'exact', 'false'],
  ['/ChangePassword', '<html><p>Busy', 'loose', 'false'],
  ['/ChangePassword', '', 'loose', 'false'],
] as const)('understands an answer to %s: %s (%s)', (operation, xml, comparison, word) => {
  expect(wordFor(operation, xml, comparison)).toBe(word);
});

it('asks the tenant’s own service, whatever letters the password has', async () => {
  const client = new TestClient({ tenant: 'external' });
  await client.get(MultiTenancy).initMultiTenancy();
  const relay = client.get(ExternalAuthRelay);
  const { passwords } = outsideOf(client.world);
  // These characters have a meaning in addresses or XML, so a password sent without encoding would
  // arrive changed and the first answer below wouldn't be 'true'.
  for (const id of passwords.keys()) passwords.set(id, 'a&b#c+d e=ü');

  const ask = (strPassword: string) =>
    relay.ask('/LoginAuthentication', { strUserName: 'learner', strPassword });

  expect(relay.isOffered()).toBe(true);
  expect(await ask('a&b#c+d e=ü')).toBe('true');
  expect(await ask('a')).toBe('INCORRECRPASSWORD');
});

it('knows that most tenants have no such service', async () => {
  const client = new TestClient();
  await client.get(MultiTenancy).initMultiTenancy();
  expect(client.get(ExternalAuthRelay).isOffered()).toBe(false);
});
