/*
 * Drives the portal's sign-in page through a TestClient of the b2c tenant, which answers from a
 * demo world that the tests can change. The helpers open the page with the wanted panels and take
 * the first step, telling who the user is; the tests go on from there to the MPIN, the code or the
 * coupon. They judge by the page's text, the address, the bodies of the requests and the stored
 * session values. Accounts, settings and faults have to be changed before the step that makes the
 * app ask for them.
 */
import { AppSessionObject } from '#core/app-session-object';
import { BrowserDevice } from '#core/device/browser-device';
import { EncryptedStorage } from '#core/encrypted-storage';
import { demoPin } from '#demo-server/demo-accounts';
import { codesOf } from '#demo-server/subjects/sign-in/passwords';
import { enAppSession } from '#protocol/session-keys';
import { b2cRegister, b2cuser, passwordmanagement } from '#protocol/sign-in/paths';
import { encryptText } from '#protocol/signing/encryption';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

/**
 * Takes the address from the demo account, so the tests name users only and hold no copies of
 * their data.
 */
const emailOf = ({ world }: TestClient, user: string) => accountOf(world, 'b2c', user).person.Email;
/**
 * Reads the code that the demo server holds for this person at the moment of the call, or an empty
 * text if there is none. Call it after the step that sends the code, and again after another one
 * was sent.
 */
const codeFor = (client: TestClient, user: string) =>
  codesOf(client.tenant).get(accountOf(client.world, 'b2c', user).person.id)?.code ?? '';
/**
 * Returns the bodies in the order of the requests, failed attempts included. The path may stand
 * anywhere in the address, so a path that is part of a longer one finds the requests to both.
 */
const sentTo = ({ requests }: TestClient, path: string) =>
  requests.filter(({ url }) => url.includes(path)).map(({ body }) => body);
/**
 * Reads through the session object and not from localStorage, where values such as the partner's
 * name lie encrypted.
 */
const stored = (client: TestClient, key: keyof typeof enAppSession) =>
  client.get(AppSessionObject).text(enAppSession[key]);

/**
 * Opens the page with a panel for each given kind that it knows. The address asks to return to
 * /b2c/elearn, yet the tests expect /b2c/index after the sign-in, because the portal always lands
 * with opensIndex.
 */
async function openPortal(...kinds: string[]): Promise<TestClient> {
  const client = new TestClient({ tenant: 'b2c' });
  // Has to precede the opening of the page, which picks its panels by this setting.
  client.tenant.settings['chkLoginWindowPopUpActivation'] = kinds;
  await client.open('/b2chome?returnUrl=/b2c/elearn');
  return client;
}

/**
 * The investor's first step. It sends a sign-in request without an MPIN, from which the page
 * learns what to ask next.
 */
async function identify(client: TestClient, user: string) {
  await client.type('E-mail address', emailOf(client, user));
  await client.click('Continue');
}

/**
 * Chooses the kind first, since the field for the number is then found by a label with that kind
 * in it. It doesn't press the button, so that a test with two panels can press the right one
 * itself.
 */
async function enterNumbers(client: TestClient, kind: string, number: string, known: string) {
  await client.choose('ARNvalue', kind);
  await client.type(`${kind} number`, number);
  await client.fill('#EUIN', known);
}

async function identifyByNumber(client: TestClient, kind: string, number: string, known: string) {
  await enterNumbers(client, kind, number, known);
  await client.click('Continue');
}

// Goes through both kinds of refusal before the right MPIN: three digits are refused by the page,
// four wrong ones by the server.
it.each(['learner', 'underscore', 'veteran'])('signs in %s by address and MPIN', async (user) => {
  const client = await openPortal('INVESTOR');
  expect(client.text()).not.toContain('Distributors');
  await identify(client, user);
  await client.type('MPIN', '123');
  await client.click('Sign in');
  expect(client.text()).toContain('Please Enter 4 digit M-PIN');
  await client.type('MPIN', '9999');
  await client.click('Sign in');
  expect(client.text()).toContain('Entered Mpin is incorrect.');
  await client.type('MPIN', demoPin);
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2c/index');
  // The menu is requested once, by the signed-in user.
  expect(sentTo(client, 'v1/DomainSettings/Module?')).toHaveLength(1);
  // Four presses make three requests: Continue sends the empty MPIN, '123' sends nothing, and
  // '9999' and the right one are sent. toMatchObject also compares the length of the list, so a
  // request for '123' would fail here. The MPIN travels as 32 hexadecimal digits, not as typed.
  expect(sentTo(client, b2cuser.signIn)).toMatchObject([
    { Password: '', IsAdvancedLogin: false },
    { IsAdvancedLogin: true },
    { Password: expect.stringMatching(/^[0-9a-f]{32}$/) as string, IsAdvancedLogin: true },
  ]);
});

// These users are turned away at the first step already. Continue must still be there afterwards,
// so that another address can be tried.
it.each([
  ['locked', 'This account is locked'],
  ['gone', 'User may be deactivated in the System'],
  ['distributor', 'registered as a distributor'],
  ['partnered', 'Sign in on the partner’s page'],
])('tells %s why he cannot come in here', async (user, message) => {
  const client = await openPortal('INVESTOR');
  await identify(client, user);
  expect(client.text()).toContain(message);
  expect(client.text()).toContain('Continue');
});

// The first step alone sends the mail to a user without an MPIN, hence one message in the outbox
// before anything else is pressed. The page shows the address masked.
it('lets a new investor choose an MPIN for the code from his mail', async () => {
  const client = await openPortal('INVESTOR', 'DISTRIBUTOR');
  await identify(client, 'newcomer');
  expect(client.text()).toContain('em*********rg@');
  expect(client.world.outbox).toHaveLength(1);
  // Fills in all three fields each time, so an attempt doesn't depend on what the page has left of
  // the one before.
  const enter = async (first: string, second: string) => {
    await client.type('Code from', codeFor(client, 'newcomer'));
    await client.type('MPIN of four digits', first);
    await client.type('MPIN again', second);
    await client.click('Sign in');
  };
  // Each row gives the two entries, the message and the end of the id of the field that gets the
  // focus. '123' twice is too short and leads to the first field; '1234' and '4321' differ and
  // lead to the second. Five digits in both also give the message of a mismatch.
  for (const [first, second, fault, place] of [
    ['123', '123', 'Please Enter 4 digit M-PIN', /New$/],
    ['1234', '4321', 'M-PIN Does Not Match.', /Again$/],
    ['12345', '12345', 'M-PIN Does Not Match.', /Again$/],
  ] as const) {
    await enter(first, second);
    expect(client.text()).toContain(fault);
    expect(document.activeElement?.id).toMatch(place);
  }
  // The repeated MPIN is emptied after a mismatch, while none of the three attempts has reached
  // the server.
  expect(client.element().querySelector<HTMLInputElement>('[id$=Again]')?.value).toBe('');
  expect(sentTo(client, passwordmanagement.changePassword)).toEqual([]);
  await enter('1234', '1234');
  expect(accountOf(client.world, 'b2c', 'newcomer').password).toBe('1234');
  expect(location.pathname).toBe('/b2c/index');
});

// A user who has registered but not confirmed his address has to prove it by a code first, and
// then signs in with the MPIN he has already. The test takes a wrong code, an outdated one and a
// good one in turn.
it('confirms a registration, and goes on to the MPIN', async () => {
  const client = await openPortal('INVESTOR');
  await identify(client, 'unconfirmed');
  expect(client.text()).toContain('Please Validate OTP to Login');
  await client.type('Code from', 'wrong');
  await client.click('Check the code');
  expect(client.text()).toContain('This code is wrong');
  const { id } = accountOf(client.world, 'b2c', 'unconfirmed').person;
  const code = codeFor(client, 'unconfirmed');
  // Keeps the same code but dates its request to time 0, so the code is right and too old. The
  // page must tell this apart from a wrong code, as only a new one helps here.
  codesOf(client.tenant).set(id, { code, asked: [0], provenUntil: 0 });
  await client.type('Code from', code);
  await client.click('Check the code');
  expect(client.text()).toContain('This code is no longer valid. Press “Send another code”');
  await client.click('Send another code');
  // Reads the code anew, because the button has just had another one sent.
  await client.type('Code from', codeFor(client, 'unconfirmed'));
  await client.click('Check the code');
  await client.type('MPIN', demoPin);
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2c/index');
});

// The device is made here and handed to the client, so that the test can cut the connection after
// the first step, which needs it. The link must remain on the page: without a request, the form
// may not go on to the step for the code.
it('asks for no code without a connection', async () => {
  const device = new BrowserDevice();
  const client = new TestClient({ tenant: 'b2c', device });
  await client.open('/b2chome');
  await identify(client, 'learner');
  device.isOnline.set(false);
  await client.click('Forgot your MPIN?');
  expect(client.text()).toContain('Forgot your MPIN?');
  expect(client.text()).toContain('You are offline.');
});

// Both panels are on the page at once and each has its own user. The distributor gets as far as
// the MPIN before the investor asks for a code, so a mix-up of the two would show in the request.
it('sends each panel’s code to its own person', async () => {
  const client = await openPortal('INVESTOR', 'DISTRIBUTOR');
  const [investor, distributor] = client.element().querySelectorAll('app-mpin-panel');
  // Looks for the button inside one panel, since both have a Continue. It clicks the element
  // directly and therefore has to wait for the page to settle itself.
  const press = async (panel: Element | undefined, text: string) => {
    const buttons = [...(panel?.querySelectorAll('button') ?? [])];
    buttons.find(({ textContent }) => textContent.includes(text))?.click();
    await client.settle();
  };
  await enterNumbers(client, 'ARN', '123', '123456');
  await press(distributor, 'Continue');
  // Phones add a blank when they complete an address.
  await client.type('E-mail address', `${emailOf(client, 'learner')} `);
  await press(investor, 'Continue');
  await press(investor, 'Forgot');
  expect(client.text()).toContain('Forgot MPIN');
  // Exactly one request, with the address as the account has it: the blank that was typed at the
  // end is gone.
  expect(sentTo(client, b2cuser.requestOTP)).toMatchObject([
    { RequestedID: emailOf(client, 'learner') },
  ]);
});

// The back button reaches the page as an event on the document. The test sends it by hand and then
// waits for the question to appear.
it('asks with the phone’s back button before the app ends', async () => {
  const stored = { permissions: 'agree' };
  const client = new TestClient({ tenant: 'b2c', device: new TestPhone(), stored });
  await client.open('/b2chome');
  document.dispatchEvent(new Event('backbutton'));
  await client.settle();
  expect(client.text()).toContain('Are you sure you want to exit?');
});

// The MPIN is right and the server accepts it, but the account gives no key. Such a user may not
// stay: the app is left for /logout.
it('signs out whoever comes without a secret for his requests', async () => {
  const client = await openPortal('INVESTOR');
  // Has to be done before the sign-in, whose reply is made from the account.
  Object.assign(accountOf(client.world, 'b2c', 'learner'), { ssoKey: '' });
  await identify(client, 'learner');
  await client.type('MPIN', demoPin);
  await client.click('Sign in');
  expect(client.left).toEqual(['/logout']);
});

// Follows the numbers from the form to the server, into the session and back into the form. As an
// example, ARN 123 is padded to 0123 and sent as ARN-0123, and 42 for an RIA becomes IN0042; the
// EUIN 123456 gets an E in front.
it.each([
  ['ARN', '123', '123456', { ARN: 'ARN-0123', EUIN: 'E123456' }],
  ['RIA', '42', '420042', { ARN: 'IN0042', EUIN: 'E420042' }],
])('signs in a distributor by %s %s, and remembers him', async (kind, number, known, sent) => {
  const client = await openPortal('DISTRIBUTOR');
  await identifyByNumber(client, kind, number, known);
  expect(sentTo(client, b2cuser.signIn)).toMatchObject([{ ...sent, UserCode: '' }]);
  await client.type('MPIN', demoPin);
  await client.tick('Remember me');
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2c/index');
  // Compares by position: the ARN comes first in both lists, so the order of the keys in the table
  // matters.
  expect([stored(client, 'arn'), stored(client, 'euin')]).toEqual(Object.values(sent));
  expect(stored(client, 'arnName')).not.toBe('');
  expect([stored(client, 'couponCode'), stored(client, 'isCouponCode')]).toEqual(['', 'false']);
  await client.open('/logout');
  // Signing out removes the password but leaves the numbers, which the form needs for the next
  // visit.
  expect(stored(client, 'PassWord')).toBe('');
  await client.open('/b2chome');
  const values = [...client.element().querySelectorAll('input')].map(({ value }) => value);
  // The form shows the numbers without their prefixes, the first one still padded: 123 comes back
  // as 0123. The list also proves that the page has no further input at this step.
  expect(values).toEqual([number.padStart(4, '0'), known]);
});

// Country code, leading zero, hyphen and blanks all have to go, so that the same ten digits are
// left. They are sent in the field for the EUIN, which serves as the second identifier of whatever
// kind.
it.each(['+91 98765 00888', '09876500888', '98765-00888', '98765 00888'])(
  'knows a distributor by his mobile number, written as %s',
  async (typed) => {
    const client = await openPortal('DISTRIBUTOR');
    await client.choose('EuinType', 'Mobile No.');
    await identifyByNumber(client, 'ARN', '123', typed);
    expect(sentTo(client, b2cuser.signIn)).toMatchObject([{ EUIN: '9876500888' }]);
  },
);

// Covers a failure halfway: the MPIN is changed, but the request that completes the registration
// fails. The second press then has to sign in with the new MPIN without checking the code or
// changing the MPIN once more.
it('gives an adviser another MPIN for the code from his mail, and knows his number again', async () => {
  const client = await openPortal('DISTRIBUTOR');
  await client.choose('EuinType', 'Email ID');
  await identifyByNumber(client, 'RIA', '42', emailOf(client, 'adviser'));
  await client.click('Forgot your MPIN?');
  await client.type('Code from', codeFor(client, 'adviser'));
  await client.type('MPIN of four digits', '4242');
  await client.type('MPIN again', '4242');
  await client.tick('Remember me');
  // Fails one request only, so the second press gets through.
  client.world.faults.push({
    path: b2cRegister.validateregistrationotp,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2chome');
  await client.click('Sign in'); // the new MPIN is filled in already
  expect(location.pathname).toBe('/b2c/index');
  const RequestedID = emailOf(client, 'adviser');
  expect(sentTo(client, b2cuser.requestOTP)).toMatchObject([
    { RequestedID, Flag: 'ForgotPassword', Type: 'ForgotPassword' },
  ]);
  // One check of the code for two presses of the button, and likewise one change of the MPIN
  // below. The check names the type REGISTRATION although the code was requested for
  // ForgotPassword.
  expect(sentTo(client, b2cuser.validateOTP)).toMatchObject([
    { RequestedID, RequestedBy: 'USEREMAIL', Type: 'REGISTRATION' },
  ]);
  expect(sentTo(client, passwordmanagement.changePassword)).toHaveLength(1);
  await client.open('/logout');
  await client.open('/b2chome');
  const fields = client.element().querySelectorAll<HTMLInputElement>('form :is(select, input)');
  // He came by his e-mail address, but the form now offers his EUIN: the server has told it, and
  // readRemembered takes a stored value of E and a digit for an EUIN whatever kind was chosen.
  expect([...fields].map(({ value }) => value)).toEqual(['RIA', '0042', 'EUIN', '420042']);
});

// The server has mailed the code in answer to the first step, so the page may not request another.
// Choosing the MPIN also confirms the address, which is why the registration is completed by
// exactly one request.
it('lets a new distributor choose an MPIN for the code that is in his mail already', async () => {
  const client = await openPortal('DISTRIBUTOR');
  // Turns an ordinary account into a new one without an MPIN, before the first step asks the
  // server about it.
  Object.assign(accountOf(client.world, 'b2c', 'small-distributor'), { isNew: true, password: '' });
  await identifyByNumber(client, 'ARN', '123', emailOf(client, 'small-distributor'));
  expect(client.text()).toContain('ir*****ga@lighthouse.example');
  await client.type('Code from', codeFor(client, 'small-distributor'));
  await client.type('MPIN of four digits', '1234');
  await client.type('MPIN again', '1234');
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2c/index');
  expect(sentTo(client, b2cuser.requestOTP)).toEqual([]);
  expect(sentTo(client, b2cRegister.validateregistrationotp)).toHaveLength(1);
});

// After the code is accepted, the page has a welcome mail sent, and only then asks for the MPIN.
it('welcomes a distributor who confirms his registration', async () => {
  const client = await openPortal('DISTRIBUTOR');
  accountOf(client.world, 'b2c', 'small-distributor').isUnconfirmed = true;
  // A number of blanks counts as empty, so nothing is sent.
  await identifyByNumber(client, 'ARN', ' ', '123456');
  expect(sentTo(client, b2cuser.signIn)).toEqual([]);
  await identifyByNumber(client, 'ARN', '123', '123456');
  await client.type('Code from', codeFor(client, 'small-distributor'));
  await client.click('Check the code');
  const email = emailOf(client, 'small-distributor');
  // The mail takes the numbers without prefixes, 0123 and 123456, unlike the sign-in with ARN-0123
  // and E123456. The address serves as the user code too.
  const numbers = { ARN: '0123', EUIN: '123456', EmailID: email, UserCode: email };
  expect(sentTo(client, b2cRegister.sendEmail)).toMatchObject([
    { ...numbers, UserType: 'distributor', Password: '' },
  ]);
  await client.type('MPIN', demoPin);
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2c/index');
});

// A ticked coupon has to be valid before the session begins. The test then signs in another user
// without a coupon, who must not inherit the first one's code, name or logo.
it('takes a coupon that counts only, with its owner’s logo', async () => {
  const client = await openPortal('DISTRIBUTOR');
  await identifyByNumber(client, 'ARN', '123', '123456');
  await client.type('MPIN', demoPin);
  await client.tick('I have a coupon');
  await client.click('Sign in');
  expect(client.text()).toContain('Enter the coupon code');
  // An unknown coupon and an expired one get different answers, and neither lets the user in,
  // though his MPIN is right.
  for (const [code, answer] of [
    ['NOTHING', 'This coupon code is not valid'],
    ['SPRING & SUN', 'This coupon has expired.'],
  ] as const) {
    await client.type('Coupon code', code);
    await client.click('Sign in');
    expect(client.text()).toContain(answer);
    expect(client.get(AppSessionObject).isSignedIn()).toBe(false);
  }
  // The ampersand and the blank have to be encoded in the address of the request; a bare ampersand
  // would end the parameter after the R.
  await client.type('Coupon code', 'R&D 2026');
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2c/index');
  expect(stored(client, 'couponCode')).toBe('R&D 2026');
  // land stores the code of a coupon with a logo as the partner's name, so both values are the
  // same here.
  expect(stored(client, 'thirdPartyName')).toBe('R&D 2026');
  expect(client.element().innerHTML).toContain('/assets/20189/logo.svg');
  expect(client.requests.some(({ url }) => url.includes('CouponCode=R%26D%202026'))).toBe(true);
  // Another user signs in in another tab, while the form is still open here.
  const session = Object.entries(localStorage) as [string, string][];
  // The copy of the storage is taken before this line, with the session still whole. Without the
  // mark of a signed-in user, /b2chome shows the form again.
  client.get(EncryptedStorage).remove(enAppSession.hasLoggedIn);
  await client.open('/b2chome');
  // Puts the copied values back as they were, already encrypted, so they bypass EncryptedStorage.
  // The form now stands open over a session with a coupon.
  for (const [key, value] of session) localStorage.setItem(key, value);
  await identifyByNumber(client, 'RIA', '42', '420042');
  await client.type('MPIN', demoPin);
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2c/index');
  const left = ['couponCode', 'thirdPartyName', 'tpLogoUrl', 'isCouponCode'] as const;
  // land finds isCouponCode still 'true' and therefore clears the name and the logo, although the
  // new sign-in has no coupon.
  expect(left.map((key) => stored(client, key))).toEqual(['', '', '', 'false']);
  expect(client.element().innerHTML).not.toContain('/assets/20189/logo.svg');
});

// The refusal may not stick to the form: once the tick is removed, the same MPIN signs him in,
// without any typing.
it('lets a distributor in who does without his refused coupon', async () => {
  const client = await openPortal('DISTRIBUTOR');
  await identifyByNumber(client, 'ARN', '123', '123456');
  await client.type('MPIN', demoPin);
  await client.tick('I have a coupon');
  await client.type('Coupon code', 'NOTHING');
  await client.click('Sign in');
  expect(client.text()).toContain('This coupon code is not valid');
  await client.tick('I have a coupon');
  await client.click('Sign in');
  expect(location.pathname).toBe('/b2c/index');
});

// Uses slow replies to look at the form while it waits: the address can't be edited during the
// first step, and a button is disabled during the second.
it('lets nobody begin again, or change who he is, until the service has answered', async () => {
  const client = await openPortal('INVESTOR');
  const isClosed = (selector: string) => () => Boolean(client.element().querySelector(selector));
  // Status 200 with a delay makes the reply late, not wrong.
  const late = { path: b2cuser.signIn, times: 1, status: 200, delay: 300 };
  // Pushes a copy, so that the second use below begins with one time again, whatever has become of
  // the first object.
  client.world.faults.push({ ...late });
  // Not awaited yet, because the form has to be examined before the reply arrives.
  const identified = identify(client, 'learner');
  await expect.poll(isClosed('#userEmail[readonly]')).toBe(true);
  await identified;
  await client.type('MPIN', '9999');
  client.world.faults.push({ ...late });
  const answered = client.click('Sign in');
  await expect.poll(isClosed('button:disabled')).toBe(true);
  await answered;
  await expect.poll(() => client.text()).toContain('Entered Mpin is incorrect.');
  expect(isClosed('button:disabled')()).toBe(false);
});

// The sign-in button is disabled until the request for a code is answered, and must be usable
// again afterwards.
it('takes no code while another one is on its way', async () => {
  const client = await openPortal('INVESTOR');
  await identify(client, 'learner');
  const signIn = () => client.element().querySelector<HTMLButtonElement>('.ant-btn-primary');
  client.world.faults.push({ path: b2cuser.requestOTP, times: 1, status: 200, delay: 300 });
  const sent = client.click('Forgot your MPIN?');
  await expect.poll(() => signIn()?.disabled).toBe(true);
  await sent;
  await expect.poll(() => signIn()?.disabled).toBe(false);
});

// The tick counts as it was when the button was pressed. Removing it during the 300 milliseconds
// of waiting must neither skip the check of the coupon nor let the user in.
it('checks a coupon though its owner tries to take it back while he is being signed in', async () => {
  const client = await openPortal('DISTRIBUTOR');
  await identifyByNumber(client, 'ARN', '123', '123456');
  await client.type('MPIN', demoPin);
  await client.tick('I have a coupon');
  await client.type('Coupon code', 'NOTHING');
  client.world.faults.push({ path: b2cuser.signIn, times: 1, status: 200, delay: 300 });
  const answered = client.click('Sign in');
  await expect.poll(() => client.element().querySelector('button:disabled')).not.toBeNull();
  await client.tick('I have a coupon');
  await answered;
  await expect.poll(() => client.text()).toContain('This coupon code is not valid');
  expect(client.get(AppSessionObject).isSignedIn()).toBe(false);
});

// The numbers go along in the address, each encoded in base64. Splitting it gives an empty text
// and the page's name first, so the four values begin at index 2; 555 arrives there as ARN-0555.
it('leads an unknown distributor to his registration', async () => {
  const client = await openPortal('DISTRIBUTOR');
  await identifyByNumber(client, 'ARN', '555', '9876543210');
  expect(decodeURIComponent(location.pathname).split('/').slice(2).map(atob)).toEqual([
    'ARN-0555',
    'ref-undefined',
    '0',
    'E-9876543210',
  ]);
});

// Each step must be repeatable after a server error. A failed request for a code may not claim
// that one was sent, and asking again must not complain about the code field, which is still
// empty.
it('takes another try after a failure', async () => {
  const client = await openPortal('INVESTOR');
  client.world.faults.push({ path: b2cuser.signIn, times: 1, status: 500, delay: 0 });
  await identify(client, 'learner');
  expect(client.text()).toContain('Try again');
  await client.click('Continue');
  client.world.faults.push({ path: b2cuser.requestOTP, times: 1, status: 500, delay: 0 });
  await client.click('Forgot your MPIN?');
  expect(client.text()).not.toContain('We have sent a code');
  await client.click('Send another code');
  expect(client.text()).toContain('We have sent a code');
  expect(client.text()).not.toContain('OTP Required.');
});

// Neither of the two kinds has a panel here, so the page points to the company's sign-in instead.
// A partner's name from an earlier visit is dropped on opening.
it('shows no panel for employees, and drops the partner’s name', async () => {
  const client = new TestClient({
    tenant: 'b2c',
    stored: { tp: 'northline', [enAppSession.thirdPartyName]: encryptText('northline') },
  });
  tenantOf(client.world, 'b2c').settings['chkLoginWindowPopUpActivation'] = ['EMPLOYEE', 'NA'];
  await client.open('/b2chome');
  expect(client.text()).toContain('Sign in through your company');
  expect([localStorage.getItem('tp'), stored(client, 'thirdPartyName')]).toEqual(['', '']);
  expect(sentTo(client, b2cRegister.CouponCode)).toEqual([]);
});
