/*
 * Tests the learner's forms by clicking through the pages against a demo server, and compares what
 * is shown with the server's own data. A helper opens a form from the list and returns functions
 * that choose options and submit groups. Failures are staged by queueing faults for a path or by
 * changing the server's data directly, which tells a request that was lost from one whose answer
 * was lost.
 */
import { AlertService } from '#core/alert.service';
import { LoggingService } from '#core/logging.service';
import { ModalService } from '#core/modal.service';
import { assignedJobFormsOf } from '#demo-server/subjects/competencies/on-the-job/assignments';
import { ojtmodule } from '#protocol/competencies/paths';
import { TestClient } from '#testing/test-client';

/**
 * Opens a form by its name, through the list, so that the encrypted link is tested as well.
 * `crane` and `mooring` are the server's live objects: tests read stored answers from them and
 * change them to provoke refusals.
 */
async function openForm(name = 'Quay crane') {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/OJTModule');
  await client.click(name);
  const modal = client.get(ModalService);
  const [crane, mooring] = assignedJobFormsOf(client.tenant);
  const field = (task: string) =>
    [...client.element().querySelectorAll('fieldset')].find(({ textContent }) =>
      textContent.includes(task),
    );
  // Reads the tick from the inputs themselves, not from the component's data, as the two can
  // differ after a failed choice. Gives undefined if nothing is ticked.
  const ticked = (task: string) =>
    field(task)?.querySelector(':checked')?.closest('label')?.textContent.trim();
  const choose = async (task: string, option: string) => {
    const labels = [...(field(task)?.querySelectorAll('label') ?? [])];
    labels.find(({ textContent }) => textContent.includes(option))?.click();
    await client.settle();
  };
  /** Opens the dialog of a task group and clicks its main button. */
  const submit = async (group: string) => {
    const sections = [...client.element().querySelectorAll('section')];
    const section = sections.find(({ textContent }) => textContent.includes(group));
    section?.querySelector<HTMLElement>('.accordian-body > button')?.click();
    await client.settle();
    await press();
  };
  // Clicks the main button of a dialog that is already open, which allows a second try without
  // opening it again.
  const press = async () => {
    client.element().querySelector<HTMLElement>('dialog .ant-btn-primary')?.click();
    await client.settle();
  };
  return { client, crane, mooring, choose, modal, press, submit, ticked };
}

it('shows open forms first, and the counts of all but the total', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/OJTModule');
  const names = [...client.element().querySelectorAll('.with-side .rows strong')];
  expect(names.map(({ textContent }) => textContent)).toEqual(['Quay crane', 'Mooring a ship']);
  const rows = [...client.element().querySelectorAll('app-chart tbody tr')];
  // Four points are expected from two charts; the total that comes with the pending tasks must not
  // be among them.
  expect(rows.map(({ textContent }) => textContent)).toEqual([
    'Open4',
    'To submit1',
    'Completed1',
    'Pending1',
  ]);
});

it('says so when somebody has no forms', async () => {
  const client = new TestClient({ user: 'veteran' });
  await client.open('/b2b/OJTModule');
  expect(client.text()).toContain('No forms yet');
});

it('stores each choice at once, and counts anew on the way back', async () => {
  const { choose, client, crane, ticked } = await openForm();
  expect(ticked('Lift a full container')).toBeUndefined();
  await choose('Lift a full container', 'On my own');
  expect(client.text()).toContain('2 of 3 answered');
  // The server stores the option as the number 3, while the request below carries the text "3".
  expect(crane?.groups[1]?.tasks[1]?.chosen).toBe(3);
  expect(client.requests.at(-1)?.body).toEqual({
    UTS_Code: 'UFA1-2-2',
    taskOption_Code: '3',
    Is_Submit: false,
    Ref_Domain_ID: 20184,
    Ref_User_ID: String(crane?.userID),
  });
  await client.open('/b2b/OJTModule');
  // One new answer moves one task: the chart had 4 open and 1 to submit, and now has 3 and 2. This
  // shows that the counts are loaded again on the way back.
  expect(client.element().querySelector('app-chart tbody')?.textContent).toBe('Open3To submit2');
});

// With 500 the request itself fails; with 200 an answer comes, but the group is gone and the
// choice can't be stored. Both must bring back the earlier tick and show an alert.
it.each([500, 200])('ticks the stored option again when a choice got lost (%i)', async (status) => {
  const { choose, client, crane, ticked } = await openForm();
  if (status === 200)
    crane?.groups.splice(1, 1); // another user has deleted the group
  else client.world.faults.push({ path: ojtmodule.submitTaskStatus, times: 1, status, delay: 0 });
  await choose('Lift an empty container', 'Not yet');
  expect(ticked('Lift an empty container')).toBe('With help');
  expect(client.get(AlertService).latest()?.type).toBe('danger');
});

it('ticks what is stored when only the answer got lost', async () => {
  const { choose, client, ticked } = await openForm();
  const path = ojtmodule.submitTaskStatus;
  // With `acts` the server stores the choice and yet answers with an error. The page first returns
  // to the old tick, and its reload then finds "Not yet".
  client.world.faults.push({ path, times: 1, status: 500, acts: true, delay: 0 });
  await choose('Lift an empty container', 'Not yet');
  expect(ticked('Lift an empty container')).toBe('Not yet');
});

it('shows the last choice while answers to earlier ones come', async () => {
  const { choose, client, crane, ticked } = await openForm();
  const path = ojtmodule.submitTaskStatus;
  // Both answers are delayed by 100 ms, so the check every 10 ms looks at the ticks several times
  // between them.
  client.world.faults.push({ path, times: 2, status: 200, delay: 100 });
  const shown = new Set<string | undefined>();
  const watch = setInterval(() => shown.add(ticked('Lift an empty container')), 10);
  // The clicks aren't awaited, so both happen before the first check. "Not yet" would get into the
  // set only if the answer to the first choice brought it back.
  for (const label of ['Not yet', 'On my own']) void choose('Lift an empty container', label);
  await expect.poll(() => crane?.groups[1]?.tasks[0]?.chosen).toBe(3);
  await client.settle();
  clearInterval(watch);
  expect([...shown]).toEqual(['On my own']);
});

it('submits a task group only with stars and a comment', async () => {
  const { client, modal, submit } = await openForm();
  // Counted before the dialog opens, to prove at the end that neither incomplete attempt sent
  // anything.
  const before = client.requests.length;
  await submit('Lifting');
  expect(modal.latest()).toMatchObject({
    type: 'danger',
    text: 'Give one to five stars. Write a comment.',
  });
  modal.close();
  const [, , , four] = client.element().querySelectorAll<HTMLElement>('app-rating-stars button');
  four?.click();
  // The user changes four stars to three.
  four?.previousElementSibling?.dispatchEvent(new Event('click'));
  await client.settle();
  client.element().querySelector<HTMLElement>('dialog .ant-btn-primary')?.click();
  expect(modal.latest()?.text).toBe('Write a comment.');
  expect(client.requests).toHaveLength(before);
  expect(client.element().querySelectorAll('app-rating-stars .given')).toHaveLength(3);
});

it('keeps what was written when a submission is refused', async () => {
  const { client, modal, mooring, press, submit } = await openForm('Mooring a ship');
  const log = vi.spyOn(client.get(LoggingService), 'setEventlog');
  const [group] = mooring?.groups ?? [];
  // Emptying the server's list makes it refuse the submission. The group is taken out above first,
  // since it couldn't be reached through the list afterwards.
  const kept = mooring?.groups.splice(0) ?? [];
  await submit('Lines');
  expect(modal.latest()).toMatchObject({ type: 'danger', text: 'NOTUPDATED' });
  modal.close();
  // The first two arguments of the log call are skipped; the rest are the action, message, result
  // and status, already translated.
  await expect
    .poll(() => log.mock.calls.at(-1)?.slice(2))
    .toEqual(['Mooring a ship (form)', 'On-the-job training', 'Send', 'Failed']);

  mooring?.groups.push(...kept);
  // Clears the stored opinion, so that the rating and comment found below must come from the
  // dialog, which has kept them since the refusal.
  Object.assign(group ?? {}, { rating: 0, comment: '' });
  await press();
  expect(modal.latest()).toMatchObject({ type: 'success', text: 'OJTSUBMITMESSEGE' });
  expect(group).toMatchObject({ rating: 4, comment: '<p>Tomas showed me <b>twice</b>.</p>' });
  expect(client.element().querySelector('app-submit-dialog')).toBeNull();
});

it('asks what is stored when the answer to a submission got lost', async () => {
  const { client, submit } = await openForm('Mooring a ship');
  const path = ojtmodule.submitTaskStatus;
  client.world.faults.push({ path, times: 1, status: 500, acts: true, delay: 0 });
  await submit('Lines');
  // The last request must be the one that loads the form, because the page can't know from a
  // failed answer whether the group was submitted.
  expect(client.requests.at(-1)?.url).toContain(ojtmodule.AssignedTask);
});
