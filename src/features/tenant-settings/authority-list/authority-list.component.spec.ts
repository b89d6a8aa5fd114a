/*
 * Opens the list of rights profiles as users with different rights and checks what they see. Some
 * tests alter the demo server's profiles or make a request fail first. The last one follows the
 * filter through visits to a profile and back.
 */
import { authoritiesOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import { TestClient } from '#testing/test-client';

const address = '/admin/subpagelist/105/authority/list';

// The last column is the add button's text, empty where the user must not see it. The viewer gets
// the list without the button.
it.each([
  ['admin', address, 'Editors', 'New profile'],
  ['deputy', address, 'Editors', 'New profile'],
  ['viewer', address, 'Editors', ''],
  ['admin', '/admin/subpagelist/0/authority/list', 'You have no access', ''],
])('shows %s at %s: %s %s', async (user, opened, shown, button) => {
  const client = new TestClient({ user });
  await client.open(opened);
  expect(client.text()).toContain(shown);
  expect(client.text().includes('New profile')).toBe(Boolean(button));
});

it('says whom a profile is for in the words of its form', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open(address);
  // Two types are joined by a comma within one cell, and the next profile follows after white
  // space.
  expect(client.text()).toMatch(/All rights\s+Administrators, Users\s+Auditors\s+Administrators\s/);
});

it('closes with the rights profile, also while the administrator is at work', async () => {
  const client = new TestClient({ user: 'viewer' });
  await client.open(address);
  const authorities = authoritiesOf(client.tenant);
  // Emptied in place, because the server goes on using this very array. The viewer loses his
  // rights while he is logged in.
  authorities.splice(0, authorities.length);
  await client.open('/admin/subpagelist/700/modifydeletebanner');
  expect(client.text()).toContain('You have no access to this page');
  expect(client.text()).not.toContain('New banner');
});

it('offers another try when the list cannot be loaded', async () => {
  const client = new TestClient({ user: 'admin' });
  client.world.faults.push({ path: 'Admin/AuthorityManagement', times: 1, status: 500, delay: 0 });
  await client.open(address);
  expect(client.text()).toContain('This could not be loaded');

  await client.click('Try again');

  expect(client.text()).toContain('Editors');
});

it('looks as before on the way back from a profile, and starts anew by the menu', async () => {
  const client = new TestClient({ user: 'admin' });
  const entry = '/admin/subpagelist/105';
  await client.open(entry);
  await client.fill('.find', 'lea');
  // "Learners" contains "lea" and "Editors" doesn't, so the absence of the latter shows that the
  // filter is on.
  const hasFilter = () => !client.text().includes('Editors');

  await client.click('Learners');
  await client.click('Cancel');
  expect(hasFilter()).toBe(true);

  await client.click('Learners');
  // The second crumb leads back to the list, which must keep the filter just as Cancel does.
  client.element().querySelectorAll<HTMLElement>('.breadcrumb1 a')[1]?.click();
  await client.settle();
  expect(client.text()).toContain('Learners');
  expect(hasFilter()).toBe(true);

  // Entering by the menu's address is a fresh start, so the filter has to be gone.
  await client.open(entry);
  expect(hasFilter()).toBe(false);
});
