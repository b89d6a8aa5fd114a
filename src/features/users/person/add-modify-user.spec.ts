/*
 * Works the pages of users through a TestClient, and checks what they show and what the demo
 * tenant holds after a save. Each page test makes a client of its own and, where it needs other
 * data, changes the tenant before it opens the page. Faults are queued just before the step whose
 * request they should hit. The rules for radio buttons and for days in the list need no page, so
 * those tests call `masterDataIDs` and `personColumns` directly.
 */
import { definitionsOf } from '#demo-server/subjects/users/definitions';
import { mastersOf } from '#demo-server/subjects/users/masters';
import { userMasters } from '#demo-server/subjects/users/demo-masters';
import { addmodifyuser, addModifyUserFields } from '#protocol/users/paths';
import { TestClient } from '#testing/test-client';
import { masterDataIDs, personColumns } from './person-rows';

/**
 * The search is a POST as well, so the path has to match too.
 */
const saves = ({ requests }: TestClient) =>
  requests.filter(
    ({ method, url }) => method === 'POST' && url.endsWith(addmodifyuser.addmodifyuser),
  );

async function openNew() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('users/addmodify');
  await client.click('New user');
  return client;
}

it('adds a user with his values, rights and access level', async () => {
  const client = await openNew();
  await client.type('Full Name', 'Noor Visser');
  await client.type('Email ID', 'noor.visser@example.com');
  await client.type('Mobile Number', '612345678');
  // The spaces around the password are deliberate: the account must get them untrimmed.
  await client.type('Password', ' Quay-2026 ');
  await client.tick('North');
  await client.tick('Learners');
  // Refused, since the department is mandatory and none is ticked. `tellFault` names missing
  // masters before it mentions any other fault.
  await client.click('Save');
  expect(client.text()).toContain('Department must be chosen');
  expect(client.element().textContent).toContain('Choose one here');
  await client.tick('Gate');
  await client.tick('Forklift licence');
  await client.tick('First aid');
  // Now all mandatory masters have a value, so the general message appears: the access level is
  // still empty.
  await client.click('Save');
  expect(client.text()).toContain('Please enter valid information');
  expect(client.text()).toMatch(/Access level.*Choose one here/s);
  // Neither refused attempt may have reached the server.
  expect(saves(client)).toEqual([]);

  await client.choose('accessLevel', 'User');
  await client.click('Save');
  expect(client.text()).toContain('User added');
  const added = client.tenant.accounts.find(({ person }) => person.full_name === 'Noor Visser');
  // "Forklift licence" was ticked before "First aid", but `masterDataIDs` writes the ids in the
  // order of the offered lists, not of the ticks.
  expect(added?.person.UserMasters.map((one) => one.UserMasterData_Name)).toEqual([
    ...['North', 'Gate', 'First aid', 'Forklift licence'],
  ]);
  expect(added?.password).toBe(' Quay-2026 ');
  expect(added?.authorityIDs).toHaveLength(1);
});

it('keeps stored values that don’t fit together, until somebody takes them', async () => {
  const client = new TestClient({ user: 'admin' });
  const account = client.tenant.accounts.find(({ person }) => person.UserCode === 'learner');
  if (!account) throw new Error('No learner');
  // These three values don't belong together. They are stored before the page opens, so the form
  // meets them as the user's record.
  account.person = {
    ...account.person,
    UserMasters: userMasters(['South', 'Groningen', 'Quay']),
  };
  await client.openEntry('users/addmodify');
  await client.click('Search');
  await client.click(account.person.full_name);
  // Another value changes, so the save has a new set of masters to write, and "Groningen" has to
  // survive that.
  await client.tick('Forklift licence');
  await client.tick('Learners');
  await client.choose('accessLevel', 'User');
  await client.click('Save');
  expect(account.person.UserMasters.map((one) => one.UserMasterData_Name)).toContain('Groningen');
});

it('takes a stored value that is no longer offered, if somebody wants that', async () => {
  const client = new TestClient({ user: 'admin' });
  const account = client.tenant.accounts.find(({ person }) => person.UserCode === 'veteran');
  if (!account) throw new Error('No veteran');
  // Reads the account anew at each call, so that the same function serves before and after the
  // save.
  const names = () => account.person.UserMasters.map((one) => one.UserMasterData_Name);
  // Without this check the last expectation could pass merely because the value was never stored.
  expect(names()).toContain('Coal quay');
  await client.openEntry('users/addmodify');
  await client.click('Search');
  await client.click(account.person.full_name);
  // A value that is no longer offered stays when a new one is ticked, so its own entry has to be
  // clicked as well as "Gate".
  for (const name of ['no longer offered', 'Gate', 'Learners']) await client.tick(name);
  await client.choose('accessLevel', 'User');
  await client.click('Save');
  expect(names()).toContain('Gate');
  expect(names()).not.toContain('Coal quay');
});

it('offers another try when the columns are missing', async () => {
  const client = new TestClient({ user: 'admin' });
  const path = addModifyUserFields.getUserFieldsConfig;
  // With `times: 1` only the first request fails, so that the second try can succeed.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.openEntry('users/addmodify');
  await client.click('Try again');
  await client.click('Search');
  expect(client.text()).toContain('Mobile Number');
});

it('opens no form while a part of it is missing', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('users/addmodify');
  const path = 'Admin/AdminReport/MasterManagement';
  // Queued after the page has opened, so that it hits the form's own requests. One failed list is
  // enough: `loadMasters` joins them with `forkJoin`, which fails as a whole.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('New user');
  expect(client.text()).not.toContain('Full Name');
  await client.click('Try again');
  expect(client.text()).toContain('Full Name');
});

it('opens its form though a master has no values yet', async () => {
  const client = new TestClient({ user: 'admin' });
  // For a master without values `loadMasters` yields no list, or an empty one if it is mandatory.
  // Either way the other lists must still arrive.
  mastersOf(client.tenant).pop();
  await client.openEntry('users/addmodify');
  await client.click('New user');
  expect(client.text()).toContain('Full Name');
});

// The title uses the address and the wording; the third entry is what overwrites the master. Where
// it is undefined, the master is taken out altogether, and `loadMasters` makes an empty one from
// the configured row.
it.each([
  ['users/addmodify', 'no list of them', { FilterCol: null }],
  ['users/details', 'an empty list', { FilterCol: [] }],
  ['users/details', 'not even its name', undefined],
])(
  'says at %s why a mandatory master has no values: the server sends %s',
  async (address, _, reply) => {
    const client = new TestClient({ user: 'admin' });
    const masters = mastersOf(client.tenant);
    const place = masters.findIndex(({ KeyName }) => KeyName === 'Department');
    if (reply) Object.assign(masters[place] ?? {}, reply);
    else masters.splice(place, 1);
    await client.openEntry(address);
    await client.click('New user');
    // Nothing has been saved yet: a mandatory list without values is reported at once, other gaps
    // only after `check()`.
    const list = client.element().querySelector('app-edit-form [aria-label=Department]');
    expect(list?.textContent).toContain('There is nothing to choose from yet');
  },
);

it('keeps what a stored user has, his password included, when only his name changes', async () => {
  const client = new TestClient({ user: 'admin' });
  const account = client.tenant.accounts.find(({ person }) => person.UserMasters.length > 1);
  if (!account) throw new Error('Nobody has masters');
  // A copy, because the save may change the account that it is compared with.
  const { password, authorityIDs, person } = structuredClone(account);
  const known = definitionsOf(client.tenant);
  // The field is switched off before the page opens, yet the stored number must outlive the save.
  known.definitions = known.definitions.map((one) =>
    one.name === 'Mobile Number' ? { ...one, isActive: false } : one,
  );
  await client.openEntry('users/addmodify');
  await client.click('Search');
  await client.click(person.full_name);
  await client.type('Full Name', 'Somebody Else');
  // `tellFault` wants at least one profile. If the account has some, they are left alone, as
  // another click could remove one.
  if (!authorityIDs.length) await client.tick('Learners');
  await client.choose('accessLevel', 'User');
  await client.click('Save');
  expect(client.text()).toContain('User changed');
  expect(account.person.full_name).toBe('Somebody Else');
  expect(account.password).toBe(password);
  expect(account.person.MobileNumber).toBe(person.MobileNumber);
  // Sorted, since a save may write the same ids in another order.
  const ids = (of: typeof person) => of.UserMasters.map((one) => one.Ref_UserMasterData_ID).sort();
  expect(ids(account.person)).toEqual(ids(person));
});

it('begins with the first fields as columns, and shows the others to whoever picks them', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('users/addmodify');
  await client.click('Search');
  // A function, so that the heads are read again after the choice of columns has changed.
  const heads = () =>
    [...client.element().querySelectorAll('th')].map((head) => head.textContent.trim());
  expect(heads()).toContain('Weekly hours');
  expect(heads()).not.toContain('Passport number');
  await client.tick('Passport number');
  // This column was showing, so the same click that added the other one takes this one away.
  await client.tick('Weekly hours');
  expect(heads()).toContain('Passport number');
  expect(heads()).not.toContain('Weekly hours');
});

// Each row holds all merged ids, the user's own and the result. In the first, 11 is his own, so 12
// gives way. In the second, his 10 is no longer among the merged ones, so 12 stays. In the third,
// both are his own and neither is dropped.
it.each([
  ['one’s own', ['12', '11'], ['11'], '11'],
  ['a colleague’s', ['12'], ['10'], '12'],
  ['both that are stored', ['11', '12'], ['11', '12'], '11,12'],
])('saves of radio buttons %s', (_, all, own, saved) => {
  const FilterCol = [10, 11, 12].map((MasterDataID) => ({
    MasterDataID,
    MasterDataName: '',
    ParentMasters: null,
    ParentID: null,
  }));
  // The type is compared in capitals, so "RadioBox" counts as radio buttons.
  const shift = { KeyID: 1, KeyName: 'Shift', TypeOfView: 'RadioBox' as const, FilterCol };
  expect(masterDataIDs([shift], new Set(all), new Set(own))).toBe(saved);
});

it('writes days in the list so that they sort', () => {
  // "Password" gets no column, so three remain, of which the first is skipped here.
  const [, day, days] = personColumns(['Name', 'First day', 'Contract', 'Password']);
  const row = {
    personID: '1',
    'First day': 'Mar 09 2021 11:59 PM',
    Contract: 'Feb 01 2026 11:59 PM Feb 28 2027 11:59 PM',
  };
  // A lone day is 10 characters long once rewritten, and becomes a Date. Months count from 0, so 2
  // is March.
  expect(day?.value?.(row)).toEqual(new Date(2021, 2, 9));
  // Two days make 21 characters and stay text. With the year in front they still sort by their
  // first day.
  expect(days?.value?.(row)).toBe('2026-02-01 2027-02-28');
  // Without "11:59 PM" the text doesn't match the pattern, and is shown unchanged.
  expect(days?.value?.({ personID: '2', Contract: 'Sam 12 2020' })).toBe('Sam 12 2020');
});

it('doesn’t take a record that was on its way for what somebody has entered', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('users/addmodify');
  await client.click('Search');
  const path = addmodifyuser.getUserDetails;
  // Status 200 with a delay: the record arrives, but late enough for a key to be pressed first.
  client.world.faults.push({ path, times: 1, status: 200, delay: 50 });
  const [row] = client.element().querySelectorAll<HTMLElement>('tbody button, tbody a');
  row?.click();
  const form = await vi.waitUntil(() => client.element().querySelector('app-edit-form form'));
  // Tab enters nothing. It only makes the form see a key before the record fills its fields.
  form.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }));
  await client.settle();
  await client.click('Cancel');
  // Cancel closes the form at once, so the late values weren't counted as changes.
  expect(client.element().querySelector('app-edit-form')).toBeNull();
});
