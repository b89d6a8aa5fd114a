/*
 * Tests the search page for users by working it as an admin would and reading what it then shows.
 * openSearch gives each test its own client with the page open, plus helpers to write, press and
 * search. Two tests queue a fault for a single request, to see the page recover from it. The test
 * of locking also looks behind the page, at the accounts and at a sign-in.
 */
import { AdminReport } from '#protocol/reports/paths';
import { loginModule } from '#protocol/sign-in/paths';
import { demoPassword } from '#demo-server/demo-accounts';
import { signedCalls, tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

async function openSearch() {
  const client = new TestClient({ user: 'admin' });
  await client.open('/admin/subpagelist/100/users/list');
  const write = (selector: string, text: string) => client.fill(selector, text);
  // A selector that matches nothing is passed over silently because of the `?.`, so a wrong one
  // shows only in a later expectation.
  const press = async (selector: string) => {
    client.element().querySelector<HTMLElement>(selector)?.click();
    await client.settle();
  };
  const search = () => press('details .ant-btn-primary');
  return { client, write, press, search };
}

it('finds users by their fields and by masters of any name', async () => {
  const { client, search } = await openSearch();
  await search();
  expect(client.text()).toContain('250 found');

  // The first tick opens the master, and only then is there a value to tick. The ampersand covers
  // a name that is more than plain letters.
  await client.tick('R&D');
  await client.tick('Automation');
  await client.type('Last name', 'costa');
  await search();

  expect(client.element().querySelectorAll('tbody tr')).toHaveLength(5);
  expect(client.text()).toContain('Automation');

  // Enter follows at once, before the page has drawn the last key.
  const typed = client.type('Last name', 'nobody');
  // Both start without a wait between them, so the search has to see the new text already.
  // Awaiting `typed` first would no longer test that.
  await Promise.all([typed, client.enter('app-formbuilder .ant-input')]);
  expect(client.text()).toContain('No user matches this search');
});

it('finds people of one name', async () => {
  const { client, search } = await openSearch();
  const [account] = client.tenant.accounts;
  if (!account) throw new Error('Nobody is there');
  account.person = { ...account.person, FirstName: 'Pelé', LastName: '' };
  client.world.isRough = true;
  await search();
  // Matches come in document order, whichever half of the selector they meet, so `name` is the
  // first one in the table's body.
  const [name] = client.element().querySelectorAll('tbody [data-field], tbody td:nth-child(2)');
  expect(name?.textContent.trim()).toBe('Pelé');
});

it('loads a master when it is opened, and forgets its ticks when it is closed', async () => {
  const { client, search } = await openSearch();
  // The fault strikes once, so the first load of the master fails and the second try succeeds.
  client.world.faults.push({ path: AdminReport.masterManagement, times: 1, status: 500, delay: 0 });
  await client.tick('City');
  expect(client.text()).toContain('This could not be loaded');

  await client.click('Try again');
  await client.tick('Antwerp');
  await search();
  expect(client.text()).toContain('1 found');

  // The second tick closes the master. Were the tick on Antwerp kept, the search would again find
  // 1 user instead of 250.
  await client.tick('City');
  await search();
  expect(client.text()).toContain('250 found');
});

it('locks whom the filter shows, and nobody else', async () => {
  const { client, write, press, search } = await openSearch();
  await search();
  await write('.filter-row .find', 'moreau');
  await write('.filter-row .find', 'Ana Lind');
  // Pressed after the filter has narrowed the rows, so the box in the header must tick the rows
  // shown and not everybody found.
  await press('thead input');
  await client.click('Lock');
  await write('#question-reason', 'On leave');
  await press('dialog[open] .ant-btn-primary');

  expect(client.text()).toContain('User Locked Successfully');
  const { accounts } = tenantOf(client.world, 'b2b');
  // Comparing the whole list of locked accounts, and not just the state of one, shows that nobody
  // else was locked.
  expect(
    accounts.filter(({ state }) => state === 'locked').map(({ person }) => person.UserCode),
  ).toEqual(['learner', 'locked']);
  // Goes to the demo server directly, to show that the lock holds at sign-in and not just on this
  // page.
  const credentials = { UserCode: 'learner', Password: demoPassword };
  expect(
    signedCalls(client.world, 'b2b')('POST', loginModule.signIn, credentials).body,
  ).toMatchObject({
    Message: 'You are Locked at Login. Contact Your Reporting Authority.',
  });
});

it('keeps question and ticks when the server fails, and wants somebody ticked', async () => {
  const { client, press, search } = await openSearch();
  await search();
  await client.click('Unlock');
  expect(client.text()).toContain('Tick at least one user');

  await client.tick('Ruth Adeyemi');
  await client.tick('Leila Haddad');
  await client.click('Unlock');
  // Only the first request fails, so the dialog must stay open for the same button to succeed on
  // the second press.
  client.world.faults.push({ path: 'Admin/UserManagement/Lock', times: 1, status: 500, delay: 0 });
  await press('dialog[open] .ant-btn-primary');
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).toContain('2 ticked');

  await press('dialog[open] .ant-btn-primary');
  expect(client.text()).toContain('Users Unlocked Successfully');
  expect(client.text()).not.toContain('ticked');
});
