/*
 * Drives the sign-in page as a user would, from typing to the page reached, with the demo server
 * behind it. Settings of the tenant, faults of the service and states of the accounts are put into
 * the server's world, mostly before the page opens, and the results are read from the page, the
 * address, the stored session and the requests sent. Tests about timing start a sign-in without
 * awaiting it and turn to another form once the fault's `times` is 0. Those about a session carry
 * the browser's storage over to a new client, as a reload does.
 */
import { outsideOf } from '#demo-server/outside/memory';
import { devicesOf } from '#demo-server/subjects/sign-in/devices';
import { UserSession } from '#core/user-session';
import { TestBed } from '@angular/core/testing';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { demoPassword } from '#demo-server/demo-accounts';
import { decryptWithKey, payloadKey } from '#protocol/signing/encryption';
import { enAppSession } from '#protocol/session-keys';
import { loginModule } from '#protocol/sign-in/paths';
import { addmodifyuser } from '#protocol/users/paths';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { signedIn } from '#testing/signed-in';
import { TestClient } from '#testing/test-client';
import { PhoneWithWindow, TestPhone } from '#testing/test-phone';

/**
 * Waits for the sign-in to end. Tests that look at the page in between keep the promise and await
 * it later.
 */
async function signIn(client: TestClient, name: string, password = demoPassword): Promise<void> {
  await client.type('Username', name);
  await client.type('Password', password);
  await client.click('Sign in');
}

/** Opens the page again with the stored values of the previous client. */
function reload(changes: Record<string, string> = {}): TestClient {
  // Later entries win, so `changes` overwrites single stored values. The copy is taken before the
  // new client is made and is all that passes from one client to the next.
  const stored = Object.fromEntries([
    ...Object.entries(localStorage),
    ...Object.entries(changes),
  ]) as Record<string, string>;
  // Drops the services of the previous client, whose state in memory would otherwise hide what the
  // storage has lost.
  TestBed.resetTestingModule();
  return new TestClient({ stored });
}

it.each([
  ['b2b', '/b2b/index'],
  ['single', '/b2b/elearn'],
] as const)('leads a user of the %s tenant home to %s', async (tenant, home) => {
  const client = new TestClient({ tenant });
  await client.open('/login');
  await signIn(client, 'learner');
  expect(location.pathname).toContain(home); // users with a single course are led on to it
});

// An address within the app is kept with its query. An unknown page, another host, with or without
// a scheme, and the sign-out itself lead home instead.
it.each([
  ['/b2b/index?x=1', '/b2b/index?x=1'],
  ['/404', '/b2b/index'],
  ['https://elsewhere.example/b2b/x', '/b2b/index'],
  ['//elsewhere.example/b2b/x', '/b2b/index'],
  ['/logout', '/b2b/index'],
])('leads those who came for %s to %s', async (returnUrl, address) => {
  const client = new TestClient();
  // Encoded, so that a query such as `?x=1` stays part of `returnUrl` and isn't read as the
  // sign-in page's own.
  await client.open(`/login?q=redirect&returnUrl=${encodeURIComponent(returnUrl)}`);
  await signIn(client, 'learner');
  expect(location.pathname + location.search).toBe(address);
  // The address alone doesn't show an attempt to leave the app, so the list of places left for has
  // to be empty too.
  expect(client.left).toEqual([]);
});

it.each([
  ['learner', 'wrong', 'User name or password is wrong'],
  ['locked', demoPassword, 'This account is locked'],
  ['gone', demoPassword, 'This account is deactivated'],
])('tells %s with the password %s what is wrong, and takes another try', async (...row) => {
  const [name, password, message] = row;
  const client = new TestClient();
  await client.open('/login');
  await signIn(client, name, password);
  expect(client.text()).toContain(message);

  // The same page is used again without opening it anew, which shows that a refusal leaves the
  // form usable.
  await signIn(client, 'learner');
  expect(client.text()).toContain('Recently assigned');
});

it('leaves what it said of the sign-in behind when one turns to another form', async () => {
  const client = new TestClient();
  await client.open('/login');
  await signIn(client, 'learner', 'wrong');
  await client.click('Register');
  expect(client.text()).toContain('Register for your courses');
  expect(client.text()).not.toContain('is wrong');
});

// The rows pair both kinds of failure with both forms to turn to: with status 200 the service
// refuses the wrong password, with 500 it fails itself. In either case the alert waits until the
// sign-in form is back.
it.each([
  ['b2b', loginModule.signIn, 200, 'Register', 'Back to sign-in'],
  ['b2b', loginModule.signIn, 500, 'Forgot', 'Cancel'],
  ['signup', addmodifyuser.loginProcess, 500, 'Register', 'Back to sign-in'],
  ['signup', addmodifyuser.loginProcess, 200, 'Forgot', 'Cancel'],
] as const)('tells that a sign-in at %s failed in its own form only', async (...row) => {
  const [tenant, path, status, away, back] = row;
  const client = new TestClient({ tenant });
  tenantOf(client.world, tenant).settings['txtAuthenticationWebServiceUrl'] = '-';
  await client.open('/login');
  const late = { path, times: 1, status, delay: 200 };
  client.world.faults.push(late);
  const signingIn = signIn(client, 'learner@harbour.example', 'wrong');
  // Turning away earlier could come before the request, and then no answer would arrive at the
  // other form.
  await vi.waitFor(() => expect(late.times).toBe(0));
  await client.click(away);
  await signingIn;
  const told = () => client.get(AlertService).latest()?.type;
  expect(client.text()).toContain(back);
  expect(told()).toBeUndefined();
  await client.click(back);
  expect(client.text()).toContain('Remember me');
  expect(told()).toBe('danger');
});

// The button must still show that it is loading when the form is built again, since the first
// request is open all the time.
it.each([
  ['b2b', loginModule.signIn],
  ['signup', addmodifyuser.loginProcess],
] as const)('waits at %s for the answer to a sign-in, also after a turn', async (tenant, path) => {
  const client = new TestClient({ tenant });
  await client.open('/login');
  const late = { path, times: 1, status: 200, delay: 1000 };
  client.world.faults.push(late);
  const signingIn = signIn(client, 'learner@harbour.example', 'wrong');
  await vi.waitFor(() => expect(late.times).toBe(0));
  const shows = (text: string) => vi.waitFor(() => expect(client.text()).toContain(text));
  // The clicks are collected and not awaited, so that the page can be looked at while the answer
  // is out. They are awaited together with the sign-in further down.
  const turns = [client.click('Register')];
  await shows('Back to sign-in');
  turns.push(client.click('Back to sign-in'));
  await shows('Remember me');
  const busy = () => client.element().querySelector('.ant-btn-loading');
  expect(busy()).not.toBeNull();
  await Promise.all([signingIn, ...turns]);
  expect(busy()).toBeNull();
  expect(client.get(AlertService).latest()?.type).toBe('danger');
});

// The answer comes when the registration is already shown, so nothing may be said there. Back at
// the sign-in, the learner finds the success, while for an unknown name there is no alert.
it.each([
  ['learner', 'success'],
  ['nobody', undefined],
])('leaves %s at the registration, though he has just asked for a password', async (name, said) => {
  const client = new TestClient({ tenant: 'signup' });
  await client.open('/login');
  await client.type('Username', name);
  client.world.faults.push({ path: loginModule.relay, times: 1, status: 200, delay: 200 });
  const asking = client.click('Forgot');
  await client.click('Register');
  await asking;
  const told = () => client.get(AlertService).latest()?.type;
  expect(client.text()).toContain('Register for your courses');
  expect(told()).toBeUndefined();
  await client.click('Back to sign-in');
  expect(told()).toBe(said);
});

it.each([
  ['b2b', loginModule.signIn],
  ['signup', addmodifyuser.loginProcess],
] as const)(
  'takes back that a sign-in at %s failed as soon as it is tried again',
  async (...row) => {
    const [tenant, path] = row;
    const client = new TestClient({ tenant });
    await client.open('/login');
    client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
    await signIn(client, 'learner@harbour.example');
    const told = () => client.get(AlertService).latest()?.text;
    expect(told()).toBe('SOMETHING_WENT_WRONG');

    // Records which alert stands at the moment of each call, here `undefined` if the first failure
    // has been taken back.
    const meanwhile = vi.fn(told);
    client.world.faults.push({
      path,
      times: 1,
      delay: 0,
      // A getter, so that reading the status runs code in the middle of the request. Checking
      // after the click would be too late, as a successful sign-in has no alert either.
      get status() {
        meanwhile(); // the service is being asked
        return 200;
      },
    });
    await client.click('Sign in');
    // Fails also if the getter was never read, because then nothing was returned at all.
    expect(meanwhile).toHaveReturnedWith(undefined);
  },
);

// Name and password stay in the form through both failures, so a click alone is enough for each
// new try.
it('takes another try after a failure of the server or the network', async () => {
  const client = new TestClient();
  await client.open('/login');
  client.world.faults.push({ path: loginModule.signIn, times: 1, status: 500, delay: 0 });
  await signIn(client, 'learner');
  expect(client.text()).toContain('Something went wrong');

  client.online = false;
  await client.click('Sign in');
  expect(client.text()).toContain('cannot be reached');

  client.online = true;
  await client.click('Sign in');
  expect(client.text()).toContain('Recently assigned');
});

it('says beside each field what is missing, and asks nobody', async () => {
  const client = new TestClient();
  await client.open('/login');
  await client.click('Sign in');
  expect(client.text()).toContain('Enter your user name');
  expect(client.text()).toContain('Enter your password');
  // Loading the page may send requests of other kinds, so only the POST ones are counted.
  expect(client.requests.filter(({ method }) => method === 'POST')).toEqual([]);
  await client.fill('#INPUT_B2B_USER_LOGIN_SIGNINID', 'learner');
  await client.click('Sign in');
  // With the name filled in, the password is the one field missing, and the focus must go there.
  expect(document.activeElement?.getAttribute('type')).toBe('password');
});

it('takes only e-mail addresses where a tenant wants that', async () => {
  const client = new TestClient();
  tenantOf(client.world, 'b2b').settings['chkLoginAuthenticationType'] = ['Email'];
  await client.open('/login');
  // The plain user name would be right for this account, but the form stops it. The address of an
  // account then passes.
  await signIn(client, 'learner');
  expect(client.text()).toContain('Enter an e-mail address');
  await signIn(client, 'ana.lindqvist@harbour.example');
  expect(location.pathname).toBe('/b2b/index');
});

it('tells the service what was changed in the name, encrypted, and nothing of the password', async () => {
  const client = new TestClient();
  await client.open('/login');
  // Goes through the inputs of the form, the password among them, and gives each the same change
  // between focus and blur. What isn't reported was thus left out and not merely unchanged.
  for (const field of client.element().querySelectorAll('form input')) {
    field.dispatchEvent(new Event('focus'));
    (field as HTMLInputElement).value = 'abc';
    field.dispatchEvent(new Event('blur'));
  }
  const told = client.requests.filter(({ url }) => url.includes('/SaveActivity'));
  // The key is derived from the tenant's setting on the server, so reading succeeds only if the
  // page encrypted with the same one.
  const key = payloadKey(String(tenantOf(client.world, 'b2b').settings['txtAPPKEY']));
  const read = ({ body }: { body: unknown }) => {
    const { FieldID = '', NewValue = '' } = body as Record<string, string>;
    return [FieldID, NewValue].map((text) => decryptWithKey(text, key));
  };
  // Compares the whole list: a second entry, for the password or another field, would fail it.
  expect(told.map(read)).toEqual([['INPUT_B2B_USER_LOGIN_SIGNINID', 'abc']]);
});

it('signs out of a phone without leaving the app', async () => {
  const client = new TestClient({ user: 'learner', device: new TestPhone() });
  await client.open('/b2b/index');
  await client.get(UserSession).leaveToLogout();
  await client.settle();
  expect(client.text()).toContain('Sign in to your courses');
  expect(client.get(AppSessionObject).isSignedIn()).toBe(false);
  // In a browser the same call leaves for `/logout.aspx`, as the test of a session's end shows. On
  // a phone the list stays empty.
  expect(client.left).toEqual([]);
});

// The refusal arrives while the registration is open, so its alert is held back for the sign-in
// form. A session that begins and ends in between must clear it, or it would appear after the
// sign-out.
it('says nothing after a session of a sign-in that was refused before', async () => {
  const client = new TestClient({ device: new TestPhone() });
  await client.open('/login');
  await client.click('Close'); // closes the message about permissions
  const late = { path: loginModule.signIn, times: 1, status: 200, delay: 200 };
  client.world.faults.push(late);
  const signingIn = signIn(client, 'learner', 'wrong');
  await vi.waitFor(() => expect(late.times).toBe(0));
  await client.click('Register');
  await signingIn;
  // Puts a session in place without the form, as a sign-in there would itself take back the old
  // alert.
  Object.assign(localStorage, signedIn(client.world, 'b2b', 'learner'));
  await client.open('/b2b/index');
  await client.get(UserSession).leaveToLogout();
  await client.settle();
  expect(client.text()).toContain('Sign in to your courses');
  expect(client.get(AlertService).latest()).toBeNull();
});

it('opens what others offer above the app, and closes it when it can’t be reached', async () => {
  const device = new PhoneWithWindow();
  const client = new TestClient({ device });
  // Set before the page opens, as the footer's link is looked for right after that.
  tenantOf(client.world, 'b2b').settings['rbtPoweredByCorvaneInfo'] = 'Yes';
  await client.open('/login');
  await client.click('Close'); // closes the message about permissions
  const link = client.element().querySelector<HTMLAnchorElement>('footer a');
  link?.click();
  expect(device.opened).toEqual([link?.href]);
  // Plays the event that the window sends when its page can't be loaded. The app has to answer
  // with the message and close the window.
  device.show('loaderror', '');
  await client.settle();
  expect(client.text()).toContain('Network error ! Please try again.');
  expect(device.isClosed).toBe(true);
});

describe('a session', () => {
  // Not a constant, because a reload replaces the client, and checks after it must look at the new
  // one.
  let client: TestClient;
  beforeEach(async () => {
    client = new TestClient();
    await client.open('/login');
    // Ticked before the sign-in, so that name and password are there again after the session has
    // ended.
    await client.tick('Remember me');
    await signIn(client, 'learner');
  });

  it('is told to the server, signed by the user, and outlives a reload', async () => {
    // The list must have exactly one entry, so a sign-in reported twice fails.
    expect(devicesOf(client.tenant)).toMatchObject([{ Flag: 'LOGIN' }]);
    client = reload();
    await client.open('/b2b/index');
    expect(client.text()).toContain('Recently assigned');
    expect(client.text()).toContain('Learning paths');
  });

  it('ends, but for what is remembered and progress that waits for the server', async () => {
    // Stands for progress not yet sent. It is written before the sign-out to show that clearing
    // the session passes it over.
    localStorage.setItem('UserKeyValues', '{"7":{}}');
    await client.get(UserSession).leaveToLogout();
    await client.settle();
    expect(client.left).toEqual(['/logout.aspx']);
    expect(devicesOf(client.tenant).at(-1)).toMatchObject({ Flag: 'LOGOUT' });

    // The server's page for signing out would lead back to the app, which the test plays by a new
    // client at `/logout` with what is left in the storage.
    client = reload();
    await client.open('/logout');

    expect(client.text()).toContain('Sign in to your courses');
    expect(client.get(AppSessionObject).isSignedIn()).toBe(false);
    expect(localStorage.getItem('UserKeyValues')).toBe('{"7":{}}');
    await client.click('Sign in'); // name and password are filled in already
    expect(client.text()).toContain('Recently assigned');
  });

  it.each([
    ['who is signed in', enAppSession.hasLoggedIn],
    ['the signing secret', enAppSession.UserPassWord],
  ])('that lost %s leads to the sign-in', async (_, key) => {
    client = reload({ [key]: 'damaged' });
    await client.open('/b2b/index');
    // The app may show the sign-in itself or leave for the server's page first. In the second case
    // the way back is played here, and both end at the same check.
    if (client.left.length) {
      client = reload();
      await client.open('/logout');
    }
    expect(client.text()).toContain('Sign in to your courses');
  });

  // Unlike the two values above, this one doesn't cost the user his session when it is damaged.
  it('goes on when only the tenant’s settings are damaged', async () => {
    client = reload({ [enAppSession.DomainObject]: 'damaged' });
    await client.open('/b2b/index');
    expect(client.text()).toContain('Recently assigned');
  });
});

it('signs the log’s last entry by who is signing out', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/logout');
  // Other requests may have no body or one without `Action`, so the search allows for both.
  const entry = client.requests.find(
    ({ body }) => (body as { Action?: string } | null)?.Action === 'Logout button clicked',
  );
  // The header must still name the learner, although he is on his way out. An entry sent after the
  // session was cleared could not be signed in his name.
  expect(entry?.headers['authorization']).toMatch(/^amx learner:/);
});

it.each([
  ['an own service that knows another password', 'Please enter Correct Password.', 'is wrong'],
  ['an own service that closed the account', 'locked', 'This account is locked'],
])('refuses for %s', async (_, how, message) => {
  const client = new TestClient({ tenant: 'external' });
  const account = accountOf(client.world, 'external', 'learner');
  // The second column is either the word `locked`, which changes the account, or just the text of
  // the case. In that case the tenant's own service gets another password, while the one typed
  // stays right for the account.
  if (how === 'locked') account.state = 'locked';
  else outsideOf(client.world).passwords.set(account.person.id, 'Another1x');
  await client.open('/login');
  await signIn(client, 'learner');
  expect(client.text()).toContain(message);
  const asked = client.requests.some(({ url }) => url.endsWith(loginModule.signIn));
  // The refusal has to come before the app's own sign-in is asked, which would have accepted the
  // password in the first row.
  expect(asked).toBe(false);
});

it('has a password changed that the tenant no longer allows, before any session', async () => {
  const client = new TestClient();
  // Asks for at least thirty characters, which the demo password doesn't have. The password is
  // right, so the sign-in gets as far as this rule.
  tenantOf(client.world, 'b2b').settings['txtPasswordValidator'] = '^.{30,}$';
  await client.open('/login');
  await signIn(client, 'learner');
  expect(location.pathname).toBe('/changepassword');
  expect(client.text()).toContain('no longer meets');
  expect(client.get(AppSessionObject).isSignedIn()).toBe(false);
});

// Each row gives settings, the path that must be asked because of them, and the part of the body
// that marks the kind of sign-in.
it.each([
  [{ rbtAPIRequestMode: 'Advance' }, loginModule.signIn, { IsAdvancedLogin: true }],
  [
    { rbtCustomActiveDirectory: 'yes', txtCustomActiveDirectoryURL: 'directory.example' },
    loginModule.signInCustomActiveDirectory,
    { IsCustomAD: 'true' },
  ],
])('signs in with %j', async (settings, path, body) => {
  const client = new TestClient();
  Object.assign(tenantOf(client.world, 'b2b').settings, settings);
  await client.open('/login');
  await signIn(client, 'learner');
  const sent = client.requests.find(({ url }) => url.endsWith(path));
  // Compares only the fields named in the row. If no request went to that path, there is no body
  // and the check fails.
  expect(sent?.body).toMatchObject(body);
  expect(location.pathname).toBe('/b2b/index');
});
