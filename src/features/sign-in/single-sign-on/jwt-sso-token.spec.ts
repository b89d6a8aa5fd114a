/*
 * Runs the sign-on by a partner's token through the app against the demo server. Each test opens
 * the address with a token, and the e-mail address in the token decides which case is met. The
 * tests then act on the page by its visible words and check the session, the address or the
 * recorded requests.
 */
import { AppSessionObject } from '#core/app-session-object';
import { partnerToken } from '#demo-server/outside/adfs-tokens';
import { b2cRegister, loginModule } from '#protocol/sign-in/paths';
import { enAppSession } from '#protocol/session-keys';
import { TestClient } from '#testing/test-client';

/**
 * Returns the promise inside the pair, so that a test has the client at hand and awaits the
 * opening itself.
 */
function openWith(token: string, user?: string): [TestClient, Promise<void>] {
  const client = new TestClient({ tenant: 'b2c', user });
  return [client, client.open(`/jwtauthenticate?token=${token}`)];
}

const userCode = (client: TestClient) => client.get(AppSessionObject).text(enAppSession.UserCode);
const registered = ({ requests }: TestClient) =>
  requests.find(({ url }) => url.endsWith(b2cRegister.register))?.body;

it('signs in whom a partner sends, whoever was here before', async () => {
  const [client, opened] = openWith(partnerToken('ana.lindqvist@lighthouse.example'), 'manager');
  await opened;
  expect(location.pathname).toBe('/b2c/index');
  // The manager's session was there before, so this shows that it was replaced.
  expect(userCode(client)).toBe('learner');
});

it('registers a distributor by the number that he chooses', async () => {
  const [client, opened] = openWith(partnerToken('several@quayside.example'));
  await opened;
  expect(location.search).toBe(''); // the token was removed from the address
  await client.type('Your EUIN', 'E-9');
  await client.click('Go on');
  // No row has E-9, which ends the run. The next click starts again from the token, though the
  // address no longer has it.
  expect(client.text()).toContain('This EUIN does not belong');
  await client.click('Try again');
  await client.type('Your EUIN', 'E-2');
  await client.click('Go on');
  expect(registered(client)).toMatchObject({ EUIN: 'E-2', FirstName: 'Ada', IsSSO: true });
  // The first lookup was sent without an EUIN. The last one follows the registration and must
  // carry it.
  const checks = client.requests.filter(({ url }) => url.endsWith(loginModule.isUserExist));
  expect(checks.at(-1)?.body).toMatchObject({ EUIN: 'E-2' });
  expect(userCode(client)).toBe('several@quayside.example');
  expect(location.pathname).toBe('/b2c/index');
});

it('asks for what the register lacks', async () => {
  const [client, opened] = openWith(partnerToken('nameless@quayside.example'));
  await opened;
  expect(document.activeElement?.id).toBe('FirstName');
  // Spaces must count as missing, just like an empty field.
  for (const nothing of ['', '  ']) {
    await client.type('First name', nothing);
    await client.click('Go on');
    expect(client.text()).toContain('Give an answer');
  }
  await client.type('First name', 'Ida');
  await client.click('Go on');
  // The first name comes from the form, the last name from the reference data: the answers are
  // merged into the row.
  expect(registered(client)).toMatchObject({ FirstName: 'Ida', LastName: 'Stone' });
  expect(userCode(client)).toBe('nameless@quayside.example');
});

it('registers nobody twice whose number is wanted only afterwards', async () => {
  const [client, opened] = openWith(partnerToken('nameless@quayside.example'));
  await opened;
  await client.type('First name', 'Ida');
  const path = loginModule.isUserExist;
  // Added after the page has opened, so it hits the lookup that follows the registration, and that
  // one alone.
  client.world.faults.push({ path, times: 1, status: 200, says: 'Please Enter EUIN.', delay: 0 });
  await client.click('Go on');
  await client.type('Your EUIN', 'E-2');
  await client.click('Go on');
  expect(userCode(client)).toBe('nameless@quayside.example');
  const registrations = client.requests.filter(({ url }) => url.endsWith(b2cRegister.register));
  // The second submit repeats the lookup without registering again.
  expect(registrations).toHaveLength(1);
});

it('leads people whom nobody knows to the registration', async () => {
  const [client, opened] = openWith(partnerToken('new@quayside.example'));
  await opened;
  await client.click('Close');
  // The parts of the link are encoded one by one and then joined.
  const words = ['ARN-D-100', 'ref-undefined', '0', 'E-new@quayside.example'].map(btoa);
  const place = decodeURIComponent(location.pathname);
  expect(place).toContain(words.join('/'));
});

it('believes no token that somebody else has signed', async () => {
  const [head, claims] = partnerToken('ana.lindqvist@lighthouse.example').split('.');
  // Head and claims are genuine; just the signature is replaced.
  const [client, opened] = openWith(`${head}.${claims}.${btoa('x'.repeat(255))}`);
  await opened;
  expect(client.text()).toContain('The token is not valid.');
  expect(userCode(client)).toBe('');
});
