/*
 * Drives the portal's registration pages in a test client against the demo server, from the opened
 * address to the sign-in. The tests fill fields by their ids and press buttons by their words,
 * then check the page's text, the path and the bodies of the requests. Each test makes a client of
 * its own. Tenant settings are changed before the page is opened, and faults are queued before the
 * click that is to meet them.
 */
import { codesOf } from '#demo-server/subjects/sign-in/passwords';
import { accountNamed } from '#demo-server/subjects/sign-in/sign-in';
import { distributorLink } from '#protocol/sign-in/distributor-numbers';
import { b2cRegister, b2cuser, loginModule } from '#protocol/sign-in/paths';
import { TestClient } from '#testing/test-client';

/**
 * The first word stays as it is, since its index is 0. The others are encoded, so that a slash
 * within one can't split the path.
 */
const linkTo = (link: Parameters<typeof distributorLink>[0]) =>
  distributorLink(link)
    .map((word, i) => (i ? encodeURIComponent(word) : word))
    .join('/');
/**
 * Reads the code from the demo server's own records, by way of the account with this address. It
 * gives an empty text if there is no account or no code yet, so call it after the click that has
 * the code issued.
 */
const codeFor = ({ tenant }: TestClient, email: string) =>
  codesOf(tenant).get(accountNamed(tenant, email)?.person.id ?? 0)?.code ?? '';
/**
 * The bodies of the requests to a path, in the order they were made. An empty list proves that
 * nothing was sent.
 */
const sentTo = ({ requests }: TestClient, path: string) =>
  requests.filter(({ url }) => url.includes(path)).map(({ body }) => body);

/**
 * The keys are ids of elements, filled one after the other. Fields that aren't named keep their
 * values, so a test can correct a single field with a second call.
 */
async function fill(client: TestClient, values: Readonly<Record<string, string>>) {
  for (const [id, value] of Object.entries(values)) {
    await client.fill(`#${id}`, value);
  }
}

/**
 * Valid input for all fields but the state, which chooseState picks. The birthday is typed with
 * the day first, so this is 9 March. The last two entries must be equal, or the form reports that
 * the MPINs differ.
 */
const investor = {
  FirstName: 'José María',
  LastName: 'Ó Briain',
  MobileNumber: '9876543210',
  EmailID: 'jose_maria@mail.org',
  PinCode: '3011',
  birthday: '9/3/1990',
  NewPassword: '2468',
  OldPassword: '2468',
};

/**
 * The mode must be set before the page opens. With 'ON' the tests expect a registration without
 * codes, with the empty default one that asks for a code.
 */
async function openInvestor(mode = ''): Promise<TestClient> {
  const client = new TestClient({ tenant: 'b2c' });
  client.tenant.settings['rbtLoadMaintenanceMode'] = mode;
  await client.open('/b2cinvestorregistration');
  return client;
}

/**
 * Skips the first option and takes the second, whatever state that is.
 */
async function chooseState(client: TestClient) {
  const [, state] = client.element().querySelectorAll<HTMLOptionElement>('#state option');
  await client.choose('state', state?.value ?? '');
}

it('registers an investor, who confirms his address and comes back with his MPIN', async () => {
  const client = await openInvestor();
  // The ending "info" has four letters, so this click meets two faults at once: the address and
  // the state that wasn't chosen.
  await fill(client, { ...investor, EmailID: 'jose_maria@mail.info' });
  await client.click('Register');
  expect(client.text()).toContain('Choose your state');
  expect(client.text()).toContain('ends in two or three letters');
  await fill(client, { EmailID: 'jose+maria@mail.org' });
  expect(client.text()).toContain('without “+”');
  await fill(client, { EmailID: investor.EmailID });
  // The first click ended at the faults, so nothing may have been sent up to here, although the
  // address is valid by now.
  expect(sentTo(client, b2cRegister.register)).toEqual([]);
  await chooseState(client);
  await client.click('Register');
  expect(client.text()).toContain('OTP has been sent to the jose_maria@mail.org');
  expect(client.world.outbox).toHaveLength(1);
  const [sent] = sentTo(client, b2cRegister.register) as { Date: string }[];
  expect(sent).toMatchObject({ UserType: 'investor', IsSSO: false, Password: '2468', ARN: '' });
  // The page sends noon in local time, so the day stays the same in UTC. At an offset of +05:30,
  // for example, noon is 06:30 UTC, still on 9 March.
  expect(new Date(sent?.Date ?? '').toISOString()).toContain('1990-03-09');
  // The code belongs to one address. Another address hides the step for the code, and typing the
  // first one again brings it back without a second registration.
  await fill(client, { EmailID: 'other@mail.org' });
  expect(client.text()).not.toContain('Check the code');
  await fill(client, { EmailID: investor.EmailID });
  await client.type('Code from', codeFor(client, investor.EmailID));
  await client.click('Check the code');
  expect(location.pathname).toBe('/b2c/index');
});

it('keeps asking for the code when another one is refused', async () => {
  const client = await openInvestor();
  await chooseState(client);
  await fill(client, investor);
  // Only the separate request for a code fails, and only once. The registration before it succeeds
  // and issues a code too, so the page must go on asking for it.
  client.world.faults.push({ path: b2cuser.requestOTP, times: 1, status: 500, delay: 0 });
  await client.click('Register');
  expect(client.text()).toContain('Something went wrong');
  const id = accountNamed(client.tenant, investor.EmailID)?.person.id ?? 0;
  const issued = codesOf(client.tenant).get(id);
  const earlier = Date.now() - 60_000;
  // Three requests a minute ago are written into the record, so that the next one exceeds the
  // limit. The copy keeps the code itself, which must still be accepted below.
  if (issued) codesOf(client.tenant).set(id, { ...issued, asked: [earlier, earlier, earlier] });
  await client.click('Send another code');
  expect(client.text()).toContain('Maximum number for OTP request has been exceed.');
  // The MPIN is locked only while a code counts as sent, so this shows that the refusal didn't
  // undo that.
  expect(client.element().querySelector<HTMLInputElement>('#NewPassword')?.readOnly).toBe(true);
  await client.type('Code from', codeFor(client, investor.EmailID));
  await client.click('Check the code');
  expect(location.pathname).toBe('/b2c/index');
});

it('says whose address is taken, and leads to the sign-in', async () => {
  const client = await openInvestor();
  await chooseState(client);
  await fill(client, { ...investor, EmailID: 'per_erik@holm.org' });
  await client.click('Register');
  expect(client.text()).toContain('Email ID already exists.');
  expect(client.element().querySelector('a[href="/b2chome"]')).not.toBeNull();
});

it('signs an investor in at once where the tenant does without codes', async () => {
  const client = await openInvestor('ON');
  await chooseState(client);
  // The missing postal code makes the form invalid, yet the state is chosen, so the page quietly
  // tries a sign-in. Nothing was registered before, hence the empty password in that request.
  await fill(client, { ...investor, PinCode: '' });
  await client.click('Register');
  expect(sentTo(client, b2cuser.signIn)).toMatchObject([{ Password: '' }]);
  expect(client.text()).toContain('Please fill in what is missing');
  expect(location.pathname).toBe('/b2cinvestorregistration');
  await fill(client, investor);
  await client.click('Register');
  expect(location.pathname).toBe('/b2c/index');
  expect(sentTo(client, b2cuser.validateOTP)).toEqual([]);
});

it('registers the distributor of a link, at once where the tenant does without codes', async () => {
  const client = new TestClient({ tenant: 'b2c' });
  client.tenant.settings['rbtLoadMaintenanceMode'] = 'ON';
  await client.open(linkTo({ kind: 'ARN', number: '777', identifier: '777001' }));
  expect(client.text()).toContain('Meyer Advice');
  expect(client.text()).toContain('Known as a distributor');
  expect(sentTo(client, loginModule.getTempData)).toEqual([]);
  // Three digits are one too few for an MPIN, so the first click must be refused.
  await fill(client, { EmailID: 'olga@meyer-advice.example', Password: '135' });
  await client.click('Register');
  expect(client.text()).toContain('Please Enter 4 digit M-PIN');
  await fill(client, { EUIN: 'E 777001', Password: '1357' });
  await client.click('Register');
  expect(location.pathname).toBe('/b2c/index');
  // The list must match in length as well, so there was exactly one sign-in. The space typed
  // within the EUIN is gone from the request.
  expect(sentTo(client, b2cuser.signIn)).toMatchObject([{ EUIN: 'E777001' }]);
});

it('takes what the company has told before, and signs the distributor in', async () => {
  const client = new TestClient({ tenant: 'b2c' });
  // These links carry their words in base64, whose "=", "+" and "/" have a meaning in addresses
  // and so are encoded again. '0', for example, becomes "MA==" and then "MA%3D%3D".
  const words = ['ARN-0888', 'ref-42', '0', 'E-888001'].map(btoa).map(encodeURIComponent);
  await client.open(`/b2cdistributor/${words.join('/')}`);
  expect(client.text()).toContain('Quay Partners');
  await fill(client, { Password: '1357' });
  await client.click('Send me a code');
  await client.type('Code from', codeFor(client, 'paolo@quay-partners.example'));
  // The MPIN can still be changed after the code was sent. Five digits must hold back the check of
  // the code, and the code typed before is still there once the MPIN is corrected.
  await fill(client, { Password: '13579' });
  await client.click('Check the code');
  expect(sentTo(client, b2cuser.validateOTP)).toEqual([]);
  await fill(client, { Password: '1357' });
  await client.click('Check the code');
  expect(location.pathname).toBe('/b2c/index');
  expect(sentTo(client, b2cRegister.sendEmail)).toMatchObject([{ UserType: 'distributor' }]);
});

it('keeps the letters of an adviser’s number', async () => {
  const client = new TestClient({ tenant: 'b2c' });
  await client.open(linkTo({ kind: 'RIA', number: 'A42000', identifier: '420042' }));
  const asked = client.requests.filter(({ url }) =>
    url.includes(b2cRegister.getDistributorDetails),
  );
  // The number from the link is looked up with "IN" before it, and its "A" is kept. The exact
  // match also shows that nothing follows it in the address.
  expect(asked.map(({ url }) => url.split('SearchValue=')[1])).toEqual(['INA42000']);

  const words = ['ARN-A42001', 'ref-43', '1', 'E-420043'].map(btoa).map(encodeURIComponent);
  await client.open(`/b2cdistributor/${words.join('/')}`);
  expect(client.text()).toContain('Lindt Advisers');
  expect(client.element().querySelector<HTMLInputElement>('#ARN')?.value).toBe('A42001');
});

it('opens the form for a damaged link, and says that a number is unknown', async () => {
  const client = new TestClient({ tenant: 'b2c' });
  // Neither "%" (written as %25) nor "!" occurs in base64, so these words can't be decoded, and
  // the number has to be typed.
  await client.open('/b2cdistributor/%25/!/x/y');
  await fill(client, { ARN: '5' });
  expect(client.text()).toContain('There is no account with this number');
  // The typed 5 is filled up to four digits for the search.
  expect(client.requests.at(-1)?.url).toContain('SearchValue=ARN-0005');
});

it('keeps the attachment of a message until it has arrived', async () => {
  const client = await openInvestor();
  await fill(client, investor);
  await client.click('Use the details above');
  await fill(client, { speakUpMessage: 'Which number <b>is meant?' });
  const file = new File(['text'], 'note.txt', { type: 'text/plain' });
  // A plain event has no dataTransfer, so one is attached to it. The client doesn't wait for
  // events dispatched directly, hence the call of settle after it.
  const drop = Object.assign(new Event('drop', { cancelable: true }), {
    dataTransfer: { files: [file] },
  });
  client.element().querySelector('app-speak-up .file')?.dispatchEvent(drop);
  await client.settle();
  // Used twice, first with a failing status and then with a refusal in words. Neither may empty
  // the form, since the third click sends the same message and file without filling anything in
  // again.
  const fault = { path: b2cRegister.speakUp, times: 1, delay: 0 };
  client.world.faults.push({ ...fault, status: 500 });
  await client.click('Send the message');
  expect(client.text()).toContain('Something went wrong');
  client.world.faults.push({ ...fault, status: 200, says: 'The message was not sent' });
  await client.click('Send the message');
  expect(client.element().querySelector('.ant-alert-error')?.textContent).toContain('not sent');
  await client.click('Send the message');
  expect(client.text()).toContain('Thank you.');
  expect(sentTo(client, b2cRegister.speakUp).at(-1)).toMatchObject({
    FirstName: 'José María',
    Speakup: 1,
    FilePath: expect.stringContaining('note.txt') as string,
    TimeZone: expect.stringMatching(/^[+-]\d\d:\d\d$/) as string,
  });
  // The message goes into a mail, where the typed tag must appear as text.
  expect(client.world.outbox.at(-1)?.body).toContain('&lt;b>');
});

it('says of a message that nobody answers that it may have arrived', async () => {
  const client = await openInvestor();
  await fill(client, investor);
  await client.click('Use the details above');
  await fill(client, { speakUpMessage: 'Is anybody there?' });
  const fault = { path: b2cRegister.speakUp, times: 1, status: 200, delay: 90_000 };
  client.world.faults.push(fault);
  const timers = ['setInterval', 'clearInterval', 'setTimeout', 'clearTimeout'] as const;
  // Must come before the click, so that the timers of the request are faked as well. Only these
  // four functions are replaced, and the clock also moves on by itself, so waits elsewhere can
  // end.
  vi.useFakeTimers({ toFake: [...timers], shouldAdvanceTime: true });
  // Not awaited yet, since the answer takes 90 seconds of a clock that the next lines move. After
  // one second the form must be locked, and after 61 the page must have given up waiting.
  const sending = client.click('Send the message');
  await vi.advanceTimersByTimeAsync(1000);
  expect(client.element().querySelector('#speakUpMessage')?.closest('[inert]')).not.toBeNull();
  await vi.advanceTimersByTimeAsync(60_000);
  await sending;
  vi.useRealTimers();
  expect(client.text()).toContain('it may still have worked');
});
