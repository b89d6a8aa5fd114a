/*
 * Resets a learner's assignments through the admin page and checks the requests, the messages and
 * what is left in the demo server's stores. The tests begin with openResets, which searches one
 * module for one learner. A confirmed reset first asks the server whether the learner has gone on,
 * then sends the reset, and then loads the list anew. Entries in client.world.faults are aimed at
 * these requests, so their order matters. Learners' progress is simulated by changing the stored
 * attempt between two clicks.
 */
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { hasCourse, publishedOf } from '#demo-server/subjects/courses/published';
import { learningIntervention } from '#protocol/learning-path-admin/paths';
import type { AssignmentResetRequest } from '#protocol/learning-path-admin/resets';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

async function openResets(module = 'E-Learn') {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('interventions/reset');
  await client.click(module);
  await client.type('Last name', 'lindqvist');
  await client.click('View Report');
  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  const sent = () =>
    client.requests
      .filter(({ url }) => url.endsWith(learningIntervention.resetCourse))
      .map(({ body }) => body as AssignmentResetRequest);
  // Presses a button and confirms at once. Tests in which something happens between question and
  // answer do the two steps themselves.
  const reset = async (button: string) => {
    await client.click(button);
    client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
    await client.settle();
  };
  // Returns whether the learner still has course 103 and the status of the attempt. Both are
  // needed, since the three kinds of reset differ in just these two values.
  const course = () => {
    const seen = publishedOf(client.tenant).courses.get(103)?.seen;
    const isThere = seen ? hasCourse(client.tenant, 'learner', seen) : false;
    return [isThere, attemptsOf(client.tenant).get(`${id} 103`)?.status];
  };
  return { client, course, reset, sent };
}

// The last column is what remains: resetting the status keeps the assignment, ending it keeps the
// attempt, and deleting it removes both.
it.each([
  ['Reset the status', 'REMOVESTATUS', 'The change was made.', [true, 'NotStarted']],
  ['End the assignment', 'DEASSIGNMENT', 'The assignments were reset.', [false, 'In Progress']],
  ['Delete the assignment', 'REMOVEASSIGNMENT', 'The change was made.', [false, undefined]],
] as const)('“%s” asks, and leaves what it says', async (button, ResetType, done, left) => {
  const { client, course, reset, sent } = await openResets();
  await client.tick('Forklift: the daily check');
  await client.tick('Tell the learners by e-mail');
  await reset(button);
  expect(sent()).toMatchObject([
    { DomainID: 20184, ObjectCode: 'ELEARN', ResetType, IsReportView: false, IsMailSend: 'Yes' },
  ]);
  expect(client.text()).toContain(done);
  expect(course()).toEqual(left);
  expect(client.text()).toContain('Assignments ticked: 0');
  // The course may stay in the list only while it is still assigned, which is the first value of
  // the expected pair.
  expect(client.text().includes('Forklift: the daily check')).toBe(left[0]);
  expect(client.world.outbox.at(-1)?.to).toContain('lindqvist');
});

it.each([
  ['Reset the status', 'The change was made.'],
  ['End the assignment', 'No longer in the list: Ana Lindqvist (learner): “Forklift'],
  ['Delete the assignment', 'No longer in the list: Ana Lindqvist (learner): “Forklift'],
])(
  '“%s” names what goes, and knows its own work when the answer got lost',
  async (button, told) => {
    const { client, reset, sent } = await openResets();
    await client.tick('Forklift: the daily check');
    const path = learningIntervention.resetCourse;
    // With acts set, the server carries out the reset although its answer is a 504. The page can't
    // tell this from a reset that never happened until it looks again.
    client.world.faults.push({ path, times: 1, status: 504, delay: 0, acts: true });
    await reset(button);
    const question = client.element().querySelector<HTMLElement>('dialog[open]');
    expect(question?.textContent).toContain('Ana Lindqvist (learner): “Forklift: the daily check”');
    expect(question?.textContent).toContain('No answer came.');
    // The second confirmation finds the work already done. It must report success without a second
    // request, and must not blame the change on the learner.
    question?.querySelector<HTMLElement>('.ant-btn-primary')?.click();
    await client.settle();
    expect(client.text()).toContain(told);
    expect(client.text()).not.toContain('Left as they are');
    expect(sent()).toHaveLength(1);
  },
);

it('sends several at once, and keeps the ticks when that fails', async () => {
  const { client, reset, sent } = await openResets('Learning Path');
  await client.tick('Safe loads');
  await client.tick('Yard basics');
  const path = learningIntervention.resetCourse;
  // Only the first reset fails. The dialog stays open, and cancelling it must leave both ticks for
  // the next try.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await reset('End the assignment');
  await client.click('Cancel');
  expect(client.text()).toContain('Assignments ticked: 2');
  await reset('End the assignment');
  // Index 0 is the failed request. The two assignments travel in one request, as ids joined by a
  // comma.
  expect(sent()[1]?.AssignmentIDs).toMatch(/^\d+,\d+$/);
  expect(client.text()).not.toContain('Safe loads');
});

it('shows what was found as before when it can’t be loaded anew', async () => {
  const { client, reset } = await openResets();
  await client.tick('Forklift: the daily check');
  const path = learningIntervention.getUserAssignedCourses;
  // The first request looks whether the learner has gone on.
  for (const status of [200, 500]) client.world.faults.push({ path, times: 1, status, delay: 0 });
  await reset('Reset the status');
  // The reset worked and only the reload failed, so the old rows remain but their ticks are gone.
  expect(client.text()).toContain('Forklift: the daily check');
  expect(client.text()).toContain('Assignments ticked: 0');
});

it('leaves alone what a learner has completed since it was ticked as under way', async () => {
  const { client, course } = await openResets();
  // Narrows the list to courses in progress, so that a completed one no longer belongs in it.
  await client.tick('Course Status');
  await client.tick('In Progress');
  await client.click('View Report');
  await client.tick('Forklift: the daily check');
  expect(client.text()).toContain('Assignments ticked: 1');
  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  // Changes the stored attempt in place. If there were none, the assignment would go to a
  // throwaway object, which the check of course() below would reveal.
  Object.assign(attemptsOf(client.tenant).get(`${id} 103`) ?? {}, { status: 'Completed' });
  expect(course()).toEqual([true, 'Completed']);
  await client.comeBack();
  // The reload on coming back drops the row, and its tick has to go with it, or a row no longer
  // shown could still be reset.
  expect(client.text()).not.toContain('Forklift: the daily check');
  expect(client.text()).not.toContain('Assignments ticked: 1');
});

it('resets nothing that a learner has reached since it was ticked', async () => {
  const { client, course, sent } = await openResets();
  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  const answer = async () => {
    client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
    await client.settle();
  };
  await client.tick('Forklift: the daily check');
  await client.tick('Securing loads on trucks');
  await client.click('Reset the status');
  // The learner finishes while the question is already open, so only a look after the answer can
  // notice it.
  Object.assign(attemptsOf(client.tenant).get(`${id} 103`) ?? {}, { status: 'Completed' });
  await answer();
  expect(course()).toEqual([true, 'Completed']);
  // Two assignments were ticked, but a single id is sent: the completed course is left out and the
  // other one is still reset.
  expect(sent()[0]?.AssignmentIDs).toMatch(/^\d+$/);
  expect(client.text()).toContain('The change was made. Left as they are');

  await client.tick('Forklift: the daily check');
  // Now the status changes after the tick but before the question. The reloaded list knows the new
  // status, yet the comparison must be with the one that was ticked.
  Object.assign(attemptsOf(client.tenant).get(`${id} 103`) ?? {}, { status: 'In Progress' });
  await client.comeBack(); // the list shows it, but not on each of its pages
  await client.click('Delete the assignment');
  await answer();
  // The only ticked assignment has changed, so no request is added to the earlier one and no
  // success is reported.
  expect(sent()).toHaveLength(1);
  expect(client.text()).not.toContain('The change was made.');
  expect(client.text()).toContain('has changed them: Ana Lindqvist (learner): “Forklift');
});

it('resets nothing that a learner has reached before a try that sent nothing', async () => {
  const { client, course, reset, sent } = await openResets();
  await client.tick('Forklift: the daily check');
  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  Object.assign(attemptsOf(client.tenant).get(`${id} 103`) ?? {}, { status: 'Completed' });
  const path = learningIntervention.getUserAssignedCourses;
  // The first request looks whether the learner has gone on, the second one loads the list anew.
  for (const [status, delay] of [
    [500, 0],
    [200, 300],
  ] as const)
    client.world.faults.push({ path, times: 1, status, delay });
  await reset('Delete the assignment');
  await client.click('Cancel');
  // The first try failed while looking, and the list was then requested anew. That must not make
  // Completed the accepted status: the second try still compares with the status at the time of
  // the tick, and sends nothing.
  await reset('Delete the assignment');
  expect(sent()).toHaveLength(0);
  expect(course()).toEqual([true, 'Completed']);
});

it('resets what it has reset before, though the list is still on its way', async () => {
  const { client, course, reset, sent } = await openResets();
  await client.tick('Forklift: the daily check');
  await client.click('Reset the status');
  const path = learningIntervention.getUserAssignedCourses;
  // The first request looks whether the learner has gone on, the second one loads the list anew.
  for (const delay of [0, 1000]) client.world.faults.push({ path, times: 1, status: 200, delay });
  // Clicked without settling, as the list takes another second to arrive and the test has to act
  // before that.
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await vi.waitFor(() => expect(client.text()).toContain('The change was made.'));
  const box = () => client.element().querySelector<HTMLElement>('tbody input[type="checkbox"]');
  // The row still shows the status from before the reset. The difference comes from the page's own
  // work, so the deletion must not be held back as if the learner had gone on.
  box()?.click();
  await vi.waitFor(() => expect(client.text()).toContain('Assignments ticked: 1'));
  await reset('Delete the assignment');
  // One request for the status and one for the deletion.
  expect(sent()).toHaveLength(2);
  expect(course()).toEqual([false, undefined]);
});

it('asks before ticks go, and forgets what was found when the module changes', async () => {
  const { client, sent } = await openResets();
  await client.tick('Forklift: the daily check');
  const path = learningIntervention.getUserAssignedCourses;
  client.world.faults.push({ path, times: 1, status: 200, delay: 200 });
  // A new search would lose the ticks, so it asks first, and Leave agrees. The pauses of 20 are
  // well below the delay of 200, so the list is still under way when the module changes.
  for (const word of ['View Report', 'Leave']) {
    const buttons = [...client.element().querySelectorAll('button')];
    buttons.find(({ textContent }) => textContent.trim() === word)?.click();
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
  await client.click('Assessment');
  // Waits beyond the delay, so that the late answer for the old module has had its chance to
  // appear wrongly.
  await new Promise((resolve) => setTimeout(resolve, 250));
  await client.settle();
  expect(client.text()).not.toContain('Forklift: the daily check');
  await client.click('View Report');
  expect(client.text()).toContain('Radio alphabet');
  expect(client.text()).toContain('Assignments ticked: 0');
  expect(sent()).toEqual([]);
});

it('begins without filters in another module', async () => {
  const { client } = await openResets();
  const lists = () => [
    ...client.element().querySelectorAll<HTMLSelectElement>('details + details select'),
  ];
  for (const { id, options } of lists()) await client.choose(id, options[1]?.value ?? '');
  const chosen = () => lists().map(({ selectedIndex }) => selectedIndex);
  // A set reduces equal positions to one value, so this holds only if every list stands at its
  // second option. It also fails when no list is found, as the set would then be empty.
  expect(new Set(chosen())).toEqual(new Set([1]));
  await client.click('Assessment');
  // Position 0 in every list means that no choice was carried over from the former module.
  expect(new Set(chosen())).toEqual(new Set([0]));
});
