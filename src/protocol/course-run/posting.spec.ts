import { forgetEntries } from '#protocol/course-run/entries';
import { carry, postInTurn, series } from '#protocol/course-run/posting';
import { md5Base64 } from '#protocol/signing/encryption';
import {
  keep,
  note,
  reachedIn,
  takeOver,
  type Waiting,
  waitingFor,
} from '#protocol/course-run/waiting-progress';

const owner = { domainID: '5', userCode: 'ana' };
const prepared = {
  address: 'http://localhost/api/progress',
  init: { headers: { authorization: 'amx ana:5:key:digest:1:hash' } },
};
let older: Waiting;
let newer: Waiting;

/** A course's window had no room for its last record, so only its post tells this one of it. */
beforeEach(() => {
  localStorage.clear();
  forgetEntries();
  older = keep({ kind: 'record', owner, of: 77, text: '{"place":3}', context: {} }).waiting;
  newer = { ...older, text: '{"place":7}', at: older.at + 1 };
});

it('posts nothing older after what a window posted that closed', async () => {
  const posted: string[] = [];
  const post = (waiting: Waiting, isLast = false) =>
    postInTurn(waiting, () => Promise.resolve(posted.push(waiting.text)), { isLast });
  await Promise.all([post(newer, true), post(older)]);
  await post(older);
  expect(posted).toEqual([newer.text]);
  expect(waitingFor(owner)).toEqual([]);
});

it('keeps what a window that closed could not post', async () => {
  const refused = postInTurn(newer, () => Promise.reject(new Error('500')), { isLast: true });
  await expect(refused).rejects.toThrow('500');
  expect(waitingFor(owner)).toEqual([newer]);
});

it('keeps an accepted completion that a window without room never heard of, and counts refusals anew', async () => {
  const record = (status: string) => JSON.stringify({ obj: { 'cmi.core.lesson_status': status } });
  const completed = { ...older, at: older.at + 1, text: record('completed') };
  const late = { ...newer, at: older.at + 2, text: record('incomplete'), refusals: 10 };
  const post = () => {
    takeOver(late); // it arrives meanwhile
    return Promise.resolve();
  };
  await postInTurn(completed, post);
  const [left] = waitingFor(owner);
  expect(left && reachedIn(left.text).status).toBe('completed');
  expect(left?.refusals).toBe(0);
});

it.each([
  ['', true],
  ['"SUCCESS"', true],
  ['"NOTUPDATED"', false],
  ['<h1>Sign in</h1>', false],
])('takes %j for an acceptance: %s', async (text, isAccepted) => {
  vi.stubGlobal('fetch', () => Promise.resolve(new Response(text)));
  const sent = carry(newer, prepared, {});
  await sent.catch(() => undefined);
  vi.unstubAllGlobals();
  expect(waitingFor(owner)).toHaveLength(isAccepted ? 0 : 1);
});

describe('when a window closes that holds no new step of the learner', () => {
  const question = { ...prepared, address: 'http://localhost/api/attempt' };
  const obj = { 'cmi.core.lesson_location': '3' };
  const asked: string[] = [];
  let sent: { readonly text: string; readonly headers?: HeadersInit };
  let reply: string;
  let answer: () => void;
  let fail: (error: Error) => void;

  /** Posts it as the course's window does, while the server takes its time to answer the question. */
  const close = (toldAt = 0, failed = 0) => {
    const news = { kind: 'record', owner, of: 79, context: {}, known: [], learntAt: 0 } as const;
    const kept = keep({ ...news, text: JSON.stringify({ obj }), heardAt: Date.now(), toldAt });
    const waiting = failed ? note(kept.waiting, { failed }) : kept.waiting;
    const turn = { isLast: true, asksFirst: true, question };
    carry(waiting, prepared, turn).catch(() => undefined);
  };

  beforeEach(() => {
    dispatchEvent(new Event('pageshow')); // tests of other files may have closed the page
    asked.length = 0;
    reply = '';
    const request = (_: string, ...rest: [...unknown[], (turn: object) => unknown]) =>
      Promise.resolve(rest.at(-1)).then((work) => (work as (turn: object) => unknown)({}));
    vi.stubGlobal('navigator', { locks: { query: () => Promise.resolve({ held: [] }), request } });
    vi.stubGlobal('fetch', (address: string, { body = '', headers }: RequestInit) => {
      asked.push(address);
      if (body) sent = { text: body as string, headers };
      if (address !== question.address) return Promise.resolve(new Response(reply));
      const stored = [{ communicationid: 79, lesson_location: '9' }];
      return new Promise((resolve, reject) => {
        answer = () => resolve(Response.json(stored));
        fail = reject;
      });
    });
  });
  afterEach(() => {
    dispatchEvent(new Event('pageshow'));
    vi.unstubAllGlobals();
  });

  it('asks first where the learner is, and posts that in his name', async () => {
    close();
    await vi.waitFor(() => expect(asked).toEqual([question.address]));
    answer();
    await vi.waitFor(() => expect(asked).toEqual([question.address, prepared.address]));
    expect(reachedIn(sent.text).location).toBe('9');
    const authorization = `amx ana:5:key:digest:1:${md5Base64(sent.text)}`;
    expect(sent.headers).toEqual({ authorization });
    await vi.waitFor(() => expect(waitingFor(owner).map(({ of }) => of)).not.toContain(79));
  });

  it.each([
    ['goes without an answer if none comes', 0, 0, 'TimeoutError', []],
    ['goes without an answer after many failures', 0, series, 'Error', []],
    ['waits after a failure, since the next answer may tell of a better one', 0, 0, 'Error', [79]],
    ['of long ago waits for an answer', 100_000, 0, 'TimeoutError', [79]],
    ['of an hour ago waits though many have failed', 3_600_000, series, 'Error', [79]],
  ])('a result %s', async (_, time, failed, name, left) => {
    close(Date.now() - time, failed);
    await vi.waitFor(() => expect(asked).toEqual([question.address]));
    fail(new DOMException('', name));
    await new Promise((next) => setTimeout(next, 20));
    expect(waitingFor(owner).flatMap(({ of }) => (of === 79 ? of : []))).toEqual(left);
  });

  it.each([
    ['a new result', 0, 1],
    ['a result of two minutes ago', 120_000, 3],
    ['a result of an hour ago', 3_600_000, 6],
    ['a page without a result', Infinity, 24],
  ])('sends %s though the question always hangs', async (_, time, times) => {
    const toldAt = Math.max(0, Date.now() - time);
    while (!asked.includes(prepared.address)) {
      close(toldAt);
      await vi.waitFor(() => expect(asked.at(-1)).toBe(question.address));
      fail(new DOMException('', 'TimeoutError'));
      await new Promise((next) => setTimeout(next, 5));
    }
    expect(asked).toHaveLength(times + 1);
  });

  it.each([
    ['a post', ''],
    ['a refused post', '"NOTUPDATED"'],
  ])('counts unanswered questions anew after %s', async (_, text) => {
    reply = text;
    for (const failed of [series, 0]) {
      close(Date.now(), failed);
      await vi.waitFor(() => expect(asked.at(-1)).toBe(question.address));
      fail(new Error('503'));
      await new Promise((next) => setTimeout(next, 20));
    }
    expect(asked).toEqual([question.address, prepared.address, question.address]);
  });

  it.each(['before', 'after'])('posts at once if the app closes %s it', async (order) => {
    if (order === 'before') dispatchEvent(new Event('pagehide'));
    close();
    if (order === 'after') {
      await vi.waitFor(() => expect(asked).toEqual([question.address]));
      dispatchEvent(new Event('pagehide'));
    }
    expect(asked.at(-1)).toBe(prepared.address);
  });
});

it.each([
  ['a completion', 'incomplete', 'completed', { status: 'completed', score: '90' }],
  ['no score of an earlier attempt', 'completed', 'completed', undefined],
  ['no score alone', 'incomplete', 'incomplete', undefined],
  ['nothing where the learner has lost the course,', 'incomplete', undefined, undefined],
])('takes over %s from another device while a course plays', async (_, here, there, joined) => {
  const request = (_: string, work: () => unknown) => Promise.resolve(work());
  const query = () => Promise.resolve({ held: [{ name: 'playing/9', mode: 'shared' }] });
  vi.stubGlobal('navigator', { locks: { query, request } });
  const obj = { 'cmi.core.lesson_status': here, 'cmi.core.score.raw': '40' };
  const news = { kind: 'record', owner, of: 78, context: {} } as const;
  const { waiting } = keep({
    ...news,
    text: JSON.stringify({ courseID: '9', assessmentAttempts: 0, obj }),
    known: [],
    learntAt: Date.now() - 120_000,
    heardAt: Date.now(),
  });
  const stored = there ? [{ communicationid: 78, lesson_status: there, raw: '90' }] : null;
  vi.stubGlobal('fetch', () => Promise.resolve(Response.json(stored)));
  await carry(waiting, prepared, { question: prepared });
  vi.unstubAllGlobals();
  const left = waitingFor(owner).find(({ of }) => of === 78);
  expect(left && reachedIn(left.text)).toEqual(joined && expect.objectContaining(joined));
});
