/*
 * Checks how a course page and the learning paths around it keep in step: which path is shown,
 * which step comes next, when paths count anew and when a start joins a path. Most tests change
 * the demo server's paths and results first, name the path in WayHere and then open the course. An
 * end is brought about through the package's API, by closing a fake window or by events of a fake
 * phone. What follows is read from the page or from the requests that the client has recorded.
 */
import { TestBed } from '@angular/core/testing';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { SentProgress } from '#data/courses/sent-progress';
import { LearningLink } from '#data/learning-link';
import { WayHere } from '#data/way-here';
import { newWorld } from '#demo-server/new-world';
import { attemptsOf, takeResult } from '#demo-server/subjects/courses/courses';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import type { DemoStep } from '#demo-server/subjects/learning-paths/demo-paths';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { learningpath } from '#protocol/learning-paths/paths';
import { assessmentAddress, courseAddress } from '#testing/learning-address';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { PhoneWithWindow } from '#testing/test-phone';

const result = { score: 90, date: '12/01/2026' };

/** The paths that have counted anew, in turn. */
const counted = ({ requests }: TestClient) =>
  requests.flatMap(({ url }) => /Ref_LP_ID=(\d+)&Action=Percentage/.exec(url)?.[1] ?? []);

/** Opens a course of the portal, which plays in a window, by way of a path. */
async function openInPortal(isClosed: boolean, steps?: readonly DemoStep[]) {
  // Every call of window.open gets this one object, so courses started in turn share a window. A
  // test ends what plays in it by setting closed to true; with isClosed it counts as closed from
  // the start.
  const opened = { closed: isClosed, focus: vi.fn(), location: { replace: vi.fn() } };
  vi.spyOn(window, 'open').mockReturnValue(opened as never);
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  client.get(WayHere).toPath(501, '101');
  const path = pathsOf(client.tenant).get(501);
  // The steps are replaced in a copy of the path, and before the page opens, so that its first
  // request already gets them.
  if (steps && path) pathsOf(client.tenant).set(501, { ...path, steps });
  takeResult(client.tenant, accountOf(client.world, 'b2c', 'learner'), 101, result);
  await client.open(courseAddress(client, 11, 101));
  return { client, opened };
}

/**
 * The button is found by its class, as its label differs between a first start and opening again.
 * If there is none, nothing happens, so a test has to check that something came of it.
 */
const start = () => document.querySelector<HTMLElement>('.page-head .ant-btn-lg')?.click();

/** Goes on to another step of the path. */
async function follow(client: TestClient, name: string): Promise<void> {
  // Only steps with a link are looked at. A name that matches none clicks nothing, which shows
  // only in what the caller expects next.
  const steps = [...document.querySelectorAll<HTMLElement>('app-path-steps a[href]')];
  steps.find(({ textContent }) => textContent.includes(name))?.click();
  await client.settle();
}

it('certifies a course that counts by another one, but leaves its paths to tell their share', async () => {
  const client = new TestClient({ user: 'learner' });
  // The result belongs to 109 while the page opened is that of 108, so “Completed” can only come
  // from the other course. The share of the path stays at 0% all the same.
  takeResult(client.tenant, accountOf(client.world, 'b2b', 'learner'), 109, result);

  await client.open(courseAddress(client, 3, 108));

  expect(client.text()).toMatch(/Radio discipline\s*Completed/);
  expect(client.text()).toContain('0% of the path is done');
  expect(client.text()).toContain('Show the certificate');
});

it.each([
  ['ELEARN', 'Feedback pending'],
  ['None', 'Completed'],
])('says beside a course whose step waits for feedback, asked for %s: %s', async (asked, text) => {
  // The world is made before the client, so that the setting for feedback is in place when the
  // client starts.
  const world = newWorld();
  const tenant = tenantOf(world, 'b2b');
  Object.assign(tenant.settings, { chkFeedBack: asked });
  const client = new TestClient({ user: 'learner', world });
  const learner = accountOf(world, 'b2b', 'learner');
  enrolmentsOf(tenant).add(`${learner.person.id} path 516`);
  takeResult(tenant, learner, 107, result);
  client.get(WayHere).toPath(516, '107');

  await client.open(courseAddress(client, 3, 107));

  const steps = document.querySelector('app-path-steps');
  expect(steps?.textContent).toContain(`${text}, you are here`);
  // The share is 0% in both rows, even where the step reads “Completed”: the wording follows the
  // setting, the share doesn't.
  expect(client.text()).toContain('0% of the path is done');
});

it('starts a course that no path led to while the service still looks for the learner’s paths', async () => {
  const client = new TestClient({ user: 'learner' });
  const { assigned: path } = learningpath;
  // The replies are right but come two seconds late, which leaves time to see the button enabled
  // while no path is known.
  client.world.faults.push({ path, times: 9, status: 200, delay: 2000 });

  const opened = client.open(courseAddress(client, 11, 101));

  await expect.poll(() => document.querySelector('.page-head .ant-btn-lg:enabled')).toBeTruthy();
  expect(document.querySelector('app-path-steps')).toBeNull();
  await opened;
});

it('asks only once for the path that led to a course, though the course arrives later', async () => {
  const client = new TestClient({ user: 'learner' });
  client.get(WayHere).toPath(501, '101');
  await client.open(courseAddress(client, 11, 101));
  // The whole list of requests is searched, so a second question, asked once the course has
  // arrived, would be found as well.
  const asked = client.requests.filter(({ url }) => url.includes(learningpath.assigned));
  expect(asked).toHaveLength(1);
});

/**
 * Makes a step that closes with the completion of a course: 101 becomes ELEARNING, 101, COMPLETED.
 */
const step = (id: number): DemoStep => ['ELEARNING', id, 'COMPLETED'];

// The learner has done 102 before, and completes 101 now.
it.each<[string, DemoStep[], shown: string, next?: string]>([
  ['the next one that isn’t', [101, 102, 107].map(step), 'is done', 'Not started, you are here'],
  ['an inner path', [step(101), ['LEARNINGPATH', 512, '100']], 'is done', 'Learning path · 0/2'],
  [
    'missing feedback',
    [step(101), ['ELEARNING', 102, 'Feedback submitted']],
    'is done',
    'Feedback pending',
  ],
  ['nothing, at the end', [101, 102].map(step), 'You have done the last step of “Safe loads”.'],
  ['nothing before it', [105, 101, 102].map(step), 'This step of “Safe loads” is done.'],
])('offers after a step of a path whose others may be done: %s', async (_, steps, shown, next) => {
  const client = new TestClient({ user: 'learner' });
  const paths = pathsOf(client.tenant);
  const path = paths.get(502);
  // Each row gives path 502 its own steps. With 101, 102 and 107, the first is passed here and the
  // second has a result, so the next step is 107, “Not started”. With 105, 101 and 102, nothing
  // after 101 is open; 105 comes before it and isn't offered, but the text no longer speaks of the
  // last step.
  if (path) paths.set(502, { ...path, isMaster: true, steps });
  takeResult(client.tenant, accountOf(client.world, 'b2b', 'learner'), 102, result);
  client.get(WayHere).toPath(502, '101');
  await client.open(courseAddress(client, 11, 101));
  await client.click('Start the course');
  window.API?.LMSSetValue('cmi.core.lesson_status', 'passed');
  await client.click('Done');

  expect(client.text()).toContain(shown);
  // Rows without a fourth value have nothing to go on to, so the offer itself must be missing.
  if (!next) expect(client.text()).not.toContain('Next step');
  else {
    await client.click('Next step');
    expect(client.text()).toContain(next);
  }
});

const comeBack = () => {
  // A focus without a blur before it would be no return, so both events are sent, in this order.
  for (const turn of ['blur', 'focus']) dispatchEvent(new Event(turn));
};

it.each<[string, (client: TestClient, doNext: () => void) => Promise<void> | void]>([
  [
    'though there was no network first',
    async (client, doNext) => {
      doNext();
      // The return without a network can't renew the path, so the old offer stays. Only the second
      // return, online again, can learn that 102 is done.
      client.online = false;
      comeBack();
      await client.settle();
      expect(client.text()).toContain('Next step');
      client.online = true;
      comeBack();
    },
  ],
  [
    'though an older answer comes last',
    async (client, doNext) => {
      const { getDetails: path } = learningpath;
      client.world.faults.push({ path, times: 1, status: 200, delay: 500 });
      comeBack();
      // The count of the fault falls to 0 when the slow request has taken it. Waiting for this
      // makes sure that the request was made before 102 is done.
      await vi.waitFor(() => expect(client.world.faults[0]?.times).toBe(0));
      doNext();
      // This sets off another request while the first is held back, so the newer answer comes
      // first and the older one must not replace it.
      client.get(SentProgress).grow(); // another tab has sent it
    },
  ],
])('offers no next step that was done elsewhere meanwhile, %s', async (_, turn) => {
  const client = new TestClient({ user: 'learner' });
  const paths = pathsOf(client.tenant);
  const path = paths.get(502);
  if (path) paths.set(502, { ...path, steps: [101, 102, 107].map(step) });
  client.get(WayHere).toPath(502, '101');
  await client.open(courseAddress(client, 11, 101));
  await client.click('Start the course');
  window.API?.LMSSetValue('cmi.core.lesson_status', 'passed');
  await client.click('Done');

  // The row gets the change as a function, because its moment matters: before the lost network in
  // one case, after the slow request in the other.
  await turn(client, () =>
    takeResult(client.tenant, accountOf(client.world, 'b2b', 'learner'), 102, result),
  );
  await client.settle();
  await client.click('Next step');

  // 102 is done by now, so the step must lead to 107, which isn't started. An outdated offer would
  // have led to 102.
  expect(client.text()).toContain('Not started, you are here');
});

it.each([
  ['COMPLETED', 'complete'],
  ['COMPLETED,PASSED', 'complete'],
  ['FEEDBACK SUBMITTED', 'complete'],
  ['IN PROGRESS,COMPLETED', 'at least start'],
])('tells of a step that closes with %s that he has to %s its course', async (condition, task) => {
  const client = new TestClient({ user: 'learner' });
  const paths = pathsOf(client.tenant);
  const path = paths.get(502);
  // With 101 as its only step, the path can ask for nothing but this course. Where the condition
  // lists IN PROGRESS beside COMPLETED, a start is enough, hence “at least start”.
  if (path) paths.set(502, { ...path, steps: [['ELEARNING', 101, condition]] });
  await client.open(courseAddress(client, 11, 101));
  // The name of the path stands in the pattern, so that the same words about another path don't
  // pass the test.
  expect(client.text()).toMatch(new RegExp(`Safe loads\\s*You need to ${task} this course`));
});

it('lets all paths around a course count it in the portal, too, whichever led there', async () => {
  // The window counts as closed from the start, so the course ends without further help. Path 501
  // led here, but 502 has to count as well.
  const { client } = await openInPortal(true);
  await client.click('Open again');
  await expect.poll(() => counted(client), { timeout: 8000 }).toContain('502');
}, 15_000);

it('passes over a training as the next step in the portal, whose paths show none', async () => {
  // Between 101 and 102 stands a training, which must be skipped: the click has to lead to the
  // course 102, which isn't started.
  const { client } = await openInPortal(true, [step(101), ['TMS', 31, 'Present'], step(102)]);
  await client.click('Open again');
  await expect.poll(() => client.text(), { timeout: 8000 }).toContain('Next step');
  await client.click('Next step');
  expect(client.text()).toContain('Not started, you are here');
}, 15_000);

it('lets paths count each of two courses when it has ended, though they shared a window', async () => {
  const { client, opened } = await openInPortal(false);
  start();
  await follow(client, 'Lift with your legs');

  // The second start takes over the window of the first course, which ends that one although the
  // window never closed.
  start();
  await expect.poll(() => counted(client), { timeout: 8000 }).toContain('502'); // of the first
  // The second course still plays, so path 503 must wait until the window closes. A count at this
  // point would come too early.
  expect(counted(client)).not.toContain('503');
  opened.closed = true;
  await expect.poll(() => counted(client), { timeout: 8000 }).toContain('503');
}, 20_000);

it('leaves the trail of a next step as it is when the step before ends in a window of its own', async () => {
  const { client, opened } = await openInPortal(false);
  start();
  await follow(client, 'Lift with your legs');
  const trail = () => client.get(BreadcrumbService).breadcrumbs.map(({ label }) => label);
  expect(trail()).toEqual(['Lift with your legs']);
  const asked = () =>
    client.requests.filter(({ url }) => url.includes('CourseListWithTopic')).length;
  // The number of requests is noted before the window closes. A higher one shows that the page has
  // dealt with the end, and only then does an unchanged trail prove anything.
  const before = asked();

  opened.closed = true;

  await expect.poll(asked, { timeout: 8000 }).toBeGreaterThan(before);
  await client.settle();
  expect(trail()).toEqual(['Lift with your legs']);
}, 15_000);

it('lets a path count its step whose page was left, though it was joined only with the start', async () => {
  const client = new TestClient({ user: 'learner' });
  client.get(WayHere).toPath(503, '111');
  await client.open(courseAddress(client, 2, 111));
  await client.click('Start the course');
  // The page may have let paths count already, so only what comes after this point is looked at.
  const before = counted(client).length;
  window.API?.LMSSetValue('cmi.core.lesson_status', 'passed');

  await client.open('/b2b/home');

  await expect.poll(() => counted(client).slice(before), { timeout: 8000 }).toContain('503');
}, 15_000);

/** Opens a course and passes it while the service takes no progress. */
async function passInBrowser(): Promise<TestClient> {
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 11, 101));
  await client.click('Start the course');
  // The outage begins after the start, so the attempt exists on the server while its progress
  // can't be sent. It covers 99 calls, so that repeated tries fail, too.
  client.world.faults.push({ path: 'v1/Scorm', times: 99, status: 503, delay: 0 });
  window.API?.LMSSetValue('cmi.core.lesson_status', 'passed');
  await client.click('Done');
  return client;
}

/**
 * Passes the same course where it plays in the phone's own window. The test takes the part of the
 * package: it writes the status into the window's storage and then sends the events through which
 * the app hears of that window.
 */
async function passOnPhone(): Promise<TestClient> {
  const device = new PhoneWithWindow();
  const client = new TestClient({ user: 'learner', device });
  await client.open(courseAddress(client, 11, 101));
  await client.click('Start the course');
  await expect.poll(() => device.opened).toHaveLength(1);
  client.world.faults.push({ path: 'v1/Scorm', times: 99, status: 503, delay: 0 });
  const { person } = accountOf(client.world, 'b2b', 'learner');
  // Attempts are kept under the learner's id and the course's, with a space between. The record
  // below has to name the attempt that the start has just made.
  const attempt = attemptsOf(client.tenant).get(`${person.id} 101`)?.communicationID;
  const obj = { 'cmi.core.lesson_status': 'passed' };
  const record = { courseID: '101', communicationid: attempt, obj };
  device.stored
    .set('communicationid', String(attempt))
    .set('UserKeyValues', JSON.stringify(record));
  device.show('loadstop', '');
  const isCopied = () => client.get(ProgressOutbox).isWaiting(101);
  await expect.poll(isCopied, { timeout: 8000 }).toBe(true);
  // The window may exit only when the outbox holds the course, or the test couldn't tell whether
  // the status was copied in time.
  device.show('exit', '');
  return client;
}

it.each([
  ['in a browser', passInBrowser],
  ['on a phone', passOnPhone],
])(
  'lets paths count a course that the service took only after an outage, on its page %s, too',
  async (_, pass) => {
    const client = await pass();
    await expect.poll(() => client.text()).toContain('Your progress is safe on this device');
    // Emptying the list ends the outage. The progress is then sent by hand, so the test needn't
    // wait for the next try.
    client.world.faults.length = 0;
    const before = counted(client).length;

    await client.get(ProgressOutbox).sendLatest();

    await expect.poll(() => counted(client).slice(before), { timeout: 8000 }).toContain('502');
  },
  20_000,
);

it.each([
  ['another step of the path', (client: TestClient) => follow(client, 'Securing loads')],
  [
    'a path’s assessment',
    async (client: TestClient) => {
      await client.get(LearningLink).assessment(61, 11, 501).open();
      await client.settle();
    },
  ],
])(
  'tells %s that a course has ended whose page was left for it',
  async (_, leave) => {
    const { client, opened } = await openInPortal(false);
    // The second step of the path is looked up anew on each call, because leaving the page
    // replaces the list of steps.
    const step = () => document.querySelectorAll('app-path-steps li')[1]?.textContent ?? '';
    await follow(client, 'Lift with your legs');
    start();
    await leave(client);
    expect(step()).toContain('In progress');

    // The result goes straight to the server, so the open page can't know of it. It has to notice
    // that the window closed and ask again.
    takeResult(client.tenant, accountOf(client.world, 'b2c', 'learner'), 102, result);
    opened.closed = true;

    await expect.poll(step, { timeout: 8000 }).toContain('Completed');
  },
  15_000,
);

it.each([
  ['course', (client: TestClient) => courseAddress(client, 11, 101)],
  ['assessment', (client: TestClient) => assessmentAddress(client, 11, 65)],
])(
  'joins no path that was only looked at with the start of another tab’s %s',
  async (_, address) => {
    const client = new TestClient({ user: 'learner', tenant: 'b2c' });
    await client.open(address(client));
    // The path is opened only to be looked at. Opening the address afterwards doesn't go through
    // it, so the start must not join it.
    await client.get(LearningLink).learningPath(503, 'masterdetails').open();
    await client.settle();

    await client.open(address(client)); // as after a reload, or by a link from a mail
    client.requests.length = 0;
    start();
    await client.settle();

    // A start that found no button would send nothing and pass the check below for the wrong
    // reason, so there must be some request.
    expect(client.requests).not.toEqual([]);
    expect(client.requests.filter(({ url }) => url.includes('Enroll'))).toEqual([]);
  },
);

it.each([
  ['course', (link: LearningLink) => link.course(101, 11, { fromPath: 503 })],
  ['assessment', (link: LearningLink) => link.assessment(65, 11, 503)],
])(
  'joins no path with the start of a mailed %s, though it was opened from the path before',
  async (_, placeOf) => {
    const options = { user: 'learner', tenant: 'b2c' } as const;
    const before = new TestClient(options);
    await before.open('/b2c/learningpath');
    const step = placeOf(before.get(LearningLink));
    await step.open();
    await before.settle();
    // What the first client left in localStorage is copied, to be handed to the second as its
    // stored state.
    const stored = { ...(localStorage as unknown as Record<string, string>) };

    // The reset drops all services of the first client, so the second knows only what was stored,
    // like a page opened from a mail.
    TestBed.resetTestingModule();
    const client = new TestClient({ ...options, stored });
    // Only the address is used here, whereas step.open() above went by way of the path. That
    // difference decides whether a start joins the path.
    await client.open(step.address);
    client.requests.length = 0;
    start();
    await client.settle();

    expect(client.requests).not.toEqual([]);
    expect(client.requests.filter(({ url }) => url.includes('Enroll'))).toEqual([]);
  },
);

it('shows the path beside its step again after a look at the path itself', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open('/b2c/learningpath');
  const step = client.get(LearningLink).assessment(75, 31, 509);
  await step.open();
  await client.settle();
  await client.click('Signals, day and night');
  // Makes sure that the click has really left the step for the path, without which the return
  // below would show nothing.
  expect(location.pathname).toContain('/learningpath/');

  await client.open(step.address); // as the trail above the path does
  expect(document.querySelector('aside h2')?.textContent).toContain('Signals, day and night');
});
