import { AppSessionObject } from '#core/app-session-object';
import { readVisitor } from '#core/visitor';
import { attemptsOf, takeResult } from '#demo-server/subjects/courses/courses';
import type { Fault } from '#demo-server/world';
import type { ScormUserKeyValues } from '#protocol/course-run/scorm';
import { series } from '#protocol/course-run/posting';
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
  const course = { id, name: '', type: 'Microlearning Course' } as CourseRecord;
  const address = `https://quay.example/${id}/index.html`;
  return client.get(PageRun).begin(course, address, visitor, () => undefined);
}

it('leaves the engine at the course that was opened last, though an older answer comes after it', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  client.world.faults.push({ path, times: 1, status: 200, delay: 200 });
  const late = begin(client, 101);

  const last = await begin(client, 102);
  const { API } = window;
  (await late).end();

  expect(window.resolvePath).toBe('https://quay.example/102/');
  expect(window.API).toBe(API);
  last.end();
});

it('says before the course starts if the service knows no attempt, so that nothing can be saved', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  client.world.retold = () => [{ communicationid: 0 }];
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

it.each([
  [401, 'DEVICE_SIGNED_OUT'],
  [500, 'Error launching course. Please check internet connection and try again.'],
])('tells why a course does not open if the service answers %i', async (status, why) => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  client.world.faults.push({ path, times: 9, status, delay: 0 });
  await expect(begin(client, 101)).rejects.toThrow(why);
});

/** Returns what is sent as he goes on in an open course that he has completed elsewhere. */
async function comeBack(
  fault: Partial<Fault>,
  turns: readonly Readonly<Record<string, string>>[],
  patience: number,
) {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  const run = await begin(client, 101);
  vi.useFakeTimers();
  await vi.advanceTimersByTimeAsync(200_000);
  const { tenant, world } = client;
  const result = { score: 90, date: '12/01/2026' };
  takeResult(tenant, accountOf(world, 'b2b', 'learner'), 101, result); // on another device
  world.faults.push({ path, times: 99, status: 200, delay: 0, ...fault });
  world.journal.length = 0;
  dispatchEvent(new Event('visibilitychange'));
  for (const values of turns) {
    for (const entry of Object.entries(values)) window.API?.LMSSetValue(...entry);
    await vi.advanceTimersByTimeAsync(5000);
  }
  await vi.advanceTimersByTimeAsync(patience - turns.length * 5000);
  const sent = world.journal.filter((one) => one.path.endsWith('UserKeyValues'));
  vi.useRealTimers();
  run.end();
  return sent.map(({ body }) => (body as ScormUserKeyValues).obj);
}

const page = { 'cmi.core.lesson_location': '4' };
const last = { 'cmi.core.lesson_location': '5' };

it.each([
  ['a result', 15_000, [{ 'cmi.core.lesson_status': 'passed' }]],
  ['a result, and pages after it,', 15_000, [{ 'cmi.core.lesson_status': 'passed' }, page, last]],
  ['a result that follows a new page', 75_000, [page, { 'cmi.core.lesson_status': 'passed' }]],
])(
  'sends %s within %i ms, though the service no longer tells where the learner is as he is back',
  async (_, patience, turns) => {
    const sent = await comeBack({ delay: 1e9 }, turns, patience);
    expect(sent).toMatchObject([Object.assign({}, ...turns)]);
  },
);

it('sends a result as soon as the page before it is given up, since nobody has answered', async () => {
  const result = { 'cmi.core.lesson_status': 'passed' };
  const fault = { path: 'v1/Scorm/UserKeyValues', times: 1, delay: 1e9 };
  expect(await comeBack(fault, [page, result], 75_000)).toMatchObject([
    page,
    { ...page, ...result },
  ]);
});

it('tries a new result again after a minute, though a page has failed for long before it', async () => {
  const result = { 'cmi.core.lesson_status': 'passed' };
  const sent = await comeBack({ times: series + 2, status: 503 }, [page, result], 75_000);
  expect(sent).toMatchObject([{ ...page, ...result }]);
});

const lower = { 'cmi.core.score.raw': '60' };
const pages = Array.from({ length: 28 }, (_, at) => ({ 'cmi.core.lesson_location': `${at}` }));

it.each([
  ['fails to tell of it at first', { times: series, status: 503 }, [lower]],
  ['fails so as he also turns a page', { times: series, status: 503 }, [{ ...page, ...lower }]],
  ['loses the question for the page before', { times: 2, delay: 1e9 }, [page, lower]],
  ['hangs for two minutes', { path: 'v1/Scorm', times: 3, delay: 1e9 }, [lower, ...pages]],
])(
  'keeps a better score from another device as he tells a lower one, though the service %s',
  async (_, fault, turns) => {
    const sent = await comeBack(fault, turns, 200_000);
    expect(sent.at(-1)).toMatchObject({ 'cmi.core.score.raw': '90' });
  },
);

/** A course with the learner at its page 3, which was sent a while ago, and what the service holds. */
async function pause() {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  const run = await begin(client, 101);
  vi.useFakeTimers();
  window.API?.LMSSetValue('cmi.core.lesson_location', '3');
  await vi.advanceTimersByTimeAsync(200_000);
  const { person } = accountOf(client.world, 'b2b', 'learner');
  const attempt = attemptsOf(client.tenant).get(`${person.id} 101`);
  expect(attempt?.values).toMatchObject({ 'cmi.core.lesson_location': '3' });
  return { attempt, client, run };
}

it.each([
  ['only notes the time, leaves him where he is', 'cmi.suspend_data', '9', true],
  ['has its pages in another tab, knows that he is here', 'cmi.core.lesson_location', '90', false],
])('after another device, a hidden course that %s', async (_, element, place, isOutdated) => {
  const { attempt, run } = await pause();
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  Object.assign(attempt?.values ?? {}, { 'cmi.core.lesson_location': '9' });
  for (let time = 0; time <= 100; time += 10) {
    window.API?.LMSSetValue(element, `${time}`);
    await vi.advanceTimersByTimeAsync(10_000);
  }
  vi.useRealTimers();
  expect(attempt?.values).toMatchObject({ 'cmi.core.lesson_location': place });
  expect(run.isOutdated()).toBe(isOutdated);
  run.end();
});

it.each([
  ['anew if he is at another page by now', '9', false, true],
  ['not anew if the service only alters what it was told', '3 ', false, false],
  ['not anew if he is leaving it', '9', true, false],
])('begins a course that is still open %s', async (_, place, isLeft, isOutdated) => {
  const { attempt, run } = await pause();
  const there = { 'cmi.core.lesson_location': place, 'cmi.suspend_data': 'cut' };
  Object.assign(attempt?.values ?? {}, there);
  if (isLeft) window.API?.LMSFinish();
  dispatchEvent(new Event('visibilitychange'));
  await vi.advanceTimersByTimeAsync(500);
  vi.useRealTimers();
  expect(run.isOutdated()).toBe(isOutdated);
  run.end();
});

it.each([
  ['keeps what he does in a window that the course has opened', false, '10'],
  [
    'begins a course anew that has turned its pages by itself while he used another window',
    true,
    '9',
  ],
])('%s, though he was elsewhere meanwhile', async (_, isHere, last) => {
  const focus = vi.spyOn(document, 'hasFocus').mockReturnValue(false);
  const { attempt, run } = await pause();
  Object.assign(attempt?.values ?? {}, { 'cmi.core.lesson_location': '9' });
  focus.mockReturnValue(isHere);
  dispatchEvent(new Event('visibilitychange'));
  await vi.advanceTimersByTimeAsync(1000);
  // With its frame, the window that it has opened would lose the run-time.
  expect(run.isOutdated()).toBe(isHere);
  window.API?.LMSSetValue('cmi.core.lesson_location', '10');
  await vi.advanceTimersByTimeAsync(100_000);
  vi.useRealTimers();
  expect(attempt?.values).toMatchObject({ 'cmi.core.lesson_location': last });
  run.end();
});

it('begins a course that is still open anew after he has gone on in another window', async () => {
  const { client, run } = await pause();
  const begun = begin(client, 101);
  await vi.advanceTimersByTimeAsync(500);
  const other = await begun;
  window.API?.LMSSetValue('cmi.core.lesson_location', '9');
  await vi.advanceTimersByTimeAsync(100_000);
  dispatchEvent(new Event('visibilitychange'));
  await vi.advanceTimersByTimeAsync(500);
  vi.useRealTimers();
  expect([run, other].map(({ isOutdated }) => isOutdated())).toEqual([true, false]);
  for (const one of [run, other]) one.end();
});

it('leaves the page from another window, though a hidden one goes on storing its data', async () => {
  const { attempt, client, run } = await pause();
  const older = window.API;
  const begun = begin(client, 101);
  await vi.advanceTimersByTimeAsync(500);
  const other = await begun;
  const hidden = vi.spyOn(document, 'hidden', 'get');
  for (const page of ['4', '5']) {
    window.API?.LMSSetValue('cmi.core.lesson_location', page);
    await vi.advanceTimersByTimeAsync(15_000);
    hidden.mockReturnValue(true);
    older?.LMSSetValue('cmi.suspend_data', `on page 3 for ${page} minutes`);
    await vi.advanceTimersByTimeAsync(5000);
    hidden.mockReturnValue(false);
  }
  for (const one of [other, run]) {
    one.end();
    await vi.advanceTimersByTimeAsync(20_000);
  }
  vi.useRealTimers();
  expect(attempt?.values).toMatchObject({ 'cmi.core.lesson_location': '5' });
});

/** Returns to a course that stored something unseen right before its computer fell asleep. */
async function wakeUp(fault?: Partial<Fault>) {
  const { attempt, client, run } = await pause();
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  dispatchEvent(new Event('visibilitychange'));
  window.API?.LMSSetValue('cmi.suspend_data', 'left at noon');
  await vi.advanceTimersByTimeAsync(10);
  const result = { score: 90, date: '12/01/2026' };
  takeResult(client.tenant, accountOf(client.world, 'b2b', 'learner'), 101, result);
  Object.assign(attempt?.values ?? {}, { 'cmi.core.lesson_location': '9' });
  vi.setSystemTime(Date.now() + 200_000); // no timer runs meanwhile
  if (fault) client.world.faults.push({ path, times: 1, status: 503, delay: 0, ...fault });
  hidden.mockReturnValue(false);
  dispatchEvent(new Event('visibilitychange'));
  await vi.advanceTimersByTimeAsync(1000);
  return { attempt, run };
}

it('begins a course anew that has stored something unseen before he went on elsewhere', async () => {
  const { attempt, run } = await wakeUp();
  vi.useRealTimers();
  expect([run.isOutdated(), attempt?.values['cmi.core.lesson_location']]).toEqual([true, '9']);
  run.end();
});

it('keeps a score from elsewhere, though he turns a page while the first question for it fails', async () => {
  const { attempt, run } = await wakeUp({ delay: 3000 });
  window.API?.LMSSetValue('cmi.core.lesson_location', '4');
  await vi.advanceTimersByTimeAsync(100_000);
  vi.useRealTimers();
  const told = { 'cmi.core.lesson_location': '4', 'cmi.core.score.raw': '90' };
  expect(attempt?.values).toMatchObject(told);
  run.end();
});
