import { EncryptedStorage } from '#core/encrypted-storage';
import { TestClient } from '#testing/test-client';

it('congratulates on no badge where the service says in words that there is none', async () => {
  const client = new TestClient({ user: 'learner' });
  const storage = client.get(EncryptedStorage);
  const [topic, course] = [11, 101].map((id) => storage.addressId(id));
  await client.open(`/b2b/elearn/courses/${topic}/details/${course}`);
  await client.click('Start the course');
  window.API?.LMSSetValue('cmi.core.lesson_status', 'completed');
  const isBadge = (row: unknown) => Object.hasOwn(Object(row) as object, 'BadgeName');
  client.world.retold = (reply) =>
    Array.isArray(reply) && reply.some(isBadge) ? [{ message: 'No records found' }] : reply;
  await client.click('Done');
  const asked = () => client.requests.filter(({ url }) => url.includes('NewBadges'));
  await expect.poll(asked).toHaveLength(1);
  await client.settle();
  expect(document.querySelector<HTMLElement>('.badges_body')?.hidden).toBe(true);
});
