/*
 * Runs the portal's sign-in against a test server, from the request through the stored session to
 * the sign-out. The first test follows one user all the way, since each stage builds on the
 * session left by the one before. The second checks which earlier menu survives when the request
 * for a new one fails.
 */
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { MultiTenancy } from '#core/multi-tenancy';
import { partnerName } from '#core/partner-name';
import { demoPin } from '#demo-server/demo-accounts';
import { enAppSession } from '#protocol/session-keys';
import { common } from '#protocol/tenant-settings/paths';
import { TestClient } from '#testing/test-client';
import { B2cLoginService } from './b2c-login.service';

it('signs in at the portal with the secret of the reply, and remembers the name only', async () => {
  const client = new TestClient({ tenant: 'b2c', stored: { tp: 'mistyped' } });
  await client.open('/b2chome');
  const [service, session] = [client.get(B2cLoginService), client.get(AppSessionObject)];
  const { domainID } = client.get(MultiTenancy);
  const login = (password: string, advanced: boolean) =>
    firstValueFrom(service.login('learner', password, domainID, '', '', advanced));

  expect((await login('', true)).Message).toBe('Please Enter Password.');
  const user = await login(demoPin, true);
  // The empty password went out first. It stays empty although `advanced` is true, because `login`
  // hashes only a password that has characters; the second body therefore holds 32 hex digits.
  const [unnamed, digest] = client.requests.slice(-2).map(({ body }) => body);
  expect(unnamed).toMatchObject({ Password: '', IsAdvancedLogin: true, ThirdPartyName: '' });
  expect(digest).toMatchObject({ Password: expect.stringMatching(/^[0-9a-f]{32}$/) as string });

  await service.setUserSession(user, demoPin, true, 'learner');
  const account = client.world.tenants[1]?.accounts[0];
  expect(session.text(enAppSession.UserPassWord)).toBe(account?.ssoKey);
  expect(session.text(enAppSession.PassWord)).toBe('');
  // `setUserSession` removes the stored `tp`, as the session names no partner.
  expect(partnerName()).toBe('');

  // Set before the sign-out to show that clearing the session spares this entry.
  localStorage.setItem('UserKeyValues', 'waits');
  service.logout();
  await client.settle();
  expect(session.isSignedIn()).toBe(false);
  expect(session.text(enAppSession.username)).toBe('learner');
  expect(localStorage.getItem('UserKeyValues')).toBe('waits');
  expect(Object.values(localStorage).join()).not.toContain(demoPin);
});

it.each([
  ['keeps his own', true],
  ['drops another user’s', false],
])('%s earlier menu when the new one can’t be had', async (_, isOwn) => {
  const client = new TestClient({ tenant: 'b2c' });
  await client.open('/b2chome');
  const [service, storage] = [client.get(B2cLoginService), client.get(EncryptedStorage)];
  const { domainID } = client.get(MultiTenancy);
  const user = await firstValueFrom(service.login('learner', demoPin, domainID, '', '', true));
  // Must precede `setUserSession`, which compares nothing itself but first calls `forgetLastUser`.
  // With the user's own id one module remains, with the id plus 1 none.
  storage.set(enAppSession.id, isOwn ? user.id : user.id + 1);
  storage.set(enAppSession.userModule, '[{"path":"/b2c/elearn"}]');
  // `setUserSession` starts the menu request without awaiting it, so the fault has to be in place
  // before, and `settle` has to follow.
  client.world.faults.push({ path: common.userModule, times: 9, status: 500, delay: 0 });
  await service.setUserSession(user, demoPin, false, '');
  await client.settle();
  expect(client.get(AppSessionObject).getUserModules()).toHaveLength(isOwn ? 1 : 0);
});
