/*
 * Runs errands that need no sign-in through the whole app against the demo server, while something
 * changes behind the open page. A table gives each errand its tenant, first page, steps and a
 * check of the outcome, which looks at the page, its address or the server's accounts. The tests
 * open the page first, then store a session as another tab would, or change the tenant's key, and
 * only then run the steps. This order matters, as a page opened after the change would start with
 * the new state and prove nothing.
 */
import { codesOf } from '#demo-server/subjects/sign-in/passwords';
import { outsideOf } from '#demo-server/outside/memory';
import { accountNamed } from '#demo-server/subjects/sign-in/sign-in';
import type { TenantKind } from '#demo-server/world';
import { enAppSession } from '#protocol/session-keys';
import { chooseFile } from '#testing/choose-file';
import { accountOf } from '#testing/signed-calls';
import { signedIn } from '#testing/signed-in';
import { TestClient } from '#testing/test-client';

/**
 * Typed into the form and later compared with the account on the server, so both sides must use
 * this one value.
 */
const fresh = 'Lighthouse7';
const newcomer = 'ada@mail.org';

/**
 * An errand gets only the client, so that it can run in whatever state a test has put the page and
 * the server.
 */
interface Errand {
  readonly tenant: TenantKind;
  readonly page: string;
  readonly run: (client: TestClient) => Promise<void>;
  /** Whether the visitor has got what he came for. */
  readonly isDone: (client: TestClient) => boolean;
}

/**
 * Reads the code from the server's memory in place of a mailbox, so it has to come after the click
 * that sends the code. A name without an account is looked up as id 0, and without a code an empty
 * text is typed, which lets the errand fail at its check.
 */
async function enterCode(client: TestClient, name: string) {
  const id = accountNamed(client.tenant, name)?.person.id ?? 0;
  await client.type('Code from', codesOf(client.tenant).get(id)?.code ?? '');
}

async function choosePassword(client: TestClient) {
  await client.type('New password', fresh);
  await client.type('New password again', fresh);
  await client.click('Save the password');
}

/**
 * Takes a user name or an e-mail address, since both the field and the lookup of the code are
 * given the same text.
 */
async function setForgotten(client: TestClient, name: string) {
  await client.type('Username', name);
  await client.click('Send me a code');
  await enterCode(client, name);
  await client.click('Check the code');
  await choosePassword(client);
}

/**
 * Asks the server and not the page, so a message of success without a stored password doesn't
 * pass.
 */
const hasNewPassword: Errand['isDone'] = ({ tenant }) =>
  accountNamed(tenant, 'learner')?.password === fresh;

/** What people do who aren't signed in. */
const errands: Readonly<Record<string, Errand>> = {
  'a new password, by name': {
    tenant: 'b2b',
    page: '/passwordmanagement',
    run: (client) => setForgotten(client, 'learner'),
    isDone: hasNewPassword,
  },
  'a new password, by the tenant’s fields': {
    tenant: 'b2b',
    page: '/forgotpassword',
    run: (client) => setForgotten(client, accountOf(client.world, 'b2b', 'learner').person.Email),
    isDone: hasNewPassword,
  },
  'a registration with the tenant’s fields': {
    tenant: 'signup',
    page: '/login',
    async run(client) {
      await client.click('Register');
      await client.type('Full Name', 'Ada Berg');
      await client.type('Email ID', newcomer);
      await client.choose('CountryCode', '+94');
      await client.type('Mobile Number', '612345678');
      await client.choose('State', 'Southern Province');
      await client.choose('City', 'Galle');
      await client.click('Send me a code');
      await enterCode(client, newcomer);
    },
    isDone: (client) => client.text().includes('Sign up'),
  },
  'a registration by address': {
    tenant: 'b2b',
    page: '/login',
    async run(client) {
      await client.click('Register');
      await client.type('E-mail address', newcomer);
      await client.type('First name', 'Ada');
      await client.type('Last name', 'Berg');
      await client.choose('State', '911');
      await client.choose('City', '921');
      await client.click('Send me a code');
      await enterCode(client, newcomer);
      await client.click('Check the code');
      await client.type('MPIN of four digits', '1234');
      await client.type('MPIN again', '1234');
      await client.click('Register');
    },
    // The MPIN chosen at the registration is stored as the account's password.
    isDone: ({ tenant }) => accountNamed(tenant, newcomer)?.password === '1234',
  },
  'a registration at the portal': {
    tenant: 'b2c',
    page: '/b2cinvestorregistration',
    async run(client) {
      // Skips the first option and takes the value of the second. The portal's list is read from
      // the page, so no name of a state has to be known here.
      const [, state] = client.element().querySelectorAll<HTMLOptionElement>('#state option');
      await client.choose('state', state?.value ?? '');
      const typed = { FirstName: 'Ada', LastName: 'Berg', MobileNumber: '9876543210' };
      const more = { EmailID: newcomer, PinCode: '3011', birthday: '9/3/1990' };
      const pins = { NewPassword: '2468', OldPassword: '2468' };
      // The keys are the ids of the fields: `FirstName: 'Ada'` fills `#FirstName`. They are filled
      // in the order written, so the new PIN comes before its repetition in `OldPassword`.
      for (const [id, value] of Object.entries({ ...typed, ...more, ...pins })) {
        await client.fill(`#${id}`, value);
      }
      await client.click('Register');
      await enterCode(client, newcomer);
      await client.click('Check the code');
    },
    isDone: () => location.pathname === '/b2c/index',
  },
  'an answer to a message with an attachment': {
    tenant: 'b2c',
    page: '/b2cinvestorregistration',
    async run(client) {
      const sender = { FirstName: 'Ada', LastName: 'Berg', MobileNo: '9876543210' };
      const typed = { ...sender, EmailID: newcomer, Message: 'Which number is meant?' };
      // The ids here carry a prefix, as in `#speakUpEmailID`, which tells them from the fields of
      // the registration on the same page.
      for (const [name, text] of Object.entries(typed)) await client.fill(`#speakUp${name}`, text);
      await chooseFile(client, new File(['text'], 'note.txt', { type: 'text/plain' }));
      await client.click('Send the message');
    },
    isDone: (client) => client.text().includes('Thank you.'),
  },
  'the confirmation of his address': {
    tenant: 'b2b',
    page: '/login',
    async run(client) {
      const { id } = accountOf(client.world, 'b2b', 'learner').person;
      // Must be set before the address is opened, as `abc` means nothing to the server until it is
      // tied to the learner's id.
      outsideOf(client.world).confirmations.set('abc', id);
      await client.open('/mailconfirmation/abc');
    },
    isDone: (client) => client.text().includes('confirmed'),
  },
};

/**
 * Browsers send a `storage` event only to other documents than the one that wrote. The test writes
 * from the page itself, so it has to send the event by hand.
 */
function signInElsewhere({ tenant, world }: TestClient, user: string) {
  const session = signedIn(world, tenant.kind, user);
  for (const [key, value] of Object.entries(session)) localStorage.setItem(key, value);
  dispatchEvent(new StorageEvent('storage', { key: String(enAppSession.UserCode) }));
}

// Gives two rows for each errand: seven errands make fourteen tests. The outdated session is the
// manager's, so changing his password leaves the learner's, which some errands check, alone.
it.each(
  Object.keys(errands).flatMap((name) => [
    [name, 'learner', 'valid'],
    [name, 'manager', 'outdated'],
  ]),
)('gives a visitor %s beside a session of %s that is %s', async (name, user, state) => {
  const { isDone, page, run, tenant } = errands[name] as Errand;
  const client = new TestClient({ tenant });
  await client.open(page);
  signInElsewhere(client, user);
  const account = accountOf(client.world, tenant, user);
  // Comes after the session was stored, so that the session still rests on the former values.
  if (state === 'outdated') account.password = account.ssoKey = 'another';
  await client.settle();
  await run(client);
  // The second argument is printed on failure and shows what the page said last.
  expect(isDone(client), client.text()).toBe(true);
});

it.each(Object.keys(errands))(
  'gives a visitor %s though the tenant’s key has changed since the page opened',
  async (name) => {
    const { isDone, page, run, tenant } = errands[name] as Errand;
    const client = new TestClient({ tenant });
    await client.open(page);
    // Changed on the server only, while the page still holds the settings that it loaded on
    // opening.
    client.tenant.settings['txtAPPKEY'] = 'the key of today';
    await run(client);
    expect(isDone(client), client.text()).toBe(true);
  },
);

it('gives a new password also when one session has followed another since the page opened', async () => {
  // Here the page itself opens with a session, which another user's then replaces, unlike in the
  // table's tests, where the page opens without one.
  const client = new TestClient({ user: 'manager' });
  await client.open('/forgotpassword');
  signInElsewhere(client, 'veteran');
  await client.settle();
  await setForgotten(client, accountOf(client.world, 'b2b', 'learner').person.Email);
  expect(hasNewPassword(client), client.text()).toBe(true);
});
