/*
 * Drives the batch form as an admin through a test client and checks three things: what the page
 * shows, which requests went out, and what the demo server holds afterwards. `openEditor` starts
 * each test with a new client and hands back small helpers bound to it. A test then fills fields,
 * saves, and reads `sent()` for the posted batches or `message()` for the text of the message box.
 * Failures are staged by pushing entries to `client.world.faults`, which must happen before the
 * action that is to meet them. Some tests also change the server's records while the form is open,
 * to see whether it notices.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { batchesOf, everybody } from '#demo-server/subjects/classroom/batches';
import { trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import type { TrainingBatchData } from '#protocol/classroom/batches';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { dayText } from '#protocol/dates';
import { encryptText } from '#protocol/signing/encryption';
import { chooseFile } from '#testing/choose-file';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

/**
 * The sessions lie 200 days ahead, so they're in the future whenever the tests run. `setDate`
 * carries the surplus days over into later months and years.
 */
const soon = new Date();
soon.setDate(soon.getDate() + 200);
/**
 * The parts come year first and the form's fields take the day first: 2026-03-09 is typed as
 * 09/03/2026.
 */
const [year, month, date] = dayText(soon).split('-');
const day = `${date}/${month}/${year}`;

/**
 * Without an id the form is empty. With one, the encrypted id is appended to the current path, so
 * the entry has to be opened first. The id may carry a suffix: '14|copy' opens a copy of batch 14.
 */
async function openEditor(id = '') {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('classroomtraining/tmsadminview');
  if (id) await client.open(`${location.pathname}/${encodeURIComponent(encryptText(id))}`);
  // A function and not a list, so that each call counts the requests made up to then. The cast
  // only tells the compiler the shape of the body.
  const sent = () =>
    client.requests
      .filter(({ method, url }) => method === 'POST' && url.endsWith(paths.addTrainingBatch))
      .map(({ body }) => body as TrainingBatchData);
  // Gives undefined while no message is on the page.
  const message = () => client.element().querySelector('#m_modal_text')?.textContent.trim();
  // A selector that matches nothing is passed over without an error, so a mistyped one shows only
  // in a later expectation.
  const press = async (selector: string) => {
    client.element().querySelector<HTMLElement>(selector)?.click();
    await client.settle();
  };
  const closeMessage = () => press('#m_modal_message button');
  const set = (id: string, value: string) => client.fill(`#${id}`, value);
  const saveDialog = () => press('dialog[open] .ant-btn-primary');
  return { client, closeMessage, message, press, saveDialog, sent, set };
}

// Goes the whole way from an empty form to the trainer's calendar, correcting one fault after
// another.
it('plans a batch that its trainer finds in his calendar', async () => {
  const { client, closeMessage, message, saveDialog, sent, set } = await openEditor();
  await client.click('Save');
  // Name, category, language, the five parts of the first session and the seats: 3 + 5 + 1 = 9.
  expect(client.element().querySelectorAll('.ant-alert-error li')).toHaveLength(9);

  await client.choose('batch-name', 'Crane licence');
  await client.choose('batch-category', 'Machines');
  await client.choose('batch-language', 'English');
  await set('session-name-0', 'Theory');
  for (const end of ['start', 'end']) await set(`session-${end}-0`, day);
  // Start and end are the same moment on purpose: a session without any length counts as ending
  // too early.
  await set('session-start-0-time', '12:00');
  await set('session-end-0-time', '12:00');
  await client.choose('batch-venue', 'Gatehouse, room 3');
  // One seat more than the room has. This only warns, for the save further down succeeds with the
  // nine seats unchanged.
  await set('batch-seats', '9');
  expect(client.text()).toContain('The room has too few seats: 8.');
  await client.click('Save');
  expect(client.text()).toContain('A session must end after it starts (1)');
  expect(sent()).toEqual([]);

  await set('session-end-0-time', '16:00');
  await client.click('Choose trainers');
  const row = [...client.element().querySelectorAll('dialog li')].find((one) =>
    one.textContent.includes('Sofia Brandt'),
  );
  const choice = row?.querySelector('select');
  if (!choice) throw new Error('No trainers');
  // Setting the value by script fires no event, so the change has to be announced by hand for the
  // form to take it up.
  choice.value = '1';
  choice.dispatchEvent(new Event('change'));
  await saveDialog();
  expect(client.text()).toContain('Sofia Brandt Primary · hasn’t answered');

  await client.click('Save');
  expect(message()).toBe('Training batch added successfully');
  await closeMessage();
  expect(location.pathname).toContain('classroomtraining/addmodifytraining');
  expect(sent()).toHaveLength(1);

  // Asks as another user, but in the same world, so the answer shows the batch as the server
  // stored it and not as the form remembers it. Both ends of the range are the session's day.
  const { body } = signedCalls(
    client.world,
    'b2b',
    'veteran',
  )(
    'GET',
    `${paths.calenderData}?UserType=TRAINER&AgendaType=CLASSTRAINING&FromDate=${day}&ToDate=${day}`,
  );
  // The list must have exactly one entry, while `objectContaining` leaves that entry's other
  // fields open.
  expect(body).toEqual([
    expect.objectContaining({ TrainingName: 'Crane licence', Venue: 'Gatehouse, room 3' }),
  ]);
});

it('tells that a batch is saved, though the service answers nothing', async () => {
  const { client, message, sent, set } = await openEditor('7');
  await set('session-name-0', 'Wounds');
  // Lets answers to GET through and turns all others into null. The batch is still posted, but the
  // form gets no word of success to show and needs its own.
  client.world.retold = (reply, method) => (method === 'GET' ? reply : null);
  await client.click('Save');
  expect(message()).toBe('The training was changed.');
  expect(sent()).toHaveLength(1);
});

it('keeps the form when a changed batch is refused or can’t be sent', async () => {
  const { client, closeMessage, message, sent, set } = await openEditor('7');
  const names = trainingNamesOf(client.tenant);
  // `splice` alters the list that the server checks against, so the batch's name is gone by the
  // time of the save. The name is kept in `own` to be put back.
  const [own] = names.splice(0, 1);
  await set('session-name-0', 'Wounds');
  await client.click('Save');
  expect(message()).toBe('This training name was deleted');
  await closeMessage();
  // The refusal is also reported: some request carries a body with a failed action status.
  expect(
    client.requests.some(({ body }) => /"ActionStatus":"Failed"/.test(JSON.stringify(body))),
  ).toBe(true);

  // With the name back the server would accept the batch, so the next failure comes from the
  // staged 500 alone.
  if (own) names.push(own);
  client.world.faults.push({ path: paths.addTrainingBatch, times: 1, status: 500, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain('The training may not have been saved');
  expect(client.element().querySelector<HTMLInputElement>('#session-name-0')?.value).toBe('Wounds');

  // With the next line, a double click.
  client.element().querySelector<HTMLElement>('.action-bar button')?.click();
  await client.click('Save');
  expect(message()).toBe('The training was changed.');
  // `dispatchEvent` returns false once a listener prevents the default. True therefore means that
  // the page no longer holds the user back after the save.
  expect(dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(true);
  // One refused, one that met the 500 and one that succeeded. The double click adds no fourth.
  expect(sent()).toHaveLength(3);
  // The repeated save must carry the same content as the one that failed, with nothing lost or
  // added in between.
  expect(sent()[2]).toEqual(sent()[1]);
  const batch = batchesOf(client.tenant).find(({ id }) => id === 7);
  // The stored sessions keep their ids, so the save changed them and didn't replace them with new
  // ones. The four participants are still there too.
  expect(batch?.sessions.map((one) => [one.timingID, one.name])).toEqual([
    [701, 'Wounds'],
    [702, 'Session 2'],
  ]);
  expect(batch?.participants.size).toBe(4);
});

// `added` shifts the index of the session that is filled in: 0 edits the stored one at index 1, 1
// edits the new one at index 2. `count` is the number of posts after two clicks on Save.
it.each([
  ['a changed one', 0, 2],
  ['a new one', 1, 1],
])(
  'sends sessions a second time, %s, only unasked where that adds none',
  async (_, added, count) => {
    const { client, sent, set } = await openEditor('7');
    if (added) await client.click('Add a session');
    await set(`session-name-${1 + added}`, 'Practice');
    for (const end of ['start', 'end']) await set(`session-${end}-${1 + added}`, day);
    await set(`session-start-${1 + added}-time`, '12:00');
    await set(`session-end-${1 + added}-time`, '16:00');
    const path = paths.addTrainingBatch;
    // After a 504 nobody knows whether the server acted. Repeating a change does no harm, but
    // repeating an addition could store the session twice, so the second click sends nothing
    // there. The fault holds for two requests, enough for both clicks.
    client.world.faults.push({ path, times: 2, status: 504, delay: 0 });
    for (let times = 0; times < 2; times++) await client.click('Save');
    expect(sent()).toHaveLength(count);
  },
);

// A day in the past is pointed out but doesn't stop the save.
it('copies a batch, and marks the days that have passed', async () => {
  const { client, message, sent } = await openEditor('14|copy');
  expect(client.text()).toContain('This day has passed.');
  await client.click('Save');
  expect(message()).toBe('Training batch added successfully');
  // The zeros stand in place of the ids of batch 14 and its three sessions, so the server adds a
  // batch and leaves the original as it is.
  expect(sent()[0]).toMatchObject({
    trainingBatchID: 0,
    batchTiming: [{ timing_ID: 0 }, { timing_ID: 0 }, { timing_ID: 0 }],
  });
});

it('shows what the template offers, and sends back what it hides', async () => {
  const { client, sent, set } = await openEditor('7');
  expect(client.element().querySelector('#other')).not.toBeNull();
  await set('session-name-0', 'Wounds');
  // The chosen template has no `#other`, so the field leaves the page, yet the request below must
  // still contain its value.
  await client.choose('batch-template', 'On the quay');
  expect(client.element().querySelector('#other')).toBeNull();
  await client.click('Save');
  expect(sent()[0]).toMatchObject({ template_ID: 1, other: '', categoryID: 1 });

  // Opens a new form after the save. It leaves out `#other` without the test choosing a template,
  // but has `#agenda`.
  await client.openEntry('classroomtraining/tmsadminview');
  expect(client.element().querySelector('#batch-template')?.textContent).toContain('On the quay');
  expect(client.element().querySelector('#agenda')).not.toBeNull();
  expect(client.element().querySelector('#other')).toBeNull();
});

it('warns of a room that is taken, until the session moves', async () => {
  // A copy has the venue and times of batch 7 without being batch 7, so the original's own
  // sessions stand in its way.
  const { client, set } = await openEditor('7|copy');
  expect(client.text()).toContain('Venue is occupied with 7 batch for Session 1 session');
  // Only the first session moves, so only its warning may go. The one for the second must stay.
  for (const end of ['start', 'end']) await set(`session-${end}-0`, day);
  expect(client.text()).not.toContain('Venue is occupied with 7 batch for Session 1 session');
  expect(client.text()).toContain('Venue is occupied with 7 batch for Session 2 session');
});

it('opens the section of a fault, and warns of trainers who are somewhere else', async () => {
  const { client, message, saveDialog, sent, set } = await openEditor('7|copy');
  // Holds on to the section itself, so that its state can be compared before and after the save.
  const contacts = client.element().querySelector('#org-mail-0')?.closest('details');
  // An address without an @ is a fault, but typing it leaves the section closed. Only the attempt
  // to save opens it, so that the user can see what is wrong.
  await set('org-mail-0', 'rosa');
  expect(contacts?.open).toBe(false);
  await client.click('Save');
  expect(contacts?.open).toBe(true);
  expect(sent()).toEqual([]);

  await client.click('Choose trainers');
  const row = [...client.element().querySelectorAll('dialog li')].find((one) =>
    one.textContent.includes('Tomas Okafor'),
  );
  // Sets every drop-down in the trainer's row, which is why the message names both sessions.
  for (const choice of row?.querySelectorAll('select') ?? []) {
    choice.value = '2';
    choice.dispatchEvent(new Event('change'));
  }
  // The filter matches nobody, so the chosen trainer drops out of sight. He still counts as
  // chosen, and saving the dialog must include him.
  await set('trainer-words', 'nobody');
  expect(client.text()).toContain('hidden by the filter: 1');
  await saveDialog();
  // The warnings come as one text with a line for each session.
  expect(message()?.split('\n')).toEqual([
    'Tomas Okafor is occupied with B-7 batch for Session 1 session on this duration.',
    'Tomas Okafor is occupied with B-7 batch for Session 2 session on this duration.',
  ]);
});

it('warns of a trainer who is somewhere else once his session moves', async () => {
  const { client, set } = await openEditor('7');
  const trainer = everybody(client.tenant).find(({ person }) => person.full_name === 'Tomas Okafor')
    ?.person.id;
  // The trainer is booked in batch 16 after the form has opened. The form can't have known this
  // from the start and has to find it when the session moves.
  const other = batchesOf(client.tenant).find(({ id }) => id === 16);
  other?.trainers.set(trainer ?? 0, 'Accepted');
  const [booked] = other?.sessions ?? [];
  if (!other || !booked) throw new Error('Nothing is booked');
  const at = (hour: number) => new Date(soon.getFullYear(), soon.getMonth(), soon.getDate(), hour);
  // Replaces the sessions of batch 16 by a single one from 10 to 12 o'clock, local time, on the
  // day to which the form's session will move.
  other.sessions = [{ ...booked, start: at(10), end: at(12) }];
  const clash = 'Tomas Okafor is occupied with B-16 batch';
  expect(client.text()).not.toContain(clash);
  for (const end of ['start', 'end']) await set(`session-${end}-0`, day);
  expect(client.text()).toContain(clash);
});

it('keeps what a trainer has answered while the form was open', async () => {
  const { client, sent, set } = await openEditor('7');
  const batch = batchesOf(client.tenant).find(({ id }) => id === 7);
  const [trainer = 0] = batch?.trainers.keys() ?? [];
  // The answer changes on the server only, while the form still holds the earlier one. Sending
  // that would overwrite what the trainer decided.
  batch?.trainers.set(trainer, 'Cancelled');
  await set('batch-seats', '9');
  await client.click('Save');
  // The request has to carry the new answer, which is written CANCEL there and Cancelled in the
  // server's records.
  expect(sent()[0]?.batchTiming[0]?.batchTrainer[0]).toMatchObject({ trainerStatus: 'CANCEL' });
  expect(batch?.trainers.get(trainer)).toBe('Cancelled');
});

it('lists what a new session lacks only at the next try to save', async () => {
  const { client, set } = await openEditor();
  const faults = () =>
    [...client.element().querySelectorAll('app-fault-list li')].map((one) =>
      one.textContent.trim(),
    );
  await client.click('Save');
  const before = faults().length;
  // No day can be read from this text. It must stay in its field when the list of sessions grows,
  // so the user can correct it.
  await set('session-start-0', '99');
  // Adding a session empties the list of faults, so a row that was just added isn't blamed before
  // anyone could fill it in.
  await client.click('Add a session');
  expect(faults()).toEqual([]);
  expect(client.element().querySelector<HTMLInputElement>('#session-start-0')?.value).toBe('99');
  await client.click('Save');
  expect(faults().length).toBeGreaterThan(before);
  // A day that can't be read has one message, not also that it is missing.
  const ofStart = faults().filter((text) => /no such day|day on which.+starts \(1\)/.test(text));
  expect(ofStart).toEqual(['There is no such day.']);
});

it('takes a trainer off a stored session only with a reason', async () => {
  const { client, saveDialog, sent, set } = await openEditor('7');
  // The dialog refuses to close over a removal without a reason, and with one it only notes it in
  // the form. Nothing is sent before the form itself is saved.
  await client.click('Remove');
  await saveDialog();
  expect(client.text()).toContain('Say why.');
  await set('off-reason', 'On leave');
  await saveDialog();
  expect(sent()).toEqual([]);
  await client.click('Save');
  // The trainer isn't left out of the list: he goes along as rejected, with the reason.
  expect(sent()[0]?.batchTiming[0]?.batchTrainer).toEqual([
    expect.objectContaining({
      trainerType: '1',
      trainerStatus: 'REJECT',
      rejectionReason: 'On leave',
    }),
  ]);
});

it.each([
  ['the batch can’t be loaded', '7'],
  ['no link has made the address', 'x'],
])('shows no form when %s', async (_, id) => {
  // Opens the empty editor first, because the address under test is built on its path. The second
  // id, 'x', is encrypted like the others but is no number.
  const { client } = await openEditor();
  client.world.faults.push({ path: paths.getBatchDetails, times: 1, status: 500, delay: 0 });
  await client.open(`${location.pathname}/${encodeURIComponent(encryptText(id))}`);
  expect(client.element().querySelector('app-load-failed')).not.toBeNull();
  expect(client.element().querySelector('#batch-name')).toBeNull();
});

it('adds what a drop-down lacks, but closes nothing for a name that exists', async () => {
  const { client, press, saveDialog, set } = await openEditor();
  await set('session-name-0', 'Half a plan');
  await press('[aria-label="New category"]');
  await set('category-name', 'safety');
  await saveDialog();
  // A refused name leaves the dialog open, so the user can change it and save again.
  expect(client.element().querySelector('dialog[open]')?.textContent).toContain('Already Exists');
  await set('category-name', 'Weather');
  await saveDialog();
  expect(client.element().querySelector('dialog[open]')).toBeNull();
  await client.choose('batch-category', 'Weather');
  expect(client.element().querySelector<HTMLInputElement>('#session-name-0')?.value).toBe(
    'Half a plan',
  );

  await press('[aria-label="New category"]');
  await set('category-name', 'Wind');
  const path = paths.categoryListDetails;
  // With `acts` the server carries out the request although the answer is a 504. The category then
  // exists while the dialog can't know it, so the repeated try is told that it does.
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await saveDialog();
  expect(client.element().querySelector('dialog[open]')?.textContent).toContain('No answer came');
  await saveDialog();
  await client.click('Try again');
  expect(client.element().querySelector('dialog[open]')?.textContent).toContain('Already Exists');
  // The dialog is left without a success, and still 'Wind' can be chosen afterwards.
  await press('dialog[open] footer [type=button]');
  await client.click('Leave');
  await client.choose('batch-category', 'Wind');

  // A later addition must work as usual, with nothing left over from the one that got no answer.
  await press('[aria-label="New category"]');
  await set('category-name', 'Rain');
  await saveDialog();
  expect(client.element().querySelector('dialog[open]')).toBeNull();
});

it('keeps a language that could not be added', async () => {
  const { client, press, saveDialog } = await openEditor();
  await press('[aria-label="New language"]');
  for (const field of client.element().querySelectorAll('dialog input')) {
    (field as HTMLInputElement).value = 'Frysk';
    // The form learns of a value set by script only through this event.
    field.dispatchEvent(new Event('input'));
  }
  client.world.faults.push({ path: paths.languageListDetails, times: 1, status: 500, delay: 0 });
  await saveDialog();
  expect(client.element().querySelector('dialog')?.textContent).toContain('could not be added');
  // Saves again without typing anything, which works only if the dialog kept the name after the
  // failure.
  await saveDialog();
  expect(client.text()).toContain('the new language now. Language Name added successfully');
  await client.choose('batch-language', 'Frysk');
});

it('keeps what was typed when the templates come late', async () => {
  const { client, set } = await openEditor();
  // Only the first request for the templates fails, so the form opens without their drop-down
  // until they are asked for again.
  client.world.faults.push({ path: paths.getTemplateList, times: 1, status: 500, delay: 0 });
  await client.open(`${location.pathname}/${encodeURIComponent(encryptText('7'))}`);
  await set('session-name-0', 'Wounds');
  const onLine = vi.spyOn(navigator, 'onLine', 'get');
  for (const isOnline of [false, true]) {
    // The value has to change before the event is sent, for a listener may read `navigator.onLine`
    // at once. Going offline and back online is what brings the second request.
    onLine.mockReturnValue(isOnline);
    dispatchEvent(new Event(isOnline ? 'online' : 'offline'));
    await client.settle();
  }
  const templates = () => client.element().querySelector('#batch-template');
  // The templates arrive at some later moment, so the test polls for the drop-down for up to five
  // seconds.
  await expect.poll(templates, { timeout: 5000 }).not.toBeNull();
  expect(client.element().querySelector<HTMLInputElement>('#session-name-0')?.value).toBe('Wounds');
  await client.choose('batch-template', 'On the quay');
});

it('names an uploaded document that was never added, and waits after a refused one', async () => {
  const { client, sent } = await openEditor('8');
  const drop = (name: string, type: string) =>
    chooseFile(client, new File(['%PDF-1'], name, { type }));
  // While the refused file stands, Save sends nothing.
  await drop('notes.txt', 'text/plain');
  expect(client.text()).toContain('Invalid file format.');
  await client.click('Save');
  expect(sent()).toEqual([]);

  await drop('plan.pdf', 'application/pdf');
  const { questions } = client.get(ConfirmDialogService);
  // Not awaited yet: the save stops at a question that the test itself must answer first.
  const saving = client.click('Save');
  await expect.poll(() => questions()[0]?.message).toBe('BATCH_FILE_LEFT');
  // Answering no gives up the save, and the document is still waiting to be added.
  questions()[0]?.answer(false);
  await saving;
  expect(sent()).toEqual([]);

  await client.click('Add the document');
  await client.click('Save');
  // The file has six bytes, too few to show in a size with two decimals.
  expect(sent()[0]?.generalDocuments).toEqual([
    {
      documentName: 'plan.pdf',
      pre_TrainingDoc: expect.stringContaining('plan.pdf') as string,
      post_TrainingDoc: '',
      docType: 'Pre',
      userOrTrainer: 'User',
      fileSize: '0.00',
    },
  ]);
});

it('links documents of several searches, and says which of them nobody sees', async () => {
  const { client, press, set } = await openEditor('8');
  await client.click('Choose documents');
  const search = async (name: string) => {
    await set('document-name', name);
    await press('dialog [role=search] .defalut_btn');
  };
  await search('crane rules');
  // The first tick must outlast the second search, although its document is no longer among the
  // results.
  await client.tick('Crane rules of 2019');
  await search('radio');
  expect(client.element().querySelector('dialog')?.textContent).not.toContain('Crane rules');
  await client.tick('Radio discipline');
  await client.click('Close');
  const linked = [...client.element().querySelectorAll('app-document-side')].map((side) =>
    [...side.querySelectorAll('li strong')].map((name) => name.textContent),
  );
  // The two sides of the document list: the first has both documents in the order of ticking, the
  // second none.
  expect(linked).toEqual([['Crane rules of 2019', 'Radio discipline'], []]);
  expect(client.text()).toContain(
    "The document 'Crane rules of 2019' you have selected is inactive.",
  );
});
