/*
 * Runs the pages for groups in a test client against the demo server, and compares what shows,
 * what is sent and what the server's store holds afterwards. Tests start with openPage(), which
 * hands back helpers that share one client. Some change the store directly while a page is open;
 * that stands for a colleague's work, which the page can't know until it loads the groups again.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Leaving } from '#core/leaving';
import { groupsOf, type Member } from '#demo-server/subjects/learning-path-admin/group-store';
import { publishedOf } from '#demo-server/subjects/courses/published';
import type { GroupInterventionRow } from '#protocol/learning-path-admin/groups';
import { AdminLearningPath, learningIntervention } from '#protocol/learning-path-admin/paths';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

async function openPage(address: string, prepare?: (client: TestClient) => void) {
  const client = new TestClient({ user: 'admin' });
  // Runs before the page opens, so that its first load finds the changed data already.
  prepare?.(client);
  await client.openEntry(address);
  // RxJS timers run on setInterval, so faking the intervals lets a test skip the pages' waits.
  // Promises and setTimeout go on as usual.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const tick = async (...texts: string[]) => {
    for (const text of texts) {
      // The labels are looked up again for each text, since ticking a kind can bring new ones. A
      // text without a label is passed over in silence, so a misspelt one shows only in what the
      // test expects later.
      const labels = [...client.element().querySelectorAll('app-intervention-picker label')];
      const label = labels.find(({ textContent }) => textContent.trim() === text);
      (label as HTMLElement | undefined)?.click();
      await client.settle();
    }
  };
  /** Saves, and waits as long as the page does before it looks for the group. */
  const save = async () => {
    await client.click('Save');
    // 3000 ms covers both waits: 2000 for a new group, 3000 for a changed one.
    vi.advanceTimersByTime(3000);
    await client.settle();
  };
  const sent = () =>
    client.requests
      .filter(({ url }) => url.endsWith(learningIntervention.assignDeaasignInterventions))
      .flatMap(
        ({ body }) =>
          (body as { LearningIntervention: readonly GroupInterventionRow[] }).LearningIntervention,
      )
      .map((row) =>
        [row.Action, row.LearningInterventionGroupID, row.ObjectCode, row.Ref_Object_ID].join(' '),
      );
  // Reads the demo server's store, not the page; undefined if there is no such group.
  const members = (id: number) =>
    groupsOf(client.tenant)
      .find((group) => group.id === id)
      ?.members.map((member) => member.join(' '));
  return { client, members, save, sent, tick };
}

it('fills the group that it has made, even if another has the same name', async () => {
  const { client, members, save, sent, tick } = await openPage('interventions/addgroup');
  await client.click('Save');
  expect(client.text()).toContain('Pick at least one thing to learn.');
  await client.type('Name', 'First week');
  await client.click('Save');
  expect(document.activeElement?.closest('label')?.textContent).toContain('Courses');
  await tick('Courses', 'Lift with your legs', 'Learning paths', 'Safe loads');
  const fail = (path: string) =>
    client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain('The group was added');
  // The group exists, but its content hasn't been sent, so leaving would still lose the choice.
  expect(warnsOfLoss()).toBe(true);
  // The group was added, but the search for it fails.
  fail(AdminLearningPath.blended.getLearningInterventionGroup);
  vi.advanceTimersByTime(3000);
  await client.settle();
  expect(client.text()).toContain('Something went wrong');
  // This time the search finds the group, and sending its content fails. The next Save goes on
  // with the id that was found.
  fail(learningIntervention.assignDeaasignInterventions);
  await save();
  expect(client.text()).toContain('Something went wrong');
  expect(warnsOfLoss()).toBe(true);
  await save();
  expect(warnsOfLoss()).toBe(false);
  // Three Saves with a complete form have made one group. The new one has id 3, and its content
  // below shows that the older group of the same name wasn't taken for it.
  expect(groupsOf(client.tenant).map(({ name }) => name)).toEqual([
    'First week',
    'Every year',
    'First week',
  ]);
  // New groups are sent the codes as the store has them, here LEARNINGPATH; for changed groups it
  // is LEARNING PATH.
  expect(members(3)).toEqual(['ELEARN 102', 'LEARNINGPATH 502']);
  expect(sent().slice(-2)).toEqual(['ASSIGN 3 ELEARN 102', 'ASSIGN 3 LEARNINGPATH 502']);
  expect(client.element().querySelector<HTMLInputElement>('#group-name')?.value).toBe('');
});

it('asks before a kind goes from which something was chosen', async () => {
  const { client, tick } = await openPage('interventions/addgroup');
  const isChosen = () => client.element().querySelector('app-admin-grid') !== null;
  // Ticking Documents twice opens and closes a kind with nothing chosen, which needs no question.
  // The one question comes from closing Courses.
  await tick('Courses', 'Lift with your legs', 'Documents', 'Documents', 'Courses');
  const { questions } = client.get(ConfirmDialogService);
  expect(questions()).toHaveLength(1);
  questions()[0]?.answer(false);
  await client.settle();
  expect(isChosen()).toBe(true);
  await tick('Courses');
  questions()[0]?.answer(true);
  await client.settle();
  expect(isChosen()).toBe(false);
});

it('takes only members out of a group, and leaves what is switched off', async () => {
  const { client, members, save, sent, tick } = await openPage('interventions/groups', (one) => {
    const { courses } = publishedOf(one.tenant);
    // Course 101 is in the group, but switched off, so the form can't offer it.
    const course = courses.get(101);
    if (course) courses.set(101, { ...course, record: { ...course.record, courseActive: false } });
  });
  await client.click('First week');
  await tick('Forklift: the daily check', 'Forklift: the daily check', 'New at the terminal');
  await tick('Safe loads');
  await save();
  // The page sends the whole choice, so 102 is assigned again though the group holds it. 101 is in
  // no row and stays in the store.
  expect(sent()).toEqual([
    'ASSIGN 1 E-LEARN 102',
    'ASSIGN 1 ASSESSMENT 61',
    'ASSIGN 1 LEARNING PATH 502',
    'DEASSIGN 1 LEARNING PATH 501',
  ]);
  expect(members(1)?.sort()).toEqual([
    'ASSESSMENT 61',
    'ELEARN 101',
    'ELEARN 102',
    'LEARNINGPATH 502',
  ]);
  expect(client.element().querySelector('app-group-form')).toBeNull();
});

it('leaves what a colleague has put into the open group, and what he has taken out', async () => {
  const { client, members, save, tick } = await openPage('interventions/groups');
  await client.click('First week');
  const group = groupsOf(client.tenant).find(({ id }) => id === 1);
  const [taken, ...others] = group?.members ?? [];
  // A colleague takes out the first thing and adds document 507, while the form still has the
  // content from before.
  if (group) group.members = [...others, ['DOCUMENT', 507]];
  await tick('Safe loads');
  await save();
  expect(members(1)).toContain('LEARNINGPATH 502');
  expect(members(1)).toContain('DOCUMENT 507');
  // The form still has it picked, but it was there at opening and is gone now, so it isn't
  // assigned again.
  expect(members(1)).not.toContain(taken?.join(' '));
});

it('asks before it switches on a group that a colleague has switched off since', async () => {
  const { client, members, save, tick } = await openPage('interventions/groups');
  await client.click('First week');
  const group = groupsOf(client.tenant).find(({ id }) => id === 1);
  if (group) group.isActive = false;
  await tick('Safe loads');
  const { questions } = client.get(ConfirmDialogService);
  // The question comes after Save, because the page then reads the group again and finds it
  // switched off.
  await save();
  expect(questions()[0]?.message).toBe('GROUP_SWITCHED_ON');
  questions()[0]?.answer(false);
  await client.settle();
  expect(group?.isActive).toBe(false);
  expect(members(1)).not.toContain('LEARNINGPATH 502');
});

it.each(['Remove', 'Save'])('never empties a group with a colleague by "%s"', async (press) => {
  const { client, members, save, tick } = await openPage('interventions/groups');
  const inList = press === 'Remove';
  if (inList) {
    client.element().querySelector<HTMLElement>('[aria-label^="What the group"]')?.click();
    await client.settle();
    await client.tick('Lift with your legs');
  } else {
    await client.click('First week');
    await tick('Lift with your legs');
  }
  const group = groupsOf(client.tenant).find(({ id }) => id === 1);
  // The colleague leaves just the course that is about to go. What the page shows still has more
  // in it, so it takes the fresh load to reveal that nothing would be left.
  if (group) group.members = [['ELEARN', 102]];
  if (inList) {
    await client.click(press);
    client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
    await client.settle();
    expect(client.element().querySelector('dialog[open]')).toBeNull();
  } else await save();
  expect(client.text()).toContain('A group must contain at least one thing.');
  expect(members(1)).not.toEqual([]);
});

it('takes out all that it knows while the group holds something of another kind', async () => {
  const { client, members, save, tick } = await openPage('interventions/groups', (one) => {
    const [group] = groupsOf(one.tenant);
    const survey = ['SURVEY', 9] as unknown as Member;
    if (group) group.members = [['ELEARN', 102], survey];
  });
  await client.click('First week');
  await tick('Lift with your legs');
  await save();
  // The course goes although nothing known is left, since the survey keeps the group from being
  // empty.
  expect(members(1)).toEqual(['SURVEY 9']);
  expect(client.text()).not.toContain('at least one thing');
});

it('lets him go who was asked while his group was filled, once that is done', async () => {
  const { client, members, tick } = await openPage('interventions/groups');
  await client.click('First week');
  await tick('Safe loads');
  await client.click('Save');
  expect(client.text()).toContain('The group was changed');
  // Not awaited yet, as the save is still in its wait: the promise resolves once the timer below
  // has run and the content is sent, without an answer to the question.
  const leaves = client.get(Leaving).mayLeave();
  await client.settle();
  const { questions } = client.get(ConfirmDialogService);
  expect(questions()).toHaveLength(1);
  vi.advanceTimersByTime(3000);
  await client.settle();
  expect(await leaves).toBe(true);
  expect(members(1)).toContain('LEARNINGPATH 502');
});

it('says that a group stays which users have', async () => {
  const { client } = await openPage('interventions/groups');
  await client.tick('First week');
  await client.click('Delete');
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.element().querySelector('.ant-alert-error')?.textContent).toContain(
    'Delete: not possible. First week is linked to users',
  );
  expect(groupsOf(client.tenant)).toHaveLength(2);
});

it('keeps one thing in each group, and tells things of one name apart', async () => {
  const { client, members } = await openPage('interventions/groups', (one) => {
    const [, group] = groupsOf(one.tenant);
    if (group)
      group.members = [
        ['ELEARN', 105],
        ['ASSESSMENT', 61],
      ];
  });
  const show = client.element().querySelectorAll<HTMLElement>('[aria-label^="What the group"]');
  [...show].find((one) => one.closest('tr')?.textContent.includes('Every year'))?.click();
  await client.settle();
  // Both things ticked means all, which is refused without a question and clears the ticks. So one
  // is ticked again below.
  await client.tick('Fire extinguishers');
  await client.tick('Loads, the final questions');
  await client.click('Remove');
  expect(client.text()).toContain('A group must contain at least one thing.');
  await client.tick('Fire extinguishers');
  const takeOut = async () => {
    await client.click('Remove');
    const question = client.element().querySelector('dialog[open]');
    expect(question?.textContent).toContain('“Fire extinguishers in the yard”');
    question?.querySelector<HTMLElement>('.ant-btn-primary')?.click();
    await client.settle();
  };
  await takeOut();
  expect(members(2)).toEqual(['ASSESSMENT 61']);

  await client.tick('Fire extinguishers'); // still in the list, as if another user had removed it
  // The list waits 3000 ms for its reload, so the course still shows. The server refuses to take
  // it out twice, and the dialog closes all the same.
  await takeOut();
  expect(client.text()).toContain('The group doesn’t hold this.');
  expect(client.element().querySelector('dialog[open]')).toBeNull();
});

it('asks before ticks in a group go, but not when only a form closes', async () => {
  const { client } = await openPage('interventions/groups');
  const question = () => client.element().querySelector('dialog[open]')?.textContent;
  const show = async (name: string) => {
    const buttons = client
      .element()
      .querySelectorAll<HTMLElement>('[aria-label^="What the group"]');
    [...buttons].find((one) => one.closest('tr')?.textContent.includes(name))?.click();
    await client.settle();
  };
  await show('First week');
  await client.tick('Lift with your legs');
  await client.click('Every year');
  expect(warnsOfLoss()).toBe(true);
  await client.click('Cancel');
  expect(client.element().querySelector('app-group-form')).toBeNull();
  expect(question()).toBeUndefined();
  // Showing another group's content would drop the ticks, so now the question comes.
  await show('Every year');
  expect(question()).toContain('Leave');
});
