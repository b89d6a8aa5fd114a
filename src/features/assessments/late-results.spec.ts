/*
 * Checks what becomes of a result when time runs out, a reply gets lost or the service refuses it.
 * The tests start an attempt, change the server's state or push a fault, and then move the clock
 * forward. Some go on with a second client that takes over the world and the stored entries, as
 * after a reload. The requests to the status path show whether a result was sent.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { attemptsBy } from '#demo-server/subjects/assessments/attempts';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { assessmentAddress } from '#testing/learning-address';
import { accountOf } from '#testing/signed-calls';
import { takeElsewhere } from '#testing/take-elsewhere';
import { TestClient } from '#testing/test-client';

/**
 * Counts the requests of the given client only, so after a reload the earlier sendings don't
 * count.
 */
const results = ({ requests }: TestClient) =>
  requests.filter(({ url }) => url.includes('v1/Assess/Status'));

/** The same learner on the same device, with a page of its own. */
function reload({ world }: TestClient): TestClient {
  // Copies the stored entries into a plain object for the new client. The world is handed over as
  // well, so the server still knows the earlier attempts.
  const stored = { ...(localStorage as unknown as Record<string, string>) };
  TestBed.resetTestingModule();
  return new TestClient({ user: 'learner', world, stored });
}

// Each row gives the scores from elsewhere before the start and during the attempt, how many
// results must be sent, and how many requests shall fail. In the last row he had already passed
// before he began, so that pass doesn't make the result needless.
it.each([
  ['is needless once he has passed on another device', [25], [25, 100], 0],
  ['is needless also if the service refuses to tell of it alone', [25], [25, 100], 0, 99],
  ['counts if he has failed there, too', [25], [25, 50], 1],
  ['counts if he had passed before he began', [100], [100], 1],
])(
  'an attempt whose time ran out while nobody looked %s',
  async (_, before, after, count, times = 0) => {
    const client = new TestClient({ user: 'learner' });
    takeElsewhere(client, 'Fire classes', ...before);
    await client.open(assessmentAddress(client, 121, 63));
    await client.click('Start the assessment');
    takeElsewhere(client, 'Fire classes', ...after);

    const path = 'v1/Assess/Assessment/';
    // Makes the query for this one assessment fail. Only the second row gives a number, 99; in the
    // others the count is 0.
    client.world.faults.push({ path, times, status: 500, delay: 0 });
    // Replaces only Date, so real timers go on running and waits still end. 3,600,000 ms are one
    // hour, by which the attempt has run out.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3_600_000 });
    const later = reload(client);
    await later.open('/b2b/library');

    // The page opened is the library and not the assessment, so a result has to be dealt with
    // wherever the learner comes back.
    expect(results(later)).toHaveLength(count);
    // Stored entries of assessments whose text is empty hold no result. Any other would still wait
    // to be sent, and none may be left, whether it was sent or dropped.
    const waits = Object.entries(localStorage).filter(
      ([key, entry]) => key.includes('/assessment/') && !String(entry).includes('"text":""'),
    );
    expect(waits).toEqual([]);
  },
);

it.each([
  [[25], 'Your result has arrived'],
  [[25, 100], 'This assessment already counts as passed'],
  [[25, 100, 0], 'This assessment already counts as passed'], // the latest one is as bad as his
])('says what became of a result when time ran out on an open page: %j', async (after, told) => {
  const client = new TestClient({ user: 'learner' });
  takeElsewhere(client, 'Fire classes', 25);
  await client.open(assessmentAddress(client, 121, 63));
  await client.click('Start the assessment');
  takeElsewhere(client, 'Fire classes', ...after);
  // Here the page stays open and only the clock jumps, so the page itself has to notice that time
  // is up.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3_600_000 });
  await vi.waitFor(() => expect(client.text()).toContain(told), { timeout: 5000 });
  // The learner sees his result in each case, even if it isn't sent because he has passed
  // elsewhere.
  expect(client.element().querySelector('.quiz-result')).not.toBeNull();
  // True only for the first row. The sentence about answers that count must be missing when the
  // result was needless.
  const isSent = told.includes('arrived');
  expect(client.text().includes('What you had answered by then counts')).toBe(isSent);
});

// With three questions of one mark each, one right answer gives 1 of 3, or 33.33 percent. Without
// marks the score is 0.
it.each([
  ['the service counts in fractions', '30', 1, 33.33],
  ['it has no marks', '0', 0, 0],
])('knows a result again whose answer got lost: %s', async (_, passingScore, score, held) => {
  const client = new TestClient({ user: 'learner' });
  const published = publishedAssessments(client.tenant);
  // Changes assessment 64 alone, and before it is opened, so the attempt starts with the three
  // questions and the given marks.
  published.all = published.all.map((one) => {
    const questions = one.questions.slice(0, 3).map((question) => ({ ...question, score }));
    const config = { ...one.config, pageSize: 3, passingScore };
    return one.id === 64 ? { ...one, questions, config } : one;
  });
  await client.open(assessmentAddress(client, 11, 64)); // an assessment of one minute
  await client.click('Start the assessment');
  await client.click('starboard side');
  const path = 'v1/Assess/Status';
  // The service takes the result in but answers with an error, so the page can't know that it has
  // arrived.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0, acts: true });
  // 70 seconds exceed the one minute of this assessment, so the result is sent without a click on
  // handing in.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 70_000 });
  await vi.waitFor(() => expect(client.text()).toContain('Send again'), { timeout: 5000 });
  const { person } = accountOf(client.world, 'b2b', 'learner');
  // Puts the score as the service would hold it in place of the first one. The page must recognise
  // its own result in 33.33 and not only in an equal number.
  attemptsBy(client.tenant, person.id).get(64)?.scores.splice(0, 1, held);
  await client.click('Send again');
  expect(client.text()).toContain('Your result has arrived');
});

it('tells once that the service refuses a result, and goes on sending it', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 3, 67));
  await client.click('Start the assessment');
  const path = 'v1/Assess/Status';
  // 99 refusals outlast the test, so the sending after the reload is refused as well.
  client.world.faults.push({ path, times: 99, status: 403, delay: 0 });
  await client.click('Hand in');
  await client.click('Hand in anyway');
  expect(client.text()).toContain('If the assessment is no longer assigned to you');

  const later = reload(client);
  await later.open('/b2b/library');
  // One request from the new client shows that the result was kept and tried again.
  expect(results(later)).toHaveLength(1);
  // The learner was told on the first page, so the second try must stay silent.
  expect(later.text()).not.toMatch(/safe on this device/);
});

it('takes the question before handing in away when time has run out', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 11, 64)); // an assessment of one minute
  await client.click('Start the assessment');
  // Not awaited, as the question stays open; the next line waits for its text instead.
  void client.click('Hand in');
  await vi.waitFor(() => expect(client.text()).toContain('Hand in anyway'));
  // The clock jumps while the question is on the screen. Handing in is then no longer his choice,
  // so the question has to go.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 70_000 });

  await vi.waitFor(() => expect(client.text()).toContain('The time ran out'), { timeout: 5000 });
  await client.settle();
  expect(client.text()).not.toContain('Hand in anyway');
});
