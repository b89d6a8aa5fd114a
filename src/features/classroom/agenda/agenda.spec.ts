/*
 * Drives the page of a training through a test client and a demo server, as learner, manager,
 * trainer and portal user. The tests change the demo data in place or queue faults for a path,
 * open the page through a link, and then check its text, the address and the requests sent. The
 * page sees a change only with its next request, so changes must come before the step that loads
 * them. `openAgenda`, `batchIn` and `changePath` do the shared work.
 */
import { GlobalErrorHandler } from '#core/global-error-handler';
import { LoggingService } from '#core/logging.service';
import { CourseLauncher } from '#data/courses/launch/course-launcher';
import { batchTexts } from '#data/classroom/batch-texts';
import { LearningLink } from '#data/learning-link';
import { batchesOf, type DemoBatch } from '#demo-server/subjects/classroom/batches';
import { recordOf } from '#demo-server/subjects/classroom/plans';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import type { DemoPath } from '#demo-server/subjects/learning-paths/demo-paths';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { elearn } from '#protocol/courses/paths';
import { learningpath } from '#protocol/learning-paths/paths';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

/**
 * Goes to another page first, so that a second call for the same batch builds the agenda anew
 * instead of staying on it.
 */
async function openAgenda(client: TestClient, batch: number, role: string, fromPath?: number) {
  await client.open('/b2b/faq');
  await client.get(LearningLink).agenda(batch, role, fromPath).open();
  await client.settle();
}

/**
 * Returns the demo server's own object, not a copy. The tests rely on this when they mark
 * attendance or replace documents and sessions.
 */
function batchIn(client: TestClient, id: number): DemoBatch {
  const batch = batchesOf(client.tenant).find((one) => one.id === id);
  if (!batch) throw new Error(`There is no batch ${id}`);
  return batch;
}

/**
 * Puts a changed copy in the place of the stored path. An unknown ID is passed over in silence, so
 * a mistyped one shows only in later expectations.
 */
function changePath(client: TestClient, id: number, change: Partial<DemoPath>): void {
  const paths = pathsOf(client.tenant);
  const path = paths.get(id);
  if (path) paths.set(id, { ...path, ...change });
}

it('offers the certificate after one session, and feedback after as many as the batch wants', async () => {
  const client = new TestClient({ user: 'learner' });
  const batch = batchIn(client, 14);
  await openAgenda(client, 14, 'User');
  const asked = client.requests.find(({ url }) => url.includes(paths.agendaDetails));
  // The role goes to the server as it stood in the link, "User" and not "USER", although the page
  // itself compares it in capitals.
  expect(new URL(asked?.url ?? '').searchParams.get('UserType')).toBe('User');
  expect(client.text()).toContain('Show the certificate');
  expect(client.text()).not.toContain('Give feedback');

  const learner = client.tenant.accounts[0]?.person.id ?? 0;
  // Marks the learner present in all sessions, the number this batch asks for before feedback is
  // offered.
  for (const { timingID } of batch.sessions) {
    batch.participants.get(learner)?.attendance.set(timingID, 'Present');
  }
  await openAgenda(client, 14, 'User');
  await client.click('Give feedback');
  expect(location.href).toMatch(/\/feedback\/feedbackform\/.*\?on=training$/);
  expect(client.text()).toContain('Feedback on the training');
});

it('lets nobody cancel, but offers the certificate, once he has attended the last session', async () => {
  const client = new TestClient({ user: 'learner' });
  const { participants, sessions } = batchIn(client, 7);
  const learner = client.tenant.accounts[0]?.person.id ?? 0;
  // Collects what is on offer after each session that is marked. `match` with the g flag returns
  // all hits, so the expected lists also prove that the two offers don't appear together: after
  // the first session he can still cancel, after the second there is only the certificate.
  const offers = [];
  for (const { timingID } of sessions) {
    participants.get(learner)?.attendance.set(timingID, 'Present');
    await openAgenda(client, 7, 'USER');
    offers.push(client.text().match(/I can’t come after all|Show the certificate/g));
  }
  expect(offers).toEqual([['I can’t come after all'], ['Show the certificate']]);
});

it('shows a learner who comes back what he was marked meanwhile, also while no answer comes', async () => {
  const client = new TestClient({ user: 'learner' });
  const { participants, sessions } = batchIn(client, 7);
  // Lets a course follow this training in the path, so that being marked present has a next step
  // to bring up.
  changePath(client, 502, {
    steps: [
      ['TMS', 7, 'Present'],
      ['ELEARNING', 105, 'Completed'],
    ],
  });
  await openAgenda(client, 7, 'USER', 502);
  expect(client.text()).not.toContain('Show the certificate');
  // The marks are set behind the open page, as a trainer would do it. Nothing shows until the
  // learner comes back and the page asks again.
  const learner = client.tenant.accounts[0]?.person.id ?? 0;
  for (const { timingID } of sessions) {
    participants.get(learner)?.attendance.set(timingID, 'Present');
  }
  await client.comeBack();
  expect(client.text()).toContain('Show the certificate');
  expect(client.text()).toContain('Next step');

  // Only the next request for the agenda fails. The page then has to show the failure and the old
  // agenda side by side.
  client.world.faults.push({ path: paths.agendaDetails, times: 1, status: 500, delay: 0 });
  await client.comeBack();
  expect(client.text()).toContain('This could not be loaded');
  expect(client.text()).toContain('Show the certificate');
});

it('leads from a training of the portal to the next one, before the course after it', async () => {
  const client = new TestClient({ tenant: 'b2c', user: 'deputy' });
  // Two trainings in a row, so the next step leads to the same page with another batch in the
  // address, and the page has to load again without being built anew.
  changePath(client, 502, {
    steps: [
      ['TMS', 31, 'Present'],
      ['TMS', 14, 'Present'],
      ['ELEARNING', 105, 'Completed'],
    ],
  });
  await client.open('/b2c/faq');
  await client.get(LearningLink).agenda(31, 'USER', 502).open();
  await client.settle();
  await client.click('Next step');
  const asked = client.requests.filter(({ url }) => url.includes(paths.agendaDetails));
  // The exact list proves both the order and that neither training was asked for twice.
  expect(asked.map(({ url }) => new URL(url).searchParams.get('TrainingBatch_ID'))).toEqual([
    '31',
    '14',
  ]);
});

it('leaves the attendance that a trainer is marking alone when he comes back', async () => {
  const client = new TestClient({ user: 'manager' });
  await openAgenda(client, 7, 'TRAINER');
  await client.click('Attendance');
  await client.tick('Ana Lindqvist');
  // Remembers how many requests there were, so that only those sent after coming back are looked
  // at. A reload for a trainer would endanger the tick he hasn't sent yet.
  const { length } = client.requests;
  await client.comeBack();
  const since = client.requests.slice(length);
  expect(since.filter(({ url }) => url.includes(paths.agendaDetails))).toEqual([]);
  expect(client.text()).toContain('Send attendance (1)');
});

// A 503 counts as no answer, which is worth another try, while a 500 is told as a missing
// certificate.
it.each([
  [503, 'No answer came. Please try again.'],
  [500, 'Certificate not found !'],
])('says why a certificate doesn’t open when the server answers %i', async (status, text) => {
  const client = new TestClient({ user: 'learner' });
  await openAgenda(client, 14, 'USER');
  // Queued after the agenda has loaded, so the fault meets the certificate request alone.
  client.world.faults.push({ path: elearn.viewCertificate, times: 1, status, delay: 0 });
  await client.click('Show the certificate');
  expect(client.text()).toContain(text);
  const order = client.requests.find(({ url }) => url.includes(elearn.viewCertificate));
  const { searchParams } = new URL(order?.url ?? '');
  expect(['ModuleType', 'ModuleName'].map((name) => searchParams.get(name))).toEqual([
    'TMS',
    'Rescue at height',
  ]);
});

it('shows the certificate over the page on phones, and has it removed afterwards', async () => {
  const client = new TestClient({ user: 'learner', device: new TestPhone() });
  await openAgenda(client, 14, 'USER');
  await client.click('Show the certificate');
  expect(document.querySelector('app-document-dialog')?.textContent).toContain('Rescue at height');
  // Closing the document is what has the certificate removed on the server.
  client.get(CourseLauncher).document()?.close();
  await client.settle();
  expect(document.querySelector('app-document-dialog')).toBeNull();
  const removal = client.requests.find(({ url }) => url.includes(elearn.removeCertificate));
  const name = new URL(removal?.url ?? '').searchParams.get('CertificateName');
  // The removal names the certificate by its whole web address, not by the file name alone.
  expect(name).toMatch(/^https?:\/\/.+\.pdf/);
});

it('opens documents without a scheme, and none that isn’t a web page', async () => {
  const client = new TestClient({ user: 'learner' });
  const documents = [{ name: 'Film', path: 'x.mp4' }];
  Object.assign(batchIn(client, 8), {
    documents: [{ name: 'Picture', path: 'a.png' }, ...documents],
  });
  await openAgenda(client, 8, 'USER');
  await client.click('Film');
  // The path had neither scheme nor host, and the page put both in front of it.
  expect(document.querySelector('video')?.src).toMatch(/^http:\/\/[^/]+\/x\.mp4$/);

  // Two of these end in .mp4, so judging a document by its ending alone would let them into the
  // dialog.
  const addresses = [
    'javascript:alert(1)',
    'data:text/html,x.mp4',
    'ftp://files.example/x.mp4',
    'mailto:office@files.example',
  ];
  Object.assign(batchIn(client, 8), {
    documents: addresses.map((path) => ({ name: `Bad ${path}`, path })),
  });
  // Stands in for the browser's window, so that nothing opens and a call would be noticed.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  const refusal = 'This document’s address can’t be opened.';
  for (const path of addresses) {
    await openAgenda(client, 8, 'USER');
    // The message of the round before must be gone, or else the check after the click would prove
    // nothing.
    expect(client.text()).not.toContain(refusal);
    await client.click(`Bad ${path}`);
    expect(client.text()).toContain(refusal);
    expect(document.querySelector('app-document-dialog')).toBeNull();
  }
  expect(open).not.toHaveBeenCalled();
});

it('leads on in the path that opened a finished training, unless the learner does something', async () => {
  const client = new TestClient({ user: 'deputy' });
  await openAgenda(client, 31, 'User', 501);
  expect(document.querySelector('app-next-step')?.textContent).toContain('New at the terminal');
  // The training is finished already, so the path has no new status to send.
  expect(client.requests.some(({ url }) => url.includes(learningpath.lpStatus))).toBe(false);
  // Replaced because the real one would hand over to the browser's print dialog. Printing counts
  // as doing something, so the next step disappears.
  vi.spyOn(window, 'print').mockImplementation(() => undefined);
  await client.click('Print');
  expect(document.querySelector('app-next-step')).toBeNull();

  // Opening the page anew brings the next step back, as the note that the learner did something
  // goes with the old page.
  await openAgenda(client, 31, 'User', 501);
  document.querySelector<HTMLElement>('app-next-step .ant-btn-primary')?.click();
  await client.settle();
  expect(location.pathname).toContain('/assess/assesslist/');

  // Without a path in the link no next step is offered, though the same training was opened from
  // one just before.
  await openAgenda(client, 31, 'User');
  expect(document.querySelector('app-next-step')).toBeNull();

  changePath(client, 501, { isEquivalent: true }); // so another one counts for it
  await openAgenda(client, 31, 'User', 501);
  expect(document.querySelector('app-next-step')).toBeNull();

  // The address holds the batch and the role but not the path, so opening it directly must not
  // pick up a path that was stored by another tab.
  const address = location.pathname;
  await client.open('/b2b/faq');
  localStorage.setItem('launchedFromLP', '501'); // another tab has opened the path
  await client.open(address);
  expect(client.text()).toContain('Print');
  expect(document.querySelector('app-next-step')).toBeNull();
});

it('loads anew once the manager has answered, and notes what he was told', async () => {
  const client = new TestClient({ user: 'manager' });
  await openAgenda(client, 9, 'MANAGER');
  expect(client.text()).toContain('11 of 12 taken');
  const noted = vi.spyOn(client.get(LoggingService), 'setEventlog');
  // `slice(1)` below drops the first argument of the call, so only the place of the failure is
  // compared.
  const failed = vi.spyOn(client.get(GlobalErrorHandler), 'logError');
  client.world.faults.push({
    path: paths.listUserForSendNomination,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.click('Requests of your staff');
  expect(failed.mock.lastCall?.slice(1)).toEqual([
    'classroomtrainingmodule',
    'trainingcalender',
    'getUserListforAcceptorSendNomination USERREQUESTS',
  ]);
  await client.click('Try again');
  // Answers the first request in the list, which makes one answer to send. The second click, in
  // the modal, confirms it.
  document.querySelector<HTMLElement>('dialog li button')?.click();
  await client.settle();
  await client.click('Send answers (1)');
  document.querySelector<HTMLElement>('app-modal dialog button')?.click();
  await client.settle();
  // One more place is taken than at the start, which can only show if the agenda was loaded again
  // after the answer.
  expect(client.text()).toContain('12 of 12 taken');
  expect(noted.mock.lastCall).toEqual([
    'Action of the manager',
    'Agenda',
    'Answer of the manager',
    'Action of the manager',
    'Your answers have been sent.',
    'Success',
  ]);
});

it('shows a failed agenda as one, with another try', async () => {
  const client = new TestClient({ user: 'veteran', rough: true });
  // The fault is used up by the first request, so the second try gets the real agenda.
  client.world.faults.push({ path: paths.agendaDetails, times: 1, status: 500, delay: 0 });
  await openAgenda(client, 14, 'TRAINER');
  expect(client.text()).toContain('This could not be loaded');
  await client.click('Try again');
  expect(client.text()).toContain('Rescue at height');
});

it('says of a cancelled training that it can’t be shown, and asks no more', async () => {
  const client = new TestClient({ user: 'veteran' });
  // A 404 is taken as a lasting refusal: the page says so and offers no other try, unlike after
  // the 500 above.
  client.world.faults.push({ path: paths.agendaDetails, times: 1, status: 404, delay: 0 });
  await openAgenda(client, 14, 'TRAINER');
  expect(client.text()).toContain('This training can’t be shown');
  expect(client.text()).not.toContain('Try again');
});

it('tells participants all that was written for them, and trainers only if they may know', async () => {
  const client = new TestClient({ user: 'learner' });
  // Calls the demo server as the administrator, past the client, so the learner's page isn't
  // involved in the change.
  const planner = signedCalls(client.world, 'b2b', 'admin');
  const stored = recordOf(client.tenant, batchIn(client, 7));
  const texts = [...batchTexts.about, ...batchTexts.journey].map(({ field }) => field);
  // Gives each field a text that contains its own name, so that a missing one can be told from the
  // rest.
  const written = Object.fromEntries(texts.map((field) => [field, `<p>Our ${field}</p>`]));
  for (const showTrainer of [true, false]) {
    planner('POST', paths.addTrainingBatch, { ...stored, ...written, showTrainer });
    await openAgenda(client, 7, 'USER');
    // Filters for the fields that are not on the page, so a failure lists them by name.
    expect(texts.filter((field) => !client.text().includes(`Our ${field}`))).toEqual([]);
    expect(client.text().includes('Tomas Okafor')).toBe(showTrainer);
  }
});

it('takes no marks over to another session when a colleague has deleted theirs', async () => {
  const client = new TestClient({ user: 'manager' });
  await openAgenda(client, 7, 'TRAINER');
  await client.click('Attendance');
  // Moves on to the second session before ticking, so that the mark belongs to the one about to be
  // deleted.
  await client.click('Next');
  await client.tick('Ana Lindqvist');
  const batch = batchIn(client, 7);
  // Leaves only the first session on the server while the dialog still holds the second.
  batch.sessions = batch.sessions.slice(0, 1);
  await client.click('Send attendance (1)');
  expect(client.text()).toContain('Session 2: This can’t be found');
  expect(document.querySelector('dialog .steps')?.textContent).toContain('Session 1');
  // The tick is dropped with its session. Were it kept by position, it would now count for session
  // 1.
  expect(client.text()).toContain('Send attendance (0)');
});
