/*
 * Drives the page of values through a test client, from the list and the form to the demo server's
 * data. Every test opens the page with openValues and takes from it the helpers it needs: the
 * stored value by name, the main button of the form, and the search of the list. Several tests
 * narrow the list first, so that the wanted row is on the page.
 */
import { definitionsOf } from '#demo-server/subjects/users/definitions';
import { UserMaster } from '#protocol/users/paths';
import { TestClient } from '#testing/test-client';

async function openValues() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('users/masterdata');
  const stored = (name: string) =>
    definitionsOf(client.tenant).values.find((one) => one.name === name);
  // Looked up at every call, since the button may be drawn anew between two checks.
  const button = () =>
    client.element().querySelector<HTMLButtonElement>('.action-bar .ant-btn-primary');
  const find = (name: string) => client.fill('.find', name);
  return { client, stored, button, find };
}

it('adds a value below its parents', async () => {
  const { client, stored, find } = await openValues();
  await find('Utrecht'); // leaves only this value in the list behind the form
  await client.click('New value');
  await client.click('Save');
  // A save with missing entries moves the focus to the first of them: the master, and once that is
  // chosen, the name.
  expect(document.activeElement?.id).toBe('master');
  await client.choose('master', 'City');
  await client.click('Save');
  expect(document.activeElement?.id).toBe('name');
  await client.type('Name', ' Zwolle ');
  await client.tick('North');
  await client.click('Save');
  expect(client.text()).toContain('Saved');
  // The name is stored without its spaces, the parent by its id, and the value is active although
  // nobody ticked that.
  expect(stored('Zwolle')).toMatchObject({ parents: [stored('North')?.id], isActive: true });
});

it('keeps a stored value’s parents, and drops them with its master', async () => {
  const { client, stored, find } = await openValues();
  // Taken before the rename, because afterwards the old name finds nothing.
  const { parents, master } = stored('Utrecht') ?? {};
  await find('Utrecht');
  await client.click('Utrecht');
  await client.type('Name', 'Utrecht Centre');
  await client.click('Save');
  expect(stored('Utrecht Centre')).toMatchObject({ parents, master });

  await find('Utrecht');
  await client.click('Utrecht Centre');
  await client.choose('master', 'Shift');
  // The question appears because the value has ticked parents; without ticks the master would
  // change at once.
  expect(client.text()).toContain('Everything that is ticked below will be unticked');
  await client.click('Change the master');
  await client.click('Save');
  // The parents belonged to the old master, so none may remain after the change.
  expect(stored('Utrecht Centre')?.parents).toEqual([]);
});

it('adds no value to a master that a colleague has deleted meanwhile', async () => {
  const { client, stored } = await openValues();
  await client.click('New value');
  await client.choose('master', 'Shift');
  await client.type('Name', 'Dog watch');
  const kept = definitionsOf(client.tenant);
  // Removes the master behind the form's back, after it was chosen, so only the check during the
  // save can notice.
  kept.definitions = kept.definitions.filter(({ name }) => name !== 'Shift');
  await client.click('Save');
  expect(client.text()).toContain('This can’t be found');
  expect(client.text()).toContain('(no longer offered)');
  expect(stored('Dog watch')).toBeUndefined();
});

it('saves nothing while the parents are missing', async () => {
  const { client, button, find } = await openValues();
  await find('Utrecht');
  const path = UserMaster.getParentUserMasterList;
  // Only the list of parents fails. The record itself loads, yet saving must wait, as the stored
  // parents would be lost.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Utrecht');
  expect(button()?.disabled).toBe(true);
  await client.click('Try again');
  expect(button()?.disabled).toBe(false);
});

it('sends an action without ticks too, and keeps the ticks afterwards', async () => {
  const { client, find } = await openValues();
  const sent = () =>
    client.requests
      .filter(({ url }) => url.includes(UserMaster.manageUserMasterData))
      .map(({ body }) => (body as { MasterDataIDs: string }).MasterDataIDs);
  // Nothing is ticked here, and the request still goes out with an empty text of ids.
  await client.click('Activate');
  await find('Hull care');
  await client.tick('Hull care');
  await client.click('Deactivate');
  expect(client.text()).toContain('1 ticked');
  // The second request has a single id without a comma, although the row stays ticked after the
  // reply.
  expect(sent()).toEqual(['', expect.stringMatching(/^\d+$/)]);
});
