/*
 * Tests the learning path pages from the learner's side: a TestClient opens an address on the demo
 * server, clicks by visible text, and the test then reads the page, the requests or the
 * breadcrumbs. The state is prepared by writing attempts into the tenant's data or by pushing
 * faults, which make a request path answer with a set status or delay for a number of times. Tests
 * for phones pass a TestPhone, which can be taken offline. Some tests change the data after a page
 * has opened, so the order of their lines is part of what they check.
 */
import { BreadcrumbService } from '#core/breadcrumb.service';
import { EncryptedStorage } from '#core/encrypted-storage';
import { ModalService } from '#core/modal.service';
import { LearningLink } from '#data/learning-link';
import { attemptsAt } from '#demo-server/subjects/assessments/attempts';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { attemptsOf, openAttempt } from '#demo-server/subjects/courses/courses';
import { assessModule } from '#protocol/assessments/paths';
import { elearn } from '#protocol/courses/paths';
import { learningpath } from '#protocol/learning-paths/paths';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { getColsureString } from './closing-words';

/**
 * The page reads its id through EncryptedStorage, so the address has to carry what addressId
 * writes and not the bare number.
 */
async function openPath(client: TestClient, page: string, id: number, tenant = 'b2b') {
  await client.open(
    `/${tenant}/learningpath/${page}/${client.get(EncryptedStorage).addressId(id)}`,
  );
}

// The same path id gives three items on the timeline in b2b and four in b2c, which is why the
// count is part of the table.
it.each([
  ['b2b', 'withcoursedetails', 3],
  ['b2c', 'details', 4],
] as const)('shows a path in %s, and leads to its next step alone', async (tenant, page, count) => {
  const client = new TestClient({ user: 'learner', tenant });
  await openPath(client, page, 501, tenant);
  // Goes from the steps up to their parent and down to its heading, so that the heading is sure to
  // belong to the page that shows the steps.
  expect(
    document.querySelector('router-outlet + * .steps')?.closest('.parent')?.querySelector('h1')
      ?.textContent,
  ).toBe('New at the terminal');
  expect(document.querySelectorAll('.m-timeline-1__item')).toHaveLength(count);
  // Of all the steps, only the next one may be a link.
  expect(document.querySelectorAll('.steps li > a[href]')).toHaveLength(1);

  await client.click('Continue: Securing loads on trucks');

  expect(client.text()).toContain('Securing loads on trucks');
  // Opening the step must also have told the path, with the kind of the step and its id.
  const report = client.requests.find(({ url }) => url.includes('Action=LastAccessedDate'));
  expect(report?.url).toContain('ModuleName=ELEARNING&Module_ID=101');

  const trail = client.get(BreadcrumbService).breadcrumbs.map(({ label }) => label);
  // Only the last two entries matter: the path, then the step opened from it.
  expect(trail.slice(-2)).toEqual(['New at the terminal', 'Securing loads on trucks']);
});

it('says what closes a step, and gives its certificate and that of the path once done', async () => {
  const client = new TestClient({ user: 'learner' });
  await openPath(client, 'details', 501);
  expect(client.text()).toContain('Done when: Started, Completed');
  const { person } = accountOf(client.world, 'b2b', 'learner');
  const tenant = tenantOf(client.world, 'b2b');
  // Attempts are stored under the person's id, a blank and the course's id. This one completes
  // course 101 between the two visits, and path 502 is then at 100 percent.
  attemptsOf(tenant).set(`${person.id} 101`, {
    attempts: 1,
    communicationID: 9,
    lastAccessed: null,
    score: null,
    completed: '03/05/2026',
    status: 'Completed',
    values: {},
  });
  await openPath(client, 'details', 502);
  expect(client.text()).toContain('100% done');
  expect(client.text()).toContain('On 03/05/2026');
  expect(client.text()).toContain('Give feedback');
  expect(client.text()).toContain('Certificate');
  const lookUps = client.requests.filter(({ url }) => url.includes('LearningPath/Certificate'));
  // A path that reaches 100 percent asks for its certificates again if it has none, and this must
  // not add a second look-up here.
  expect(lookUps).toHaveLength(2); // one for each path
});

it.each(['details', 'masterdetails'])(
  'says in %s what the list says of a path that another one has completed',
  async (page) => {
    const client = new TestClient({ user: 'learner' });
    await client.open('/b2b/learningpath');
    // Taken from the list before the path is opened, so the test compares what both places say of
    // the same path.
    const rows = [...document.querySelectorAll('li')].map(({ textContent }) => textContent);
    const listed = rows.find((text) => text.includes('Yard basics'));
    expect(listed).toContain('Completed');
    await openPath(client, page, 505);
    const head = document.querySelector('app-path-head')?.textContent;
    // The head says "Completed" in place of a percentage, because the learner's own progress in
    // this path isn't what completed it.
    expect(head).toMatch(/Yard basics\s+Completed/);
    expect(head).not.toContain('%');
    expect(client.text()).not.toContain('Continue');
  },
);

it('tells that the certificate of a completed path can’t be had now, and offers another try', async () => {
  const client = new TestClient({ user: 'learner' });
  const { tenant, world } = client;
  const account = accountOf(world, 'b2b', 'learner');
  openAttempt(attemptsOf(tenant), account, 101).status = 'Completed';
  // Nine failures leave room for repeated requests, so the certificate stays out of reach until
  // the faults are removed below.
  world.faults.push({ path: learningpath.getCertificate, times: 9, status: 500, delay: 0 });
  await openPath(client, 'details', 502);
  expect(client.text()).toContain('100% done');
  expect(client.text()).toContain('Certificate not found');

  // Empties the array in place, since the demo server's world goes on holding the same one.
  world.faults.length = 0;
  await client.click('Try again');
  expect(client.text()).not.toContain('Certificate not found');
  expect(document.querySelector('.of-path button')?.textContent).toContain('Certificate');
});

it('neither calls a course completed nor certifies it that has only been begun, though that closes its step', async () => {
  const client = new TestClient({ user: 'learner' });
  const { person } = accountOf(client.world, 'b2b', 'learner');
  // Stores the status of course 102, opens the path anew and gives the text of its second step.
  // The second call overwrites the attempt of the first, so both readings differ in the status
  // alone.
  const read = async (status: 'Completed' | 'In Progress') => {
    attemptsOf(tenantOf(client.world, 'b2b')).set(`${person.id} 102`, {
      attempts: 1,
      communicationID: 9,
      lastAccessed: null,
      score: null,
      completed: null,
      status,
      values: {},
    });
    await openPath(client, 'details', 501);
    return document.querySelectorAll('.steps li')[1]?.textContent;
  };
  const begun = await read('In Progress');
  // "Started" is enough to close this step, yet the course is still shown as in progress.
  expect(begun).toMatch(/In progress\s+Done when:\s+Started,\s+Completed/);
  expect(begun).not.toContain('certificate');
  const done = await read('Completed');
  expect(done).toContain('Show the certificate');
  expect(done).not.toContain('In progress');
});

// The last column holds the scores expected on the certificates, first the course's and then the
// assessment's. Status 200 lets the newest scores through, while 500 leaves the page with those it
// already knew.
it.each([
  ['that the learner has reached by now, maybe on another device', 200, ['90', '80']],
  ['of the learner’s lists when the newest can’t be had', 500, ['70', '60']],
])('certifies the scores %s', async (_, status, scores) => {
  const client = new TestClient({ user: 'learner' });
  const { tenant, world } = client;
  const account = accountOf(world, 'b2b', 'learner');
  const course = openAttempt(attemptsOf(tenant), account, 101);
  // These are the older scores, 70 for the course and 60 for the assessment, which the page gets
  // to know as it opens.
  Object.assign(course, { status: 'Completed', score: 70, completed: '03/05/2026' });
  const [assessment] = publishedAssessments(tenant)
    .all.filter(({ id }) => id === 61)
    .map((one) => attemptsAt({ account, tenant }, one));
  Object.assign(assessment ?? {}, { hasPassed: true, scores: [60] });
  await openPath(client, 'details', 501);
  // Raised only after the page has opened: the server now has 90 and 80, while the page's lists
  // still hold 70 and 60.
  course.score = 90;
  assessment?.scores.push(80);
  // One fault for each of the two look-ups, that of the course and that of the assessment.
  for (const path of [elearn.courseDetailsUAT, assessModule.assessment]) {
    world.faults.push({ path, times: 1, status, delay: 0 });
  }

  // Waits after each click, so that the certificates are ordered one after the other and the
  // scores come in the order of the steps.
  for (const button of document.querySelectorAll<HTMLElement>('.steps button')) {
    button.click();
    await client.settle();
  }

  const orders = client.requests.filter(({ url }) => url.includes(elearn.viewCertificate));
  const printed = orders.map(({ url }) => new URL(url).searchParams.get('ModuleScore'));
  expect(printed).toEqual(scores);
});

it('translates every word that can close a step, with or without blanks', () => {
  // Covers three cases at once: "Completed" is found despite its small letters, the blank before
  // "PASSED" is cut off, and "soon" is unknown and leaves no gap.
  expect(getColsureString('Completed, PASSED,soon')).toEqual(['COMPLETED', 'PASSED']);
});

it('keeps the path that was opened last on a phone, and shows no other in its place', async () => {
  const device = new TestPhone();
  const client = new TestClient({ user: 'learner', device });
  // Opened while online, which makes the phone store the rows of path 502.
  await openPath(client, 'withcoursedetails', 502);
  client.get(ModalService).close(); // closes the message about permissions
  device.isOnline.set(false);
  await client.settle();
  client.get(ModalService).close(); // closes the message that the phone is offline
  // The phone holds 502, so 501 must be refused with a message instead of showing the steps of
  // 502.
  await openPath(client, 'withcoursedetails', 501);
  expect(client.text()).toContain('Please connect to Internet and try again.');
  // The refused path must not have replaced the stored one, which still opens without a network.
  await openPath(client, 'withcoursedetails', 502);
  expect(document.querySelectorAll('.m-timeline-1__item')).toHaveLength(1);
});

it('opens a course of an offered path on a phone once the learner has joined that, and says so', async () => {
  const client = new TestClient({ user: 'learner', device: new TestPhone() });
  await client.open('/b2b/catalogue/learningpath');
  await client.click('For trainers');
  await client.click('Passwords that last');
  // Before joining, a click on the course leads to this message and not to the course.
  expect(client.text()).toContain('Enrol in this learning path first');

  await client.click('Enrol');
  client.get(ModalService).close();
  // The same click as before, which now has to open the course without the page being loaded by
  // hand.
  await client.click('Passwords that last');

  expect(document.querySelector('app-coursedetails h1')?.textContent).toBe('Passwords that last');
});

/** The names of a path's steps, as its page shows them. */
const stepNames = () =>
  [...document.querySelectorAll('.steps strong')].map(({ textContent }) => textContent);

// Each entry is a way to join path 503 from a different page. The test then opens the path and
// expects the same names, whichever page the learner joined on.
it.each([
  ['its steps', (client: TestClient) => client.click('Enrol')],
  [
    'its first course',
    async (client: TestClient) => {
      await client.click('Passwords that last');
      await client.click('Start the course');
    },
  ],
  [
    'its steps, which starts them itself',
    async (client: TestClient) => {
      // Swaps the page in the current address and keeps the id in it, so the same path opens in
      // its other variant.
      await client.open(location.pathname.replace('/details/', '/masterdetails/'));
      await client.click('Enrol');
    },
  ],
  [
    'an assessment',
    async (client: TestClient) => {
      // The last argument is the path that the assessment belongs to, the same 503 that is opened
      // at the end.
      await client.get(LearningLink).assessment(65, 11, 503).open();
      await client.settle();
      await client.click('Enrol');
    },
  ],
])('names the steps of a path that was joined on the page of %s', async (_, join) => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/catalogue/learningpath');
  await client.click('For trainers');

  await join(client);
  client.get(ModalService).close();
  // Opened anew after joining, so the names have to be known by then and can't be left over from
  // the page where the learner joined.
  await openPath(client, 'details', 503);

  const names = ['Passwords that last', 'Lift with your legs', 'In front of a group'];
  expect(stepNames()).toEqual(names);
});

it('leaves the trail of an assessment as it is when the learner joins its path there', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/catalogue/learningpath');
  await client.get(LearningLink).assessment(65, 11, 503).open();
  await client.settle();
  const trail = () => client.get(BreadcrumbService).breadcrumbs.map(({ label }) => label);
  // Read before enrolling. The lists are loaded again after that, and this must not alter the
  // trail.
  const before = trail();

  const path = 'v1/Assess/AssessmentListWithTopic';
  // Answers properly but late, so that the list of assessments arrives some time after the click.
  client.world.faults.push({ path, times: 1, status: 200, delay: 100 });
  await client.click('Enrol');

  expect(before).toContain('Knots & lines');
  expect(trail()).toEqual(before);
});

it('goes on naming the steps of a joined path whose courses can’t be had anew', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/catalogue/learningpath');
  await client.click('For trainers');
  // Pushed only after the path is open, so the names were known once. Both sources of courses then
  // fail, and enrolling must not wipe the names out.
  client.world.faults.push({ path: 'v1/courses', times: 9, status: 500, delay: 0 });
  client.world.faults.push({ path: 'v1/Catalogue/Catalogue', times: 9, status: 500, delay: 0 });

  await client.click('Enrol');

  expect(stepNames()).toContain('Passwords that last');
});

it('says that a full path takes nobody else', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/catalogue/learningpath');
  await client.click('Pilot boat');
  await client.click('Enrol');
  // The server's refusal has to reach the learner as words.
  expect(client.text()).toContain('There are no places left');
});

it('goes on behind a training that browsers leave out', async () => {
  const client = new TestClient({ user: 'learner' });
  const { person } = accountOf(client.world, 'b2b', 'learner');
  // Completes both courses of the path. What follows them is a training that browsers don't show,
  // so the next step has to be the assessment behind it.
  for (const id of [101, 102]) {
    attemptsOf(tenantOf(client.world, 'b2b')).set(`${person.id} ${id}`, {
      attempts: 1,
      communicationID: id,
      lastAccessed: null,
      score: null,
      completed: '03/05/2026',
      status: 'Completed',
      values: {},
    });
  }
  await openPath(client, 'withcoursedetails', 501);
  expect(client.text()).toContain('Continue: Loads, the final questions');
});
