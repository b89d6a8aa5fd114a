/*
 * Runs real `AttemptKeeper` objects against a server that is a plain object in memory. Each test
 * opens one or more keepers, sets values through the course's own API, and then checks what the
 * server holds, which requests were made and how often a course had to begin anew. Keepers opened
 * side by side share local storage and the known entries, as windows of one device do, while
 * another device is played by writing to `server` directly. The switches and counters below are
 * shared by all tests and reset before each one.
 */
import { AttemptKeeper } from '#protocol/course-run/attempt-keeper';
import { forgetEntries } from '#protocol/course-run/entries';
import { answerOf } from '#protocol/course-run/join';
import { postAtOnce, postInTurn } from '#protocol/course-run/posting';
import type { ScormUserKeyValues } from '#protocol/course-run/scorm';
import { waitingFor } from '#protocol/course-run/waiting-progress';

const page = 'cmi.core.lesson_location';
const data = 'cmi.suspend_data';
const score = 'cmi.core.score.raw';
const status = 'cmi.core.lesson_status';
/**
 * When this alone has changed and no record is waiting, the keeper stores it as a separate
 * "values" entry, which says nothing about the place.
 */
const time = 'cmi.core.session_time';
const learner = { id: 12, name: 'Ana', domainID: '5', userCode: 'ana' };
/**
 * Measured against the keeper's limits: 80 seconds until a pause sends, two minutes out of sight
 * and ten without a step until it asks the server first.
 */
const minute = 60_000;

/** What the server holds of each attempt, whether it answers, and what it was asked and told. */
let server: Record<string, Readonly<Record<string, string>>>;
/**
 * While true, asking and posting both reject, yet each try still counts in `requests`.
 */
let isAway: boolean;
/** Whether the app is sending something of the attempt all the time, so that posts wait for their turn. */
let isBusy: boolean;
/**
 * In order of the calls. A post held back by `isBusy` is missing here, since it returns before
 * `answer` is reached.
 */
let requests: string[];
let restarts: number;
const opened: AttemptKeeper[] = [];

beforeEach(() => {
  localStorage.clear();
  // Clearing local storage isn't enough: the entries also live in a map of the module, from which
  // `putBack` would write them into the next test.
  forgetEntries();
  server = {};
  isAway = false;
  isBusy = false;
  requests = [];
  restarts = 0;
  // `look` restarts a course only in a window that has the focus, or on a phone. Without this the
  // restart tests would depend on the test environment.
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
});
afterEach(() => {
  // Has to come before the real timers return, since the keepers' intervals may belong to the fake
  // clock. It also removes their `visibilitychange` listeners, which would otherwise react in
  // later tests.
  for (const keeper of opened.splice(0)) keeper.close(true);
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/**
 * Whether the server is away is decided at the call, but `reply` runs a microtask later and so
 * sees the server as it is then.
 */
function answer<Reply>(request: string, reply: () => Reply): Promise<Reply> {
  requests.push(request);
  return isAway ? Promise.reject(new Error('offline')) : Promise.resolve().then(reply);
}

/** A window in which the learner opens a course. */
async function open(attempt = 77) {
  // A function, so that every question gets the present state. The id must match the attempt's, or
  // `look` ignores the answer.
  const stored = () => ({
    communicationid: attempt,
    ...answerOf({ obj: server[attempt] ?? {} }),
  });
  const keeper = new AttemptKeeper(learner, attempt, {
    autosave: 7 * minute,
    post: (waiting, isLast = false) => {
      const told = JSON.parse(waiting.text) as ScormUserKeyValues;
      // The text of a "values" entry is the bare map of elements, while a record has that map
      // under `obj`.
      const obj = waiting.kind === 'values' ? (told as unknown as typeof told.obj) : told.obj;
      const take = () => (server[attempt] = { ...server[attempt], ...obj });
      // False means that nothing was sent, so the keeper must not take the entry for accepted.
      if (isBusy) return Promise.resolve(false);
      return (isLast ? postAtOnce : postInTurn)(waiting, () => answer('post', take));
    },
    ask: () => answer('ask', stored),
    refused: () => undefined,
    restart: () => {
      restarts++;
      keeper.close(false);
    },
    unsafe: () => undefined,
    finished: () => undefined,
  });
  opened.push(keeper);
  // Reads the state directly instead of through `answer`, so opening a course leaves no "ask" in
  // `requests`.
  await keeper.open(stored());
  const tell = (values: Readonly<Record<string, string>>) => {
    for (const entry of Object.entries(values)) keeper.api.LMSSetValue(...entry);
  };
  return Object.assign(keeper, { tell });
}

/** The learner has gone on at another device. */
const learnElsewhere = (values: object) => (server[77] = { ...server[77], ...values });

/**
 * The getter has to be replaced before the event goes out, because the keeper reads
 * `document.hidden` while it handles it.
 */
function turn(isHidden: boolean): void {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden);
  dispatchEvent(new Event('visibilitychange'));
}

/**
 * Pairs of attempt and page for what is still unsent. It expects records: a "values" text has no
 * `obj` to read the page from.
 */
const waiting = () =>
  waitingFor(learner).map(({ text }) => {
    const { communicationid, obj } = JSON.parse(text) as ScormUserKeyValues;
    return [communicationid, obj[page]];
  });

describe('with one window at a time', () => {
  it('goes on from what an earlier window could not send, which is sent once', async () => {
    const first = await open();
    isAway = true;
    first.tell({ [page]: '7', [status]: 'passed', [time]: '00:07:00' });
    first.close(true);
    await Promise.resolve();
    isAway = false;
    const { api } = await open();
    expect([page, 'cmi.core.entry'].map((one) => api.LMSGetValue(one))).toEqual(['7', 'resume']);
    await vi.waitFor(() => expect(waiting()).toEqual([]));
    expect(server[77]).toMatchObject({ [page]: '7', [status]: 'passed', [time]: '00:07:00' });
  });

  it('sends the better score of two that had to wait, and counts both', async () => {
    const window = await open();
    isAway = true;
    window.tell({ [score]: '80' });
    window.tell({ [score]: '60' });
    const [record] = waitingFor(learner).map(({ text }) => JSON.parse(text) as ScormUserKeyValues);
    // The course reads back the 60 that it set last, while the stored record keeps the 80, which
    // the server hasn't accepted yet.
    expect([window.api.LMSGetValue(score), record?.assessmentAttempts]).toEqual(['60', 2]);
    isAway = false;
    window.send();
    await vi.waitFor(() => expect(server[77]).toMatchObject({ [score]: '80' }));
  });

  it('sends results at once, pages after a pause or when hidden, and all that is left at the end', async () => {
    vi.useFakeTimers();
    const window = await open();
    const told = async (pause: number) => {
      await vi.advanceTimersByTimeAsync(pause);
      return server[77]?.[page];
    };
    window.tell({ [page]: '1', [status]: 'completed' });
    expect(await told(10)).toBe('1');
    window.tell({ [page]: '2' });
    // After 60 seconds the pause of 80 isn't over, so the server still has page 1; after 120 it
    // is. Autosave, at seven minutes, plays no part.
    expect([await told(minute), await told(minute)]).toEqual(['1', '2']);
    window.tell({ [page]: '3' });
    turn(true);
    expect(await told(10)).toBe('3');
    turn(false);
    window.tell({ [page]: '4' });
    window.close(true);
    expect(await told(10)).toBe('4');
    expect(requests).toEqual(Array(4).fill('post')); // it asks for nothing
  });

  it('keeps many answers at once by one record, and each as soon as the course wants to be sure', async () => {
    const { api } = await open();
    const write = vi.spyOn(Storage.prototype, 'setItem');
    // Each call queues a write, but the first to run stores all 800 values and clears `before`, so
    // the others find nothing to do.
    for (let i = 0; i < 800; i++) api.LMSSetValue(`cmi.interactions.${i}.result`, 'correct');
    await Promise.resolve();
    const records = write.mock.calls.filter(([name]) => name.startsWith('waitingProgress/'));
    write.mockRestore();
    expect(records).toHaveLength(1);
    api.LMSSetValue(page, '5');
    // Stores synchronously, which is why the next line can look without waiting for a microtask.
    api.LMSCommit();
    expect(waiting()).toEqual([[77, '5']]);
  });

  it('answers a course whose values no longer fit into the storage, and sends them at once', async () => {
    const { api } = await open();
    const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    expect(api.LMSSetValue(page, '5')).toBe('true');
    // A new page alone would leave after 80 seconds. That it arrives within the short time of
    // `waitFor` shows that the failed storing has set off the post.
    await vi.waitFor(() => expect(server[77]).toMatchObject({ [page]: '5' }));
    full.mockRestore();
  });

  it('keeps one newest record of each course that runs at the same time', async () => {
    const [one, other] = [await open(77), await open(78)];
    for (const at of ['1', '2', '3']) {
      one.tell({ [page]: at });
      other.tell({ [page]: at + at });
    }
    await Promise.resolve();
    expect(waiting()).toEqual([
      [77, '3'],
      [78, '33'],
    ]);
    one.close(false);
    await vi.waitFor(() => expect(waiting()).toEqual([[78, '33']]));
  });
});

describe('after another device', () => {
  /** A course left open at page 3, to which its learner comes back after so many minutes. */
  async function comeBack(minutes: number, there: object = {}) {
    vi.useFakeTimers();
    const window = await open();
    window.tell({ [page]: '3', [score]: '50' });
    turn(true);
    await vi.advanceTimersByTimeAsync(minutes * minute);
    // Comes after page 3 was posted on hiding, or that post would overwrite it. Clearing
    // `requests` next leaves just what the return itself causes.
    learnElsewhere(there);
    requests = [];
    turn(false);
    return window;
  }

  const there = { [page]: '9', [data]: 'up to 9', [status]: 'completed', [score]: '90' };

  it('begins an open course anew, which undoes nothing as it ends', async () => {
    const window = await comeBack(5, there);
    await vi.advanceTimersByTimeAsync(10);
    expect(restarts).toBe(1);
    window.tell({ [page]: '3', [data]: 'up to 3', [score]: '50', [time]: '00:05:00' });
    // Longer than both the pause and the autosave interval, so a late post of page 3 or score 50
    // from the old course would show.
    await vi.advanceTimersByTimeAsync(10 * minute);
    expect(server[77]).toMatchObject(there);
    const next = await open();
    next.tell({ [score]: '95' });
    await vi.advanceTimersByTimeAsync(10);
    expect(server[77]).toMatchObject({ ...there, [score]: '95' });
  });

  // Each row gives the name, the minutes away, what the server got meanwhile and the requests
  // expected on return. One minute is under the limit of two and asks nothing; five minutes ask
  // once.
  it.each([
    ['he was away for a moment only', 1, {}, []],
    ['he was nowhere else', 5, {}, ['ask']],
    ['the server has altered his page', 5, { [page]: ' 3.0' }, ['ask']],
    ['only the result is new', 5, { [status]: 'completed', [score]: '90' }, ['ask']],
  ])('leaves the course alone if %s', async (_, minutes, stored, asked) => {
    const window = await comeBack(minutes, stored);
    await vi.advanceTimersByTimeAsync(10);
    expect([restarts, requests]).toEqual([0, asked]);
    window.tell({ [page]: '4', [score]: '50' }); // many courses repeat the score
    window.close(false);
    await vi.advanceTimersByTimeAsync(10);
    expect(server[77]).toMatchObject({ ...stored, [page]: '4' });
  });

  it('sends nothing older while nobody tells where he is', async () => {
    const window = await comeBack(5, there);
    isAway = true;
    await vi.advanceTimersByTimeAsync(10);
    window.tell({ [page]: '4', [status]: 'incomplete' });
    await vi.advanceTimersByTimeAsync(minute);
    isAway = false;
    // Leaves time for autosave, every seven minutes, to call `send` again, so the question gets
    // through without another step of the learner.
    await vi.advanceTimersByTimeAsync(31 * minute);
    expect([restarts, server[77]]).toMatchObject([1, there]);
  });

  it('undoes nothing if he only closes a course that has stayed in sight', async () => {
    vi.useFakeTimers();
    const window = await open();
    window.tell({ [page]: '3' });
    // Beyond the ten minutes of `longPause`, so the next step can't vouch that he was here, though
    // the page was never hidden.
    await vi.advanceTimersByTimeAsync(15 * minute);
    learnElsewhere(there);
    window.tell({ [data]: 'left at noon', [time]: '00:15:00' });
    window.close(false);
    await vi.advanceTimersByTimeAsync(10);
    expect(server[77]).toMatchObject(there);
  });

  it('goes on after an outage in which newer pages have replaced what it wanted to send', async () => {
    vi.useFakeTimers();
    const window = await open();
    for (const at of ['3', '5', '6', '7']) {
      window.tell({ [page]: at });
      // Page 3 gets through, 5 is held back here, and 6 and 7 fail because `isAway` is set by
      // then. If the keeper took the held-back 5 for accepted, it would drop 3 from `base`, and
      // the server's 3 would look like a place reached elsewhere.
      isBusy = at === '5';
      await vi.advanceTimersByTimeAsync(2 * minute);
      isAway = true;
    }
    turn(true);
    await vi.advanceTimersByTimeAsync(5 * minute);
    isAway = false;
    turn(false);
    await vi.advanceTimersByTimeAsync(10);
    expect([restarts, server[77]]).toMatchObject([0, { [page]: '7' }]);
  });

  it('sends a second try that is no better, though he took his time', async () => {
    vi.useFakeTimers();
    const window = await open();
    window.tell({ [page]: 'quiz', [score]: '40', [status]: 'failed' });
    await vi.advanceTimersByTimeAsync(15 * minute);
    requests = [];
    // The server already has the 40, so the lower 30 may take its place in the entry and is
    // posted, after the question that fifteen idle minutes require.
    window.tell({ [score]: '30', 'cmi.interactions.0.result': 'wrong' });
    await vi.advanceTimersByTimeAsync(10);
    expect(requests).toEqual(['ask', 'post']);
  });

  it('sends later what a course notes as it closes after a long pause', async () => {
    vi.useFakeTimers();
    const window = await open();
    window.tell({ [page]: '3' });
    await vi.advanceTimersByTimeAsync(15 * minute);
    window.tell({ [data]: 'left at noon', [time]: '00:15:00' });
    window.close(true);
    // Drops the send that the last step had scheduled, as a page that is gone would. The note must
    // then survive in storage until the next window opens.
    vi.clearAllTimers();
    expect(requests).toEqual(['post']);
    await open();
    await vi.advanceTimersByTimeAsync(10);
    expect(server[77]).toMatchObject({ [page]: '3', [time]: '00:15:00' });
  });

  it('leaves a course alone whose pages he turns in a window that it has opened', async () => {
    const window = await comeBack(15, there);
    // Without focus `look` doesn't restart. It takes over the completion and the 90 but leaves the
    // place, so the server ends with page 5 instead of 9.
    vi.spyOn(document, 'hasFocus').mockReturnValue(false);
    await vi.advanceTimersByTimeAsync(10);
    for (const at of ['4', '5']) {
      window.tell({ [page]: at });
      await vi.advanceTimersByTimeAsync(2 * minute);
    }
    expect([restarts, server[77]]).toMatchObject([
      0,
      { [page]: '5', [status]: 'completed', [score]: '90' },
    ]);
  });
});

it('takes the place of the window that he has used last, and the better result', async () => {
  const [first, second] = [await open(), await open()];
  first.tell({ [page]: '3', [score]: '60', [status]: 'incomplete' });
  second.tell({ [page]: '9', [data]: 'up to 9', [score]: '95', [status]: 'completed' });
  await vi.waitFor(() => expect(waiting()).toEqual([]));
  // Though it stores something again and again, nobody uses it any more.
  for (const note of ['ten', 'noon']) {
    // No page is turned here, so `recordAfter` keeps the place that the second window has reached,
    // page 9, in the entry they share.
    first.tell({ [score]: '60', [data]: `open at ${note}`, [status]: 'incomplete' });
    first.send();
    await vi.waitFor(() => expect(waiting()).toEqual([]));
  }
  first.close(false);
  await vi.waitFor(() => expect(waiting()).toEqual([]));
  const last = { [page]: '9', [data]: 'up to 9', [score]: '95', [status]: 'completed' };
  expect(server[77]).toMatchObject(last);
  second.tell({ [page]: '10' });
  second.close(false);
  await vi.waitFor(() => expect(server[77]).toMatchObject({ ...last, [page]: '10' }));
});
