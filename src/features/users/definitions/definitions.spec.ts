/*
 * Drives the page of masters and fields through a test client, and checks both what the page says
 * and what the demo server has stored. Every test starts with openMasters, which opens the page as
 * an administrator and returns helpers that look at the server's data and the requests. Faults are
 * pushed before the step that should meet them, and with times: 1 they are used up by one request,
 * so a second try succeeds.
 */
import { GlobalErrorHandler } from '#core/global-error-handler';
import { type Definition, definitionsOf } from '#demo-server/subjects/users/definitions';
import { mastersOf } from '#demo-server/subjects/users/masters';
import { addModifyUserFields, UserMaster } from '#protocol/users/paths';
import { TestClient } from '#testing/test-client';

async function openMasters() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('users/masters');
  // Searches the current definitions at every call, so after a rename a definition is found only
  // under its new name.
  const stored = (name: string): Definition | undefined =>
    definitionsOf(client.tenant).definitions.find((one) => one.name === name);
  const posts = () =>
    client.requests.filter(({ method, url }) => method === 'POST' && url.includes('Master'));
  return { client, stored, posts };
}

it('adds a master, which filters then offer and users lack', async () => {
  const { client, stored, posts } = await openMasters();
  await client.click('New master or field');
  await client.type('Name', ' Depot ');
  // Only a name has been entered, so this save must end with a message and without any request.
  await client.click('Save');
  expect(client.text()).toContain('Please enter valid information in the respective fields');
  expect(posts()).toEqual([]);

  await client.choose('control', 'ListView');
  await client.choose('category', 'Business');
  client.element().querySelector<HTMLElement>('[aria-label="City: Mandatory"]')?.click();
  await client.click('Save');

  expect(client.text()).toContain('Saved');
  const city = stored('City')?.id;
  // The spaces around the typed name are gone, and the ticked parent is stored by its id as
  // mandatory, not among the others.
  expect(stored('Depot')).toMatchObject({ control: 'ListView', mandatory: [city], others: [] });
  expect(mastersOf(client.tenant).map(({ KeyName }) => KeyName)).toContain('Depot');
  const [account] = client.tenant.accounts;
  // An account that existed before gets the new master too, with a dash in place of a value.
  expect(account?.person.UserMasters.at(-1)).toMatchObject({
    UserMaster_Name: 'Depot',
    UserMasterData_Name: '-',
  });
});

it('keeps what a stored master has when only its name changes', async () => {
  const { client, stored } = await openMasters();
  const before = stored('City');
  await client.click('City');
  const own = client.element().querySelector<HTMLInputElement>('[aria-label="City: Mandatory"]');
  // A master can't depend on itself, so its own box is disabled as long as it isn't ticked.
  expect(own?.disabled).toBe(true);

  await client.type('Name', 'Department');
  await client.click('Save');
  // The name belongs to another definition. The refusal leaves the form open, so the next name
  // goes into the same form.
  expect(client.text()).toContain('exists already');

  await client.type('Name', 'Town');
  await client.click('Save');
  const { id, control, mandatory, record } = before ?? {};
  // Only the name may differ: the id, the control, the parents and the rest of the record must
  // come through the save unchanged.
  expect(stored('Town')).toMatchObject({ id, control, mandatory, record: { ...record } });
});

// Each case gives the stored flag, what is changed, and the flag expected afterwards. With false
// stored, a new description leaves it false but a new pattern makes it true; a flag that was never
// stored becomes true with any of these saves that leaves its box alone.
it.each([
  [false, '#description', false], // as old clients left it with the pattern of another field
  [false, '#pattern', true],
  [undefined, '#description', true],
  [true, 'Special characters', false],
])(
  'saves a field whose pattern counted before: %s; after a change in %s it does: %s',
  async (before, changed, after) => {
    const { client, stored } = await openMasters();
    const all = definitionsOf(client.tenant);
    // The flag has to be in the server's data before the row is clicked, because the form loads
    // the details when it opens.
    all.definitions = all.definitions.map((one) =>
      one.name === 'Email ID'
        ? { ...one, record: { ...one.record, allow_Special_Characters: before } }
        : one,
    );
    await client.click('Name'); // sorted by name, it is on the first page
    await client.click('Email ID');
    // A leading # marks the selector of a text field; anything else is the label of a box to
    // toggle.
    if (changed.startsWith('#')) await client.fill(changed, '^.+@.+$');
    else await client.tick(changed);
    await client.click('Save');
    expect(stored('Email ID')?.record).toMatchObject({ allow_Special_Characters: after });
  },
);

it('keeps the parents that were ticked before the list had arrived anew', async () => {
  const { client } = await openMasters();
  // Holds back the next answer with the list for 300 ms, which leaves time to tick a box before it
  // arrives.
  const list = { path: UserMaster.getUserMasterList, times: 1, status: 200, delay: 300 };
  client.world.faults.push(list);
  // Neither this nor the opening of the form is awaited here, since the tick must happen while
  // both are under way.
  const back = client.comeBack();
  const opening = client.click('New master or field');
  const box = await vi.waitUntil(() =>
    client.element().querySelector<HTMLInputElement>('[aria-label="City: Mandatory"]'),
  );
  box.click();
  await Promise.all([back, opening]);
  // The element must still be in the page: a table that was built anew would leave behind a
  // detached box that is still checked.
  expect(box.isConnected && box.checked).toBe(true);
});

it('offers a field only the rules that its control type can use', async () => {
  const { client, stored } = await openMasters();
  await client.click('New master or field');
  await client.type('Name', 'Hired');
  await client.choose('category', 'Business');
  await client.choose('control', 'TextBox');
  expect(client.text()).toContain('Maximum length');
  await client.choose('control', 'Date');
  // Date has an entry in the field rules, so it doesn't count as a control for texts and loses the
  // length.
  expect(client.text()).not.toContain('Maximum length');

  const failed = vi.spyOn(client.get(GlobalErrorHandler), 'logError');
  const path = addModifyUserFields.postUserFields;
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Save');
  // The first argument is skipped; the other three are the names under which a failed save of a
  // field is logged.
  expect(failed.mock.lastCall?.slice(1)).toEqual([
    'addModifyUserFieldsService',
    'addModifyUserFieldsService.component',
    'addModifyUserFields()',
  ]);
  // The fault is used up, so the same form saves now without anything being entered again.
  await client.click('Save');
  expect(stored('Hired')).toMatchObject({ isMaster: false, control: 'Date' });
});

it('saves nothing while a part of the form is missing', async () => {
  const { client } = await openMasters();
  client.world.faults.push({
    path: UserMaster.getUserMasterDetails,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.click('City');
  const button = () =>
    client.element().querySelector<HTMLButtonElement>('.action-bar .ant-btn-primary');
  expect(button()?.disabled).toBe(true);
  await client.click('Try again');
  expect(button()?.disabled).toBe(false);
});

it('tells what became of masters and fields, each by a request of its own', async () => {
  const { client, stored, posts } = await openMasters();
  await client.click('Name'); // sorted by name, both are on the first page
  for (const name of ['Full Name', 'City']) await client.tick(name);
  await client.click('Deactivate');
  // A master and a field were ticked, and each kind needs its own request, hence two.
  expect(posts()).toHaveLength(2);
  const lines = [...client.element().querySelectorAll('app-message-lines li')];
  expect(lines.map(({ textContent }) => textContent)).toEqual([
    'City: Master or field is in use',
    'Full Name: Deactivated',
  ]);
  // The refusal for the master doesn't undo the change to the field.
  expect([stored('City')?.isActive, stored('Full Name')?.isActive]).toEqual([true, false]);
});

it('shows no success for a master that the service refused to change', async () => {
  const { client } = await openMasters();
  await client.tick('City');
  const path = UserMaster.manageUserMaster;
  const says = 'Denied for this region';
  // The refusal comes with status 200, so only the text of the reply can tell it from a success.
  client.world.faults.push({ path, times: 1, status: 200, delay: 0, says });
  await client.click('Deactivate');
  const alerts = [...client.element().querySelectorAll('app-message-lines .ant-alert')];
  expect(alerts.map(({ className }) => className)).toEqual(['ant-alert ant-alert-error']);
  expect(alerts[0]?.textContent).toContain(`City: ${says}`);
});

it('takes a master that nobody may search by from the filters', async () => {
  const { client } = await openMasters();
  await client.click('City');
  await client.tick('Searchable');
  await client.click('Save');
  await client.openEntry('users/addmodify');
  // Region proves that the filters are there, so the absence of City isn't just that of an empty
  // page.
  expect(client.text()).toContain('Region');
  expect(client.text()).not.toContain('City');
});
