/*
 * Tests how starting a course first joins the path that led to it, then enrols in the course, and
 * only then launches it. The helpers open a course by way of a path, on the web or on a phone,
 * with enrolment requests that fail or answer late. Many tests leave the page in the middle of a
 * start, so they don't await the click until the learner is elsewhere. `window.API`, the opened
 * windows and the recorded requests tell how far a start has got.
 */
import { ModalService } from '#core/modal.service';
import { CourseListStore } from '#data/courses/course-list-store';
import { WayHere } from '#data/way-here';
import { withdrawnOf } from '#demo-server/subjects/assignment/assignments';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import type { Fault } from '#demo-server/world';
import type { CatalogueEnrolRequest, CourseListFile } from '#protocol/courses/paths';
import { courseAddress } from '#testing/learning-address';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { PhoneWithWindow, TestPhone } from '#testing/test-phone';

/** Opens a course by way of a path that the learner has yet to join. */
async function openStep(faults: readonly Partial<Fault>[] = []): Promise<TestClient> {
  const client = new TestClient({ user: 'learner' });
  client.get(WayHere).toPath(503, '111');
  const fault = { path: 'v1/Catalogue/Enroll', times: 1, status: 500, delay: 0 };
  // Each entry overrides a default that fails one enrolment, and entries are used up in order. So
  // [{}] fails the first request, while [{ status: 200 }, {}] lets the path's through and fails
  // the course's.
  client.world.faults.push(...faults.map((one) => ({ ...fault, ...one })));
  await client.open(courseAddress(client, 2, 111));
  return client;
}

/** The same on a phone. The server takes so long to let him join. */
async function openOnPhone(
  device: TestPhone,
  delay: number,
  [topicID, courseID] = [11, 102],
): Promise<TestClient> {
  const client = new TestClient({ user: 'learner', device });
  client.get(WayHere).toPath(503, String(courseID));
  // The enrolment succeeds, only late. That opens the gap in which the tests leave the page.
  client.world.faults.push({ path: 'v1/Catalogue/Enroll', times: 1, status: 200, delay });
  await client.open(courseAddress(client, topicID, courseID));
  return client;
}

/** The same for a course that the phone holds. */
async function openKept(delay: number): Promise<TestClient> {
  const device = new TestPhone();
  device.showPackage = () => ({ end: () => Promise.resolve() });
  const client = await openOnPhone(device, delay);
  const { disk } = device;
  const list = JSON.parse(disk.read('data/courseList.json')) as CourseListFile;
  const here = { IsDownloaded: '1', newUpdatedPath: 'data/x' } as const;
  const courses = list.courses.map((one) => (String(one.id) === '102' ? { ...one, ...here } : one));
  disk.write('data/courseList.json', JSON.stringify({ ...list, courses }));
  disk.write('data/x/index.html', '');
  // The page has already loaded the list, so the entry edited on the disk has to be shown again
  // before the course counts as downloaded.
  await client.get(CourseListStore).showStored(102);
  await client.settle();
  return client;
}

const sent = (client: TestClient, path: string) =>
  client.requests.filter(({ url }) => url.includes(path));

/**
 * Looked up at each call, because leaving and coming back builds a new page with a new button.
 */
const startButton = () =>
  document.querySelector<HTMLButtonElement>('app-coursedetails .page-head .ant-btn-lg');

/** Leaves a course that is being started, comes back, and starts it anew. */
async function startAnew(client: TestClient): Promise<void> {
  // Read before leaving, as the location changes with the next line. The openings aren't awaited,
  // since the first start is still pending; the waits below watch the page itself.
  const address = location.pathname;
  void client.open('/b2b/home');
  await vi.waitFor(() => expect(document.querySelector('app-coursedetails')).toBeNull());
  void client.open(address);
  // The button is disabled while the page finds out about its paths, and a click before that would
  // do nothing.
  await vi.waitFor(() => expect(startButton()?.disabled).toBe(false));
  startButton()?.click();
}

it('joins a path that led here before the course starts, and offers its next step', async () => {
  const client = await openStep();
  await client.click('Start the course');
  const joined = sent(client, 'Catalogue/Enroll').map(
    ({ body }) => (body as CatalogueEnrolRequest).ModuleType,
  );
  // The order matters: the path comes first, and the course is enrolled in only after it.
  expect(joined).toEqual(['LearningPath', 'Elearn']);
  window.API?.LMSSetValue('cmi.core.lesson_status', 'passed');
  await client.click('Done');

  await client.click('Next step');

  expect(document.querySelector('app-coursedetails h1')?.textContent).toBe('Lift with your legs');
});

it('launches nothing, and tells no path, unless the learner has joined the path', async () => {
  const client = await openStep([{}]);

  await client.click('Start the course');

  // The refused path stops the whole start: no interface for a package, no progress told to the
  // path, and no mark that the course is assigned.
  expect(window.API).toBeUndefined();
  expect(sent(client, 'LearningPath/Status')).toEqual([]);
  expect(localStorage.getItem('AssingedCourse')).not.toBe('true');
});

// In the first row the server does enrol the learner but answers 500. In the second the path is
// joined and the course's own request fails. Either way the path is joined after the first start
// and the course isn't.
it.each([
  ['the answer to joining its path got lost', [{ acts: true }]],
  ['its own enrolment failed', [{ status: 200 }, {}]],
])('still enrols the learner in a course when %s', async (_, faults) => {
  const client = await openStep(faults);
  await client.click('Start the course');
  expect(window.API).toBeUndefined();
  client.get(ModalService).close();
  const before = sent(client, 'Catalogue/Enroll').length;

  await client.click('Start the course');

  // Counts only what the second start sends: one request for course 111. Joining the path again
  // would show up here as a second one.
  const again = sent(client, 'Catalogue/Enroll').slice(before);
  expect(again.map(({ body }) => body)).toMatchObject([{ Module_ID: 111, ModuleType: 'Elearn' }]);
  expect(window.API).toBeDefined();
});

it('starts a course that is full, once the learner has it by its path', async () => {
  const client = await openStep();
  // Two others take up the places of course 111. The first start therefore launches nothing, yet
  // it joins the path, and by that the second start gets through.
  for (const other of [7001, 7002]) enrolmentsOf(client.tenant).add(`${other} 111`);
  await client.click('Start the course');
  expect(window.API).toBeUndefined();

  await client.click('Start the course');

  expect(window.API).toBeDefined();
});

it('begins no course for a learner who has left while its path was being joined', async () => {
  const client = await openStep([{ status: 200, delay: 200 }]);
  const started = client.click('Start the course');
  await client.open('/b2b/home');
  await started;

  // Both enrolments still go through after the learner has left, as they belong to him wherever he
  // is. Only the launch is given up.
  expect(sent(client, 'Catalogue/Enroll')).toHaveLength(2);
  expect(sent(client, 'InitializeUser')).toEqual([]);
});

it.each([
  ['is answered late', 200],
  ['fails late', 500],
])('starts a course anew for a learner whose first start %s, after he left', async (_, status) => {
  // In order of use: the path's enrolment, the course's, the first launch after 2 seconds, and the
  // second after 3. The first answer thus arrives while the second start is still waiting.
  const client = await openStep([
    { status: 200 },
    { status: 200 },
    { path: 'v1/Scorm/InitializeUser', status, delay: 2000 },
    { path: 'v1/Scorm/InitializeUser', status: 200, delay: 3000 },
  ]);
  void client.click('Start the course');
  await vi.waitFor(() => expect(sent(client, 'InitializeUser')).toHaveLength(1));

  await startAnew(client);
  const isWaiting = () => startButton()?.classList.contains('ant-btn-loading');
  await vi.waitFor(() => expect(isWaiting()).toBe(true));
  // The late answer to the first start ends no waiting for the second, nor does anybody hear of it.
  await vi.waitFor(() => expect(isWaiting()).toBe(false), { timeout: 6000 });

  expect(sent(client, 'InitializeUser')).toHaveLength(2);
  expect(client.get(ModalService).latest()).toBeUndefined();
  // Tells whose answer ended the waiting. Had it been the first one's, the button would be free
  // but no course would be on the stage yet.
  expect(document.querySelector('app-course-stage iframe')).not.toBeNull();
});

it('opens no downloaded course over the next one, whose learner went on while joining its path', async () => {
  const client = await openKept(500);
  const started = client.click('Start the course');
  await client.open(courseAddress(client, 11, 101));
  await started;

  // Joining was carried through to the end, so it was the launch alone that stopped. A downloaded
  // course needs no server to start, so no pending request would have held it back.
  expect(sent(client, 'Catalogue/Enroll')).toHaveLength(2);
  expect(document.querySelector('app-coursedetails h1')?.textContent).toBe(
    'Securing loads on trucks',
  );
  expect(document.querySelector('.course-stage')).toBeNull();
});

it('starts a downloaded course for a learner who is back while its path is still being joined', async () => {
  const client = await openKept(2000);
  // Joining takes 2 seconds, so the learner is back and has clicked again before the first start
  // has its answer. The second start must not be dropped along with the first.
  void client.click('Start the course');

  await startAnew(client);
  await client.settle();

  expect(document.querySelector('.course-stage')).not.toBeNull();
});

// The numbers are the topic's and the course's ids. The three kinds open in different ways, so
// both the phone's own window and `openOutside` are watched.
it.each([
  ['package', 11, 102],
  ['document', 3, 116],
  ['course of another site', 3, 114],
])(
  'opens no %s over another page of a phone, whose learner left while joining its path',
  async (_, ...ids) => {
    const device = new PhoneWithWindow();
    const openOutside = vi.spyOn(device, 'openOutside').mockResolvedValue();
    const client = await openOnPhone(device, 500, ids);
    const started = client.click('Start the course');
    await client.open('/b2b/home');
    await started;
    await client.settle();
    await new Promise((resolve) => setTimeout(resolve, 1500)); // a second after it has opened

    expect(sent(client, 'Catalogue/Enroll')).toHaveLength(2);
    expect(device.opened).toEqual([]);
    expect(openOutside).not.toHaveBeenCalled();
    expect(sent(client, 'courses/Status')).toEqual([]);
  },
);

it('opens a course on a phone for a learner who is back while its path is still being joined', async () => {
  const device = new PhoneWithWindow();
  const client = await openOnPhone(device, 2000);
  void client.click('Start the course');

  await startAnew(client);

  await expect.poll(() => device.opened, { timeout: 5000 }).toHaveLength(1);
});

it('starts the learner’s own course after a path that led to it was taken back', async () => {
  const client = new TestClient({ user: 'learner' });
  // The server refuses path 501 to this learner, although he has course 101 in his own right.
  withdrawnOf(client.tenant).add('learner LearningPathIDs 501');
  client.get(WayHere).toPath(501, '101');
  await client.open(courseAddress(client, 11, 101));

  await client.click('Start the course');
  expect(client.text()).toContain('This learning path isn’t open to you');
  expect(window.API).toBeUndefined();

  await client.click('Start the course');
  expect(window.API).toBeDefined();
  expect(client.text()).not.toContain('This learning path isn’t open to you');
  // The one request is the first start's attempt at the path. The second start neither asks for
  // the path again nor needs an enrolment for the course.
  expect(sent(client, 'Catalogue/Enroll')).toHaveLength(1);
});

it('lets a learner join the path again that was taken back while its step was open', async () => {
  const client = new TestClient({ user: 'learner' });
  const { person } = accountOf(client.world, 'b2b', 'learner');
  // `add` returns the set itself, so `joined` is the server's live record. Clearing it below takes
  // the path back while the page still believes that it is joined.
  const joined = enrolmentsOf(client.tenant).add(`${person.id} path 503`);
  client.get(WayHere).toPath(503, '111');
  await client.open(courseAddress(client, 2, 111));
  joined.clear();

  await client.click('Start the course');
  // The first start relies on the old state and is refused. The second joins the path anew and
  // launches the course.
  expect(client.get(ModalService).latest()?.text).toBe('NO_COURSE_ACCESS');
  client.get(ModalService).close();

  await client.click('Start the course');
  expect(joined).toContain(`${person.id} path 503`);
  expect(window.API).toBeDefined();
});

it('offers no other enrolment before it is known that he has to join the path', async () => {
  const client = new TestClient({ user: 'learner' });
  client.get(WayHere).toPath(503, '111');
  // Holds the paths back for half a second, so that the button can be seen before they are known.
  // It already reads "Enrol" then but is disabled, as a click would enrol in the course without
  // its path.
  client.world.faults.push({ path: 'v1/LearningPath/Assigned', times: 9, status: 200, delay: 500 });
  void client.open(courseAddress(client, 2, 111).replace('b2b', 'b2b/catalogue'));
  await vi.waitFor(() => expect(startButton()?.textContent).toContain('Enrol'));
  expect(startButton()?.disabled).toBe(true);
  await vi.waitFor(() => expect(startButton()?.textContent).toContain('Start the course'));
  expect(startButton()?.disabled).toBe(false);
});

it('starts a course after ten seconds, though its path hangs, and joins that as soon as it is known', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const client = new TestClient({ user: 'learner' });
  client.get(WayHere).toPath(503, '102');
  const path = 'v1/LearningPath/Assigned';
  client.world.faults.push({ path, times: 1, status: 200, delay: 20_000 });
  void client.open(courseAddress(client, 11, 102));
  await vi.waitFor(() => expect(startButton()?.disabled).toBe(true));
  // The path's answer takes 20 seconds. At 10 the button is released all the same, and the course
  // starts without any enrolment.
  await vi.advanceTimersByTimeAsync(10_000);
  await vi.waitFor(() => expect(startButton()?.disabled).toBe(false));
  startButton()?.click();
  await vi.waitFor(() => expect(window.API).toBeDefined());
  expect(sent(client, 'Catalogue/Enroll')).toEqual([]);
  // Brings the total to 20 seconds, when the path becomes known. The two enrolments are then made
  // up for while the course is running.
  await vi.advanceTimersByTimeAsync(10_000);
  // Real timers again before the closing steps, which wait for requests and clicks without anybody
  // advancing the clock.
  vi.useRealTimers();
  await vi.waitFor(() => expect(sent(client, 'Catalogue/Enroll')).toHaveLength(2));
  window.API?.LMSSetValue('cmi.core.lesson_status', 'passed');
  await client.click('Done');

  expect(client.text()).toContain('Next step');
});
