/*
 * Checks the page that writes the same values into many assignments, with a test client that works
 * the page and a demo server that keeps the attempts. Changing an attempt through `allAttemptsOf`
 * plays a learner or a colleague who is busy meanwhile, and pushed faults play requests that fail,
 * answer late or take effect without a proper answer. Much of this is about one question: whether
 * a row still is what it was when it was ticked, since a save would overwrite what has been
 * reached since.
 */
import { allAttemptsOf } from '#demo-server/subjects/courses/all-attempts';
import type { MissingCourseDataRow } from '#protocol/course-admin/corrections';
import { UpdateCourseStatus } from '#protocol/course-admin/paths';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

async function openPage() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('updatecoursestatus');
  const sent = (key: keyof typeof UpdateCourseStatus) =>
    client.requests.filter(({ url }) => url.includes(UpdateCourseStatus[key]));
  // Takes the first table row that contains the text, and in it the button whose label begins with
  // the title. If either is missing nothing is pressed, and the test fails only at a later
  // expectation.
  const command = async (row: string, title: string) => {
    const rows = [...client.element().querySelectorAll('tr')];
    const found = rows.find(({ textContent }) => textContent.includes(row));
    found?.querySelector<HTMLElement>(`button[aria-label^="${title}"]`)?.click();
    await client.settle();
  };
  // Leaves out the status, which a test chooses itself where it matters.
  const enter = async (score: string) => {
    await client.type('Completed on', '9/3/2026');
    await client.type('Last opened', '9/3/2026');
    await client.type('Time spent', '09:05:07');
    await client.type('Score', score);
    await client.type('Reason', 'Paper forms');
  };
  return { client, command, enter, sent };
}

it('writes the same values into the ticked assignments, where the learner finds them', async () => {
  const { client, enter, sent } = await openPage();
  await client.type('Last name', 'lindqvist');
  await client.click('Show the assignments');
  // `Active` is part of the search although the test has typed nothing but a last name.
  expect(sent('UserAssignedCourses')[0]?.body).toMatchObject({
    ReportType: 'ELEARN',
    SearchBy: 'LastName,Active',
    TopicIDs: '',
  });
  await client.click('Set values in records: 0');
  expect(client.text()).toContain('Please select atleast one user');
  await client.tick('Forklift: the daily check');
  await client.tick('Securing loads on trucks');
  await client.click('Set values in records: 2');
  // Nothing has been entered yet, so the dialog must ask for the reason and send no request.
  await client.click('Save the values');
  expect(client.text()).toContain('Say why.');
  expect(sent('SyncUserMissingData')).toHaveLength(0);

  await client.choose('course-status', 'Completed');
  await enter('75');
  await client.click('Save the values');
  expect(client.text()).toContain('Data synced successfully.');
  expect(client.text()).toContain('Set values in records: 0');
  // Below the rows, since that part of a long list is always in view.
  const note = client.element().querySelector('.action-bar .late')?.textContent;
  // A save doesn't load the list anew, so the page has to say that the rows still show what was
  // there before.
  expect(note).toContain('These are the old values.');

  const { missingData } = sent('SyncUserMissingData')[0]?.body as {
    missingData: MissingCourseDataRow[];
  };
  // Takes the assignment's id off both rows, so that the rest can be compared: the ids must differ
  // and everything else must be equal.
  const [{ Ref_Assignment_ID: first, ...one }, { Ref_Assignment_ID: second, ...other }] =
    missingData as [MissingCourseDataRow, MissingCourseDataRow];
  expect(first).not.toBe(second);
  expect(one).toEqual(other);
  expect(one).toMatchObject({ RawScore: '75', AssessmentStatus: '', TotalAccessTime: '09:05:07' });
  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  // The score was sent as the text `75` and is kept as a number; the day typed as `9/3/2026` is
  // kept with leading zeros.
  expect(allAttemptsOf(client.tenant).get(`${id} 101`)).toMatchObject({
    status: 'Completed',
    score: 75,
    completed: '09/03/2026',
  });
});

it('shows whoever comes back what learners have reached meanwhile', async () => {
  const { client } = await openPage();
  await client.type('Last name', 'lindqvist');
  await client.click('Show the assignments');
  // Looks the row up at each call, since its element may have been replaced after a reload.
  const row = () =>
    [...client.element().querySelectorAll('tr')].find(({ textContent }) =>
      textContent.includes('Forklift: the daily check'),
    )?.textContent;
  expect(row()).toContain('In Progress');
  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  Object.assign(allAttemptsOf(client.tenant).get(`${id} 103`) ?? {}, { status: 'Completed' });
  await client.comeBack();
  expect(row()).toContain('Completed');
});

it('writes nothing over what learners have reached since they were ticked', async () => {
  const { client, enter, sent } = await openPage();
  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  await client.type('Last name', 'lindqvist');
  await client.click('Show the assignments');
  await client.tick('Forklift: the daily check');
  await client.tick('Securing loads on trucks');
  await client.click('Set values in records: 2');
  await enter('75');
  // The learner goes on while the dialog is already open, so a check made on opening it would come
  // too early.
  Object.assign(allAttemptsOf(client.tenant).get(`${id} 103`) ?? {}, { status: 'Completed' });
  const path = UpdateCourseStatus.UserAssignedCourses;
  // Before writing, the save loads the assignments once more. When that fails nobody knows whether
  // the rows are still the same, so nothing may be sent; the second press looks again and
  // succeeds.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Save the values');
  expect(sent('SyncUserMissingData')).toHaveLength(0);
  await client.click('Save the values');
  const [{ missingData } = { missingData: [] }] = sent('SyncUserMissingData').map(
    ({ body }) => body as { missingData: MissingCourseDataRow[] },
  );
  // Of the two ticked rows, the one for course 103 has changed and is left out, while the one for
  // course 101 still gets its 75.
  expect(missingData).toHaveLength(1);
  expect(allAttemptsOf(client.tenant).get(`${id} 103`)?.score).not.toBe(75);
  expect(allAttemptsOf(client.tenant).get(`${id} 101`)?.score).toBe(75);
  expect(client.text()).toContain('has changed them: Ana (learner): “Forklift: the daily check”.');

  await client.tick('Forklift: the daily check');
  // Another change, this time between the tick and the opening of the dialog.
  Object.assign(allAttemptsOf(client.tenant).get(`${id} 103`) ?? {}, { status: 'In Progress' });
  await client.comeBack(); // the list shows it, but not on each of its pages
  await client.click('Set values in records: 1');
  await enter('80');
  await client.click('Save the values');
  // What counts is the row as it was when it was ticked, not as it was when the dialog opened. The
  // save therefore sends nothing, and the count stays at the one from before.
  expect(sent('SyncUserMissingData')).toHaveLength(1);
  expect(client.text()).not.toContain('These are the old values');
});

it('takes values written before for no change by the learner', async () => {
  const { client, enter, sent } = await openPage();
  await client.type('Last name', 'lindqvist');
  await client.click('Show the assignments');
  // In the second round the record holds the 75 of the first one. That differs from the row as it
  // was first loaded, but must not pass for a change by the learner, so both saves have to go out.
  for (const score of ['75', '80']) {
    await client.tick('Forklift: the daily check');
    await client.click('Set values in records: 1');
    await client.comeBack(); // from the window that tells the values
    await client.choose('course-status', 'Completed');
    await enter(score);
    await client.click('Save the values');
    expect(client.text()).toContain('Data synced successfully.');
  }
  expect(sent('SyncUserMissingData')).toHaveLength(2);
});

// The two ways differ in what renews the list: the press on the button itself, or the return to
// the page before it. The warning must come in both.
it.each(['presses the button', 'comes back'])(
  'shows what a colleague has written since the last correction to whoever %s',
  async (way) => {
    const { client, enter, sent } = await openPage();
    await client.type('Last name', 'lindqvist');
    await client.click('Show the assignments');
    const begin = async () => {
      await client.tick('Forklift: the daily check');
      if (way === 'comes back') await client.comeBack();
      await client.click('Set values in records: 1');
    };
    await begin();
    await client.choose('course-status', 'Completed');
    await enter('75');
    await client.click('Save the values');
    const { id } = accountOf(client.world, 'b2b', 'learner').person;
    // Keeps the stored object itself: the colleague's values are put into it, and the last
    // expectation reads from it what the second save has written.
    const attempt = allAttemptsOf(client.tenant).get(`${id} 103`);
    Object.assign(attempt ?? {}, { completed: '01/02/2026', score: 90 });
    await begin();
    const write = [...client.element().querySelectorAll('button')].find(({ textContent }) =>
      textContent.includes('Set values in records'),
    );
    // The press in `begin` has used up the one warning, so another press would open the dialog.
    // The second half of a double click must not do that, or the warning would go unread.
    write?.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 2 })); // of a double click
    await client.settle();
    expect(client.element().querySelector('dialog[open]')).toBeNull();
    expect(client.text()).toMatch(/Changed since you last corrected them: Ana .*Forklift/);
    expect(client.text()).toContain('01/02/2026');

    // A separate press now opens the dialog, and the colleague's 90 may be replaced by 80.
    await client.click('Set values in records: 1');
    await enter('80');
    await client.click('Save the values');
    expect(sent('SyncUserMissingData')).toHaveLength(2);
    expect(attempt?.score).toBe(80);
  },
);

it('drops a list that was on its way while values were written', async () => {
  const { client, enter, sent } = await openPage();
  await client.type('Last name', 'lindqvist');
  await client.click('Show the assignments');
  const { SyncUserMissingData, UserAssignedCourses } = UpdateCourseStatus;
  // Stops short of saving, because the two saves of this test are pressed in different ways.
  const write = async (status: string) => {
    await client.tick('Forklift: the daily check');
    await client.click('Set values in records: 1');
    await client.choose('course-status', status);
    await enter('75');
  };
  await write('Completed');
  client.world.faults.push({
    path: SyncUserMissingData,
    times: 1,
    status: 200,
    wait: 200,
    delay: 0,
  });
  // Pressed on the element itself, so that the test can go on while the save is still waiting for
  // its answer.
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  // The save loads the list before it writes. Only once the write is out may the next fault be
  // pushed, or the delay would hit that load instead of the one that coming back sets off.
  await vi.waitFor(() => expect(sent('SyncUserMissingData')).toHaveLength(1));
  client.world.faults.push({ path: UserAssignedCourses, times: 1, status: 200, delay: 600 });
  await client.comeBack();
  expect(client.text()).toContain('Data synced successfully.');
  // The delayed list was asked for before the save was answered and may show the old values. If it
  // were kept, this second write would take the row for changed by the learner and leave it out.
  await write('Inprogress');
  await client.click('Save the values');
  expect(client.text()).not.toContain('Left as they are');
  expect(sent('SyncUserMissingData')).toHaveLength(2);
});

it('writes nothing over what learners have reached before a try that sent nothing', async () => {
  const { client, enter, sent } = await openPage();
  await client.type('Last name', 'lindqvist');
  await client.click('Show the assignments');
  await client.tick('Forklift: the daily check');
  await client.click('Set values in records: 1');
  await enter('75');
  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  Object.assign(allAttemptsOf(client.tenant).get(`${id} 103`) ?? {}, { status: 'Completed' });
  const path = UpdateCourseStatus.UserAssignedCourses;
  // The first request looks whether the learner has gone on, the second one loads the list anew.
  for (const [status, delay] of [
    [500, 0],
    [200, 300],
  ] as const)
    client.world.faults.push({ path, times: 1, status, delay });
  // The look fails, so this try sends nothing, and the learner's progress is not yet known to the
  // page.
  await client.click('Save the values');
  await client.click('Cancel');
  // The dialog is opened again for the row that is still ticked. The list loaded in between
  // already shows `Completed`, but this must not become the new state to compare with, or the save
  // would overwrite it.
  await client.click('Set values in records: 1');
  await enter('75');
  await client.click('Save the values');
  expect(client.text()).toContain('has changed them: Ana (learner): “Forklift');
  expect(sent('SyncUserMissingData')).toHaveLength(0);
});

it('takes values that have arrived without an answer for its own', async () => {
  const { client, enter, sent } = await openPage();
  await client.type('Last name', 'lindqvist');
  await client.click('Show the assignments');
  const path = UpdateCourseStatus.SyncUserMissingData;
  for (const status of ['Completed', 'Inprogress']) {
    // With `acts` the values are written although the answer is a 504. The next try thus finds its
    // own values in the record and must not take them for the learner's.
    client.world.faults.push({ path, times: 1, status: 504, delay: 0, acts: true });
    await client.tick('Forklift: the daily check');
    await client.click('Set values in records: 1');
    const dialog = client.element().querySelector('dialog[open]');
    expect(dialog?.textContent).toContain('Ana (learner): “Forklift: the daily check”');
    await client.choose('course-status', status);
    await enter('75');
    await client.click('Save the values');
    expect(client.text()).toContain('No answer came.');
    await client.click('Save the values');
    expect(client.text()).toContain('Data synced successfully.');
    expect(client.text()).not.toContain('Left as they are');
  }
  // Two rounds with two tries each: the one without an answer and the one that succeeds.
  expect(sent('SyncUserMissingData')).toHaveLength(4);
});

it('writes into records that were fixed above their list', async () => {
  const { client, command, enter, sent } = await openPage();
  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  // A score of 40 on a course that was never started is the contradiction that is fixed below.
  Object.assign(allAttemptsOf(client.tenant).get(`${id} 103`) ?? {}, {
    status: 'NotStarted',
    score: 40,
  });
  await client.type('Last name', 'lindqvist');
  await client.click('Show the assignments');
  await command('Score without a start', 'Fix the records');
  await client.tick('Forklift: the daily check');
  await client.click('Set values in records: 1');
  await enter('75');
  await client.click('Save the values');
  // The fix has changed the record since the list was first loaded. As it was made on this page,
  // it must not keep the row out of the save.
  expect(sent('SyncUserMissingData')).toHaveLength(1);
});

it('lets nobody score more than 100, and makes no 855 of 85,5', async () => {
  const { client } = await openPage();
  await client.click('Show the assignments');
  await client.tick('Forklift: the daily check');
  await client.click('Set values in records: 1');
  const score = () => client.element().querySelector<HTMLInputElement>('#raw-score');
  // Dropping the comma would turn this into 855, so the text has to stay as typed and be refused,
  // even after the field is left.
  await client.type('Score', '85,5');
  score()?.dispatchEvent(new FocusEvent('blur'));
  await client.settle();
  expect(client.text()).toContain('Enter a whole number.');
  expect(score()?.value).toBe('85,5');
  // Both are cut to 100 with a message, whether they have three digits or four.
  for (const typed of ['150', '1000']) {
    await client.type('Score', typed);
    expect(client.text()).toContain('Value can not be greater than 100');
    expect(score()?.value).toBe('100');
  }
});

it('shows the records that contradict themselves, and counts anew once they are fixed', async () => {
  const { client, command, sent } = await openPage();
  const row = 'Completed without a day';
  // Asks for at least one such record, since a fix of none would prove nothing.
  expect(client.text()).toMatch(/Completed without a day [1-9]/);
  await command(row, 'Show the records');
  expect(client.element().querySelector('dialog')?.textContent).toContain('Completed');
  await client.click('Close');
  await command(row, 'Fix the records');
  expect(client.text()).toContain('Process completed successfully');
  expect(client.text()).toContain('Completed without a day 0');
  const path = UpdateCourseStatus.FixIncontinenceData;
  // The status is 200 and only the text tells of the failure, so the page has to read the answer
  // itself.
  client.world.faults.push({ path, times: 1, status: 200, delay: 0, says: 'Not Updated' });
  await command(row, 'Fix the records');
  expect(client.text()).toContain('Something went wrong');
  // One count on opening the page and one after the fix that worked; the failed one sets off none.
  expect(sent('IncontinenceDataCount')).toHaveLength(2);
});
