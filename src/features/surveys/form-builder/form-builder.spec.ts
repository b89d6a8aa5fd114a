/*
 * Drives the feedback survey page as an admin through a test client, and checks what the page
 * shows and what it posts. The tests start with openBuilder, act through visible texts, and then
 * read the element or the logged requests. A colleague's change is played by writing straight into
 * the demo server's arrays, which surveyFormsOf hands out, and a slow or failing answer by pushing
 * a fault into the client's world. Order counts: a fault or a foreign change has to be in place
 * before the step that should meet it.
 */
import { surveyFormsOf } from '#demo-server/subjects/surveys/forms';
import { encryptText } from '#protocol/signing/encryption';
import {
  type FeedbackSurveyModel,
  feedbackSurveyForm as paths,
} from '#protocol/surveys/form-builder';
import { TestClient } from '#testing/test-client';

/**
 * Opens the page and returns helpers bound to this one client. A path in `missing` gets a 500
 * once, so a second request for it goes through; the tests with “Try again” rely on that.
 */
async function openBuilder(missing?: string) {
  const client = new TestClient({ user: 'admin' });
  // Has to precede openEntry, or requests made while the page opens would miss the fault.
  if (missing) client.world.faults.push({ path: missing, times: 1, status: 500, delay: 0 });
  await client.openEntry('feedbacksurvey');
  // Filters the log anew at each call, so it also sees requests made since. It counts posts that
  // the server refused, too, and keeps them in the order they were sent.
  const sent = (path: string) =>
    client.requests
      .filter(({ url, method }) => method === 'POST' && url.includes(path))
      .map(({ body }) => body as FeedbackSurveyModel);
  /** Clicks a button in the row with this text. */
  const press = async (row: string, button: string) => {
    // Covers the tables of the whole page, and the first row that contains the text wins. A text
    // that also occurs in an earlier table would lead to the wrong row.
    const rows = [...client.element().querySelectorAll('tr')];
    const found = rows.find(({ textContent }) => textContent.includes(row));
    // Compares just the start of the label, so “Change” is enough even if more words follow it.
    const control = found?.querySelector<HTMLElement>(`button[aria-label^="${button}"]`);
    // Fails here with both names, rather than at a later expectation that would say less.
    if (!control) throw new Error(`No "${button}" at "${row}"`);
    control.click();
    await client.settle();
  };
  /** Clicks a button of the open dialog. The page behind it may have the same. */
  const confirm = async (button: string) => {
    const dialogs = client.element().querySelectorAll<HTMLElement>('dialog[open] button');
    // Unlike `press`, this doesn't throw when no button matches; the expectation that follows has
    // to notice it.
    [...dialogs].find(({ textContent }) => textContent.includes(button))?.click();
    await client.settle();
  };
  return { client, sent, press, confirm };
}

it('keeps a form whose name is taken, and offers a new one everywhere at once', async () => {
  const { client, sent, confirm } = await openBuilder();
  await client.click('New form');
  await client.choose('quick-type', 'User Feedback On Training');
  await client.type('Name', 'after the path');
  await confirm('Save');
  // The refused save leaves the dialog open, so the next lines can correct the name without
  // choosing the type again.
  expect(client.text()).toContain('Form name already exists');
  await client.type('Name', 'After the drill');
  await confirm('Save');
  expect(client.text()).toContain('Form added successfully');
  // Index 0 is the refused attempt with the taken name, index 1 the accepted one.
  expect(sent(paths.saveForm)[1]).toMatchObject({
    Operation: 'Insert',
    Deleted: false,
    DetailID: 0,
    Name: 'After the drill',
    SelectedFormType: [{ ID: 5, Name: 'User Feedback On Training' }],
    QuestionID: 0,
    UserID: client.tenant.accounts.find(({ person }) => person.UserCode === 'admin')?.person.id,
    DomainID: client.tenant.domainID,
  });

  // The page isn't loaded again here, so the new form must have reached the question's own list by
  // itself.
  await client.click('New question');
  await client.choose('question-type', 'Own words');
  await client.choose('question-form', 'After the drill');
  await client.click('New category');
  // Nobody chooses a form in this dialog. It takes the one already chosen in the question, and
  // that is why the new category can be chosen there afterwards.
  expect(client.element().querySelector('#quick-form')?.textContent).toContain('After the drill');
  await client.type('Name', 'The alarm');
  await confirm('Save');
  await client.choose('question-category', 'The alarm');
});

it('keeps the type of a form while the list of types is missing', async () => {
  const { client, confirm, press, sent } = await openBuilder(paths.formTypes);
  await press('User Feedback On LearningPath', 'Change');
  await client.type('Name', 'Along the path');
  await confirm('Save');
  // The type goes out with id and name although the request for the types failed. Matching against
  // an array also checks its length, so this proves a single save.
  expect(sent(paths.saveForm)).toMatchObject([
    {
      Operation: 'Update',
      DetailID: 4,
      SelectedFormType: [{ ID: 3, Name: 'User Feedback On LearningPath' }],
    },
  ]);
});

it.each([
  [paths.formRows, 'How they did', 'New form'],
  [paths.categoryRows, 'On the day', 'New category'],
])('keeps a new entry open when an old one of %s comes late', async (path, row, button) => {
  const { client, press } = await openBuilder();
  client.world.faults.push({ path, times: 1, status: 200, delay: 300 });
  // All three start without waiting for one another. The rows take 300 ms to come again, so
  // “Change” is still under way when the button for a new entry is clicked, and must not replace
  // that dialog when it gets its answer.
  await Promise.all([client.comeBack(), press(row, 'Change'), client.click(button)]);
  expect(client.element().querySelector('dialog[open] h2')?.textContent.trim()).toBe(button);
});

it('asks again for the types that a new form needs', async () => {
  const { client, confirm } = await openBuilder(paths.formTypes);
  await client.click('New form');
  // `confirm` looks only into the open dialog, so this also shows that the retry is offered there
  // and not just on the page behind it.
  await confirm('Try again');
  await client.choose('quick-type', 'User Feedback On Training');
  await client.type('Name', 'After the drill');
  await confirm('Save');
  expect(client.text()).toContain('Form added successfully');
});

it('keeps the form of a category while the list of forms is missing', async () => {
  // With the question mark, the fault is meant for the request that has a query right after this
  // path.
  const { client, confirm, press, sent } = await openBuilder(`${paths.formNames}?`);
  await press('On the day', 'Change');
  await client.type('Name', 'On the quay');
  // Comes after typing on purpose: loading the forms again must keep the name, which the request
  // below still carries, and then show the category's own form, 7.
  await confirm('Try again');
  expect(client.element().querySelector('#quick-form')?.textContent).toContain('How they did');
  await confirm('Save');
  expect(sent(paths.saveCategory)).toMatchObject([
    { QuestionCategoryName: 'On the quay', SelectedFormNameForQC: [{ ID: 7 }] },
  ]);
});

it('chooses nothing for a new form when the service offers an entry without an id', async () => {
  const { client, confirm, sent } = await openBuilder();
  // An id of 0 also stands for “nothing chosen”. If this entry counted as the choice, the category
  // would be saved without a real form.
  surveyFormsOf(client.tenant).forms.push({ id: 0, name: '', typeID: 0, description: '' });
  // Opens the page again, as its lists were loaded before the entry was added.
  await client.openEntry('feedbacksurvey');
  await client.click('New category');
  await client.type('Name', 'The alarm');
  await confirm('Save');
  expect(sent(paths.saveCategory)).toEqual([]);
});

it('changes a question under its id, and lets the next of its type follow', async () => {
  const { client, sent, press } = await openBuilder();
  await press('lashings & straps', 'Change');
  const field = client.element().querySelector<HTMLInputElement>('#question-end');
  if (!field) throw new Error('No label for the end');
  // Setting a value from code fires no event, so the form learns of the text only through the
  // dispatched one.
  const write = (text: string) => {
    field.value = text;
    field.dispatchEvent(new Event('input'));
  };
  // The start still says “Never”, so now one end has a label and the other has none, which is
  // refused.
  write('');
  await client.click('Save');
  expect(client.text()).toContain('Name both ends of the scale, or neither.');
  write('Each hour');
  await client.click('Save');

  // A stored question is sent as “Insert” as well; its id, 51, is what marks it as a change. The
  // single entry also shows that the refused click before posted nothing.
  expect(sent(paths.saveQuestion)).toMatchObject([
    { Operation: 'Insert', QuestionID: 51, StartFrom: 'Never', EndTo: 'Each hour' },
  ]);
  // Two options, not three or four: the new label replaced the old one instead of being added.
  const stored = surveyFormsOf(client.tenant).questions.find(({ id }) => id === 51);
  expect(stored?.options.map(({ Name }) => Name)).toEqual(['Never', 'Each hour']);
  // The form is now ready for the next question. Type and shape stay for a series of similar ones,
  // while the form has to be chosen again.
  expect(client.element().querySelector('#question-type')?.textContent).toContain('Rating scale');
  expect(client.element().querySelector('#question-shape')?.textContent).toContain('Slider');
  expect(client.element().querySelector('#question-form')?.textContent).toContain('Choose');

  // Opens the form as people answer it, with each id encrypted separately as a path segment, to
  // see that the new label arrives there.
  await client.open(
    `/b2b/feedback/feedbackform/${[101, 2, 0].map((id) => encryptText(String(id))).join('/')}`,
  );
  expect(client.text()).toContain('How often do you use lashings & straps?');
  expect(client.text()).toContain('5 Each hour');
});

it('asks before another shape takes the answers of a question', async () => {
  const { client, confirm, press } = await openBuilder();
  await press('How clear was it?', 'Change');
  // Both are functions because the page changes between the checks; a value read once would be
  // stale.
  const shape = () => client.element().querySelector('#question-shape')?.textContent.trim();
  const answers = () => client.element().querySelectorAll('#question-options input').length;
  await client.choose('question-shape', 'Slider');
  expect(client.text()).toContain('“Excellent”, “Good”, “Fair”, “Poor”');
  await confirm('Cancel');
  // Cancelling has to put the picker back too, not just keep the four answers.
  expect([shape(), answers()]).toEqual(['Stars', 4]);
  await client.choose('question-shape', 'Slider');
  await confirm('Change');
  // A slider has two labels in place of option rows, hence 0.
  expect([shape(), answers()]).toEqual(['Slider', 0]);
});

it('keeps a question where a colleague has put it meanwhile, with his options', async () => {
  const { client, press, sent } = await openBuilder();
  // Opened before the colleague's change below, so the draft still has the old category and
  // options.
  await press('Who has noticed?', 'Change');
  const { categories, questions } = surveyFormsOf(client.tenant);
  const stored = questions.find(({ id }) => id === 52);
  if (!stored) throw new Error('There is no such question');
  const last = { ID: 9, Name: 'My dog', minMax: 0, IncDec: 0 };
  categories.push({ id: 90, formID: 6, name: 'At sea', description: '' });
  Object.assign(stored, { categoryID: 90, options: [...stored.options, last] });
  const own = client.element().querySelector<HTMLInputElement>('app-option-rows input');
  await client.fill(own, 'My boss');
  await client.click('Save');
  // The user touched neither form nor category, so the colleague's win. “At sea” didn't exist when
  // the question was opened, so its name can't come from the list loaded then.
  expect(sent(paths.saveQuestion)).toMatchObject([
    { SelectedFormName: [{ ID: 6 }], SelectedQuestionCategory: [{ ID: 90, Name: 'At sea' }] },
  ]);
  // Leaves the order and further options open; what counts is that both changes survive.
  const names = questions.find(({ id }) => id === 52)?.options.map(({ Name }) => Name);
  expect(names).toEqual(expect.arrayContaining(['My boss', 'My dog']));
});

it('leaves a category in the form that a colleague has made for it meanwhile', async () => {
  const { client, confirm, press, sent } = await openBuilder();
  const { categories, forms } = surveyFormsOf(client.tenant);
  forms.push({ id: 90, name: 'After the drill', typeID: 5, description: '' });
  categories.unshift({ id: 91, formID: 90, name: 'The alarm', description: '' });
  // Fetches the rows again; without it `press` would find no row for “The alarm” and throw.
  await client.comeBack();
  await press('The alarm', 'Change');
  await client.type('Name', 'The siren');
  await confirm('Save');
  expect(sent(paths.saveCategory)).toMatchObject([
    { QuestionCategoryName: 'The siren', SelectedFormNameForQC: [{ ID: 90 }] },
  ]);
});

it('lets whoever comes back to a question save it at once', async () => {
  const { client, press, sent } = await openBuilder();
  await press('Who has noticed?', 'Change');
  // Kept in a variable because its `times` goes down as requests meet it, which the poll below
  // watches.
  const late = { path: paths.categories, times: 2, status: 200, delay: 500 };
  client.world.faults.push(late); // also for the list of all categories
  const isBack = client.comeBack();
  // At 0 both requests are under way with their answers still 500 ms off, so the click on “Save”
  // falls into the middle of the reload.
  await expect.poll(() => late.times).toBe(0);
  await client.click('Save');
  await isBack;
  expect(sent(paths.saveQuestion)).toHaveLength(1);
});

it('tells that a form is gone which a colleague has deleted meanwhile', async () => {
  const { client, confirm, press, sent } = await openBuilder();
  await press('User Feedback On LearningPath', 'Change');
  // Emptied in place, since the server works on this same array. The dialog stays open with a form
  // that is gone.
  surveyFormsOf(client.tenant).forms.length = 0;
  await client.type('Name', 'Along the path');
  await confirm('Save');
  expect(client.text()).toContain('This can’t be found');
  expect(sent(paths.saveForm)).toEqual([]);
});

it('puts nothing where a colleague has deleted the form or category meanwhile', async () => {
  const { client, confirm, press, sent } = await openBuilder();
  const { categories, forms } = surveyFormsOf(client.tenant);
  await press('Who has noticed?', 'Change');
  // The form comes first, because choosing one clears the category.
  await client.choose('question-form', 'After the path');
  await client.choose('question-category', 'The path');
  // Replaces the contents but keeps the array; assigning a filtered copy would leave the server's
  // list as it was.
  categories.splice(0, categories.length, ...categories.filter(({ name }) => name !== 'The path'));
  await client.click('Save');
  expect(client.text()).toContain('This can’t be found');
  expect(sent(paths.saveQuestion)).toEqual([]);

  await client.click('New category');
  await client.choose('quick-form', 'After the path');
  await client.type('Name', 'The end');
  forms.length = 0;
  await confirm('Save');
  expect(sent(paths.saveCategory)).toEqual([]);
});

it('leads to the field that is missing, whichever was missing before', async () => {
  const { client, press } = await openBuilder();
  await client.click('New question');
  await client.click('Save');
  // A new question lacks several fields, and the first one gets the focus.
  expect(document.activeElement?.id).toBe('question-type');
  await press('Who has noticed?', 'Change');
  // The new form clears the category, so that is now the missing field. The focus must not go back
  // to the type, which was missing in the question before.
  await client.choose('question-form', 'After the path');
  await client.click('Save');
  expect(document.activeElement?.id).toBe('question-category');
});

it('saves a question only once its category is known by name', async () => {
  const { client, press, sent } = await openBuilder();
  client.world.faults.push({ path: paths.categories, times: 1, status: 200, delay: 300 });
  // Not awaited, because the button has to be seen while the categories are still loading.
  const opened = press('Who has noticed?', 'Change');
  const save = () =>
    client.element().querySelector<HTMLButtonElement>('app-feedbacksurveyqf form .buttons button');
  await expect.poll(() => save()?.disabled).toBe(true);
  await opened;
  await client.click('Save');
  // The request carries the category's name, which is looked up in the loaded list; a save before
  // that would have no name to send.
  expect(sent(paths.saveQuestion)).toMatchObject([
    { QuestionID: 52, SelectedQuestionCategory: [{ ID: 3, Name: 'On the quay' }] },
  ]);
});

it('deletes once that is confirmed, and leaves the question that is being written unless it is that one', async () => {
  const { client, confirm, sent, press } = await openBuilder();
  await press('Who has noticed?', 'Change');
  await press('What helped?', 'Delete');
  expect(client.text()).toContain('Delete “What helped?”?');
  // The question alone must not delete anything.
  expect(sent(paths.deleteQuestion)).toEqual([]);
  await confirm('Delete');
  expect(client.text()).toContain('Question deleted successfully');
  await confirm('Close');
  expect(sent(paths.deleteQuestion)).toMatchObject([
    { QuestionID: 53, Deleted: true, Operation: 'Delete', QuestionName: '' },
  ]);
  // Question 53 is gone, but the draft of 52 stays open. Deleting 52 itself closes it below.
  expect(client.text()).toContain('Change the question');
  await press('Who has noticed?', 'Delete');
  await confirm('Delete');
  expect(client.text()).not.toContain('Change the question');
});

it('shows what is there after a save or deletion without an answer', async () => {
  const { client, confirm, press } = await openBuilder();
  // With `acts` the server carries out the request and then answers 504, so the page can't tell
  // from the answer whether it worked.
  const lose = (path: string) =>
    client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await press('Who has noticed?', 'Change');
  await client.choose('question-form', 'After the path');
  await client.choose('question-category', 'The path');
  lose(paths.saveQuestion);
  await client.click('Save');
  // Searches at each call, as the row may be drawn anew or vanish.
  const row = () =>
    [...client.element().querySelectorAll('tr')].find(({ textContent }) =>
      textContent.includes('Who has noticed?'),
    );
  // The error alone would suggest that nothing was saved; the new form shows up because the page
  // asks for the rows again.
  expect(row()?.textContent).toContain('After the path');
  lose(paths.deleteQuestion);
  await press('Who has noticed?', 'Delete');
  await confirm('Delete');
  expect(row()).toBeUndefined();
});

it('drops a deleted form from all lists, with what belongs to it', async () => {
  const { client, confirm, sent, press } = await openBuilder();
  await press('Manager Feedback On User For Training', 'Delete');
  expect(client.text()).toContain('Its categories and questions will be deleted too.');
  await confirm('Delete');
  expect(sent(paths.deleteForm)).toMatchObject([
    { DetailID: 6, Deleted: true, Operation: 'Delete' },
  ]);
  // One request is enough for the form and what belongs to it, and these texts must vanish from
  // the other sections too.
  expect(client.text()).not.toContain('Six weeks later');
  expect(client.text()).not.toContain('What have you seen?');
});
