import { EncryptedStorage } from '#core/encrypted-storage';
import { newWorld } from '#demo-server/new-world';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import { feedbackOf } from '#demo-server/subjects/surveys/feedback';
import { readLaunchData } from '#protocol/course-run/launch-data';
import { learningpath } from '#protocol/learning-paths/paths';
import { CourseLauncher } from '#data/courses/launch/course-launcher';
import { SentProgress } from '#data/courses/sent-progress';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { documentAddress } from './reference-documents';

/**
 * The ID is encoded by the client's own storage, so an address has to be built with the client
 * that will open it.
 */
function address(client: TestClient, pathID: number, model = 'b2b', page = 'masterdetails') {
  return `/${model}/learningpath/${page}/${client.get(EncryptedStorage).addressId(pathID)}`;
}

/** The requests about the progress of paths since the last call. */
function news(client: TestClient): string[] {
  // Empties the whole list, including requests that aren't about progress, so anything else to be
  // checked there must be read first.
  return client.requests
    .splice(0)
    .filter(({ url }) => url.includes('LearningPath/Status'))
    .map(({ url }) => {
      const query = new URL(url, 'http://x').searchParams;
      // Gives one line per report, such as "511 Percentage ELEARNING 0"; a missing parameter
      // leaves a gap.
      return ['Ref_LP_ID', 'Action', 'ModuleName', 'Module_ID']
        .map((name) => query.get(name))
        .join(' ');
    });
}

/** Stands for the browser window that a course is opened in. */
function courseWindow() {
  // Has to be called before the click that starts the course, or the real window.open is used.
  const opened = { closed: false, focus: vi.fn(), close: vi.fn() };
  const open = vi.spyOn(window, 'open').mockReturnValue(opened as never);
  return {
    // Reads the address when called, so it needs a course that has been started by then.
    data: () => readLaunchData(new URL(String(open.mock.lastCall?.[0]), location.href).search),
    async close(client: TestClient) {
      // The window counts as closed before the event goes out, so a listener that looks at it
      // finds it closed.
      opened.closed = true;
      // Browsers send storage events to other windows, not to the one that wrote, so the test
      // sends it itself.
      dispatchEvent(new StorageEvent('storage', { key: 'shouldClose' }));
      await client.settle();
    },
  };
}

/** Marks a course as completed on the server. */
function finish(
  { tenant }: TestClient,
  courseID: number,
  status: 'Completed' | 'In Progress' = 'Completed',
): void {
  // Writes for the account with the user code "learner", whoever the client is signed in as. An
  // earlier attempt at the same course is replaced, which lets a test move a course from one
  // status to another.
  const learner = tenant.accounts.find(({ person }) => person.UserCode === 'learner');
  const [values, day] = [{}, '01/12/2026'];
  attemptsOf(tenant).set(`${learner?.person.id} ${courseID}`, {
    ...{ communicationID: courseID, status, score: 90, attempts: 1, values },
    ...{ lastAccessed: day, completed: day },
  });
}

/** The picture that tells how the learner stands in a step. */
function pictureOf(step: string): string | undefined {
  // Matches the step's title exactly and gives undefined when there is no such step, so a check
  // for part of the address then fails.
  const steps = [...document.querySelectorAll('.path-step')];
  const found = steps.find((one) => one.querySelector('strong')?.textContent === step);
  return found?.querySelector('img')?.src;
}

// Without this, a replaced window.open would stay in place for the next test.
afterEach(() => void vi.restoreAllMocks());

it('moves a path and all around it on when a course in an inner path has ended', async () => {
  const client = new TestClient({ user: 'learner' });
  finish(client, 101);
  await client.open(address(client, 511));
  expect(news(client)).toEqual(['511 Percentage ELEARNING 0']);
  expect(client.text()).toContain('25% done');
  await client.click('Show steps');
  const opened = courseWindow();
  // The server has the result before the course is even started; the page learns of it when the
  // window closes.
  finish(client, 106);
  // Drops the requests made while opening and unfolding, so that the list below holds just what
  // the course caused.
  client.requests.length = 0;

  await client.click('Start');
  await opened.close(client);

  expect(opened.data()).toMatchObject({ course_id: '106' });
  // The order is part of the check. The inner path 512 has to be counted first, since the path 511
  // around it can take in its new progress only afterwards.
  expect(news(client)).toEqual([
    '512 Percentage ELEARNING 106',
    '511 Percentage LEARNINGPATH 512',
    // Paths that contain the course, too.
    ...['504', '510', '514'].map((other) => `${other} Percentage ELEARNING 106`),
  ]);
  // The inner path is still unfolded, and shows the new progress.
  expect(client.text()).toContain('1/2');
  // A list inside a list exists only while the inner path is unfolded, so this also fails if
  // reloading has folded it.
  expect(document.querySelector('.path-steps .path-steps')?.textContent).toContain('Open again');
});

it('shows the end of a course at once, and then that it has completed an inner path, too', async () => {
  const client = new TestClient({ user: 'learner' });
  finish(client, 106);
  await client.open(address(client, 511));
  expect(pictureOf('Signals')).toContain('inprogress');
  const opened = courseWindow();
  finish(client, 101);
  await client.click('Start');
  // The first report passes unhindered and the second is held up for 500 milliseconds, which keeps
  // the state between them on the page long enough to be seen.
  const count = { path: learningpath.lpStatus, times: 1, status: 200, delay: 0 };
  client.world.faults.push(count, { ...count, wait: 500 });

  // Not awaited yet, because the page would have settled at 50 percent before the 25 could be
  // checked.
  const closed = opened.close(client);

  await expect.poll(() => client.text()).toContain('25% done');
  await closed;
  expect(client.text()).toContain('50% done');
  expect(pictureOf('Signals')).toContain('completed');
  expect(document.querySelectorAll('.path-step')[2]?.textContent).toContain('Start');
});

it('shows among all paths what was learned in a window that has outlived its path’s page', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(address(client, 511));
  const opened = courseWindow();
  await client.click('Start');
  // Leaves the path's page while its course window is still open, so the news has to reach another
  // page.
  await client.open('/b2b/learningpath');
  expect(client.text()).toMatch(/Crane driver\s*0% done/);

  finish(client, 101);
  await opened.close(client);

  // The pattern ties the percentage to the title, as the list can show other paths with the same
  // figure.
  await expect.poll(() => client.text()).toMatch(/Crane driver\s*25% done/);
});

it('opens a path without a second report when the first one has failed', async () => {
  const client = new TestClient({ user: 'learner' });
  client.world.faults.push({ path: learningpath.lpStatus, times: 1, status: 500, delay: 0 });
  await client.open(address(client, 511));
  expect(client.text()).toContain('Crane driver');
  // A single report shows that the failed one wasn't sent again, while the path itself still
  // loaded.
  expect(news(client)).toEqual(['511 Percentage ELEARNING 0']);
});

it('opens the step after an inner path that was completed in another tab', async () => {
  const client = new TestClient({ user: 'learner' });
  finish(client, 101);
  await client.open(address(client, 511));
  expect(client.text()).toContain('25% done');
  finish(client, 106);

  // Stands for the news from another tab; no course window is involved here.
  client.get(SentProgress).grow();
  await client.settle();

  expect(client.text()).toContain('50% done');
  expect(document.querySelectorAll('.path-step')[2]?.textContent).toContain('Start');
});

it('names its path as it opens, and leaves the name of a path that another tab has opened since', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(address(client, 511));
  const [first] = client.requests.filter(({ url }) => url.includes('LearningPath/Status'));
  expect(first?.headers).toMatchObject({ lpid: '511' });
  // Does what another tab would do on opening path 514. If the refresh below named the path again,
  // 511 would be back in the storage.
  localStorage.setItem('learningPathId', '514');

  client.get(SentProgress).grow();
  await client.settle();

  expect(localStorage.getItem('learningPathId')).toBe('514');
});

it('leaves the steps of an inner path as they are when an older answer arrives late', async () => {
  const client = new TestClient({ user: 'learner' });
  finish(client, 101);
  await client.open(address(client, 511));
  await client.click('Show steps');
  const path = learningpath.getLPWithCourseDetails;
  client.world.faults.push({ path, times: 1, status: 200, delay: 500 }); // that of the inner path
  const { times } = client.get(SentProgress);
  // Starts a reload whose answer is held for 500 milliseconds. The second reload, started after
  // course 106 is finished, is answered sooner, so the older answer comes last and must not
  // replace the newer steps.
  times.update((count) => count + 1);
  await new Promise((resolve) => setTimeout(resolve, 50)); // the server has read the old status
  finish(client, 106);
  times.update((count) => count + 1);
  await client.settle();
  expect(document.querySelector('.path-steps .path-steps')?.textContent).toContain('Open again');
});

it('tells the portal’s course window and all requests which paths a step lies in', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  finish(client, 101);
  await client.open(address(client, 511, 'b2c'));
  await client.click('Show steps');
  const opened = courseWindow();

  await client.click('Start');

  // The storage names the whole chain from the outer path to the inner one, whereas the course
  // window gets just the path that holds the step.
  expect(localStorage.getItem('learningPathId')).toBe('511,512');
  expect(opened.data()).toMatchObject({ learningPathId: '512' });
});

it('says so when a path is closed to the learner, and when it could not be loaded', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(address(client, 999));
  expect(client.text()).toContain('isn’t open to you');

  const path = learningpath.getLPWithCourseDetails;
  // Fails once, so that trying again succeeds.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.open(address(client, 511));
  await client.click('Try again');

  expect(client.text()).toContain('Crane driver');
});

// Covers whole addresses, addresses relative to the tenant's server, and hosts without a scheme.
// "localhost:8100" is a special case, since a URL parser would take "localhost:" for a scheme. A
// script address and an empty one both give an empty result.
it.each([
  ['https://files.example/a.pdf', 'https://files.example/a.pdf'],
  ['/docs/a.pdf', 'https://quay.example/docs/a.pdf'],
  ['~/docs/a b.pdf', 'https://quay.example/docs/a%20b.pdf'],
  ['files.example/docs/a.pdf', 'https://files.example/docs/a.pdf'],
  ['localhost:8100/a.pdf', 'https://localhost:8100/a.pdf'],
  ['//files.example/a.pdf', 'https://files.example/a.pdf'],
  ['javascript:alert(1)', ''],
  ['', ''],
])('finds the document "%s" at "%s"', (url, expected) => {
  expect(documentAddress(url, 'https://quay.example', 'https://')).toBe(expected);
});

it('keeps documents of one name apart on a phone, and counts only what it fetches', async () => {
  const device = new TestPhone();
  // The stored content is the address it came from, so the test can tell later which document lies
  // in which file.
  device.disk.download = (url, path) => device.disk.write(path, url);
  const client = new TestClient({ user: 'learner', tenant: 'b2c', device });
  await client.open(address(client, 511, 'b2c'));
  const open = async (at: number) => {
    const buttons = [...document.querySelectorAll<HTMLElement>('lp-module-comp .link')];
    buttons.filter(({ textContent }) => textContent.trim() === 'Document')[at]?.click();
    await client.settle();
    const shown = document.querySelector('app-document-dialog')?.outerHTML ?? '';
    // Closes the document, so that the next call doesn't read the dialog of the one before.
    client.get(CourseLauncher).document()?.close();
    return shown;
  };

  expect(await open(0)).toContain('crane-signals.pdf');
  await open(1);
  await open(0);

  const folder = 'data/downloadedpackeged/LearningpathDocuments';
  // Both documents are called crane-signals.pdf. The first lies directly in the folder and the
  // second in a subfolder 72, and their contents show that neither has overwritten the other.
  expect(device.disk.entries.get(`${folder}/crane-signals.pdf`)).not.toContain('edition');
  expect(device.disk.entries.get(`${folder}/72/crane-signals.pdf`)).toContain('edition=2');
  const counted = client.requests.filter(({ url }) => url.includes('DocumentViewCount'));
  // Three openings but two counts: the third finds its document on the phone and fetches nothing.
  expect(counted).toHaveLength(2);
});

it('tells a portal path of courses only what has closed a step', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open(address(client, 502, 'b2c', 'withcoursedetails'));
  const opened = courseWindow();
  await client.click('Start');
  await opened.close(client);
  // The course was closed unfinished, so its last access is reported but no percentage, and
  // opening the path has sent nothing either.
  expect(news(client)).toEqual(['502 LastAccessedDate ELEARNING 101']);

  finish(client, 101);
  const again = courseWindow();
  await client.click('Start');
  await again.close(client);

  await vi.waitFor(() => expect(client.text()).toContain('Open again'));
  expect(news(client)).toContain('502 Percentage ELEARNING 101');
});

it('opens the step after an inner path on the portal’s page for courses, too', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  finish(client, 101);
  await client.open(address(client, 511, 'b2c', 'withcoursedetails'));
  await client.click('Show steps');
  const opened = courseWindow();
  finish(client, 106);
  await client.click('Start');
  // Cleared after the start, so that the check at the end sees just the reports that closing the
  // window caused.
  client.requests.length = 0;

  await opened.close(client);

  await expect.poll(() => client.text()).toContain('50% done');
  const next = document.querySelector('lp-module-comp .blinking_btn');
  expect(next?.getAttribute('aria-label')).toBe('Start: Fire extinguishers in the yard');
  // Keeps the reports on 511 and 512, as other paths that contain course 106 may be counted as
  // well.
  expect(news(client).filter((one) => /^51[12] /.test(one))).toEqual([
    '512 Percentage ELEARNING 106',
    '511 Percentage LEARNINGPATH 512',
  ]);
});

it('shows a portal path of courses while an inner path that was done elsewhere is counted', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  for (const id of [101, 106]) finish(client, id);
  const { lpStatus: path } = learningpath;
  // Holds the count for 500 milliseconds; the path has to show meanwhile with its old share.
  client.world.faults.push({ path, times: 1, status: 200, delay: 500 });

  const opened = client.open(address(client, 511, 'b2c', 'withcoursedetails'));

  // The word boundary keeps "50% done" from matching, because there is none between the 5 and the
  // 0.
  await expect.poll(() => client.text()).toMatch(/\b0% done/);
  await opened;
  expect(client.text()).toContain('50% done');
  expect(news(client)).toEqual(['511 Percentage ELEARNING 0']);
});

it('lets somebody join a portal path at its first step, and start then', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open(address(client, 503, 'b2c'));
  // Reads the buttons of all steps anew at each call. The single entry in both checks means that
  // no other step offers one.
  const launches = () =>
    [...document.querySelectorAll('lp-module-comp .ant-btn')].map((one) => one.textContent.trim());
  expect(launches()).toEqual(['Enrol']);

  await client.click('Enrol');

  expect(launches()).toEqual(['Start']);
});

it('certifies no course of a portal path that has only been begun, though that closes its step', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  const read = async (status: 'Completed' | 'In Progress') => {
    // Replaces the attempt of the call before, so the same step is seen first as begun and then as
    // completed.
    finish(client, 102, status);
    await client.open(address(client, 501, 'b2c'));
    return document.querySelectorAll('lp-module-comp')[1]?.textContent;
  };
  const begun = await read('In Progress');
  expect(begun).toContain('Open again');
  expect(begun).not.toContain('certificate');
  expect(await read('Completed')).toContain('Show the certificate');
});

// The number in each row is how many progress reports fail on each reading. It is 1 where a failed
// count must not hide the pending feedback, and 0 where no failure is set up.
it.each([
  ['b2b', 'masterdetails', 1],
  ['b2b', 'masterdetails', 1, new TestPhone()],
  ['b2b', 'withcoursedetails', 0],
  ['b2b', 'details', 1],
  ['b2c', 'masterdetails', 1],
  ['b2c', 'withcoursedetails', 0],
  ['b2c', 'withcoursedetails', 0, new TestPhone()],
  ['b2c', 'details', 0],
] as const)(
  'says in %s at %s that feedback is pending until it was given, though %i counts fail',
  async (kind, page, times, device?: TestPhone) => {
    const client = new TestClient({ user: 'learner', tenant: kind, ...(device && { device }) });
    const { tenant, world } = client;
    const { id: userID } = accountOf(world, kind, 'learner').person;
    enrolmentsOf(tenant).add(`${userID} path 516`);
    finish(client, 107);
    const read = async () => {
      world.faults.push({ path: learningpath.lpStatus, times, status: 500, delay: 0 });
      // Goes to the list first, so that the path's page is built anew on the second reading
      // instead of staying as it was.
      await client.open(`/${kind}/learningpath`);
      await client.open(address(client, 516, kind, page));
      return document.querySelector('lp-module-comp, .steps li a')?.textContent;
    };
    expect(await read()).toContain('Feedback pending');
    const given = { moduleID: 107, moduleType: 'LEARNINGPATH', feedBackID: 4, userID };
    // The entry has only the fields needed here, hence the cast.
    feedbackOf(tenant).push(given as ReturnType<typeof feedbackOf>[number]);
    expect(await read()).toContain('Completed');
  },
);

it.each(['masterdetails', 'withcoursedetails', 'details'])(
  'calls a step completed at %s that waits for feedback where nobody is asked for any',
  async (page) => {
    const world = newWorld();
    const tenant = tenantOf(world, 'b2b');
    // Set before the client exists, because the path's page reads this setting once while it is
    // being created.
    Object.assign(tenant.settings, { chkFeedBack: 'None' });
    const client = new TestClient({ user: 'learner', world });
    enrolmentsOf(tenant).add(`${accountOf(world, 'b2b', 'learner').person.id} path 516`);
    finish(client, 107);
    await client.open(address(client, 516, 'b2b', page));
    const step = document.querySelector('lp-module-comp, .steps li a');
    expect(step?.textContent).toContain('Completed');
  },
);
