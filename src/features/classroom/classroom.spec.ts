/*
 * Tests the calendar of trainings in the roles of learner, manager and trainer, and saving in the
 * administrator's editor. A test client opens a page, clicks by visible text and records requests,
 * while the demo server's batches can be read or changed directly. Faults pushed beforehand make
 * particular requests fail, some after the server has acted on them. Changing batches after a page
 * has loaded gives it outdated rows, as when a colleague cancels a training meanwhile.
 */
import { LoggingService } from '#core/logging.service';
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import type { TrainingActionRecord } from '#protocol/classroom/trainings';
import { encryptText } from '#protocol/signing/encryption';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

/**
 * Lists the requested pages in order as pairs of direction and start: [-1, 10] is the second page
 * backwards. A missing parameter would read as 0, since Number(null) is 0.
 */
const pagesAsked = (client: TestClient) =>
  client.requests
    .filter(({ url }) => url.includes(paths.listViewData))
    .map(({ url }) => {
      const { searchParams } = new URL(url);
      return ['ForwardBackward', 'StartIndex'].map((name) => Number(searchParams.get(name)));
    });
/**
 * Returns the bodies of the POST requests to a path, oldest first. Reading requests to the same
 * path are left out.
 */
const sent = (client: TestClient, path: string) =>
  client.requests
    .filter(({ method, url }) => method === 'POST' && url.includes(path))
    .map(({ body }) => body as TrainingActionRecord);

HTMLElement.prototype.scrollIntoView = () => undefined; // missing in the test environment

it('reads the list forward and back, and asks again for a page that failed', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/classroomtraining');
  expect(client.text()).toContain('First aid refresher');
  // From [1, 10] the first "Earlier" leads to [1, 0]. The second changes direction and asks for
  // [-1, 0], again from 0.
  for (const step of ['Later', 'Earlier', 'Earlier']) await client.click(step);
  // The fault works once: [-1, 10] fails and "Try again" asks for the same page, hence the pair
  // appears twice.
  client.world.faults.push({ path: paths.listViewData, times: 1, status: 500, delay: 0 });
  await client.click('Earlier');
  await client.click('Try again');
  client.world.faults.push({ path: paths.listViewData, times: 1, status: 500, delay: 0 });
  await client.click('Later');
  // The "Later" before this one failed, so this click has to ask for [-1, 0] again and must not
  // skip a page.
  await client.click('Later');
  expect(pagesAsked(client)).toEqual([
    [1, 0],
    [1, 10],
    [1, 0],
    [-1, 0],
    [-1, 10],
    [-1, 10],
    [-1, 0],
    [-1, 0],
  ]);
});

it('shows courses and trainings as home asks, and asks for nothing without a tick', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(`/b2b/classroomtraining/DataType/${encryptText('ALL')}`);
  // Gives 0 as long as no page was requested, since `new URL('')` would throw. Otherwise it reads
  // the type from the latest request.
  const types = () =>
    pagesAsked(client).length &&
    new URL(
      client.requests.findLast(({ url }) => url.includes(paths.listViewData))?.url ?? '',
    ).searchParams.get('AgendaType');
  expect(types()).toBe('ALL');
  // Both kinds are ticked at first, so this click takes the tick from the trainings and leaves the
  // courses.
  await client.tick('Trainings');
  expect(types()).toBe('ELEARN');
  const count = client.requests.length;
  // Removes the last tick. The page has to explain itself without a request, so the number of
  // requests stays the same.
  await client.tick('Courses');
  expect(client.text()).toContain('Tick trainings or courses');
  expect(client.requests).toHaveLength(count);
});

it('lets a learner answer his invitation, and says why', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/classroomtraining');
  const [first] = document.querySelectorAll('app-training-item');
  expect(first?.textContent).toContain('Accepted');
  await client.click('I can’t come after all');
  const reason = document.querySelector<HTMLInputElement>('dialog input, dialog textarea');
  await client.fill(reason, 'On leave');
  // Confirming buttons come in either of two styles, so both are looked for.
  const [confirm] = document.querySelectorAll<HTMLElement>(
    'dialog .ant-btn-primary, dialog .ant-btn-dangerous',
  );
  confirm?.click();
  await client.settle();

  const [record] = sent(client, paths.acceptRejectCancelAll);
  expect(record).toMatchObject({ actionBy: 'USER', action: 'CANCEL', reason: 'On leave' });
  // Looks up the batch by the id that was sent, which shows that the answer was stored and not
  // merely displayed.
  const batch = batchesOf(client.tenant).find(({ id }) => id === Number(record?.trainingBatch_ID));
  const learner = client.tenant.accounts[0]?.person.id ?? 0;
  expect(batch?.participants.get(learner)?.user).toBe('Cancelled');
  expect(document.querySelector('app-training-item')?.textContent).toContain('You can’t come');
});

it('shows an answer that has arrived though nothing came back, also after "Cancel"', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/classroomtraining');
  const path = paths.acceptRejectCancelAll;
  // With `acts` the server carries out the request and still replies with 502, so the page can't
  // know at first that the answer has arrived.
  client.world.faults.push({ path, times: 1, status: 502, delay: 0, acts: true });
  await client.click('I can’t come after all');
  const press = async (button: string) => {
    document.querySelector<HTMLElement>(`dialog[open] ${button}`)?.click();
    await client.settle();
  };
  // `press` puts `dialog[open]` before the text as a whole, which reaches just the first selector
  // of a list. The second one therefore repeats it.
  await press('.ant-btn-primary, dialog[open] .ant-btn-dangerous');
  expect(document.querySelector('dialog[open]')?.textContent).toContain('No answer came');
  // This presses the first button of the open dialog. Closing it must also bring the stored answer
  // into the list.
  await press('button');
  expect(document.querySelector('dialog[open]')).toBeNull();
  expect(document.querySelector('app-training-item')?.textContent).toContain('You can’t come');
});

it('leaves whoever has answered on his page of the list, and its rows in their place', async () => {
  const client = new TestClient({ user: 'learner' });
  const learner = client.tenant.accounts[0]?.person.id ?? 0;
  // Makes the learner accepted in each batch where he takes part, so that the first item of the
  // second page offers the button used below, whichever batch it is.
  for (const { participants } of batchesOf(client.tenant)) {
    const part = participants.get(learner);
    if (part) participants.set(learner, { ...part, user: 'Accepted', manager: 'Accepted' });
  }
  await client.open('/b2b/classroomtraining');
  await client.click('Later');
  const before = document.querySelector('app-training-item');
  await client.click('I can’t come after all');
  await client.fill(document.querySelector('dialog input, dialog textarea'), 'On leave');
  document
    .querySelector<HTMLElement>('dialog .ant-btn-primary, dialog .ant-btn-dangerous')
    ?.click();
  await client.settle();
  expect(client.text()).toContain('You can’t come');
  // Compares the element itself and not its text: the row has to be updated in place and not built
  // anew.
  expect(document.querySelector('app-training-item')).toBe(before);
  // The third request is the reload after the answer. It asks for the second page again and
  // doesn't go back to [1, 0].
  expect(pagesAsked(client)).toEqual([
    [1, 0],
    [1, 10],
    [1, 10],
  ]);
});

it('asks for feedback only when the trainer is sure', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/classroomtraining');
  await client.click('As trainer');
  // The counts are totals over both rounds, so cancelling has to come first: nothing has been sent
  // after it, and one request after the confirmation.
  for (const [answer, times] of [
    ['Cancel', 0],
    ['Ask for feedback', 1],
  ] as const) {
    await client.click('Ask for feedback');
    // The button in the list has the same words as the one that confirms, so the search is limited
    // to the open dialog.
    const buttons = [...document.querySelectorAll<HTMLElement>('dialog[open] button')];
    buttons.find(({ textContent }) => textContent.trim() === answer)?.click();
    await client.settle();
    expect(sent(client, paths.initiateFeedback)).toHaveLength(times);
  }
});

it('asks a learner nothing once his manager has declined', async () => {
  const client = new TestClient({ user: 'learner' });
  const learner = client.tenant.accounts[0]?.person.id ?? 0;
  for (const { participants } of batchesOf(client.tenant).values()) {
    const part = participants.get(learner);
    // The learner's own answer stays "Accepted", so it must be the manager's refusal that takes
    // the button away.
    if (part) participants.set(learner, { ...part, user: 'Accepted', manager: 'Rejected' });
  }
  await client.open('/b2b/classroomtraining');
  expect(client.text()).toContain('Declined by the manager');
  expect(client.text()).not.toContain('I can’t come after all');
});

/** Opens the list of the manager's staff who ask for a place in “Crane signals”. */
async function openRequests(): Promise<TestClient> {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/classroomtraining');
  await client.click('Your staff');
  // Relies on the demo data: the training has to appear on the first page or on one reached by
  // "Later".
  while (!client.text().includes('Crane signals')) await client.click('Later');
  const item = [...document.querySelectorAll('app-training-item')].find(({ textContent }) =>
    textContent.includes('Crane signals'),
  );
  // The number is part of the button's text, so this works only while exactly three requests are
  // open. The tests that follow count on that.
  const requests = [...(item?.querySelectorAll('button') ?? [])].find(({ textContent }) =>
    textContent.includes('Requests (3)'),
  );
  requests?.click();
  await client.settle();
  return client;
}

it('keeps a manager’s answers when the batch is full', async () => {
  const client = await openRequests();
  // Looks up the people anew for each choice, since the list may have been rendered again after
  // the one before.
  const choose = async (row: number, answer: string) => {
    const people = document.querySelectorAll('dialog li');
    const buttons = people[row]?.querySelectorAll('button') ?? [];
    [...buttons].find(({ textContent }) => textContent.includes(answer))?.click();
    await client.settle();
  };
  await choose(0, 'Approve');
  await choose(1, 'Approve');
  expect(document.querySelector('dialog h2')?.textContent).toContain('Crane signals');
  await client.click('Send answers (2)');
  expect(client.text()).toContain('enough free seats');
  // Closes the message about the seats. The two answers chosen before have to be still there
  // behind it.
  document.querySelector<HTMLElement>('app-modal dialog button')?.click();
  await client.settle();
  // Changes the first person's answer from approval to refusal, which leaves one seat fewer to
  // fill.
  await choose(0, 'Reject');
  const send = document.querySelector<HTMLElement>('dialog footer .ant-btn-primary');
  send?.click();
  send?.click(); // on a slow phone, both clicks arrive together
  await client.settle();
  expect(client.text()).toContain('Your answers have been sent');
  expect(client.text()).not.toContain('Something went wrong');

  const users = sent(client, paths.acceptRejectCancelAll).map((one) => one.nominatedUsers_ID);
  // The first request reads "A|ACCEPT,B|ACCEPT,", which splits into A, B and an empty rest. The
  // second has to be "B|ACCEPT,A|REJECT,": the changed answer moves to the end.
  const [first, second] = (users[0] ?? '').split('|ACCEPT,');
  expect(users[1]).toBe(`${second}|ACCEPT,${first}|REJECT,`);
});

it('shows who is still to be answered when nobody said whether the answers arrived', async () => {
  const client = await openRequests();
  await client.click('Reject');
  const path = paths.acceptRejectCancelAll;
  // The answer is stored, but the reply is a 504. The dialog has to load its people again, which
  // leaves two of three and no answer to send.
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await client.click('Send answers (1)');
  expect(client.text()).toContain('it may still have worked');
  expect(client.text()).toContain('Send answers (0)');
  expect(document.querySelectorAll('dialog li')).toHaveLength(2);
  // The calendar behind the dialog was reloaded.
  expect(client.text()).not.toContain('Requests (3)');

  await client.click('Approve');
  // This time the server doesn't act, and reading the people afterwards fails as well. The chosen
  // answer must survive both failures, so the button still counts 1.
  for (const failing of [path, paths.listUserForSendNomination]) {
    client.world.faults.push({ path: failing, times: 1, status: 500, delay: 0 });
  }
  await client.click('Send answers (1)');
  expect(client.text()).toContain('Something went wrong');
  // Neither was sent, and the list wasn't loaded.
  expect(client.text()).toContain('Send answers (1)');
});

// The last column is the expected number of log entries under the module "Trainer": none for a
// manager who looks at his staff, one for a trainer.
it.each([
  ['manager', 'Your staff', 0],
  ['veteran', 'As trainer', 1],
])(
  'lets the log tell a trainer’s look at participants from a manager’s: %s',
  async (user, role, count) => {
    const client = new TestClient({ user });
    await client.open('/b2b/classroomtraining');
    await client.click(role);
    // Watches from here on, so that entries written while the page opened or the role changed
    // aren't counted.
    const noted = vi.spyOn(client.get(LoggingService), 'setEventlog');
    await client.click('Participants');
    expect(document.querySelector('dialog')?.textContent).toContain('Ana Lindqvist');
    expect(noted.mock.calls.filter(([module]) => module === 'Trainer')).toHaveLength(count);
  },
);

it('marks who is there, by code too, and says which code nobody has', async () => {
  const client = new TestClient({ user: 'veteran' });
  await client.open('/b2b/classroomtraining');
  await client.click('As trainer');
  await client.click('Attendance');
  const box = document.querySelector<HTMLInputElement>('dialog .add input');
  if (!box) throw new Error('No box');
  await client.tick('Ana Lindqvist');
  // The second tick takes the first one back. She is still sent, with 0 for absent, because her
  // mark was touched.
  await client.tick('Ana Lindqvist');
  box.value = 'admin';
  await client.click('Add');
  box.value = 'nobody';
  const noted = vi.spyOn(client.get(LoggingService), 'setEventlog');
  // The 2 stands for Ana and "admin". The code "nobody" is still in the box and is sent along with
  // them.
  await client.click('Send attendance (2)');
  expect(client.text()).toContain('The User Code nobody is Invalid.');
  // Compares the second to the fifth argument of the last log entry and leaves the others open.
  expect(noted.mock.lastCall?.slice(1, 5)).toEqual([
    'Classroom training',
    'Attendance',
    'Trainer',
    'The attendance has been saved.',
  ]);
  const [record] = sent(client, paths.listUserForAttendancePost);
  const idOf = (code: string) => accountOf(client.world, 'b2b', code).person.id;
  // Entries have the form "id|mark,". A code that fits nobody on the list is sent as it was typed,
  // in place of an id.
  const participants = `${idOf('learner')}|0,${idOf('admin')}|1,nobody|1,`;
  expect(record).toMatchObject({ participants, actionBy: null });
  const batch = batchesOf(client.tenant).find(({ id }) => id === Number(record?.trainingBatch_ID));
  const attendance = batch?.participants.get(idOf('learner'))?.attendance;
  expect(attendance?.get(Number(record?.timing_ID))).toBe('Absent');
});

// The same 400 comes back in all four cases, so the reason has to be found elsewhere. Without its
// sessions or when switched off, the batch explains the failure. Unchanged, it leaves the general
// message, even if the server's words speak of an expired session.
it.each<[change: object, text: string, words?: string]>([
  [{ sessions: [] }, 'Session 1: This can’t be found'],
  [{ isOff: true }, 'Session 1: This can’t be found'],
  [{}, 'Something went wrong'],
  [{}, 'Something went wrong', 'Your session has expired'],
])('says why marks weren’t taken: after %j “%s”', async (change, text, words) => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/classroomtraining');
  await client.click('As trainer');
  await client.click('Attendance');
  await client.tick('Ana Lindqvist');
  const batch = batchesOf(client.tenant).find(({ id }) => id === 7);
  if (!batch) throw new Error('No batch');
  // Changes the batch after the dialog was opened and a mark set, so the page still works with the
  // earlier state.
  Object.assign(batch, change);
  const fault = { path: paths.listUserForAttendancePost, times: 1, status: 400, delay: 0 };
  client.world.faults.push(fault);
  if (words) client.world.retold = () => words;
  await client.click('Send attendance (1)');
  expect(document.querySelector('dialog')?.textContent).toContain(text);
});

it.each([
  ['Your own', 'I can’t come after all'],
  ['Your staff', 'Nominate staff'],
  ['As trainer', 'Ask for feedback'],
])('tells whoever acts on a cancelled training that it is gone: %s, %s', async (role, action) => {
  const client = new TestClient({ user: 'manager' });
  const me = client.tenant.accounts.find(({ person }) => person.UserCode === 'manager');
  const batches = batchesOf(client.tenant);
  const part = {
    user: 'Accepted',
    manager: 'Accepted',
    reason: '',
    attendance: new Map(),
  } as const;
  // Makes the manager an accepted participant of batch 8, so that he has a training of his own to
  // decline in the first case.
  batches.find(({ id }) => id === 8)?.participants.set(me?.person.id ?? 0, part);
  await client.open('/b2b/classroomtraining');
  await client.click(role);
  await client.click(action);
  // Takes the last dialog in the document, as there may be several. In the cases without people to
  // choose from, the next step finds no button and does nothing.
  const dialog = [...document.querySelectorAll('dialog')].at(-1);
  dialog?.querySelector<HTMLElement>('li button')?.click(); // chooses whom to nominate
  await client.settle();
  // Cancels the trainings only when the dialog is open, so that the confirmation is what meets the
  // missing training.
  for (const batch of batches) batch.isOff = true;
  dialog?.querySelector<HTMLElement>('.ant-btn-primary, .ant-btn-dangerous')?.click();
  await client.settle();
  expect(client.text()).toContain('This can’t be found');
});

it.each([
  ['Your staff', 'Requests (0)'],
  ['Your staff', 'Participants'],
  ['As trainer', 'Attendance'],
  ['As trainer', 'Session code'],
  ['As trainer', 'Ask for feedback'],
])(
  'takes a cancelled training out of the list once it can’t be found: %s, %s',
  async (...steps) => {
    // The rest parameter collects both columns of a case, the role and the action, which are taken
    // apart below.
    const client = new TestClient({ user: 'manager' });
    await client.open('/b2b/classroomtraining');
    const [role, action] = steps;
    await client.click(role);
    expect(document.querySelector('app-training-item')).not.toBeNull();
    // Switches off all batches while the list still shows them. A reload then finds none, so no
    // item may be left at the end.
    for (const batch of batchesOf(client.tenant)) batch.isOff = true;
    await client.click(action);
    // Confirms where the action asks first. In the other cases there is no such dialog and nothing
    // is clicked.
    document.querySelector<HTMLElement>('[role=alertdialog] .ant-btn-primary')?.click();
    await client.settle();
    expect(client.text()).toContain('This can’t be found');
    expect(document.querySelector('app-training-item')).toBeNull();
  },
);

it('tells a planner that a colleague has deleted the training which he saves', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('classroomtraining/tmsadminview');
  // Adds the encrypted id to the address of the empty editor. It is encoded so that a "/" in it
  // can't split the segment, since the route expects a single one.
  await client.open(`${location.pathname}/${encodeURIComponent(encryptText('7'))}`);
  await client.fill('#session-name-0', 'Wounds');
  const batches = batchesOf(client.tenant);
  // Empties the server's own array after the form was filled, so that the training is missing when
  // it is saved.
  batches.splice(0, batches.length);
  await client.click('Save');
  expect(client.text()).toContain('This can’t be found');
});

it('moves one month on, asks for what lies around it, and begins with the list for another filter', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/classroomtraining');
  await client.click('Later');
  await client.click('Month');
  // Collects the start dates of the calendar's requests. One step to the next month must add
  // exactly one of them.
  const ranges = () =>
    client.requests
      .filter(({ url }) => url.includes(paths.calenderData))
      .map(({ url }) => new URL(url).searchParams.get('FromDate'));
  const before = ranges().length;
  document.querySelector<HTMLElement>('#nextbtn')?.click();
  await client.settle();
  await client.settle();
  expect(ranges()).toHaveLength(before + 1);
  const next = new Date();
  // Goes to the first day before changing the month. From 31 January, adding a month would give 31
  // February, which JavaScript turns into a day in March.
  next.setDate(1);
  next.setMonth(next.getMonth() + 1);
  const title = next.toLocaleDateString('en', { month: 'long', year: 'numeric' });
  expect(document.querySelector('#m_calendarbase')?.textContent).toContain(title);

  await client.tick('Courses');
  expect(client.text()).toContain('First aid refresher');
  expect(document.querySelector('#m_calendarbase')).toBeNull();
  expect(pagesAsked(client).at(-1)).toEqual([1, 0]); // the first page, whatever was shown before
});

it('shows a trainer the same view and day when he comes back from a training', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/classroomtraining');
  await client.click('As trainer');
  await client.click('Day');
  // Relies on the demo data having "First aid refresher" two days ahead, so that the day shown
  // differs from the one the calendar starts with.
  for (let i = 0; i < 2; i++) {
    document.querySelector<HTMLElement>('#nextbtn')?.click();
    await client.settle();
    await client.settle();
  }
  // Gives undefined when there is no calendar, which is how the test sees below that the training
  // has taken its place.
  const shown = () => document.querySelector('#m_calendarbase')?.textContent;
  const before = shown();
  expect(before).toContain('First aid refresher');
  document.querySelector<HTMLElement>('#m_calendarbase .entry')?.click();
  await client.settle();
  expect(shown()).toBeUndefined();
  document.querySelector<HTMLElement>('app-base-breadcrumbs button')?.click();
  await client.settle();
  await client.settle();
  // Compares the calendar's whole text, so that another view or another day would be noticed.
  expect(shown()).toBe(before);
  expect(document.querySelector('.calander_sorting_all')).toBeNull(); // only learners can sort
});
