/*
 * Drives the editor of assessment paths through its page as an admin, with a demo server behind
 * it, and checks both what the page shows and what a save sends. The tests start from openEditor,
 * which returns functions that read the page and the recorded requests afresh at each call.
 * Without an id the form begins empty; with 522 it loads a stored path of three steps. Some tests
 * change the stores of the client's tenant directly, as if another user had done it. Slow or
 * failing uploads come from entries in client.world.faults, which must be pushed before the file
 * concerned is chosen.
 */
import { Router } from '@angular/router';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { FileStore } from '#core/file-store';
import { questionsOf } from '#demo-server/subjects/assessments/question-store';
import { assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import type { LearningPathRecord } from '#protocol/learning-path-admin/assessment-paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { learningpath, type LearningPathDetailsRow } from '#protocol/learning-paths/paths';
import { encryptText } from '#protocol/signing/encryption';
import { chooseFile } from '#testing/choose-file';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

/**
 * An id of 0 stands for a path that doesn't exist yet, so that a save adds one. The helpers share
 * the one client made here, so requests and stored data add up within a test.
 */
async function openEditor(id = 0) {
  const client = new TestClient({ user: 'admin' });
  // The encrypted id has to stay a single segment of the route, whatever characters the encryption
  // yields.
  const words = encodeURIComponent(encryptText(String(id)));
  await client.open(`/admin/subpagelist/1/learningpath/addmodify/${words}`);
  // Lists the records in the order they were sent, including those the server turned down. The
  // body is a FormData whose entry uploadData holds the record as JSON, so it has to be parsed
  // before it can be compared.
  const saved = () =>
    client.requests
      .filter(({ url }) => url.endsWith(AdminLearningPath.postAddLearningPath))
      .map(({ body }) => {
        const text = (body as FormData).get('uploadData') as string;
        return JSON.parse(text) as LearningPathRecord;
      });
  const modal = () => client.element().querySelector('#m_modal_text')?.textContent.trim();
  // Gives the affirmative answer unless another selector is passed. If no question is shown, the
  // click is skipped without an error, so a test notices a missing question only by what it
  // expects afterwards.
  const confirm = async (answer = '.ant-btn-primary') => {
    client.element().querySelector<HTMLElement>(`app-question ${answer}`)?.click();
    await client.settle();
  };
  const faults = () =>
    [...client.element().querySelectorAll('app-fault-list li')].map(({ textContent }) =>
      textContent.trim(),
    );
  const steps = () => [
    ...client.element().querySelectorAll<HTMLElement>('app-assessment-step-fields'),
  ];
  // Finds a field by the end of its id, because what stands before it can differ between steps.
  const put = (end: string, text: string) => client.fill(`[id$="${end}"]`, text);
  // Counts steps from 0, whereas the messages on the page count them from 1: openStep(1) opens
  // what a fault calls assessment no 2.
  const openStep = async (at: number) => {
    steps()[at]?.querySelector<HTMLElement>('.line')?.click();
    await client.settle();
  };
  /** Fills in what a step needs besides its questions. */
  const describe = async () => {
    await put('-passing', '60');
    // A duration of 0 is a value, not a gap: an untouched field gives a fault, while this one is
    // saved as duration 0.
    await put('-duration', '0');
    await put('-passed', 'Well done');
    await put('-failed', 'Not yet');
    await client.tick('Failed/Passed');
  };
  return { client, confirm, describe, faults, modal, openStep, put, saved, steps };
}

it('makes a single assessment, once the banks hold enough for it', async () => {
  const { client, describe, faults, modal, put, saved } = await openEditor();
  await client.click('Save');
  // The comparison is exact, so it also fixes the order of the faults and rules out further ones.
  expect(faults()).toEqual([
    'Please enter learningpath name.',
    'Please select one topic from Topic List.',
    'Please select question bank for assessment.',
    'Please enter the passing score.',
    'Please enter the passed feedback.',
    'Please enter the failed feedback.',
    'Please enter the duration.',
    'Please select closure condition.',
  ]);
  // Clicking a fault must move the focus to its field. The later field comes first here, so the
  // focus has to move backwards as well.
  for (const [fault, id] of [
    ['Please enter the duration.', /-duration$/],
    ['Please enter the passing score.', /-passing$/],
  ] as const) {
    await client.click(fault);
    expect(document.activeElement?.id).toMatch(id);
  }
  await client.type('Name', 'Hot work');
  await client.tick('Office');
  await client.tick('R&D');
  await describe();
  // Overwrites the valid 60 from describe to reach the upper limit of 100; the 60 must be put back
  // before a save can go out.
  await put('-passing', '150');
  await client.click('Save');
  expect(faults()).toContain('Please enter a passing score up to 100.');
  await put('-passing', '60');
  // The form itself accepts 9 questions and sends them. Only the answer tells that the bank has 8,
  // so this save counts as a request although it stores nothing.
  await put('-questions-total', '9');
  await client.click('Save');
  expect(client.text()).toContain('Questions: 8 of 9');
  // Exactly one request shows that the earlier saves with faults were stopped before anything was
  // sent.
  expect(saved()).toHaveLength(1);
  await client.click('Close');
  await put('-questions-total', '8');
  await client.click('Save');
  expect(modal()).toBe('Learning Path Added Successfully.');
  // Index 1 is the accepted save; index 0 holds the one that asked for 9 questions.
  expect(saved()[1]).toMatchObject({
    lpCreationStrategy: 'GLOBAL',
    creationStrategy: 'RANDOM',
    expiryDate: 'NA',
    noOfSteps: 1,
    topicID: 2,
    assessment: [
      {
        questionBankName: 'R&D',
        noOfQuestions: 8,
        noOfAttempt: 1,
        scoreDisplayType: '3',
        duration: 0,
        condition: 'Failed/Passed',
        questions: [],
      },
    ],
  });

  // Takes the new path to be the one with the highest id in the store, as the page doesn't tell
  // its id.
  const id = Math.max(...pathsOf(client.tenant).keys());
  // Assigns the path to the learner straight in the store, so that the saved path can be read back
  // through the learner's own signed call and not just from the request.
  assignmentsOf(client.tenant).add(`learner LearningPathIDs ${id}`);
  const call = signedCalls(client.world, 'b2b', 'learner');
  const rows = call('GET', `${learningpath.getDetails}${id}`).body as LearningPathDetailsRow[];
  expect(rows.map(({ CONDITION, LP_STEP }) => [LP_STEP, CONDITION])).toEqual([
    ['ASSESSMENT', 'Failed/Passed'],
  ]);
});

it('keeps the bank that a colleague has chosen, though it is newer than the form', async () => {
  // The editor has to be open before the stores change below; otherwise it would load the new bank
  // and the test would prove nothing.
  const { client, confirm, saved } = await openEditor(522);
  // Turns the bank Archive into one that wasn't there when the form was loaded. Its name contains
  // a comma, so it must not be taken for two banks.
  const questions = questionsOf(client.tenant);
  questions.all = questions.all.map((one) =>
    one.questionBankName === 'Archive' ? { ...one, questionBankName: 'Quay, east' } : one,
  );
  const paths = pathsOf(client.tenant);
  const path = paths.get(522);
  // Only the first step gets the new bank. The others are carried over, and the path is replaced
  // by a copy instead of being changed in place.
  const [first, ...others] = path?.assessments?.assessment ?? [];
  const assessment = [{ ...first, questionBankName: 'Quay, east' }, ...others];
  if (path) paths.set(522, { ...path, assessments: { ...path.assessments, assessment } });
  await client.click('Save');
  await confirm();
  expect(saved()[0]?.assessment[0]?.questionBankName).toBe('Quay, east');
});

it('sends a stored path back as it was: its own banks, attempts, sections and texts', async () => {
  const { client, confirm, modal, saved, steps } = await openEditor(522);
  expect(steps()).toHaveLength(3);
  // Stored steps begin closed, so the save below has to work from values whose fields were never
  // rendered.
  expect(client.element().querySelectorAll('.step-body')).toHaveLength(0);
  await client.click('Save');
  // Saving this path raises a question first, and nothing may be sent until it is answered.
  expect(saved()).toEqual([]);
  await confirm();
  expect(modal()).toBe('Learning Path Modified Successfully.');
  const [path] = saved();
  expect(path).toMatchObject({ noOfSteps: 3, isAssign: 'YES', keywords: 'quay,year' });
  // The record lists banks together with a flag, so only those with isSelect tell which ones the
  // step uses.
  const ticked = path?.assessment.map(({ questionBankData }) =>
    questionBankData.filter(({ isSelect }) => isSelect).map(({ QuestionBank }) => QuestionBank),
  );
  // The second step has two banks, one with a comma in its name. Splitting a joined text at each
  // comma would make three of them.
  expect(ticked).toEqual([['Quay'], ['Safety, north', 'R&D'], ['Quay']]);
  // The report must go back encoded just once: a second encoding would turn %20 into %2520. The
  // section states its 2 questions twice, under complexity and under type1, and both have to
  // agree.
  expect(path?.assessment).toMatchObject([
    { noOfAttempt: 3, questionBankName: 'Quay', condition: 'Passed' },
    {
      report: 'Ask%20your%20trainer.',
      assessmentConfig: [
        {
          leftCondition: 'COMPLEX',
          complexity: [{ complexityID: 2, noOfQuestions: 2 }],
          type1: { type: 'COMPLEX', members: [{ typeID: 2, noQuestion: 2 }] },
        },
      ],
    },
    { noOfAttempt: 1 },
  ]);
});

it('asks before configured steps are made anew, and takes no more than 99', async () => {
  const { client, confirm, faults, put, saved, steps } = await openEditor(522);
  await put('count', '100');
  // With 100 the limit of 99 is broken, so the save reports it and the three existing steps stay
  // untouched.
  await client.click('Save');
  expect(faults()).toEqual(['A path has 99 steps at most.']);
  expect(steps()).toHaveLength(3);
  await put('count', '2');
  // This is the declining answer. It must leave the three steps alone and also set the count field
  // back from 2 to 3, or the field and the steps would disagree.
  await confirm('button[type=button]');
  expect(steps()).toHaveLength(3);
  expect(client.element().querySelector<HTMLInputElement>('#count')?.value).toBe('3');
  await put('count', '2');
  await client.click('Save'); // clicked while the question is still shown
  expect(saved()).toEqual([]);
  await confirm();
  expect(steps()).toHaveLength(2);
  await client.click('Save');
  // The steps were made anew, so the values of the stored ones are gone and the second step lacks
  // its passing score. The save then shows the body of one step only.
  expect(faults()).toContain('Please enter the passing score of assessment no 2.');
  expect(client.element().querySelectorAll('.step-body')).toHaveLength(1);
  expect(saved()).toEqual([]);
});

// Each way of selecting questions remembers its own number of attempts. Chosen one by one gets 4,
// drawn at random starts at 1 and gets 2, and switching back and forth must bring up 4 and then 2
// again.
it('has the attempts again when the other selection of questions is taken back', async () => {
  const { client, put } = await openEditor();
  const attempts = () =>
    client.element().querySelector<HTMLInputElement>('[id$="-attempts"]')?.value;
  await client.click('Chosen one by one');
  await put('-attempts', '4');
  await client.click('Drawn at random');
  expect(attempts()).toBe('1');
  await put('-attempts', '2');
  await client.click('Chosen one by one');
  expect(attempts()).toBe('4');
  await client.click('Drawn at random');
  expect(attempts()).toBe('2');
});

it('keeps a question for the step that has it, unless steps may share', async () => {
  const { client, openStep, put, steps } = await openEditor();
  await client.click('Several, step by step');
  await client.click('Chosen one by one');
  await put('count', '2');
  // Counts ticked questions in rendered fields only. A closed step adds nothing, which is why the
  // count is 0 below although the first step has one question.
  const chosen = () => client.element().querySelectorAll('.questions li input:checked').length;
  for (const at of [0, 1]) {
    // The first step is already open after the count is set, so only the second one needs a click.
    if (at) await openStep(at);
    await client.tick('Quay');
    await client.tick('A wet quay is as safe as a dry one');
  }
  expect(client.text()).toContain('Already Selected in Configuration of Step 1');
  // The tick in the second step had no effect, because step 1 holds the question. Once steps may
  // share, the same tick counts.
  expect(chosen()).toBe(0);
  await client.tick('Steps may share questions');
  await client.tick('A wet quay is as safe as a dry one');
  expect(chosen()).toBe(1);
  // Sharing must not take the question away from the first step, whose single line still counts 1.
  expect(steps()[0]?.textContent).toContain('Chosen questions: 1');
});

it('waits for another picture than the refused one, or for leave to go on without', async () => {
  const { client, faults } = await openEditor();
  const input = client.element().querySelector<HTMLInputElement>('input[type=file]');
  const files = [new File(['words'], 'words.txt', { type: 'text/plain' })];
  // The files of an input can't be filled by a script with a plain list, so the property is
  // redefined on the element. The change event then has to be dispatched by hand.
  Object.defineProperty(input, 'files', { value: files });
  input?.dispatchEvent(new Event('change'));
  await client.settle();
  await client.click('Save');
  // A text file isn't among the types of the banner rule, and the refusal holds up the save until
  // it is dealt with.
  expect(faults()).toContain('Please select valid image.');
  await client.click('Close');
  // Looks for this one message only, since the otherwise empty form still has other faults.
  expect(faults()).not.toContain('Please select valid image.');
});

it('waits with the save for a picture on its way, which arrives though its step was closed', async () => {
  // The file below holds just four characters and can't be decoded. The stub reports 309 by 173,
  // the exact size the banner rule demands, so that the picture gets as far as the upload.
  vi.stubGlobal('createImageBitmap', () =>
    Promise.resolve({ width: 309, height: 173, close: () => 0 }),
  );
  const { client, confirm, openStep, saved, steps } = await openEditor(522);
  // With status 200 the entry is no failure: it only holds the answer to one upload back for a
  // second.
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 200, delay: 1000 });
  await openStep(0);
  await chooseFile(client, new File(['words'], 'words.txt', { type: 'text/plain' })); // refused
  const input = client.element().querySelector<HTMLInputElement>('input[type=file]');
  const files = [new File(['GIF8'], 'crane.gif', { type: 'image/gif' })];
  Object.defineProperty(input, 'files', { value: files });
  input?.dispatchEvent(new Event('change'));
  // Waits until the upload is listed; otherwise the save might be clicked before there is anything
  // to wait for.
  await expect.poll(client.get(FileStore).uploads).toHaveLength(1);
  // Opening the second step closes the first while its picture is still on the way.
  steps()[1]?.querySelector<HTMLElement>('.line')?.click();
  await client.click('Save');
  expect(client.text()).toContain('Wait until the file has been uploaded.');
  const bodies = () => client.element().querySelectorAll('.step-body');
  // A closed step keeps its body until its picture has arrived, so there are two bodies at first
  // and one afterwards. The timeout has to exceed the delay of 1000 by a clear margin.
  await expect.poll(bodies, { timeout: 4000 }).toHaveLength(1);
  expect(client.text()).not.toContain('Wait until the file has been uploaded.');
  await client.click('Save');
  await confirm();
  const [first] = saved();
  expect(first?.assessment[0]?.imagePath).toMatch(/crane.gif$/);
});

it('tells with the save that the server has refused a picture, though its step was closed', async () => {
  vi.stubGlobal('createImageBitmap', () =>
    Promise.resolve({ width: 309, height: 173, close: () => 0 }),
  );
  const { client, confirm, faults, openStep, saved } = await openEditor(522);
  const choose = () => chooseFile(client, new File(['GIF8'], 'crane.gif', { type: 'image/gif' }));
  await openStep(0);
  await choose();
  // Pushed after the first upload has gone through, so that the second one fails while the step
  // already has a picture.
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 500, delay: 0 });
  await choose();
  await openStep(1);
  await client.click('Save');
  // The fault must name the step, because the fields that could show it are closed by now.
  expect(faults()).toEqual([expect.stringMatching(/^Choose another file, .* assessment no 1\.$/)]);
  await choose(); // the server gives it the path of the first one
  await client.click('Save');
  await confirm();
  expect(saved()[0]?.assessment[0]?.imagePath).toMatch(/crane.gif$/);
});

// Both ways out have to raise the same question. The second one works on the page and ignores the
// client it is given.
it.each([
  [
    'another page',
    (client: TestClient) =>
      client.get(Router).navigateByUrl('/admin/subpagelist/1/learningpath/list'),
  ],
  ['“Cancel”', () => document.querySelector<HTMLElement>('.action-bar [type=button]')?.click()],
])('asks before an editor is left by %s whose picture is still on its way', async (_, leave) => {
  vi.stubGlobal('createImageBitmap', () =>
    Promise.resolve({ width: 309, height: 173, close: () => 0 }),
  );
  const { client, openStep } = await openEditor(522);
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 200, delay: 1000 });
  await openStep(0);
  // Not awaited, because the test has to leave while the upload is running.
  void chooseFile(client, new File(['GIF8'], 'crane.gif', { type: 'image/gif' }));
  await expect.poll(client.get(FileStore).uploads).toHaveLength(1);
  // Leaving can't finish before the question is answered, so awaiting it here would block the
  // test.
  void leave(client);
  const { questions } = client.get(ConfirmDialogService);
  await expect.poll(() => questions()[0]?.message).toBe('LEAVE_UNSAVED');
  // The answer false means staying, and the address must still be that of the editor.
  questions()[0]?.answer(false);
  await client.settle();
  expect(location.pathname).toContain('learningpath/addmodify');
});
