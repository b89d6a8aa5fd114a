/*
 * Checks the sign-in pages that belong to a partner, mostly by driving a simulated client through
 * them and reading the session, the requests and the page. A recurring concern is which partner a
 * session is counted to: the page where the user signs in decides, not what earlier visits or
 * other tabs left in storage. The remaining tests cover failures, the check of a reply's hash, the
 * choice between ways to sign in, and how a phone leaves a partner.
 */
import { AppSessionObject } from '#core/app-session-object';
import { EventBus } from '#core/event-bus';
import { demoPin } from '#demo-server/demo-accounts';
import { enAppSession } from '#protocol/session-keys';
import {
  b2cuser,
  isGenuineReply,
  type PartnerSignInReply,
  userHash,
} from '#protocol/sign-in/paths';
import { encryptText } from '#protocol/signing/encryption';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

it('shows the sign-in under the logo of a known partner, and nothing for others', async () => {
  const client = new TestClient({ tenant: 'b2c' });
  await client.open('/b2cthirdpartylogin/northline');
  expect(client.text()).toContain('Sign in to your courses');
  expect(client.element().innerHTML).toContain('/assets/20189/logo.svg');
  await client.click('Register');
  expect(location.pathname).toBe('/b2cinvestorregistration');

  await client.open('/b2cthirdpartylogin/nobody');
  expect(client.text()).toContain('This page does not exist');
});

async function signInThrough(address: string, change?: (client: TestClient) => void) {
  // A coupon left over from someone else. The sign-in must not carry it into the new session.
  const stored = { [enAppSession.couponCode]: encryptText('SOMEBODY ELSE’S') };
  const client = new TestClient({ tenant: 'b2c', stored });
  // Runs before the page is opened, so that changes to the world already hold for the first
  // request.
  change?.(client);
  await client.open(address);
  await client.type('Username', 'learner');
  await client.type('Password', demoPin);
  await client.click('Sign in');
  return client;
}

it('signs in people of the partner, whatever the case of his name', async () => {
  // "%6C" stands for "l", so the address names "Northline" once decoded. Other tests write it in
  // small letters and reach the same partner.
  const client = await signInThrough('/b2cthirdpartylogin/North%6Cine');
  expect(location.pathname).toBe('/b2c/index');
  const sent = client.requests.find(({ url }) => url.endsWith(b2cuser.ThirdPartySignin));
  expect(sent?.body).toMatchObject({ ThirdPartyName: 'Northline', UserCode: 'learner' });
  expect(client.get(AppSessionObject).text(enAppSession.couponCode)).toBe('');
});

it('doesn’t blame the name or MPIN when the service has failed', async () => {
  const client = await signInThrough('/b2cthirdpartylogin/northline', ({ world }) => {
    world.faults.push({ path: b2cuser.ThirdPartySignin, times: 1, status: 500, delay: 0 });
  });
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).not.toContain('is wrong');
});

// Each row holds the address, the name to type, the partner expected in the session and the one
// that another tab has stored. An empty name stands for the page that asks for an e-mail address
// and MPIN instead.
it.each([
  ['/b2cthirdpartylogin/northline', 'learner', 'northline', ''],
  ['/b2chome', '', '', 'northline'],
])('counts who signs in at %s there, whatever another tab opened since', async (...row) => {
  const [address, name, partner, opened] = row;
  const client = new TestClient({ tenant: 'b2c' });
  client.tenant.settings['chkLoginWindowPopUpActivation'] = ['INVESTOR'];
  await client.open(address);
  // Written after the page was opened, as another tab would do it. The page must keep to the
  // partner it was opened with.
  localStorage.setItem('tp', opened);
  const { thirdPartyName, tpLogoUrl } = enAppSession;
  localStorage.setItem(String(thirdPartyName), encryptText(opened));
  localStorage.setItem(String(tpLogoUrl), encryptText('/assets/other.svg'));
  if (name) await client.type('Username', name);
  else {
    await client.type('E-mail address', accountOf(client.world, 'b2c', 'learner').person.Email);
    await client.click('Continue');
  }
  await client.type(name ? 'Password' : 'MPIN', demoPin);
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2c/index');
  expect(client.get(AppSessionObject).text(thirdPartyName)).toBe(partner);
  expect(client.element().innerHTML).not.toContain('other.svg');
  // The partner's logo must be there exactly when a partner is expected, so the second row also
  // proves its absence.
  expect(client.element().innerHTML.includes('/assets/20189/logo.svg')).toBe(partner !== '');
  await client.open('/logout');
  // Signing out leads back to the page where the user signed in. If the client has recorded no
  // address that it left for, the current path is compared.
  expect(client.left[0] ?? location.pathname).toBe(address);
});

it('leads those who have yet to choose a password there, without a session', async () => {
  const client = await signInThrough('/b2cthirdpartylogin/northline', ({ world }) => {
    accountOf(world, 'b2c', 'learner').isNew = true;
  });
  // The user is new, so he gets the page to choose a password, but isSignedIn() must still be
  // false there.
  expect(location.pathname).toBe('/changepassword');
  expect(client.get(AppSessionObject).isSignedIn()).toBe(false);
});

it('believes no reply that another has written', () => {
  const reply = { UserCode: 'ana', Email: 'a@b.example', id: 7, UserType: 'User' };
  // Capitals and spaces around the hash must not matter. The next check changes the id from 7 to 8
  // under the same hash, which must fail.
  const signed = { ...reply, userhash: ` ${userHash(reply).toUpperCase()} ` } as PartnerSignInReply;
  expect(isGenuineReply(signed)).toBe(true);
  expect(isGenuineReply({ ...signed, id: 8 })).toBe(false);
});

const buttons = (client: TestClient) =>
  [...client.element().querySelectorAll('#formLogin button')].map((one) => one.textContent.trim());

// An empty name in the settings falls back to the general caption.
it.each([
  ['Northline staff', 'Northline staff'],
  ['', 'Sign in with a company account'],
])('asks first for the way in; company accounts called "%s" are "%s"', async (name, caption) => {
  const client = new TestClient({ tenant: 'b2c' });
  const { settings } = tenantOf(client.world, 'b2c');
  Object.assign(settings, { rbtADFSSSO: 'Yes', txtADFSButtonName: name });
  Object.assign(settings, { txtADFSHostUrl: 'https://adfs.example', txtSSOAPPID: 'northline' });
  await client.open('/b2cthirdpartylogin/northline');
  expect(buttons(client)).toContain(caption);
  // "Remember" belongs to the password form, so its absence shows that the form is not open until
  // the button below is clicked.
  expect(client.text()).not.toContain('Remember');
  await client.click('Sign in with user name and password');
  expect(client.text()).toContain('Remember');
});

it.each([true, false])(
  'lets a phone leave the partner, for another organisation: %s',
  async (isBound) => {
    const offered = { clientName: 'Foundry', DomainUrl: '127.0.0.6', BrandingUrl: '' };
    const client = new TestClient({
      tenant: 'b2c',
      device: new TestPhone(),
      build: { isClientBinding: isBound, clientName: 'Foundry', domainList: [offered] },
      stored: { permissions: 'agree' },
    });
    await client.open('/b2chome');
    // Puts the phone under the partner after the start page has opened, so that there is one to
    // leave.
    client.get(EventBus).publish('checkForThirdParty', 'northline');
    await client.settle();
    await client.click(isBound ? 'Choose another organisation' : 'Sign in at the portal');
    // The partner must be forgotten in both cases. They differ in where the user ends up: at the
    // list of organisations, or back at the portal's start page.
    expect(localStorage.getItem('tp')).toBe('');
    if (isBound) expect(client.text()).toContain('127.0.0.6');
    else expect(location.pathname).toBe('/b2chome');
  },
);
