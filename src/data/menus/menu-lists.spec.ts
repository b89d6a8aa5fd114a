/*
 * Opens the app against a test server, then changes the session, the network or the server's
 * answers and loads the menus again. Stored rows are used without asking, so tests that need a
 * request remove them first.
 */
import { EncryptedStorage } from '#core/encrypted-storage';
import { enAppSession } from '#protocol/session-keys';
import { common } from '#protocol/tenant-settings/paths';
import { giveSmallMenu } from '#testing/small-menu';
import { TestClient } from '#testing/test-client';
import { MenuLists } from './menu-lists';

it('shows nobody the menu of whoever was there before', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  const lists = client.get(MenuLists);
  expect(lists.learnerMenu().length).toBeGreaterThan(1);
  client.get(EncryptedStorage).remove(enAppSession.userModule);
  // A changed user code makes the next load drop the rows in memory before it asks.
  client.get(EncryptedStorage).set(enAppSession.UserCode, 'manager');
  client.online = false;
  await lists.load('user');
  expect([lists.learnerMenu().length, lists.hasFailed()]).toEqual([0, true]);
});

it('tries again for one menu after the other has arrived', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/b2b/elearn');
  const lists = client.get(MenuLists);
  client.get(EncryptedStorage).remove(enAppSession.adminModule);
  // Only the first request fails, so the second of up to five tries brings the menu and no failure
  // remains.
  client.world.faults.push({ path: common.adminModule, times: 1, status: 500, delay: 0 });
  await Promise.all([lists.load('admin'), lists.load('user')]);
  expect([lists.adminMenu().length > 0, lists.hasFailed()]).toEqual([true, false]);
});

it('takes a sentence for no menu', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/b2b/elearn');
  client.get(EncryptedStorage).remove(enAppSession.adminModule);
  client.world.retold = () => [{ message: 'Please try again later' }];
  const lists = client.get(MenuLists);
  await lists.load('admin');
  expect(lists.hasFailed()).toBe(true);
  client.world.retold = undefined;
  // This works only if the sentence was never stored, since a stored list would be taken for the
  // menu.
  await lists.load('admin');
  expect(lists.adminMenu().length).toBeGreaterThan(1);
});

it('shows the latest menu when an older answer arrives after it', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/b2b/elearn');
  const lists = client.get(MenuLists);
  client.world.faults.push({ path: common.adminModule, times: 1, status: 200, delay: 500 });
  const late = lists.reloadEntries();
  await new Promise((resolve) => setTimeout(resolve, 50)); // the server has read the old menu
  giveSmallMenu(client.tenant);
  // The older request finds that a newer one has replaced it and waits for that answer, so both
  // end with the small menu.
  await Promise.all([lists.reloadEntries(), late]);
  expect(lists.adminMenu().map(({ Name }) => Name)).toEqual(['Tenant', 'Users']);
  await lists.load('admin'); // now from the session
  expect(lists.adminMenu()).toHaveLength(2);
});
