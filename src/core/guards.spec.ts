/*
 * Opens addresses in a test client and checks where the guards lead, for tenants of different
 * kinds, for visitors and for signed-in users. The tables cover plain redirects and damaged
 * session entries; the later tests follow a sign-in, a phone's check of finger or face, and a menu
 * that cannot be loaded. Entries in localStorage have to be written before the first address is
 * opened, since the guards decide during that navigation. An expected address is where the whole
 * chain of redirects ends, not the answer of a single guard.
 */
import { Router } from '@angular/router';
import { demoPassword } from '#demo-server/demo-accounts';
import { encryptText } from '#protocol/signing/encryption';
import { enAppSession } from '#protocol/session-keys';
import { common } from '#protocol/tenant-settings/paths';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { AppSessionObject } from './app-session-object';
import { BrowserDevice } from './device/browser-device';

/** Where someone ends who opens the address. */
async function end(client: TestClient, address: string): Promise<string> {
  await client.open(address);
  // The router encodes a nested address, so returnUrl=%2Fadmin becomes returnUrl=/admin here,
  // which keeps the expected addresses in the tables readable.
  return decodeURIComponent(client.get(Router).url);
}

describe('guards', () => {
  // A row may take several guards. A coaching visitor at /admin is first sent to /login with a
  // returnUrl, and the guard there answers with /quenby/splash, which drops it. For b2c, signInFor
  // turns /b2b/index into /b2c/index before it becomes the returnUrl.
  it.each([
    ['b2b', undefined, '/b2b/elearn?x=1', '/login?returnUrl=/b2b/elearn?x=1&q=redirect'],
    ['b2b', undefined, '/admin', '/login?returnUrl=/admin&q=redirect'],
    ['b2b', undefined, '/', '/login?q=redirect'],
    ['b2b', undefined, '/login', '/login?q=redirect'],
    ['b2c', undefined, '/b2b/index', '/b2chome?returnUrl=/b2c/index'],
    ['b2c', undefined, '/admin', '/b2chome?returnUrl=/admin'],
    ['b2c', undefined, '/b2c/contact/courses', '/b2c/contact'],
    ['b2c', undefined, '/login?q=redirect', '/b2chome'],
    ['coaching', undefined, '/quenby/elearn', '/quenby/splash?returnUrl=/quenby/index'],
    ['coaching', undefined, '/', '/quenby/splash'],
    ['coaching', undefined, '/quenby/chat', '/quenby/splash'],
    ['coaching', undefined, '/quenby/clearhistory', '/quenby/clearhistory'],
    ['coaching', undefined, '/admin', '/quenby/splash'],
    ['coaching', 'learner', '/admin', '/quenby/index'],
    ['b2b', 'learner', '/', '/b2b/index'],
    ['b2b', 'learner', '/login?q=redirect', '/b2b/index'],
    ['b2b', 'lower', '/admin', '/b2b/index'],
    ['b2b', 'admin', '/admin', '/admin'],
    ['b2c', 'learner', '/', '/b2c/index'],
    ['b2c', 'learner', '/b2chome', '/b2c/index'],
    ['b2b', undefined, '/b2chome', '/login?q=redirect'],
    ['b2c', 'learner', '/admin', '/b2c/index'],
    ['coaching', 'learner', '/', '/quenby/index'],
  ] as const)('at %s lead %s from %s to %s', async (tenant, user, address, expected) => {
    expect(await end(new TestClient({ tenant, user }), address)).toBe(expected);
  });

  // The returnUrl is /admin, but signing in doesn't make him an administrator, so AdminGuard sends
  // him home.
  it('end at home for a learner who signs in on his way to the administration', async () => {
    const client = new TestClient();
    await client.open('/admin');
    await client.type('Username', 'learner');
    await client.type('Password', demoPassword);
    await client.click('Sign in');
    expect(client.get(Router).url).toBe('/b2b/index');
  });

  // Only a damaged session costs the sign-in. With a bad menu the learner stays signed in and gets
  // the tenant's index page, also when the menu would lead him to /admin, which is closed to him.
  it.each([
    ['an unreadable session', enAppSession.hasLoggedIn, 'damaged', '/login?q=redirect'],
    ['an unreadable menu', enAppSession.userModule, 'damaged', '/b2b/index'],
    ['a menu that is no list', enAppSession.userModule, encryptText('{"a":1}'), '/b2b/index'],
    [
      'a menu that begins where he may not go',
      enAppSession.userModule,
      encryptText('[{"path":"/admin","Name":"ADMIN"}]'),
      '/b2b/index',
    ],
  ])('end the way of a learner with %s', async (_, key, entry, expected) => {
    const client = new TestClient({ user: 'learner' });
    localStorage.setItem(String(key), entry);
    expect(await end(client, '/')).toBe(expected);
  });

  it('ask for a finger or face before a phone opens, and again after a wrong one', async () => {
    const device = new TestPhone();
    device.answers.accepts = false;
    device.isOnline.set(false);
    const client = new TestClient({ user: 'learner', device, stored: { permissions: 'agree' } });
    const allowed = String(enAppSession.IsAutoLoginbyfingerprintAllow);
    localStorage.setItem(allowed, encryptText('true'));
    // Not awaited: the navigation stays pending while the guard waits for the check, so the
    // address is still / below.
    void client.open('/');
    await vi.waitUntil(() => client.text().includes('not successfully verified'));
    expect(client.text()).toContain('needs a network');
    expect(client.get(Router).url).toBe('/');

    device.answers.accepts = true;
    await client.click('Close');
    expect(client.get(Router).url).toBe('/b2b/index');
  });

  it('let somebody whose finger isn’t read sign in with his password', async () => {
    const device = new BrowserDevice('android');
    device.answers.accepts = false;
    const client = new TestClient({ user: 'learner', device, stored: { permissions: 'agree' } });
    const allowed = String(enAppSession.IsAutoLoginbyfingerprintAllow);
    localStorage.setItem(allowed, encryptText('true'));
    localStorage.setItem(String(enAppSession.remember), encryptText('1'));
    void client.open('/');
    await vi.waitUntil(() => client.text().includes('not successfully verified'));
    expect(client.text()).not.toContain('needs a network');
    await client.click('Sign in with your password');
    await vi.waitUntil(() => location.pathname === '/login');
    expect(client.get(AppSessionObject).isSignedIn()).toBe(false);
    await vi.waitUntil(() => client.text().includes('Remember me'));
    const field = client.element().querySelector<HTMLInputElement>('input[type="password"]');
    // Although "remember" is stored, the field has to begin empty, or the refused check could be
    // passed without knowing the password.
    expect(field?.value).toBe('');
  });

  it('lead to the first page when the menu cannot be had', async () => {
    const client = new TestClient({ user: 'learner' });
    localStorage.removeItem(String(enAppSession.userModule));
    // With the stored menu removed it must be requested, and that fails with 500. The guard
    // catches this and falls back to the tenant's model and "index".
    client.world.faults.push({ path: common.userModule, times: 9, status: 500, delay: 0 });
    expect(await end(client, '/')).toBe('/b2b/index');
  });
});
