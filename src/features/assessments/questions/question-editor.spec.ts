/*
 * Drives the question editor as an administrator would, against a demo server whose records the
 * tests can reach directly. A test opens the empty form or, through openStored, the form of a
 * stored question, changes fields, presses Save, and then checks the shown text, the requests that
 * went out or the record kept. The client's world carries disturbances: faults makes requests to a
 * path fail or wait, and retold alters replies. They must be set before the action that they
 * should disturb. Changing a store while the form is open plays the part of a colleague.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { EncryptedStorage } from '#core/encrypted-storage';
import { lacking } from '#demo-server/manners';
import { categoriesOf } from '#demo-server/subjects/assessments/category-store';
import { questionsOf } from '#demo-server/subjects/assessments/question-store';
import type { World } from '#demo-server/world';
import { AdminAssessment } from '#protocol/assessments/paths';
import {
  type QuestionUpload,
  questionsField,
  type SentQuestion,
} from '#protocol/assessments/stored-questions';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';

/**
 * Without an id this address opens a new question. openStored appends the id of a stored one.
 */
const entry = '/admin/subpagelist/1/assess/addmodifyquestion';

/**
 * Gives the questions sent to the upload path, taken from the recorded requests. Attempts that the
 * server answered with a failure count too, so a save that fails once and is repeated gives two
 * entries.
 */
function uploads({ requests }: TestClient): (SentQuestion | undefined)[] {
  return requests
    .filter(({ url }) => url.endsWith(AdminAssessment.uploadQuestionBank))
    .map(({ body }) => {
      // The upload is form data with the questions as JSON text in one field. Without that field,
      // get gives null, and reading the questions of the parsed null ends the test with an error.
      const text = (body as FormData).get(questionsField) as string;
      return (JSON.parse(text) as QuestionUpload).questions[0];
    });
}

async function write(client: TestClient, text: string) {
  await client.fill('#question', text);
}

/**
 * Opens the first stored question whose text contains the given words. retold has to be set before
 * the page opens, since the question is loaded then.
 */
async function openStored(question: string, retold?: World['retold']) {
  const client = new TestClient({ user: 'admin' });
  client.world.retold = retold;
  const kept = questionsOf(client.tenant);
  const stored = kept.all.find((one) => one.question.includes(question));
  const id = client.get(EncryptedStorage).addressId(stored?.questionID ?? 0);
  // The id is encoded so that a character such as a slash can't split the path.
  await client.open(`${entry}/${encodeURIComponent(id)}`);
  // Searches the list anew at each call, so a test also sees a record that a save has put in place
  // of the former object.
  const saved = () => kept.all.find(({ questionID }) => questionID === stored?.questionID);
  return { client, saved, stored };
}

it('says all that a new question lacks, sends it as the service reads it, and again after a failure', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open(entry);
  await client.click('Save');
  // A function, because the list changes between one press of Save and the next.
  const faults = () =>
    [...client.element().querySelectorAll('app-fault-list li')].map(({ textContent }) =>
      textContent.trim(),
    );
  // No fault of the options is expected yet, since optionFaults gives none while the type is
  // empty.
  expect(faults()).toEqual([
    'Please select question type.',
    'Please select category.',
    'Name the question bank.',
    'Please enter question marks.',
    'Please enter question.',
  ]);

  await client.choose('question-type', 'Normal');
  await client.choose('category', 'Safety > Fire > Extinguishers');
  await client.type('Question bank', 'Gate, 2026 ');
  await client.type('Marks', '1');
  // The text mixes a percent sign, a curly apostrophe and a straight one. The straight one is
  // doubled before the text is percent-encoded for sending, and the stored question has it single
  // again.
  await write(client, "What’s 5% of the driver's belt?");
  // A newly chosen type begins with one empty option, so the count must be 2 before the second
  // text field exists.
  await client.fill('.count input', '2');
  const [first, second] = client.element().querySelectorAll<HTMLInputElement>('#options .text');
  for (const [field, text] of [
    [first, 'A & "B"'],
    [second, "It's +1"],
  ] as const) {
    if (field) field.value = text;
    // Setting a value by script fires no event, so the form learns of the text through this one.
    field?.dispatchEvent(new Event('input'));
  }
  client.element().querySelector<HTMLInputElement>('[type=radio]')?.click();
  const marks = client.element().querySelector('#marks') as HTMLInputElement;
  // This is no number as a whole, so Save must refuse it and send nothing. The later 1,5 goes out
  // as 1.5.
  marks.value = '1,5 x';
  marks.dispatchEvent(new InputEvent('input', { bubbles: true }));
  await client.settle();
  await client.click('Save'); // pressed while the field still has the focus
  expect(uploads(client)).toEqual([]);
  expect(faults()).toEqual(['Please enter question marks.']);
  await client.type('Marks', '1,5');
  // The fault holds for one request: the first upload gets status 500, and the second goes
  // through.
  client.world.faults.push({
    path: AdminAssessment.uploadQuestionBank,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.click('Save');
  expect(client.text()).toContain('Nothing was saved.');
  await client.click('Save');
  expect(client.text()).toContain('The question was saved.');
  expect(location.pathname).toBe('/admin/subpagelist/1/assess/questionlist');

  const [failed, sent] = uploads(client);
  // A failed save must leave the draft as it was. If the apostrophe were doubled in the draft
  // itself, the second upload would have it four times.
  expect(failed).toEqual(sent);
  // A new question is sent with the id 0. Its category goes out as one entry for each level,
  // naming the level above, and just the innermost is marked as the question's own.
  expect(sent).toMatchObject({
    questionID: 0,
    domainID: 20184,
    answerType: 'MCSS',
    questionMarks: '1.5',
    randomizeOptions: '',
    question: encodeURIComponent("What’s 5% of the driver''s belt?"),
    category: [
      { pearntCategoryName: '', categoryName: 'Safety', isQuestionCategory: false },
      { pearntCategoryName: 'Safety', categoryName: 'Fire', isQuestionCategory: false },
      { pearntCategoryName: 'Fire', categoryName: 'Extinguishers', isQuestionCategory: true },
    ],
  });
  // Arrays must agree in length here, so this also shows that one category is stored, though three
  // levels were sent.
  expect(questionsOf(client.tenant).all.at(-1)).toMatchObject({
    questionBankName: 'Gate, 2026',
    question: "What’s 5% of the driver's belt?",
    category: [{ categoryID: 3 }],
    options: [
      { option: 'A & "B"', rightanswer: true },
      { option: "It's +1", rightanswer: false },
    ],
  });
});

it('takes away what is switched off, and leaves all else of a stored question', async () => {
  const { client, saved, stored } = await openStored('load swings');
  const instruction = client.element().querySelector<HTMLTextAreaElement>('#instruction');
  expect(instruction?.value).toBe('Think of a pendulum.');
  // The form switches on the optional parts that have content, so these ticks switch them off.
  await client.tick('Picture, sound or video');
  await client.tick('Attachments');
  await client.click('Save');
  expect(client.text()).toContain('The changes were saved.');
  expect(saved()).toMatchObject({
    questionImage: '',
    attachment: [],
    questionInstruction: stored?.questionInstruction,
    options: stored?.options.map(({ option, rightanswer }) => ({ option, rightanswer })),
  });
});

it('changes the question of its address, whatever the reply lacks', async () => {
  // The loaded question comes without its id. Sending 0 instead would add a new question, so the
  // id has to come from the address.
  const { client, stored } = await openStored('load swings', lacking('questionID'));
  await client.click('Save');
  expect(uploads(client)[0]).toMatchObject({ questionID: stored?.questionID });
});

it('leaves a question in its category, which a colleague has renamed meanwhile', async () => {
  const { client, saved, stored } = await openStored('load swings');
  const kept = categoriesOf(client.tenant);
  // The form still holds the former names, and uploads give categories by name. The unchanged
  // length at the end shows that no category was added under an old name.
  kept.all = kept.all.map((one) => ({ ...one, name: `${one.name}, anew` }));
  const { length } = kept.all;
  await client.click('Save');
  expect(client.text()).toContain('The changes were saved.');
  expect(saved()?.category).toEqual(stored?.category);
  expect(kept.all).toHaveLength(length);
});

it('keeps a text and a file though a colleague has taken the former ones out, which stay out', async () => {
  const { client, saved, stored } = await openStored('load swings');
  await client.fill('#instruction', 'Think of a swing.');
  await client.click('Add a file');
  const file = new File(['%PDF'], 'swing.pdf', { type: 'application/pdf' });
  await chooseFile(client, file, 'app-file-field:has(#attachment-1)');
  // Empties the record after the form has loaded it. The save must then bring the two new entries
  // without restoring the former attachment, which the form still shows.
  Object.assign(stored ?? {}, { attachment: [], questionInstruction: '' });
  await client.click('Save');
  expect(saved()).toMatchObject({
    questionInstruction: 'Think of a swing.',
    attachment: [{ attachmentName: 'swing.pdf' }],
  });
});

it('stores an attachment once though the first save got no answer', async () => {
  const { client, saved } = await openStored('load swings');
  await client.click('Add a file');
  const file = new File(['%PDF'], 'swing.pdf', { type: 'application/pdf' });
  await chooseFile(client, file, 'app-file-field:has(#attachment-1)');
  const path = AdminAssessment.uploadQuestionBank;
  // With acts, the server carries out the save and yet answers with status 500. The second save
  // thus meets a record that already has the file.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0, acts: true });
  await client.click('Save');
  await client.click('Save');
  expect(client.text()).toContain('The changes were saved.');
  const names = saved()?.attachment?.map(({ attachmentName }) => attachmentName);
  expect(names?.filter((name) => name === 'swing.pdf')).toEqual(['swing.pdf']);
});

it('puts no question into a category that a colleague has deleted, and says so', async () => {
  const { client } = await openStored('load swings');
  // The form was loaded with its category, so the save itself has to notice that it is gone before
  // it uploads.
  categoriesOf(client.tenant).all = [];
  await client.click('Save');
  expect(client.text()).toContain('Please select category.');
  expect(uploads(client)).toEqual([]);
});

it('keeps the matches of a type that only sheets make', async () => {
  const { client, saved, stored } = await openStored('What burns');
  await client.click('Save');
  expect(saved()?.questionType).toBe('Grouping / Bucketing');
  // Compares the texts and marks of the matches in their order, and leaves their other fields
  // aside.
  const matches = (one: typeof stored) =>
    one?.options.map(({ matchTheOption }) =>
      matchTheOption?.map(({ option, rightanswer }) => [option, rightanswer]),
    );
  expect(matches(saved())).toEqual(matches(stored));
});

it('saves nothing while a refused file waits for a word, and sends the one that is taken', async () => {
  const { client, saved } = await openStored('What belongs on every truck');
  await client.tick('Picture, sound or video');
  // A PDF is among the types for attachments but not among those for pictures, so this field
  // refuses it.
  await chooseFile(client, new File(['%PDF'], 'truck.pdf', { type: 'application/pdf' }));
  expect(client.text()).toContain('truck.pdf: Invalid File Type.');
  await client.click('Save');
  expect(uploads(client)).toEqual([]);

  await chooseFile(client, new File(['GIF8'], 'truck.gif', { type: 'image/gif' }));
  await client.click('Save');
  expect(saved()?.questionImage).toMatch(/^~Download\/.*truck\.gif$/);
});

it('asks once whoever gives up a question while its picture is on its way', async () => {
  const { client } = await openStored('What belongs on every truck');
  await client.tick('Picture, sound or video');
  // The delay keeps the upload under way while the test leaves the form.
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 200, delay: 3000 });
  await chooseFile(client, new File(['GIF8'], 'truck.gif', { type: 'image/gif' }));
  // Leaving before the upload has begun would not test what happens to a picture on its way.
  await expect.poll(() => client.element().querySelector('[data-stops-upload]')).not.toBeNull();
  client.element().querySelector<HTMLElement>('.action-bar [type=button]')?.click();
  const { questions } = client.get(ConfirmDialogService);
  await expect.poll(() => questions()[0]?.message).toBe('LEAVE_UNSAVED');
  // If a second question followed, it would stay unanswered and the list would not be reached.
  questions()[0]?.answer(true); // the only question
  await expect.poll(() => location.pathname).toContain('questionlist');
});

it('forgets a refused file with the switch of its field', async () => {
  const { client } = await openStored('What belongs on every truck');
  await client.tick('Attachments');
  await chooseFile(client, new File(['<'], 'truck.html', { type: 'text/html' }));
  // The second tick switches the field off again. A refusal that outlived it would hold back the
  // save, as in the test of the refused picture.
  await client.tick('Attachments');
  await client.click('Save');
  expect(client.text()).toContain('The changes were saved.');
});

it('shows no form for a question that can’t be loaded', async () => {
  const client = new TestClient({ user: 'admin' });
  // Just the first request for the question fails, so trying again can load it.
  client.world.faults.push({
    path: AdminAssessment.getQuestionDetail,
    times: 1,
    status: 500,
    delay: 0,
  });
  const id = client.get(EncryptedStorage).addressId(30_001);
  await client.open(`${entry}/${encodeURIComponent(id)}`);
  expect(client.text()).toContain('Assessment Question Details Not Fatch Properly');
  // An empty form at a stored question's address would invite saving blanks over it.
  expect(client.element().querySelector('app-edit-form')).toBeNull();
  await client.click('Try again');
  expect(client.text()).toContain('What learners see');
});
