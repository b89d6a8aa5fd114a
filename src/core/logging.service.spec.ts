/*
 * Drives `LoggingService` through a test client and checks what arrives at the demo server's event
 * log and device list, or at the tenant's analytics. Event entries are sent without a promise to
 * await, so tests poll the event log, while the device and push calls can be awaited. Who is
 * signed in is read from `localStorage`, which several tests change around a call to see whose
 * name an entry bears.
 */
import { devicesOf } from '#demo-server/subjects/sign-in/devices';
import { eventsOf } from '#demo-server/subjects/tenant-settings/event-log';
import { accountOf } from '#testing/signed-calls';
import { signedIn } from '#testing/signed-in';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { logging } from '#protocol/event-log';
import { enAppSession } from '#protocol/session-keys';
import type { Device } from './device/device';
import { GlobalErrorHandler } from './global-error-handler';
import { LoggingService } from './logging.service';
import { ModalService } from './modal.service';

/**
 * Fixes all values but the action, by which the tests tell entries apart.
 */
const log = (client: TestClient, action: string) =>
  client.get(LoggingService).setEventlog('Module', 'Section', action, 'Text', 'Alert', 'Success');

async function logged(client: TestClient, count: number) {
  // Takes `count` as a minimum, so a surplus entry doesn't make it wait forever.
  await vi.waitUntil(() => eventsOf(client.tenant).length >= count);
  return eventsOf(client.tenant);
}

it('names who signs in with the entry, and who signs out', async () => {
  const client = new TestClient({ user: 'learner' });
  const { UserCode, UserPassWord } = enAppSession;
  const session = Object.fromEntries(Object.entries<string>(localStorage));
  await client.settle(); // requests need the session's secret
  log(client, 'leave');
  // Signs the user out right after the call, in the same turn. The entry must still bear the name
  // from before.
  for (const key of [UserCode, UserPassWord]) localStorage.removeItem(String(key));
  await logged(client, 1);
  log(client, 'come'); // the public address is known by now
  // The reverse case: the keys return just after the call, as at a sign-in, and the entry must
  // name the learner all the same.
  Object.assign(localStorage, session);
  const entries = await logged(client, 2);
  expect(entries.map((entry) => entry.UserCode)).toEqual(['learner', 'learner']);
  expect(entries[0]?.ClientIPAddress).toMatch(/^[\d.]+$/);
});

it.each([
  ['/login', {}],
  ['/setnewpassword/YWJj', { user: 'manager' }],
])('logs a visitor at %s as such, whoever is signed in in another tab', async (address, before) => {
  const client = new TestClient(before);
  await client.open(address);
  Object.assign(localStorage, signedIn(client.world, 'b2b', 'manager'));
  accountOf(client.world, 'b2b', 'manager').password = 'another'; // so he can't sign any more
  // Browsers send a storage event to other tabs but not to the one that wrote, so the test sends
  // it itself to play the other tab.
  dispatchEvent(new StorageEvent('storage', { key: String(enAppSession.UserCode) }));
  await client.settle();
  log(client, 'guess');
  // Looks for the action instead of a count, as opening the page may have logged entries of its
  // own.
  await vi.waitUntil(() => eventsOf(client.tenant).some(({ Action }) => Action === 'guess'));
  expect(eventsOf(client.tenant).at(-1)).toMatchObject({ UserCode: '', UserName: '' });
});

it('drops the entry that waited for a failed look-up, and never asks again', async () => {
  const client = new TestClient({ user: 'learner' });
  client.online = false;
  log(client, 'first');
  await client.settle();
  client.online = true;
  log(client, 'second');
  const [entry] = await logged(client, 1);
  // The first entry on the server is 'second', so 'first' was dropped and not kept for later.
  expect(entry).toMatchObject({ Action: 'second' });
  expect(entry).not.toHaveProperty('ClientIPAddress');
  // The one request is the entry itself; another look-up of the address would make it two.
  expect(client.requests).toHaveLength(1);
});

it('tells the tenant’s analytics also what a phone does offline', async () => {
  const phone = new TestPhone();
  const client = new TestClient({ user: 'learner', tenant: 'external', device: phone });
  phone.isOnline.set(false);
  log(client, 'read');
  await client.settle();
  // Analytics gets the action before the section, unlike the parameters of `setEventlog`.
  expect(phone.answers.tracked).toContainEqual(['trackEvent', 'Module', 'read', 'Section']);
  expect(client.requests).toEqual([]);
});

it('records the device once a sign-in, and retries three times in all', async () => {
  const client = new TestClient({ user: 'learner' });
  const service = client.get(LoggingService);
  // The fault below is set for the path, so the query is cut off.
  const [path = ''] = logging.setDeviceInfo.split('?');
  await client.settle(); // the first request needs the session's secret
  await service.setDeviceInfo('LOGIN');
  // A repeated 'LOGIN' adds no record; after a 'LOGOUT' it counts again, which gives three records
  // for four calls.
  await service.setDeviceInfo('LOGIN');
  await service.setDeviceInfo('LOGOUT');
  await service.setDeviceInfo('LOGIN');
  expect(devicesOf(client.tenant).map(({ Flag }) => Flag)).toEqual(['LOGIN', 'LOGOUT', 'LOGIN']);

  // Nine failures are more than the test can use up, so no attempt succeeds.
  client.world.faults.push({ path, times: 9, status: 500, delay: 0 });
  client.requests.length = 0;
  await service.setDeviceInfo('LOGOUT');
  // One attempt and three retries.
  expect(client.requests).toHaveLength(4);
  await service.setDeviceInfo('LOGIN');
  // The retries are shared by all calls and used up by now, so this call adds a single attempt: 4
  // + 1 = 5.
  expect(client.requests).toHaveLength(5);
});

it('tells the server where notifications reach the user, however late that is known', async () => {
  const phone = new TestPhone();
  phone.startPush = () => Promise.resolve('player-1');
  const client = new TestClient({ user: 'learner', tenant: 'external', device: phone });
  const service = client.get(LoggingService);
  await client.settle();
  // Push hasn't started yet, so this record has an empty `PlayerId`. Once the id is known, the
  // device is recorded again; the second start adds nothing.
  await service.setDeviceInfo('LOGIN');
  await service.initOneSignal();
  await service.initOneSignal();
  await client.settle();
  expect(devicesOf(client.tenant).map(({ PlayerId }) => PlayerId)).toEqual(['', 'player-1']);
});

it('shows a notification itself that comes while the phone’s app is in front', async () => {
  const startPush: Device['startPush'] = (_appId, on) => {
    // Delivers the notification during the start itself, before the promise resolves, so the
    // handler must be ready by then.
    on('received', { title: 'New course', body: 'Cranes' });
    return Promise.resolve(null);
  };
  const phone = Object.assign(new TestPhone(), { startPush });
  const client = new TestClient({ user: 'learner', tenant: 'external', device: phone });
  await client.get(LoggingService).initOneSignal();
  expect(client.get(ModalService).latest()?.text).toBe('New course\nCranes');
});

it('tells the tenant’s analytics no query of an address, which may carry a secret', () => {
  const client = new TestClient({ user: 'learner', tenant: 'external' });
  const tracked = vi.fn<(...values: unknown[]) => void>();
  vi.stubGlobal('ganalytics', tracked);
  const address = '/jwtauthenticate?token=pass-1';
  client.get(LoggingService).setGoogleAnalyticsScreenPageView('Title', address, address);
  // Here the query is in the text of an error, which reaches analytics by way of the error
  // handler.
  const failure = new Error('Http failure response for http://lms.example/api/relay?param=pass-1');
  client.get(GlobalErrorHandler).logError(failure, 'Module', 'Component', 'ask');
  const told = JSON.stringify(tracked.mock.calls);
  // The paths must be there, or the last check would also pass if nothing had been told.
  expect(told).toContain('/jwtauthenticate');
  expect(told).toContain('/api/relay');
  expect(told).not.toContain('pass-1');
  vi.unstubAllGlobals();
});
