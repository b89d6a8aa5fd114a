/*
 * Opens mailed links in a test client and checks which page the user ends on, who is signed in,
 * and whether the link counts as opened. `worldWithLink` prepares the demo server with a link
 * `abc`, and the tests then vary the user, the tenant's settings, the storage or the clock. Much
 * of it concerns a link that has to wait for a sign-in: it is kept in browser storage with a time,
 * and must reach the right person and expire. Tests that need a second tab imitate it by writing
 * to storage directly.
 */
import { TestBed } from '@angular/core/testing';
import { declarationsOf } from '#demo-server/subjects/home/declaration';
import type { AnnualDeclarationModel } from '#protocol/home/declaration';
import { outsideOf } from '#demo-server/outside/memory';
import { AppSessionObject } from '#core/app-session-object';
import { UserSession } from '#core/user-session';
import { demoPassword } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import { devicesOf } from '#demo-server/subjects/sign-in/devices';
import { enAppSession } from '#protocol/session-keys';
import { encryptText } from '#protocol/signing/encryption';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

/** A world with a link to the learner's paths. `signsIn` tells whether it also signs him in. */
function worldWithLink(signsIn: boolean) {
  const world = newWorld();
  const tenant = tenantOf(world, 'b2b');
  const account = accountOf(world, 'b2b', 'learner');
  // The capitals and spaces are on purpose, as the setting has to be recognised in spite of them.
  tenant.settings['rbtDeepLinkwithautologin'] = signsIn ? ' YES ' : 'No';
  const link = { userID: account.person.id, page: ['learningpath'], signsIn, isOpened: false };
  outsideOf(world).deepLinks.set('abc', link);
  // These are the server's own objects, not copies. Tests can change the link or the account after
  // this call, and see `isOpened` change.
  return { world, tenant, account, link };
}

it('opens the page of a link for a user who is signed in', async () => {
  const { world, link } = worldWithLink(false);
  // The link was made for the learner, but it doesn't sign anyone in, so the manager stays who he
  // is and still gets the page.
  const client = new TestClient({ user: 'manager', world });
  await client.open('/deeplinkurl/abc');
  expect(location.pathname).toBe('/b2b/learningpath');
  expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('manager');
  expect(link.isOpened).toBe(true);
});

it('signs in whoever was here before and has signed out', async () => {
  const { world } = worldWithLink(true);
  await new TestClient({ world }).open('/login');
  // Takes over what the first visit left in local storage. The test bed is then reset, so the
  // second client starts with new services but old storage, like a browser opened again.
  const stored = Object.fromEntries(Object.entries(localStorage)) as Record<string, string>;
  TestBed.resetTestingModule();
  const client = new TestClient({ world, stored });
  // Delays each reply with the tenant's settings by 100 ms, so that a step which doesn't wait for
  // them would run without them.
  world.faults.push({ path: 'v1/DomainSettings', times: 99, status: 200, delay: 100 });
  await client.open('/deeplinkurl/abc');
  expect(location.pathname).toBe('/b2b/learningpath');
});

it('tells the sender of a page whose address holds an id', async () => {
  const { world, link } = worldWithLink(false);
  link.page = ['elearn', 'details', encryptText('5')];
  const client = new TestClient({ user: 'learner', world });
  await client.open('/deeplinkurl/abc');
  // The encrypted id ends in an equals sign, which the address shows as `%3D`. The page must be
  // recognised as the link's despite this escaping, or the sender wouldn't be told.
  expect(location.pathname).toMatch(/^\/b2b\/elearn\/details\/\w+%3D$/);
  // Polled, because the server may be told only after the navigation has ended.
  await expect.poll(() => link.isOpened).toBe(true);
});

it('keeps the page for those who have to sign in first', async () => {
  const { world, link } = worldWithLink(false);
  const client = new TestClient({ world });
  await client.open('/deeplinkurl/abc');
  expect(location.pathname).toBe('/login');
  await client.type('Username', 'learner');
  await client.type('Password', demoPassword);
  // Keeping a link for later doesn't count as opening it.
  expect(link.isOpened).toBe(false);
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2b/learningpath');
  await expect.poll(() => link.isOpened).toBe(true);
});

it.each([
  ['its own link', 'at once', 0, '/b2b/learningpath'],
  ['the other one', 'hours later', 2, '/b2b/elearn'],
])('opens %s for who signs in %s, though another tab has kept one since', async (...row) => {
  // The first two values serve only the title of the test.
  const [, , hours, page] = row;
  const { world } = worldWithLink(false);
  const client = new TestClient({ world });
  await client.open('/deeplinkurl/abc');
  // Only `Date` is faked, so real timers go on and the client can settle. With 2 hours the clock
  // moves 7,200,000 ms ahead, and with 0 it stays at the present.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + hours * 3_600_000 });
  localStorage.setItem('deeplinkReturnURL', encryptText('["elearn"]'));
  // Imitates another tab that keeps link `def` now. `Date.now()` is already the moved clock, so
  // this entry is fresh in both rows, while the tab's own is two hours old in the second and gives
  // way.
  localStorage.setItem('deeplinkID', encryptText(`${Date.now()}/def`));
  await client.type('Username', 'learner');
  await client.type('Password', demoPassword);
  await client.click('Sign in');
  expect(location.pathname).toContain(page); // users with a single course are led on to it
});

it('keeps it for nobody who signs in after a user whose other tab has opened it', async () => {
  const client = new TestClient({ user: 'learner' });
  // Puts the link in this tab's session storage while the learner is signed in. Signing out has to
  // drop it, or the manager would land on the learner's page.
  sessionStorage.setItem('deeplinkReturnURL', encryptText('["learningpath"]'));
  sessionStorage.setItem('deeplinkID', encryptText(`${Date.now()}/abc`));
  await client.open('/logout');
  await client.type('Username', 'manager');
  await client.type('Password', demoPassword);
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2b/index');
});

it.each([
  ['the user', 'whose password has changed', 'learner', '/b2b/learningpath'],
  ['the user', 'who was signed out elsewhere', 'learner', '/b2b/learningpath'],
  ['nobody else than one', 'whose password has changed', 'manager', '/b2b/index'],
])('keeps it for %s %s since he signed in: %s', async (_, reason, name, page) => {
  const { world, tenant, account } = worldWithLink(false);
  const client = new TestClient({ user: 'learner', world });
  const hasNewPassword = reason.includes('password');
  // Changes both values on the server only, so the client still holds the old ones and is turned
  // away when it opens the link.
  if (hasNewPassword) account.password = account.ssoKey = 'Lighthouse7';
  await client.open('/deeplinkurl/abc');
  if (!hasNewPassword) {
    // Adds a signed-out copy of each device entry. The copies are made before `push` runs, so the
    // list doesn't grow while it is read.
    devicesOf(tenant).push(
      ...devicesOf(tenant).map((one) => ({ ...one, Flag: 'LOGOUT' as const })),
    );
    // With an unchanged password the link itself meets no refusal, so the check of the device is
    // started by hand. `settle` then waits for it.
    void client.get(UserSession).validateDeviceAndaccountStatus();
    await client.settle();
  }
  expect(client.text()).toContain('You are no longer signed in');
  await client.open('/logout');
  await client.type('Username', name);
  // Read from the world, so the learner signs in with the new password where it has changed.
  await client.type('Password', accountOf(world, 'b2b', name).password);
  await client.click('Sign in');
  expect(location.pathname).toBe(page);
});

it('keeps it for nobody who comes hours later', async () => {
  const { world, link } = worldWithLink(false);
  const client = new TestClient({ world });
  await client.open('/deeplinkurl/abc');
  // After two hours the kept link is too old. The manager gets the start page, and the sender
  // isn't told that it was opened.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * 3_600_000 });
  await client.type('Username', 'manager');
  await client.type('Password', demoPassword);
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2b/index');
  expect(link.isOpened).toBe(false);
});

it('asks for the sign-in where others come in by their links', async () => {
  const { world, tenant } = worldWithLink(false);
  // The tenant allows automatic sign-in but this link doesn't ask for it, and one without the
  // other isn't enough.
  tenant.settings['rbtDeepLinkwithautologin'] = 'Yes';
  const client = new TestClient({ world });
  await client.open('/deeplinkurl/abc');
  expect(location.pathname).toBe('/login');
});

it('signs in its own user, whoever was here before', async () => {
  const { world } = worldWithLink(true);
  const client = new TestClient({ user: 'manager', world });
  await client.open('/deeplinkurl/abc');
  expect(location.pathname).toBe('/b2b/learningpath');
  // The manager's session has to be replaced by that of the link's user, not just used to show the
  // page.
  expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('learner');
});

it('asks for missing data before the page of the link', async () => {
  const { world, tenant, account } = worldWithLink(true);
  // Three of these are made to be missing below: the department, the mobile number and the middle
  // name. The first is written with a space here, unlike in the user's own row.
  tenant.settings['chkUserMastersOnRegistration'] = [
    ...['Depart ment', 'Mobile Number', 'Region', 'Middle Name'],
  ];
  // A dash counts as no value. The rows are copied, so the original ones stay as they were.
  const UserMasters = account.person.UserMasters.map((row) =>
    row.UserMaster_Name === 'Department' ? { ...row, UserMasterData_Name: '-' } : row,
  );
  account.person = { ...account.person, UserMasters, MobileNumber: '', MiddleName: '' };
  // Otherwise the declaration would be shown first.
  declarationsOf(tenant).set(account, {} as AnnualDeclarationModel);
  const client = new TestClient({ world });
  await client.open('/deeplinkurl/abc');
  expect(location.pathname).toBe('/b2b/masterdata');
  await client.open('/b2b/elearn');
  // The page is still waiting for the data, so the second visit leads back to the questions and
  // not past them.
  await client.open('/deeplinkurl/abc'); // once more, as by a double click
  expect(location.pathname).toBe('/b2b/masterdata');
  await client.click('Save');
  expect(client.text()).toContain('Give an answer');

  await client.choose('answer0', 'Quay');
  await client.type('Mobile Number', '+31612345678');
  // The digit is what makes this name invalid, not the accent. The next one passes with a hyphen,
  // a space and a curly apostrophe.
  await client.type('Middle Name', 'José 2');
  await client.click('Save');
  expect(client.text()).toContain('Use letters, spaces, hyphens, full stops and apostrophes only');
  await client.type('Middle Name', 'Anne-Marie O’Neill');
  await client.click('Save');
  await client.click('Close');
  expect(account.person.MobileNumber).toBe('+31612345678');
  // The answer has to reach the session as well as the server's account, as the session keeps its
  // own text of the masters.
  expect(client.get(AppSessionObject).text(enAppSession.UserMasters)).toContain('"Quay"');
  expect(location.pathname).toBe('/b2b/learningpath');
});

it('says that a link is unknown, and offers another try', async () => {
  const client = new TestClient();
  // No link has this id. The second try asks again and fails the same way, and the page must show
  // the message again.
  await client.open('/deeplinkurl/gone');
  expect(client.text()).toContain('no longer valid');
  await client.click('Try again');
  expect(client.text()).toContain('no longer valid');
});
