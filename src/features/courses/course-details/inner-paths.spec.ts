/*
 * Checks what the page of a course says of a path with inner paths when the service is slow or
 * fails to count them. Both tests enrol the learner in path 511 on the demo server and name it in
 * WayHere as the way to course 101. Faults pushed on the status address then decide how the count
 * of the path is answered.
 */
import { WayHere } from '#data/way-here';
import { takeResult } from '#demo-server/subjects/courses/courses';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import { keepShare } from '#demo-server/subjects/learning-paths/shares';
import { learningpath } from '#protocol/learning-paths/paths';
import { courseAddress } from '#testing/learning-address';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

const { lpStatus: path } = learningpath;
const result = { score: 90, date: '12/01/2026' };

it('knows beside a course which inner paths of its path are done', async () => {
  const client = new TestClient({ user: 'learner' });
  const learner = accountOf(client.world, 'b2b', 'learner');
  enrolmentsOf(client.tenant).add(`${learner.person.id} path 511`);
  for (const id of [101, 106]) takeResult(client.tenant, learner, id, result);

  // The third round expects the very texts of the first two, although by then each status request
  // fails and the stored share has changed.
  for (const visit of ['first', 'second', 'uncounted']) {
    if (visit === 'uncounted') {
      client.world.faults.push({ path, times: 9, status: 500, delay: 0 });
      keepShare({ account: learner, tenant: client.tenant }, 511, 2, 2); // two steps are new
    }
    client.get(WayHere).toPath(511, '101');
    await client.open(courseAddress(client, 11, 101));
    const steps = document.querySelector('app-path-steps')?.textContent;
    expect(steps, visit).toContain('2. Learning path Completed');
    expect(client.text(), visit).toContain('50% of the path is done');
    await client.open('/b2b/home');
  }
});

it('starts a course while the service still counts the inner paths of its path, and shows that soon', async () => {
  const client = new TestClient({ user: 'learner' });
  const learner = accountOf(client.world, 'b2b', 'learner');
  enrolmentsOf(client.tenant).add(`${learner.person.id} path 511`);
  client.get(WayHere).toPath(511, '101');
  // With this delay the only status reply stays out for the whole test, so the page has to do
  // without it.
  client.world.faults.push({ path, times: 1, status: 200, delay: 1e9 });
  // Only the interval functions are faked: promises and timeouts run on, while the ten seconds
  // below pass at once.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });

  // The promise is kept and awaited at the end, since the page has to be looked at while it is
  // still opening.
  const opened = client.open(courseAddress(client, 11, 101));

  const asked = () => client.requests.map(({ url }) => url).join();
  await expect.poll(asked).toContain('Ref_LP_ID=511&Action=Percentage');
  await expect.poll(() => document.querySelector('.page-head .ant-btn-lg:enabled')).toBeTruthy();
  expect(document.querySelector('app-path-steps')).toBeNull();
  vi.advanceTimersByTime(10_000);
  await opened;
  expect(document.querySelector('app-path-steps')).not.toBeNull();
});
