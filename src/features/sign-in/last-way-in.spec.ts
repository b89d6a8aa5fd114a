/*
 * Holds back one answer of the demo server and lets the visitor sign in another way, ask for a
 * password or leave meanwhile, then checks who is signed in, which page is open and what is said.
 * Each test pushes a fault, starts a request without awaiting it, and waits until the fault's
 * `times` has fallen from 1 to 0, which tells that the request has arrived. Only then does the
 * second step begin, and both are awaited before the final checks. Without that wait the steps
 * could overtake each other and the test would prove nothing.
 */
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { demoPassword, demoPin } from '#demo-server/demo-accounts';
import { codesOf } from '#demo-server/subjects/sign-in/passwords';
import { enAppSession } from '#protocol/session-keys';
import { b2cRegister, b2cuser, loginModule, passwordmanagement } from '#protocol/sign-in/paths';
import { common } from '#protocol/tenant-settings/paths';
import { addmodifyuser } from '#protocol/users/paths';
import { ProviderPage } from '#testing/provider-page';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { mailed } from './passwords/password-replies';

/** Also where many tests run at once. */
const waitFor = (check: () => void) => vi.waitFor(check, 10_000);

/** Signs in without waiting for what comes of it, as far as the service's first answer. */
type Way = (client: TestClient) => Promise<unknown>;

/**
 * The typing isn't awaited, so the click follows after a single microtask, whatever else is still
 * pending. This way ends as the manager and the one by Google as the learner, which lets the tests
 * tell by the user code who came in.
 */
const byName: Way = async (client) => {
  void client.type('Username', 'manager');
  void client.type('Password', demoPassword);
  await Promise.resolve();
  return client.click('Sign in');
};

/**
 * The provider's page is played by the test: once the app has sent the visitor to an address, the
 * way back is handed over with the account's mail address.
 */
const byGoogle: Way = async (client) => {
  const page = new ProviderPage();
  void client.click('Sign in with Google');
  await waitFor(() => expect(page.address).not.toBe(''));
  ProviderPage.handOver(page.leadBack(client.world, 'ana@mail.example'));
  return client.settle();
};

/** Presses the button of one of the portal's panels. Both wait for an MPIN. */
const byPanel =
  (button: string): Way =>
  (client) => {
    // A missing button is passed over silently here, so a wrong id shows only in a later check.
    client.element().querySelector<HTMLElement>(`#${button}`)?.click();
    return client.settle();
  };

/**
 * Returns a portal in which both panels are one click away from a sign-in. The first press in each
 * panel has to be over before the MPINs are filled in, and the panels have to be switched on
 * before the page opens.
 */
async function openPortal(): Promise<TestClient> {
  const client = new TestClient({ tenant: 'b2c' });
  client.tenant.settings['chkLoginWindowPopUpActivation'] = ['INVESTOR', 'DISTRIBUTOR'];
  await client.open('/b2chome');
  await client.fill('#userEmail', accountOf(client.world, 'b2c', 'learner').person.Email);
  await client.fill('#ARN', '123');
  await client.fill('#EUIN', '123456');
  for (const button of ['btnlogini', 'btnlogind']) await byPanel(button)(client);
  for (const field of ['#MPIN1', '#MPIN']) await client.fill(field, demoPin);
  return client;
}

async function openSignIn(): Promise<TestClient> {
  const client = new TestClient({ tenant: 'external' });
  await client.open('/login');
  return client;
}

// Each row names the way that is overtaken, the request of it that is late, the way that
// overtakes, and who must be in at the end. The first two rows delay the same way at two different
// requests.
it.each([
  ['name', openSignIn, byName, loginModule.signIn, byGoogle, 'learner'],
  ['name', openSignIn, byName, loginModule.relay, byGoogle, 'learner'],
  ['Google', openSignIn, byGoogle, loginModule.ssoLoginInMobile, byName, 'manager'],
  [
    'the investors’ panel',
    openPortal,
    byPanel('loginbtnvalidateinvest'),
    b2cuser.signIn,
    byPanel('loginbtnvalidatedist'),
    'small-distributor',
  ],
] as const)('lets nobody in by %s who has come by another way meanwhile', async (...row) => {
  const [, open, first, path, last, user] = row;
  const client = await open();
  const userOf = () => client.get(AppSessionObject).text(enAppSession.UserCode);
  // The answer is a good one and merely three seconds late, so it would let the first visitor in
  // if it still counted.
  const late = { path, times: 1, status: 200, delay: 3000 };
  client.world.faults.push(late);
  const overtaken = first(client);
  await waitFor(() => expect(late.times).toBe(0));
  const latest = last(client);
  // The later way has to be through while the first still waits. The same check after both have
  // ended shows that the late answer didn't replace the session.
  await waitFor(() => expect(userOf()).toBe(user));
  await Promise.all([overtaken, latest]);
  expect(userOf()).toBe(user);
  expect(location.pathname).toMatch(/^\/b2[bc]\/index$/);
});

// Here the one who came first stays. The menu takes 3 seconds and Google's answer 6, so the
// session by name is complete when the answer arrives, and that answer must not replace it.
it('lets in by name whose menu was late, and nobody by Google who comes after that', async () => {
  const client = await openSignIn();
  const slow = { times: 1, status: 200 };
  const menu = { ...slow, path: common.userModule, delay: 3000 };
  const google = { ...slow, path: loginModule.ssoLoginInMobile, delay: 6000 };
  client.world.faults.push(menu, google);
  const first = byName(client);
  await waitFor(() => expect(menu.times).toBe(0));
  await Promise.all([first, byGoogle(client)]);
  // Makes sure that Google's sign-in did reach the service, as otherwise the test would pass
  // without a rival.
  expect(google.times).toBe(0);
  expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('manager');
  expect(location.pathname).toBe('/b2b/index');
});

// The two rows differ in how far the sign-in has come: before its answer the request for a
// password cancels it, while after the answer, with only the menu missing, it goes through.
it.each([
  ['his answer, which then counts no more', addmodifyuser.loginProcess, '/login'],
  ['his menu, and leaves no sign-in before his session', common.userModule, '/b2b/index'],
])('mails a password though somebody still waits for %s', async (_, path, place) => {
  const client = new TestClient({ tenant: 'signup' });
  await client.open('/login');
  await client.type('Username', 'employee');
  await client.type('Password', demoPassword);
  const late = { path, times: 1, status: 200, delay: 3000 };
  client.world.faults.push(late);
  const signingIn = client.click('Sign in');
  await waitFor(() => expect(late.times).toBe(0));
  const asking = client.click('Forgot');
  await waitFor(() => expect(client.text()).toContain('on its way to your'));
  await Promise.all([signingIn, asking]);
  expect(location.pathname).toBe(place);
  // Derived from the place: whoever is still at `/login` has no session, and whoever is at
  // `/b2b/index` has one.
  expect(client.get(AppSessionObject).isSignedIn()).toBe(place !== '/login');
});

it.each([
  ['a partner’s page', b2cuser.ThirdPartySignin, '/b2chome'],
  ['the portal', b2cuser.signIn, '/b2cinvestorregistration'],
])('tells nobody who has left %s that he was refused there', async (_, path, next) => {
  const client = new TestClient({ tenant: 'b2c' });
  client.tenant.settings['chkLoginWindowPopUpActivation'] = ['INVESTOR'];
  // The row's target page tells which of the two forms is meant, and with it the address, the
  // fields and the buttons used below.
  const isPartners = next === '/b2chome';
  await client.open(isPartners ? '/b2cthirdpartylogin/northline' : '/b2chome');
  await client.type(isPartners ? 'Username' : 'E-mail address', 'nobody@mail.example');
  if (isPartners) await client.type('Password', '9999');
  const late = { path, times: 1, status: 200, delay: 3000 };
  client.world.faults.push(late);
  const asking = client.click(isPartners ? 'Sign in' : 'Continue');
  await waitFor(() => expect(late.times).toBe(0));
  await Promise.all([client.click(isPartners ? 'Sign in at the portal' : 'Register'), asking]);
  expect(location.pathname).toBe(next);
  expect(client.get(AlertService).latest()).toBeNull();
});

/** Leaves the portal while the service still works at what `send` asks of it. */
async function leaveDuring(
  client: TestClient,
  send: Way,
  fault: { path: string; status?: number; says?: string },
): Promise<void> {
  // The fault given comes last and so wins over the defaults: `{ path, status: 500 }` fails after
  // 3 seconds, `{ path }` succeeds after them. The object pushed must be the one watched below,
  // since the server counts down its `times`.
  const late = { times: 1, status: 200, delay: 3000, ...fault };
  client.world.faults.push(late);
  const asking = send(client);
  await waitFor(() => expect(late.times).toBe(0));
  await Promise.all([client.click('About us'), asking]);
}

async function askForCode(user: string, kind: string): Promise<TestClient> {
  const client = new TestClient({ tenant: 'b2c' });
  client.tenant.settings['chkLoginWindowPopUpActivation'] = [kind];
  const account = accountOf(client.world, 'b2c', user);
  // Without a password and marked as new, the account is asked for a code and not for an MPIN.
  Object.assign(account, { isNew: true, password: '' });
  await client.open('/b2chome');
  if (kind === 'INVESTOR') await client.type('E-mail address', account.person.Email);
  else {
    await client.fill('#ARN', '123');
    await client.fill('#EUIN', '123456');
  }
  await client.click('Continue');
  // The code exists only after the click above, so it can't be read earlier.
  await client.type('Code from', codesOf(client.tenant).get(account.person.id)?.code ?? '');
  return client;
}

it.each([
  ['right', 200],
  ['wrong', 200],
  ['lost', 500],
])('tells nobody who has left the portal that his code was %s', async (fate, status) => {
  const client = await askForCode('newcomer', 'INVESTOR');
  // Replaces the right code, which `askForCode` has typed already. The row `lost` keeps the right
  // code and fails by its status.
  if (fate === 'wrong') await client.type('Code from', '000000');
  client.get(AlertService).clear(); // that the code was sent
  await leaveDuring(client, (one) => one.click('Sign in'), { path: b2cuser.validateOTP, status });
  expect(location.pathname).toBe('/b2caboutus/lg');
  expect(client.get(AlertService).latest()).toBeNull();
});

// Starts from filled panels, so the coupon is the one thing left to check when the distributor's
// button is pressed.
it('tells nobody who has left the portal that his coupon was refused', async () => {
  const client = await openPortal();
  await client.tick('I have a coupon');
  await client.type('Coupon code', 'SPRING & SUN');
  await leaveDuring(client, byPanel('loginbtnvalidatedist'), { path: b2cRegister.CouponCode });
  expect(location.pathname).toBe('/b2caboutus/lg');
  expect(client.get(AlertService).latest()).toBeNull();
});

// Leaves the portal twice, at different requests: first while the chosen MPIN is being saved,
// then, with another distributor's numbers, while these are being looked up.
it('leads nobody away from the page that he has opened since', async () => {
  const client = await askForCode('small-distributor', 'DISTRIBUTOR');
  await client.type('MPIN of four digits', '1234');
  await client.type('MPIN again', '1234');
  const { changePassword: path } = passwordmanagement;
  await leaveDuring(client, (one) => one.click('Sign in'), { path, says: mailed });
  // Waits beyond the answer, so that a move to another page that follows it a little later would
  // still be noticed.
  await new Promise((resolve) => setTimeout(resolve, 600));
  await client.settle();
  expect(location.pathname).toBe('/b2caboutus/lg');
  await client.open('/b2chome');
  await client.fill('#ARN', '555');
  await client.fill('#EUIN', '987654');
  await leaveDuring(client, (one) => one.click('Continue'), { path: loginModule.checkTempdata });
  expect(location.pathname).toBe('/b2caboutus/lg');
});

// The same steps as in the test before, but with the server's own answer in place of the `mailed`
// text. Here the visitor does end up signed in, though he clicked on another page meanwhile.
it('lets in whoever has left the portal after he chose an MPIN there', async () => {
  const client = await askForCode('small-distributor', 'DISTRIBUTOR');
  await client.type('MPIN of four digits', '1234');
  await client.type('MPIN again', '1234');
  const { changePassword: path } = passwordmanagement;
  await leaveDuring(client, (one) => one.click('Sign in'), { path });
  const sent = client.requests.filter(({ url }) =>
    url.includes(b2cRegister.validateregistrationotp),
  );
  // Exactly one such request may go out, so a repeated one fails the test even if the visitor gets
  // in.
  expect(sent).toHaveLength(1);
  expect(location.pathname).toBe('/b2c/index');
});
