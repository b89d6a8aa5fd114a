/*
 * Drives the b2c index page through a TestClient and checks which lists it shows, what a click on
 * an entry opens and when the page asks for feedback. Data that must exist beforehand goes in with
 * signedCalls, and failures or slow answers come from entries pushed to world.faults. Results are
 * read from the DOM, from localStorage, from the address and from the requests that the client
 * recorded.
 */
import { eventsOf } from '#demo-server/subjects/tenant-settings/event-log';
import { newWorld } from '#demo-server/new-world';
import { b2cIndex } from '#protocol/home/paths';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

/** The headings of the visible lists, each with its first entry. */
function lists(client: TestClient): string[] {
  // An element that is missing counts as empty text in the join, so a list without entries would
  // give its heading with ": " behind it.
  return [...client.element().querySelectorAll('app-slide-row')].map((list) =>
    [list.querySelector('h2'), list.querySelector('strong')]
      .map((element) => element?.textContent.trim())
      .join(': '),
  );
}

/**
 * A function, since the address and the storage must be read after each click. The page is the
 * part behind the tenant: "/b2c/learningpath/masterdetails" splits into "", "b2c", "learningpath"
 * and "masterdetails", and the last two are kept.
 */
const opened = () => ({
  page: location.pathname.split('/').slice(2, 4).join('/'),
  AssingedCourse: localStorage.getItem('AssingedCourse'),
  unassingedCourse: localStorage.getItem('unassingedCourse'),
  launchedFromLP: localStorage.getItem('launchedFromLP'),
});

it('offers what others like, and what the customer opens', async () => {
  const client = new TestClient({ tenant: 'b2c', user: 'learner' });
  const ask = signedCalls(client.world, 'b2c', 'learner');
  // Rated before the page opens, so that the list of the best rated has an entry: the path 505,
  // which shows as "Yard basics".
  ask('POST', 'v1/FeedBack/Rating', { ModuleID: 505, ModuleType: 'LEARNINGPATH', OptionID: 5 });
  await client.open('/b2c/index');
  expect(lists(client)).toEqual([
    'Recommended for you: Passwords that last',
    'Most viewed: Safe loads',
    'Best rated: Yard basics',
    'Recently added: Ropes',
  ]);
  await client.click('Yard basics');
  expect(opened()).toMatchObject({ page: 'learningpath/masterdetails', launchedFromLP: '505' });
  await client.open('/b2c/index');
  // The first visit had exactly four lists. The fifth comes from the click, and stands last.
  expect(lists(client).at(-1)).toBe('Recently opened: Yard basics');
});

it('goes on from a list that has failed when it is asked for again', async () => {
  const client = new TestClient({ tenant: 'b2c', user: 'learner' });
  // Only the first request for this list fails, so the same request succeeds when the user tries
  // again.
  client.world.faults.push({ path: b2cIndex.mostViewed, times: 1, status: 500, delay: 0 });
  await client.open('/b2c/index');
  // Keeps the part of each address from "B2CIndex/" on, in the order of the requests. Addresses
  // that don't match give an empty array, which flatMap drops.
  const asked = () =>
    client.requests.flatMap(({ url }) => /B2CIndex\/(.*)\?.*(&Module=.*)/.exec(url)?.[0] ?? []);
  expect(lists(client)).toHaveLength(1);
  expect(client.text()).toContain('Safe under the crane');
  // The page must not look busy while it waits for the user to try again.
  expect(document.querySelector('main [aria-busy="true"]')).toBeNull();

  await client.click('Try again');

  expect(lists(client)).toHaveLength(4);
  const query = (count: number) =>
    `?DomainID=20187&Module=LEARNINGPATH&StartIndex=0&Count=${count}`;
  // The failed list is asked for twice and the one before it only once. The three behind it follow
  // the second attempt, so nothing was requested past the failure.
  expect(asked()).toEqual([
    `B2CIndex/Recommended${query(5)}`,
    `B2CIndex/MostViewed${query(6)}`,
    `B2CIndex/MostViewed${query(6)}`,
    `B2CIndex/MostRated${query(6)}`,
    `B2CIndex/RecentAdded${query(6)}`,
    `B2CIndex/RecentAccessed${query(6)}`,
  ]);
});

it('opens a course as what it is to the customer, whatever he opened before', async () => {
  // A leftover of an earlier learning path. It has to be gone once a single course opens, hence
  // the null below.
  const stored = { launchedFromLP: '502' };
  const client = new TestClient({ tenant: 'b2c', user: 'learner', stored, rough: false });
  await client.open('/b2c/index');
  await client.click('Passwords that last');
  expect(opened()).toEqual({
    page: 'elearn/courses',
    AssingedCourse: 'false',
    unassingedCourse: '111',
    launchedFromLP: null,
  });
  expect(client.text()).toContain('enrol if you like');
  expect(eventsOf(client.tenant)).toContainEqual(
    expect.objectContaining({
      LogType: 'Home',
      SectionType: 'Recomended',
      Action: 'EVT_DISTRIBUTOR_HOME_RECOMMENDED',
    }),
  );

  await client.open('/b2c/index');
  await client.click('Safe under the crane');
  // The identifier 111 from the previous course must not survive when an assigned course opens.
  expect(opened()).toMatchObject({ AssingedCourse: 'true', unassingedCourse: null });
  expect(client.text()).toContain('Securing loads on trucks');
});

it('opens courses that the phone has without a question', async () => {
  const world = newWorld();
  // Enrols before the client exists, so course 111 is already the customer's own when the page
  // first shows.
  signedCalls(world, 'b2c', 'learner')('POST', 'v1/Catalogue/Enroll', {
    DomainID: 20187,
    Module_ID: 111,
    ModuleType: 'elearn',
  });
  const client = new TestClient({
    tenant: 'b2c',
    user: 'learner',
    device: new TestPhone(),
    world,
  });
  await client.open('/b2c/index');
  // So many failures that repeated requests can't succeed either. The phone has no copy yet, so
  // the customer stays on the page and sees an error.
  client.world.faults.push({ path: 'v1/courses', times: 99, status: 500, delay: 0 });
  await client.click('Passwords that last');
  expect(location.pathname).toBe('/b2c/index');
  expect(client.text()).toContain('Something went wrong');

  // With the faults gone the course opens, which leaves its data on the phone for the last part of
  // the test.
  client.world.faults.length = 0;
  await client.click('Passwords that last');
  expect(opened()).toMatchObject({ page: 'elearn/courses', AssingedCourse: 'true' });

  await client.open('/b2c/index');
  // The same failure as before, but now the course opens from what the phone has.
  client.world.faults.push({ path: 'v1/courses', times: 99, status: 500, delay: 0 });
  await client.click('Passwords that last');
  expect(opened()).toMatchObject({ page: 'elearn/courses', AssingedCourse: 'true' });
});

it('asks once for an opinion, and not somebody who has just seen what waits', async () => {
  const client = new TestClient({ tenant: 'b2c', user: 'veteran' });
  const isAsked = () => document.querySelector('app-feedbacklist') !== null;
  // Whoever comes from the list of open feedback has seen it, so the index page that follows
  // doesn't ask.
  await client.open('/b2c/feedback/feedbacklist');
  await client.open('/b2c/index');
  expect(isAsked()).toBe(false);
  // Another page in between makes the next opening of the index a new visit.
  await client.open('/b2c/contact');
  await client.open('/b2c/index');
  expect(isAsked()).toBe(true);
  await client.open('/b2c/contact');
  await client.open('/b2c/index');
  expect(isAsked()).toBe(false);
});

it('asks on the next visit whoever left before it was known what waits', async () => {
  const client = new TestClient({ tenant: 'b2c', user: 'veteran' });
  const path = 'v1/FeedBack/RemainingFeedback';
  // The status is that of a success, so this entry only holds the answer back for 300 ms.
  client.world.faults.push({ path, times: 1, status: 200, delay: 300 });
  await client.open('/b2c/contact');
  // Not awaited, because the test has to leave while the answer is still under way.
  const visit = client.open('/b2c/index');
  await vi.waitFor(() => expect(client.requests.some(({ url }) => url.includes(path))).toBe(true));
  await client.open('/b2c/contact');
  await visit;
  // Longer than the delay of 300 ms, so the late answer has come by now. It must not count as
  // having asked.
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(localStorage.getItem('isFeedbackShown')).toBeNull();
  await client.open('/b2c/index');
  expect(document.querySelector('app-feedbacklist')).not.toBeNull();
});

it('leaves in peace whoever went elsewhere before a course could open', async () => {
  const client = new TestClient({ tenant: 'b2c', user: 'learner' });
  await client.open('/b2c/index');
  const path = 'v1/courses/Details';
  client.world.faults.push({ path, times: 1, status: 200, delay: 300 });
  const links = [...client.element().querySelectorAll('a')];
  // Clicks the link itself, so that the test can go on before the course has opened.
  links.find(({ textContent }) => textContent.includes('Passwords that last'))?.click();
  await vi.waitFor(() => expect(client.requests.some(({ url }) => url.includes(path))).toBe(true));
  await client.open('/b2c/contact');
  // Outlasts the delayed details. Had they still led to the course, the address would have changed
  // by now.
  await new Promise((resolve) => setTimeout(resolve, 400));
  await client.settle();
  expect(location.pathname).toBe('/b2c/contact');
});
