import { TestBed } from '@angular/core/testing';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { demoPassword } from '#demo-server/demo-accounts';
import { enAppSession } from '#protocol/session-keys';
import { identityProvider, loginModule } from '#protocol/sign-in/paths';
import { ProviderPage } from '#testing/provider-page';
import { tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { PhoneWithWindow } from '#testing/test-phone';

/**
 * Empty as long as nobody is signed in, which the tests use to show that a step made no session.
 */
const userOf = (client: TestClient) => client.get(AppSessionObject).text(enAppSession.UserCode);

/** Opens another service's sign-in from the sign-in page. */
async function visit(provider: string, returnUrl = '', settings = {}) {
  const client = new TestClient({ tenant: 'external' });
  // The settings must be changed before the page is opened, so that they are in place when it
  // loads.
  Object.assign(tenantOf(client.world, 'external').settings, settings);
  const page = new ProviderPage();
  // Encoded, so that signs such as "&" in the return address can't end the parameter early.
  await client.open(`/login?q=redirect&returnUrl=${encodeURIComponent(returnUrl)}`);
  await client.click(`Sign in with ${provider}`);
  return { client, page };
}

async function answerWith(client: TestClient, address: string): Promise<void> {
  ProviderPage.handOver(address);
  await client.settle();
}

it.each(['Google', 'LinkedIn'])('signs in by a linked account of %s', async (provider) => {
  const { client, page } = await visit(provider, '/b2b/elearn');
  await answerWith(client, page.leadBack(client.world, 'ana@mail.example'));
  expect(page.closed).toBe(true);
  expect(userOf(client)).toBe('learner');
  expect(location.pathname).toBe('/b2b/elearn');
});

// The wrong password comes first, then the right one in the same form: a refusal must leave the
// form usable.
it.each(['Facebook', 'LinkedIn', 'Microsoft'])(
  'links an account of %s to the user whose password is typed',
  async (provider) => {
    const { client, page } = await visit(provider);
    await answerWith(client, page.leadBack(client.world, 'sofia@mail.example'));
    const link = async (password: string) => {
      const panel = client.element().querySelector('#externallogin');
      for (const [name, text] of [
        ['externalName', 'veteran'],
        ['externalPassword', password],
      ] as const) {
        // Setting the value alone tells the form nothing; the input event does. A missing field is
        // passed over here and shows up in the expectations that follow.
        const field = panel?.querySelector<HTMLInputElement>(`#${name}`);
        if (field) field.value = text;
        field?.dispatchEvent(new Event('input'));
      }
      await client.click('Link and sign in');
    };

    await link('wrong');
    expect(client.text()).toContain('User name or password is wrong');
    const asked = () =>
      client.requests.filter(({ url }) => url.endsWith(identityProvider.linkuser)).length;
    // After the wrong password no link may have been requested. With the right one the count goes
    // from 0 to exactly 1.
    expect([asked(), userOf(client)]).toEqual([0, '']);

    await link(demoPassword);
    expect([asked(), userOf(client)]).toEqual([1, 'veteran']);
    expect(location.pathname).toBe('/b2b/index');
  },
);

it('shows the sign-in again to those who turned from linking to the registration', async () => {
  const { client, page } = await visit('Google', '', { rbtSignUp: 'Yes' });
  await answerWith(client, page.leadBack(client.world, 'sofia@mail.example'));
  await client.click('Register');
  await client.click('Back to sign-in');
  // The result is null only if the form exists and neither it nor an element around it is hidden.
  // Without the form it would be undefined, and the test would fail.
  expect(client.element().querySelector('#formLogin')?.closest('[hidden]')).toBeNull();
  expect(client.text()).toContain('Sign in with Google');
});

/** Changes the token so that it is for another user. */
function forge(back: string): string {
  // Matches the middle one of the token's three parts, the claims, by skipping the header up to
  // its dot. The signature is left as it was and so no longer fits the claims.
  return back.replace(/(?<=id_token=[^.]+\.)[^.]+/, (claims) => {
    const text = Buffer.from(claims, 'base64url').toString().replaceAll('sofia@', 'ana@');
    return Buffer.from(text).toString('base64url');
  });
}

it.each([
  ['foreign state', (back: string) => back.replace(/state=[^&]*/, 'state=x'), 'Try again'],
  ['forged token', forge, 'Try again'],
  ['refusal', () => '/approot/sharecode#error_description=Not+today', 'Not today'],
])('signs nobody in after a %s, but takes the next attempt', async (_, change, message) => {
  const { client, page } = await visit('Google');
  const back = page.leadBack(client.world, 'sofia@mail.example');
  // The refusal is a bare path and needs the origin to become a full address. Addresses that are
  // already complete stay as they are.
  await answerWith(client, new URL(change(back), location.origin).href);
  expect(client.text()).toContain(message);
  // The answer must be rejected before the server is asked about the account, not merely
  // afterwards.
  const asked = client.requests.some(({ url }) => url.includes(identityProvider.checkuserexist));
  expect(asked).toBe(false);

  await client.click('Sign in with Google');
  await answerWith(client, page.leadBack(client.world, 'ana@mail.example'));
  expect(userOf(client)).toBe('learner');
});

it('gives the buttons back when the window is closed, and tells why a user can’t come in', async () => {
  const { client, page } = await visit('Google');
  page.close();
  // The message doesn't have to be there as soon as close() returns, so the text is polled.
  await vi.waitFor(() => expect(client.text()).toContain('The window was closed'));

  // Fails one request, the sign-on that follows a successful answer of the provider.
  client.world.faults.push({ path: loginModule.ssoLoginInMobile, times: 1, status: 500, delay: 0 });
  await client.click('Sign in with Google');
  await answerWith(client, page.leadBack(client.world, 'ana@mail.example'));
  expect(client.text()).toContain('The learning service cannot be reached');
});

it('says nothing of an earlier try above the form that links an account', async () => {
  const { client, page } = await visit('Google');
  page.close();
  await vi.waitFor(() => expect(client.text()).toContain('The window was closed'));
  await client.click('Sign in with Google');
  await answerWith(client, page.leadBack(client.world, 'sofia@mail.example'));
  expect(client.text()).toContain('is not linked yet');
  expect(client.text()).not.toContain('The window was closed');
});

// With no delay, the refusal is shown before the provider answers and is gone for good afterwards.
// With 300 ms it arrives while the linking form is open, stays unseen there and appears once the
// visitor is back at the sign-in.
it.each([
  [0, undefined], // he has read it before the other service answered
  [300, 'danger'],
])('tells of a sign-in refused after %i ms only where it was tried', async (delay, said) => {
  const { client, page } = await visit('Google');
  const late = { path: loginModule.relay, times: 1, status: 200, delay };
  client.world.faults.push(late);
  await client.type('Username', 'learner');
  await client.type('Password', 'wrong');
  const signingIn = client.click('Sign in');
  if (!delay) await signingIn;
  // The count falls to 0 when the fault is used up, so the password request is under way before
  // the provider's answer is handed over.
  await vi.waitFor(() => expect(late.times).toBe(0));
  await answerWith(client, page.leadBack(client.world, 'sofia@mail.example'));
  await signingIn;
  const told = () => client.get(AlertService).latest()?.type;
  expect(client.text()).toContain('is not linked yet');
  expect(told()).toBeUndefined();
  await client.click('Back to sign-in');
  expect(told()).toBe(said);
});

it('tells nobody who registers that linking his account was refused', async () => {
  const { client, page } = await visit('Google', '', { rbtSignUp: 'Yes' });
  await answerWith(client, page.leadBack(client.world, 'sofia@mail.example'));
  await client.fill('#externalName', 'veteran');
  await client.fill('#externalPassword', 'wrong');
  const late = { path: loginModule.relay, times: 1, status: 200, delay: 300 };
  client.world.faults.push(late);
  const linking = client.click('Link and sign in');
  await vi.waitFor(() => expect(late.times).toBe(0));
  // Leaves the linking form while the password check is still waiting for its delayed reply.
  await client.click('Register');
  await linking;
  expect(client.text()).toContain('Register for your courses');
  expect(client.get(AlertService).latest()).toBeNull();
});

it('lets the way in that was taken last win', async () => {
  const { client, page } = await visit('Google');
  // Kept from the Google attempt and handed over only after two other ways in were tried.
  const first = page.leadBack(client.world, 'ana@mail.example');
  await client.click('Sign in with LinkedIn');
  expect(page.address).toContain('/LinkedIn');
  expect(client.text()).not.toContain('was closed');

  await client.type('Username', 'manager');
  await client.type('Password', demoPassword);
  await client.click('Sign in');
  expect(page.closed).toBe(true);
  // Both answers would sign in "learner" if they still counted, so "manager" shows that they were
  // ignored.
  for (const late of [first, page.leadBack(client.world, 'ana@mail.example')]) {
    await answerWith(client, late);
  }
  expect(userOf(client)).toBe('manager');
});

it('signs in on a phone by the code that its window comes back with', async () => {
  const phone = new PhoneWithWindow();
  const client = new TestClient({ tenant: 'external', device: phone });
  const page = new ProviderPage();
  await client.open('/login');
  await client.click('Sign in with LinkedIn');
  page.address = phone.opened[0] ?? '';
  phone.show('loadstop', page.address);
  // The provider's own page has loaded, which must not close the window. The address that leads
  // back, shown next, must.
  expect(phone.isClosed).toBe(false);
  phone.show('loadstop', page.leadBack(client.world, 'ana@mail.example'));
  await client.settle();
  expect(phone.isClosed).toBe(true);
  expect(userOf(client)).toBe('learner');
});

// The expected values are the arguments of oAuthResponse: code or token, the error twice, and the
// state. "a%2Bb" must arrive decoded as "a+b", and in the last row the error wins over the code.
it.each([
  ['?code=a%2Bb&state=s', ['a+b', '', '', 's']],
  ['#id_token=t&state=s', ['t', '', '', 's']],
  ['?code=c&error_description=Not+today&state=s', ['', 'Not today', 'Not today', 's']],
])('hands %s to the window that asked, with or without a session', async (query, answer) => {
  for (const user of [undefined, 'learner']) {
    const oAuthResponse = vi.fn();
    vi.stubGlobal('opener', { oAuthResponse });
    const client = new TestClient({ tenant: 'single', user });
    await client.open(`/approot/sharecode${query}`);
    // The stub is removed before the expectation, so that a failure can't leave it behind for
    // other tests.
    vi.unstubAllGlobals();
    expect(oAuthResponse.mock.calls).toEqual([answer]);
    // Needed since the loop builds a second client within the same test.
    TestBed.resetTestingModule();
  }
});
