/*
 * Drives the sign-in pages through a test client to check how a user gets a new secret and what is
 * left behind afterwards. The first test follows a learner with a weak, new or forgotten secret
 * until he lands on the page he first asked for, sometimes with another account signed in beside
 * him. The second looks at what the sign-in form is filled with after a reset. Both take the
 * mailed code from the demo server and alter the account objects directly.
 */
import { EncryptedStorage } from '#core/encrypted-storage';
import { codesOf } from '#demo-server/subjects/sign-in/passwords';
import { enAppSession } from '#protocol/session-keys';
import { accountOf } from '#testing/signed-calls';
import { signedIn } from '#testing/signed-in';
import { TestClient } from '#testing/test-client';

const fresh = 'Lighthouse7';
const guarded = '/b2b/library?x=1';
/**
 * Decoded, the return address is /b2c/elearn, which is the landing that the rows with this address
 * expect.
 */
const atPartner = '/b2cthirdpartylogin/northline?returnUrl=%2Fb2c%2Felearn';

it.each([
  ['a password that is too weak', 'b2b', 'changes it', 'nobody', guarded, guarded],
  ['a password that is too weak', 'b2b', 'changes it', 'manager', guarded, guarded],
  ['a password that is too weak', 'b2b', 'changes it', 'learner', guarded, guarded],
  ['a password that is too weak', 'b2b', 'gives up', 'nobody', guarded, guarded],
  ['a first MPIN', 'b2c', 'changes it', 'nobody', atPartner, '/b2c/elearn'],
  ['a first MPIN', 'b2c', 'changes it', 'manager', atPartner, '/b2c/elearn'],
  ['a forgotten MPIN', 'b2c', 'changes it', 'nobody', atPartner, '/b2c/elearn'],
] as const)('leads on who has %s at %s and %s, beside %s', async (...row) => {
  const [secret, tenant, step, other, wanted, landing] = row;
  const client = new TestClient({ tenant });
  const account = accountOf(client.world, tenant, 'learner');
  // The password is read at each call, so the second sign-in types whatever the account has by
  // then.
  const signIn = async () => {
    await client.type('Username', 'learner');
    await client.type('Password', account.password);
    await client.click('Sign in');
  };
  Object.assign(account, { password: 'weak', isNew: true });
  await client.open(wanted);
  if (secret === 'a forgotten MPIN') await client.click('Forgot');
  else {
    await signIn();
    expect(location.pathname).toBe('/changepassword');
  }

  // Stores the other session only after the page was opened, as a sign-in in another tab would.
  if (other !== 'nobody') Object.assign(localStorage, signedIn(client.world, tenant, other));
  if (step === 'gives up') {
    // Nothing was changed on the page here, so the account gets an acceptable password by hand
    // before the last sign-in.
    await client.click('Cancel');
    account.password = fresh;
  } else {
    await client.type('Username', 'learner');
    await client.click('Send me a code');
    await client.type('Code from', codesOf(client.tenant).get(account.person.id)?.code ?? '');
    await client.click('Check the code');
    await client.type('New password', fresh);
    await client.type('New password again', fresh);
    client.element().querySelector<HTMLElement>('form .ant-btn-primary')?.click();
    await client.settle();
  }
  account.isNew = false;
  await signIn();
  expect(location.pathname + location.search).toBe(landing);
});

it.each([
  ['his own password was forgotten', 'learner', 'learner'],
  ['a colleague’s password was forgotten', 'manager', ''],
  ['his own password was too weak', 'learner', 'learner'],
])('remembers no old password after %s', async (what, user, name) => {
  const client = new TestClient();
  const account = accountOf(client.world, 'b2b', user);
  if (what.endsWith('weak')) account.password = 'weak';
  const storage = client.get(EncryptedStorage);
  // The stored name is "learner" in each row, so the manager's reset must empty it, while the
  // learner's own leaves it.
  storage.set(enAppSession.username, 'learner');
  storage.set(enAppSession.PassWord, account.password);
  await client.open('/login');
  await client.click(what.endsWith('weak') ? 'Sign in' : 'Forgot');
  await client.type('Username', user);
  await client.click('Send me a code');
  await client.type('Code from', codesOf(client.tenant).get(account.person.id)?.code ?? '');
  await client.click('Check the code');
  await client.type('New password', fresh);
  await client.type('New password again', fresh);
  await client.click('Save the password');
  const fields = client.element().querySelectorAll<HTMLInputElement>('#formLogin input');
  expect([...fields].slice(0, 2).map(({ value }) => value)).toEqual([name, '']);
});
