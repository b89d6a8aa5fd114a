/*
 * Walks a test client through the tenant's registration form and sign-in page, against a demo
 * server whose whole state is in a `world` object. Tests reach into that world from both sides:
 * they change accounts, field definitions or faults before a step, and read stored codes and
 * passwords after it, in place of opening a mail. The usual path is the form, then a code, then a
 * password, then the start page. Changes to the world have to come before the request that they
 * should affect, and a fault with `times: 1` is used up by the first request on its path.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { outsideOf } from '#demo-server/outside/memory';
import { codesOf } from '#demo-server/subjects/sign-in/passwords';
import { definitionsOf } from '#demo-server/subjects/users/definitions';
import { AppSessionObject } from '#core/app-session-object';
import { demoPassword } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import { enAppSession } from '#protocol/session-keys';
import { codeReplies } from '#protocol/sign-in/one-time-code';
import { passwordmanagement } from '#protocol/sign-in/paths';
import { addmodifyuser, addModifyUserFields } from '#protocol/users/paths';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

/**
 * Tells who is signed in, by the user code in the client's session rather than by what the page
 * shows.
 */
const userCode = (client: TestClient) => client.get(AppSessionObject).text(enAppSession.UserCode);

/**
 * Starts at the sign-in page, as a visitor would. A test that needs other field definitions passes
 * a world that it has already changed, because the form is open when this returns.
 */
async function openSignUp(world = newWorld()): Promise<TestClient> {
  const client = new TestClient({ tenant: 'signup', world });
  await client.open('/login');
  await client.click('Register');
  return client;
}

/** Fills in all fields except the name. */
async function fillRest(client: TestClient, email = 'ada@palm.example'): Promise<void> {
  await client.type('Email ID', email);
  await client.choose('CountryCode', '+94');
  await client.type('Mobile Number', '612345678');
  // The state comes before the city, as the cities offered depend on it.
  await client.choose('State', 'Southern Province');
  await client.choose('City', 'Galle');
  await client.click('Send me a code');
}

it('registers a visitor: details, the code from the mail, the password from the message', async () => {
  const client = await openSignUp();
  const { world } = client;
  await client.type('Full Name', 'Ada Berg');
  await client.type('Email ID', 'ada@palm.example');
  await client.choose('CountryCode', '+94');
  // Letters are dropped while typing, so `1two345` leaves `1345`. Those four digits are fewer than
  // the eight required, which brings up the message.
  await client.type('Mobile Number', '1two345');
  await client.click('Send me a code');
  expect(client.text()).toContain('Write 8 to 10 digits');
  expect(client.element().querySelector<HTMLInputElement>('#MobileNumber')?.value).toBe('1345');
  // The leading zero is dropped when the country code is put in front: `+94` and `0612345678` are
  // stored as `+94612345678`.
  await client.type('Mobile Number', '0612345678');
  // A first state and city are chosen and then replaced, so the list of cities has to follow the
  // second state. With the old list, Galle couldn't be chosen.
  await client.choose('State', 'Western Province');
  await client.choose('City', 'Colombo');
  await client.choose('State', 'Southern Province');
  await client.choose('City', 'Galle');
  await client.click('Send me a code');
  // The address is shown masked: of `ada`, the first and last letters remain.
  expect(client.text()).toContain('a*a@palm.example');

  // The account exists on the server as soon as the code is asked for, before the visitor has
  // entered it. The steps below rely on that to look up the code and the password.
  const account = accountOf(world, 'signup', 'ada@palm.example');
  expect(account.person.MobileNumber).toBe('+94612345678');
  const sent = client.requests.find(({ url }) => url.endsWith(addmodifyuser.addmodifyuser));
  expect(sent?.body).toMatchObject({ userMasterDataIDs: '902,912,922~GUEST', ref_User_ID: 0 });

  const code = codesOf(client.tenant).get(account.person.id)?.code ?? '';
  await client.type('Code from', code); // checked as soon as it has six digits
  await client.type('Password', account.password);
  await client.click('Sign up');
  await client.click('Start');
  expect(userCode(client)).toBe('ada@palm.example');
  expect(location.pathname).toBe('/b2b/index');

  await client.open('/logout');
  const remembers = client.element().querySelector<HTMLInputElement>('[type=checkbox]');
  expect(remembers?.checked).toBe(true);
});

it('sends people who are registered to the sign-in', async () => {
  const client = await openSignUp();
  const account = accountOf(client.world, 'signup', 'learner');
  // The number is stored in its full form, with country code and without the zero. The visitor
  // types `0771234567` further down, so the two match only if the form converts the number before
  // the check.
  account.person = { ...account.person, MobileNumber: '+94771234567' };
  await client.type('Email ID', account.person.Email);
  const message = 'User already registered with this Email ID';
  expect(client.text()).toContain(message);
  await client.type('Full Name', 'Ada Berg'); // sends no further request
  // Counts the checks of single values. The address caused one, and the name typed after it must
  // not add a second.
  const checks = client.requests.filter(({ url }) =>
    url.endsWith(addModifyUserFields.CheckUserFieldValue),
  );
  expect(checks).toHaveLength(1);
  await client.type('Email ID', 'ada@palm.example');
  expect(client.text()).not.toContain(message);
  await client.choose('CountryCode', '+94');
  await client.type('Mobile Number', '0771234567');
  expect(client.text()).toContain('User already registered with this Mobile No.');

  // Leaving a form with entries asks first. Cancelling has to keep what was typed, and only
  // confirming removes the form.
  await client.click('Back to sign-in');
  expect(client.text()).toContain('isn’t saved');
  await client.click('Cancel');
  const name = client.element().querySelector<HTMLInputElement>('#FullName');
  expect(name?.value).toBe('Ada Berg');
  await client.click('Back to sign-in');
  await client.click('Leave');
  expect(client.element().querySelector('#FullName')).toBeNull();
});

it('sends them there though the check of the address has failed while they typed', async () => {
  const client = await openSignUp();
  const path = addModifyUserFields.CheckUserFieldValue;
  // One request for a check fails with 503. The name causes no check with this tenant's
  // definitions, so the failure hits the check of the address. The form then has to find out by
  // itself that the address is taken, before it sends the registration.
  client.world.faults.push({ path, times: 1, status: 503, delay: 0 });
  await client.type('Full Name', 'Ana Lindqvist');
  const { Email } = accountOf(client.world, 'signup', 'learner').person;
  await fillRest(client, Email);
  expect(client.text()).toContain('User already registered with this Email ID');
  expect(client.requests.some(({ url }) => url.endsWith(addmodifyuser.addmodifyuser))).toBe(false);
});

it('lets people register whom somebody has only entered', async () => {
  const client = await openSignUp();
  const account = accountOf(client.world, 'signup', 'learner');
  // The same address as in the tests above, but with this flag on the account it doesn't count as
  // registered.
  account.isNew = true;
  await client.type('Email ID', account.person.Email);
  expect(client.text()).not.toContain('already registered');
});

it('tells of a value that somebody has already, and lets the visitor go on', async () => {
  const world = newWorld();
  const fields = definitionsOf(tenantOf(world, 'signup'));
  const ownValue = { isDuplicateAllowed: true, viewOnRegisterPage: true };
  // Both fields get `isDuplicateAllowed`, under which a value in use brings a notice without
  // blocking the form. The records are copied, and the new list is put in place before the form
  // opens.
  fields.definitions = fields.definitions.map((one) =>
    ['Full Name', 'Passport number'].includes(one.name)
      ? { ...one, record: { ...one.record, ...ownValue } }
      : one,
  );
  const client = await openSignUp(world);
  // Sends the `change` event that a browser fires when the visitor leaves a changed field, then
  // waits for the client to settle.
  const enter = async (text: string, id = 'FullName') => {
    await client.fill(`#${id}`, text);
    const field = client.element().querySelector(`#${id}`);
    field?.dispatchEvent(new Event('change', { bubbles: true }));
    await client.settle();
  };
  const message = 'User already registered, please login through Sign-in';
  const fault = { path: addModifyUserFields.CheckUserFieldValue, times: 1, status: 200, delay: 0 };
  // Whether the service finds nobody, can't tell, or isn't asked.
  for (const [corrected, says] of [['Ada Berg'], ['Ada Berg', 'Please try again later'], ['']]) {
    await enter(accountOf(world, 'signup', 'learner').person.full_name);
    // The good result for this second field must not clear the notice that belongs to the name.
    await enter('AB12345', 'Passportnumber'); // nobody has this one
    expect(client.text()).toContain(message);
    // Added only now, after the checks of both fields, so that its single use falls on the
    // corrected name.
    if (says) world.faults.push({ ...fault, says });
    await enter(corrected ?? '');
    expect(client.text()).not.toContain(message);
  }

  // The notice stays a notice: with a name in use, the form still goes on to the code.
  await enter(accountOf(world, 'signup', 'learner').person.full_name);
  await fillRest(client);
  expect(client.text()).toContain('a*a@palm.example');
});

it('says nothing of a value at the sign-in, whose visitor has left the form', async () => {
  const world = newWorld();
  const fields = definitionsOf(tenantOf(world, 'signup')).definitions;
  const name = fields.find((one) => one.name === 'Full Name');
  Object.assign(name?.record ?? {}, { isDuplicateAllowed: true });
  const client = await openSignUp(world);
  const path = addModifyUserFields.CheckUserFieldValue;
  // Holds back the reply to the check for a second, long enough for the visitor to leave the form
  // before it arrives.
  world.faults.push({ path, times: 1, status: 200, delay: 1000 });
  await client.type('Full Name', accountOf(world, 'signup', 'learner').person.full_name);
  const field = client.element().querySelector('#FullName');
  field?.dispatchEvent(new Event('change', { bubbles: true }));
  // Not awaited, because the click leads to a question that the test itself has to answer while
  // the check is still under way.
  void client.click('Back to sign-in');
  const { questions } = client.get(ConfirmDialogService);
  await expect.poll(questions).toHaveLength(1);
  questions()[0]?.answer(true);
  await client.settle();
  expect(client.element().querySelector('#FullName')).toBeNull();
  expect(client.text()).not.toContain('already registered');
});

it('takes the code of an earlier mail when no more are sent', async () => {
  const client = await openSignUp();
  const { limit: says } = codeReplies;
  const path = passwordmanagement.passwordRecovery;
  // The request for a code gets status 200 with the text for the limit, so the form has to
  // recognise the refusal by the text and not by the status.
  client.world.faults.push({ path, times: 1, status: 200, delay: 0, says });
  await client.type('Full Name', 'Ada Berg');
  await fillRest(client);
  expect(client.text()).toContain('Too many codes were asked for');
  const { id } = accountOf(client.world, 'signup', 'ada@palm.example').person;
  // If no code were stored, the empty text would leave the step open and the last expectation
  // would fail.
  await client.type('Code from', codesOf(client.tenant).get(id)?.code ?? '');
  expect(client.text()).not.toContain('Code from');
});

// Each row gives the user's type, the password that the outside service holds, and the user code
// expected after signing in with `demoPassword`. An internal user gets in only if the outside
// password is the same. For a guest it doesn't matter, and the expected code is the mail address
// instead of the third value.
it.each([
  ['Guest', 'Another1x', 'learner'],
  ['Internal', demoPassword, 'learner'],
  ['Internal', 'Another1x', ''],
])('signs in a user of the type %s whose own service has %s: "%s"', async (type, own, name) => {
  const world = newWorld();
  const account = accountOf(world, 'signup', 'learner');
  const row = { UserMaster_Name: 'UserType', UserMasterData_Name: type, Sequence: 9 };
  // Replaces the whole list, so the type from the row is the only master that the user has.
  account.person = {
    ...account.person,
    UserMasters: [{ ...row, Ref_UserMaster_ID: 90, Ref_UserMasterData_ID: 900 }],
  };
  outsideOf(world).passwords.set(account.person.id, own);
  const client = new TestClient({ tenant: 'signup', world });
  await client.open('/login');
  await client.type('Username', account.person.Email);
  await client.type('Password', demoPassword);
  await client.click('Sign in');
  expect(userCode(client)).toBe(type === 'Guest' ? account.person.Email : name);
});
