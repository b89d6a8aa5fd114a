/*
 * Checks when an entry stops waiting: once its post is accepted, but not after a refusal or an
 * unusable answer. Each test starts with `older` kept in storage, while `newer` has the same name
 * but is only made by hand.
 */
import { forgetEntries } from '#protocol/course-run/entries';
import { carry, postAtOnce, postInTurn } from '#protocol/course-run/posting';
import { keep, type Waiting, waitingFor } from '#protocol/course-run/waiting-progress';

const owner = { domainID: '5', userCode: 'ana' };
let older: Waiting;
let newer: Waiting;

/** A course's window had no room for its last record, so only its post tells this one of it. */
beforeEach(() => {
  localStorage.clear();
  forgetEntries();
  older = keep({ kind: 'record', owner, of: 77, text: '{"place":3}', context: {} }).waiting;
  newer = { ...older, text: '{"place":7}', at: older.at + 1 };
});

it('posts nothing older after what has replaced it', async () => {
  const posted: string[] = [];
  const post = (waiting: Waiting) =>
    postInTurn(waiting, () => Promise.resolve(posted.push(waiting.text)));
  // The newer one is asked for first and takes over the entry, so the older one no longer waits
  // when its turn comes.
  await Promise.all([post(newer), post(older)]);
  await post(older);
  expect(posted).toEqual([newer.text]);
  expect(waitingFor(owner)).toEqual([]);
});

it('keeps what a window that closed could not post', async () => {
  const refused = postAtOnce(older, () => Promise.reject(new Error('500')));
  await expect(refused).rejects.toThrow('500');
  expect(waitingFor(owner)).toEqual([older]);
});

// An empty answer is never parsed; the page makes `JSON.parse` throw, so `accept` isn't reached.
it.each([
  ['', true],
  ['"SUCCESS"', true],
  ['"NOTUPDATED"', false],
  ['<h1>Sign in</h1>', false],
])('takes %j for an acceptance: %s', async (text, isAccepted) => {
  vi.stubGlobal('fetch', () => Promise.resolve(new Response(text)));
  const sent = carry(newer, { address: 'http://localhost/api/progress', init: {} });
  await sent.catch(() => undefined);
  vi.unstubAllGlobals();
  expect(waitingFor(owner)).toHaveLength(isAccepted ? 0 : 1);
});
