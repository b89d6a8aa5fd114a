/*
 * Drives the assignment and attendance pages as an administrator against the demo server. Most
 * checks compare both what the page says and what the server has stored, since a message alone
 * wouldn't prove that the right people were recorded. Each test makes its own client, and changes
 * the server's data or adds a fault to it where it needs a special case, such as few seats or a
 * slow reply.
 */
import { AlertService } from '#core/alert.service';
import { CommonService } from '#core/common.service';
import { eventsOf } from '#demo-server/subjects/tenant-settings/event-log';
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { workbook } from '#demo-server/workbook';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { encryptText } from '#protocol/signing/encryption';
import { chooseFile } from '#testing/choose-file';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

/**
 * Returns the server's own object and not a copy, so a test can also change the batch through it.
 * Throws for an unknown id, so that a wrong number doesn't look like a failed assignment.
 */
const batchIn = (client: TestClient, id: number) => {
  const batch = batchesOf(client.tenant).find((one) => one.id === id);
  if (!batch) throw new Error(`No batch ${id}`);
  return batch;
};
/**
 * Gives 0 for an unknown code, which then finds no participant.
 */
const idOf = (client: TestClient, code: string) =>
  [...client.tenant.accounts, ...client.tenant.staff].find(({ person }) => person.UserCode === code)
    ?.person.id ?? 0;

it('assigns people whom a search has found, and asks only those who have to answer', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('searchtraining');
  await client.click('Search');
  await client.click('Assign');
  expect(client.get(AlertService).latest()?.text).toBe('PLEASESELECTTRAININGFORASSIGN');
  await client.tick('B-100');
  await client.tick('B-102');
  await client.click('Upload attendance');
  expect(client.get(AlertService).latest()?.text).toContain('one batch at a time');
  await client.click('Assign');
  expect(client.text()).toContain('Trainings chosen: 2');
  await client.click('Search');
  await client.tick('lower');
  await client.tick('manager');
  expect(warnsOfLoss()).toBe(true);
  // Switches on acceptance for the manager alone. That is why the stored answers below differ:
  // 'NoResponse' for lower, 'Accepted' for manager.
  client.element().querySelector<HTMLElement>('[role=switch][aria-label$=": manager"]')?.click();
  await client.click('Assign');
  expect(client.text()).toContain(
    "Training Batch 'B-100' Assigned Successfully for User(s) lower, manager.",
  );
  expect(warnsOfLoss()).toBe(false);
  // The message above names only B-100, so both batches are looked up on the server.
  for (const id of [100, 102]) {
    const { participants } = batchIn(client, id);
    const answers = ['lower', 'manager'].map((code) => participants.get(idOf(client, code))?.user);
    expect(answers).toEqual(['NoResponse', 'Accepted']);
  }
  for (const code of ['lower', 'manager']) {
    // Asks for the calendar with the user's own signed calls, which shows that the assignment
    // reaches the learner too. The ids may be numbers or strings, hence Number() below.
    const { body } = signedCalls(
      client.world,
      'b2b',
      code,
    )('GET', `${paths.calenderData}?DomainID=20184&UserType=USER&AgendaType=CLASSTRAINING`);
    const events = body as readonly { readonly BatchID: number | string }[];
    expect(events.map(({ BatchID }) => Number(BatchID))).toEqual([100, 102]);
  }
});

it('lets nobody accept for all while the people are being assigned', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('searchtraining');
  await client.click('Search');
  await client.tick('B-100');
  await client.click('Assign');
  await client.click('Search');
  await client.tick('lower');
  // The fault only delays the reply, with status 200, so that there is time to look at the page
  // while the request runs.
  client.world.faults.push({ path: paths.assignBatchToUser, times: 1, status: 200, delay: 50 });
  const all = () => client.element().querySelector('label [role=switch]');
  // Not awaited yet: the switch is inert only until the assignment ends, so it has to be polled in
  // between.
  const assignment = client.click('Assign');
  await expect.poll(() => all()?.matches('[inert] *'), { interval: 5 }).toBe(true);
  await assignment;
  expect(all()?.matches('[inert] *')).toBe(false);
});

it('assigns nobody when one of the people trains a batch, and nobody without a batch', async () => {
  const client = new TestClient({ user: 'admin' });
  // Swaps the last part of the current path for the assignment page, with an encrypted search for
  // user codes that contain "e". Both 'veteran' and 'viewer' match it.
  await client.openEntry('searchtraining');
  const address = `${location.pathname.replace(/[^/]+$/, '')}tmsassign/${encodeURIComponent(
    encryptText(JSON.stringify({ SearchBy: 'UserCode', SearchParam: 'e' })),
  )}`;
  // Chooses the batch by its id alone, without a tick in the search. The message below accordingly
  // says '100' and not 'B-100'.
  client.get(CommonService).setAssignBatchIds('100');
  await client.open(address);
  await client.tick('veteran');
  await client.tick('viewer');
  await client.click('Assign');
  expect(client.text()).toContain(
    "Nobody was assigned. 'veteran' is a trainer of '100' Training Batch.",
  );
  expect(client.text()).not.toContain('2 refused');
  // The viewer trains nothing here, yet isn't assigned either: one trainer among the people stops
  // the whole assignment.
  expect(batchIn(client, 100).participants.has(idOf(client, 'viewer'))).toBe(false);
  // Unticks them, or the page would ask before it is left.
  for (const code of ['veteran', 'viewer']) await client.tick(code);
  // Clears the choice and leaves the page, then opens the same address again to see it without a
  // batch.
  client.get(CommonService).setAssignBatchIds('');
  await client.openEntry('searchtraining');
  await client.open(address);
  expect(client.text()).toContain('Please select training Batch.');
  expect(client.element().querySelector('app-people-found')).toBeNull();
});

it('takes invitations from a sheet until the seats run out', async () => {
  const client = new TestClient({ user: 'admin' });
  const batch = batchIn(client, 100);
  // One seat is left for two invitations, so lower, who comes first in the sheet, gets it and
  // viewer is refused.
  batch.seats = 5; // four of them are taken
  await client.openEntry('searchtraining');
  await client.click('Search');
  await client.tick('B-100');
  await client.click('Assign by spreadsheet');
  // The answers differ in case on purpose, since both spellings have to pass as YES.
  const rows = [
    ['User_Code', 'Auto Accept'],
    ['lower', 'yes'],
    ['viewer', 'YES'],
  ];
  await chooseFile(client, new File([new Uint8Array(workbook('Users', rows))], 'users.xlsx'));
  await client.click('Check the sheet');
  await expect.poll(() => client.text()).toContain('The sheet has no mistakes.');
  await client.click('Check the users');
  await client.click('Assign');
  expect(client.text()).toContain('Assigned Successfully for User(s) lower.');
  expect(client.text()).toContain('Seat Limit Exceeded');
  expect(batch.participants.has(idOf(client, 'viewer'))).toBe(false);
  // The texts of this log entry aren't translated.
  const entry = { SectionType: 'TMSAssignByExcelModule', ActionStatus: 'SUCCESS' };
  await expect.poll(() => eventsOf(client.tenant)).toContainEqual(expect.objectContaining(entry));
});

it('records attendance by a sheet for the batch that was ticked, and for no other', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('searchtrainingattend');
  await client.click('Search');
  await client.tick('B-7');
  await client.click('Upload attendance');
  // The second row marks the session columns: a column from Session1 onwards counts only if its
  // cell there is filled. The small 'p' has to pass as a mark too.
  const rows = [
    ['Batch_ID', 'UserCode', 'Session1', 'Session2'],
    ['', '', 'Monday', 'Tuesday'],
    ['B-7', 'learner', 'p', 'A'],
  ];
  // The attendance stands on the second sheet, because the import skips the first one.
  const bytes = workbook('Read first', [['P or A']], ['Attendance', rows]);
  await chooseFile(client, new File([new Uint8Array(bytes)], 'attendance.xlsx'));
  await client.click('Check the sheet');
  await expect.poll(() => client.text()).toContain('The sheet has no mistakes.');
  await client.click('Check the users');
  // Fails one upload only. The step stays open after a failure, so the same button can send the
  // rows again without a new check.
  client.world.faults.push({ path: paths.attendanceUpload, times: 1, status: 500, delay: 0 });
  await client.click('Save the attendance');
  expect(client.text()).toContain('The attendance may not have been saved. Try again.');
  await client.click('Save the attendance');
  expect(client.text()).toContain('The attendance was saved.');
  const { attendance } = batchIn(client, 7).participants.get(idOf(client, 'learner')) ?? {};
  expect([...(attendance?.values() ?? [])]).toEqual(['Present', 'Absent']);

  // The address still holds the encrypted name B-7, while the memory now says B-8. The page must
  // then refuse to import for either of them.
  client.get(CommonService).setAssignBatchIds('8', 'B-8');
  const here = location.pathname;
  await client.openEntry('searchtrainingattend');
  await client.open(here);
  expect(client.text()).toContain('Choose the training first.');
});
