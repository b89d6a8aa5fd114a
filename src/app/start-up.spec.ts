/*
 * Starts the whole client against a simulated server and checks what a visitor sees, where the
 * router ends and which addresses outside the client were called for. Stored values, faults,
 * tenant settings and the device are prepared before open, because the start reads them.
 * Afterwards the tests look at the text, at the router's address and at client.left, the list of
 * departures. Where something happens later than open waits for, they poll with vi.waitUntil or
 * let the client settle.
 */
import { devicesOf, versionsOf } from '#demo-server/subjects/sign-in/devices';
import { Router } from '@angular/router';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { ModalService } from '#core/modal.service';
import { NavigationService } from '#core/navigation.service';
import { encryptText } from '#protocol/signing/encryption';
import { enAppSession } from '#protocol/session-keys';
import { common, multitenancy } from '#protocol/tenant-settings/paths';
import { newWorld } from '#demo-server/new-world';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

describe('start', () => {
  it('says that the service cannot be reached, and starts afresh', async () => {
    const client = new TestClient();
    client.online = false;
    await client.open('/login');
    expect(client.text()).toContain('cannot be reached');

    // The same client goes on, so the button itself must bring about the new start.
    client.online = true;
    await client.click('Try again');

    expect(client.text()).toContain('Sign in');
  });

  // The settings survive two failures, as a third request is answered; a third failure stops the
  // start. For the languages a single failure is enough.
  it.each([
    ['settings', multitenancy.switchOptions, 2, 'opens'],
    ['settings', multitenancy.switchOptions, 3, 'stops'],
    ['languages', multitenancy.languageMaster, 1, 'stops'],
  ])('asked for %s (%s) that fail %i times, it %s', async (_, path, times, end) => {
    const client = new TestClient();
    client.world.faults.push({ path, times, status: 500, delay: 0 });
    await client.open('/login');
    expect(client.text().includes('Something went wrong')).toBe(end === 'stops');
    expect(client.text()).not.toContain('connection'); // an answer came
    // By now the faults are used up, so that one click must lead to the sign-in.
    if (end === 'stops') await client.click('Try again');
    expect(client.text()).toContain('Sign in');
  });

  // Each of these values is damaged alone, since the loss of any one must be enough to fetch the
  // tenant again.
  it.each([
    'DomainObject',
    'domainID',
    'apiSecretKey',
    'apiId',
    'domainUrl',
    'couponCode',
  ] as const)('fetches the tenant anew when its %s cannot be read', async (name) => {
    const key = String(enAppSession[name]);
    // The text is stored without encryptText, so it can't be read back as a value of the session.
    const client = new TestClient({ user: 'learner', stored: { [key]: 'damaged' } });
    await client.open('/b2b/index');
    expect(client.get(Router).url).toBe('/b2b/index');
    expect(client.text()).not.toContain('cannot be reached');
    // The repair must happen in place: the learner keeps his page and is sent nowhere.
    expect(client.left).toEqual([]);
    const { domainUrl } = enAppSession;
    expect(client.get(AppSessionObject).text(domainUrl)).toBe(location.origin);
  });

  it('says that it cannot go on when nothing more can be stored', async () => {
    const client = new TestClient();
    // Halving from 8388608 down to 1 fills the storage almost to the last character: a size that
    // fits is kept, one that doesn't throws and the next half is tried. Whatever the client then
    // wants to store finds no room.
    for (let size = 2 ** 23; size >= 1; size /= 2) {
      try {
        localStorage.setItem(`filled ${size}`, 'x'.repeat(size));
      } catch {
        // half of it may fit
      }
    }
    await client.open('/');
    expect(client.text()).toContain('Try again');
  });

  it.each([
    ['userModule', 'learner', '/b2b/index', 'Forum'],
    ['languageMaster', undefined, '/login', 'Sign in'],
    ['DomainObject', 'learner', '/b2b/nowhere', '© 2026 Harbour'],
  ] as const)('takes a foreign %s for none', async (name, user, address, text) => {
    // Unlike the damaged values above, this one decrypts and parses, but yields a list with null
    // in it instead of the expected content.
    const stored = { [String(enAppSession[name])]: encryptText('[null]') };
    const client = new TestClient({ user, stored });
    await client.open(address);
    expect(client.text()).toContain(text);
  });

  // Both cases store the same partner; the address alone decides whether his logo is taken over.
  it.each([
    ['/', ''],
    ['/b2cnotfound', '/harbour.svg'],
  ])('from %s shows the partner’s logo "%s"', async (address, logo) => {
    const stored = {
      [enAppSession.thirdPartyName]: encryptText('harbour'),
      [enAppSession.tpLogoUrl]: encryptText('/harbour.svg'),
    };
    const client = new TestClient({ tenant: 'b2c', stored });
    await client.open(address);
    expect(client.get(CommonService).brProjectLogoForTp).toBe(logo);
  });

  it('asks about the version that the phone has, however late it tells', async () => {
    const phone = new TestPhone();
    // Read before info is replaced below, so that the other details remain those of the simulated
    // phone.
    const info = { ...(await phone.info()), version: '9.4.1', packageName: 'example.learning' };
    // The third argument of setTimeout is passed to resolve, so the details arrive after 200 ms.
    phone.info = () => new Promise((resolve) => setTimeout(resolve, 200, info));
    const client = new TestClient({ user: 'learner', device: phone });
    await client.open('/b2b/index');
    // A function, because waitUntil must search the growing list of requests afresh each time.
    const asked = () => client.requests.find(({ url }) => url.includes(common.appVersionValidity));
    await vi.waitUntil(asked);
    expect(asked()?.url).toContain('VersionCode=9.4.1&BundleID=example.learning');
  });

  // The last column lists the departures expected. Whoever is already at /logout has none, as
  // PhoneEvents then ends the session without leaving the page.
  it.each([
    ['nobody', undefined, '/login', []],
    ['a learner', 'learner', '/b2b/index', ['/logout.aspx']],
    ['a learner who is signing out', 'learner', '/logout', []],
  ])('holds %s at an outdated version, and signs out once', async (_, user, address, left) => {
    const client = new TestClient({ user });
    // With the oldest permitted version as high as the newest, the update is mandatory, hence no
    // "Later" and no router outlet below.
    Object.assign(versionsOf(client.world), { newest: '99.0.0', oldest: '99.0.0' });
    await client.open(address);
    await vi.waitUntil(() => client.text().includes('Version 99.0.0 is here'));
    // Gives a second sign-out time to show up before the departures are compared.
    await client.settle();
    expect(client.text()).not.toContain('Later');
    expect(client.element().querySelector('router-outlet')).toBeNull();
    expect(client.left).toEqual(left);
    if (address === '/logout') expect(client.get(AppSessionObject).isSignedIn()).toBe(false);
  });

  it('lets a phone sign in as soon as its network is back', async () => {
    const phone = new TestPhone();
    phone.isOnline.set(false);
    // The stored permissions keep PhoneStart from opening its own message over the sign-in.
    const client = new TestClient({ device: phone, stored: { permissions: 'agree' } });
    await client.open('/login');
    expect(client.text()).toContain('Connect to the internet to sign in');
    phone.isOnline.set(true);
    await client.settle();
    expect(client.text()).not.toContain('Connect to the internet to sign in');
  });

  it('shows a phone’s sign-in also when the way there doesn’t end', async () => {
    const client = new TestClient({ device: new TestPhone(), stored: { permissions: 'agree' } });
    // This promise never settles, so a start that waited for the navigation would hang.
    client.get(NavigationService).navigate = () => new Promise(() => undefined);
    await client.open('/login');
    // Five seconds, because the client may give up waiting only after a while.
    await vi.waitUntil(() => client.text().includes('Sign in'), 5000);
  });

  it('names the network only where a phone has lost it or has it back', async () => {
    const phone = new TestPhone();
    phone.isOnline.set(false);
    const stored = { permissions: 'agree' };
    const client = new TestClient({ user: 'learner', device: phone, stored });
    await client.open('/b2b/index');
    const told = () => client.get(ModalService).latest()?.text;
    // Being offline from the beginning is no change, so nothing is announced.
    expect(told()).toBeUndefined();
    phone.isOnline.set(true);
    await client.settle();
    expect(told()).toBe('You are online...');
    // Starting from online, this goes off, on and off again, which gives three announcements if
    // none is dropped.
    for (const isOnline of [false, true, false]) {
      phone.isOnline.set(isOnline);
      await client.settle();
    }
    expect(told()).toBe('You are offline..'); // the older ones no longer hold
    await client.click('Close');
    // Had the earlier announcements stayed, closing the last would uncover one of them.
    expect(told()).toBeUndefined();
  });

  it('records nobody as signed in who is signing out', async () => {
    const stored = { [enAppSession.isDeviceInfoSet]: encryptText('no') }; // the way there tells it
    const client = new TestClient({ user: 'learner', stored });
    await client.open('/logout');
    // Compares the whole list: one entry for the sign-out and none for a sign-in before it.
    expect(devicesOf(client.tenant).map(({ Flag }) => Flag)).toEqual(['LOGOUT']);
  });

  it('signs an outdated phone out, and leaves it the way to the store', async () => {
    const client = new TestClient({ user: 'learner', device: new TestPhone() });
    Object.assign(versionsOf(client.world), { newest: '99.0.0', oldest: '99.0.0' });
    await client.open('/b2b/index');
    // The sign-out follows after open has returned, so the session is watched until it is gone.
    await vi.waitUntil(() => !client.get(AppSessionObject).isSignedIn());
    await client.settle();
    expect(client.text()).toContain('Version 99.0.0 is here');
    // Both texts must be there together: the notice of the new version mustn't be lost on the way
    // to the sign-in.
    expect(client.text()).toContain('Sign in');
  });

  // The encoded forms are the point here: the blank in the query stays "%20", and the slash in the
  // partner's name becomes "%2F", so that the name remains one word of the path.
  it.each([
    ['another protocol', { rbtRequestMode: 'https' }, {}, 'https://127.0.0.1/login?q=a%20b'],
    [
      'another protocol, at his partner',
      { rbtRequestMode: 'https' },
      { tp: encryptText('a/b') },
      'https://127.0.0.1/b2cthirdpartylogin/a%2Fb',
    ],
    ['the older client', { rbtAppRedirectVersion: 'v8' }, {}, '/Login.aspx'],
  ])('sends a visitor to %s where the tenant wants it', async (_, settings, stored, address) => {
    const client = new TestClient({ stored });
    Object.assign(client.world.tenants[0]?.settings ?? {}, settings);
    await client.open('/login?q=a%20b');
    // The whole list is compared, so a second departure would fail the test as well.
    expect(client.left).toEqual([address]);
  });

  // These addresses decide for themselves where their visitor goes, so the start mustn't put a
  // home page, a single module or the sign-in in their place.
  it.each([
    ['a token', '/jwtauthenticate?token=x', { tenant: 'single', user: 'learner' }],
    ['a link', '/deeplinkurl/x', { tenant: 'single', user: 'learner' }],
    ['a link on a phone', '/deeplinkurl/x', { device: new TestPhone() }],
  ] as const)('leaves it to %s where its visitor goes', async (_, address, options) => {
    const client = new TestClient({ ...options, stored: { permissions: 'agree' } });
    await client.open(address);
    expect(client.get(Router).url).toBe(address);
  });

  // The first pattern leaves its end open, as any page of the module will do; the second allows
  // nothing after /admin.
  it.each([
    ['/b2b/profile', 'the module', /^\/b2b\/elearn/],
    ['/admin', 'the administration', /^\/admin$/],
  ])('where a tenant has one module, %s opens %s', async (address, _, opened) => {
    const client = new TestClient({ tenant: 'single', user: 'admin' });
    await client.open(address);
    expect(client.get(Router).url).toMatch(opened);
  });

  it.each([
    ['signs out', '/logout'],
    ['comes with a token', '/sso/x'],
  ])('keeps who %s from the older client', async (_, address) => {
    // The world is made first and handed over, so the setting is in place before the client
    // exists.
    const world = newWorld();
    Object.assign(world.tenants[0]?.settings ?? {}, { rbtAppRedirectVersion: 'V8' });
    const client = new TestClient({ world, user: 'learner' });
    await client.open(address);
    expect(client.left).not.toContain('/Login.aspx');
    // The learner was signed in at the beginning, so both addresses must have ended his session.
    expect(client.get(AppSessionObject).isSignedIn()).toBe(false);
  });
});
