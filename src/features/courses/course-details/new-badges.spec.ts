/*
 * Checks that a reply with a message in place of badges opens no popup, by rewriting the demo
 * server's answer on its way.
 */
import { courseAddress } from '#testing/learning-address';
import { TestClient } from '#testing/test-client';

it('congratulates on no badge where the service says in words that there is none', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 11, 101));
  await client.click('Start the course');
  window.API?.LMSSetValue('cmi.core.lesson_status', 'completed');
  // Object() wraps null and plain values, on which Object.hasOwn might throw.
  const isBadge = (row: unknown) => Object.hasOwn(Object(row) as object, 'BadgeName');
  client.world.retold = (reply) =>
    Array.isArray(reply) && reply.some(isBadge) ? [{ message: 'No records found' }] : reply;
  await client.click('Done');
  const asked = () => client.requests.filter(({ url }) => url.includes('NewBadges'));
  // The popup is hidden before the answer, too, so the test first makes sure that the question was
  // asked.
  await expect.poll(asked).toHaveLength(1);
  await client.settle();
  expect(document.querySelector<HTMLElement>('.badges_body')?.hidden).toBe(true);
});
