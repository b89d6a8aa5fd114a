import { TestClient } from '#testing/test-client';

it.each([
  'coursesearch',
  'searchlibrary',
  'faqadmin/addmodifyquestion',
  'communication/triggeraudience',
  'communication/unsubscription',
])('%s calls no list empty that is still on its way', async (address) => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/admin/home');
  client.world.faults.push({ path: '', times: 99, status: 200, delay: 50 });
  const said: string[] = [];
  const watcher = new MutationObserver(() => said.push(client.text()));
  watcher.observe(client.element(), { childList: true, subtree: true });
  await client.open(`/admin/subpagelist/1/${address}`);
  watcher.disconnect();
  expect(said.length).toBeGreaterThan(2);
  expect(said.filter((text) => text.includes('Nothing found'))).toEqual([]);
});

it.each([
  ['authority/list', 'name', 'All rights'],
  ['checklistgroups', 'group-name', 'Enquiry: papers'],
  ['checklistgroups', 'group-place', 'New checklist group'],
  ['communication/templatelayouts', 'layout-name', 'LETTER'],
  ['newsandannouncementlist', 'news-header', 'New cranes'],
  ['supportmanagement', 'department-name', 'Training office'],
])('%s lets nobody write into #%s what a late answer would replace', async (address, id, entry) => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(address);
  if (address === 'newsandannouncementlist') await client.click('Search');
  client.world.faults.push({ path: '', times: 99, status: 200, delay: 50 });
  const field = () => client.element().querySelector<HTMLInputElement>(`#${id}:not([inert] *)`);
  const seen = new Set<string>();
  const watcher = new MutationObserver(() => seen.add(field()?.value ?? 'none'));
  watcher.observe(client.element(), { childList: true, subtree: true });
  await client.click(entry);
  watcher.disconnect();
  expect(field()?.value).toBeTruthy();
  expect([...seen]).toEqual(['none', field()?.value]);
});
