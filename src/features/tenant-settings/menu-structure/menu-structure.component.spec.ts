/*
 * These tests drive the menu page as a user would, and compare what it shows with the menu that
 * the demo server holds. Each one starts with openMenu, which fills the tenant's menu, opens the
 * page and hands out helpers that read or operate it. A test plays a colleague by changing the
 * server's entries directly, behind the page's back. It plays a bad connection by adding a fault,
 * which names a request path, how often it strikes, and the status and delay of the answer. Such
 * changes must come after openMenu, and before the click that is to meet them.
 */
import { menuOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import { FileStore } from '#core/file-store';
import { answerPage } from '#demo-server/answer-page';
import { rightsManagement } from '#protocol/users/paths';
import { tenantOf } from '#testing/signed-calls';
import { giveSmallMenu } from '#testing/small-menu';
import { TestClient } from '#testing/test-client';

const address = '/admin/subpagelist/107/tenant/menustructure';

/**
 * The menu is filled before the address is opened, as the page loads it on opening. The helpers
 * are functions, so that each call reads the page as it is at that moment.
 */
async function openMenu(user = 'admin') {
  const client = new TestClient({ user });
  giveSmallMenu(client.tenant);
  await client.open(address);
  const all = <Tag extends HTMLElement>(selector: string) => [
    ...client.element().querySelectorAll<Tag>(selector),
  ];
  return {
    client,
    /** The visible entries of the tree, each with its level. */
    rows: () => all('[data-id]').map((row) => `${row.ariaLevel} ${row.textContent.trim()}`),
    top: () => all('#divMenuList a').map((entry) => entry.textContent.trim()),
    // A label that isn't there clicks nothing and raises no error, so a mistyped one only shows in
    // a later expectation.
    press: async (label: string) => {
      all(`[aria-label="${label}"]`)[0]?.click();
      await client.settle();
    },
    // Finds the select by its label within the open dialog, and throws if the label or the option
    // is missing. Otherwise the test would go on with the old choice.
    choose: async (label: string, text: string) => {
      const [select] = all<HTMLLabelElement>('dialog[open] label')
        .filter(({ textContent }) => textContent === label)
        .map(({ control }) => control as HTMLSelectElement);
      const option = [...(select?.options ?? [])].find((one) => one.text.trim() === text);
      if (!select || !option) throw new Error(`No "${text}" in ${label}`);
      select.value = option.value;
      // Setting a value from a script fires no event, so the page would not notice the choice
      // without this.
      select.dispatchEvent(new Event('change'));
      await client.settle();
    },
    pick: async (file: File) => {
      const [field] = all<HTMLInputElement>('[type=file]');
      // A file field's files can't be filled with a plain array, so an own property hides the real
      // one. It is configurable because a test may pick several files in the same field, and a
      // second definition would throw otherwise.
      if (field) Object.defineProperty(field, 'files', { value: [file], configurable: true });
      field?.dispatchEvent(new Event('change'));
      await client.settle();
    },
    // Joins the messages of all alerts in dialogs. It is empty if there are none, and a comparison
    // with toBe also proves that no second message is there.
    fault: () =>
      all('dialog [role=alert]')
        .map(({ textContent }) => textContent)
        .join(''),
    // Gives the server's own object, not what the page shows. Tests change it to act as a
    // colleague; undefined means that the server has no entry of that name.
    stored: (name: string) => menuOf(client.tenant).find(({ DisplayName }) => DisplayName === name),
  };
}

/**
 * The size is put in as raw attributes, so a drawing may have a width and height, only a viewBox,
 * or neither.
 */
const drawing = (size: string, name = 'svg', prefix = '') =>
  new File([`<${name} xmlns${prefix}="http://www.w3.org/2000/svg" ${size}/>`], 'flag.svg', {
    type: 'image/svg+xml',
  });
/** A drawing (SVG) whose tags have a prefix. The server only accepts the usual beginning "<svg". */
const oddDrawing = drawing('', 'odd:svg', ':odd');

it('adds a folder at the top and an entry below it; menu and tiles follow at once', async () => {
  const { client, press, rows, top, stored } = await openMenu();
  await client.click('New entry');
  await client.type('Name', 'Safety');
  await client.tick('Shown in the menu');
  await client.click('Save');
  expect(top()).toEqual(['Tenant', 'Users', 'Safety']);

  // This entry isn't ticked as shown in the menu. It appears in the tree all the same, which lists
  // hidden entries too.
  await press('Add an entry to “Home page”');
  await client.type('Name', 'Calendar');
  await client.click('Save');
  // Adding Calendar has opened its folder, so this click closes it. The folder must then open by
  // itself when News is added, or the new row would stay out of sight.
  client.element().querySelector<HTMLElement>('[data-id="7"] .toggle')?.click();
  await client.settle();
  expect(rows().join()).not.toContain('Calendar');
  await press('Add an entry to “Home page”');
  await client.type('Name', 'News');
  await client.click('Save');
  expect(rows().join()).toContain('News');

  await press('Add an entry to “Safety”');
  await client.type('Name', 'Drills');
  await client.type('Address of its page', 'users/list');
  await client.tick('Shown in the menu');
  await client.click('Save');
  expect(rows().slice(-2)).toEqual(['1 Safety', '2 Drills']);
  // The folder was empty, so the order is 0 entries + 1 = 1.
  expect(stored('Drills')).toMatchObject({ DisplayOrder: 1, PageUrl: 'users/list' });

  // Opens the new entry by the number that the server gave it, to show that it leads to the page
  // whose address was typed in.
  await client.open(`/admin/subpagelist/${stored('Drills')?.MenuStructureID}`);
  expect(client.text()).toContain('Who to find');
});

it('moves an entry without dragging, and shows the menu as it is when that fails', async () => {
  const { client, press, choose, rows, top } = await openMenu();
  await press('Move “Users”');
  await client.tick('Tenant');
  await choose('After', 'Rights profiles');
  await client.click('Move');
  expect(rows().slice(0, 4)).toEqual([
    '1 Tenant',
    '2 Rights profiles',
    '2 Users',
    '2 New rights profile',
  ]);
  expect(top()).toEqual(['Tenant']);
  const sent = client.requests.findLast(({ method }) => method === 'POST')?.body;
  // “After Rights profiles” is index 1 among the entries of Tenant, and the order sent counts from
  // 1, hence 2. The sequence names all siblings in their new order: 105 is Rights profiles, 100 is
  // Users, 106 is the new rights profile.
  expect(sent).toMatchObject({ ParentID: 1, DisplayOrder: 2 });
  expect(sent).toMatchObject({ ModifySequenceOrder: '105,100,106,107,108,109,7,110' });

  // Puts a second “Menu” at the top on the server only. Moving the other one there then meets a
  // name that is taken.
  menuOf(client.tenant).push({
    MenuStructureID: 9,
    ParentID: 0,
    DisplayName: 'Menu',
    DisplayOrder: 2,
    PageUrl: '',
    Description: '',
    ImagePath: '',
    ActiveFlag: true,
  });
  await press('Move “Menu”');
  await client.tick('(top level)');
  await client.click('Move');
  expect(client.text()).toContain('Name Already Exits!!');
  // The moved entry is back on level 2. The one on level 1 was never added through the page, so
  // its row proves that the menu was loaded again.
  expect(rows().filter((row) => row.endsWith(' Menu'))).toEqual(['2 Menu', '1 Menu']);
});

it('deletes an entry with all below it', async () => {
  const { client, press, rows, stored } = await openMenu();
  // Banners lies below Home page, so the question has to name it, and it must go from both the
  // tree and the server.
  await press('Delete “Home page”');
  expect(client.text()).toContain('All entries in it are deleted too: “Banners”');
  await client.click('Delete');
  expect(rows().join()).not.toContain('Banners');
  expect(stored('Banners')).toBeUndefined();
});

it('names also what colleagues have moved into a folder before it is deleted', async () => {
  const { client, press, stored } = await openMenu();
  const question = () => client.element().querySelector('app-question')?.textContent;
  // If no entry has the name, the change lands on a throwaway object and the expectations after it
  // fail.
  const moveToHome = (name: string) => Object.assign(stored(name) ?? {}, { ParentID: 7 });
  moveToHome('Archive');
  await press('Delete “Home page”');
  expect(question()).toContain('“Archive”');
  moveToHome('Rights profiles'); // while the question is open
  await client.click('Delete');
  // This click deleted nothing: the names had changed since the user read them, so the question
  // came again with the new ones. Only the second agreement, to names that still hold, deletes the
  // folder.
  expect(question()).toContain('“Rights profiles”');
  expect(stored('Home page')).toBeDefined();
  await client.click('Delete');
  expect(stored('Home page')).toBeUndefined();
});

it('shows the menu as it is after a change or deletion without an answer', async () => {
  const { client, press, rows } = await openMenu();
  // With acts set, the server carries out the request and only the answer is lost. The page sees
  // status 504 although the change is stored.
  const lose = (path: string) =>
    client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await client.click('Rights profiles');
  await client.fill('dialog[open] input', 'Profiles');
  lose(rightsManagement.MenuStructureOperation);
  await client.click('Save');
  // The dialog is still open here, yet the tree already has the new name, since it was loaded
  // again after the failure.
  expect(rows()).toContain('2 Profiles');
  await client.click('Cancel');
  // Cancel brings up a question, which is agreed to by its main button before the test goes on to
  // the deletion.
  client.element().querySelector<HTMLElement>('app-question .ant-btn-primary')?.click();
  await client.settle();
  lose(rightsManagement.ManageMenuStructure);
  await press('Delete “Profiles”');
  await client.click('Delete');
  expect(rows()).not.toContain('2 Profiles');
});

it('asks about another try after a lost answer, also with another icon', async () => {
  const { client, pick } = await openMenu();
  await client.click('New entry');
  await client.type('Name', 'Safety');
  await pick(drawing('viewBox="0 0 900 900"'));
  const path = 'Admin/MenuManagement';
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await client.click('Save');
  // Another icon makes the second request differ from the first. It must still count as a repeat,
  // or Safety would be stored twice without a question.
  await pick(drawing('viewBox="0 0 90 90"'));
  await client.click('Save');
  expect(client.text()).toContain('Do it again?');
  expect(menuOf(client.tenant).filter((one) => one.DisplayName === 'Safety')).toHaveLength(1);
});

it('adds no entry to a folder that a colleague has deleted', async () => {
  const { client, fault, press } = await openMenu();
  await press('Add an entry to “Home page”');
  const menu = menuOf(client.tenant);
  // Emptied and refilled in place, because this array is the server's own; a new array would
  // change nothing there. The filter runs before the splice, so it still sees all entries.
  menu.splice(0, menu.length, ...menu.filter(({ DisplayName }) => DisplayName !== 'Home page'));
  await client.type('Name', 'Calendar');
  await client.click('Save');
  expect(fault()).toContain('Not saved: what it belongs to has since been deleted');
  const saves = client.requests.filter(({ url }) =>
    url.endsWith(rightsManagement.MenuStructureOperation),
  );
  // The missing folder is noticed when the menu is loaded before the save, so no request to save
  // was sent at all.
  expect(saves).toEqual([]);
});

it('keeps what a colleague has changed while an icon was on its way', async () => {
  const { client, pick, stored } = await openMenu();
  await client.click('Archive');
  await pick(drawing('viewBox="0 0 90 90"'));
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 200, delay: 300 });
  // Not awaited, so that the colleague's change falls between the upload of the icon and the save
  // of the entry. The delay of 300 keeps that gap open, and the poll makes sure that the upload
  // has begun.
  const saving = client.click('Save');
  await expect.poll(client.get(FileStore).uploads).toHaveLength(1);
  Object.assign(stored('Archive') ?? {}, { Description: 'Theirs' });
  await saving;
  await expect.poll(() => stored('Archive')?.ImagePath).toContain('flag');
  expect(stored('Archive')?.Description).toBe('Theirs');
});

it('stores an icon and shows it on the tile', async () => {
  const { client, pick, fault, stored } = await openMenu();
  await client.click('Archive');
  // One pixel too wide is enough for a refusal, although the height is well within the limit.
  await pick(drawing('width="101" height="20"'));
  expect(fault()).toContain('more than 100 × 100 pixels');
  await pick(new File(['GIF89a'], 'flag.gif', { type: 'image/gif' }));
  expect(fault()).toContain('Choose a picture');
  // A viewBox of 900 is accepted where a width of 101 was not: it sets the drawing's coordinates,
  // not its size in pixels.
  await pick(drawing('viewBox="0 0 900 900"'));
  await client.click('Save');

  const path = stored('Archive')?.ImagePath ?? '';
  // The stored path has no host, so the tenant's is put in front. The same address must then
  // appear on a tile of the page of entry 1.
  const url = `http://${tenantOf(client.world, 'b2b').host}/${path}`;
  const file = answerPage(client.world, { method: 'GET', url, headers: {}, body: '' });
  expect(file?.type).toBe('image/svg+xml');
  await client.open('/admin/subpagelist/1');
  expect([...client.element().querySelectorAll('img')].map(({ src }) => src)).toContain(url);
});

// In the first case the fault strikes 0 times, so the refusal comes from the server's own look at
// the file. In the second it strikes once, and a plain drawing fails on the way. Either way the
// new name must not be saved without its icon.
it.each([
  ['the server refuses the content', 'Input file is not proper!!', 0, oddDrawing],
  ['the upload fails', 'Something went wrong', 1, drawing('')],
])('saves nothing when %s', async (_, text, times, file) => {
  const { client, pick, fault, stored } = await openMenu();
  await client.click('Archive');
  await pick(file);
  client.world.faults.push({ path: 'v1/User/SaveFile', times, status: 500, delay: 0 });
  await client.type('Name', 'Attic');
  await client.click('Save');
  expect(fault()).toBe(text);
  expect(stored('Attic')).toBeUndefined();
});

it.each([
  ['Menu', 'Name Already Exits!!'],
  ['', 'Give the entry a name.'],
])('keeps the dialog open for the name "%s"', async (name, text) => {
  const { client } = await openMenu();
  await client.click('Archive');
  await client.type('Name', name);
  await client.click('Save');
  expect(client.element().querySelector('dialog[open]')?.textContent).toContain(text);
});

it('offers those who may only view nothing to change, and a retry after a failure', async () => {
  const { client } = await openMenu('viewer');
  expect(client.text()).toContain('Archive');
  // The toggles that open and close folders remain, since they change nothing.
  expect(client.element().querySelectorAll('.tree button:not(.toggle)')).toHaveLength(0);

  client.world.faults.push({
    path: rightsManagement.MenuStructure,
    times: 1,
    status: 500,
    delay: 0,
  });
  // Going elsewhere first makes the page load its menu afresh, which uses up the single failure.
  // The retry then gets a real answer.
  await client.open('/admin');
  await client.open(address);
  await client.click('Try again');
  expect(client.text()).toContain('Archive');
});

it('leaves an entry where a colleague has moved it while its dialog was open', async () => {
  const { client, fault, rows, stored } = await openMenu();
  await client.click('Archive');
  const theirs = { ParentID: 7, DisplayOrder: 9, Description: 'What is done' };
  Object.assign(stored('Archive') ?? {}, theirs);
  await client.type('Name', 'Attic');
  await client.click('Save');
  // Only the name was changed in the dialog, so the colleague's folder, order and description must
  // survive the save. Home page is on level 2, which puts the entry on level 3.
  expect(stored('Attic')).toMatchObject(theirs);
  expect(rows().filter((row) => /Archive|Attic/.test(row))).toEqual(['3 Attic']);

  await client.click('Attic');
  const menu = menuOf(client.tenant);
  menu.splice(
    menu.findIndex(({ DisplayName }) => DisplayName === 'Attic'),
    1,
  );
  // The entry was removed after its dialog had opened, so the save finds nothing to write to and
  // says so.
  await client.type('Name', 'Cellar');
  await client.click('Save');
  expect(fault()).toBe('This entry is no longer in the list.');
});

it('moves an entry with the name that a colleague has given it meanwhile', async () => {
  const { client, press, rows, stored } = await openMenu();
  await press('Move “Archive”');
  // The rename comes after the dialog has opened. A move sends the whole entry, so sending the old
  // copy would undo the new name.
  Object.assign(stored('Archive') ?? {}, { DisplayName: 'Attic' });
  await client.tick('(top level)');
  await client.click('Move');
  expect(stored('Attic')?.ParentID).toBe(0);
  expect(rows().filter((row) => /Archive|Attic/.test(row))).toEqual(['1 Attic']);

  await press('Move “Attic”');
  const menu = menuOf(client.tenant);
  menu.splice(
    menu.findIndex(({ DisplayName }) => DisplayName === 'Attic'),
    1,
  );
  await client.tick('Tenant');
  await client.click('Move');
  expect(client.text()).toContain('This entry is no longer in the list.');
  expect(rows().join()).not.toContain('Attic');
});

it('keeps a new entry open when one comes late that was to be changed', async () => {
  const { client } = await openMenu();
  const [first] = menuOf(client.tenant);
  const path = rightsManagement.MenuStructure;
  // The answer is right but slow, so the entry clicked first is still waiting for the menu when
  // “New entry” is clicked.
  client.world.faults.push({ path, times: 1, status: 200, delay: 300 });
  const back = client.comeBack();
  // The clicks aren't awaited one by one. A new entry at the top opens without loading, so its
  // dialog is there before the older click gets its answer, which must not replace it.
  const clicks = [first?.DisplayName ?? '', 'New entry'].map((name) => client.click(name));
  await Promise.all([back, ...clicks]);
  expect(client.element().querySelector('dialog[open] h2')?.textContent.trim()).toBe('New entry');
});

it('shows what a colleague has changed once somebody comes back to it', async () => {
  const { client, rows } = await openMenu();
  const [first] = menuOf(client.tenant);
  if (first) Object.assign(first, { DisplayName: 'Archive' });
  await client.comeBack();
  expect(rows().join()).toContain('Archive');

  if (first) Object.assign(first, { DisplayName: 'Attic' });
  const path = rightsManagement.MenuStructure;
  // Two failures are needed: one for the load on coming back, one for the load that the click on
  // the entry makes. The old rows stay, no dialog opens with old values, and the third load
  // succeeds.
  client.world.faults.push({ path, times: 2, status: 500, delay: 0 });
  await client.comeBack();
  await client.click('Archive');
  expect(client.element().querySelector('dialog[open]')).toBeNull();
  expect(rows().join()).toContain('Archive');
  await client.click('Archive');
  expect(client.element().querySelector<HTMLInputElement>('dialog[open] input')?.value).toBe(
    'Attic',
  );
});
