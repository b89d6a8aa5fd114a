/*
 * Drives the sign-ons by link, by company account and by a phone's window through the app, with a
 * demo server in memory. A test first prepares the world with ids, links, settings or faults, then
 * opens addresses with a `TestClient` and checks the page, the session and the requests. Addresses
 * outside the app end up in `client.left`. A visit to the company is played by `visitCompany`,
 * which takes the address from there, posts the company's form and returns the address to open
 * next.
 */
import { TestBed } from '@angular/core/testing';
import { outsideOf } from '#demo-server/outside/memory';
import { eventsOf } from '#demo-server/subjects/tenant-settings/event-log';
import { answerPage } from '#demo-server/answer-page';
import { newWorld } from '#demo-server/new-world';
import type { World } from '#demo-server/world';
import { encryptText } from '#protocol/signing/encryption';
import { enAppSession } from '#protocol/session-keys';
import { loginModule, mailconfirmation } from '#protocol/sign-in/paths';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { signedIn } from '#testing/signed-in';
import { TestClient } from '#testing/test-client';
import { PhoneWithWindow, TestPhone } from '#testing/test-phone';

const person = (world: World, name: string) => accountOf(world, 'b2b', name).person;

// The rows give a version setting, the address, what is stored beforehand and the page to arrive
// at. The last row shows that a link from a mail outlasts the emptying of the storage.
it.each([
  ['V10', '/sso/once', {}, '/b2b/index'],
  ['v9', '/sso/once', {}, '/b2b/index'],
  ['V10', '/sso/once', { deeplinkReturnURL: ['elearn'] }, '/b2b/elearn'],
])('signs in by an id (%s, %s, %j)', async (version, address, stored, page) => {
  // The world is made before the client, because the setting and the id must exist when the app
  // starts.
  const world = newWorld();
  tenantOf(world, 'b2b').settings['rbtAppRedirectVersion'] = version;
  outsideOf(world).signOnIds.set('once', person(world, 'learner').id);
  // Stored values are encrypted JSON, so a plain text put here would not have the form that the
  // app reads.
  const link = Object.entries(stored).map(([key, value]) => [
    key,
    encryptText(JSON.stringify(value)),
  ]);
  // An administrator is signed in at first. The check for the learner below proves that his
  // session was replaced.
  const client = new TestClient({
    user: 'admin',
    world,
    stored: Object.fromEntries(link) as Record<string, string>,
  });
  await client.open(address);
  expect(location.pathname).toBe(page);
  expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('learner');
  // Tells something in the last row only, where the link was stored: it is used up by the sign-in.
  expect(localStorage.getItem('deeplinkReturnURL')).toBeNull();
});

it.each([
  ['/sso/once', '/b2b/index'],
  ['/deeplinkurl/once', '/b2b/learningpath'],
])('goes on with the session that another tab has just got by %s', async (address, page) => {
  const client = new TestClient();
  const { signOnIds, deepLinks } = outsideOf(client.world);
  const userID = person(client.world, 'learner').id;
  signOnIds.set('once', userID);
  deepLinks.set('once', { userID, page: ['learningpath'], signsIn: true, isOpened: false });
  client.tenant.settings['rbtDeepLinkwithautologin'] = 'Yes';
  // Opens the same link twice in quick succession, as a double click does. The id counts once, so
  // the second opening can succeed only by the session of the first. The profile page in between
  // ensures that the final path stems from the second opening.
  await client.open(address);
  await client.open('/b2b/user/profile');
  await client.open(address);
  expect(location.pathname).toBe(page);
  expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('learner');
});

it('leads administrators to the older administration', async () => {
  const client = new TestClient();
  outsideOf(client.world).signOnIds.set('once', person(client.world, 'admin').id);
  await client.open('/b2cadminsso/once');
  // The older administration is outside the app, so its address shows up among those left for, not
  // in `location`.
  expect(client.left).toEqual(['/admin/admin_home.aspx']);
});

it.each([
  ['locked', 'This account is locked'],
  ['gone', 'This account is deactivated'],
  ['nobody', 'You could not be signed in with this link'],
])('says why %s is not signed in, and leads to the sign-in', async (name, message) => {
  const client = new TestClient();
  const { world } = client;
  // For "nobody" no id is set, so the server doesn't know the one in the link.
  if (name !== 'nobody') outsideOf(world).signOnIds.set('once', person(world, name).id);
  await client.open('/sso/once');
  expect(client.text()).toContain(message);
  expect(client.text()).not.toContain('Try again'); // an id counts once
  // The refusal must also reach the tenant's event log, where the newest entry comes last.
  expect(eventsOf(client.tenant).at(-1)).toMatchObject({ ActionStatus: 'Failed' });
  await client.click('Back to sign-in');
  expect(location.pathname).toBe('/login');
});

/** Signs in with the company account. Returns the address that the company's page leads back to. */
async function visitCompany(client: TestClient, name: string, from = '/login'): Promise<string> {
  await client.open(from);
  await client.click('Company account');
  // Takes the address out of `left`, so that later checks see only what was left for after this
  // visit.
  const [address = ''] = client.left.splice(0);
  // The test client opens paths within the app, so the origin is dropped.
  const { pathname, search } = new URL(signInAtCompany(client, address, name));
  return pathname + search;
}

/** The address that the company's sign-in page leads back to. */
function signInAtCompany(client: TestClient, address: string, name: string): string {
  const { password } = accountOf(client.world, client.tenant.kind, name);
  // The company's page isn't part of the app, so its form is posted straight to the demo server.
  // The reply's redirect holds the way back.
  const reply = answerPage(client.world, {
    method: 'POST',
    url: address,
    headers: {},
    body: new URLSearchParams({ name, password }).toString(),
  });
  return reply?.headers?.['location'] ?? '';
}

it('signs in by the company account', async () => {
  const client = new TestClient({ tenant: 'external' });
  const back = await visitCompany(client, 'learner');
  await client.open(back);
  expect(location.pathname).toBe('/b2b/index');
  expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('learner');
});

it('signs in by the company account though a link from a mail has opened meanwhile', async () => {
  const client = new TestClient({ tenant: 'external' });
  const back = await visitCompany(client, 'learner');
  // A sign-on by link begins by emptying the storage that tabs share. What the visit to the
  // company needs on its return has to outlast that.
  await client.open('/deeplinkurl/demo'); // in another tab
  await client.open(back);
  expect(location.pathname).toBe('/b2b/index');
});

it('begins the way to the company at the tenant’s own site, which it leads back to', async () => {
  const client = new TestClient({ tenant: 'external' });
  const storage = client.get(EncryptedStorage);
  const { adfsClientID, adfsHostURL, domainUrl } = enAppSession;
  await client.open('/login');
  // Set after the sign-in page has opened, so the click finds the tenant's own site elsewhere and
  // has to go there first.
  storage.set(domainUrl, 'http://own.example');
  await client.click('Contractor account');
  const address = '/initiatesso?client=demo-contractors-of-northline';
  // The chosen account travels in the query, since the other site can't read the storage of this
  // one.
  expect(client.left.splice(0)).toEqual([`http://own.example${address}`]);

  // Nothing is stored there of what was chosen here.
  storage.remove(adfsClientID);
  storage.remove(adfsHostURL);
  // From here on the test plays the tenant's own site: the address is now its own, and the choice
  // must come from the query alone.
  storage.set(domainUrl, location.origin);
  await client.open('/login');
  await client.open(address);
  expect(client.left[0]).toMatch(/adfs.*client_id=demo-contractors-of-northline&/);
});

it('keeps the partner during a visit to the company, though another tab opens the portal', async () => {
  const client = new TestClient({ tenant: 'b2c' });
  // Lends the portal the company account of another tenant, since its own settings have to offer
  // one for this visit.
  const { txtADFSButtonName, txtADFSHostUrl, txtSSOAPPID } = tenantOf(
    client.world,
    'external',
  ).settings;
  const accounts = { rbtADFSSSO: 'Yes', txtADFSButtonName, txtADFSHostUrl, txtSSOAPPID };
  Object.assign(client.tenant.settings, accounts);
  const back = await visitCompany(client, 'learner', '/b2cthirdpartylogin/northline');
  // Does what another tab does on opening the portal: both places that name the partner are
  // blanked while the user is away.
  localStorage.setItem('tp', '');
  localStorage.setItem(String(enAppSession.thirdPartyName), '');
  await client.open(back);
  expect(location.pathname).toBe('/b2c/index');
  await client.open('/logout');
  // The way back to the partner may leave the app or stay within it, so either place is accepted.
  expect(client.left[0] ?? location.pathname).toBe('/b2cthirdpartylogin/northline');
});

// Each row changes one parameter of a valid return address, so nothing but the state or the code
// can cause the refusal.
it.each([
  ['a code that nobody here asked for', (back: string) => back.replace(/state=[^&]*/, 'state=x')],
  ['a code that is unknown', (back: string) => back.replace(/code=[^&]*/, 'code=x')],
])('refuses %s', async (_, change) => {
  const client = new TestClient({ tenant: 'external' });
  const back = await visitCompany(client, 'learner');
  await client.open(change(back));
  expect(client.text()).toContain('Your company account could not be checked');
  // The refusal has to come before the sign-in by name, which needs no password and would start a
  // session.
  const asked = client.requests.some(({ url }) => url.endsWith(loginModule.ssoLoginInMobile));
  expect(asked).toBe(false);

  // Somebody signs in elsewhere while the refusal is on show. Going back to the sign-in page must
  // not end his session.
  Object.assign(localStorage, signedIn(client.world, 'external', 'manager')); // in another tab
  await client.click('Back to sign-in');
  expect(location.pathname).toBe('/login');
  expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('manager');
});

/**
 * Counts how often a code was exchanged for a token.
 */
const exchanges = ({ requests }: TestClient) =>
  requests.filter(({ url }) => url.endsWith('token/sso/adfs')).length;

it('signs in on a phone by the code that its window comes back with', async () => {
  const phone = new PhoneWithWindow();
  const client = new TestClient({ tenant: 'external', device: phone });
  await client.open('/login');
  await client.click('Company account');
  const [address = ''] = phone.opened;
  // The first page to load is the company's own form, which brings no code, so the window must
  // stay open.
  phone.show('loadstop', address);
  expect(phone.isClosed).toBe(false);
  phone.show('loadstop', signInAtCompany(client, address, 'learner'));
  // `show` can't be awaited, so the test waits here for the sign-in that the event has set off.
  await client.settle();
  expect(phone.isClosed).toBe(true);
  // The code must be exchanged once, not by the window and the page both.
  expect(exchanges(client)).toBe(1);
  expect(location.pathname).toBe('/b2b/index');
});

it('still says why a phone could not open the company’s page when its window is closed', async () => {
  const phone = new PhoneWithWindow();
  const client = new TestClient({ tenant: 'external', device: phone });
  await client.open('/login');
  await client.click('Company account');
  // The failure comes first and the closing of the window second. The latter must not replace the
  // message about the former.
  phone.show('loaderror', '');
  phone.show('exit', '');
  await client.settle();
  expect(client.text()).toContain('Error occured while opening the ADFS page');
  await client.click('Try again');
  // The second attempt opens a window of its own, since the first one is closed.
  expect(phone.opened).toHaveLength(2);
});

it("leaves the code to the page that opened a phone's window", async () => {
  // An opener is what marks the page as one shown in a phone's window.
  vi.stubGlobal('opener', window);
  const client = new TestClient({ tenant: 'external', device: new TestPhone() });
  // The state matches the one in the address. So the missing exchange is due to the opener, not to
  // a refused state.
  sessionStorage.setItem('adfsState', 'x');
  await client.open('/home?code=x&state=x');
  // Undone before the check, so that a failing check doesn't leave the stub to later tests.
  vi.unstubAllGlobals();
  expect(exchanges(client)).toBe(0);
});

it.each(['/sso/once', '/home?code=x&state=x'])(
  'offers %s another try when the server can’t be reached, and a choice of languages after it',
  async (address) => {
    const client = new TestClient();
    client.online = false;
    await client.open(address);
    expect(client.text()).toContain('The learning service cannot be reached');
    client.online = true;
    await client.click('Try again');
    // Neither the id nor the code is known to this world, so the second try is refused as well,
    // but now with the server's answer. That offers the way back to the sign-in.
    expect(client.text()).not.toContain('cannot be reached');
    await client.click('Back to sign-in');
    // The languages could not be loaded at the first try, so this shows that the retry made up for
    // it.
    expect(client.text()).toContain('Deutsch');
  },
);

it.each([
  ['sent', 'Your company account is closed'],
  ['made-up', 'You could not be signed in'],
])('gives the company’s reason only with the state that went out (%s)', async (state, text) => {
  const client = new TestClient({ tenant: 'external' });
  // Plays a visit that has already begun: this is the state that went out. In the first row the
  // address brings it back, in the second it brings another.
  sessionStorage.setItem('adfsState', 'sent');
  const reason = 'error_description=Your%20company%20account%20is%20closed';
  await client.open(`/home?error=1&${reason}&state=${state}`);
  // Looks at the message alone, so that the same words elsewhere on the page can't satisfy the
  // check.
  expect(client.element().querySelector('#msg')?.textContent).toContain(text);
});

it('signs out whose sign-on brought no secret, so that the sign-in opens again', async () => {
  const client = new TestClient();
  const { world } = client;
  const account = accountOf(world, 'b2b', 'learner');
  const { ssoKey } = account;
  outsideOf(world).signOnIds.set('once', account.person.id);
  // The server knows the id, but the account has no secret to hand over, so the session could not
  // sign its requests.
  account.ssoKey = '';
  await client.open('/sso/once');
  expect(client.left).toEqual(['/logout']);
  account.ssoKey = ssoKey;

  // Carries the storage over to a second client, as a browser does when it loads the page anew.
  // Resetting the test module discards the services of the first one.
  const stored = Object.fromEntries(Object.entries<string>(localStorage));
  TestBed.resetTestingModule();
  const next = new TestClient({ world, stored });
  await next.open('/logout');
  expect(location.pathname).toBe('/login');
});

it('logs an attempt that the server could not answer', async () => {
  const client = new TestClient();
  // The fault hits just the sign-in and just once, so the event log can still be reached.
  client.world.faults.push({ path: loginModule.v10_ssoLogin, times: 1, status: 500, delay: 0 });
  await client.open('/sso/once');
  expect(client.text()).toContain('You could not be signed in with this link');
  expect(eventsOf(client.tenant).at(-1)).toMatchObject({ ActionStatus: 'Failed' });
});

it('confirms an e-mail address once, and again only when asked to', async () => {
  const client = new TestClient();
  outsideOf(client.world).confirmations.set('link', 1);
  const path = mailconfirmation.userid;
  // One failure, then the server answers normally. The page must not repeat the request by itself.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.open('/mailconfirmation/link');
  expect(client.text()).toContain('could not be confirmed');
  expect(client.text()).toContain('Back to sign-in');
  await client.click('Try again');
  expect(client.text()).toContain('Your e-mail address was confirmed');
  // Two requests in all: the failed one and the one that the click asked for.
  expect(client.requests.filter(({ url }) => url.includes(path))).toHaveLength(2);
  // The page moves on only after a while, so the check is repeated for up to 30 seconds.
  await expect.poll(() => client.left, { timeout: 30_000 }).toEqual(['http://127.0.0.1']);
});
