/*
 * Tests the pages for a forgotten and for a changed password against a demo world in memory. The
 * helpers go through the steps as a user would, and read the code from the demo server instead of
 * a mail. Many tests push an entry into `world.faults` to make a request fail, then compare what
 * the page says with the passwords that the services really contain. An entry with `acts: true`
 * lets the request take effect although its answer is lost.
 */
import { TestBed } from '@angular/core/testing';
import { outsideOf } from '#demo-server/outside/memory';
import { devicesOf } from '#demo-server/subjects/sign-in/devices';
import { codesOf } from '#demo-server/subjects/sign-in/passwords';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { Leaving } from '#core/leaving';
import { demoPassword } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import type { TenantKind, World } from '#demo-server/world';
import { enAppSession } from '#protocol/session-keys';
import { loginModule } from '#protocol/sign-in/paths';
import { addmodifyuser } from '#protocol/users/paths';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

const fresh = 'Lighthouse7';

const learner = (world: World, tenant: TenantKind = 'b2b') => accountOf(world, tenant, 'learner');

/** A client for a learner of this user type. */
function clientOfType(type: string): TestClient {
  // The world is made first and handed to the client, because the row must be among the user's
  // masters before the page looks for it.
  const world = newWorld();
  const account = learner(world);
  const { UserMasters } = account.person;
  const row = {
    Ref_UserMaster_ID: 90,
    UserMaster_Name: 'UserType',
    Ref_UserMasterData_ID: 900,
    UserMasterData_Name: type,
    Sequence: 9,
  };
  // An empty type adds no row at all, which is the case of a user without a type, not of a type
  // with an empty name.
  account.person = { ...account.person, UserMasters: type ? [...UserMasters, row] : UserMasters };
  return new TestClient({ user: 'learner', world });
}

/**
 * The code is looked up for the learner, so `name` must be his address or number, whoever is
 * signed in.
 */
async function proveByCode(client: TestClient, name: string): Promise<void> {
  await client.type('Username', name);
  await client.click('Send me a code');
  await client.type(
    'Code from',
    codesOf(client.tenant).get(learner(client.world).person.id)?.code ?? '',
  );
  await client.click('Check the code');
}

/**
 * `current` is left out on the page for a forgotten password, and where a test gives it, the
 * current password is typed first.
 */
async function choose(client: TestClient, current?: string, chosen = fresh): Promise<void> {
  if (current !== undefined) await client.type('Current password', current);
  await client.type('New password', chosen);
  await client.type('New password again', chosen);
  await client.click('Save the password');
}

// The second column is the user code left in the session at the end. A manager who is signed in
// stays so, while the learner, whose own password changes, is signed out.
it.each([
  ['nobody', ''],
  ['manager', 'manager'],
  ['learner', ''],
])('gives a new password for the code at his own number, with %s signed in', async (user, left) => {
  const client = new TestClient(user === 'nobody' ? {} : { user });
  const { MobileNumber } = learner(client.world).person;
  await client.open('/forgotpassword');
  // Without the + the number is refused for its form, before any search. 'nobody' passes that test
  // and fails in the search.
  await client.type('Username', MobileNumber.replace('+', ''));
  await client.click('Send me a code');
  expect(client.text()).toContain('Begin the mobile number with +');
  await client.type('Username', 'nobody');
  await client.click('Send me a code');
  expect(client.text()).toContain('There is no account with this name');

  await proveByCode(client, MobileNumber);
  await choose(client);
  expect(learner(client.world).password).toBe(fresh);
  expect(location.pathname).toBe('/login');
  expect(client.text()).toContain('The password was changed');
  const session = client.get(AppSessionObject);
  // "" stands for no session, which is expected both for nobody and for the learner.
  expect(session.isSignedIn() ? session.text(enAppSession.UserCode) : '').toBe(left);
  // The service hears of the sign-out, which the new password signs.
  const isTold = devicesOf(client.tenant).some(({ Flag }) => Flag === 'LOGOUT');
  // Only the learner's own session ends, so no sign-out may be reported in the other two cases.
  expect(isTold).toBe(user === 'learner');
});

it('takes an address with a blank, and a new password whose answer got lost', async () => {
  const client = new TestClient();
  await client.open('/forgotpassword');
  // The blank at the end must not keep the address from being found.
  await proveByCode(client, `${learner(client.world).person.Email} `);
  // The password is saved, but the first answer is a 504. The page must still find out that the
  // change was made and report success.
  const lost = { path: addmodifyuser.managePassword, status: 504, delay: 0, acts: true, times: 1 };
  client.world.faults.push(lost);
  await choose(client);
  expect(client.text()).toContain('The password was changed');
});

// The page says the same in both cases. Only the mail differs: it contains the password or invites
// him to choose a new one.
it.each([
  ['knows him', 'Your password is'],
  ['does not', 'Choose a new password'],
])('has a mail sent where the tenant’s own service %s', async (knowledge, mail) => {
  const client = new TestClient({ tenant: 'external' });
  const { person } = learner(client.world, 'external');
  // Without this entry the tenant's own service has no password for the person, which is the
  // second case.
  if (knowledge === 'does not') outsideOf(client.world).passwords.delete(person.id);
  await client.open('/forgotpassword');
  await client.type('Username', person.Email);
  expect(client.text()).not.toContain('code');
  await client.click('Send');
  expect(client.text()).toContain('Your password is on its way');
  expect(client.world.outbox).toMatchObject([{ to: person.Email }]);
  expect(client.world.outbox[0]?.body).toContain(mail);
});

// The number goes into `times` of the fault: 0 leaves it without effect, 1 loses one answer. So
// both cases share one body and must end alike.
it.each([
  ['arrives', 0],
  ['gets lost', 1],
])(
  'lets an employee change his password at once, and stay, when the answer %s',
  async (_, times) => {
    const client = clientOfType('Internal');
    await client.open('/b2b/managepassword/changepassword');
    await choose(client, 'guessed');
    expect(client.text()).toContain('The current password is wrong');
    const lost = { path: addmodifyuser.managePassword, status: 504, delay: 0, acts: true };
    client.world.faults.push({ ...lost, times });
    await choose(client, demoPassword);
    expect(learner(client.world).password).toBe(fresh);
    expect(client.text()).toContain('The password was changed');
    expect(location.pathname).toBe('/b2b/user/profile');
    await client.open('/b2b/elearn'); // the requests are signed with the new password
    expect(client.text()).toContain('E-learning');
  },
);

describe('for an employee whose tenant has a service of its own', () => {
  async function openAsEmployee() {
    const client = new TestClient({ tenant: 'signup' });
    const employee = accountOf(client.world, 'signup', 'employee');
    await client.open('/login');
    await client.type('Username', 'employee');
    await client.type('Password', demoPassword);
    await client.click('Sign in');
    await client.open('/b2b/managepassword/changepassword');
    const own = outsideOf(client.world).passwords;
    // Reads both stores anew at each call, the learning service first and the tenant's own service
    // second. [fresh, demoPassword] thus means that only the learning service has the new
    // password.
    const passwords = () => [employee.password, own.get(employee.person.id)];
    return { client, employee, own, passwords };
  }
  // A failure at the relay to the tenant's own service, without `acts`, so nothing changes there.
  // The tests push copies, and counting down `times` in one can't affect the next.
  const relayFault = { path: loginModule.relay, times: 1, status: 500, delay: 0 };

  it('tells both of a new password', async () => {
    const { client, passwords } = await openAsEmployee();
    await choose(client, 'guessed');
    expect(client.text()).toContain('The current password is wrong');
    await choose(client, demoPassword);
    expect(client.text()).toContain('The password was changed');
    expect(passwords()).toEqual([fresh, fresh]);
  });

  // One failure gives a clear answer that nothing changed; two in a row leave the page without an
  // answer. In both cases the old password must remain in both places, and the second attempt
  // succeeds because the faults are used up.
  it.each([
    ['fails', 1, 'The password has not changed'],
    ['is down', 2, 'No answer came'],
  ])('changes nothing while one of them %s', async (_, times, message) => {
    const { client, passwords } = await openAsEmployee();
    client.world.faults.push({ ...relayFault, times });
    await choose(client, demoPassword);
    expect(client.text()).toContain(message);
    expect(passwords()).toEqual([demoPassword, demoPassword]);
    await choose(client, demoPassword);
    expect(passwords()).toEqual([fresh, fresh]);
  });

  // Here the relay answers 500 although the tenant's service has taken the password. The page must
  // recognise this as success and not put the old password back.
  it('takes a lost answer for what it was', async () => {
    const { client, passwords } = await openAsEmployee();
    client.world.faults.push({ ...relayFault, acts: true });
    await choose(client, demoPassword);
    expect(client.text()).toContain('The password was changed');
    expect(passwords()).toEqual([fresh, fresh]);
  });

  // Two answers get lost: that of the change, which takes effect, and that of the next sign-in,
  // which could have shown it. The page can't know the outcome, so it says that no answer came
  // although the learning service already has the new password.
  it('finds out later what became of a change, whatever is chosen then', async () => {
    const { client, employee, passwords } = await openAsEmployee();
    const lost = { times: 1, status: 0, delay: 0 };
    const change = { ...lost, path: addmodifyuser.managePassword, acts: true };
    client.world.faults.push(change, { ...lost, path: loginModule.signIn });
    await choose(client, demoPassword);
    expect(client.text()).toContain('No answer came');
    expect(employee.password).toBe(fresh);
    // While the outcome is open, leaving the page must bring a warning.
    expect(await client.get(Leaving).reason()).toBe('LEAVE_UNSAVED');

    // He types the old password as the current one, though the learning service already has
    // 'Lighthouse7'. The page has to settle the earlier change first, so that both services end
    // with 'Lighthouse8'.
    await choose(client, demoPassword, 'Lighthouse8');
    expect(client.text()).toContain('The password was changed');
    expect(passwords()).toEqual(['Lighthouse8', 'Lighthouse8']);
  });

  // The relay fails once, and putting back the old password at the learning service fails too. The
  // two services then differ, and a later visit must complete the change.
  it('sends only what is missing when nothing could be taken back', async () => {
    const { client, employee, passwords } = await openAsEmployee();
    const wayBack = { path: addmodifyuser.managePassword, times: 0, status: 500, delay: 0 };
    // `times` is computed: 0 while the learning service has the old password, 1 once it has the
    // new one. The first change therefore passes, and only requests after it fail. The empty
    // setter is needed because assigning to a property with just a getter throws in a module.
    Object.defineProperty(wayBack, 'times', {
      get: () => Number(employee.password === fresh),
      set: () => undefined,
    });
    client.world.faults.push({ ...relayFault }, wayBack);
    await choose(client, demoPassword);
    expect(client.text()).toContain('may not work everywhere yet');
    expect(passwords()).toEqual([fresh, demoPassword]);

    expect(await client.get(Leaving).reason()).toBe('LEAVE_UNSAVED');
    // A copy of what the first client stored, given to a new client after the reset. This plays a
    // later visit in the same browser, where the unfinished change must still be known.
    const stored = Object.fromEntries(Object.entries(localStorage)) as Record<string, string>;
    TestBed.resetTestingModule();
    const later = new TestClient({ tenant: 'signup', world: client.world, stored });
    await later.open('/b2b/managepassword/changepassword');
    expect(later.text()).toContain('may not work everywhere yet');
    await choose(later, 'guessed');
    expect(later.text()).toContain('The current password is wrong');
    // The old password is still the one at the tenant's own service. `choose` types the same new
    // password again, so only that service is left to change.
    await choose(later, demoPassword);
    expect(later.text()).toContain('The password was changed');
    expect(passwords()).toEqual([fresh, fresh]);
  });

  // The tenant offers its own service, but that has no entry for this employee. This must not stop
  // the change at the learning service.
  it('changes the password of somebody whom only the learning service knows', async () => {
    const { client, employee, own } = await openAsEmployee();
    own.delete(employee.person.id);
    await choose(client, demoPassword);
    expect(client.text()).toContain('The password was changed');
    expect(employee.password).toBe(fresh);
  });
});

it('lets somebody who came by single sign-on change the password that he knows', async () => {
  const client = clientOfType('Internal');
  const { ssoKey } = learner(client.world);
  // Puts the sign-on key where the password would be, so the page can't compare what is typed.
  client.get(EncryptedStorage).set(enAppSession.UserPassWord, ssoKey);
  await client.open('/b2b/managepassword/changepassword');
  // The wrong password is refused by the server here, not by the page.
  await choose(client, 'guessed');
  expect(client.text()).toContain('The current password is wrong');
  await choose(client, demoPassword);
  expect(learner(client.world).password).toBe(fresh);
  // The secret must still be the key, since the new password doesn't replace it after single
  // sign-on.
  expect(client.get(AppSessionObject).text(enAppSession.UserPassWord)).toBe(ssoKey);
});

// Covers a guest and a user without a type; both must begin with a code.
it.each(['Guest', ''])('asks a user of the type "%s" for a code first', async (type) => {
  const client = clientOfType(type);
  await client.open('/b2b/managepassword/changepassword');
  expect(client.text()).not.toContain('New password');
  await proveByCode(client, learner(client.world).person.Email);
  await choose(client, demoPassword);
  const sent = client.requests.findLast(({ url }) => url.endsWith(addmodifyuser.managePassword));
  expect(sent?.body).toMatchObject({ IsEventTrigger: true, userFieldCode: 'f0004' });
  // Only the guest is led to /logout, a second after the change, and from there to /login. The
  // poll waits for that timer and the navigation.
  if (type) await expect.poll(() => location.pathname, { timeout: 30_000 }).toBe('/login');
});
