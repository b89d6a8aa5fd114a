/*
 * Plays the ways to a new password from the user's side: a `TestClient` opens pages, types and
 * clicks against a demo server, and the tests then compare the text, the address and the stored
 * password. Codes are read from the server's own table instead of a mail. Failures are pushed to
 * `world.faults`, where `times` says how often one strikes and `acts` lets the server do the work
 * although its answer gets lost. In the last group the tenant's own service keeps a second
 * password, so both are compared there.
 */
import { TestBed } from '@angular/core/testing';
import { codesOf } from '#demo-server/subjects/sign-in/passwords';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { enAppSession } from '#protocol/session-keys';
import { demoPassword } from '#demo-server/demo-accounts';
import { outsideOf } from '#demo-server/outside/memory';
import { newWorld } from '#demo-server/new-world';
import { encryptWithKey } from '#protocol/signing/encryption';
import { loginModule, passwordmanagement } from '#protocol/sign-in/paths';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { signedIn } from '#testing/signed-in';
import { TestClient } from '#testing/test-client';

const fresh = 'Lighthouse7';

/**
 * Looks the account up anew at each call, so an expectation sees the password as it is now. Some
 * tests also write to the result in order to change the server's data.
 */
const account = ({ world }: TestClient, user = 'learner') => accountOf(world, 'b2b', user);

/**
 * Gives '' if the user has no code. The user is looked up in the tenant 'b2b', so the group for
 * the external tenant has a helper of its own.
 */
function codeFor(client: TestClient, user = 'learner'): string {
  return codesOf(client.tenant).get(account(client, user).person.id)?.code ?? '';
}

/**
 * Does the reverse of what the page does with the link: encrypt the e-mail address with the first
 * 16 characters of the key, then `btoa`. The result may contain '/', which would split the path,
 * hence `encodeURIComponent`.
 */
function welcomeLink(client: TestClient): string {
  const key = String(tenantOf(client.world, 'b2b').settings['txtAPPKEY']).slice(0, 16);
  const link = btoa(encryptWithKey(account(client).person.Email, key));
  return `/setnewpassword/${encodeURIComponent(link)}`;
}

async function askForCode(client: TestClient, name = 'learner'): Promise<void> {
  await client.type('Username', name);
  await client.click('Send');
}

async function enterCode(client: TestClient, code: string): Promise<void> {
  await client.type('Code from', code);
  await client.click('Check the code');
}

/**
 * `repeated` falls back to `password`, so `choose(client)` types `fresh` twice and `choose(client,
 * 'weak')` types 'weak' twice. A third argument makes the two fields differ.
 */
async function choose(client: TestClient, password = fresh, repeated = password): Promise<void> {
  await client.type('New password', password);
  await client.type('New password again', repeated);
  // A click on the element itself waits for nothing, so `settle` has to follow before a test reads
  // the page.
  client.element().querySelector<HTMLElement>('form .ant-btn-primary')?.click();
  await client.settle();
}

it.each([
  ['/login', 'Forgot'], // shown inside the sign-in page
  ['/passwordmanagement', ''],
])('gives a new password for the code from the mail, at %s', async (address, opener) => {
  const client = new TestClient();
  await client.open(address);
  if (opener) await client.click(opener);
  await askForCode(client);
  // Picks a code that is certainly wrong: '111111', or '222222' if the real one happens to be
  // '111111'.
  await enterCode(client, codeFor(client) === '111111' ? '222222' : '111111');
  expect(client.text()).toContain('This code is wrong');
  await enterCode(client, codeFor(client));
  await choose(client, 'weak');
  expect(client.text()).toContain('too weak');
  await choose(client, fresh, `${fresh}x`);
  expect(client.text()).toContain('Both must be the same');
  // Checked before the last attempt: neither the weak password nor the unequal pair may have
  // reached the account.
  expect(account(client).password).toBe(demoPassword);
  await choose(client);
  expect(location.pathname).toBe('/login');
  expect(client.text()).toContain('The password was changed');
  expect(account(client).password).toBe(fresh);
});

it('tells of the new password, and no more that the old one was refused', async () => {
  const client = new TestClient();
  await client.open('/login');
  await client.type('Username', 'learner');
  await client.type('Password', 'forgotten');
  // The refusal of the wrong password comes 200 ms late, when the visitor has already opened the
  // form for a forgotten one.
  client.world.faults.push({ path: loginModule.signIn, times: 1, status: 200, delay: 200 });
  // Not awaited here, since 'Forgot' must be clicked while the answer is still on its way.
  const signingIn = client.click('Sign in');
  await client.click('Forgot');
  await signingIn;
  await askForCode(client);
  await enterCode(client, codeFor(client));
  await choose(client);
  expect(client.text()).toContain('The password was changed');
});

it('asks for the visitor’s own name, though somebody has signed in in another tab', async () => {
  const client = new TestClient();
  await client.open('/login');
  // Writes the manager's session straight into `localStorage`, as another tab would, while this
  // page is already open.
  Object.assign(localStorage, signedIn(client.world, 'b2b', 'manager'));
  await client.click('Forgot');
  await askForCode(client);
  await enterCode(client, codeFor(client));
  await choose(client);
  expect(account(client).password).toBe(fresh);
  const session = client.get(AppSessionObject);
  // The manager's session must keep its own password. If the page let it follow the learner's
  // change, `fresh` would stand here.
  expect(session.text(enAppSession.UserPassWord)).toBe(demoPassword);
});

it.each([
  ['nobody', 'There is no account with this name'],
  ['shared@quay.example', 'Several people share this e-mail address'],
])('sends no code to %s, and says why', async (name, message) => {
  const client = new TestClient();
  // Gives two accounts the same address, so that a code for it could not be assigned to one
  // person.
  for (const user of ['learner', 'veteran']) {
    account(client, user).person = {
      ...account(client, user).person,
      Email: 'shared@quay.example',
    };
  }
  await client.open('/passwordmanagement');
  await askForCode(client, name);
  expect(client.text()).toContain(message);
  expect(client.world.outbox).toEqual([]);
});

// With 200 the server refuses the unknown name, with 500 it fails. Neither may show up at the
// sign-in after the form was closed.
it.each([200, 500])(
  'says nothing at the sign-in of a code that was asked for before, after %i',
  async (status) => {
    const client = new TestClient();
    await client.open('/login');
    await client.click('Forgot');
    const late = { path: passwordmanagement.passwordRecovery, times: 1, status, delay: 200 };
    client.world.faults.push(late);
    const asking = askForCode(client, 'nobody');
    // Waits until the server has used up the fault, which proves that the request arrived before
    // 'Cancel' is clicked. This needs the very object that was pushed, not a copy.
    await vi.waitFor(() => expect(late.times).toBe(0));
    await client.click('Cancel');
    await asking;
    expect(client.text()).toContain('Remember me');
    expect(client.get(AlertService).latest()).toBeNull();
  },
);

it('calls nobody unknown whose code could not be mailed', async () => {
  const client = new TestClient();
  await client.open('/passwordmanagement');
  const path = passwordmanagement.passwordRecovery;
  const says = 'The mail could not be sent';
  // `says` sets the text of the answer. The page has no entry for it and must show it as it is,
  // not take it for an unknown user.
  client.world.faults.push({ path, times: 1, status: 200, delay: 0, says });
  await askForCode(client);
  expect(client.text()).toContain(says);
  expect(client.text()).not.toContain('There is no account');
});

it('refuses old codes, and sends no more than three in a row', async () => {
  const client = new TestClient();
  await client.open('/passwordmanagement');
  await askForCode(client);
  const id = account(client).person.id;
  const issued = codesOf(client.tenant).get(id);
  if (!issued) throw new Error('No code');
  // Keeps the code but moves its request 11 × 60,000 ms, or 11 minutes, into the past, so that it
  // has expired without any waiting.
  codesOf(client.tenant).set(id, { ...issued, asked: [Date.now() - 11 * 60_000] });
  await enterCode(client, issued.code);
  expect(client.text()).toContain('no longer valid');
  for (let i = 0; i < 3; i++) await client.click('Send another code');
  expect(client.text()).toContain('Too many codes');
  // One mail came from the first request and two from the clicks on 'Send another code'. The third
  // click was refused, so the count stays at three.
  expect(client.world.outbox).toHaveLength(3);
});

/**
 * Removes just the mark of being signed in. The rest of the session stays in the storage, and the
 * page must not take it for a live one.
 */
const signOut = (client: TestClient) =>
  client.get(EncryptedStorage).remove(enAppSession.hasLoggedIn);

// The last column is the user who is still signed in at the end. A manager's session outlives the
// learner's change, while the learner's own ends, as it holds the old password.
it.each([
  ['manager', 'is signed in', () => undefined, 'manager'],
  ['manager', 'has signed out in another tab', signOut, ''],
  ['learner', 'is signed in with the old password', () => undefined, ''],
])(
  'takes a welcome link from its code to the sign-in, though %s %s',
  async (user, _, turn, left) => {
    const client = new TestClient({ user });
    await client.open(welcomeLink(client));
    turn(client);
    await enterCode(client, codeFor(client));
    await choose(client);
    expect(account(client).password).toBe(fresh);
    expect(location.pathname).toBe('/login');
    expect(client.text()).toContain('The password was changed');
    const session = client.get(AppSessionObject);
    expect(session.isSignedIn() ? session.text(enAppSession.UserCode) : '').toBe(left);

    // The form must also work for the next sign-in on the same page, even where the manager's
    // session was still there.
    await client.type('Username', 'learner');
    await client.type('Password', fresh);
    await client.click('Sign in');
    expect(location.pathname).toBe('/b2b/index');
    expect(session.text(enAppSession.UserCode)).toBe('learner');

    await client.open('/setnewpassword/YWJj');
    expect(client.text()).toContain('This link is damaged');
  },
);

// The last column is a function, because a welcome link can be built only from the world of the
// client that the test creates.
it.each([
  ['/passwordmanagement', 'b2b', '/login', () => '/passwordmanagement'],
  ['/forgotpassword', 'b2b', '/login', () => '/forgotpassword'],
  ['a welcome link', 'b2b', '/login', welcomeLink],
  ['/passwordmanagement', 'b2c', '/b2c/index', () => '/passwordmanagement'],
] as const)('ends no session of another tab: %s of %s leads to %s', async (...row) => {
  const [, tenant, target, address] = row;
  const client = new TestClient({ tenant });
  await client.open(address(client));
  // The session appears after the page was opened, so the page began without a user. 'Cancel' must
  // lead away without ending it.
  Object.assign(localStorage, signedIn(client.world, tenant, 'manager'));
  await client.click('Cancel');
  expect(location.pathname).toBe(target);
  expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('manager');
});

it('sets a first password by a welcome link, though a session here is outdated', async () => {
  const client = new TestClient({ user: 'manager' });
  // Changes the password on the server alone, so the session in this browser still holds the one
  // that no longer counts.
  account(client, 'manager').password = 'another';
  await client.open(welcomeLink(client));
  await enterCode(client, codeFor(client));
  await choose(client);
  expect(account(client).password).toBe(fresh);
  expect(location.pathname).toBe('/login');
});

it('says that a welcome link has sent a code only once it has', async () => {
  const client = new TestClient();
  const path = passwordmanagement.passwordRecovery;
  // Opening the link requests a code at once, and that request fails. The fault strikes a single
  // time, so the click further down succeeds.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.open(welcomeLink(client));
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).not.toContain('We have sent you');
  await client.click('Send another code');
  expect(client.text()).toContain('We have sent you');
});

// With `times` 0 the fault never strikes and the answer arrives. With 1 the server changes the
// password, but the page gets a 504 and has to find out by itself.
it.each([
  ['arrives', 0],
  ['gets lost', 1],
])('changes the password of a signed-in user when the answer %s', async (_, times) => {
  const world = newWorld();
  tenantOf(world, 'b2b').settings['rbtShowChangePassword'] = 'Yes (4 Field)';
  const client = new TestClient({ user: 'learner', world });
  await client.open('/b2b/passwordmanagement/changepassword');
  await client.type('Current password', 'guessed');
  await choose(client);
  expect(client.text()).toContain('The current password is wrong');
  const lost = { path: passwordmanagement.changePassword, status: 504, delay: 0, acts: true };
  world.faults.push({ ...lost, times });
  await client.type('Current password', demoPassword);
  await choose(client);
  expect(account(client).password).toBe(fresh);
  expect(location.pathname).toBe('/login');
  expect(client.text()).toContain('The password was changed');
});

it('asks for a code where a single sign-on left no password to compare', async () => {
  const world = newWorld();
  tenantOf(world, 'b2b').settings['rbtShowChangePassword'] = 'Yes (4 Field)';
  const client = new TestClient({ user: 'learner', world });
  // A single sign-on leaves its key where the password would be. The page then can't compare the
  // present password and asks for a code, although the tenant's setting wants four fields.
  client.get(EncryptedStorage).set(enAppSession.UserPassWord, account(client).ssoKey);
  await client.open('/b2b/passwordmanagement/changepassword');
  await client.click('Send me a code');
  await enterCode(client, codeFor(client));
  await choose(client);
  expect(account(client).password).toBe(fresh);
});

describe('where the tenant has an authentication service of its own', () => {
  // The pair holds the password at the learning service first, then the one at the tenant's own.
  // The second is undefined for a person whom that service doesn't know.
  const passwords = (client: TestClient) => {
    const { person, password } = accountOf(client.world, 'external', 'learner');
    return [password, outsideOf(client.world).passwords.get(person.id)];
  };
  const codeOf = (client: TestClient) =>
    codesOf(client.tenant).get(accountOf(client.world, 'external', 'learner').person.id)?.code;

  // In the first row the sign-in still answers, so the page can tell that the old password holds.
  // In the second that check fails as well, and the outcome stays open for the user.
  it.each([
    ['fails', [], 'The password has not changed'],
    ['is down', [loginModule.signIn], 'No answer came'],
  ])('tells it a forced password, unless the learning service %s', async (_, down, message) => {
    const client = new TestClient({ tenant: 'external' });
    // The rule refuses the present password, so the sign-in leads to the forced change instead of
    // the index.
    tenantOf(client.world, 'external').settings['txtPasswordValidator'] = '^Lighthouse';
    await client.open('/login');
    await client.type('Username', 'learner');
    await client.type('Password', demoPassword);
    await client.click('Sign in');
    await client.click('Send me a code');
    await enterCode(client, codeOf(client) ?? '');
    // Pushed only after the sign-in and the code, or else the first sign-in would use up the fault
    // for that path.
    for (const path of [passwordmanagement.changePassword, ...down])
      client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
    await choose(client, 'Lighthouse77');
    expect(client.text()).toContain(message);
    // Neither service may keep the new password if the other one hasn't taken it. The faults are
    // used up by now, so the same entry then succeeds at both.
    expect(passwords(client)).toEqual([demoPassword, demoPassword]);
    await choose(client, 'Lighthouse77');
    expect(passwords(client)).toEqual(['Lighthouse77', 'Lighthouse77']);
  });

  it('goes on after an answer of the learning service that got lost', async () => {
    const client = new TestClient({ user: 'learner', tenant: 'external' });
    await client.open('/b2b/passwordmanagement/changepassword');
    await client.click('Send me a code');
    await enterCode(client, codeOf(client) ?? '');
    const path = passwordmanagement.changePassword;
    // The change is made, but its answer is lost. The page must notice this and report a success,
    // not undo the change at the other service.
    client.world.faults.push({ path, times: 1, status: 502, delay: 0, acts: true });
    await choose(client);
    expect(client.text()).toContain('The password was changed');
    expect(passwords(client)).toEqual([fresh, fresh]);
  });

  it('says that nobody knows what holds after it never answered, until the next save', async () => {
    const client = new TestClient({ user: 'learner', tenant: 'external' });
    const begin = async (visit: TestClient) => {
      await visit.open('/b2b/passwordmanagement/changepassword');
      // Read before the first click, since the notice about an unfinished change has to be there
      // as soon as the page opens.
      const said = visit.text();
      await visit.click('Send me a code');
      await enterCode(visit, codeOf(visit) ?? '');
      return said;
    };
    await begin(client);
    client.world.faults.push({ path: loginModule.relay, times: 2, status: 0, delay: 0 });
    await choose(client);
    expect(client.text()).toContain('No answer came');
    expect(passwords(client)).toEqual([demoPassword, demoPassword]);

    // Copies the storage before the test bed is reset, so that a second client with the same world
    // can play a later visit in the same browser.
    const stored = Object.fromEntries(Object.entries(localStorage)) as Record<string, string>;
    TestBed.resetTestingModule();
    const later = new TestClient({ tenant: 'external', world: client.world, stored });
    expect(await begin(later)).toContain('may not work everywhere yet');
    await choose(later);
    expect(later.text()).toContain('The password was changed');
    expect(passwords(later)).toEqual([fresh, fresh]);
    // The note of the unfinished change must be gone after the success, or the notice would come
    // back at the next visit.
    expect(later.get(EncryptedStorage).read('partedPassword')).toBeNull();
  });

  it('takes the new one for the present one while it may hold already', async () => {
    const world = newWorld();
    tenantOf(world, 'external').settings['rbtShowChangePassword'] = 'Yes (4 Field)';
    const client = new TestClient({ user: 'learner', tenant: 'external', world });
    await client.open('/b2b/passwordmanagement/changepassword');
    const lost = { path: loginModule.relay, times: 1, status: 502, delay: 0 };
    // The first call changes the password at the tenant's own service and loses its answer. The
    // second is lost without effect, so the page can't learn which password holds.
    world.faults.push({ ...lost, acts: true }, lost);
    await client.type('Current password', demoPassword);
    await choose(client);
    expect(passwords(client)).toEqual([demoPassword, fresh]);
    // The session still holds `demoPassword`, so a plain comparison with it would refuse this
    // entry, although it is what the tenant's own service now expects.
    await client.type('Current password', fresh);
    await choose(client);
    expect(passwords(client)).toEqual([fresh, fresh]);
  });

  it('asks for the present one after a single sign-on, and changes nothing without it', async () => {
    const client = new TestClient({ user: 'learner', tenant: 'external' });
    const { ssoKey } = accountOf(client.world, 'external', 'learner');
    client.get(EncryptedStorage).set(enAppSession.UserPassWord, ssoKey);
    await client.open('/b2b/passwordmanagement/changepassword');
    await client.click('Send me a code');
    await enterCode(client, codeOf(client) ?? '');
    await client.type('Current password', 'guessed');
    await choose(client);
    expect(client.text()).toContain('The current password is wrong');
    // A wrong present password must stop the change before the learning service takes the new one,
    // or the two would differ.
    expect(passwords(client)).toEqual([demoPassword, demoPassword]);
    await client.type('Current password', demoPassword);
    await choose(client);
    expect(passwords(client)).toEqual([fresh, fresh]);
  });

  // The lists are the passwords after the first attempt and at the end. A known person must first
  // give his present password, so nothing changes at once. For an unknown one the change goes
  // through directly.
  it.each([
    ['knows', [demoPassword, demoPassword], [fresh, fresh]],
    ['doesn’t know', [fresh, undefined], [fresh, undefined]],
  ])('shuts nobody out by a welcome link whom it %s', async (knowledge, first, then) => {
    const client = new TestClient({ tenant: 'external' });
    const { person } = accountOf(client.world, 'external', 'learner');
    const own = outsideOf(client.world).passwords;
    if (knowledge !== 'knows') own.delete(person.id);
    // Built here again, because `welcomeLink` takes its key and its account from the tenant 'b2b'.
    const key = String(tenantOf(client.world, 'external').settings['txtAPPKEY']).slice(0, 16);
    const link = btoa(encryptWithKey(person.Email, key));
    await client.open(`/setnewpassword/${encodeURIComponent(link)}`);
    await enterCode(client, codeOf(client) ?? '');
    await choose(client);
    expect(passwords(client)).toEqual(first);
    if (knowledge === 'knows') {
      await client.type('Current password', demoPassword);
      await choose(client);
    }
    expect(passwords(client)).toEqual(then);
    expect(client.text()).toContain('The password was changed');
  });
});

it('can be used again after a failure', async () => {
  const client = new TestClient();
  const path = passwordmanagement.passwordRecovery;
  // The fault strikes once. The second click shows that the button isn't left blocked by the
  // failed request.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.open('/passwordmanagement');
  await askForCode(client);
  expect(client.text()).toContain('Something went wrong');
  await client.click('Send me a code');
  expect(client.text()).toContain('Code from the e-mail');
});
