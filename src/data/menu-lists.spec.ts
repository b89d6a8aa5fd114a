/*
 * Changes the user while the network is gone and expects an empty menu and a reported failure, not
 * the previous user's entries.
 */
import { EncryptedStorage } from '#core/encrypted-storage';
import { enAppSession } from '#protocol/session-keys';
import { TestClient } from '#testing/test-client';
import { MenuLists } from './menu-lists';

it('shows nobody the menu of whoever was there before', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  const lists = client.get(MenuLists);
  expect(lists.learnerMenu().length).toBeGreaterThan(1);
  // Without the stored rows, loading has to ask the server, which can't be reached.
  client.get(EncryptedStorage).remove(enAppSession.userModule);
  client.get(EncryptedStorage).set(enAppSession.UserCode, 'manager');
  client.online = false;
  await lists.load('user');
  expect([lists.learnerMenu().length, lists.hasFailed()]).toEqual([0, true]);
});
