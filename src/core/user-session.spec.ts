/*
 * Drives UserSession through a test client against a demo server whose records the tests change
 * directly. The tests cover the validity check with its message and sign-out, the address of the
 * older administration, and the choice of the home page.
 */
import { outsideOf } from '#demo-server/outside/memory';
import { devicesOf } from '#demo-server/subjects/sign-in/devices';
import { logging } from '#protocol/event-log';
import { enAppSession } from '#protocol/session-keys';
import { TestClient } from '#testing/test-client';
import { EncryptedStorage } from './encrypted-storage';
import { LoggingService } from './logging.service';
import { UserSession } from './user-session';

it.each([
  ['device is', 'LOGOUT', 'active', 'no longer signed in'],
  ['account is', 'LOGIN', 'deactivated', 'has been closed'],
] as const)('says that the %s no longer valid, then signs out', async (_, Flag, state, message) => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/index');
  const check = () => client.get(UserSession).validateDeviceAndaccountStatus();
  // With the records still untouched the check must stay silent, which shows that the later
  // message comes from the change below.
  await check();
  expect(client.element().querySelector('#m_modal_message')).toBeNull();

  const [device] = devicesOf(client.tenant);
  if (device) devicesOf(client.tenant).push({ ...device, Flag });
  for (const account of client.world.tenants[0]?.accounts ?? []) account.state = state;
  // Not awaited yet, because the check ends only when the message is closed, and that click comes
  // further down.
  const checked = check();
  await client.settle();
  expect(client.text()).toContain(message);
  // While the message is open the user must still be on the page.
  expect(client.left).toEqual([]);

  await client.click('Close');
  await checked;
  // The check only publishes the event that leads out and doesn't wait for the sign-out itself,
  // hence another settling.
  await client.settle();
  expect(client.left).toEqual(['/logout.aspx']);
});

it('holds no sign-in that the server could not be told of against the user', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/index');
  const log = client.get(LoggingService);
  // The sign-out is recorded before the fault is set, so the failing sign-in can't replace it as
  // the last record.
  await log.setDeviceInfo('LOGOUT');
  const [path = ''] = logging.setDeviceInfo.split('?');
  client.world.faults.push({ path, times: 9, status: 500, delay: 0 });
  void log.setDeviceInfo('LOGIN');
  await client.get(UserSession).validateDeviceAndaccountStatus(); // a message would keep it waiting
  expect(client.left).toEqual([]);
});

it('opens the older administration with a token that counts once', async () => {
  const client = new TestClient({ user: 'admin' });
  const address = new URL(await client.get(UserSession).getAutoLoginUrl());
  const token = address.searchParams.get('token') ?? '';
  expect(address.href).toBe(`${location.origin}/Login.aspx?token=${token}&userCode=admin`);
  expect(outsideOf(client.world).signOnTokens.has(token)).toBe(true);
});

it.each([
  ['however many words lead there', '/learningpath/list', ['b2b', 'learningpath', 'list']],
  ['or on the first page without one', undefined, ['b2b', 'index']],
])('is at home on the first module’s page, %s', async (_, path, home) => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  // The second module has a usable path, yet without a path on the first one the result must be
  // "index", not "elearn".
  const modules = [{ Name: 'Learningpath', path }, { path: '/elearn' }];
  client.get(EncryptedStorage).set(enAppSession.userModule, JSON.stringify(modules));
  expect(await client.get(UserSession).homePath()).toEqual(home);
});
