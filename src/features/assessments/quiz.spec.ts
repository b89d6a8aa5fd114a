/*
 * Runs assessments in a test client, from their address or a learning path up to the result that
 * is handed in. The tests click on visible texts, then look at the page, at localStorage and at
 * the requests that the client has recorded. Failures come from faults put into the client's
 * world, lost time from a faked Date, and a second page from reload(), which shares the world and
 * the stored entries with the first. Questions come in random order, so a test either reads the
 * text before it clicks or reduces the questions with keepKind() before it opens the page.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { SentProgress } from '#data/courses/sent-progress';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { type AssessmentStatusRecord, questionKinds } from '#protocol/assessments/quiz';
import { forgetEntries } from '#protocol/course-run/entries';
import { decryptText, encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';

const address = (id: number) => `/launchassessment;assessmentID=${encryptText(String(id))}`;
/**
 * Gives the matching requests in the order they were sent, so their number also tells that
 * something was not asked again.
 */
const asked = (client: TestClient, path: string) =>
  client.requests.filter(({ url }) => url.includes(`v1/Assess/${path}`));
/**
 * An empty list means that no result has been sent, and two entries mean that it was sent twice.
 */
const result = (client: TestClient) =>
  asked(client, 'Status').map(({ body }) => body as AssessmentStatusRecord);

/**
 * The server draws the questions in random order. This leaves only those of the kind that a test
 * needs.
 */
function keepKind({ tenant }: TestClient, id: number, isSingle: boolean): void {
  // Has to run before the assessment is opened, since the page keeps the questions it got. Other
  // assessments stay as they are.
  const published = publishedAssessments(tenant);
  published.all = published.all.map((one) => {
    const questions = one.questions.filter(
      ({ questionTypeId }) => (questionTypeId === questionKinds.single) === isSingle,
    );
    return one.id === id ? { ...one, questions } : one;
  });
}

/** The same learner on the same device, with a page of its own. */
function reload({ world }: TestClient, change: Readonly<Record<string, string>> = {}): TestClient {
  // Copies the entries before the new client exists, so that it starts with what the old page has
  // stored. Entries in change win over copies with the same key.
  const stored = { ...(localStorage as unknown as Record<string, string>), ...change };
  // Drops the services of the old page with their memory. What the new page knows can then come
  // only from the world and the stored entries.
  TestBed.resetTestingModule();
  return new TestClient({ user: 'learner', world, stored });
}

it('asks, takes answers, and shows what the server has taken', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(address(65));
  for (let question = 0; question < 3; question++) {
    const text = client.text();
    // The question about the bowline wants steps in an order and so takes more than one click;
    // each of the others takes one.
    if (text.includes('bowline. What')) {
      await client.click('It comes out');
      await client.click('It goes back');
    } else await client.click(text.includes('slip?') ? 'The slip knot' : 'a sheet bend');
    // The last question is followed by handing in, not by another question.
    if (question < 2) await client.click('Next');
  }
  await client.click('Hand in');

  expect(client.text()).toContain('Your result has arrived.');
  // An array in toMatchObject has to match in length too, so this also proves that the result was
  // sent only once.
  expect(result(client)).toMatchObject([{ assessmentId: 65, outOfMark: 3, domainID: '20184' }]);
  expect(result(client)[0]?.answers).toHaveLength(3);
  expect(asked(client, 'Attempts')).toHaveLength(1);
});

it('says where an entry lies by now, since the focus has gone on', async () => {
  const client = new TestClient({ user: 'learner' });
  // Leaves the questions that aren't single choice, since entries that can be laid somewhere occur
  // only there.
  keepKind(client, 66, false);
  await client.open(address(66));
  // Returns the element that has the focus once the page has settled after the click.
  const press = async (selector: string) => {
    client.element().querySelector<HTMLElement>(selector)?.click();
    await client.settle();
    return document.activeElement;
  };
  // Read before the click, since afterwards the first loose button can be another entry.
  const entry = client.element().querySelector('.loose button')?.textContent.trim();
  await press('.loose button');
  const place = client.element().querySelector('.target strong')?.textContent.trim();
  // After the entry is laid down, the focus goes to the first entry that is still loose. The
  // message has to name the entry that was laid, not the one in focus.
  expect(await press('.here')).toBe(client.element().querySelector('.loose button'));
  const said = () => client.element().querySelector('.question [role=status]')?.textContent;
  expect(said()).toBe(`${entry}: ${place}`);
  await press('.lying');
  // A press on the entry that lies there empties the message again, so it doesn't tell of a place
  // that is no longer true.
  expect(said()).toBe('');
});

it.each(['ArrowDown', 'ArrowRight'])(
  'lets %s look at answers that lead on at once',
  async (key) => {
    const client = new TestClient({ user: 'learner' });
    keepKind(client, 67, true);
    await client.open(address(67));
    const [first, second] = client.element().querySelectorAll<HTMLElement>('[role=radio]');
    first?.focus();
    // Sends the key from the first answer; held adds modifier keys.
    const press = (held = {}) =>
      first?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, ...held }));
    // With Alt held, the arrow isn't meant for the answers, so the focus stays where it was.
    press({ altKey: true });
    expect(document.activeElement).toBe(first);
    press();
    await client.settle();
    // In usual radio groups an arrow key also chooses. Here that would lead to question 2 before
    // the learner has seen the other answers, so only the focus may move.
    expect(client.text()).toContain('Question 1 of 3');
    expect(document.activeElement).toBe(second);

    // A click does choose, and so leads on at once.
    second?.click();
    await client.settle();
    expect(client.text()).toContain('Question 2 of 3');
  },
);

it('plays the films and sounds of a question, and tells what stands in place of a report', async () => {
  const client = new TestClient({ user: 'learner' });
  const published = publishedAssessments(client.tenant);
  // Both files stand in the image field, so only their endings tell the sound from the picture.
  const options = [
    { id: 11, name: 'A ship', image: '/media/ship.mp3', isAnswer: true },
    { id: 12, name: 'A truck', image: '/media/truck.png' },
  ];
  const question = { id: 1, name: 'What is it?', questionTypeId: 1, options };
  const horns = { id: 990, topicId: 11, name: 'Horns', description: '' };
  // The report is switched off, and the text in its place is URI-encoded HTML, as the page expects
  // to decode it.
  const config = {
    isShowReport: 0,
    displayShowReport: encodeURI(
      '<p>Ask <a href="https://trainers.example/">your trainer</a>.</p>',
    ),
  };
  const questions = [{ ...question, questionimage: '/media/quay.mp4' }];
  // Added to the published ones before the page is opened, with an ID of its own.
  published.all = [...published.all, { ...horns, config, questions }];
  await client.open(address(990));

  const shown = [...client.element().querySelectorAll('.question :is(video, audio, img)')];
  // The last nine characters are enough to tell the files apart, whatever stands before the path.
  // The elements come in document order: first the question's film, then the options.
  const places = shown.map((one) => `${one.localName} ${one.getAttribute('src')?.slice(-9)}`);
  expect(places).toEqual(['video /quay.mp4', 'audio /ship.mp3', 'img truck.png']);
  // Inside a button, it couldn't be clicked.
  expect(client.element().querySelector('button audio')).toBeNull();

  await client.click('A ship');
  await client.click('Hand in');
  expect(client.text()).toContain('Ask your trainer.');
  // Keeps the test from opening a window, and records how the link would have opened it.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  client.element().querySelector<HTMLElement>('.quiz-result a')?.click();
  expect(open).toHaveBeenCalledExactlyOnceWith('https://trainers.example/', '_blank', 'noopener');
  open.mockRestore();
});

it('goes on after a reload, with the same questions and answers, and counts no second attempt', async () => {
  const before = new TestClient({ user: 'learner' });
  await before.open(address(73)); // an assessment with one attempt
  // Either of two questions can come first, so the test looks which one it is and answers that
  // one. The other stays open, which the count of 1 after the reload shows.
  const isOrder = before.text().includes('Before the first lift');
  await before.click(isOrder ? 'This order is right' : 'Close your eyes');
  const seen = before.element().querySelector('.question')?.textContent;

  const after = reload(before);
  await after.open(address(73));
  // The same text shows that the drawn question was kept, since a new draw could begin with the
  // other one.
  expect(after.element().querySelector('.question')?.textContent).toBe(seen);
  expect(after.text()).toContain('Questions without an answer: 1');
  // The new client asks for neither questions nor an attempt: both were settled before the reload.
  expect(asked(after, 'Details')).toHaveLength(0);
  expect(asked(after, 'Attempts')).toHaveLength(0);
});

it('ends an attempt whose time has run out while nobody looked, on whatever page he comes back to', async () => {
  const before = new TestClient({ user: 'learner' });
  await before.open(address(64)); // an assessment of one minute
  // Finds the answer in whichever question came first. The score of 1 below depends on this click.
  await before.click(/left|starboard|nautical mile an|toilet/.exec(before.text())?.[0] ?? '');

  // Only Date is faked, so real timers still run and the client can settle. An hour is far beyond
  // the minute that the assessment allows.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3_600_000 });
  const after = reload(before);
  // Opens the library, not the assessment, so the attempt has to end without its own page.
  await after.open('/b2b/library');
  // The duration stops at the allowed minute, though an hour has passed.
  expect(result(after)).toMatchObject([{ assessmentId: 64, totalDuration: '00:01:00', score: 1 }]);
  // Both entries stay, but with an empty text. Such a text tells other tabs that the attempt is
  // over.
  const kept = Object.entries(localStorage).filter(([key]) => key.startsWith('keptAssessment/'));
  expect(kept.map(([, entry]) => JSON.parse(entry as string) as object)).toEqual([
    expect.objectContaining({ text: '' }),
    expect.objectContaining({ text: '' }),
  ]);
});

// Each case lists the requests in order, refused ones included. After one refusal, the second
// Attempts gets through before the first Status, so only Status has to be repeated. After two,
// Attempts is still owed and goes ahead of the second Status.
it.each([
  [1, ['Attempts', 'Attempts', 'Status', 'Status']],
  [2, ['Attempts', 'Attempts', 'Status', 'Attempts', 'Status']],
])('keeps a refused result, and counts first what was refused %i times', async (times, order) => {
  const client = new TestClient({ user: 'learner' });
  client.world.faults.push({ path: 'v1/Assess/Attempts', times, status: 500, delay: 0 });
  client.world.faults.push({ path: 'v1/Assess/Status', times: 1, status: 500, delay: 0 });
  await client.open(address(67));
  await client.click('Hand in');
  // No question has been answered, so handing in has to be confirmed.
  await client.click('Hand in anyway');
  expect(client.text()).toContain('Your result is kept on this device');

  await client.click('Send again');
  expect(client.text()).toContain('Your result has arrived.');
  expect(client.text()).not.toContain('The learning service cannot be reached');
  const told = client.requests.flatMap(
    ({ url }) => /Assess\/(Attempts|Status)/.exec(url)?.[1] ?? [],
  );
  expect(told).toEqual(order);
  // The result is sent again unchanged, with the same duration as the first time.
  expect(result(client)[0]).toEqual(result(client)[1]);
});

it('ends an attempt in time though the learner has gone to another page', async () => {
  const client = new TestClient({ user: 'learner' });
  // Has to watch before the page opens, since the timer for the end is set while the assessment
  // runs.
  const timers = vi.spyOn(globalThis, 'setTimeout');
  await client.open(address(64)); // an assessment of one minute
  void client.get(Router).navigateByUrl('/b2b/library'); // ends when the question is answered
  await vi.waitFor(() => expect(client.text()).toContain('The time keeps running'));
  await client.click('Leave');
  // The timer is known by its length: over 61 seconds, a little more than the minute allowed. The
  // test keeps its callback and calls it by hand instead of waiting.
  const [end] = timers.mock.calls.find(([, pause = 0]) => pause > 61_000) ?? [];
  timers.mockRestore();
  // Leaving doesn't hand anything in; the attempt goes on without its page.
  expect(result(client)).toEqual([]);

  // The clock moves before the callback runs, so that the time really is over when it looks.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 70_000 });
  end?.();
  await client.settle();
  expect(result(client)).toMatchObject([{ assessmentId: 64, totalDuration: '00:01:00' }]);
  expect(client.get(SentProgress).times()).toBe(1); // lists and pages show the result
});

it('takes no more answers once another tab goes on', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(address(62));
  // The key is found by its end, which names the assessment and the kind of entry.
  const key = Object.keys(localStorage).find((one) => one.endsWith('/62/answers')) ?? '';
  const entry = JSON.parse(localStorage.getItem(key) ?? '') as { at: number; text: string };
  const state = JSON.parse(decryptText(entry.text)) as object;
  // A browser sends storage events only to other tabs, so the test writes the entry and then sends
  // the event itself.
  const tell = async (at: number, text: string) => {
    localStorage.setItem(key, JSON.stringify({ ...entry, at, text }));
    dispatchEvent(new StorageEvent('storage', { key }));
    await client.settle();
  };
  // The same state with another page in it stands for a tab that has taken over. The higher time
  // makes it newer than this tab's entry.
  await tell(entry.at + 1, encryptText(JSON.stringify({ ...state, page: 'other' })));
  expect(client.text()).toContain('in another tab');
  expect(client.element().querySelector('.question')).toBeNull();
  // The empty text now stands for the end of the attempt, so the message changes from another tab
  // to an attempt that is over.
  await tell(entry.at + 2, '');
  expect(client.text()).toContain('This attempt is over');
});

// The second value is 1 if the sign-in works and 0 if not. It serves as the expected number of
// requests for questions and of questions shown.
it.each([
  ['Harbour2026', 1],
  ['wrong', 0],
])('signs in with what the address brings, or asks nothing: %s', async (password, lists) => {
  const client = new TestClient({ user: 'manager' });
  // Brings the learner's sign-in, while the client starts as a manager, so the address has to
  // prevail over the session.
  const crunch = encryptText(`learner:${password}:20184`);
  await client.open(`${address(62)};crunch=${crunch}`);
  const outcome = lists ? 'Question 1' : 'This link can’t sign you in';
  await vi.waitFor(() => expect(client.text()).toContain(outcome));
  expect(asked(client, 'Details')).toHaveLength(lists);
  expect(client.element().querySelectorAll('.question')).toHaveLength(lists);
  // After a sign-in, the whole parameter has to be gone from the address. After a failed one, at
  // least its value must not be there.
  expect(location.href).not.toContain('crunch=' + (lists ? '' : crunch));
  if (lists) return;
  // Another try with a wrong password could lock the account.
  expect(client.text()).not.toContain('Try again');

  // Opens what is left of the address once more: without a valid sign-in, a reload asks for no
  // questions either.
  const after = reload(client);
  await after.open(location.pathname);
  expect(asked(after, 'Details')).toHaveLength(0);
});

it('shows the sign-in that led here no more when the learner stays after all', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open(`${address(67)};crunch=${encryptText('learner:Harbour2026:20184')}`);
  await vi.waitFor(() => expect(client.text()).toContain('Hands that speak'));
  void client.get(Router).navigateByUrl('/b2b/library'); // ends when the question is answered
  await vi.waitFor(() => expect(client.text()).toContain('The time keeps running'));
  // A cancelled navigation leaves the learner on the page he came to by the link. The address that
  // shows then must not bring the sign-in back.
  await client.click('Cancel');
  expect(client.text()).toContain('Hands that speak');
  expect(location.href).not.toContain('crunch');
});

it('sends a result that has waited for a network as soon as there is one', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(address(62));
  // Refuses only the first result, so the next try gets through.
  client.world.faults.push({ path: 'v1/Assess/Status', times: 1, status: 500, delay: 0 });
  await client.click('Hand in');
  await client.click('Hand in anyway');
  expect(client.text()).toContain('Your result is kept on this device');
  // The browser's event alone has to start the sending; nobody clicks on "Send again".
  dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(client.text()).toContain('Your result has arrived.'));
});

it('begins no other attempt unasked when its own address shows again', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(address(62));
  await client.click('Hand in');
  await client.click('Hand in anyway');
  await client.click('Close');
  expect(client.text()).toContain('This attempt is over');
  await client.open('/b2b/library');
  // Lets the router follow the browser's history, since otherwise history.back() would change the
  // address but not the page.
  client.get(Router).setUpLocationChangeListener();
  history.back();
  await vi.waitFor(() => expect(client.text()).toContain('This attempt is over'));
  // The address alone has begun nothing: the one attempt counted is still the first.
  expect(asked(client, 'Attempts')).toHaveLength(1);

  // Only this click may count a second attempt.
  await client.click('Start a new attempt');
  expect(client.element().querySelector('.question')).not.toBeNull();
  expect(asked(client, 'Attempts')).toHaveLength(2);
});

it.each(['b2b', 'b2c'] as const)(
  'asks within a learning path, which shows its new share: %s',
  async (tenant) => {
    const client = new TestClient({ user: 'learner', tenant });
    await client.open(`/${tenant}/learningpath/masterdetails/${encryptText('514')}`);
    await client.click('Start');
    for (let question = 0; question < 3; question++) {
      const text = client.text();
      if (text.includes('bowline. What')) {
        // Each step is clicked first, then the button of the last place in the list of answers, so
        // the three steps are laid down in this order.
        for (const step of ['It comes out', 'It runs round', 'It goes back']) {
          const last = 'ol.answers li:last-child button';
          await client.click(step);
          client.element().querySelector<HTMLElement>(last)?.click();
          await client.settle();
        }
      } else await client.click(text.includes('slip?') ? 'The bowline' : 'a sheet bend');
      if (question < 2) await client.click('Next');
    }
    await client.click('Hand in');
    // All three answers are right, hence 100% for the assessment. After closing, the learning path
    // shows 50% as its own share, without a reload.
    expect(client.text()).toContain('100%');
    await client.click('Close');
    expect(client.text()).toContain('50%');
  },
);

it('shows the result when the app has ended the attempt while this tab slept', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(address(64)); // an assessment of one minute
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 70_000 });
  // The keys are collected before the entries go, since the events below still have to name them.
  const keys = Object.keys(localStorage).filter((key) => key.startsWith('keptAssessment/'));
  for (const key of keys) localStorage.removeItem(key);
  // Clears what the entries module remembers, so that it can't answer for the removed entries.
  forgetEntries();
  for (const key of keys) dispatchEvent(new StorageEvent('storage', { key }));
  await client.settle();
  // The entries have vanished after the minute was over, so the page has to show a result rather
  // than claim that another tab goes on.
  expect(client.text()).not.toContain('in another tab');
  expect(client.element().querySelector('.quiz-result')).not.toBeNull();
});

it('says for as long as it lasts that the questions have found no room, and goes on all the same', async () => {
  const client = new TestClient({ user: 'learner' });
  // Bound before the spy is in place. Taken later, it would be the spy itself and call itself
  // without end.
  const set = localStorage.setItem.bind(localStorage);
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation((key, value) => {
    // Only the entry with the questions finds no room. Others are stored as usual, which the next
    // steps need.
    if (key.endsWith('/62/quiz')) throw new DOMException('full', 'QuotaExceededError');
    set(key, value);
  });
  await client.open(address(62));
  expect(client.text()).toContain('short of storage space');
  dispatchEvent(new Event('pagehide')); // stores the time that is left
  await client.settle();
  // Storing the remaining time has worked, but that must not clear the message, since the
  // questions still aren't stored.
  expect(client.text()).toContain('short of storage space');

  await client.open('/b2b/library');
  await client.open(address(62));
  expect(client.element().querySelector('.question')).not.toBeNull();
  // The questions come back without a second request, though storage had refused them.
  expect(asked(client, 'Details')).toHaveLength(1);
});

it('goes on within a learning path with what has begun there', async () => {
  const before = new TestClient({ user: 'learner' });
  const path = `/b2b/learningpath/masterdetails/${encryptText('514')}`;
  await before.open(path);
  await before.click('Start');

  const after = reload(before);
  await after.open(path);
  // The learning path offers "Continue" instead of "Start", since the kept attempt belongs to it.
  await after.click('Continue');
  expect(after.element().querySelector('.question')).not.toBeNull();
  expect(asked(after, 'Details')).toHaveLength(0);
});

it('doesn’t go on with what was handed in, though a copy of it has come back', async () => {
  const before = new TestClient({ user: 'learner' });
  const path = `/b2b/learningpath/masterdetails/${encryptText('514')}`;
  await before.open(path);
  await before.click('Start');
  // Taken while the attempt still runs, so that these copies hold real answers and not the emptied
  // entries.
  const kept = Object.entries(localStorage).filter(([key]) => key.startsWith('keptAssessment/'));
  await before.click('Hand in');
  await before.click('Hand in anyway');

  // Puts the old copies in place of what handing in has left behind.
  const after = reload(before, Object.fromEntries(kept));
  await after.open(path);
  // Makes sure that there was something to put back; with no copies, the test would prove nothing.
  expect(kept).toHaveLength(2);
  expect(after.text()).toContain('Knots & lines');
  expect(after.text()).not.toContain('Continue');
});

it('tells its page of a result that was put away before the server had it', async () => {
  const client = new TestClient({ user: 'learner' });
  client.world.faults.push({ path: 'v1/Assess/Status', times: 1, status: 500, delay: 0 });
  const path = `/b2b/learningpath/masterdetails/${encryptText('514')}`;
  await client.open(path);
  await client.click('Start');
  await client.click('Hand in');
  await client.click('Hand in anyway');
  await client.click('Close');
  // Forgets the requests so far, so that those below can only come from the sending that follows.
  client.requests.length = 0;
  await client.get(ProgressOutbox).send();
  await client.settle();
  // The order counts: the result first, then the learning path. Asked for earlier, the path would
  // lack the new result.
  expect(client.requests.map(({ url }) => url).join()).toMatch(/Assess.Status.*LearningPath/);
});

it('asks before a running clock is left alone', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(address(67));
  const leave = async () => {
    void client.get(Router).navigateByUrl('/b2b/library'); // ends when the question is answered
    await vi.waitFor(() => expect(client.text()).toContain('The time keeps running'));
  };
  // The first time the learner stays, the second time he goes. That the question appears again
  // shows that the cancelled try has settled nothing.
  await leave();
  await client.click('Cancel');
  expect(client.text()).toContain('Hands that speak');
  await leave();
  await client.click('Leave');
  expect(location.pathname).toBe('/b2b/library');
});
