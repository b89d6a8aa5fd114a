/*
 * Drives the pages for users through a test client against a demo server, and checks both what is
 * shown and what is sent or stored. Most tests open a page with openDetails, search, click a
 * person, change something and save. Failures are staged by pushing faults for a path, and a
 * colleague's changes by altering the account in the tenant while the form is open. The last test
 * calls searchBody directly, without a page.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { authoritiesOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import { userMasters } from '#demo-server/subjects/users/demo-masters';
import { learningIntervention } from '#protocol/learning-path-admin/paths';
import { addmodifyuser, type AuthorityRecord, rightsManagement } from '#protocol/users/paths';
import { TestClient } from '#testing/test-client';
import { searchBody } from './details-record';

/**
 * Signs in as an administrator and opens the address. The account is the live one of the tenant,
 * so it shows what a save has stored.
 */
async function openDetails(address = 'users/details') {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(address);
  // Filters the requests at each call, so it counts those made up to then.
  const posts = (path: string) =>
    client.requests.filter(({ method, url }) => method === 'POST' && url.endsWith(path));
  const account = client.tenant.accounts.find(({ person }) => person.UserCode === 'deputy');
  if (!account) throw new Error('Nobody is called so');
  /** Fills in a field of the form. The filters of the list have the same labels. */
  const fill = (id: string, text: string) => client.fill(`app-details-editor #${id}`, text);
  return { client, posts, account, fill };
}

/** Renames a profile that the deputy doesn't have, so that it is called like his access level. */
function nameLikeLevel({ tenant }: TestClient) {
  const account = tenant.accounts.find(({ person }) => person.UserCode === 'deputy');
  const isOther = ({ authorityID }: AuthorityRecord) =>
    !account?.authorityIDs.includes(authorityID);
  const profile = authoritiesOf(tenant).find(isOther);
  // The form falls back on a profile with this name when it gets no ids. As the deputy lacks the
  // profile, a wrong fallback shows in his ids.
  Object.assign(profile ?? {}, { authorityName: account?.person.userAccessLevel });
  return profile;
}

it.each([
  ['users/details', false],
  ['users/details', true],
  ['users/basicdetails', false],
])(
  'changes a name at %s, and nothing else; the profiles are hidden: %s',
  async (address, isHidden) => {
    const { client, posts, account, fill } = await openDetails(address);
    const { AuthorityList } = rightsManagement.AuthorityManagement;
    // The list of profiles is refused, yet the save must keep the ids that the user has.
    if (isHidden)
      client.world.faults.push({ path: AuthorityList, times: 9, status: 403, delay: 0 });
    // A deep copy, because the save changes the account itself.
    const before = structuredClone(account);
    nameLikeLevel(client);
    await client.click('Search');
    expect(client.text()).toContain('found');
    expect(posts(learningIntervention.usersList)).toHaveLength(1);
    await client.click(before.person.full_name);
    await fill('MiddleName', 'Jan');
    await client.click('Save');
    expect(client.text()).toContain('User changed');
    // The flag goes back as the word that came, not as a boolean.
    expect(posts(addmodifyuser.getUserDetails)[0]?.body).toMatchObject({ UserActive: 'True' });
    // The password was left empty in the form and the stored one must survive, as must the day of
    // joining after its way through the form.
    expect(account).toMatchObject({
      password: before.password,
      joined: before.joined,
      authorityIDs: before.authorityIDs,
      person: { MiddleName: 'Jan', UserType: before.person.UserType, UserPhoto: '' },
    });
    const ids = (of: typeof account) =>
      of.person.UserMasters.map((one) => one.Ref_UserMasterData_ID).sort();
    // Sorted on both sides, so that only the set of masters counts and not its order.
    expect(ids(account)).toEqual(ids(before));
  },
);

it('offers an administrator his own type, which has one of two names', async () => {
  const { client, posts } = await openDetails();
  await client.click('Search');
  await client.click('Ines Moreau');
  const type = client.element().querySelector('#UserType');
  expect(type?.textContent.trim()).toBe('Administrator');
  // Choosing the other type and then going back proves that his own type is among the choices, and
  // not merely left untouched.
  await client.choose('UserType', 'User');
  await client.choose('UserType', 'Administrator');
  await client.click('Save');
  expect(posts(addmodifyuser.getUserDetails)[0]?.body).toMatchObject({ UserType: 'Administrator' });
});

// Going by the messages, South belongs to Region and Coal quay, which is no longer offered, to
// Department. Taking either tick blocks the save, and giving it back allows it.
it('shows a value that is no longer offered, which may be that of a mandatory master', async () => {
  const { client, posts, fill } = await openDetails();
  const account = client.tenant.accounts.find(({ person }) => person.UserCode === 'veteran');
  if (!account) throw new Error('No veteran');
  const names = ['South', 'Coal quay', 'Day', 'First aid']; // the last two have no list here
  account.person = { ...account.person, UserMasters: userMasters(names) };
  /** Ticks a value in the form, or takes its tick. People in the list have the same ones. */
  const tick = async (name: string) => {
    const labels = client.element().querySelectorAll<HTMLElement>('app-details-editor label');
    [...labels].find((one) => one.textContent.includes(name))?.click();
    await client.settle();
  };
  await client.click('Search');
  await client.click(account.person.full_name);
  // Only one value is marked like this. Those of masters without a list are kept but not shown as
  // gone.
  expect(client.text().match(/\d+ \(no longer offered\)/g)).toEqual(['305 (no longer offered)']);
  await fill('MiddleName', 'Maria');
  await tick('no longer offered');
  await client.click('Save');
  expect(client.text()).toContain('Department must be chosen');
  await tick('no longer offered');
  await tick('South');
  await client.click('Save');
  expect(client.text()).toContain('Region must be chosen');
  // Neither of the two refused saves has sent anything.
  expect(posts(addmodifyuser.getUserDetails)).toHaveLength(0);
  await tick('South');
  await client.click('Save');
  expect(account.person.MiddleName).toBe('Maria');
  // All four values are still there, including the two that the form had no list for.
  expect(account.person.UserMasters.map((one) => one.UserMasterData_Name).sort()).toEqual(
    names.sort(),
  );
});

// In the second row the colleague has taken Gate away, and it stays away although the form still
// had it ticked. In the third, Day was replaced by Late meanwhile, and the entered Night wins
// because a user has one shift.
it.each([
  ['users/details', 'Gate', ['Gate', 'First aid'], 'Quay', ['First aid', 'Gate', 'North', 'Quay']],
  ['users/basicdetails', 'Gate', ['First aid'], 'Quay', ['First aid', 'North', 'Quay']],
  ['users/basicdetails', 'Day', ['Late'], 'Night', ['Night', 'North']], // a single shift each
])(
  'changes at %s a user who had %s and whom a colleague has given %j since, by a tick on %s',
  async (address, before, since, ticked, saved) => {
    const { client, account } = await openDetails(address);
    // Replaces all masters of the account with North and the given ones, so the second call can
    // also take one away.
    const give = (...names: string[]) => {
      account.person = { ...account.person, UserMasters: userMasters(['North', ...names]) };
    };
    give(before);
    await client.click('Search');
    await client.click(account.person.full_name);
    // Comes after the form has opened, so the form still holds the earlier values when it saves.
    give(...since);
    const labels = client.element().querySelectorAll<HTMLElement>('app-details-editor label');
    // Compares the whole text of the label, so that a longer name containing this one isn't
    // ticked.
    [...labels].find(({ textContent }) => textContent.trim() === ticked)?.click();
    await client.settle();
    await client.click('Save');
    const names = account.person.UserMasters.map((one) => one.UserMasterData_Name);
    expect(names.sort()).toEqual(saved);
  },
);

it('says which profile it takes from the access level when the server tells no own ones', async () => {
  const { client, account } = await openDetails();
  const profile = nameLikeLevel(client);
  // Rewrites each reply so that AuthorityIDs is null wherever it occurs, while the access level
  // stays.
  client.world.retold = (reply) =>
    JSON.parse(
      JSON.stringify(reply, (name, value: unknown) => (name === 'AuthorityIDs' ? null : value)),
    );
  await client.click('Search');
  await client.click(account.person.full_name);
  expect(client.text()).toContain(`“${account.person.userAccessLevel}” is ticked because`);
  await client.click('Save');
  // The ticked profile replaces the ids he had, since the form never got to know those.
  expect(account.authorityIDs).toEqual([profile?.authorityID]);
});

it.each([
  ['users/details', addmodifyuser.getUserDetails],
  ['users/addmodify', addmodifyuser.addmodifyuser],
])(
  'asks at %s before it saves somebody whose profiles neither the server nor their list tells',
  async (address, saving) => {
    const { client, posts } = await openDetails(address);
    const path = addmodifyuser.getAuthorityList;
    // Without this list the form can't tell whether the person has profiles, which is what leads
    // to the question.
    client.world.faults.push({ path, times: 9, status: 403, delay: 0 });
    await client.click('Search');
    // This server writes nothing for somebody without profiles.
    const account = client.tenant.accounts.find(({ authorityIDs }) => !authorityIDs.length);
    await client.click(account?.person.full_name ?? '');
    if (address === 'users/addmodify') await client.choose('accessLevel', 'User');
    const { questions } = client.get(ConfirmDialogService);
    // Declines first and then agrees. The second round also shows that the form stays open after a
    // no and asks again.
    for (const isSure of [false, true]) {
      await client.click('Save');
      expect(questions().map(({ message }) => message)).toEqual(['PROFILES_MAY_GO']);
      // Nothing may be sent while the question is open, nor after the no of the first round.
      expect(posts(saving)).toHaveLength(0);
      questions()[0]?.answer(isSure);
      await client.settle();
    }
    expect(posts(saving)).toHaveLength(1);
  },
);

it('says at the top that a search failed, but not that its rows couldn’t be loaded anew', async () => {
  const { client, account } = await openDetails();
  const path = learningIntervention.usersList;
  client.world.faults.push({ path, times: 2, status: 500, delay: 0 });
  await client.click('Search');
  expect(client.text()).toContain('Something went wrong');
  // Drops faults that may not be used up, so that the next search succeeds and gives rows.
  client.world.faults.length = 0;
  await client.enter('app-formbuilder .ant-input');
  await client.click(account.person.full_name);
  // Hits the loading of the rows after the save, not the save itself.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain('This could not be loaded');
  // The earlier rows stay in place next to the message, and the alert of a failed search doesn't
  // appear.
  expect(client.text()).toContain(account.person.full_name);
  expect(client.text()).not.toContain('Something went wrong');
});

it('opens a user at once, however long the search takes, and not again for who comes back', async () => {
  const { client, posts, account } = await openDetails();
  await client.click('Search');
  // From here on the list can't be loaded, so the later clicks must work with the rows that are
  // already there.
  client.world.faults.push({
    path: learningIntervention.usersList,
    times: 9,
    status: 500,
    delay: 0,
  });
  await client.comeBack();
  // Coming back to the page has not repeated the search.
  expect(posts(learningIntervention.usersList)).toHaveLength(1);
  await client.click(account.person.full_name);
  await client.click('Save');
  // The save has closed the form and the new load of rows has failed, yet the same person can be
  // opened again.
  await client.click(account.person.full_name);
  expect(client.element().querySelector('app-details-editor #FirstName')).not.toBeNull();
});

it('adds a user; after a refusal the form still holds all of it', async () => {
  const { client, posts, account, fill } = await openDetails();
  await client.click('New user');
  // Gathers the names of the masters whose lists were requested; addresses without one add
  // nothing.
  const asked = client.requests.flatMap(({ url }) => /UserMasterName=(\w+)/.exec(url)?.[1] ?? []);
  expect(asked).toContain('REGION');
  expect(asked).not.toContain('SHIFT'); // has no list here
  await client.click('Save');
  expect(client.text()).toContain('Please enter valid information');
  // The first letter lies beyond ÿ, the last one that the pattern for codes takes.
  await fill('UserCode', 'łvisser');
  expect(client.text()).toContain('Use Western letters');
  await fill('UserCode', 'nvisser');
  // A name of blanks counts as missing, so the next save stops at the form and doesn't get to the
  // masters.
  await fill('FirstName', ' ');
  // This address is the deputy's, which the server refuses once the form itself has no more
  // faults.
  await fill('EmailID', account.person.Email);
  await fill('DateOfBirth', '09/03/1991');
  await fill('Password', 'Quay-2026');
  await client.click('Save');
  expect(client.text()).not.toContain('must be chosen');
  await fill('FirstName', 'Noor');
  await client.click('Save');
  expect(client.text()).toContain('Region Department must be chosen');
  for (const name of ['North', 'Gate']) await client.tick(name);
  await client.click('Save');
  expect(client.text()).toContain('Somebody else has this e-mail address');

  await fill('EmailID', 'noor@example.com');
  await client.click('Save');
  expect(client.text()).toContain('User added');
  const bodies = posts(addmodifyuser.getUserDetails).map(({ body }) => body);
  // The refused request and the accepted one; the three saves before them stopped in the form.
  expect(bodies).toHaveLength(2);
  for (const body of bodies) {
    // The typed day comes first, so 09/03/1991 is 9 March, sent as the end of that day. The same
    // text in both bodies shows that the refusal left the form's own value alone.
    expect(body).toMatchObject({ DateOfBirth: 'Mar 09 1991 11:59 PM', DateOfJoining: '' });
  }
});

// The field's name must contain "like" for the signs to be added, and a comma in the value means
// several words, which go as they are.
it.each([
  ['FirstNameLike', 'ann', '%ann%'],
  ['FirstNameLike', 'ann,bob', 'ann,bob'],
  ['FirstName', 'ann', 'ann'],
])('looks in %s for "%s" as "%s"', (SearchBy, SearchValue, sent) => {
  const search = { DomainID: '7', MasterDataIDs: '1', ReportName: '', ReportType: '' };
  expect(searchBody({ ...search, SearchBy, SearchValue }).SearchValue).toBe(sent);
});
