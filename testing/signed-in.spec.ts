/*
 * Compares two ways to a signed-in client: the steps of a sign-in against the demo server, and a
 * test client that is created with a user. Both leave their session in local storage, which is
 * read into plain objects and compared.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '#core/api.service';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { MultiTenancy } from '#core/multi-tenancy';
import { demoPassword } from '#demo-server/demo-accounts';
import { enAppSession, type SessionKey } from '#protocol/session-keys';
import { loginModule } from '#protocol/sign-in/paths';
import { type UserRecord, userSession } from '#protocol/sign-in/user-record';
import { TestClient } from './test-client';

/** What local storage holds, without the time of the sign-in. */
function stored(client: TestClient) {
  const session = client.get(AppSessionObject);
  // Storage keys are strings, so the plus turns them into numbers to match the enum.
  const keys = Object.keys(localStorage).filter((key) => +key !== enAppSession.LastLoginDate);
  return Object.fromEntries(keys.map((key) => [key, session.text(key as SessionKey)]));
}

it('gives a signed-in test the session that a real sign-in leaves', async () => {
  const client = new TestClient({ tenant: 'b2b', rough: false });
  await client.get(MultiTenancy).initMultiTenancy();
  // Destructuring copies both values as they are now, so this has to follow initMultiTenancy.
  const { apiSecretKey, DomainID } = client.get(ApiService);
  const body = { DomainID, UserCode: 'manager', Password: demoPassword, IsAdvancedLogin: false };
  const post = client.get(ApiService).post<UserRecord>(loginModule.signIn, body);
  const choices = { password: demoPassword, apiSecretKey };
  for (const [key, value] of userSession(await firstValueFrom(post), choices)) {
    client.get(EncryptedStorage).set(key, value);
  }
  // Read before the reset, while this client's injector still exists.
  const real = stored(client);
  TestBed.resetTestingModule();

  const ready = stored(new TestClient({ tenant: 'b2b', user: 'manager' }));

  // The steps above store no userModule, so it is taken out before the exact comparison and
  // checked by itself.
  const { [enAppSession.userModule]: modules, ...others } = ready;
  expect(others).toEqual(real);
  expect(modules).toContain('"/elearn"');
});
