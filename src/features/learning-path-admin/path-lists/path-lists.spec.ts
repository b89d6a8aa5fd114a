/*
 * Runs the admin lists of paths in a test client with a demo server, from the typed search to the
 * messages, the requests and the next page. Each test opens its own list by address and works
 * through the helpers that come with it. Expectations look at three places: the page's elements,
 * the bodies of the requests, and the path store of the client's tenant, which tests also change
 * directly to act as somebody else.
 */
import { CommonService } from '#core/common.service';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { TestClient } from '#testing/test-client';

async function openList(address: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(address);
  // Gives the bodies of all requests so far whose address contains the path, oldest first, so a
  // test that wants only later ones has to compare counts.
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.includes(path)).map(({ body }) => body);
  const find = async (name: string) => {
    await client.fill('.find input', name);
    await client.click('Search');
  };
  // Presses the main button of the open dialog. Without an open dialog nothing is pressed, and the
  // expectations after it have to notice that.
  const confirm = async () => {
    client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
    await client.settle();
  };
  const lines = (look: string) =>
    [...client.element().querySelectorAll(`.ant-alert-${look} li`)].map(({ textContent }) =>
      textContent.trim(),
    );
  return { client, confirm, find, lines, sent };
}

it('tells apart which paths were deleted, and which people still have', async () => {
  const { client, confirm, find, lines } = await openList('masterlearningpath/list');
  // The spaces around the words and the small "c" are deliberate: the search has to find "Crane,
  // first …" all the same.
  await find(' crane, first ');
  await client.tick('Crane, first steps, 2022');
  await client.tick('Crane, first steps, 2023');
  await client.click('Delete');
  // The click on “Delete” only asks. Until the dialog is confirmed the path must still be in the
  // store.
  expect(pathsOf(client.tenant).has(7000)).toBe(true);
  await confirm();
  expect(lines('success')).toEqual(['Crane, first steps, 2022 was deleted.']);
  expect(lines('error')).toEqual([
    'Delete: not possible for Crane, first steps, 2023. 12 users have it.',
  ]);
  // One request, two outcomes: 7000 is gone, while 7001 stays because 12 users have it.
  expect([7000, 7001].map((id) => pathsOf(client.tenant).has(id))).toEqual([false, true]);
  expect(client.element().querySelector('table')?.textContent).not.toContain('steps, 2022');
});

it('searches by all that was chosen, a “No” included', async () => {
  const { client, sent } = await openList('masterlearningpath/list');
  await client.type('Learning Path Name', 'reefer');
  const search = async () => {
    // Looks only within the filter form, as the list has another “Search” button beside its own
    // text field.
    const buttons = [...client.element().querySelectorAll<HTMLElement>('app-formbuilder button')];
    buttons.find(({ textContent }) => textContent.trim() === 'Search')?.click();
    await client.settle();
  };
  await search();
  const status = client.element().querySelector('app-formbuilder select');
  await client.choose(status?.id ?? '', 'Inactive');
  await search();
  // The array must match in length too, so exactly two requests may have gone out. The second
  // sends “Inactive” as '0', which mustn't get lost as if nothing had been chosen.
  expect(sent(AdminLearningPath.blended.lpListFilters)).toMatchObject([
    { LPName: 'reefer', LPStatus: '' },
    { LPName: 'reefer', LPStatus: '0', LPTopic: '', LIGroup: '', ExpiryDate: '' },
  ]);
  const names = [...client.element().querySelectorAll('tbody tr')].map((row) => row.textContent);
  // Without this check an empty table would pass, since every() is true for an empty list.
  expect(names.length).toBeGreaterThan(0);
  expect(names.every((name) => /Reefer.*Inactive/.test(name))).toBe(true);
});

it('finds paths by the same filters after an action, and when somebody comes back', async () => {
  const { client, find, sent } = await openList('masterlearningpath/list');
  await client.type('Learning Path Name', 'reefer');
  const buttons = [...client.element().querySelectorAll<HTMLElement>('app-formbuilder button')];
  buttons.find(({ textContent }) => textContent.trim() === 'Search')?.click();
  await client.settle();
  const names = () =>
    [...client.element().querySelectorAll('tbody tr')].map((row) => row.textContent);
  const areFound = () => names().every((name) => /reefer/i.test(name));
  const paths = pathsOf(client.tenant);
  // Takes the stored path that the first row shows and renames it behind the list's back. The new
  // name can appear only if the list is really loaded again.
  const [id, path] = [...paths].find(([, { name }]) => names()[0]?.includes(name)) ?? [];
  if (id && path) paths.set(id, { ...path, name: 'A new reefer' });
  const searches = () => sent(AdminLearningPath.getLearningPathList).length; // the filters' too
  const before = searches();
  await client.comeBack();
  expect([areFound(), names().join().includes('A new reefer')]).toEqual([true, true]);
  // Coming back costs one request, not one for the plain list and another for the filters.
  expect(searches()).toBe(before + 1);
  await client.tick('A new reefer');
  await client.click('Activate');
  expect(areFound()).toBe(true);
  // An empty search by name drops the form's filters, so paths without "reefer" show up again.
  await find('');
  expect(areFound()).toBe(false);
});

it.each([
  ['blendedlearningpath/list', ['Safe loads'], ['Foreman of a shift', 'Crane, by night, 2022']],
  ['learningpath/list', ['Crane, first steps, 2024'], ['Safe loads', 'Foreman of a shift']],
])('%s holds only its own kind, whatever is looked for', async (address, own, others) => {
  const { client } = await openList(address);
  for (const name of own) expect(client.text()).toContain(name);
  for (const name of others) expect(client.text()).not.toContain(name);
});

it('hands ticked paths on to the assignment', async () => {
  const { client, find } = await openList('searchlp');
  await find('safe loads');
  await client.tick('Safe loads');
  await client.click('Assign by spreadsheet');
  expect(client.text()).toContain('Back to the search');
  // 502 is the ID of “Safe loads”; a single ID is stored without a comma.
  expect(client.get(CommonService).getLpIds()).toBe('502');
});

it('hands the searched name to the editor though its link closes the list at once', async () => {
  const { client, find } = await openList('masterlearningpath/list');
  await find('Ice on the quay');
  const link = client.element().querySelector<HTMLElement>('a[href*="addmodify"]');
  const press = async (options: MouseEventInit) => {
    // Doesn't bubble, as when the list is gone once the link has heard it.
    link?.dispatchEvent(new MouseEvent('click', { cancelable: true, ...options }));
    await client.settle();
    return client.get(CommonService).getLPName();
  };
  // With Ctrl held the link opens elsewhere and this list stays, so no name is stored. Only the
  // plain click below hands it to the editor.
  expect(await press({ ctrlKey: true })).toBe('');
  await press({});
  expect(client.element().querySelector<HTMLInputElement>('#path-name')?.value).toBe(
    'Ice on the quay',
  );
});
