/*
 * Tests the list of paths, first through its pure filter and count functions and then through
 * whole pages on a demo server. The page tests open addresses as a learner, click by visible text,
 * and check the page or the recorded requests. Some change the demo server's data or the phone's
 * network before a page opens, so the order of their steps matters.
 */
import { AppSessionObject } from '#core/app-session-object';
import { ModalService } from '#core/modal.service';
import { readVisitor } from '#core/visitor';
import { SentProgress } from '#data/courses/sent-progress';
import { newsOf } from '#data/learning-paths/step-news';
import { attemptsOf, openAttempt } from '#demo-server/subjects/courses/courses';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { keep } from '#protocol/course-run/waiting-progress';
import { everything } from '#data/topic-lists/list-filters';
import { dayText } from '#protocol/dates';
import { learningpath } from '#protocol/learning-paths/paths';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { choosePaths, countPaths } from './path-rows';

/**
 * All rows share one id, which does no harm here because the tests tell them apart by name.
 */
const row = (name: string, ExpiryDate: string | null, percentage = 0, EquivalentStatus = '') => ({
  ...{ REF_LP_ID: 1, LearningPath_Name: name, ExpiryDate, percentage, EquivalentStatus },
});
/**
 * One row for each kind of end: past, today, none in two spellings, and unreadable. The last
 * counts neither as expired nor as available, so both availability cases below leave it out.
 */
const rows = [
  row('late', '2020-05-01T00:00:00', 40),
  row('Today', `${dayText(new Date())}T00:00:00`, 100),
  row('never', 'na', 40, 'Equivalent Completed'),
  row('Old never', '1900-01-01T00:00:00'),
  row('unclear', 'soon'),
];

it.each([
  [{ availability: 'expired' }, 'late'],
  [{ availability: 'available' }, 'never,Old never,Today'],
  [{ status: ['done'] }, 'never,Today'],
  [{ sort: 'LATESTADDEDCOURSE' }, 'late,Today,never,Old never,unclear'],
] as const)('narrows and sorts paths by %o', (chosen, names) => {
  // Equivalents count here, so "never" is done at 40 percent. The default sort puts it before "Old
  // never" and "Today", as names do when case is ignored; the last case keeps the given order.
  const shown = choosePaths(rows, { ...everything, ...chosen }, true);
  expect(shown.map((one) => one.LearningPath_Name).join()).toBe(names);
});

it('counts an equivalent as done only where it counts', () => {
  // At 0 percent "Old never" and "unclear" are open, and "late" is begun at 40. "Today" is done,
  // and "never" moves from done to begun when equivalents don't count.
  expect(countPaths(rows, true)).toMatchObject({ open: 2, begun: 1, done: 2 });
  expect(countPaths(rows, false)).toMatchObject({ open: 2, begun: 2, done: 1 });
});

it('opens a path from the list, after the server has heard of it', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/learningpath');
  // Drops the requests that loaded the list, so that the positions below compare only what the
  // click caused.
  client.requests.length = 0;

  await client.click('Safe loads');

  expect(location.pathname).toContain('/b2b/learningpath/details/');
  const sent = client.requests.map(({ url }) => url);
  const report = sent.findIndex((url) => url.includes('Action=UpdateLearningPath'));
  // A missing report would have position -1, and the comparison below would then pass for any
  // details request.
  expect(report).toBeGreaterThanOrEqual(0);
  expect(sent.findIndex((url) => url.includes('LearningPath/Details/502'))).toBeGreaterThan(report);
  expect(document.querySelectorAll('.m-timeline-1__item')).toHaveLength(1);
});

it.each([
  [101, 'Completed', 502, 'Safe loads', '100% done'],
  [102, 'In Progress', 501, 'New at the terminal', '25% done'], // its step closes with that
] as const)(
  'counts a step whose end no page has told its path: course %i, %s',
  async (course, status, pathID, name, share) => {
    const client = new TestClient({ user: 'learner' });
    const learner = accountOf(client.world, 'b2b', 'learner');
    // The server knows the new status, but no path has been told to count it. That leaves the work
    // to the waiting news.
    openAttempt(attemptsOf(client.tenant), learner, course).status = status;
    const recounts = [{ pathID, moduleName: 'Elearning', moduleID: course }] as const;
    const news = newsOf(
      { kind: 'ELEARNING', id: course, recounts },
      readVisitor(client.get(AppSessionObject)),
    );
    // Must be kept before the page opens, because the share is expected on the list's first
    // showing.
    keep(news);

    await client.open('/b2b/learningpath');

    const path = [...document.querySelectorAll('app-learner-list li')].find(({ textContent }) =>
      textContent.includes(name),
    );
    expect(path?.textContent).toContain(share);
  },
);

it('keeps the newest list for times without a network, though an older answer comes after it', async () => {
  const device = new TestPhone();
  const client = new TestClient({ user: 'learner', device });
  await client.open('/b2b/learningpath');
  const { faults, journal } = client.world;
  const answers = () => journal.filter(({ path }) => path.startsWith(learningpath.assigned)).length;
  const before = answers();
  // Only the next list request is slowed, by 200 ms. The one after it overtakes it.
  faults.push({ path: learningpath.assigned, times: 1, status: 200, delay: 200 });
  client.get(SentProgress).times.set(1);
  // The first reload must have reached the server before the path is renamed; otherwise both
  // answers could carry the new name.
  await vi.waitFor(() => expect(answers()).toBe(before + 1));
  const paths = pathsOf(client.tenant);
  const path = paths.get(502);
  if (path) paths.set(502, { ...path, name: 'Safe loads by rail' });
  client.get(SentProgress).times.set(2);
  // Longer than the delay of 200 ms, so the older answer has arrived and had its chance to
  // overwrite the saved list.
  await new Promise((resolve) => setTimeout(resolve, 400));
  device.isOnline.set(false);

  // Leaving the list and coming back makes it load again, now from what the phone has saved.
  await client.open('/b2b/library');
  await client.open('/b2b/learningpath');

  expect(client.text()).toContain('Safe loads by rail');
});

it('shows the learner’s own paths beside the catalogue’s', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/catalogue/classroomtraining');
  expect(client.text()).toContain('Safe loads');
  // A path the learner hasn't joined must not appear among their own.
  expect(client.text()).not.toContain('For trainers');
});

it.each(['in a browser', 'on a phone'])(
  'joins a path of the catalogue, and opens its first course, %s',
  async (place) => {
    const device = place === 'on a phone' ? new TestPhone() : undefined;
    const client = new TestClient({ user: 'learner', device });
    await client.open('/b2b/elearn'); // from here on phones ask for changes alone
    await client.open('/b2b/catalogue/learningpath');
    await client.click('For trainers');
    expect(client.text()).toContain('Passwords that last');
    await client.click('Enrol');
    // Closes the dialog that enrolling leaves open, before going on with the page beneath.
    client.get(ModalService).close();

    await client.click('Continue: Passwords that last');

    expect(document.querySelector('app-coursedetails h1')?.textContent).toBe('Passwords that last');
    expect(client.text()).toContain('Start the course');
  },
);

it.each([
  ['Start', 'new'],
  ['Open again', 'done before'],
])('joins a path of the catalogue that launches its steps: %s what is %s', async (launch, how) => {
  const client = new TestClient({ user: 'learner' });
  if (how === 'done before') {
    const { person } = accountOf(client.world, 'b2b', 'learner');
    // Attempts are stored under the person's id and the course's id with a space between. This one
    // is completed before the learner joins the path, so its step is offered as "Open again".
    attemptsOf(client.tenant).set(`${person.id} 105`, {
      ...{ attempts: 1, communicationID: 9, lastAccessed: null, score: null },
      ...{ completed: '03/05/2026', status: 'Completed', values: {} },
    });
  }
  await client.open('/b2b/catalogue/learningpath');
  await client.click('Foreman of a shift');
  // Without this check, a launch button that was there before enrolling would also satisfy the
  // last line.
  expect(client.text()).not.toContain(launch);
  await client.click('Enrol');

  expect(client.text()).toContain(launch);
});

it('takes the stars for a path only once', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open('/b2c/learningpath');
  for (const stars of ['4', '2']) {
    await client.click('Rating');
    const star = document.querySelector<HTMLElement>(`app-rating-stars [aria-label^="${stars}"]`);
    // On the second round there may be no star left to click. The optional call lets the loop go
    // on, and the count of requests decides.
    star?.click();
    await client.settle();
    await client.click('Close');
  }
  const sent = client.requests.filter(({ url }) => /rating/i.test(url));
  expect(sent).toHaveLength(1);
});
