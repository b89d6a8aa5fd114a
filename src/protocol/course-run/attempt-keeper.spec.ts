import { forgetEntries } from '#protocol/course-run/entries';
import { AttemptKeeper } from '#protocol/course-run/attempt-keeper';
import type { AttemptTurn } from '#protocol/course-run/attempt-page';
import { answerOf, askIfElsewhere } from '#protocol/course-run/gone-on';
import { postInTurn } from '#protocol/course-run/posting';
import type { ScormUserKeyValues } from '#protocol/course-run/scorm';
import { keep, note, type Waiting, waitingFor } from '#protocol/course-run/waiting-progress';

const [place, score, status] = ['lesson_location', 'score.raw', 'lesson_status'].map(
  (element) => `cmi.core.${element}`,
) as [string, string, string];
const learner = { id: 12, name: 'Ana', domainID: '5', userCode: 'ana' };

/** What the server holds of each attempt, and whether it takes anything. */
let server: Record<string, Readonly<Record<string, string>>>;
let attempts: number;
let isRefusing: boolean;
let posts: AttemptTurn[];
/** Whether the app's page is there. */
let hasApp: boolean;
/** The session's times that the server was told, and when it answers. */
let times: string[];
let answer: Promise<void>;
/** Resolves when the server tells what it holds. */
let question: Promise<void>;

beforeEach(() => {
  localStorage.clear();
  forgetEntries();
  server = {};
  attempts = 0;
  isRefusing = false;
  posts = [];
  hasApp = true;
  times = [];
  answer = question = Promise.resolve();
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** A window in which the learner opens a course. `meanwhile` happens while the server answers. */
async function open(attempt: number, meanwhile?: () => void): Promise<AttemptKeeper> {
  const stored = () => ({
    communicationid: attempt,
    assessmentAttempts: attempts,
    ...answerOf({ obj: server[attempt] }),
  });
  const keeper = new AttemptKeeper(learner, attempt, {
    autosave: 1_000_000,
    post: (waiting, turn) => {
      const { isLast = false } = turn;
      posts.push(turn);
      const post = ({ text }: Waiting) => {
        if (isRefusing) return Promise.reject(new Error('500'));
        const { communicationid, obj } = JSON.parse(text) as ScormUserKeyValues;
        server[String(communicationid)] = obj;
        times.push(obj['cmi.core.session_time'] ?? '');
        return answer;
      };
      const ask = () => askIfElsewhere(waiting, () => question.then(stored));
      return postInTurn(waiting, post, { ask: isLast ? undefined : ask, closesHere: isLast });
    },
    hasApp: () => hasApp,
    ask: (there = stored()) => question.then(() => there),
    refused: () => undefined,
    restart: () => keeper.close(false),
    unsafe: () => undefined,
    finished: () => undefined,
  });
  meanwhile?.();
  await keeper.open(stored());
  return keeper;
}

const waiting = () =>
  waitingFor(learner).map(({ text }) => {
    const { communicationid, obj } = JSON.parse(text) as ScormUserKeyValues;
    return [communicationid, obj['cmi.core.lesson_location']];
  });

const settled = () => vi.waitFor(() => expect(waiting()).toEqual([]));

it('goes on from what an earlier window could not send', async () => {
  const first = await open(77);
  first.api.LMSSetValue('cmi.core.lesson_location', '3');
  first.close(false);
  await settled();
  isRefusing = true;
  first.api.LMSSetValue('cmi.core.lesson_location', '7');
  first.api.LMSSetValue('cmi.core.lesson_status', 'passed');
  first.close(false);
  isRefusing = false;

  const { api } = await open(77);

  expect(api.LMSGetValue('cmi.core.lesson_location')).toBe('7');
  expect(api.LMSGetValue('cmi.core.entry')).toBe('resume');
  await settled();
  expect(server[77]).toMatchObject({ 'cmi.core.lesson_status': 'passed' });
});

it('opens where the learner went on elsewhere, though the app has just asked for that in vain', async () => {
  server[77] = { 'cmi.core.lesson_location': '9' };
  const obj = { 'cmi.core.lesson_location': '3' };
  const text = JSON.stringify({ communicationid: 77, obj });
  const news = { kind: 'record', owner: learner, of: 77, text, context: {} } as const;
  const { waiting } = keep({ ...news, known: [], learntAt: 0 });
  const { api } = await open(77, () => note(waiting, { refusals: 1, untold: 1 }));
  expect(api.LMSGetValue('cmi.core.lesson_location')).toBe('9');
});

it('sends the better score of two that had to wait, and counts both', async () => {
  const window = await open(77);
  const { api } = window;
  isRefusing = true;
  for (const score of ['80', '60']) api.LMSSetValue('cmi.core.score.raw', score);
  const [record] = waitingFor(learner).map(({ text }) => JSON.parse(text) as ScormUserKeyValues);
  expect([api.LMSGetValue('cmi.core.score.raw'), record?.assessmentAttempts]).toEqual(['60', 2]);
  isRefusing = false;
  window.send();
  await settled();
  expect(server[77]).toMatchObject({ 'cmi.core.score.raw': '80' });
});

it('sends the last page when the device is put to sleep, once and only while the course runs', async () => {
  const window = await open(77);
  const hide = async () => {
    dispatchEvent(new Event('visibilitychange'));
    await new Promise((next) => setTimeout(next, 10));
  };
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  window.api.LMSSetValue('cmi.core.lesson_location', '5');
  await hide();
  expect(server[77]).toMatchObject({ 'cmi.core.lesson_location': '5' });
  server = {};
  await hide();
  expect(server).toEqual({});
  isRefusing = true;
  window.api.LMSSetValue('cmi.core.lesson_location', '6');
  window.close(true);
  await hide(); // browsers tell it after the page has sent its last words
  isRefusing = false;
  await hide();
  expect(server).toEqual({});
});

it('sends a page once the learner pauses, though the course goes on counting the time, and no more after the end', async () => {
  const window = await open(77);
  vi.useFakeTimers();
  const { api } = window;
  api.LMSSetValue('cmi.core.lesson_location', '5');
  for (let second = 0; second < 90; second += 10) {
    api.LMSSetValue('cmi.core.session_time', `00:00:${second}`);
    await vi.advanceTimersByTimeAsync(10_000);
  }
  expect(server[77]).toMatchObject({ 'cmi.core.lesson_location': '5' });
  isRefusing = true;
  api.LMSSetValue('cmi.core.lesson_location', '6');
  window.close(false);
  await vi.advanceTimersByTimeAsync(1000);
  isRefusing = false;
  await vi.advanceTimersByTimeAsync(2_000_000); // by now the app sends it
  expect(server[77]).toMatchObject({ 'cmi.core.lesson_location': '5' });
});

it.each([
  ['a completion at once', 'cmi.core.lesson_status', 'completed', '3', []],
  ['no older place', 'cmi.suspend_data', 'left at noon', undefined, [[77, '3']]],
])(
  'sends %s if the page closes, too, while it asks where the learner is',
  async (_, element, value, place, left) => {
    const window = await open(77);
    vi.useFakeTimers();
    window.api.LMSSetValue('cmi.core.lesson_location', '3');
    await vi.advanceTimersByTimeAsync(100_000);
    server = {};
    question = new Promise((resolve) => setTimeout(resolve, 5000));
    window.api.LMSSetValue(element, value);
    window.close(false);
    await vi.advanceTimersByTimeAsync(500);
    window.close(true);
    await vi.advanceTimersByTimeAsync(100);
    expect(server[77]?.['cmi.core.lesson_location']).toBe(place);
    expect(waiting()).toEqual(left);
    await vi.advanceTimersByTimeAsync(10_000);
  },
);

it.each([
  ['a completion', '', true],
  ['a new page with a completion', '5', false],
  ['a new page that nobody has seen', '5', true, true],
])(
  'sends %s as its window closes by the last request, which waits for no other',
  async (_, page, asksFirst, isHidden = false) => {
    const window = await open(77);
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden);
    if (page) window.api.LMSSetValue('cmi.core.lesson_location', page);
    window.api.LMSSetValue('cmi.core.lesson_status', 'completed');
    window.close(true);
    await settled();
    expect(posts).toEqual([{ isLast: true, asksFirst }]);
  },
);

it.each([true, false])(
  'waits with a result whether the course ends, if the app can ask then: %s',
  async (isThere) => {
    const { api } = await open(77);
    hasApp = isThere;
    vi.useFakeTimers();
    await vi.advanceTimersByTimeAsync(100_000);
    api.LMSSetValue('cmi.core.lesson_status', 'completed');
    await vi.advanceTimersByTimeAsync(1000);
    expect(posts).toHaveLength(isThere ? 0 : 1);
    await vi.advanceTimersByTimeAsync(1000);
    expect(posts).toHaveLength(1);
  },
);

it('leaves the place from another device, though the course notes something new as it closes here', async () => {
  const window = await open(77);
  vi.useFakeTimers();
  window.api.LMSSetValue('cmi.core.lesson_location', '3');
  await vi.advanceTimersByTimeAsync(700_000);
  server[77] = { 'cmi.core.lesson_location': '9' };
  window.api.LMSSetValue('cmi.suspend_data', 'left at noon');
  window.close(false);
  await vi.advanceTimersByTimeAsync(1000);
  expect([waiting(), server[77]]).toMatchObject([[], { 'cmi.core.lesson_location': '9' }]);
});

it.each([
  ['place and completion', 'only notes something as its window closes', 'suspend_data', '9'],
  ['completion', 'goes on here', 'core.lesson_location', '4'],
])(
  'leaves the %s from another device, though the course %s',
  async (_what, _how, element, last) => {
    let window = await open(77);
    vi.useFakeTimers();
    window.api.LMSSetValue('cmi.core.lesson_location', '3');
    await vi.advanceTimersByTimeAsync(200_000);
    const result = { 'cmi.core.lesson_status': 'completed' };
    server[77] = { 'cmi.core.lesson_location': '9', ...result };
    dispatchEvent(new Event('visibilitychange')); // he is back
    await vi.advanceTimersByTimeAsync(1000);
    window = await open(77); // it has begun anew
    window.api.LMSSetValue(`cmi.${element}`, '4');
    window.api.LMSFinish(); // its own "Exit", which closes the window a second later
    await vi.advanceTimersByTimeAsync(1100);
    window.close(true);
    await settled();
    expect(server[77]).toMatchObject({ 'cmi.core.lesson_location': last, ...result });
  },
);

it.each([
  ['comes at once', () => Promise.resolve()],
  ['comes at once', () => Promise.resolve(), { [score]: '50', [status]: 'completed' }],
  ['comes late', () => new Promise<void>((resolve) => setTimeout(resolve, 2000))],
  ['does not come', () => Promise.reject(new Error('offline'))],
])(
  'keeps completion and score from another device if the answer %s as he is back',
  async (_, tell, own = {}) => {
    const { api } = await open(77);
    for (const [element, value] of Object.entries(own)) api.LMSSetValue(element, value);
    await settled();
    vi.useFakeTimers();
    await vi.advanceTimersByTimeAsync(200_000);
    server[77] = { [status]: 'completed', [score]: '90' };
    attempts = 2;
    question = tell();
    dispatchEvent(new Event('visibilitychange'));
    await vi.advanceTimersByTimeAsync(1000);
    question = Promise.resolve();
    api.LMSSetValue(place, '4');
    api.LMSSetValue(status, 'incomplete');
    await vi.advanceTimersByTimeAsync(100_000);
    expect(server[77]).toMatchObject({ [place]: '4', [status]: 'completed', [score]: '90' });
  },
);

it.each([
  ['notes something new', 'cmi.suspend_data', 'left at noon'],
  ['completes itself', 'cmi.core.lesson_status', 'completed'],
])(
  'leaves the place from another window, though the course %s as the first one closes',
  async (_, element, value) => {
    const [first, second] = [await open(77), await open(77)];
    vi.useFakeTimers();
    first.api.LMSSetValue('cmi.core.lesson_location', '3');
    await vi.advanceTimersByTimeAsync(100_000);
    second.api.LMSSetValue('cmi.core.lesson_location', '9');
    await vi.advanceTimersByTimeAsync(100_000);
    times = [];
    answer = new Promise((resolve) => setTimeout(resolve, 500));
    first.api.LMSSetValue('cmi.core.session_time', '00:03:20');
    first.api.LMSSetValue(element, value);
    await vi.advanceTimersByTimeAsync(100);
    first.close(true);
    await vi.advanceTimersByTimeAsync(2000);
    expect([waiting(), server[77]]).toMatchObject([[], { 'cmi.core.lesson_location': '9' }]);
    expect(times.filter(Boolean)).toEqual(['00:03:20']);
  },
);

it.each([
  ['a lower score of a new try', { [score]: '60' }, '3', { [score]: '60' }, true],
  ['a lower score of a second try in one sitting', { [score]: '60' }, '3', { [score]: '60' }],
  ['a lower score after its status', { [status]: 'failed', [score]: '60' }, '3'],
  ['the same of a new try', { [status]: 'failed', [score]: '60' }, '3', undefined, true],
  ['the better score, if he has gone on elsewhere,', { [score]: '60' }, '9', { [score]: '90' }],
  ['a failed test, though he has gone on elsewhere', { [status]: 'failed' }, '9'],
])('tells %s as the course closes', async (_, last, there, told = last, isReopened = false) => {
  let window = await open(77);
  const set = (values: object) => {
    for (const [element, value] of Object.entries(values)) window.api.LMSSetValue(element, value);
  };
  set({ [place]: '3', [score]: '90' });
  await settled();
  if (isReopened) {
    localStorage.clear(); // as on another device
    forgetEntries();
    window = await open(77);
  }
  vi.useFakeTimers();
  await vi.advanceTimersByTimeAsync(200_000);
  server[77] = { ...server[77], [place]: there };
  set(last);
  window.close(false);
  await vi.advanceTimersByTimeAsync(1000);
  expect(server[77]).toMatchObject({ [place]: there, ...told });
});

it('leaves a better score from another window, though the course repeats its own', async () => {
  const [first, second] = [await open(77), await open(77)];
  first.api.LMSSetValue(score, '60');
  await settled();
  second.api.LMSSetValue(score, '95');
  await settled();
  first.api.LMSSetValue(score, '60');
  first.send();
  await settled();
  expect(server[77]).toMatchObject({ [score]: '95' });
});

it('tells no old failed test again, if he has tried it again elsewhere', async () => {
  const window = await open(77);
  window.api.LMSSetValue(place, '3');
  await settled();
  vi.useFakeTimers();
  answer = Promise.reject(new Error('connection lost'));
  answer.catch(() => undefined);
  window.api.LMSSetValue(status, 'failed');
  await vi.advanceTimersByTimeAsync(200_000);
  server[77] = { [place]: '9', [status]: 'incomplete' };
  answer = Promise.resolve();
  window.api.LMSSetValue('cmi.suspend_data', 'left at noon');
  window.close(false);
  await vi.advanceTimersByTimeAsync(1000);
  expect(server[77]).toMatchObject({ [place]: '9', [status]: 'incomplete' });
});

it('keeps one newest record of each course that runs at the same time', async () => {
  const [one, other] = [await open(77), await open(78)];
  for (const page of ['1', '2', '3']) {
    one.api.LMSSetValue('cmi.core.lesson_location', page);
    other.api.LMSSetValue('cmi.core.lesson_location', page + page);
  }
  const left = [
    [77, '3'],
    [78, '33'],
  ];
  await Promise.resolve();
  expect(waiting()).toEqual(left);

  one.close(false);

  await vi.waitFor(() => expect(waiting()).toEqual(left.slice(1)));
});

it('keeps many answers at once by one record, and each as soon as the course wants to be sure', async () => {
  const { api } = await open(77);
  const write = vi.spyOn(Storage.prototype, 'setItem');
  for (let i = 0; i < 800; i++) api.LMSSetValue(`cmi.interactions.${i}.result`, 'correct');
  await Promise.resolve();
  const records = write.mock.calls.filter(([name]) => name.startsWith('waitingProgress/'));
  write.mockRestore();
  expect(records).toHaveLength(1);
  api.LMSSetValue('cmi.core.lesson_location', '5');
  api.LMSCommit();
  expect(waiting()).toEqual([[77, '5']]);
});

it('answers a course whose values no longer fit into the storage, and sends them at once', async () => {
  const { api } = await open(77);
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  expect(api.LMSSetValue('cmi.core.lesson_location', '5')).toBe('true');
  await vi.waitFor(() => expect(server[77]).toMatchObject({ 'cmi.core.lesson_location': '5' }));
  full.mockRestore();
});
