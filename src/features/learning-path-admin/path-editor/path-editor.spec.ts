/*
 * Drives the blended and the master editor through the page as an administrator would, against the
 * demo server. `openEditor` opens one of them and returns helpers that read the page and the
 * recorded requests anew at each call. The tests then compare the faults shown, the records sent
 * and what the demo stores hold. Numbers such as 502 and 520 are paths of the demo world, which
 * the stores list per tenant.
 */
import { CommonService } from '#core/common.service';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { LoggingService } from '#core/logging.service';
import { assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { equivalentsOf } from '#demo-server/subjects/learning-path-admin/equivalence-store';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import type { TenantKind } from '#demo-server/world';
import { AdminAssessment } from '#protocol/assessments/paths';
import { AdminLibrary } from '#protocol/course-admin/paths';
import type { BlendedLearningPathRecord } from '#protocol/learning-path-admin/path-records';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { learningpath, type LearningPathDetailsRow } from '#protocol/learning-paths/paths';
import { reportTeamPerformance } from '#protocol/reports/paths';
import { encryptText } from '#protocol/signing/encryption';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

const { blended, master } = AdminLearningPath;
/**
 * The form field that holds the record, which differs between the two services.
 */
const fields = { blended: 'learningPathData', master: 'masterLearningPath' };

/**
 * With id 0 the editor starts a new path. `prepare` gets the client before the page opens, so that
 * stored data and faults are in place for the first requests.
 */
async function openEditor(
  kind: keyof typeof fields,
  id = 0,
  tenant: TenantKind = 'b2b',
  prepare: (client: TestClient) => void = () => undefined,
) {
  const client = new TestClient({ user: 'admin', tenant });
  prepare(client);
  // The encrypted text may contain characters with a meaning in addresses, so it is encoded as
  // well.
  const words = encodeURIComponent(encryptText(String(id)));
  await client.open(`/admin/subpagelist/1/${kind}learningpath/addmodify/${words}`);
  const path = { blended, master }[kind].setLearningPathDetails;
  // Every attempt to save counts, also one that the server refused or failed. After one refusal,
  // the record that got through is `saved()[1]`.
  const saved = () =>
    client.requests
      .filter(({ method, url }) => method === 'POST' && url.endsWith(path))
      .map(({ body }) => {
        const text = (body as FormData).get(fields[kind]) as string;
        return JSON.parse(text) as BlendedLearningPathRecord;
      });
  const asked = (request: string) =>
    client.requests.filter(({ url }) => url.includes(request)).length;
  const modal = () => client.element().querySelector('#m_modal_text')?.textContent.trim();
  // Gives consent by the main button. Without an open question nothing happens, so tests check the
  // state before or after it.
  const confirm = async () => {
    client.element().querySelector<HTMLElement>('app-question .ant-btn-primary')?.click();
    await client.settle();
  };
  const faults = () =>
    [...client.element().querySelectorAll('app-fault-list li')].map(({ textContent }) =>
      textContent.trim(),
    );
  // Counted from 0, whereas the page counts from 1: `steps()[1]` is "step no 2" in the faults.
  const steps = () => [...client.element().querySelectorAll<HTMLElement>('app-step-fields')];
  /**
   * Chooses an option in a drop-down of the step with this number. `field` is the end of its id.
   */
  const choose = async (step: number, field: string, option: string) => {
    // A folded step has no drop-downs, so tests on stored paths first click its `.line`.
    const button = steps()[step]?.querySelector(`button[id$="-${field}"]`);
    await client.choose(button?.id ?? '', option);
  };
  const press = async (label: string) => {
    client.element().querySelector<HTMLElement>(`[aria-label="${label}"]`)?.click();
    await client.settle();
  };
  return { asked, choose, client, confirm, faults, modal, press, saved, steps };
}

it('builds a path that learners then have, step by step', async () => {
  const { choose, client, faults, modal, saved } = await openEditor('blended');
  await client.click('Save');
  // Faults come in rounds: what is missing inside a step is named only after its kind is chosen.
  expect(faults()).toEqual([
    'Please enter learning path name.',
    'Please select module for step no 1',
  ]);
  // Differs from the stored "Safe loads" only in its capital, and still counts as taken.
  await client.type('Name', 'safe loads');
  await choose(0, 'kind', 'Elearning');
  await choose(0, 'topic', 'Radio and signals');
  await choose(0, 'object', 'Crane signals');
  await client.click('Add a step');
  await choose(1, 'kind', 'Training');
  await client.click('Save');
  expect(faults()).toEqual([
    'Please select closure condition for step no 1',
    'Please select training for step no 2',
    'Please select closure condition for step no 2',
  ]);
  await client.tick('Completed');
  await choose(1, 'object', 'B-31');
  await client.tick('Absent/Present');
  await client.click('Save');
  // The page can't know this by itself. The record was sent and refused, so it is the first entry
  // of `saved()`.
  expect(modal()).toBe('Learning Path Name Already Exists.');
  await client.type('Name', 'Signals on the quay');
  // Set after the refused attempt, so that the last call belongs to the save that succeeds.
  const noted = vi.spyOn(client.get(LoggingService), 'setEventlog');
  await client.click('Save');
  // Logged at once, in case the user leaves the page.
  expect(noted.mock.lastCall?.[3]).toBe('Lp Added');
  // `stepID` stands for the kind of step and not for its place: the second step has 3 because it
  // is a training. Without any equivalent, one row with 0 is sent instead of an empty list.
  expect(saved()[1]).toMatchObject({
    ratingID: 3,
    stepDetails: [
      { step: 'ELEARNING', stepID: 1, objectID: 107, topicID: 3, condition: 'Completed' },
      { step: 'TMS', stepID: 3, objectID: 31, condition: 'Absent/Present', stepTraining: [] },
    ],
    equivalence: [{ equivalentModuleID: 0 }],
  });

  // The path just saved is taken to be the one with the highest number.
  const id = Math.max(...pathsOf(client.tenant).keys());
  assignmentsOf(client.tenant).add(`learner LearningPathIDs ${id}`);
  // Asks as the learner, to prove that the saved record also works outside administration.
  const call = signedCalls(client.world, 'b2b', 'learner');
  const { body } = call('GET', `${learningpath.getDetails}${id}`);
  // The course id is made a number before the comparison.
  const own = (body as LearningPathDetailsRow[]).map((row) => [row.LP_STEP, +row.LP_COURSEID]);
  expect(own).toEqual([
    ['ELEARNING', 107],
    ['TMS', 31],
  ]);
  // Polled, because the editor leaves for the list some time after the save.
  const address = () => location.pathname;
  await expect.poll(address).toContain('/blendedlearningpath/list');
});

it('sends a stored path back as it was, and asks once for what steps share', async () => {
  const { asked, client, confirm, saved, steps } = await openEditor('blended', 502);
  expect(steps()[0]?.textContent).toContain('Completed');
  await client.click('Save');
  expect(client.text()).toContain('This Learning Path is already assigned to Users.');
  // Nothing may go out before the question is answered.
  expect(saved()).toEqual([]);
  await confirm();
  // The array has one entry, so the match also proves that no step was added or lost.
  expect(saved()[0]).toMatchObject({
    name: 'Safe loads',
    feedbackID: 4,
    stepDetails: [{ stepID: 1, objectID: 101, condition: 'Completed', selectAllCondition: false }],
  });
  // Read from the store after the save, to show that the equivalent survived it.
  const { equivalence = [] } = equivalentsOf(client.tenant, 'learningpath', 502);
  expect(equivalence.map((row) => String(row.equivalentModuleID))).toEqual(['505']);
  // The only step is a course, so there is no reason to ask for batches.
  expect(asked(blended.getBatchName)).toBe(0);
});

it('asks before it saves a path that somebody has got since it was opened', async () => {
  const { client, saved } = await openEditor('blended', 520);
  // Added after the editor has opened, so a check made only on opening would miss it.
  assignmentsOf(client.tenant).add('learner LearningPathIDs 520');
  await client.click('Save');
  expect(client.text()).toContain('This Learning Path is already assigned to Users.');
  expect(saved()).toEqual([]);
});

it('keeps a long path short until somebody opens a step', async () => {
  const { asked, client, confirm, press, steps } = await openEditor('blended', 520);
  expect(steps()).toHaveLength(30);
  // Folded steps have no body at all, which keeps a page with 30 steps small.
  expect(client.element().querySelectorAll('.step-body')).toHaveLength(0);
  // The line of a folded step has to name its training and condition without being opened. The
  // flag `s` lets the dots run across line breaks.
  expect(steps()[4]?.textContent).toMatch(/5.*B-31.*Training.*Present/s);
  // Typing makes the page update. The counts below show that neither this nor the number of steps
  // leads to repeated requests.
  await client.type('Name', 'Another month');
  expect(asked(blended.getBatchName)).toBe(1);
  expect(asked(`${blended.getCourseName}?DomainID=${client.tenant.domainID}&TopicID=3`)).toBe(1);
  await press('Remove step 1');
  // Still 30, since a step goes only after the question.
  expect(steps()).toHaveLength(30);
  await confirm();
  expect(steps()).toHaveLength(29);
  // What was step 5 is now step 4, in its place as well as in its number.
  expect(steps()[3]?.textContent).toMatch(/4.*B-31/s);
});

it('empties what depends on another kind, topic or batch, and nothing else', async () => {
  const { choose, client, saved, steps } = await openEditor('blended', 520);
  steps()[0]?.querySelector<HTMLElement>('.line')?.click();
  await client.settle();
  // This is the topic that the step already has, so its course 105 must stay.
  await choose(0, 'topic', 'Fire');
  await client.type('Name', 'Safe loads'); // the name is taken, so the form stays open
  await client.click('Save');
  expect(saved()[0]?.stepDetails[0]).toMatchObject({ objectID: 105, topicID: 121 });
  // A really different topic empties the course, and the save stops at the fault.
  await choose(0, 'topic', 'Office');
  await client.click('Save');
  expect(client.text()).toContain('Please select course for step no 1');
  await choose(0, 'kind', 'Assessment');
  // An empty text, not undefined: the place for conditions is there but has none in it.
  expect(steps()[0]?.querySelector('.condition')?.textContent).toBe('');
});

// Walks away from the stored step by kind, tick and topic, and comes back each time. The editor
// has to remember what belonged to each choice.
it('has a step as it was when its kind or assessment is taken back', async () => {
  const { choose, client, saved, steps } = await openEditor('master', 520);
  const step = { stepID: 1, topicID: 121, objectID: 105, condition: 'Completed,Passed' };
  steps()[0]?.querySelector<HTMLElement>('.line')?.click();
  await client.settle();
  await choose(0, 'kind', 'Assessment');
  await choose(0, 'topic', 'Radio and signals');
  await choose(0, 'object', 'Radio alphabet');
  // Undefined while the drop-down isn't on the page.
  const assessment = () => steps()[0]?.querySelector('[id$="-object"]')?.textContent.trim();
  await client.tick('The assessment still has to be added');
  await choose(0, 'kind', 'Elearning');
  await choose(0, 'kind', 'Assessment');
  // The tick made for the assessment is still there after the detour through another kind.
  expect(assessment()).toBeUndefined();
  // The second click takes the tick away, and the earlier choice shows again.
  await client.tick('The assessment still has to be added');
  expect(assessment()).toBe('Radio alphabet');
  await choose(0, 'kind', 'Elearning');
  // Leaves the stored topic and returns to it; course and both conditions must come back with it.
  await choose(0, 'topic', 'Office');
  await choose(0, 'topic', 'Fire');
  await client.click('Save');
  expect(saved()[0]?.stepDetails[0]).toMatchObject(step);
});

it('takes no step without a condition because the conditions haven’t come', async () => {
  const fail = ({ world }: TestClient) => {
    const path = blended.getLearningPathCondition;
    // Fails once, so each editor opened in this test needs a fault of its own.
    world.faults.push({ path, times: 1, status: 500, delay: 0 });
  };
  const { choose, client, faults, saved } = await openEditor('blended', 520, 'b2b', fail);
  await client.click('Save');
  // The stored condition is kept although the options never came. Key 4 is the fifth step.
  expect(saved()[0]).toMatchObject({ id: 520, stepDetails: { 4: { condition: 'Present' } } });
  fail(client);
  await client.openEntry('masterlearningpath/addmodify');
  await choose(0, 'kind', 'Training');
  await choose(0, 'object', 'B-31');
  await client.click('Save');
  // A new step has nothing stored to fall back on, so the missing list must not excuse it from the
  // check.
  expect(faults()).toContain('Please select closure condition for step no 1');
});

it('names the scale of a rating that was switched on before there were any', async () => {
  const { client } = await openEditor('blended', 0, 'b2b', ({ world }) => {
    world.faults.push({ path: blended.getSetRating, times: 1, status: 500, delay: 0 });
  });
  // Ticked while the list of scales has failed, so there is nothing to preselect yet. The scale
  // has to be filled in when the second try brings it.
  await client.tick('Learners rate it');
  await client.click('Try again');
  expect(document.querySelector('#rating')?.textContent).toContain('Five stars');
});

it('makes a master path of one with a path in it, and moves steps by keyboard too', async () => {
  const { choose, client, confirm, faults, press, saved, steps } = await openEditor(
    'master',
    0,
    'b2c',
  );
  await client.type('Name', 'From ship to rail');
  // This kind is on offer in the master editor for `b2c` tenants only, hence the tenant above.
  await choose(0, 'kind', 'Learning Path');
  await choose(0, 'object', 'Safe loads');
  await client.click('Save');
  expect(faults()).toEqual(['Please select closure condition for step no 1']);
  // A path as a step is closed by a percentage from a drop-down, not by ticked conditions.
  await choose(0, 'closure', '75');
  await client.click('Add a step');
  await choose(1, 'kind', 'Elearning');
  await choose(1, 'topic', 'Radio and signals');
  await choose(1, 'object', 'Crane signals');
  await client.tick('Completed');
  await press('Move step 2 up');
  // Focus stays with the moved step. It is first now, so focus lands on its button for moving
  // down.
  expect(document.activeElement?.ariaLabel).toBe('Move step 1 down');
  expect(steps()[0]?.textContent).toContain('Crane signals');
  client.world.faults.push({
    path: master.setLearningPathDetails,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.click('Save');
  // This attempt failed, but its record shows the new order and numbers. Visibility and direct
  // launch come from the plan's start values, and the percentage is sent in two fields.
  expect(saved()[0]).toMatchObject({
    learningPathType: 'MASTER',
    displayType: 'UPFRONT',
    isDirectLaunch: true,
    visibleInCatelogue: true,
    stepDetails: [
      { stepNo: 1, objectID: 107 },
      { stepNo: 2, stepID: 4, objectID: 502, condition: '75', lpClosurePercentage: '75' },
    ],
  });
  await press('Remove step 2');
  await confirm();
  await client.click('Save');
  // The form outlived the failure, and the type stays `MASTER` even when the only inner path is
  // gone.
  expect(saved()[1]).toMatchObject({ learningPathType: 'MASTER', stepDetails: [{}] });
});

it('asks in turn for what a master path is made of, and goes on after a failure', async () => {
  const { choose, client, saved } = await openEditor('master', 0, 'b2b', ({ world }) => {
    const path = AdminAssessment.getTrainingCategory;
    world.faults.push({ path, times: 1, status: 500, delay: 0 });
  });
  // The order in which they must be asked for. The first one fails, and the others must still
  // follow.
  const paths = [
    AdminAssessment.getTrainingCategory,
    AdminAssessment.getTrainingList,
    blended.getSetFeedback,
    AdminLibrary.documentList,
    blended.getSetRating,
    blended.getMasterTopicName,
  ];
  // Keeps the order of sending and drops requests that aren't in the list. A repeated request
  // would show up as an additional entry.
  const asked = client.requests.flatMap(
    ({ url }) => paths.find((path) => url.includes(path)) ?? [],
  );
  expect(asked).toEqual(paths);

  await client.type('Name', 'All that was on offer');
  await choose(0, 'kind', 'Elearning');
  await choose(0, 'topic', 'Radio and signals');
  await choose(0, 'object', 'Crane signals');
  await client.tick('Completed');
  await client.click('Add a step');
  await choose(1, 'kind', 'Training');
  await choose(1, 'object', 'B-31');
  await client.tick('Absent/Present');
  await client.click('Save');
  const { stepAssess = [], stepTraining = [] } = saved()[0]?.stepFilters ?? {};
  // The id may arrive as text, so it is compared as a number.
  expect(stepTraining.find(({ TrainingBatchID }) => Number(TrainingBatchID) === 31)).toMatchObject({
    FullName: expect.stringMatching(/ \| B-31$/) as string,
  });
  // The path has no assessment as a step, but its topic has some.
  expect(stepAssess).not.toEqual([]);
});

it('wants a reference that can be opened, and sends only the chosen kind', async () => {
  const { client, faults, saved } = await openEditor('master', 520);
  await client.tick('It comes with something to read');
  await client.type('Address', 'javascript:alert(1)');
  await client.click('Save');
  // Text alone isn't enough; an address with a script scheme is refused.
  expect(faults()).toEqual(['Please enter valid reference URL.']);
  await client.tick('A document of the library');
  await client.click('Save');
  // The bad address is still typed in, but only the chosen kind is checked.
  expect(faults()).toEqual(['Please select reference document.']);
  await client.tick('A page on the web');
  await client.type('Address', 'https://quay.example/read');
  await client.click('Save');
  // The kind that wasn't chosen is sent as 0.
  expect(saved()[0]).toMatchObject({ referenceUrl: 'https://quay.example/read', documentID: 0 });
});

it('recommends a path to the stored audience, also before the masters are there', async () => {
  const { client, saved } = await openEditor('blended', 520, 'b2c', ({ tenant, world }) => {
    const path = pathsOf(tenant).get(520);
    const record = { visibleInCatelogue: true, RecommendedMasterDataIDs: '11,999999' };
    if (path) pathsOf(tenant).set(520, { ...path, record });
    // Three failures use up all tries of `PathAudience`: the first request and the two that
    // `retry` adds.
    world.faults.push({ path: reportTeamPerformance.getMaster, times: 3, status: 500, delay: 0 });
  });
  await client.click('Save');
  // The stored ids go back as they were, though no list came to compare them with.
  expect(saved()[0]?.RecommendedMasterDataIDs).toBe('11,999999');
});

it('recommends nothing to anybody who can’t find the path, and asks before the choice goes', async () => {
  const { client, confirm, saved } = await openEditor('blended', 520, 'b2c');
  await client.tick('In the catalogue');
  await client.tick('Region');
  await client.tick('North');
  await client.type('Name', 'Safe loads'); // the name is taken, so the form stays open
  await client.click('Save');
  // One ticked value gives one number, without a comma.
  expect(saved()[0]?.RecommendedMasterDataIDs).toMatch(/^\d+$/);
  await client.tick('In the catalogue');
  // Answered through the service, because the helper `confirm` can only agree.
  client.get(ConfirmDialogService).questions()[0]?.answer(false);
  await client.settle();
  expect(client.text()).toContain('Region');
  await client.tick('In the catalogue');
  await confirm();
  await client.tick('In the catalogue');
  // The masters show again, but the save below proves that their ticks are gone.
  expect(client.text()).toContain('Region');
  await client.click('Save');
  expect(saved()[1]?.RecommendedMasterDataIDs).toBe('');
});

it('hands the name over that somebody has looked for, to the next editor only', async () => {
  const { client } = await openEditor('blended', 0, 'b2b', () => undefined);
  const name = () => client.element().querySelector<HTMLInputElement>('#path-name')?.value;
  // Set while an editor is already open, which must not matter to that one.
  client.get(CommonService).setLPName('Ice on the quay');
  await client.openEntry('masterlearningpath/addmodify');
  expect(name()).toBe('Ice on the quay');
  await client.openEntry('blendedlearningpath/addmodify');
  // The editor before used the name up, so this one starts empty.
  expect(name()).toBe('');
});

it('makes an assessment above the path, and takes it into the step', async () => {
  const { choose, client, confirm, saved, steps } = await openEditor('master');
  const pop = () => client.element().querySelector<HTMLElement>('#addAssessmentPop');
  // Looks inside the dialog only, as the path's editor behind it has buttons with the same words.
  const press = async (text: string) => {
    const buttons = [...(pop()?.querySelectorAll<HTMLElement>('button') ?? [])];
    buttons.find(({ textContent }) => textContent.trim() === text)?.click();
    await client.settle();
  };
  const put = async (selector: string, text: string) => {
    const field = pop()?.querySelector<HTMLInputElement>(selector);
    await client.fill(field, text);
  };
  await choose(0, 'kind', 'Assessment');
  await client.tick('The assessment still has to be added');
  await client.click('Add an assessment');
  await put('#name', 'Half a thought');
  await press('Cancel');
  // Something was typed, so cancelling asks first and the dialog waits for the answer.
  expect(pop()).not.toBeNull();
  await confirm();
  expect(pop()).toBeNull();

  await client.click('Add an assessment');
  await put('#name', 'Signals, the end');
  for (const label of ['Office', 'Quay', 'Highest Score']) await client.tick(label);
  await put('#questions-total', '5');
  for (const [field, text] of Object.entries({ duration: '0', passing: '60', attempts: '3' })) {
    await put(`#${field}`, text);
  }
  await client.choose('calculation', 'Full marks Only on correct');
  for (const name of ['passed', 'failed']) {
    const row = [...(pop()?.querySelectorAll('app-form-row') ?? [])].find((one) =>
      one.querySelector(`#${name}-label`),
    );
    row?.querySelector<HTMLElement>('[role=toolbar] button:last-of-type')?.click();
    await client.settle();
    // Looked up only after the toolbar button was pressed and the page has settled.
    const text = row?.querySelector('textarea');
    await client.fill(text, 'Well done');
  }
  await press('Save');
  // Polled, since the new assessment reaches the step only after its own save and a reload of the
  // choices.
  await expect.poll(() => steps()[0]?.textContent).toContain('Signals, the end');
  expect(pop()).toBeNull();
  // Saving in the dialog must not also submit the path around it.
  expect(saved()).toEqual([]);
});
