/*
 * Drives the outbox through its public calls against a fake HTTP backend, with the browser's own
 * `localStorage` as the device's store. The backend notes requests in `posts` and answers from the
 * variables below, which a test sets beforehand to refuse, stall or change what the server holds.
 * Tests leave progress either in the old storage places, such as `UserKeyValues`, or as an entry
 * through `keep`, then await `send` and compare what was posted with what still waits.
 * `beforeEach` signs in ana and builds a new outbox, so a test about ben has to sign him in
 * itself.
 */
import { forgetEntries } from '#protocol/course-run/entries';
import {
  HttpBackend,
  HttpErrorResponse,
  type HttpRequest,
  HttpResponse,
  provideHttpClient,
} from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, of, throwError } from 'rxjs';
import { BrowserDevice } from '#core/device/browser-device';
import { Device } from '#core/device/device';
import { EncryptedStorage } from '#core/encrypted-storage';
import { enAppSession } from '#protocol/session-keys';
import { adoptOlder, clearPlaces } from '#protocol/course-run/older-progress';
import { placeOf } from '#protocol/course-run/join';
import type { ScormInitializeReply, ScormUserKeyValues } from '#protocol/course-run/scorm';
import { keep, supersede, waitingFor } from '#protocol/course-run/waiting-progress';
import { SentProgress } from '../sent-progress';
import { ProgressOutbox } from './progress-outbox';

/**
 * Holds attempts, not successes: a request is noted before it is refused or stalls.
 */
const posts: { path: string; body: unknown }[] = [];
/** Paths that the server refuses; a function may act before the reply. */
let refused: string[] = [];
let refusal = 500;
let meanwhile: () => void = () => undefined;
/**
 * `beforeEach` doesn't reset this one, so a test that sets it has to set it back.
 */
let isStalled = false;
/** What it says to all that it doesn't refuse by a status. */
let answer = 'OK';
/** What it holds of the learner's attempt; null if he doesn't have the course any more. */
let stored: ScormInitializeReply | null = {};
/** The learner's courses as it lists them. */
let listed: readonly object[] = [];
let outbox: ProgressOutbox;

/**
 * Attempt 77 of course 7. Tests ask the outbox for the course by 7 and find the entry by 77.
 */
const recordOf = (userCode: string, status = 'incomplete') =>
  JSON.stringify({
    domainid: '5',
    userCode,
    courseID: '7',
    communicationid: 77,
    obj: { 'cmi.core.lesson_status': status },
  });

beforeEach(() => {
  localStorage.clear();
  forgetEntries();
  posts.length = 0;
  refused = [];
  refusal = 500;
  answer = 'OK';
  meanwhile = () => undefined;
  const handle = ({ url, body }: HttpRequest<unknown>) => {
    const path = url.replace(/.*\/api\//, '');
    // Logging and requests outside the API succeed without being noted, so that the exact lists
    // expected of `posts` don't depend on them.
    if (path === 'Admin/Logging' || !url.includes('/api/'))
      return of(new HttpResponse({ body: {} }));
    posts.push({ path, body });
    // Runs while the post is under way: the request has left with its body, and the reply isn't
    // given yet.
    meanwhile();
    if (isStalled) return NEVER;
    // Answered before the look at `refused`, so the list of courses gets through whatever a test
    // refuses.
    if (path.includes('CourseListWithTopic')) {
      return of(new HttpResponse({ body: { courses: listed } }));
    }
    // Path and body are joined without a gap, so a word can name an endpoint, a value in the body,
    // or the seam between the two.
    const isRefused = refused.some((word) => (path + JSON.stringify(body)).includes(word));
    return isRefused
      ? throwError(() => new HttpErrorResponse({ status: refusal, url }))
      : of(
          new HttpResponse({ body: path.endsWith('InitializeUser') ? stored && [stored] : answer }),
        );
  };
  // The later provider of `HttpBackend` replaces the one from `provideHttpClient`, so no request
  // reaches the network.
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideTranslateService(),
      { provide: HttpBackend, useValue: { handle } },
      { provide: Device, useValue: new BrowserDevice() },
    ],
  });
  signIn('ana');
  outbox = TestBed.inject(ProgressOutbox);
});

/**
 * Can be called again in the middle of a test: the outbox looks up the learner anew at each
 * sending.
 */
function signIn(userCode: string): void {
  const storage = TestBed.inject(EncryptedStorage);
  storage.set(enAppSession.hasLoggedIn, true);
  storage.set(enAppSession.domainID, 5);
  storage.set(enAppSession.UserCode, userCode);
}

const ana = { domainID: '5', userCode: 'ana' };
const ben = { domainID: '5', userCode: 'ben' };
/**
 * Asks for both learners, so an entry filed under the wrong one shows up too. The name of an
 * attempt keeps the type it was stored with: '78' from a storage place, 77 from `keep`.
 */
const left = () => [ana, ben].flatMap(waitingFor).map(({ of }) => of);
const paths = () => posts.map(({ path }) => path.replace(/.*\//, ''));

it('forgets a record only when the server has taken exactly that', async () => {
  localStorage.setItem('UserKeyValues', recordOf('ana'));
  meanwhile = () => localStorage.setItem('UserKeyValues', recordOf('ana', 'passed'));
  await outbox.send();
  expect(localStorage.getItem('UserKeyValues')).toBe(recordOf('ana', 'passed'));

  // `meanwhile` still runs, but now writes the same text that is being posted. What is stored
  // equals what was taken, so the place is emptied.
  await outbox.send();

  expect(localStorage.getItem('UserKeyValues')).toBe('');
  expect(posts.map(({ body }) => body)).toEqual([
    JSON.parse(recordOf('ana')),
    JSON.parse(recordOf('ana', 'passed')),
  ]);
});

it('posts a refused record eleven times, mails it once, and keeps it until it is accepted', async () => {
  localStorage.setItem('UserKeyValues', recordOf('ana'));
  localStorage.setItem('courseId', '7');
  refused = ['UserKeyValues', 'sendException'];
  // The second call joins the first through `running`. Two separate rounds would double the posts.
  await Promise.all([outbox.send(), outbox.send()]);
  expect(paths()).toEqual([...Array<string>(11).fill('UserKeyValues'), 'sendException']);
  expect(localStorage.getItem('UserKeyValues')).toBe(recordOf('ana'));
  // Has to come before `whyAnythingWaits`: giving the reason marks the refused entry as told, and
  // that is why the next question finds nothing to say.
  expect(outbox.whyProgressWaits(7)).toBe('PROGRESS_REFUSED');
  expect(outbox.whyAnythingWaits()).toBe(''); // he knows
  expect(outbox.whyProgressWaits(8)).toBe('PROGRESS_WAITS'); // the refusal is another course's

  // The brace matches where the path ends and the body begins. The record is still refused, but
  // the mail gets through even if its text names the same word.
  refused = ['UserKeyValues{'];
  expect(await outbox.send()).toBe(false);

  // The mail has gone out, so the old places are emptied, yet the entry itself waits on, as the
  // false above shows.
  expect(localStorage.getItem('UserKeyValues')).toBe('');
  expect(localStorage.getItem('courseId')).toBe('');
  expect(posts.at(-1)?.body).toMatchObject({ subject: 'Error saving SCORM data', domainID: 5 });
  posts.length = 0;
  expect(await outbox.send()).toBe(false);
  refused = [];
  outbox.watch();
  dispatchEvent(new Event('online'));
  const { times } = TestBed.inject(SentProgress);
  // The event starts a sending that nobody can await. The count grows because fewer entries wait
  // after it than before.
  await vi.waitFor(() => expect(times()).toBe(1)); // pages show it
  expect(await outbox.send()).toBe(true);
  // One refused post from the direct call and one accepted after the event. A record already
  // reported brings no second mail, and the last `send` finds nothing to post.
  expect(paths()).toEqual(['UserKeyValues', 'UserKeyValues']);
});

it('keeps a record that is refused in words, until the server has it already', async () => {
  localStorage.setItem('UserKeyValues', recordOf('ana'));
  // The reply has a good status here, so the refusal can be told from its words alone.
  answer = 'Record Not Updated';
  expect(await outbox.send()).toBe(false);
  expect(left()).toHaveLength(1);
  answer = 'Record Already Updated';
  expect(await outbox.send()).toBe(true);
  expect(left()).toEqual([]);
});

it('ends on a connection that has stalled, and sends with the next page', async () => {
  localStorage.setItem('UserKeyValues', recordOf('ana'));
  isStalled = true;
  // Has to precede `send`, or its timeout would run on the real clock and the test would wait for
  // it.
  vi.useFakeTimers();
  const sent = outbox.send();
  await vi.advanceTimersByTimeAsync(60_000);
  vi.useRealTimers();
  isStalled = false;
  expect(await sent).toBe(false);

  expect(await outbox.send()).toBe(true);
  // One post for each call: a stalled connection ends the tries at once, and no mail is attempted.
  expect(paths()).toEqual(['UserKeyValues', 'UserKeyValues']);
});

it('sends single values one by one and mails those refused three times', async () => {
  localStorage.setItem('pending_SCORM_data', '{"cmi.a":"1","cmi.b":"<2>","cmi.c":"3"}');
  localStorage.setItem('communicationid', '77');
  localStorage.setItem('UserKeyValues', recordOf('ana'));
  // Matches the posted value, where the name is followed by the key `value`, but not the mail
  // about it.
  refused = ['cmi.b","value'];
  await outbox.send();

  const sent = posts.map(({ body }) => (body as { parameter?: string }).parameter);
  // The refusal of cmi.b doesn't hold up cmi.c. The two without a parameter are the mail and the
  // record.
  expect(sent).toEqual(['cmi.a', 'cmi.b', 'cmi.b', 'cmi.b', 'cmi.c', undefined, undefined]);
  expect(paths().slice(-2)).toEqual(['sendException', 'UserKeyValues']);
  const { messageDescription } = posts.at(-2)?.body as { messageDescription: string };
  expect(messageDescription).toContain('<b>cmi.b = &lt;2&gt;<br></b>');
  expect(localStorage.getItem('pending_SCORM_data')).toBe('');
});

it('keeps another learner’s progress until he signs in again', async () => {
  localStorage.setItem('UserKeyValues', recordOf('ben'));
  await outbox.send();
  expect(posts).toEqual([]);
  // Emptied although nothing was posted: the record now waits as an entry of ben, whom it names
  // itself.
  expect(localStorage.getItem('UserKeyValues')).toBe('');

  signIn('ben');
  await outbox.send();

  expect(paths()).toEqual(['UserKeyValues']);
  expect(left()).toEqual([]);
});

it('tells apart two attempts that left the same values', async () => {
  const leave = (attempt: string) => {
    localStorage.setItem('pending_SCORM_data', '{"cmi.core.lesson_status":"completed"}');
    localStorage.setItem('communicationid', attempt);
  };
  leave('77');
  // Moves the first attempt out of the places, which the second then fills with equal values.
  clearPlaces(ana);
  leave('78');
  refused = ['"communicationid":78', 'sendException'];
  await outbox.send();
  expect(left()).toEqual(['78']);
});

it('gives single values to whoever made them, not to the next who signs in', () => {
  localStorage.setItem('pending_SCORM_data', '{"cmi.a":"1"}');
  localStorage.setItem('communicationid', '77');
  // Single values don't name their learner, so the first one they are adopted for owns them; the
  // second call finds the place empty.
  adoptOlder(ana);
  adoptOlder(ben);
  expect(waitingFor(ana)).toHaveLength(1);
  expect(waitingFor(ben)).toEqual([]);
  expect(localStorage.getItem('pending_SCORM_data')).toBe('');
});

// An attempt numbered 0 counts as none, just like text that can't be parsed.
it.each(['{"communicationid":0}', 'no JSON'])(
  'drops %s, which belongs to no attempt',
  async (text) => {
    localStorage.setItem('UserKeyValues', text);
    await outbox.send();
    expect(posts).toEqual([]);
    expect(localStorage.getItem('UserKeyValues')).toBe('');
  },
);

it('keeps single values without an attempt, and waits for nothing', async () => {
  localStorage.setItem('pending_SCORM_data', '{"cmi.a":"1"}');
  // True, since values without an attempt become no entry; they stay in their place.
  expect(await outbox.send()).toBe(true);
  expect(posts).toEqual([]);
  expect(localStorage.getItem('pending_SCORM_data')).toBe('{"cmi.a":"1"}');
});

it('makes room for a second course, and sends the status of a film later', async () => {
  localStorage.setItem('UserKeyValues', recordOf('ana'));
  clearPlaces(ana);
  expect(localStorage.getItem('UserKeyValues')).toBeNull();
  keep({ kind: 'status', owner: ana, of: 9, text: '{"CourseID":"9"}', context: {} });
  refused = ['courses/Status'];
  await outbox.send();
  // A refused status gets one try and no mail, unlike a refused record.
  expect(paths()).toEqual(['UserKeyValues', 'Status']);

  refused = [];
  await outbox.send();

  expect(paths().slice(2)).toEqual(['Status']);
  expect(left()).toEqual([]);
});

// With its details refused, the film is looked up in the learner's list. Course 9 not started: the
// status is posted. Completed: nothing is posted and the entry is done. Only course 8 listed: the
// refusal stands and the entry waits.
it.each([
  ['goes out', [{ id: '9', courseStatus: 'NotStarted' }], true, 1],
  ['lowers no completion', [{ id: '9', courseStatus: 'Completed' }], true, 0],
  ['waits while nothing tells of the course', [{ id: '8', courseStatus: 'NotStarted' }], false, 0],
])(
  'a film that has begun %s, if the service refuses its details',
  async (_, list, isDone, sent) => {
    const text = '{"CourseID":9,"DomainID":5,"Course_Status":"InProgress"}';
    keep({ kind: 'status', owner: ana, of: 9, text, context: {} });
    refused = ['courses/Details'];
    listed = list;

    expect(await outbox.send()).toBe(isDone);

    expect(paths().filter((path) => path === 'Status')).toHaveLength(sent);
  },
);

it('lets nobody wait for an attempt that the service has replaced', async () => {
  keep({ kind: 'record', owner: ana, of: 77, text: recordOf('ana'), context: {} });
  refused = ['UserKeyValues'];
  expect([await outbox.send(), outbox.isWaiting(7)]).toEqual([false, true]);
  supersede(ana, 7, 78);
  // The entry of attempt 77 is still stored, but it is hopeless now, so neither `send` nor
  // `isWaiting` counts it.
  expect([await outbox.send(), outbox.isWaiting(7), left()]).toEqual([true, false, [77]]);
});

describe('what has waited since the learner went on elsewhere', () => {
  const own = ['page 3', 'answers up to 3', 'incomplete', ''] as const;
  const obj = ([location, answers, status, score]: readonly string[]) => ({
    'cmi.core.lesson_location': location,
    'cmi.suspend_data': answers,
    'cmi.core.lesson_status': status,
    'cmi.core.score.raw': score,
  });
  // The base is page 1. A server that still holds page 1 shows that nobody went on; page 9 shows
  // that somebody did.
  const leave = (values: readonly string[] = own) => {
    const text = JSON.stringify({ ...(JSON.parse(recordOf('ana')) as object), obj: obj(values) });
    const base = [placeOf({ 'cmi.core.lesson_location': 'page 1' })];
    keep({ kind: 'record', owner: ana, of: 77, text, context: {}, base, hereAt: 0 });
  };
  const hold = ([lesson_location, suspend_data, lesson_status, raw]: readonly string[]) =>
    (stored = {
      communicationid: 77,
      lesson_location,
      suspend_data,
      lesson_status,
      raw,
    } as ScormInitializeReply);
  const there = ['page 9', 'answers up to 9', 'passed', '90'];

  // Each row gives what was left here, what the server holds, and what is posted, if anything. In
  // the third, passed with 80 beats incomplete with 70, but the place stays where the learner went
  // on: page 9 and its answers go out with the better result.
  it.each([
    ['brings its place where nobody went on', own, ['page 1', '', 'incomplete', ''], own],
    ['brings it where the server tells of nothing', own, ['', '', '', ''], own],
    [
      'brings a better result',
      ['page 3', 'answers up to 3', 'passed', '80'],
      ['page 9', 'answers up to 9', 'incomplete', '70'],
      ['page 9', 'answers up to 9', 'passed', '80'],
    ],
    ['undoes nothing', own, there, undefined],
    ['isn’t sent again where it has arrived', own, own, undefined],
  ])('%s', async (_, left, held, sent) => {
    leave(left);
    hold(held);
    expect([await outbox.send(), waitingFor(ana)]).toEqual([true, []]);
    const posted = posts.filter(({ path }) => path.endsWith('UserKeyValues'));
    expect(posted.map(({ body }) => (body as ScormUserKeyValues).obj)).toEqual(
      sent ? [obj(sent)] : [],
    );
  });

  it('waits until a service that was away tells where he is', async () => {
    leave();
    hold(there);
    refused = ['InitializeUser'];
    // A 503 keeps the entry waiting, whereas the default 500 counts as a firm refusal and lets it
    // go out without the server's place, as in the cases below.
    refusal = 503;
    for (let i = 0; i < 3; i++) expect(await outbox.send()).toBe(false);
    refused = [];
    expect([await outbox.send(), waitingFor(ana)]).toEqual([true, []]);
    // The entry was left at page 3, but what goes out has the server's page 9 and its pass.
    expect(posts.at(-1)?.body).toMatchObject({ obj: obj(there) });
  });

  it.each([
    ['refuses to tell where the learner is', ['InitializeUser'], {}],
    ['has taken the course from him', [], null],
  ])('reaches at once a service that takes progress, but %s', async (_, words, held) => {
    leave();
    refused = words;
    stored = held;
    expect([await outbox.send(), left()]).toEqual([true, []]);
    // One question and one post: neither answer makes the outbox ask again before it sends.
    expect(paths()).toEqual(['InitializeUser', 'UserKeyValues']);
  });
});
