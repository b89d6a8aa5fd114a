/*
 * Runs the page for assigning modules against the demo server, from the first missing choice to
 * the page that is cleared at the end. The helper opens the page and returns small functions that
 * look at it or click in it. The tests compare the messages, the body of the request and the data
 * of the server afterwards. The last ones cover a change of tenant and a failed load.
 */
import { authoritiesOf, menuOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import { rightsManagement } from '#protocol/users/paths';
import { tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

async function openPage({ rough = true } = {}) {
  const client = new TestClient({ user: 'admin', rough });
  await client.open('/admin/subpagelist/108/tenant/domainmodules');
  const find = (selector: string) => client.element().querySelector<HTMLElement>(selector);
  return {
    client,
    // The drop-down of profiles is in the page only while a tenant is chosen and nothing has just
    // been assigned.
    hasProfiles: () => Boolean(find('#authority')),
    message: () => find('dialog[open] #m_modal_text')?.textContent.trim(),
    tick: async (right: string, id: number) => {
      // A box is found by its label, which joins the name of the right and the entry, as in
      // "allowEdit node-700".
      find(`[aria-labelledby="${right} node-${id}"]`)?.click();
      await client.settle();
    },
    sent: () =>
      client.requests.findLast(
        ({ method, url }) =>
          method === 'POST' && url.includes(rightsManagement.DomainModuleAssignment),
      )?.body,
  };
}

it('gives a profile of another tenant rights on just the ticked entries', async () => {
  const { client, tick, message, sent, hasProfiles } = await openPage({
    rough: false, // the server returns numbers as they were sent
  });
  const other = tenantOf(client.world, 'b2c');
  const menu = menuOf(other);
  // Takes two entries from the other tenant's menu, one of which gets a right below. The array is
  // changed in place, because the server goes on using the same one.
  menu.splice(0, Infinity, ...menu.filter(({ MenuStructureID: id }) => id !== 7 && id !== 700));
  await client.click('Assign');
  expect(message()).toBe('Choose a tenant first.');
  await client.click('Close');

  // Each step adds one choice and tries again, so the messages prove the order in which the
  // choices are checked.
  await client.choose('domain', '127.0.0.2');
  await client.click('Assign');
  expect(message()).toBe('Choose one of its rights profiles.');
  await client.click('Close');

  await client.choose('authority', 'Auditors');
  await client.click('Assign');
  expect(message()).toBe('Tick at least one right.');
  await client.click('Close');

  await tick('allowEdit', 700);
  await tick('allowAll', 105);
  // All rights are on for 105 by now, so this click takes the right to view away again and leaves
  // editing and deleting.
  await tick('allowView', 105);
  await client.click('Assign');
  const roles = [
    { menuStructureID: 105, allowEdit: true, allowView: false, allowDelete: true },
    { menuStructureID: 700, allowEdit: true, allowView: false, allowDelete: false },
  ];
  expect(sent()).toEqual({ domainID: other.domainID, authorityID: 2, menuStructure: roles });
  expect(message()).toBe('The modules were assigned.');
  expect(hasProfiles()).toBe(false);

  const profile = authoritiesOf(other).find(({ authorityName }) => authorityName === 'Auditors');
  expect(profile?.menuStructure).toEqual(expect.arrayContaining(roles));
  // Entry 107 wasn't in the request and is still in the profile, so assigning adds to a profile
  // and doesn't replace it.
  expect(profile?.menuStructure).toContainEqual({
    menuStructureID: 107,
    allowEdit: false,
    allowView: true,
    allowDelete: false,
  });
  expect(menuOf(other).map(({ DisplayName }) => DisplayName)).toEqual(
    expect.arrayContaining(['Home page', 'Banners']),
  );

  await client.click('Close');
  const isLocked = () => client.element().querySelector('#domain')?.matches('[inert] *');
  expect(isLocked()).toBe(true); // a choice would get lost when everything is cleared
  // The page is cleared by a timer, so the test has to wait for the text of the empty drop-down.
  // Only then is the choice unlocked.
  await expect.poll(() => client.text(), { timeout: 30_000 }).toContain('-- Select Domain --');
  await expect.poll(isLocked).toBe(false);
});

it('forgets the profile when another tenant is chosen', async () => {
  const { client, hasProfiles, tick, message } = await openPage();
  await client.choose('domain', '127.0.0.2');
  await client.choose('authority', 'Editors');
  await tick('allowAll', 105);
  await client.choose('domain', '127.0.0.3');
  // The profile chosen before belonged to the first tenant, so it must not be sent with the second
  // one.
  await client.click('Assign');
  expect(message()).toBe('Choose one of its rights profiles.');
  await client.click('Close');

  await client.choose('domain', '-- Select Domain --');
  expect(hasProfiles()).toBe(false);
});

it.each([
  ['the menu', rightsManagement.AuthorityManagement.HierarchicalMenu],
  ['the tenants', 'v1/DomainSettings/GetAllDomain'],
])('offers another try when %s cannot be loaded', async (_, path) => {
  const client = new TestClient({ user: 'admin' });
  // Only one request fails, so the retry gets its data and the notice has to go.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.open('/admin/subpagelist/108/tenant/domainmodules');
  await client.click('Try again');
  expect(client.text()).not.toContain('This could not be loaded');
});
