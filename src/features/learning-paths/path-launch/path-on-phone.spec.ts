/*
 * Checks how a learning path behaves on a phone that loses and regains its network. The test phone
 * keeps its tables as JSON on a disk in memory, which the tests read to see what was stored and
 * write to set up a state. A step finished without a network is stored with IsSyn "0" and becomes
 * "1" once its status has been sent, which the network:online event sets off. Most cases follow
 * the same course: open the path online so that the phone has it, cut the network, learn or
 * reload, then compare page, disk and server. Leaving for another page and coming back makes the
 * path load again, from the disk if there is no network.
 */
import { from, of } from 'rxjs';
import { EncryptedStorage } from '#core/encrypted-storage';
import { EventBus } from '#core/event-bus';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { OfflineLearningPathService } from '#data/courses/on-phone/offline-learning-path.service';
import { PhoneOutbox } from '#data/courses/on-phone/phone-outbox';
import { SentProgress } from '#data/courses/sent-progress';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { newWorld } from '#demo-server/new-world';
import { attemptsOf, openAttempt } from '#demo-server/subjects/courses/courses';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import { feedbackOf } from '#demo-server/subjects/surveys/feedback';
import type { LPWithCourseDetailsEntry } from '#protocol/learning-paths/paths';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

/**
 * The phone's table of paths with their steps, as a path on its disk.
 */
const table = 'data/LPWithCourseDetails.json';

/**
 * Takes a prepared world, because results that should be there at the first load must be on the
 * server before the client opens the path.
 */
async function openPath(tenant: 'b2b' | 'b2c' = 'b2b', pathID = 513, world = newWorld()) {
  const device = new TestPhone();
  const { disk } = device;
  // A download stores its own address as content, which is enough for a package to count as
  // present.
  disk.download = (url, path) => disk.write(path, url);
  const client = new TestClient({ user: 'learner', tenant, device, world });
  await client.open('/');
  const id = client.get(EncryptedStorage).addressId(pathID);
  const address = `/${tenant}/learningpath/masterdetails/${id}`;
  await client.open(address);
  await client.click('Close'); // the message about permissions
  // Reads the table from the disk at each call, so it shows the state at that moment. It looks at
  // the first path only and gives an empty list if there is none.
  const steps = () => {
    const [path] = JSON.parse(disk.read(table)) as LPWithCourseDetailsEntry[];
    return path?.StepDetails ?? [];
  };
  // Device and client each have their own switch and must agree. The event goes out last, so
  // whoever hears it can already reach the server.
  const setOnline = async (isOnline: boolean) => {
    device.isOnline.set(isOnline);
    client.online = isOnline;
    if (isOnline) client.get(EventBus).publish('network:online');
    await client.settle();
  };
  // Matches a part of the address whatever the method, and leaves the list as it is, so repeated
  // calls count from the last time it was cleared.
  const posts = (path: string) => client.requests.filter(({ url }) => url.includes(path));
  return { address, client, disk, posts, setOnline, steps };
}

afterEach(() => void vi.restoreAllMocks());

// The two tenants spell the stored status differently; the server ends up with "Completed" for
// both.
it.each([
  ['b2b', 'COMPLETED'],
  ['b2c', 'Completed'],
] as const)('learns on without a network at %s, and tells of it later', async (tenant, word) => {
  vi.spyOn(window, 'open').mockReturnValue({ location: { replace: vi.fn() } } as never);
  const { client, posts, setOnline, steps } = await openPath(tenant);
  await client.click('Download');
  expect(steps()[0]).toMatchObject({ IsDownloadedOffline: '1' });
  await setOnline(false);
  // Cleared after going offline, so that each request found later belongs to the learning without
  // a network or to its sending.
  client.requests.length = 0;

  await client.click('Start');

  // IsSyn "0" marks a result that the server hasn't got yet. One of the two steps is done, hence
  // the 50 percent below.
  await vi.waitFor(() => expect(steps()[0]).toMatchObject({ ModuleStatus: word, IsSyn: '0' }));
  await client.settle();
  expect(client.text()).toContain('50% done');
  // The next step can be started.
  expect(document.querySelectorAll('.blinking_btn')).toHaveLength(1);
  expect(posts('courses/Status')).toHaveLength(0);

  await setOnline(true);
  // Sending goes on after the event has been handled, so the test waits for the reports on paths
  // before it looks at the rest.
  await vi.waitFor(() => expect(posts('LearningPath/Status').length).toBeGreaterThan(1));
  await client.settle();

  // Matching against a list also checks its length, so the status must have been sent exactly
  // once.
  expect(posts('courses/Status').map(({ body }) => body)).toMatchObject([
    { CourseID: '107', Course_Status: word },
  ]);
  const learner = client.tenant.accounts.find(({ person }) => person.UserCode === 'learner');
  expect(attemptsOf(client.tenant).get(`${learner?.person.id} 107`)?.status).toBe('Completed');
  // Sending changes the mark but keeps the download, so the step can still be played from the
  // phone.
  expect(steps()[0]).toMatchObject({ IsSyn: '1', IsDownloadedOffline: '1' });
});

it('lets other paths count a step that was done without a network, once the server has it', async () => {
  vi.spyOn(window, 'open').mockReturnValue({ location: { replace: vi.fn() } } as never);
  const { address, client, posts, setOnline, steps } = await openPath();
  await client.open('/b2b/elearn'); // now the phone has the list of courses
  await client.open(address);
  await client.click('Download');
  await setOnline(false);
  await client.click('Start');
  await vi.waitFor(() => expect(steps()[0]).toMatchObject({ IsSyn: '0' }));
  // Refuses without end until the test sets times to 0 on this same object, which the server's
  // list refers to.
  const refused = { path: 'v1/courses/Status', times: Infinity, status: 503, delay: 0 };
  client.world.faults.push(refused);
  await setOnline(true);
  await client.get(PhoneOutbox).send();
  // Path 509 isn't the one on the page; it is another that has to be counted again because of the
  // same course.
  const counted = () => posts('Ref_LP_ID=509&Action=Percentage').length;
  expect(counted()).toBe(0);

  // From here the status gets through, and only then may the other path be counted; earlier, the
  // server would have counted without the result.
  refused.times = 0;
  await client.get(PhoneOutbox).send();

  expect(counted()).toBe(1);
});

it('shows at once what the phone has, and keeps it while the server is silent', async () => {
  const { address, client, setOnline } = await openPath();
  // Leaves the path while the network is still there, so that the next opening has to start from
  // the disk.
  await client.open('/');
  await setOnline(false);

  await client.open(address);

  expect(client.text()).toContain('Crane signals');
});

it('logs no failure when the portal’s page for courses opens without a network', async () => {
  const { address, client, setOnline } = await openPath('b2c', 511);
  const courses = address.replace('masterdetails', 'withcoursedetails');
  // Opened once with a network, so that the phone has what this page needs.
  await client.open(courses);
  await client.open('/');
  await setOnline(false);
  // Watched only from here on, so that nothing logged during the preparation counts.
  const log = vi.spyOn(client.get(GlobalErrorHandler), 'logError');

  await client.open(courses);

  expect(client.text()).toContain('Crane driver');
  expect(log).not.toHaveBeenCalled();
});

it('shows a step as completed whose progress the service took only while the path shows', async () => {
  const { client } = await openPath();
  expect(client.text()).toContain('0% done');
  const learner = accountOf(client.world, 'b2b', 'learner');
  // Changes the server's data directly, as if the course had been completed elsewhere, so the page
  // can't know of it yet.
  openAttempt(attemptsOf(client.tenant), learner, 107).status = 'Completed';

  // Raises the count of sent progress, which is the page's signal to load again.
  client.get(SentProgress).times.update((times) => times + 1);
  await client.settle();

  expect(client.text()).toContain('50% done');
});

it('shows what was learned at a desk, though the network came later than its news', async () => {
  const { client, setOnline } = await openPath();
  await setOnline(false);
  const learner = accountOf(client.world, 'b2b', 'learner');
  openAttempt(attemptsOf(client.tenant), learner, 107).status = 'Completed';
  // Every call to the service fails, so the news that the network is back arrives before the
  // server can be reached.
  const silence = { path: 'v1/', times: Infinity, status: 503, delay: 0 };
  client.world.faults.push(silence);
  await setOnline(true);
  expect(client.text()).toContain('0% done');
  // The server answers again, but no further event is sent: the page has to get there by its own
  // repeated attempts. The longer limit below gives them time.
  silence.times = 0;
  await expect.poll(() => client.text(), { timeout: 5000 }).toContain('50% done');
});

it.each(['step', 'course'])(
  'doesn’t let an old reply undo what still waits as a %s',
  async (kind) => {
    const { address, client, disk, steps } = await openPath();
    const [path] = JSON.parse(disk.read(table)) as LPWithCourseDetailsEntry[];
    // For "step" the unsent mark is on the step itself. For "course" the step counts as sent, and
    // the unsent mark is on the course in the phone's list, so the loading has to look in both
    // places.
    const IsSyn = kind === 'step' ? '0' : '1';
    const done = { ModuleStatus: 'COMPLETED', IsSyn, IsDownloadedOffline: '1' } as const;
    // Changes the first step only; index 0 is the one that fails the test for i.
    const StepDetails = path?.StepDetails?.map((step, i) => (i ? step : { ...step, ...done }));
    disk.write(table, JSON.stringify([{ ...path, StepDetails }]));
    if (kind === 'course') {
      const Ref_UserId = path?.Ref_UserId;
      const course = { id: 107, Ref_UserId, courseStatus: 'COMPLETED', IsSyn: '0' };
      disk.write('data/courseList.json', JSON.stringify({ topics: [], courses: [course] }));
    }
    // Keeps the result waiting on the phone. If it could be sent, the server's reply would agree
    // with it and the case would prove nothing.
    client.world.faults.push({ path: 'v1/courses/Status', times: 9, status: 500, delay: 0 });
    await client.open('/');
    client.requests.length = 0;

    await client.open(address);
    const asked = () => client.requests.map(({ url }) => url).join();
    // Waits for this request so that the check doesn't pass merely because the page hasn't yet
    // begun to talk to the server.
    await vi.waitFor(() => expect(asked()).toContain('GetScormData'));

    expect(steps()[0]).toMatchObject(done);
  },
);

it('doesn’t let a late reply undo what the server has heard since', async () => {
  vi.spyOn(window, 'open').mockReturnValue({ location: { replace: vi.fn() } } as never);
  const { client, disk, posts, steps } = await openPath();
  await client.click('Download');
  // The state before the course is done, which is later handed out as the late reply.
  const old = JSON.parse(disk.read(table)) as LPWithCourseDetailsEntry[];
  const late = Promise.withResolvers<typeof old>();
  const load = vi.spyOn(client.get(LearningPathService), 'getLPWithCourseDetails');
  // Holds back one load only; further loads get through to the demo server.
  load.mockReturnValueOnce(from(late.promise));
  // The load starts before the course does. Its reply is released after the server has the new
  // status, so by then it is out of date.
  const loaded = client.get(OfflineLearningPathService).sycronizationLPDetails(513);

  await client.click('Start');
  await vi.waitFor(() => expect(posts('courses/Status')).toHaveLength(1));
  await client.settle();
  late.resolve(old);
  await loaded;

  // Compared in capitals, because the status may be stored in either spelling.
  expect(steps()[0]?.ModuleStatus?.toUpperCase()).toBe('COMPLETED');
});

it('lets the portal’s path count a package that ended without a network', async () => {
  const { address, client, disk, posts, setOnline } = await openPath('b2c');
  await client.open(address.replace('masterdetails', 'withcoursedetails'));
  await setOnline(false);
  const [path] = JSON.parse(disk.read(table)) as LPWithCourseDetailsEntry[];
  // Sets up by hand what a package that ended offline leaves behind: the step is completed, the
  // run and the course status are both unsent. The three tables have to tell the same story about
  // course 101.
  const StepDetails = path?.StepDetails?.map((step) =>
    Number(step.ModuleID) === 101
      ? { ...step, ModuleStatus: 'Completed', updatedPersentage: true }
      : step,
  );
  disk.write(table, JSON.stringify([{ ...path, StepDetails }]));
  const run = { courseID: 101, userID: path?.Ref_UserId, LessonStatus: 'completed', IsSyn: '0' };
  const status = { CourseID: 101, UserID: path?.Ref_UserId, Course_Status: 'Completed' };
  disk.write('data/scormTable.json', JSON.stringify([run]));
  const statuses = JSON.stringify([{ ...status, DomainID: path?.Ref_Domain_ID, IsSyn: '0' }]);
  disk.write('data/UserCourseStatusDetails.json', statuses);

  await setOnline(true);

  // Exactly one report may go out, although three tables mention the course.
  await vi.waitFor(() => expect(posts('Action=Percentage')).toHaveLength(1));
  expect(posts('Action=Percentage')[0]?.url).toContain('Module_ID=101');
  await vi.waitFor(() => expect(client.text()).toContain('50% done'));
});

// Path 516 has three steps, and course 107 counts only once feedback was given. With 107 and 106
// finished and none given, the share is 33; adding 105 on the phone gives 66. The 67 is two of
// three as the server rounds it, and it must stay when a step that was already counted is done
// again.
it.each([
  ['given, and then another step', { isGiven: true, finished: [107, 106] }, 105, 'Completed', 100],
  ['lacking, and then another step', { finished: [107, 106] }, 105, 'Feedback pending', 66],
  ['lacking, and then a finished step', { finished: [107, 106, 105] }, 105, 'Feedback pending', 67],
  ['lacking, and then the same step', { finished: [107, 106] }, 107, 'Feedback pending', 33],
  [
    'lacking, and then a step that was reset',
    { finished: [107, 106, 105], reset: 105 },
    105,
    'Feedback pending',
    67,
  ],
])('knows without a network of feedback that was %s', async (_, before, last, word, share) => {
  // The defaults come first, so a row states only what differs from them.
  const { finished, isGiven, reset } = { isGiven: false, reset: 0, ...before };
  vi.spyOn(window, 'open').mockReturnValue({ location: { replace: vi.fn() } } as never);
  const world = newWorld();
  const learner = accountOf(world, 'b2b', 'learner');
  const { id: userID } = learner.person;
  const tenant = tenantOf(world, 'b2b');
  enrolmentsOf(tenant).add(`${userID} path 516`);
  for (const id of finished) openAttempt(attemptsOf(tenant), learner, id).status = 'Completed';
  if (isGiven) {
    const given = { moduleID: 107, moduleType: 'LEARNINGPATH', feedBackID: 4, userID };
    feedbackOf(tenant).push(given as ReturnType<typeof feedbackOf>[number]);
  }
  const { address, client, setOnline, steps } = await openPath('b2b', 516, world);
  if (reset) {
    // Removes the attempt after the phone has stored the path, then opens it again. As counting
    // fails, the step is open but its share is still in the 67, and finishing it again must not
    // add another third.
    attemptsOf(tenant).delete(`${userID} ${reset}`);
    // The path's share stays as it was.
    world.faults.push({ path: 'v1/LearningPath/Status', times: Infinity, status: 503, delay: 0 });
    await client.open('/');
    await client.open(address);
  }
  const press = async (text: RegExp) => {
    // The index starts at 0 and nth-child at 1, hence the 1 added below. Picking the step by its
    // course matters because several steps can have buttons with the same text.
    const place = steps().findIndex(({ ModuleID }) => Number(ModuleID) === last);
    const buttons = document.querySelectorAll(`li:nth-child(${place + 1}) > lp-module-comp button`);
    const button = [...buttons].find(({ textContent }) => text.test(textContent));
    (button as HTMLElement).click();
    await client.settle();
  };
  await press(/Download/);
  await setOnline(false);

  await press(/Start|Open again/);

  // The result has to be on the disk before the page is left, as the path is then read back from
  // there.
  await vi.waitFor(() => expect(steps().some(({ IsSyn }) => IsSyn === '0')).toBe(true));
  await client.open('/');
  await client.open(address);
  expect(document.querySelector('lp-module-comp')?.textContent).toContain(word);
  expect(client.text()).toContain(`${share}% done`);
});

it('shows an inner path as the service has it now, and goes on from there without a network', async () => {
  vi.spyOn(window, 'open').mockReturnValue({ location: { replace: vi.fn() } } as never);
  const world = newWorld();
  const learner = accountOf(world, 'b2b', 'learner');
  const attempts = attemptsOf(tenantOf(world, 'b2b'));
  for (const id of [106, 107, 101]) openAttempt(attempts, learner, id).status = 'Completed';
  const { address, client, setOnline } = await openPath('b2b', 512, world);
  await client.click('Show steps');
  expect(client.text()).toContain('2/2');
  await client.open('/');
  // Resets course 107 on the server alone, so that the phone still holds the inner path as 2/2
  // when the page opens.
  attempts.delete(`${learner.person.id} 107`);

  await client.open(address);

  await vi.waitFor(() => expect(client.text()).toContain('1/2'));
  await client.click('Show steps');
  const press = async (text: string) => {
    // Looks only at buttons inside the unfolded inner path, since the outer steps can have the
    // same texts.
    const buttons = document.querySelectorAll<HTMLElement>('.path-steps .path-steps button');
    [...buttons].find(({ textContent }) => textContent.includes(text))?.click();
    await client.settle();
  };
  await press('Download');
  await setOnline(false);
  await press('Start');
  await vi.waitFor(() => expect(client.text()).toContain('2/2'));
  // Opens the path again offline to show that the new count was stored and not just displayed.
  await client.open('/');
  await client.open(address);
  expect(client.text()).toContain('2/2');
});

it('shows the reset of a course two paths further in', async () => {
  const world = newWorld();
  const learner = accountOf(world, 'b2b', 'learner');
  const attempts = attemptsOf(tenantOf(world, 'b2b'));
  for (const id of [106, 107, 101]) openAttempt(attempts, learner, id).status = 'Completed';
  const { address, client } = await openPath('b2b', 511, world);
  // The first click unfolds Signals and the second the Radio path inside it, so that both levels
  // are loaded and stored.
  await client.click('Show steps');
  await client.click('Show steps');
  expect(client.text()).toContain('Radio Learning path · 2/2');
  await client.open('/');
  // Both courses go, while 106 stays completed. The phone still has the old state of all levels,
  // and the change has to come up from the innermost path to the count of Signals.
  for (const id of [107, 101]) attempts.delete(`${learner.person.id} ${id}`);

  await client.open(address);

  await vi.waitFor(() => expect(client.text()).toContain('Signals Learning path · 1/2'));
});

it('reports a completed inner path no more often than the path loads', async () => {
  const world = newWorld();
  const learner = accountOf(world, 'b2c', 'learner');
  const attempts = attemptsOf(tenantOf(world, 'b2c'));
  for (const id of [106, 107, 101]) openAttempt(attempts, learner, id).status = 'Completed';
  const { address, client, posts } = await openPath('b2c', 511, world);
  const reports = () => posts('ModuleName=LEARNINGPATH').length;
  await client.click('Show steps');
  await client.open('/');
  const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
  const onPhone = client.get(OfflineLearningPathService);
  // Binds the real method before it is replaced, as the replacement would otherwise call itself.
  const read = onPhone.stored.bind(onPhone);
  // As slow as on a phone, where the page has time to show each state.
  vi.spyOn(onPhone, 'stored').mockImplementation((id) => pause(10).then(() => read(id)));
  // Cleared after the preparation, so that only reports from the coming opening are counted.
  client.requests.length = 0;

  await client.open(address);
  // One for what the phone has, and one for what the service then sends.
  await vi.waitFor(() => expect(reports()).toBe(2));
  // Reaching two isn't enough: if reports led to loads and loads to reports, more would follow in
  // this time.
  await pause(200);

  expect(reports()).toBe(2);
});

it('keeps the steps of an inner path that was reset when the service sends none', async () => {
  const world = newWorld();
  const learner = accountOf(world, 'b2b', 'learner');
  const attempts = attemptsOf(tenantOf(world, 'b2b'));
  for (const id of [107, 101]) openAttempt(attempts, learner, id).status = 'Completed';
  const { address, client, setOnline } = await openPath('b2b', 512, world);
  await client.click('Show steps');
  await client.open('/');
  attempts.delete(`${learner.person.id} 107`);
  const paths = client.get(LearningPathService);
  const load = paths.getLPWithCourseDetails.bind(paths);
  const asked = vi.spyOn(paths, 'getLPWithCourseDetails');
  // Sends an empty answer for the inner path 513 and the real one for others. The ID may come as
  // text, so it is compared as a number.
  asked.mockImplementation((domain, id) => (Number(id) === 513 ? of([]) : load(domain, id)));

  await client.open(address);
  // Makes sure that the empty answer was really asked for; otherwise the steps could have survived
  // simply because nothing was loaded.
  await vi.waitFor(() => expect(asked).toHaveBeenCalledWith(expect.anything(), '513'));
  await client.settle();

  // Without a network the page can show only what the phone kept, so the steps must still be on
  // its disk.
  await setOnline(false);
  await client.open('/');
  await client.open(address);
  await client.click('Show steps');
  expect(client.text()).toContain('Crane signals');
});
