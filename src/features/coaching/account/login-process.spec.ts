/*
 * Drives the app against the demo server, from the splash page through both ways of signing in to
 * the page that follows. openSignIn gives a client on the sign-in page and a way to read the login
 * request; other tests open their own address. Faults pushed to the client's world make single
 * requests fail or arrive late, which shows what the page then says and keeps.
 */
import { AppSessionObject } from '#core/app-session-object';
import { demoPassword } from '#demo-server/demo-accounts';
import { outsideOf } from '#demo-server/outside/memory';
import { CoachingEndpointCatalogue } from '#protocol/coaching/paths';
import { enAppSession } from '#protocol/session-keys';
import type { V10Reply } from '#protocol/sign-in/v10-record';
import { TestClient } from '#testing/test-client';
import { userOfReply } from './user-of-reply';

const { authentication } = CoachingEndpointCatalogue;

async function openSignIn(stored: Record<string, string> = {}) {
  const client = new TestClient({ tenant: 'coaching', stored });
  await client.open('/quenby/login');
  // Looks the request up when called, so it is of use only after the form was submitted. It finds
  // the first login request.
  const sent = () =>
    client.requests.find(({ url }) => url.endsWith(authentication.loginProcess))?.body;
  return { client, sent };
}

it('leads visitors to the splash page, and from there to the sign-in', async () => {
  const client = new TestClient({ tenant: 'coaching' });
  await client.open('/quenby');
  expect(location.pathname).toBe('/quenby/splash');
  expect(client.text()).toContain('Somebody to talk to');
  await client.click('Sign in');
  expect(location.pathname).toBe('/quenby/login');

  document.dispatchEvent(new Event('backbutton')); // the back button of a phone
  // Dispatching the event doesn't wait for the navigation, hence the polling.
  await vi.waitFor(() => expect(location.pathname).toBe('/quenby/splash'));
});

it('shows no keys in place of the splash page’s texts', async () => {
  const { client } = await openSignIn();
  // Going offline before the splash page opens makes its texts fail to load, and the page must
  // then say so.
  client.online = false;
  await client.click('Back');
  expect(client.text()).toContain('This could not be loaded');
  client.online = true;
  await client.click('Try again');
  expect(client.text()).toContain('Somebody to talk to');
});

it('signs a client in by mobile number and password, and leads him to the coaches', async () => {
  // A coach's name left by somebody else must be gone after the sign-in, which is checked below.
  const { client, sent } = await openSignIn({ coachName: 'Somebody else’s' });
  await client.type('Mobile Number', '98765 432-00');
  await client.type('Password', demoPassword);
  await client.click('Sign in');
  // The country code 91 is chosen already, so +91 goes before the digits, and the space and hyphen
  // that were typed are gone.
  expect(sent()).toMatchObject({ userFieldValue: '+919876543200', Password: demoPassword });
  expect(location.pathname).toBe('/quenby/coach');
  expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('learner');
  expect(client.get(AppSessionObject).text(enAppSession.hideProfile)).toBe('true');
  expect(localStorage.getItem('coachName')).toBeNull();
  const stored = client.get(AppSessionObject).text(enAppSession.currentUser);
  expect(JSON.parse(stored)).toMatchObject({ PhoneNumber: '+919876543200', TimeZoneID: '' });
  expect(stored).not.toContain('"UserMaster":'); // sessions have `UserMaster_Name` instead

  await client.click('Greta Lund');
  await client.click('Choose another coach');
  await client.click('Samir Aziz');
  expect(localStorage.getItem('coachName')).toBe('Samir Aziz');
});

it('signs in by a PIN alone, and says when it is wrong', async () => {
  const { client, sent } = await openSignIn();
  await client.type('PIN', '1234');
  await client.click('Sign in');
  expect(client.text()).toContain('Login failed. Please try again');
  // An empty user part marks a sign-in by PIN, which travels as the password.
  expect(sent()).toMatchObject({ userFieldCode: '', userFieldValue: '', Password: '1234' });
  expect(location.pathname).toBe('/quenby/login');
});

// With 200 the wrong PIN is refused in a normal reply, with 500 the request itself fails. The
// component treats these in different places, and both must stay silent once the user has left.
it.each([200, 500])(
  'says nothing on the next page of a sign-in that failed (%i)',
  async (status) => {
    const { client } = await openSignIn();
    const late = { path: authentication.loginProcess, times: 1, status, delay: 500 };
    client.world.faults.push(late);
    await client.type('PIN', '1234');
    // Not awaited yet, because the page has to be left while the reply is still delayed.
    const signingIn = client.click('Sign in');
    // The count drops to 0 when the request meets the fault, so from here on it is under way.
    await vi.waitFor(() => expect(late.times).toBe(0));
    await client.click('Forgotten your password?');
    await signingIn;
    await client.settle();
    expect(client.text()).toContain('Ask your coaching office');
    expect(client.text()).not.toContain('Login failed');
    expect(client.element().querySelector('.ant-alert')).toBeNull();
  },
);

it('opens the page of a mailed link after the sign-in, and tells its sender', async () => {
  const client = new TestClient({ tenant: 'coaching' });
  const link = { userID: 0, page: ['learningpath'], signsIn: false, isOpened: false };
  outsideOf(client.world).deepLinks.set('abc', link);
  await client.open('/deeplinkurl/abc');
  // This press leads to the form; the one after the PIN submits it.
  await client.click('Sign in');
  await client.type('PIN', '4001');
  await client.click('Sign in');
  expect(location.pathname).toBe('/quenby/learningpath');
  await expect.poll(() => link.isOpened).toBe(true);
});

it('opens the form though the countries don’t arrive', async () => {
  const client = new TestClient({ tenant: 'coaching' });
  // Only one request for the choices fails, so that the retry succeeds. The number typed in
  // between must survive it.
  client.world.faults.push({ path: authentication.GetMasterData, times: 1, status: 500, delay: 0 });
  await client.open('/quenby/login');
  expect(client.text()).toContain('The choices for “CountryCode” could not be loaded.');
  await client.type('Mobile Number', '9876543200');
  await client.click('Try again');
  expect(client.text()).not.toContain('could not be loaded');
  expect(client.element().querySelector<HTMLInputElement>('#MobileNumber')?.value).toBe(
    '9876543200',
  );
});

it('calls a new client’s details complete only while they are', async () => {
  const client = new TestClient({ tenant: 'coaching' });
  await client.open('/quenby/registration');
  await client.type('Full Name', 'Ida Berg');
  await client.type('Email ID', 'ida@summit.example');
  await client.type('Mobile Number', '9876543299');
  await client.type('Password', demoPassword);
  await client.click('Check my details');
  expect(client.text()).toContain('Your details are complete');
  // The earlier press is still remembered, so the message goes only because the details are no
  // longer complete.
  await client.type('Email ID', 'ida');
  expect(client.text()).not.toContain('Your details are complete');
});

it('hides the secrets again when a field is emptied', async () => {
  const { client } = await openSignIn();
  const type = () => client.element().querySelector<HTMLInputElement>('#Password')?.type;
  await client.type('Mobile Number', '98765');
  client.element().querySelector<HTMLElement>('app-secret-row button')?.click();
  await client.settle();
  expect(type()).toBe('text');
  const field = client.element().querySelector<HTMLInputElement>('#MobileNumber');
  if (!field) throw new Error('No mobile number');
  // Leaving the field makes its error show, as 98765 has only five digits.
  field.dispatchEvent(new Event('blur'));
  await client.settle();
  // The message that the tenant has set.
  expect(client.text()).toContain('Your number has ten digits.');
  // Emptying the number must hide the password, although that is another field.
  field.value = '';
  field.dispatchEvent(new Event('input', { bubbles: true }));
  await client.settle();
  expect(type()).toBe('password');
});

// A missing message is compared as an empty text, which is not "login"; a reply of null is caught
// before that.
it.each([null, {}, { Message: null }])('takes %j for a refusal', (reply) => {
  expect(userOfReply(reply as V10Reply | null)).toBeUndefined();
});
