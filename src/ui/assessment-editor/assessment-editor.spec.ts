/*
 * Drives the assessment editor through the running app against the demo server, from filling in
 * the form to what learners then get. `openEditor` opens the form and adds the helpers of `tools`;
 * a test fills fields, saves, and compares the records that were sent, read from the client's
 * requests. Some tests also make signed calls as a learner or a second admin, to see or change the
 * same data from outside the form. The last one puts the editor into a host page instead of
 * opening its route.
 */
import { Component, signal } from '@angular/core';
import { Router } from '@angular/router';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { questionsOf } from '#demo-server/subjects/assessments/question-store';
import type { AssessmentRecord } from '#protocol/assessments/assessments';
import type { AssessmentConfigRecord, AssessmentSaved } from '#protocol/assessments/editor';
import { AdminAssessment, assessModule } from '#protocol/assessments/paths';
import { LNA } from '#protocol/competencies/paths';
import type { QuizRecord } from '#protocol/assessments/quiz';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { AssessmentAddComponent } from './assessment-add.component';
import { outcomeOf } from './save-outcome';

/**
 * The helpers read the page afresh at each call, so they still work after the client has moved to
 * another page. `saved` lists the records in the order of sending, refused ones included.
 */
function tools(client: TestClient) {
  const saved = () =>
    client.requests
      .filter(({ url }) => url.endsWith(AdminAssessment.saveAssessment))
      .map(({ body }) => {
        // The record travels as JSON text in one field of a multipart form, so it must be parsed
        // before it can be compared.
        const text = (body as FormData).get('assessmentConfig') as string;
        return JSON.parse(text) as AssessmentConfigRecord;
      });
  const put = (field: HTMLInputElement | HTMLTextAreaElement | null, text: string) =>
    client.fill(field, text);
  /** Formatted texts by their source. */
  const write = async (label: string, text: string) => {
    const rows = [...client.element().querySelectorAll('app-form-row')];
    const row = rows.find(({ textContent }) => textContent.includes(label));
    // The last button of the toolbar switches to the source, and the textarea is there only after
    // the page has settled. Looked up earlier, it would be null.
    row?.querySelector<HTMLElement>('[role=toolbar] button:last-of-type')?.click();
    await client.settle();
    await put(row?.querySelector('textarea') ?? null, text);
  };
  // Ticks by exact text within one area, because a name like "Quay" may stand in several parts of
  // the form. If no label matches, nothing is clicked and no error is raised; the test notices by
  // its later expectations.
  const tickAt = async (area: string, row: string) => {
    const labels = [...client.element().querySelectorAll<HTMLElement>(`${area} label`)];
    labels
      .find(({ textContent }) => textContent.trim() === row)
      ?.querySelector('input')
      ?.click();
    await client.settle();
  };
  const field = (selector: string) => client.element().querySelector<HTMLInputElement>(selector);
  return { field, put, saved, tickAt, write };
}

async function openEditor(id = '') {
  const client = new TestClient({ user: 'admin' });
  // An empty id adds no slash, which opens the form for a new assessment; "61" gives `edit/61`.
  await client.open(`/admin/subpagelist/1/assessment/edit${id && `/${id}`}`);
  return { client, ...tools(client) };
}

/**
 * Fills what a new assessment requires, except for the questions: callers tick a bank and say how
 * many are drawn. The duration of 0 is a valid entry and not a missing one.
 */
async function describe({ client, put, field, write }: Awaited<ReturnType<typeof openEditor>>) {
  await client.type('Name', 'Quay final');
  await client.tick('Office');
  await put(field('#duration'), '0');
  await put(field('#passing'), '60');
  await put(field('#attempts'), '3');
  await client.tick('Highest Score');
  await client.choose('calculation', 'Full marks Only on correct');
  await write('who pass', 'Well <b>done</b>');
  await write('who fail', 'Not yet');
}

it('draws questions by sections, and learners get them', async () => {
  const editor = await openEditor();
  const { client, field, put, saved, tickAt } = editor;
  // Sections need a bank to draw from. Without one the tick is refused with a hint, and the field
  // must not stay checked.
  await tickAt('app-section-fields', 'By complexity');
  expect(client.text()).toContain('Please select a question bank first.');
  expect(field('app-section-fields input:checked')).toBeNull();

  await describe(editor);
  await tickAt('app-question-selection', 'Safety, north');
  await tickAt('app-question-selection', 'Quay');
  await tickAt('app-section-fields', 'By complexity');
  await client.choose('questions-section-0-level-0', 'Easy');
  // Asks for 50 easy questions where the banks hold 10. The form lets this pass and the server
  // refuses it, which is why one record has been sent by then.
  await put(field('.level .number'), '50');
  await client.click('Save');
  expect(client.text()).toContain('Easy: 10 of 50');
  expect(saved()).toHaveLength(1);
  await client.click('Close');

  // The same form is corrected and sent again, so the accepted record is the second one,
  // `saved()[1]`.
  await put(field('.level .number'), '4');
  await client.click('Save');
  expect(client.text()).toContain('Assessment added successfully.');
  // The names are joined by commas, though "Safety, north" has one itself. The text can't simply
  // be split at commas to get the two banks back.
  const questionBankName = 'Quay,Safety, north';
  const complexity = [{ assessmentID: 0, complexityID: 1, questionBankName, noOfQuestions: 4 }];
  expect(saved()[1]).toMatchObject({
    assessID: 0,
    topicID: 2,
    duration: 0,
    questionBankName,
    noOfQuestions: 0,
    questionSelectionStrategy: 'random',
    questionsConfig: [{ selection: 1, leftCondition: 'COMPLEX', category: [], complexity }],
    isMandatory: false,
    isVisibleInCatalogue: false,
    passFeedback: 'Well <b>done</b>',
    startDateTime: '',
    equivalence: [{ equivalentModuleID: 0 }],
  });

  // The assessment just saved is the last one published. It must be assigned to the learner before
  // the call below, which asks for its details as that learner.
  const { id = 0 } = publishedAssessments(client.tenant).all.at(-1) ?? {};
  assignmentsOf(client.tenant).add(`learner AssessmentIDs ${id}`);
  const call = signedCalls(client.world, 'b2b', 'learner');
  const { body } = call('GET', `${assessModule.details}?AssestmentID=${id}`);
  const quiz = body as QuizRecord;
  expect(quiz.name).toBe('Quay final');
  // The quota was 4 easy questions, and that many reach the learner.
  expect(quiz.questions).toHaveLength(4);
});

it('sends a stored assessment back as it came', async () => {
  const { client, saved } = await openEditor('61');
  expect(client.text()).toContain('Modify Assessment');
  expect(client.text()).toMatch(/This assessment is assigned to \d+ User\(s\)\./);
  await client.click('Save');
  const [first] = saved();
  expect(first).toMatchObject({
    assessID: '61',
    startDateTime: '2026/02/05 12:00 AM',
    endDateTime: '',
    noOfQuestions: 5,
    questionBankName: 'Quay',
    isShowReport: true,
  });
  // Visiting another assessment in between makes the editor load 61 anew, so the second record is
  // built from what the first save stored.
  await client.open('/admin/subpagelist/1/assessment/edit/62');
  await client.open('/admin/subpagelist/1/assessment/edit/61');
  await client.click('Save');
  // The two records may differ in one place: the blank equivalence row comes back from the store
  // with the text "0" as its id.
  const [blank] = first?.equivalence ?? [];
  expect(saved()[1]).toEqual({ ...first, equivalence: [{ ...blank, equivalentModuleID: '0' }] });
});

it('keeps what a colleague lets be drawn from a category that is newer than the form', async () => {
  const { client, put, field, saved } = await openEditor('61');
  await client.click('Save');
  // Opens the form again before the category is given to a question, so that its list of banks is
  // older than the colleague's change.
  await client.open('/admin/subpagelist/1/assessment/edit/62');
  await client.open('/admin/subpagelist/1/assessment/edit/61');

  const questions = questionsOf(client.tenant);
  const [first, ...others] = questions.all;
  if (first) questions.all = [{ ...first, category: [{ categoryID: 3 }] }, ...others];
  const quota = { assessmentID: 0, categoryID: 3, questionBankName: 'Quay', noOfQuestions: 1 };
  const questionsConfig = [
    { selection: 1, leftCondition: 'CATEGORY', category: [quota], complexity: [] },
  ];
  // The colleague's save goes straight to the server while the form stays open. It doesn't count
  // among the client's requests, so `saved()[1]` below is the form's own second save.
  const record = { ...saved()[0], noOfQuestions: 0, questionsConfig };
  const body = new FormData();
  body.set('assessmentConfig', JSON.stringify(record));
  signedCalls(client.world, 'b2b', 'admin')('POST', AdminAssessment.saveAssessment, body);

  await put(field('#passing'), '70');
  await client.click('Save');
  // Both changes must survive: the passing score of 70 from the form, and the colleague's quota
  // with its total of 0. Sending the form as it was opened would bring back the old 5 questions.
  expect(saved()[1]).toMatchObject({ passignScore: 70, noOfQuestions: 0, questionsConfig });
});

it('closes an assessment for learners with its end, and leaves them its picture', async () => {
  const { client, put, field } = await openEditor('61');
  const call = signedCalls(client.world, 'b2b', 'learner');
  // A function, not a value, since the learner's view is compared before and after the save.
  const seen = () => (call('GET', `${assessModule.assessment}61`).body as AssessmentRecord[])[0];
  const thumbnailURL = '/assets/demo/truck.svg';
  expect(seen()).toMatchObject({ availability: 'Launch', thumbnailURL });
  // Days are entered with the day first: 01/02/2026 is the first of February, which the learner's
  // record gives as 2/1/2026. The end on the first of March has passed for the demo server, hence
  // "Expired".
  await put(field('#start'), '01/02/2026');
  await put(field('#end'), '01/03/2026');
  await client.click('Save');
  expect(seen()).toMatchObject({
    availability: 'Expired',
    expiryDate: '01/03/2026',
    startDate: '2/1/2026 12:00:00 AM',
    thumbnailURL,
  });
});

it('saves what counts for an assessment', async () => {
  const { client, saved, tickAt } = await openEditor('61');
  await client.tick('Something else counts as this');
  await tickAt('app-equivalenceapproach', 'Assessments');
  // The ticked assessment has the id 63, which is sent together with the code of its module.
  await tickAt('app-equivalenceapproach', 'Fire classes');
  await client.click('Save');
  expect(saved()[0]?.equivalence).toMatchObject([
    { moduleCode: 'ASSESSMENT', equivalentModuleID: 63, equivalentModuleCode: 'assessment' },
  ]);
});

it('takes chosen questions away with their bank only if that is meant', async () => {
  const editor = await openEditor('61');
  const { client, saved, tickAt } = editor;
  // Assessment 61 draws its questions at random, so the strategy must change before single ones
  // can be ticked.
  await client.click('Chosen one by one');
  await tickAt('app-question-selection', 'What belongs on every truck?');
  await tickAt('app-question-selection', 'Quay');
  expect(client.text()).toContain('Questions chosen from Quay: 1.');
  // Unticking the bank would drop the question chosen from it, so the form asks first. The answer
  // no keeps both, and the total sent is the number of chosen questions, 1.
  client.get(ConfirmDialogService).questions()[0]?.answer(false);
  await client.settle();
  await client.click('Save');
  expect(saved()[0]).toMatchObject({
    questionSelectionStrategy: 'static',
    noOfQuestions: 1,
    questions: [{ question: 'What belongs on every truck?', questionBankName: 'Quay' }],
  });
});

it('lists what is missing, and sends nothing', async () => {
  const { client, field, put, saved } = await openEditor();
  // Sections with required fields start open and closed ones hold none, so a new user sees what
  // must be filled in.
  expect(field('details[open] .ant-form-item-required')).not.toBeNull();
  expect(field('details:not([open]) .ant-form-item-required')).toBeNull();
  await client.click('Save');
  const faults = [...client.element().querySelectorAll('.ant-alert-error li')];
  expect(faults.map(({ textContent }) => textContent.trim())).toEqual([
    'Please enter assessment name.',
    'Please select one topic from Topic List.',
    'Please select question bank for assessment.',
    'Please enter “Minutes for an attempt”.',
    'Please enter the passing score.',
    'Please enter “Attempts until it locks”.',
    'Please choose “Which score counts”.',
    'Please choose “How marks are given”.',
    'Please enter “Text for learners who pass”.',
    'Please enter “Text for learners who fail”.',
  ]);
  // A score above 100 is reported while typing, and still no record has been sent.
  await put(field('#passing'), '150');
  expect(client.text()).toContain('Enter 100 percent at most.');
  expect(saved()).toEqual([]);
});

it('asks for the level of a ticked competency, as only levels are stored', async () => {
  const { client, saved } = await openEditor('61');
  await client.choose('competency-type', 'At sea');
  await client.tick('Navigation');
  // This save is stopped by the form itself: the competency is ticked, but none of its levels is.
  // After the level is ticked, the same button sends the record.
  await client.click('Save');
  expect(client.text()).toContain('Choose a level for Navigation.');
  expect(saved()).toEqual([]);
  await client.tick('Navigation > Knows');
  await client.click('Save');
  expect(saved()[0]?.assessmentCompetency).toMatchObject([{ competencyName: 'Navigation' }]);
});

it('opens no form while a list that it needs is missing', async () => {
  const client = new TestClient({ user: 'admin' });
  // The fault hits one request, so "Try again" gets the list and the form can open.
  client.world.faults.push({
    path: LNA.GetCompetencyProficiencyTypeData,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.open('/admin/subpagelist/1/assessment/edit/61');
  expect(client.element().querySelector('#name')).toBeNull();
  await client.click('Try again');
  expect(client.element().querySelector<HTMLInputElement>('#name')?.value).toContain('Loads');
});

// Success must match to the letter, so the lower-case word counts as refused. The word for too few
// questions is recognised in lower case and with spaces around it.
it.each([
  ['ASSESSMENTADDED', 'saved'],
  ['assessmentadded', 'refused'],
  [' insufficientquestions ', 'short'],
  ['', 'refused'],
])('reads “%s” as %s', (word, outcome) => {
  expect(outcomeOf(word)).toBe(outcome);
});

/**
 * Stands in for a page that holds the editor: `fromLP` is true, and the output ends up in a signal
 * that the test can read.
 */
@Component({
  template: `<app-assessment-add [fromLP]="true" (emitOutput)="saved.set($event)" />`,
  imports: [AssessmentAddComponent],
})
class Host {
  readonly saved = signal<(AssessmentSaved & { topicID: number | string }) | undefined>(undefined);
}

it('tells the page that holds it what was saved, and stays', async () => {
  const client = new TestClient({ user: 'admin' });
  const host = await client.show(Host);
  const editor = { client, ...tools(client) };
  await describe(editor);
  await editor.tickAt('app-question-selection', 'Quay');
  // One more than the limit of 101, to show that the form names the highest number it takes.
  await editor.put(editor.field('#questions-total'), '102');
  expect(client.text()).toContain('You can enter 101 at most');
  await editor.put(editor.field('#questions-total'), '6');
  // Read before the save and compared after it, as a held editor must leave the navigation to its
  // page.
  const { url } = client.get(Router);
  await client.click('Save');
  expect(editor.saved()[0]?.noOfQuestions).toBe(6);
  expect(host.saved()).toMatchObject({ Response: 'ASSESSMENTADDED', topicID: 2 });
  expect(Number(host.saved()?.AssessmentID)).toBeGreaterThan(0);
  expect(client.get(Router).url).toBe(url);
});
