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
