/*
 * Holds back the reply with the course list, lets the demo server take a result meanwhile, and
 * expects the page to end up with the new progress.
 */
import { expect, it, vi } from 'vitest';
import { SentProgress } from '#data/courses/sent-progress';
import { takeResult } from '#demo-server/subjects/courses/courses';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

it('shows progress that has arrived while an older list was on its way', async () => {
  const client = new TestClient({ user: 'learner' });
  const { faults, journal } = client.world;
  const path = 'v1/courses/CourseListWithTopic';
  faults.push({ path, times: 1, status: 200, delay: 500 });
  const opened = client.open('/b2b/elearn');
  // The request must have reached the server before the result does; otherwise the first list
  // might already contain it and prove nothing.
  await vi.waitUntil(() => journal.some((one) => one.path.startsWith(path)), { timeout: 9000 });
  const result = { score: 90, date: '12/01/2026' };
  takeResult(client.tenant, accountOf(client.world, 'b2b', 'learner'), 101, result);
  client.get(SentProgress).times.set(1);
  await opened;

  expect(client.text()).toContain('1 Completed');
});
