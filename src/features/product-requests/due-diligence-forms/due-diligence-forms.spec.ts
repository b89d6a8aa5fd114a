/*
 * Drives the due-diligence forms through a test client, by the texts that a user would see and
 * click. The tests cover filing a new request, the warning before entries are lost, a full device
 * and a third party's questionnaire. Several of them look into `localStorage`, where submitted
 * answers are kept, or make it fail.
 */
import { LoginService } from '#core/login.service';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

async function open(address: string) {
  const client = new TestClient({ user: 'cm', tenant: 'calculator' });
  await client.open(address);
  return client;
}
async function goOn(client: TestClient, times: number) {
  for (let i = 0; i < times; i++) await client.click('Continue');
}

// A test that fails before its own `mockRestore` would otherwise leave `setItem` throwing for
// those after it.
afterEach(() => vi.restoreAllMocks());

it('files a request once, keeps it unreadable, and forgets it with the sign-out', async () => {
  const client = await open('/b2b/initiator/newdd');
  expect(client.text()).toContain('It isn’t sent to anybody.');
  await goOn(client, 1);
  await client.type('Full legal name', 'Nordlicht Guss');
  await client.click('Previous');
  await goOn(client, 1);
  expect(client.element().querySelector<HTMLInputElement>('[id$="3rdParty"]')?.value).toBe(
    'Nordlicht Guss',
  );
  // Leads from the second step to the sixth and last, where the open points are listed. The legal
  // name is missing from them because it was entered, the extension because it is optional.
  await goOn(client, 4);
  expect(client.text()).toContain('Direct line, Mobile phone, Country, City');

  // Marks where the log of requests stands, so that the check below covers just what is sent from
  // the submission on.
  const before = client.requests.length;
  await client.click('Submit');
  expect(client.text()).toContain('Your request is filed');
  await client.click('Due-diligence requests');
  expect(location.pathname).toBe('/b2b/initiator');
  expect(client.element().querySelector('tbody tr')?.textContent).toContain('Nordlicht Guss');
  await client.click('My requests');
  expect(client.element().querySelectorAll('tbody tr')).toHaveLength(6);
  expect(JSON.stringify(client.requests.slice(before))).not.toContain('Nordlicht');
  // Word characters and "=" only: plain JSON would fail here by its quotes and braces.
  expect(localStorage.getItem('dueDiligence')).toMatch(/^[\w=]+$/);

  await client.get(LoginService).logout();
  expect(localStorage.getItem('dueDiligence')).toBeNull();
});

it('asks before a day goes that nobody could read', async () => {
  const client = await open('/b2b/initiator/newdd');
  expect(warnsOfLoss()).toBe(false);
  // February has no 31st, so the form gets no valid day from this, yet the typed text has to count
  // as something to lose.
  await client.fill('[id="level1.dateOfRequest"]', '31/02/2027');
  expect(warnsOfLoss()).toBe(true);
});

it('keeps the form when the device has no room', async () => {
  const client = await open('/b2b/compliancehead/newdd');
  await goOn(client, 5);
  // The spy sits on the prototype, from which `localStorage` inherits `setItem`.
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('No room', 'QuotaExceededError');
  });
  await client.click('Submit');
  expect(client.text()).not.toContain('is filed');
  expect(client.text()).toContain('Step 6 of 6');
  // With room again, the same form has to go through without being filled in anew.
  full.mockRestore();
  await client.click('Submit');
  expect(client.text()).toContain('is filed');
});

it('keeps a third party’s answers, with exactly the rows that it left', async () => {
  const client = await open('/b2b/thirdparty');
  await goOn(client, 2);
  const chooser = client.element().querySelector('input[type=file]') as HTMLInputElement;
  const files = ['register.pdf', 'translation.pdf'].map((name) => new File([], name));
  // A script can't assign a plain array to a chooser's `files`, so an own property hides the
  // built-in one. Two files are offered, and just the first is expected to be taken.
  Object.defineProperty(chooser, 'files', { value: files });
  chooser.dispatchEvent(new Event('change'));
  await client.settle();
  expect(client.text()).toContain('register.pdf');
  expect(client.text()).not.toContain('translation.pdf');
  await goOn(client, 2);
  const rows = () => [...client.element().querySelectorAll('fieldset')];
  const names = () => rows().map((row) => row.querySelector('input')?.value);
  const press = async (at: number) => {
    rows()[at]?.querySelector('button')?.click();
    await client.settle();
  };
  // The first row's button adds a row, so three presses turn one row into four. On the other rows
  // the same button removes, which is how "Cem", at index 2, goes below.
  await press(0);
  await press(0);
  await press(0);
  for (const [at, name] of ['Ada', 'Ben', 'Cem', 'Dora'].entries()) {
    const input = rows()[at]?.querySelector('input') as HTMLInputElement;
    await client.fill(input, name);
  }
  await client.settle();
  await press(2);
  expect(names()).toEqual(['Ada', 'Ben', 'Dora']);

  // Two, two and seven steps lead from the first level to the twelfth, where the questionnaire is
  // submitted.
  await goOn(client, 7);
  await client.click('Submit');
  expect(client.text()).toContain('Your answers are kept');
  // Going elsewhere and coming back makes the checks below read what was kept, not what the form
  // still held.
  await client.open('/b2b/initiator');
  await client.open('/b2b/thirdparty');
  expect(client.element().querySelectorAll('.stages .mark.done')).toHaveLength(4);
  await client.click('Directors and managers');
  expect(names()).toEqual(['Ada', 'Ben', 'Dora']);
  await client.click('Organisation');
  expect(client.text()).toContain('register.pdf');
});
