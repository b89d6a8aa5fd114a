/*
 * Checks what a run leaves behind in two places: the globals on `window` that a package looks for,
 * and the attempt that the test server stores. Each test signs a learner in with a client of its
 * own, bends the server's answers where it needs to, and then begins a run. As `window` is shared
 * by the tests, a run that has begun is also ended, which takes its `API` away again.
 */
import { AppSessionObject } from '#core/app-session-object';
import { readVisitor } from '#core/visitor';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import type { CourseRecord } from '#protocol/courses/paths';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { PageRun } from './page-run';

const path = 'v1/Scorm/InitializeUser';

afterEach(() => {
  vi.restoreAllMocks();
});

/** Opens a micro-learning course in a page of its own. */
function begin(client: TestClient, id: number) {
  const visitor = readVisitor(client.get(AppSessionObject));
  // With this type the run also sets `window.resolvePath`, which the first test reads.
  const course = { id, name: '', type: 'Microlearning Course' } as CourseRecord;
  const address = `https://quay.example/${id}/index.html`;
  return client.get(PageRun).begin(course, address, visitor, () => undefined);
}

it('leaves the engine at the course that was opened last, though an older answer comes after it', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  // Only one request is held back, for 200 ms. Course 101 asks first and meets the delay, so 102
  // is answered before it.
  client.world.faults.push({ path, times: 1, status: 200, delay: 200 });
  const late = begin(client, 101);

  const last = await begin(client, 102);
  const { API } = window;
  // By now 102 is the newest run, so 101 never sets `API`. Its end must not remove it either:
  // `end` deletes only an `API` of its own keeper.
  (await late).end();

  expect(window.resolvePath).toBe('https://quay.example/102/');
  expect(window.API).toBe(API);
  last.end();
});

it('says before the course starts if the service knows no attempt, so that nothing can be saved', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  client.world.retold = () => [{ communicationid: 0 }];
  // Not awaited yet, since `begin` goes on only after the dialog is closed, which happens further
  // down.
  const run = begin(client, 101);
  const message = () => document.querySelector('dialog[open]');
  const text = 'nothing that you do in it can be saved';
  await vi.waitFor(() => expect(message()?.textContent).toContain(text));
  expect(window.API).toBeUndefined();
  message()?.querySelector('button')?.click();
  const begun = await run;
  expect(window.API).toBeDefined();
  begun.end();
});

// For 401 the reason comes from `hopelessIn`; for 500 that finds none, so the general text is
// thrown.
it.each([
  [401, 'DEVICE_SIGNED_OUT'],
  [500, 'Error launching course. Please check internet connection and try again.'],
])('tells why a course does not open if the service answers %i', async (status, why) => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  client.world.faults.push({ path, times: 9, status, delay: 0 });
  await expect(begin(client, 101)).rejects.toThrow(why);
});

it('begins a course anew that is still open here, after its learner has gone on at another device', async () => {
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  const run = await begin(client, 101);
  vi.useFakeTimers();
  window.API?.LMSSetValue('cmi.core.lesson_location', '3');
  await vi.advanceTimersByTimeAsync(200_000);
  const { person } = accountOf(client.world, 'b2b', 'learner');
  // A function, so that each call reads what the server holds at that moment.
  const values = () => attemptsOf(client.tenant).get(`${person.id} 101`)?.values;
  expect(values()).toMatchObject({ 'cmi.core.lesson_location': '3' });
  const comeBack = async () => {
    dispatchEvent(new Event('visibilitychange'));
    await vi.advanceTimersByTimeAsync(500);
  };
  await comeBack();
  // The server still has place 3, which this very run has sent, so nothing newer is known.
  expect(run.isOutdated()).toBe(false);
  // Changes the server's record directly, as a run on another device would: 9 there against 3
  // here.
  Object.assign(values() ?? {}, { 'cmi.core.lesson_location': '9' });
  await vi.advanceTimersByTimeAsync(200_000);
  await comeBack();
  expect(run.isOutdated()).toBe(true);
  window.API?.LMSSetValue('cmi.core.lesson_location', '3'); // it still ends
  run.end();
  await vi.advanceTimersByTimeAsync(500);
  // `restoreAllMocks` leaves fake timers in place, so the test puts the real ones back itself.
  vi.useRealTimers();
  // The outdated run set 3 once more before it ended; the newer 9 must survive that.
  expect(values()).toMatchObject({ 'cmi.core.lesson_location': '9' });
});
