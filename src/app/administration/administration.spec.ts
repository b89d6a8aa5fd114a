/*
 * Tests the administration menu through the whole app: tiles, side menu, search and breadcrumbs,
 * run against a demo server within the test. A test creates a client, changes the server's data
 * where needed, opens an address and then reads the page or clicks in it. The helpers below look
 * up elements anew at each call, so they show the page as it is after the last step. Tests that
 * rely on exact tiles use a small menu, the others the demo server's own.
 */
import { BreadcrumbService } from '#core/breadcrumb.service';
import { menuOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import { common } from '#protocol/tenant-settings/paths';
import { giveSmallMenu } from '#testing/small-menu';
import { TestClient } from '#testing/test-client';

const tiles = (client: TestClient) => [
  ...client.element().querySelectorAll<HTMLAnchorElement>('.tiles a'),
];
const names = (client: TestClient) =>
  tiles(client).map((tile) => tile.querySelector('strong')?.textContent);
const trail = (client: TestClient) =>
  [...client.element().querySelectorAll('.breadcrumb1 a')].map(({ textContent }) => textContent);

/**
 * The menu is replaced before any page is opened, so the client never loads the larger one.
 */
function openedByAdmin() {
  const client = new TestClient({ user: 'admin' });
  giveSmallMenu(client.tenant);
  return client;
}

async function openTile(client: TestClient, name: string) {
  // Takes the first tile whose text contains the name, which may also match its other text.
  // Without a match nothing is clicked, and the expectation that follows fails.
  tiles(client)
    .find(({ textContent }) => textContent.includes(name))
    ?.click();
  await client.settle();
}

it('leads from the top of the menu down to a page', async () => {
  const client = openedByAdmin();
  await client.open('/admin');
  expect(names(client)).toEqual(['Tenant', 'Users']);
  // Three tiles are clicked from here, so the history may grow by three; a stop on the way that
  // passes on to the page would make it four.
  const steps = history.length;

  await openTile(client, 'Tenant');
  // There are six colours for seven tiles, so the seventh starts again with the first.
  expect(tiles(client).map(({ className }) => className.trim())).toEqual([
    'bg_one',
    'bg_two',
    'bg_three',
    'bg_four',
    'bg_five',
    'bg_six',
    'bg_one',
  ]);
  expect(client.element().querySelector('#divMenuList .active')?.textContent).toContain('Tenant');
  await openTile(client, 'Home page');
  await openTile(client, 'Banners');

  expect(location.pathname).toBe('/admin/subpagelist/700/modifydeletebanner');
  expect(trail(client)).toEqual(['Tenant', 'Home page', 'Banners']);
  // The step back leads to the tiles, not to an address that opens the page again.
  expect(history.length - steps).toBe(3);

  // The side menu still marks "Tenant" on a page two levels below it, and a click there leads back
  // to its tiles.
  client.element().querySelector<HTMLElement>('#divMenuList .active')?.click();
  await client.settle();
  expect(names(client)).toContain('Home page');
});

it.each([
  ['an entry of the top level that is a page', 100, '/admin/subpagelist/100/users/list'],
  ['a folder without anything in it', 110, '/admin/subpagelist/110'],
  ['an entry whose page is gone', 106, '/admin/error'],
  ['an id that nobody has', 4711, '/admin/subpagelist/4711'],
])('opens %s', async (_, id, address) => {
  const client = openedByAdmin();
  // The page is taken from entry 106 in each of the four cases, though only the third opens it.
  const gone = menuOf(client.tenant).find((entry) => entry.MenuStructureID === 106);
  if (gone) gone.PageUrl = 'approot//gone';
  await client.open(`/admin/subpagelist/${id}`);
  expect(location.pathname).toBe(address);
});

it('opens an entry that is new since the sign-in', async () => {
  const client = openedByAdmin();
  const menu = menuOf(client.tenant);
  const at = menu.findIndex(({ DisplayName }) => DisplayName === 'Home page');
  // Taken out of the server's own list, so that the client first loads a menu without it. It comes
  // back before the second address is opened, which can show the heading only if the client asks
  // again.
  const added = menu.splice(at, 1);
  await client.open('/admin');
  menu.push(...added);
  await client.open('/admin/subpagelist/7');
  expect(client.element().querySelector('h1')?.textContent).toBe('Home page');
});

it('waits for the menu, and offers another try when it has not come', async () => {
  const client = openedByAdmin();
  client.world.faults.push({ path: common.adminModule, times: 5, status: 500, delay: 0 });
  await client.open('/admin/subpagelist/1');
  expect(client.text()).toContain('The menu could not be loaded');

  await client.click('Try again');
  // As many tiles as "Tenant" shows in the first test.
  expect(names(client)).toHaveLength(7);
});

it('finds entries of the menu by the text in the header, time and again', async () => {
  const client = openedByAdmin();
  await client.open('/admin');
  // Sends the header's form without leaving the page, so each search follows on the last one's
  // result.
  const search = async (text: string) => {
    const field = client.element().querySelector<HTMLInputElement>('#responsivesearch');
    if (field) field.value = text;
    field?.form?.dispatchEvent(new Event('submit', { cancelable: true }));
    await client.settle();
    return names(client);
  };
  // Capitals don't matter, and the text may stand anywhere in the name.
  expect(await search('PROFILE')).toEqual(['Rights profiles', 'New rights profile']);
  expect(tiles(client)[0]?.querySelector('span')?.textContent).toBe('Tenant'); // where it lies
  expect(await search('waterline')).toEqual([]);
  expect(await search('users')).toEqual(['Users']);
  await openTile(client, 'Users');
  expect(location.pathname).toBe('/admin/subpagelist/100/users/list');
});

it('finds an entry of the side menu by what lies in it', async () => {
  const client = openedByAdmin();
  await client.open('/admin');
  const search = client.element().querySelector<HTMLInputElement>('.menu-search');
  if (!search) throw new Error('No search');
  search.value = 'banner';
  search.dispatchEvent(new Event('input'));
  await client.settle();
  const entries = [...client.element().querySelectorAll('#divMenuList a')];
  // "Banners" lies two levels down, in "Home page" in "Tenant"; the side menu lists the top entry
  // that leads to it.
  expect(entries.map(({ textContent }) => textContent.trim())).toEqual(['Tenant']);
});

it('knows the way up after a reload, too', async () => {
  const client = new TestClient({ user: 'admin' });
  // Opened by its address, with no tile clicked before, as after a reload. The trail has to come
  // from the id 105; its top entry is kept apart as the module.
  await client.open('/admin/subpagelist/105/authority/list');
  const trail = client.get(BreadcrumbService);
  expect(trail.module()?.label).toBe('Tenant');
  expect(trail.breadcrumbs.map(({ label }) => label)).toEqual(['Rights profiles']);
});

it('knows the way up from a link on a learner’s page', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/b2b/elearn');
  // This address holds no menu id, unlike the one in the test above, so the way up must be found
  // from the page itself.
  await client.open('/admin/authority/list');
  expect(trail(client)).toEqual(['Tenant', 'Rights profiles']);
});

it('leads back to a list from the page that it has opened, and then to its module', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/admin/subpagelist/9');
  await openTile(client, 'Training templates');
  // Remembered from the browser, so that the test needn't know the ids in it.
  const list = location.pathname;
  await client.click('On the quay');
  expect(location.pathname).toContain('admintemplate');
  const back = async () => {
    client.element().querySelector<HTMLElement>('.breadcrumb1 button')?.click();
    await client.settle();
    return location.pathname;
  };
  // The same button climbs one step at a time: from the template to its list, then from the list
  // to folder 9.
  expect(await back()).toBe(list);
  expect(await back()).toBe('/admin/subpagelist/9');
});

it.each([
  ['Learning paths', 6, 'New learning path'],
  ['Assessments', 8, 'New assessment'],
])(
  'leads from an editor in the menu of %s to the list with its trail',
  async (name, id, editor) => {
    const client = new TestClient({ user: 'admin' });
    await client.open(`/admin/subpagelist/${id}`);
    await openTile(client, editor);
    expect(trail(client)).toEqual([name, editor]);
    // The list was never opened before, yet it takes the editor's place in the trail:
    // "Assessments, New assessment" becomes "Assessments, Assessments".
    await client.click('Cancel');
    expect(location.pathname).toMatch(/\/list$/);
    expect(trail(client)).toEqual([name, name]); // the folder, and the list in it
  },
);
