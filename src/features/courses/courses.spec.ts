/*
 * Drives the learner's course pages through a `TestClient` and compares what they show, send and
 * store with what the demo server holds. A test opens an address, follows links by their text, and
 * then looks at the page, at the recorded requests or at the storage. Server data is changed
 * directly through `client.world` and `client.tenant`, which stands for something done elsewhere,
 * so the app learns of it only by asking again. Entries in `client.world.faults` delay or refuse
 * requests to a path, and have to be pushed before the request they are meant for.
 */
import { EncryptedStorage } from '#core/encrypted-storage';
import { CourseListStore } from '#data/courses/course-list-store';
import { attemptsOf, openAttempt } from '#demo-server/subjects/courses/courses';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import { publishedOf } from '#demo-server/subjects/courses/published';
import type { CourseStatusUpdate, ScormUserKeyValues } from '#protocol/course-run/scorm';
import { follow, link } from '#testing/learner-list';
import { courseAddress } from '#testing/learning-address';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

/**
 * Gives the bodies of the recorded requests whose address contains `path`. It is a match on part
 * of the address, so a short `path` can take in several services.
 */
const sent = (client: TestClient, path: string) =>
  client.requests.filter(({ url }) => url.includes(path)).map(({ body }) => body);

// Plays course 101 the way a SCORM 1.2 package does, by calls on `window.API`, and then follows
// the result to the server and back into the list.
it('takes a learner from the topics through a course, and shows what he has done', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  await follow(client, 'Terminal safety', 'Loads', 'Securing loads');
  expect(client.text()).toContain('Not started');
  await client.click('Start the course');

  // Held in a constant because `window.API` is gone after "Done", as checked below. The optional
  // calls satisfy the type; the check of `LMSInitialize` is what fails if no API is there.
  const course = window.API;
  expect(course?.LMSInitialize('')).toBe('true');
  course?.LMSSetValue('cmi.core.lesson_location', '3');
  course?.LMSSetValue('cmi.core.lesson_status', 'completed');
  // Set as a number but reported as the string '85', as the check of `last.obj` shows.
  course?.LMSSetValue('cmi.core.score.raw', 85);
  await client.click('Done');

  expect(window.API).toBeUndefined();
  // The key stays in the storage with an empty value once the report is through; a removed key
  // would give null and fail here.
  expect(localStorage.getItem('UserKeyValues')).toBe('');
  // Several reports may have gone out while the course ran, and the last one has to carry the
  // final values.
  const last = sent(client, 'UserKeyValues').at(-1) as ScormUserKeyValues;
  expect(last).toMatchObject({ courseID: '101', assessmentAttempts: 1, oldCourseStatus: '' });
  expect(last.obj).toMatchObject({ 'cmi.core.lesson_location': '3', 'cmi.core.score.raw': '85' });
  // Cuts the address back to the topic's list: '/b2b/elearn/courses/X/details/Y' becomes
  // '/b2b/elearn/courses/X'.
  await client.open(location.pathname.replace(/\/details.*/, ''));
  expect(link('Securing loads')?.textContent).toContain('Completed');
});

// Two requests that can bring an outdated status, for the course alone and for the whole list.
// Each row pairs the path to delay with the call on the store that asks for it.
it.each<[string, string, (store: CourseListStore) => Promise<unknown>]>([
  ['the course', 'v1/courses/Details', (store) => store.refreshCourse(101)],
  ['the list', 'v1/courses/CourseListWithTopic', (store) => store.load('own', { anew: true })],
])(
  'goes on showing a completed course as such when an older answer with %s arrives late',
  async (_, path, ask) => {
    const client = new TestClient({ user: 'learner' });
    await client.open('/b2b/elearn');
    await follow(client, 'Terminal safety', 'Loads');
    // Status 200 with a delay makes this a good answer that is merely late. With `times: 1` the
    // fault is used up by the first request, so the refresh below is answered without delay even
    // where it asks the same path.
    client.world.faults.push({ path, times: 1, status: 200, delay: 500 });
    const store = client.get(CourseListStore);
    const late = ask(store);
    await new Promise((resolve) => setTimeout(resolve, 50)); // the server has read the old status
    const learner = accountOf(client.world, 'b2b', 'learner');
    // The order matters: the late request was sent some 50 ms ago and still knows the course as
    // not completed, while the refresh that follows reads 'Completed'. That newer answer arrives
    // first, the older one about 450 ms later, and it must not win.
    openAttempt(attemptsOf(client.tenant), learner, 101).status = 'Completed';
    await store.refreshCourse(101);
    // Without waiting for the older answer the check would run before that answer could do any
    // harm, and would prove nothing.
    await late;
    await client.settle();
    expect(link('Securing loads')?.textContent).toContain('Completed');
  },
);

// The same race as with the status, but for an enrolment: the catalogue is read before "Enrol" is
// clicked and arrives after it, still offering the course.
it('offers no second enrolment when an older answer with the catalogue arrives late', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/catalogue/elearn');
  await follow(client, 'Office');
  const path = 'v1/Catalogue/CatalogueListWithTopic';
  client.world.faults.push({ path, times: 1, status: 200, delay: 500 });
  const late = client.get(CourseListStore).load('catalogue', { anew: true });
  // Lets the server read the catalogue before the enrolment. The pause has to stay well below the
  // 500 ms of the fault, so that the click falls between reading and arrival.
  await new Promise((resolve) => setTimeout(resolve, 50));
  await client.click('Enrol');
  await late;
  await client.settle();
  // The button stands beside the link rather than in it, so the text of the parent is looked at.
  expect(link('Passwords')?.parentElement?.textContent).not.toContain('Enrol');
});

// With one failure a repeated request brings the list, so the course is shown. With two the
// repetition fails as well, and the page says so. In neither case may the enrolment be offered
// again, since the server has already taken it.
it.each([
  { times: 1, shown: 'Passwords' },
  { times: 2, shown: 'This could not be loaded' },
])(
  'offers no second enrolment when the list after the first got lost, $times times',
  async ({ times, shown }) => {
    const client = new TestClient({ user: 'learner' });
    await client.open('/b2b/catalogue/elearn');
    await follow(client, 'Office');
    const path = 'v1/Catalogue/CatalogueListWithTopic';
    client.world.faults.push({ path, times, status: 500, delay: 0 });
    await client.click('Enrol');
    // Only the list got lost. An error message here would tell the learner that his enrolment had
    // failed.
    expect(client.text()).not.toContain('went wrong');
    expect(client.text()).toContain(shown);
    const buttons = [...client.element().querySelectorAll('button')];
    // Compares whole, trimmed button texts, so a longer text that merely contains "Enrol" would
    // not count.
    expect(buttons.map(({ textContent }) => textContent.trim())).not.toContain('Enrol');
  },
);

// A status chosen in one topic holds when the learner returns there from a course, but doesn't
// spread to a topic beside it.
it('goes back to the list as it was narrowed, and shows all of another topic', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  await follow(client, 'Terminal safety', 'Loads');
  const statuses = [...client.element().querySelectorAll<HTMLElement>('app-status-filter button')];
  // `findLast` matters because more than one status filter can be in the document, and the last
  // one belongs to the visible page.
  statuses.findLast(({ textContent }) => textContent.includes('In progress'))?.click();
  await client.settle();
  expect(link('Securing loads')).toBeUndefined();
  const goBack = () => {
    client.element().querySelector<HTMLElement>('.breadcrumb1 button')?.click();
    return client.settle();
  };
  // Forklift is in progress and Securing loads is not, so seeing the first without the second
  // after going back proves that the list is still narrowed.
  await follow(client, 'Forklift');
  await goBack();
  expect(link('Forklift')).toBeDefined();
  expect(link('Securing loads')).toBeUndefined();

  // Going back a second time leaves the topic Loads. The choice made there must not hide courses
  // under Emergencies.
  await goBack();
  await follow(client, 'Emergencies', 'Fire');
  expect(link('Ways off the quay')).toBeDefined();
});

// A list that has already been loaded can name a course that has since been withdrawn. Opening it
// is what tells the app, and the list has to drop it afterwards.
it('lists a course no more once it wasn’t there', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  await follow(client, 'Terminal safety', 'Loads');
  // Deleted after the list has arrived, as otherwise there would be no link left to follow.
  publishedOf(client.tenant).courses.delete(101);
  await follow(client, 'Securing loads');
  expect(client.text()).toContain('This course isn’t open to you');
  client.element().querySelector<HTMLElement>('.breadcrumb1 button')?.click();
  await client.settle();
  expect(link('Forklift')).toBeDefined();
  expect(link('Securing loads')).toBeUndefined();
});

// Covers a refused enrolment first and a successful one second, with the same client, so that
// nothing left from the refusal may get in the way.
it('enrols from the catalogue, and says when no place is left', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/catalogue');
  await follow(client, 'Terminal safety', 'Loads');
  await client.click('Enrol');
  expect(client.text()).toContain('There are no places left');
  // A refused enrolment must not mark the course as assigned in the storage.
  expect(localStorage.getItem('AssingedCourse')).not.toBe('true');

  await client.open('/b2b/catalogue/elearn');
  await follow(client, 'Office');
  await client.click('Enrol');

  expect(client.text()).toContain('You are enrolled');
  expect(link('Passwords')?.parentElement?.textContent).not.toContain('Enrol');
  // Goes over to the learner's own courses, because the catalogue alone would not show that the
  // enrolment has reached them.
  await client.open('/b2b/elearn');
  await follow(client, 'Office');
  expect(link('Passwords')).toBeDefined();
  expect(link('Phishing')?.textContent).toContain('Pre-assessment not done yet: What');
});

it('offers the enrolment on the page of a course of the catalogue, and then its start', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/catalogue/elearn');
  await follow(client, 'Office', 'Passwords');
  // A function rather than a constant, since the page may put another element in place of the
  // button once the enrolment is through.
  const button = () => document.querySelector<HTMLElement>('app-coursedetails .page-head button');
  expect(button()?.textContent).toContain('Enrol');
  button()?.click();
  await client.settle();
  expect(button()?.textContent).toContain('Start the course');
});

// The course is assigned on the server while the list is open, so only the refresh icon can bring
// it. The first refresh fails and must leave the old list standing, the second succeeds.
it('finds on demand what somebody has assigned meanwhile, and keeps the list when that fails', async () => {
  const client = new TestClient({ user: 'learner', device: new TestPhone() });
  await client.open('/b2b/elearn');
  await follow(client, 'Office');
  const refresh = async () => {
    document.querySelector<HTMLElement>('app-elearncourses .refresh_icon')?.click();
    await client.settle();
  };
  const user = client.tenant.accounts.find(({ person }) => person.UserCode === 'learner');
  // An enrolment is a string of the person's id and the course's id with a space between them; 111
  // is the course Passwords.
  enrolmentsOf(client.tenant).add(`${user?.person.id} 111`);
  // Meets the first `refresh` only. The second one finds the fault used up.
  client.world.faults.push({ path: 'v1/courses/Assigned', times: 1, status: 500, delay: 0 });
  await refresh();
  expect(client.text()).toContain('Something went wrong');
  expect(link('Phishing')).toBeDefined();

  await refresh();
  expect(link('Passwords')).toBeDefined();
});

it('shows by signs what stands in the way of a course, and explains just these', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  await follow(client, 'Office');
  const signs = [...(link('Phishing')?.querySelectorAll('.signs [role]') ?? [])];
  const names = ['Not available yet', 'In a learning path', 'Pre-assessment'];
  // Compares the whole list, so an additional sign or another order fails too. The legend below
  // has to have exactly the same entries, and none for signs that don't occur.
  expect(signs.map(({ ariaLabel }) => ariaLabel)).toEqual(names);
  const legend = [...document.querySelectorAll('.courses_legends p')];
  expect(legend.map(({ textContent }) => textContent)).toEqual(names);
});

// The counterpart to narrowing within a topic: a status chosen above goes along downwards.
// Forklift is in progress, Securing loads isn't.
it('takes a chosen status along into the topics below and their courses', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  await client.click('In progress');
  await follow(client, 'Terminal safety', 'Loads');
  expect(link('Forklift')).toBeDefined();
  expect(link('Securing loads')).toBeUndefined();
});

// Starts with the storage as it is after opening a course that isn't assigned to the learner, and
// checks that this limits neither the topic's list nor the one above it to that course.
it('shows all courses of the learner again after one that isn’t his', async () => {
  const stored = { AssingedCourse: 'false', unassingedCourse: '111' };
  const client = new TestClient({ user: 'learner', stored });
  // Addresses carry encrypted ids, so they have to be made with the app's own `EncryptedStorage`
  // from the same client.
  const encrypt = (id: string) => client.get(EncryptedStorage).encrypt(id);
  await client.open(`/b2b/elearn/courses/${encrypt('2')}/details/${encrypt('111')}`);
  await client.open(`/b2b/elearn/courses/${encrypt('2')}`);
  expect(link('Phishing')).toBeDefined();
  await client.open('/b2b/elearn');
  expect(link('Radio')).toBeDefined();
});

// Loads is first opened without a status, then again after one was chosen above it. The second
// visit must follow the new choice and not the state in which the topic was left.
it('opens a topic as it is narrowed above, also for the second time', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  await follow(client, 'Terminal safety', 'Loads');
  expect(link('Securing loads')).toBeDefined();
  const trail = [...document.querySelectorAll<HTMLElement>('.breadcrumb1 a')];
  trail.find(({ textContent }) => textContent.includes('Terminal safety'))?.click();
  await client.settle();
  // Makes sure that the click on the trail has left the topic's list, as the status would
  // otherwise be chosen in the wrong place.
  expect(location.pathname).not.toContain('/courses/');
  const statuses = [...document.querySelectorAll<HTMLElement>('app-status-filter button')];
  // The last button is the one of the visible page.
  statuses.findLast(({ textContent }) => textContent.includes('In progress'))?.click();
  await client.settle();
  await follow(client, 'Loads');
  expect(link('Forklift')).toBeDefined();
  expect(link('Securing loads')).toBeUndefined();
});

// Going to and fro between pages reuses a list that has been loaded, which is why two visits make
// one request. Once the window has been hidden the kept list may be out of date, so the next visit
// has to ask again.
it('asks again for a list that opens after the window was out of view', async () => {
  const client = new TestClient({ user: 'learner' });
  const asked = () => sent(client, 'CourseListWithTopic').length;
  const visit = async () => {
    await client.open('/b2b/library');
    await client.open('/b2b/elearn');
  };
  await visit();
  await visit();
  expect(asked()).toBe(1);
  // `visibilityState` can't be set, so its getter is replaced just while the event is dispatched.
  // The listeners see a hidden window, and the next visit a visible one.
  const visible = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  visible.mockRestore();
  await visit();
  expect(link('Radio')).toBeDefined();
  expect(asked()).toBe(2);
});

// The same completion of course 101 has to reach the topic that lists it and the learning path
// that contains it. The path has two rows, for its progress and for its certificate.
it.each([
  ['elearn/courses', 11, '12 min Completed'],
  ['learningpath/details', 502, '100% done'],
  ['learningpath/details', 502, 'Certificate'],
])('shows in %s what was completed in another tab', async (page, id, text) => {
  const client = new TestClient({ user: 'learner' });
  await client.open(`/b2b/${page}/${client.get(EncryptedStorage).addressId(id)}`);
  // Words from neighbouring elements can have line breaks and indentation between them. Reduced to
  // single spaces, they can be compared as '12 min Completed'.
  const shown = () => client.text().replace(/\s+/g, ' ');
  expect(shown()).not.toContain(text);
  const learner = accountOf(client.world, 'b2b', 'learner');
  openAttempt(attemptsOf(client.tenant), learner, 101).status = 'Completed';
  // Both properties are replaced together, so that code asking either of them finds the tab
  // hidden.
  const [isHidden, state] = [
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(true),
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden'),
  ];
  document.dispatchEvent(new Event('visibilitychange'));
  // Browsers raise this event only in the other windows of the same origin, so a change from
  // another tab has to be imitated by hand.
  dispatchEvent(new StorageEvent('storage', { key: 'waitingProgress/1/learner/record/1' }));
  // Restored before the second `visibilitychange`, which thereby says that the tab is visible
  // again.
  isHidden.mockRestore();
  state.mockRestore();
  document.dispatchEvent(new Event('visibilitychange'));
  // Polls because nothing here can be awaited that ends when the events have been dealt with.
  await expect.poll(shown).toContain(text);
});

// With two windows side by side this one stays visible and merely loses the focus. So the new
// status has to be fetched on `focus`, without any `visibilitychange`.
it('shows in a list what was completed in a window beside it', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(`/b2b/elearn/courses/${client.get(EncryptedStorage).addressId(11)}`);
  const learner = accountOf(client.world, 'b2b', 'learner');
  openAttempt(attemptsOf(client.tenant), learner, 101).status = 'Completed';

  dispatchEvent(new Event('blur'));
  dispatchEvent(new StorageEvent('storage', { key: 'waitingProgress/1/learner/record/1' }));
  dispatchEvent(new Event('focus'));

  await expect.poll(() => client.text().replace(/\s+/g, ' ')).toContain('12 min Completed');
});

/**
 * Opens a document and plays it to its end. The server refuses the first `times` reports of the
 * status.
 */
async function playRefused(times: number, status = 500): Promise<TestClient> {
  // After one refusal the status is delivered by the time the dialog has been closed, so nothing
  // waits when this returns. After two it is still waiting, and the caller can look at the
  // message.
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response()); // the document is there
  const client = new TestClient({ user: 'learner' });
  client.world.faults.push({ path: 'v1/courses/Status', times, status, delay: 0 });
  await client.open('/b2b/elearn');
  await follow(client, 'Radio', 'Crane signals');
  await client.click('Start the course');
  // Waits in real time for a little over a second. The check after it shows that this time alone
  // doesn't complete a document that isn't displayed.
  await new Promise((resolve) => setTimeout(resolve, 1100));
  expect(waiting()).toBe(''); // the browser can't show the document, so there is no status yet
  await client.click('Open in the browser');
  await new Promise((resolve) => setTimeout(resolve, 1100));
  await client.settle();
  expect(waiting()).toContain('Completed');
  document.querySelector('dialog')?.close();
  await client.settle();
  return client;
}

/** The reports of the status that are still to be sent. */
const waiting = () =>
  Object.entries<string>(localStorage)
    .filter(([key, value]) => key.startsWith('waitingProgress/') && value.includes('Course_Status'))
    .join();

// The first report is refused and has to be repeated with the same status, after which nothing may
// be left waiting.
it('keeps the status of a document that the server doesn’t take', async () => {
  const client = await playRefused(1);
  // Skips the first report, which was the refused one.
  const [, again] = sent(client, 'courses/Status') as CourseStatusUpdate[];
  expect(again?.Course_Status).toBe('Completed');
  expect(waiting()).toBe('');
});

// What the learner reads depends on the status of the refusal: 503 speaks of a service out of
// reach, 500 of progress that may not count, 401 of signing in again.
it.each([
  ['is kept', 503, 'as soon as the learning service can be reached'],
  [
    'may not count any more',
    500,
    'If the course is no longer assigned to you, your progress doesn’t count',
  ],
  ['needs a new sign-in', 401, 'Sign in again to go on'],
])('tells the learner that his progress %s when it has to wait', async (_, status, text) => {
  const client = await playRefused(2, status);
  expect(waiting()).toContain('Completed');
  expect(client.text()).toContain(text);
  // Coming online triggers a third report. Both refusals are used up by then, so it is taken, the
  // message goes away and the store of waiting reports is empty.
  dispatchEvent(new Event('online'));
  await expect.poll(() => client.text()).not.toContain(text);
  expect(waiting()).toBe('');
});

it('tells a learner whose progress is refused late that it was not the network', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 11, 101));
  await client.click('Start the course');
  const fault = { path: 'v1/Scorm/UserKeyValues', status: 500 };
  // The first report hangs for 6 seconds before it fails; those after it fail at once. The 99 is
  // just more than the test can use up.
  client.world.faults.push({ ...fault, times: 1, delay: 6000 }, { ...fault, times: 99, delay: 0 });
  window.API?.LMSSetValue('cmi.core.lesson_location', 'page 2');

  // Not awaited, because the first message has to be seen while the report is still under way.
  void client.click('Done');

  const texts = [
    'as soon as the learning service can be reached',
    'If the course is no longer assigned to you',
  ];
  // The order of the texts counts: first the assumption that the network is slow, then, after the
  // refusal, the other explanation. Each poll may take 8 seconds, longer than the delay of 6, so
  // both together stay within the test's limit of 20.
  for (const text of texts) {
    await expect.poll(() => client.text(), { timeout: 8000 }).toContain(text);
  }
}, 20_000);

it('shows a phone’s own list, and what the server says of a course after it', async () => {
  const phone = new TestPhone();
  const stored = { SplashShowed: 'x', AssingedCourse: 'true' };
  const client = new TestClient({ user: 'learner', device: phone, stored });
  await client.open('/b2b/elearn');
  await follow(client, 'Terminal safety', 'Loads');
  // Checks that the list lies on the phone's disk before the server begins to fail.
  expect(phone.disk.entries.get('data/courseList.json')).toContain('Securing loads');
  // From here on requests for courses are refused, so the heading below has to come from what had
  // already arrived.
  client.world.faults.push({ path: 'v1/courses', times: 99, status: 500, delay: 0 });

  await follow(client, 'Securing loads');

  expect(document.querySelector('app-coursedetails h1')?.textContent).toContain('Securing loads');
});

// The attempt is moved on directly on the server, as if on another device, and the phone has to
// write the new place into its own table when it gets the focus back.
it('knows on a phone where the learner is, once he comes back from his computer', async () => {
  const phone = new TestPhone();
  const stored = { SplashShowed: 'x', AssingedCourse: 'true' };
  const client = new TestClient({ user: 'learner', device: phone, stored });
  await client.open('/b2b/elearn');
  const learner = accountOf(client.world, 'b2b', 'learner');
  const attempt = openAttempt(attemptsOf(client.tenant), learner, 101);
  attempt.values['cmi.core.lesson_location'] = 'page 9';

  dispatchEvent(new Event('blur'));
  dispatchEvent(new Event('focus'));

  // Reads the file anew at each poll, as it is written some time after the event.
  const attempts = () => phone.disk.entries.get('data/scormTable.json');
  await expect.poll(attempts).toContain('page 9');
});
