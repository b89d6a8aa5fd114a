/*
 * Checks what happens when a learner returns to a course that was completed here and continued
 * elsewhere. comeBack brings a test client to the point where the course is initialized a second
 * time. The first test then expects exactly one new beginning despite a click, the second expects
 * the completed state to survive a failed one.
 */
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { courseAddress } from '#testing/learning-address';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

const path = 'v1/Scorm/InitializeUser';
const opened = ({ requests }: TestClient) => requests.filter(({ url }) => url.includes(path));

/** Comes back to an open course that was completed here, and went on on another device since. */
async function comeBack() {
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 11, 101));
  await client.click('Start the course');
  window.API?.LMSSetValue('cmi.core.lesson_status', 'passed');
  const { person } = accountOf(client.world, 'b2b', 'learner');
  const values = () => attemptsOf(client.tenant).get(`${person.id} 101`)?.values;
  await expect.poll(values).toMatchObject({ 'cmi.core.lesson_status': 'passed' });
  await client.settle();
  // Changes the attempt on the demo server directly, so the open page knows nothing of location 4.
  Object.assign(values() ?? {}, { 'cmi.core.lesson_location': '4' });
  // Only Date is faked, 200 seconds ahead. Timers stay real, or the polls below would hang.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 200_000 });
  client.world.faults.push({ path, times: 1, status: 200, delay: 200 });
  dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => opened(client)).toHaveLength(2);
  return client;
}

it('begins anew only once though its learner presses the button behind it meanwhile', async () => {
  const client = await comeBack();
  client.world.faults.push({ path, times: 1, status: 200, delay: 500 });
  await expect.poll(() => document.querySelector('#webURLHolder')).toBeNull();
  document.querySelector<HTMLElement>('.page-head .ant-btn-lg')?.click();
  await expect.poll(() => document.querySelector('#webURLHolder')).not.toBeNull();
  await client.settle();
  // One request for the start, one for the return and one for beginning anew. A second beginning
  // from the click would make four.
  expect(opened(client)).toHaveLength(3);
  expect(window.API?.LMSGetValue('cmi.core.lesson_location')).toBe('4');
  await client.click('Done');
});

it('counts what was done before though it can’t begin anew', async () => {
  const client = await comeBack();
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await expect.poll(() => client.text()).toContain('Error launching course');
  const state = () => document.querySelector('.page-head .state')?.textContent;
  await expect.poll(state).toContain('Completed');
});
