/*
 * Drives the video pages and the undertaking page through a test client as a learner, and checks
 * the visible text along with the demo server's store and the requests sent. Each test opens its
 * own client.
 */
import { undertakingsOf } from '#demo-server/subjects/courses/undertaking';
import { EncryptedStorage } from '#core/encrypted-storage';
import { TestClient } from '#testing/test-client';

it('leads from the videos’ topics to their courses and details', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/videos');
  expect(client.text()).toContain('There are no videos yet');
  await client.click('Video courses');
  expect(client.text()).toContain('There are no video courses yet');
  await client.click('Video');
  expect(client.text()).toContain('There is no video yet');
});

it('records an undertaking before it says so', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/undertaking');
  // Checked before the click, so that the later match can't come from text that was there from the
  // start.
  expect(client.text()).not.toContain('recorded');
  await client.click('Give the undertaking');
  expect(client.text()).toContain('Your undertaking is recorded');
  expect(undertakingsOf(client.tenant).size).toBe(1);
  const asked = client.requests.find(({ url }) => url.includes('DocumentWithTopic'));
  // The closing $ also fixes the order of the parameters and that none follows DocumentType.
  expect(asked?.url).toMatch(/startIndex=1&Count=10&DocumentType=ALL$/);
});

it('leads back to the course that has asked for an undertaking', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  // The encrypted id may hold characters that have a meaning in an address, so it is encoded
  // before it becomes a path segment.
  const course = encodeURIComponent(client.get(EncryptedStorage).addressId(101));
  await client.open(`/b2b/undertaking/${course}`);
  await client.click('Give the undertaking');
  await client.click('Back to the course');
  expect(client.text()).toContain('Securing loads on trucks');
});
