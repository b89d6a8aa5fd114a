/*
 * Drives the rights profile editor through a test client against the demo server, whose stored
 * profiles the tests read and alter directly. Apart from the one about the breadcrumb, the tests
 * take an address from openEditor, open it, act on the form and check the message, the address,
 * the stored profile or the posted body. To play a colleague, a test alters the stored profile
 * after the page has opened and before it saves. Entries pushed into the client's world.faults
 * make requests to a path fail.
 */
import { of } from 'rxjs';
import { authoritiesOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import { EncryptedStorage } from '#core/encrypted-storage';
import type { AuthorityRecord } from '#protocol/users/paths';
import { rightsManagement } from '#protocol/users/paths';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';
import { AuthorityManagementService } from '../authority-management.service';

const { AuthorityManagement } = rightsManagement;
const below = '/admin/subpagelist/105/authority';

/** Opens the editor of the profile with this name, or of a new one. */
function openEditor(name: string, user = 'admin') {
  const client = new TestClient({ user });
  const authorities = authoritiesOf(client.tenant);
  // Looks the profile up anew at each call, so a test sees what the server holds at that moment.
  // It goes by the name given at the start and finds nothing once the stored name differs.
  const stored = () => authorities.find(({ authorityName }) => authorityName === name);
  const id = client.get(EncryptedStorage).addressId(stored()?.authorityID ?? 0);
  // A name that no profile has, such as '', leads to the page for a new one. The id is encoded
  // because it has to fit into a single path segment.
  const address = stored() ? `${below}/edit/${encodeURIComponent(id)}` : `${below}/add`;
  return { client, address, stored };
}

/**
 * Undefined while no dialog is open, which the tests use to tell that nothing is being said.
 */
const message = (client: TestClient) =>
  client.element().querySelector('dialog[open] #m_modal_text')?.textContent.trim();

const sent = ({ requests }: TestClient) =>
  requests.filter(({ method, url }) => method === 'POST' && url.includes('/Authority'));

/**
 * The box is labelled by two elements, the right's heading and the menu node, hence the pair of
 * ids. A box that isn't found is passed over silently, so the expectations that follow have to
 * notice it.
 */
async function tickRight(client: TestClient, right: string, id: number) {
  const label = `[aria-labelledby="${right} node-${id}"]`;
  client.element().querySelector<HTMLElement>(label)?.click();
  await client.settle();
}

it('stores a loaded profile as it was, but for what was changed', async () => {
  const { client, address, stored } = openEditor('Learners');
  client.world.isRough = false; // the server returns numbers as they were sent
  // The component doesn't set this field itself. A value other than the '' of a new profile shows
  // that a save carries it along.
  Object.assign(stored() ?? {}, { menuStructureIDs: '700,701' });
  // This has to be a copy, as stored() hands out the server's own object.
  const before = structuredClone(stored()) as AuthorityRecord;
  await client.open(address);
  await client.tick('Utrecht');
  await tickRight(client, 'allowView', 700);
  await client.click('Save');

  expect(message(client)).toBe('Authority Modified Successfully.');
  // Ticking Utrecht adds one row: a copy of the city row with the value 206, and so with the same
  // flags. It comes directly after the stored city row, before the third one.
  const [region, city, gone] = before.masterAccess;
  expect(stored()).toEqual({
    ...before,
    masterAccess: [region, city, { ...city, userMasterDataID: 206 }, gone],
    menuStructure: [
      { menuStructureID: 700, allowView: true, allowEdit: false, allowDelete: false },
    ],
  });
});

it('keeps the rights that a colleague has taken or given since, also on a new entry', async () => {
  const { client, address, stored } = openEditor('Editors');
  await client.open(address);
  const added = { menuStructureID: 99_001, allowEdit: false, allowView: true, allowDelete: false };
  // The colleague takes the first right away and gives one on entry 99001 while the editor is
  // open. The form still holds the old rights, yet the save must send these.
  const menuStructure = [...(stored()?.menuStructure.slice(1) ?? []), added];
  Object.assign(stored() ?? {}, { menuStructure });
  await client.type('Authority name', 'Writers');
  await client.click('Save');
  const body = sent(client).at(-1)?.body as AuthorityRecord;
  // Sorting makes the comparison independent of the order. Without a comparer numbers sort as
  // text, which does no harm as both sides are sorted alike.
  const ids = (of: AuthorityRecord['menuStructure']) =>
    of.map(({ menuStructureID }) => menuStructureID).sort();
  expect(body.authorityName).toBe('Writers');
  expect(ids(body.menuStructure)).toEqual(ids(menuStructure));
});

it('keeps whose data colleagues have opened since, in whatever order they are stored', async () => {
  const { client, address, stored } = openEditor('Learners');
  const profile = stored();
  const [region, city, ...others] = profile?.masterAccess ?? [];
  if (!profile || !region || !city) throw new Error('No masters');
  // Puts region and city last before the page opens. The colleague's row 206 then shifts them once
  // more, so a merge by position would mix up the masters.
  Object.assign(profile, { masterAccess: [...others, city, region] });
  await client.open(address);
  const theirs = { ...city, userMasterDataID: 206 };
  Object.assign(profile, { masterAccess: [...others, theirs, city, region] });
  await client.type('Authority name', 'Students');
  await client.click('Save');
  const { masterAccess } = sent(client).at(-1)?.body as AuthorityRecord;
  // A posted body has one row for each master, with its values joined as text. As 206 was never
  // ticked here, it can only come from the profile as it is stored at the time of the save.
  const cities = masterAccess.find(({ userMasterID }) => userMasterID === city.userMasterID);
  expect(cities?.userMasterDataIDs.split(',')).toContain('206');
});

it('keeps the rights that a profile has while there is no menu to change them with', async () => {
  const { client, address, stored } = openEditor('Editors');
  const { menuStructure } = structuredClone(stored()) as AuthorityRecord;
  const service = client.get(AuthorityManagementService);
  // Has to be in place before the page opens, because the component asks for the menu while it is
  // being created.
  vi.spyOn(service, 'getHierarchicalMenu').mockReturnValue(of([]));
  await client.open(address);
  await client.type('Authority name', 'Writers');
  await client.click('Save');
  expect(sent(client).at(-1)?.body).toMatchObject({ authorityName: 'Writers', menuStructure });
  // Without this the test would also pass for a profile that has no rights to lose.
  expect(menuStructure).not.toEqual([]);
});

// The columns are the name, the boxes to tick, the message, the number of posts and the label of
// the control that has the focus after the dialog closes. The first four profiles are refused
// before anything is sent. The last one is complete, so it takes one post to learn that "editors"
// clashes with "Editors".
it.each([
  ['Gate', ['Administrators'], 'Please Select Module(s).', 0, 'Search here: Menu entry'],
  ['Gate', ['Users'], 'Please Select Field(s) & Master(s).', 0, 'Region'],
  ['Gate', [], 'Please Select Type of Authority.', 0, 'Administrators'],
  ['', [], 'Please Enter Authority Name.', 0, 'Authority name'],
  ['editors', ['Administrators', 'all'], 'Authority Already Exists.', 1, undefined],
])('says about a new profile "%s" for %j: %s', async (name, ticks, text, requests, focused) => {
  const { client, address } = openEditor('');
  await client.open(address);
  await client.type('Authority name', name);
  for (const tick of ticks) await client.tick(tick === 'all' ? 'Select all' : tick);
  await client.click('Save');
  expect(message(client)).toBe(text);
  expect(sent(client)).toHaveLength(requests);
  // The message about a fault must not take the place of the section's content.
  expect(client.element().querySelector('.form-section > :nth-child(3)')).toBeNull();
  if (focused === undefined) return;
  await client.click('Close');
  const control = document.activeElement as HTMLInputElement;
  // ariaLabel is null for a control without that attribute; then the text of its first label
  // counts.
  expect(control.ariaLabel ?? control.labels?.[0]?.textContent.trim()).toBe(focused);
});

it.each([
  ['the menu', AuthorityManagement.HierarchicalMenu],
  ['the profile', AuthorityManagement.AuthorityDetails],
  ['the masters', 'Admin/AdminReport/ReportFilter'],
  ['a restored master', 'Admin/AdminReport/MasterManagement'],
])('saves nothing while %s is missing, and offers another try', async (_, path) => {
  const { client, address } = openEditor('Learners');
  // The fault hits a single request, so the second try gets through.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.open(address);
  const button = () =>
    client.element().querySelector<HTMLButtonElement>('.action-bar .ant-btn-primary');
  // A button that isn't there counts as disabled, since the form may not show at all after a
  // failure.
  expect(button()?.disabled ?? true).toBe(true);

  // Some failures open a dialog as well, such as the one for a restored master.
  if (message(client)) await client.click('Close');
  await client.click('Try again');
  expect(button()?.disabled).toBe(false);
});

it('doesn’t ask whoever takes rights away and gives them back', async () => {
  const { client, address } = openEditor('Editors');
  await client.open(address);
  await tickRight(client, 'allowEdit', 700);
  // The warning has to compare values. One that went by whether a box was touched would still be
  // on after the second click.
  expect(warnsOfLoss()).toBe(true);
  await tickRight(client, 'allowEdit', 700);
  expect(warnsOfLoss()).toBe(false);
});

it('keeps the list as the way back', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/admin/subpagelist/105');
  await client.click('Editors');
  const trail = [...client.element().querySelectorAll<HTMLElement>('.breadcrumb1 a')];
  expect(trail.map(({ textContent }) => textContent)).toEqual(['Tenant', 'Rights profiles']);
  // The second crumb must lead to the list's own address, although the page was entered without
  // "/list".
  trail[1]?.click();
  await client.settle();
  expect(location.pathname).toBe(`${below}/list`);
});

it('keeps what was entered until it is saved, and returns to the list two seconds later', async () => {
  const { client, address } = openEditor('Editors');
  await client.open(address);
  await client.type('Authority name', 'Writers');
  // Pushed only after the page has opened, so that it meets the first save and the second one
  // succeeds with the same entries.
  client.world.faults.push({
    path: AuthorityManagement.AuthorityList,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.click('Save');
  expect(message(client)).toBe('Something went wrong !! Unable to process data.');

  await client.click('Close');
  await client.click('Save');
  expect(message(client)).toBe('Authority Modified Successfully.');
  await client.click('Close');
  expect(location.pathname).toContain('/edit/');
  // Closing the dialog doesn't leave the page by itself; a timer of 2000 ms does. The long timeout
  // merely leaves room for a slow machine.
  await expect.poll(() => location.pathname, { timeout: 30_000 }).toBe(`${below}/list`);
});

it('says once that a colleague has deleted the profile meanwhile', async () => {
  const { client, address } = openEditor('Editors');
  await client.open(address);
  const profiles = authoritiesOf(client.tenant);
  // Removes the profile from the server's own array, so the save finds nothing when it loads the
  // latest state.
  profiles.splice(
    profiles.findIndex(({ authorityName }) => authorityName === 'Editors'),
    1,
  );
  await client.click('Save');
  expect(message(client)).toBe('This can’t be found');
  await client.click('Close');
  // A second message, from the loading itself, would show up here.
  expect(message(client)).toBeUndefined();
});
