/*
 * Runs LoginService against a fresh test client for each test and checks what it sends and what it
 * leaves in the session. The tests cover the body of a sign-in, a menu that never arrives, the key
 * that single sign-on leaves for signing, the menu after a change of user, and what survives a
 * sign-out. Several of them first fetch a real user record from the demo server and then hand it
 * to setUserSession, since login by itself stores nothing.
 */
import { firstValueFrom } from 'rxjs';
import { demoPassword } from '#demo-server/demo-accounts';
import { md5Hex } from '#protocol/signing/encryption';
import { enAppSession } from '#protocol/session-keys';
import { common } from '#protocol/tenant-settings/paths';
import { TestClient } from '#testing/test-client';
import { ApiService } from './api.service';
import { AppSessionObject } from './app-session-object';
import { EncryptedStorage } from './encrypted-storage';
import { LoginService } from './login.service';
import { MultiTenancy } from './multi-tenancy';

let client: TestClient;
let service: LoginService;
let session: AppSessionObject;

beforeEach(async () => {
  client = new TestClient();
  await client.get(MultiTenancy).initMultiTenancy();
  service = client.get(LoginService);
  session = client.get(AppSessionObject);
});

const user = () => firstValueFrom(service.login('learner', demoPassword, 20184));

it.each([
  ['false', false, 'Signin', { Password: 'pass', IsAdvancedLogin: false }],
  ['false', true, 'Signin', { Password: 'digest', IsAdvancedLogin: true }],
  [
    'true',
    true,
    'SigninCustomActiveDirectory',
    { Password: 'pass', IsAdvancedLogin: false, IsCustomAD: 'true' },
  ],
] as const)(
  'sends the password as directory "%s" and digest %s want it',
  async (directory, advanced, path, expected) => {
    const { apiSecretKey } = client.get(ApiService);
    await firstValueFrom(service.login('ana', 'pass', 20184, directory, advanced));
    const { url, body } = client.requests.at(-1) ?? {};
    // The word "digest" in the table only marks the rows that want a hash. The hash depends on the
    // client's secret key, so it can be worked out only here, and it replaces the table's word
    // because Password comes last in the expected body.
    const Password = expected.Password === 'pass' ? 'pass' : md5Hex(`pass${apiSecretKey}`);
    expect(url).toMatch(new RegExp(`/v1/User/${path}$`));
    expect(body).toEqual({ DomainID: 20184, UserCode: 'ana', ...expected, Password });
  },
);

it('gives up a menu that got lost on the way, so that the sign-in goes on', async () => {
  client.world.faults.push({ path: common.userModule, times: 1, status: 200, delay: 1e8 });
  // Only the timeout functions are faked, so the clock that Date reads keeps running as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const modules = service.getUserModules();
  // 61 seconds is just past the 60 that the service waits for a menu, and far short of the delayed
  // answer.
  await vi.advanceTimersByTimeAsync(61_000);
  await expect(modules).resolves.toBe(false);
});

it('signs with the key of a single sign-on, encrypted or not', async () => {
  const record = await user();
  const secret = async (technique: string) => {
    await service.setUserSession(record, 'SSO', false, 'learner', technique);
    return session.text(enAppSession.UserPassWord);
  };
  expect(await secret('MD5')).toBe(record.userSSOKey);
  expect(await secret('')).toMatch(/^sso-learner/);
});

it('stores the menu of the one who signed in, not of the one before', async () => {
  await service.setUserSession(await user(), demoPassword, false, 'learner');
  // The menu is still loading here, because setUserSession starts the load without waiting for it.
  // The call on the next line joins that load.
  expect(session.getUserModules()).toEqual([]);
  expect(await service.getUserModules()).toBe(true);
  expect(session.getUserModules()[0]).toMatchObject({ path: '/index' });
});

it.each([
  [true, 'learner', demoPassword],
  [false, '', ''],
])('remembers at a sign-out what "remember me" (%s) asks for', async (remember, name, password) => {
  await service.setUserSession(await user(), demoPassword, remember, 'learner');
  const storage = client.get(EncryptedStorage);
  storage.set('selected_org', 'Harbour');
  storage.set(enAppSession.defaultLanguage, 'de');
  // Written straight to localStorage, past the encryption, so that logout meets an entry it can't
  // decrypt and has to carry on.
  localStorage.setItem(String(enAppSession.arn), 'damaged');

  expect(await service.logout()).toBe('clear');

  expect(session.text(enAppSession.username)).toBe(name);
  expect(session.text(enAppSession.PassWord)).toBe(password);
  expect(session.text('selected_org')).toBe('Harbour');
  expect(session.text(enAppSession.defaultLanguage)).toBe('de');
  expect(localStorage.getItem('permissions')).toBe('agree');
  expect(session.isSignedIn()).toBe(false);
});
