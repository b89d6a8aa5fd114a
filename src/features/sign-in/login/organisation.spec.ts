import { EncryptedStorage } from '#core/encrypted-storage';
import { demoPassword } from '#demo-server/demo-accounts';
import type { Environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';
import { loginModule } from '#protocol/sign-in/paths';
import { addmodifyuser } from '#protocol/users/paths';
import { tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

async function signIn(client: TestClient): Promise<void> {
  await client.type('Username', 'learner');
  await client.type('Password', demoPassword);
  await client.click('Sign in');
}

it('signs in at the country site that was chosen', async () => {
  const client = new TestClient({ tenant: 'signup' });
  await client.open('/login');
  await client.choose('site', '127.0.0.6');
  expect(client.text()).toContain('Foundry');
  await client.click('Choose another organisation');
  expect(client.text()).toContain('Palm');
  expect(client.text()).not.toContain('Choose another organisation');
  await client.choose('site', '127.0.0.6');
  await signIn(client);
  const sent = client.requests.find(({ url }) => url.endsWith(loginModule.signIn));
  expect(sent?.body).toMatchObject({ DomainID: 20186 });
});

it('forgets at another site what was remembered for the last one', async () => {
  const client = new TestClient({ tenant: 'signup' });
  await client.open('/login');
  const storage = client.get(EncryptedStorage);
  const keys = [enAppSession.username, enAppSession.PassWord, enAppSession.remember];
  for (const key of keys) storage.set(key, 'kept');
  await client.choose('site', tenantOf(client.world, 'signup').host);
  expect(keys.map((key) => storage.read(key))).toEqual(['kept', 'kept', 'kept']);
  await client.choose('site', '127.0.0.6');
  expect(keys.map((key) => storage.read(key))).toEqual([null, null, null]);
});

it('signs in as the business model of the other organisation wants it', async () => {
  const client = new TestClient();
  tenantOf(client.world, 'b2b').settings['rbtIsDomainDropdown'] = 'Yes';
  await client.open('/login');
  await client.choose('site', tenantOf(client.world, 'b2c').host);
  expect(location.pathname).toBe('/b2chome');
});

it('stays at the present site when another one can’t be reached', async () => {
  const client = new TestClient({ tenant: 'signup' });
  await client.open('/login');
  client.online = false;
  await client.choose('site', '127.0.0.6');
  expect(client.text()).toContain('No answer came');
  client.online = true;
  await signIn(client);
  const sent = client.requests.find(({ url }) => url.endsWith(addmodifyuser.loginProcess));
  expect(sent?.body).toMatchObject({ domainID: 20185, domainurl: '127.0.0.7' });
});

describe('an app for several organisations', () => {
  const offered = { clientName: 'Foundry', DomainUrl: '127.0.0.6', BrandingUrl: '/looks/foundry' };

  function open(build: Partial<Environment>): [TestClient, TestPhone] {
    const phone = new TestPhone();
    const several = { singleDomain: false, domainList: [offered], ...build };
    const client = new TestClient({
      device: phone,
      build: several,
      stored: { permissions: 'agree' },
    });
    return [client, phone];
  }

  it.each([true, false])(
    'signs in at a site of its client, with a way back: %s',
    async (isBound) => {
      const [client] = open({ clientName: 'Foundry', isClientBinding: isBound });
      await client.open('/login');
      expect(client.text()).not.toContain('Password');
      await client.click('127.0.0.6');
      expect(client.text().includes('Choose another organisation')).toBe(isBound);
      await signIn(client);
      const sent = client.requests.find(({ url }) => url.endsWith(loginModule.signIn));
      expect(sent?.body).toMatchObject({ DomainID: 20186 });
    },
  );

  it('finds any organisation by name, and brings its look', async () => {
    const [client, phone] = open({ isDynamicBinding: true });
    phone.disk.web.set(`${location.origin}/service/branding/20188.zip`, 'packed');
    const unpacked: string[] = [];
    phone.disk.unzip = ((path: string, folder: string) =>
      void unpacked.push(path, folder)) as never;
    await client.open('/login');
    await client.type('LMS name', 'orchard');
    await client.click('Continue');
    expect(unpacked).toEqual(['data/assets/20188/20188.zip', 'data/assets/20188']);
    expect(client.text()).toContain('Orchard');
    expect(document.querySelector('link[domaincss]')?.getAttribute('href')).toBe(
      '/device-files/data/assets/20188/CSS/custom/style.css',
    );
    await client.click('Choose another organisation');
    expect(client.text()).toContain('LMS name');
  });

  it.each([
    ['', 'The LMS Name is Mandatory to proceed'],
    ['nowhere', 'The LMS Name does no exists. Please try to put the Name of your organisation.'],
    // The package with its styles can't be unpacked.
    ['orchard', 'This is not yet configured for the Mobile App.'],
  ])('says why "%s" opens nothing', async (name, reason) => {
    const [client, phone] = open({ isDynamicBinding: true });
    phone.disk.web.set(`${location.origin}/service/branding/20188.zip`, 'damaged');
    await client.open('/login');
    await client.type('LMS name', name);
    await client.click('Continue');
    expect(client.text()).toContain(reason);
    expect(client.text()).toContain('Harbour');
  });
});

it('has the tenant’s own service mail a password to the name that was typed', async () => {
  const client = new TestClient({ tenant: 'signup' });
  await client.open('/login');
  await client.click('Forgot password'); // no name was typed yet
  expect(location.pathname).toBe('/forgotpassword');
  await client.open('/login');
  await client.type('Username', 'learner');
  await client.click('Forgot password');
  expect(client.text()).toContain('Your password is on its way to your e-mail address');
});
