/*
 * Tests the form builder through its page, against a demo server whose store is read to see what
 * was really saved. The helpers open the builder, name a form and its sections, and write into
 * fields by id or label. Faults pushed into the client's world make chosen requests fail, or
 * arrive or be answered late, which brings out the order of saves, second tries and questions to
 * the user. A fault has to be pushed before the step that sends the request.
 */
import { TestBed } from '@angular/core/testing';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Leaving } from '#core/leaving';
import { requestsOf } from '#demo-server/subjects/product-requests/store';
import { xrq } from '#protocol/product-requests/paths';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

/**
 * Each call makes a new client, so a test starts with its own builder.
 */
const openBuilder = async () => {
  const client = new TestClient({ user: 'admin', tenant: 'calculator' });
  await client.openEntry('requests/formbuilder');
  return client;
};
/**
 * Returns the form from the store, not a copy: one test changes a question through it. A missing
 * form throws with its name, which tells more than a failed comparison.
 */
const formNamed = (client: TestClient, name: string) => {
  const form = requestsOf(client.tenant).forms.find(({ FormName }) => FormName === name);
  if (!form) throw new Error(`No form "${name}"`);
  return form;
};
/**
 * Finds requests by a part of their address. Tests compare the number before and after a step.
 */
const sent = (client: TestClient, path: string) =>
  client.requests.filter(({ url }) => url.includes(path));

/**
 * Focuses the field before writing, as a user would. The `focusin` event bubbles, so elements
 * around the field hear of it too.
 */
async function fill(client: TestClient, id: string, text: string) {
  const field = client.element().querySelector<HTMLInputElement>(`#${id}`);
  if (!field) throw new Error(`No field "${id}"`);
  field.focus();
  field.dispatchEvent(new FocusEvent('focusin', { bubbles: true }));
  await client.fill(field, text);
}

/**
 * Names the form "Doors" and stays on the first stage. Without section names it chooses a single
 * section.
 */
async function begin(client: TestClient, ...sections: string[]) {
  await client.type('Name of the form', 'Doors');
  await client.click(sections.length ? 'Yes, with names' : 'No, one is enough');
  for (const [i, name] of sections.entries()) {
    // The first row is there already, so "Add another" is pressed from the second name on. The
    // rows are looked up again each time, because the press adds one.
    if (i) await client.click('Add another');
    const rows = client.element().querySelectorAll<HTMLInputElement>('app-option-rows .text');
    const row = rows[i];
    await client.fill(row, name);
  }
}

/** Begins a form whose only question has options. */
async function openOptions() {
  const client = await openBuilder();
  await begin(client);
  for (const press of ['Go on to the questions', 'Add a question', 'One of several']) {
    await client.click(press);
  }
  return client;
}
/**
 * `at` counts from 0, so the second option has the id typeSingleSelectionOptions01.
 */
const writeOption = (client: TestClient, at: number, text: string) =>
  fill(client, `typeSingleSelectionOptions0${at}`, text);
/**
 * Reads the texts in the stored order, for the first question of the first section. Without such a
 * question the result is undefined.
 */
const storedOptions = (client: TestClient) =>
  formNamed(client, 'Doors').sections[0]?.fields[0]?.OptionList.map((one) => one.DefaultValue);

it('copies a form with every kind of question, which a workflow then opens as an enquiry', async () => {
  const client = await openBuilder();
  await begin(client);
  await client.click('Yes, with names');
  await client.tick('New product');
  await client.click('Go on to the questions');
  // The other sections are opened too before the forms are compared.
  for (const name of ['How it is made', 'Price and contact']) await client.click(name);

  // Reduces a form to what a copy must share with its source. Codes are left out, questions are
  // sorted by place, and of the settings those that are ticked remain.
  const look = (name: string) => {
    // Sections without questions are left out of the comparison.
    const all = formNamed(client, name).sections.filter(({ fields }) => fields.length);
    // Maps the codes of sections and questions to their names. A jump holds the code of its
    // target, which differs between the two forms, so jumps are compared by name.
    const names = new Map(
      all.flatMap(({ fields, FormSectionCode, FormSectionName }) => [
        [FormSectionCode, FormSectionName] as const,
        ...fields.map((one) => [one.FormCreatorFieldCode, one.FormCreatorFieldName] as const),
      ]),
    );
    return all.map(({ fields, FormSectionName }) => ({
      FormSectionName,
      fields: fields
        .toSorted((one, other) => one.Sequence - other.Sequence)
        .map((one) => ({
          text: one.FormCreatorFieldName,
          type: one.fieldControlTypeInfo.ControlTypeName,
          place: one.Sequence,
          options: one.OptionList.map(({ DefaultValue, LogicJumpType }) => [
            DefaultValue,
            names.get(LogicJumpType) ?? LogicJumpType,
          ]),
          settings: one.Settings.filter(({ IsChecked }) => IsChecked).map(
            ({ SelectedValue, SettingName }) => `${SettingName} ${SelectedValue}`,
          ),
        })),
    }));
  };
  expect(look('Doors')).toEqual(look('New product'));

  await client.click('Link a workflow to the form');
  await client.choose('workflow-form', 'Doors');
  await client.click('New workflow');
  await client.type('Name of the workflow', 'Doors and gates');
  await client.click('Save');
  expect(client.text()).toContain('WKF_DOORS_AND_GATES');
  // Clicked directly on the element, so the test has to wait with `settle` itself.
  client.element().querySelector<HTMLElement>('[aria-label^="Activate"]')?.click();
  await client.settle();

  // The second user gets a fresh test module but the same world, so the form and the workflow are
  // still on the server.
  TestBed.resetTestingModule();
  const staff = new TestClient({ user: 'cm', tenant: 'calculator', world: client.world });
  await staff.open('/b2b/xrq/newproduct');
  // Opening the page has created an enquiry, and it uses the copied form.
  expect(requestsOf(staff.tenant).enquiries[0]?.FormCode).toBe(formNamed(client, 'Doors').FormCode);
  expect(staff.text()).toContain('What is the product called?');
});

it('saves questions, options, pages and jumps while somebody writes them', async () => {
  const client = await openBuilder();
  await begin(client, 'Size', 'Colour');
  await client.click('Go on to the questions');
  await client.click('Add a question');
  await client.click('Yes or no');
  await fill(client, 'questionId0', 'Is it wide?');
  // Ends the page after the first question, so the second one gets `PageBreakIndex` 1.
  await client.click('End the page here');
  await client.click('Add a question');
  await client.click('Short text');
  await fill(client, 'questionId1', 'How wide?');
  // Changes the first question once more after the second was added; the new text must reach the
  // stored question instead of making another.
  await fill(client, 'questionId0', 'Is it very wide?');
  await client.click('Where answers lead');
  // `jump-1` belongs to the second answer, "No". "Yes" keeps an empty jump.
  await client.choose('jump-1', 'Section: Colour');

  const [size, colour] = formNamed(client, 'Doors').sections;
  expect(size?.fields).toMatchObject([
    {
      FormCreatorFieldName: 'Is it very wide?',
      PageBreakIndex: 0,
      Sequence: 1,
      OptionList: [
        { DefaultValue: 'Yes', LogicJumpType: '' },
        { DefaultValue: 'No', LogicJumpType: colour?.FormSectionCode },
      ],
    },
    { FormCreatorFieldName: 'How wide?', PageBreakIndex: 1, Sequence: 2 },
  ]);

  // The preview counts the page break: "Size" has two questions on two pages.
  await client.click('Preview');
  expect(client.text()).toContain('Section 1 of 2, page 1 of 2');
});

it('keeps a length that can’t be read at its field, and asks before that goes', async () => {
  const client = await openBuilder();
  await begin(client, 'Size', 'Colour');
  await client.click('Go on to the questions');
  for (const press of ['Add a question', 'Short text', 'Add a question', 'Short text']) {
    await client.click(press);
  }
  await client.tick('Maximum Length');
  // A function, as the field has to be looked up anew after each step.
  const length = () => client.element().querySelector<HTMLInputElement>('[Numbers]');
  // Adding questions and ticking the setting may have sent requests already, so later numbers are
  // compared with this one.
  const saved = sent(client, xrq.updateSettings).length;
  await client.fill(length(), '12x');
  // Writing in another question must neither clear the unreadable length nor send it.
  await fill(client, 'questionId0', 'How wide?');
  expect(length()?.value).toBe('12x');
  expect(client.text()).toContain('Enter numbers only');
  expect(sent(client, xrq.updateSettings)).toHaveLength(saved);

  const { questions } = client.get(ConfirmDialogService);
  // Each way out of the section asks first. Answering no keeps the user and the text "12x" in
  // place.
  for (const way of ['Colour', 'Next section', 'Name and sections', 'Link a workflow']) {
    const pressed = client.click(way); // ends when the question is answered
    // The dialog opens a little later, so the test polls until its question is there.
    await expect.poll(questions).toHaveLength(1);
    questions()[0]?.answer(false);
    await pressed;
    expect(length()?.value).toBe('12x');
  }
  // A readable length is sent at once, in one request.
  await client.fill(length(), '12');
  expect(sent(client, xrq.updateSettings)).toHaveLength(saved + 1);
  await fill(client, 'questionId1', 'How long?');
  // The element is kept to set its value by hand, without the events that `fill` would add.
  const typed = length() as HTMLInputElement;
  typed.value = '14';
  typed.dispatchEvent(new Event('input')); // the browser sends no "change" event before a reload
  // The new length isn't sent yet, so a reload would lose it. After `settle` it is saved and the
  // warning is gone.
  expect(warnsOfLoss()).toBe(true);
  await client.settle();
  expect(sent(client, xrq.updateSettings)).toHaveLength(saved + 2);
  expect(warnsOfLoss()).toBe(false);
  for (const text of ['15', '14']) {
    typed.value = text;
    // The old value again, so the browser sends no "change" event.
    typed.dispatchEvent(new Event('input'));
  }
  // Changes the setting while a typed length may still be waiting. One request has to cover both.
  await client.tick('Maximum Length');
  expect(sent(client, xrq.updateSettings)).toHaveLength(saved + 3);
  expect(warnsOfLoss()).toBe(false);
  await client.settle();
  // No late request follows with the old length.
  expect(sent(client, xrq.updateSettings)).toHaveLength(saved + 3);
  // With everything saved, the next section opens without a question.
  await client.click('Next section');
  expect(client.text()).toContain('No questions yet');
});

it('creates an option once, though it is changed before the server has answered', async () => {
  const client = await openOptions();
  // The request succeeds, but its answer is delayed, so the second text is written while the
  // option has no answer yet.
  client.world.faults.push({ path: xrq.addOptions, times: 1, status: 200, delay: 40 });
  // Both writes are started together; waiting for the first would remove the overlap.
  await Promise.all([writeOption(client, 0, 'Oak'), writeOption(client, 0, 'Oak wood')]);
  // "Saving" disappears when the last write is through, and the store can be read.
  await expect.poll(() => client.text()).not.toContain('Saving');
  expect(storedOptions(client)).toEqual(['Oak wood']);
});

it('leaves people no choice that consists of blanks', async () => {
  const client = await openOptions();
  await writeOption(client, 0, '  ');
  // Blanks in a new option send nothing.
  expect(sent(client, xrq.addOptions)).toHaveLength(0);
  await writeOption(client, 0, 'Oak');
  // Blanks in an option that is stored already empty its text; the option itself stays.
  await writeOption(client, 0, ' ');
  expect(storedOptions(client)).toEqual(['']);
});

it('keeps copied options of blanks, as in a scale, also when their jumps are changed', async () => {
  const client = await openBuilder();
  const name = 'Is it new to our range?';
  // Finds the question by its name in whichever section has it.
  const question = (form: string) =>
    formNamed(client, form)
      .sections.flatMap(({ fields }) => fields)
      .find(({ FormCreatorFieldName }) => FormCreatorFieldName === name);
  const source = question('New product');
  // Gives the source options of a single blank, directly in the store, before the form is copied.
  if (source) source.OptionList = source.OptionList.map((one) => ({ ...one, DefaultValue: ' ' }));
  await begin(client);
  await client.click('Yes, with names');
  await client.tick('New product');
  await client.click('Go on to the questions');
  // Writes the name that the question has already, which puts the focus there and leaves its text
  // as it was.
  await fill(client, 'questionId2', name);
  await client.click('Where answers lead');
  await client.choose('jump-0', 'Section: Price and contact');
  const LogicJumpType = formNamed(client, 'Doors').sections[2]?.FormSectionCode;
  // The blank must still be ' ' and not '', also in the option whose jump was saved again.
  expect(question('Doors')?.OptionList).toMatchObject([
    { DefaultValue: ' ', LogicJumpType },
    { DefaultValue: ' ' },
  ]);
});

it('asks before it creates an option again that may be there already', async () => {
  const client = await openOptions();
  // With `acts` the server stores the option although the answer is a 504, so the page can't know
  // whether it exists.
  const lost = { path: xrq.addOptions, times: 1, status: 504, acts: true, delay: 0 };
  client.world.faults.push(lost);
  await writeOption(client, 0, 'Oak');
  const { questions } = client.get(ConfirmDialogService);
  // Refuses the first time and agrees the second. The loop begins with "Not saved." both times, so
  // a refusal leaves the failed option as it was.
  for (const isSure of [false, true]) {
    expect(client.text()).toContain('Not saved.');
    const pressed = client.click('Try again');
    await expect.poll(questions).toHaveLength(1);
    // Nothing is sent while the question is open.
    expect(storedOptions(client)).toEqual(['Oak']);
    questions()[0]?.answer(isSure);
    await pressed;
  }
  // Agreeing creates the option a second time, which is what the question warns of.
  await expect.poll(() => storedOptions(client)).toEqual(['Oak', 'Oak']);
  expect(client.text()).not.toContain('Not saved.');
});

it('asks before names go that the server doesn’t have', async () => {
  const client = await openBuilder();
  const leaving = client.get(Leaving);
  await begin(client, 'Size', 'Colour');
  // Neither the form nor its sections are on the server yet, so both ways of leaving warn.
  expect(await leaving.reason()).toBe('LEAVE_UNSAVED');
  expect(warnsOfLoss()).toBe(true);
  await client.click('No, one is enough');
  expect(client.text()).toContain('Delete “Size”, “Colour”?');
  await client.click('Cancel');
  // Cancelling keeps both rows.
  expect(client.element().querySelectorAll('app-option-rows .text')).toHaveLength(2);

  // Going on saves the names, so leaving needs no reason any more.
  await client.click('Go on to the questions');
  expect(await leaving.reason()).toBeUndefined();
  await client.click('Name and sections');
  await client.type('Name of the form', 'Doors and gates');
  expect(await leaving.reason()).toBe('LEAVE_UNSAVED');
  // Typing the stored name again undoes the change: names are compared with the server's, and
  // having typed isn't enough to warn.
  await client.type('Name of the form', 'Doors');
  expect(await leaving.reason()).toBeUndefined();
  await client.fill(client.element().querySelector('app-option-rows .text'), 'Sizes');
  expect(await leaving.reason()).toBe('LEAVE_UNSAVED');
});

it('stays where a section has failed, and creates form and sections once', async () => {
  const client = await openBuilder();
  await begin(client, 'Size', 'Colour');
  // One request for a section fails, and the next ones succeed.
  client.world.faults.push({ path: xrq.addSectionName, times: 1, status: 500, delay: 0 });
  await client.click('Go on to the questions');
  // The text belongs to the first stage, so the user wasn't taken to the questions.
  expect(client.text()).toContain('Should the form be divided into sections');
  await client.click('Go on to the questions');
  // The second try adds what is missing and doubles neither section.
  expect(formNamed(client, 'Doors').sections.map((one) => one.FormSectionName)).toEqual([
    'Size',
    'Colour',
  ]);
  // Just the first request has an empty code, which creates the form. The later ones carry the
  // code it was given, so no second form appears.
  expect(sent(client, xrq.addFormName).map(({ body }) => body)).toMatchObject([
    { objFormCreator: { FormCode: '' } },
    { objFormCreator: { FormCode: formNamed(client, 'Doors').FormCode } },
    { objFormCreator: { FormCode: formNamed(client, 'Doors').FormCode } },
  ]);
});

it('refuses names that are taken', async () => {
  const client = await openBuilder();
  // The second section has the name of the first and is refused.
  await begin(client, 'General', 'General');
  expect(client.text()).toContain('Section name General already exists !');
  // "Packaging" has a section called "General" as well, so copying it meets the same fault.
  await client.tick('Packaging');
  expect(client.text()).toContain('Section name General already exists !');
  const box = [...client.element().querySelectorAll('app-pick-tree label')].find((one) =>
    one.textContent.includes('Packaging'),
  );
  // The refused tick is taken back in the tree.
  expect(box?.querySelector('input')?.checked).toBe(false);
  // A form called "Packaging" exists already. The sections are hidden while the name is refused.
  await client.type('Name of the form', 'Packaging');
  expect(client.text()).toContain('Form name already exists !');
  expect(client.text()).not.toContain('Names of the sections');
});

it('asks before questions go with their sections, and deletes them on the server', async () => {
  const client = await openBuilder();
  await begin(client, 'Size', 'Colour');
  await client.click('Go on to the questions');
  await client.click('Add a question');
  await client.click('Short text');
  await client.click('Name and sections');
  await client.click('No, one is enough');
  expect(client.text()).toContain('Questions that will be deleted too: 1.');
  // The dialog is still open, and nothing has been deleted so far.
  expect(formNamed(client, 'Doors').sections).toHaveLength(2);
  // Presses the main button of the open dialog to agree.
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(formNamed(client, 'Doors').sections).toEqual([]);
});

it('copies again only the questions that have failed', async () => {
  const client = await openBuilder();
  await begin(client, 'Size');
  await client.tick('Packaging');
  // Makes the first question to be copied fail; the one after it goes through.
  client.world.faults.push({ path: xrq.addControl, times: 1, status: 500, delay: 0 });
  await client.click('Go on to the questions');
  await client.click('General');
  expect(client.text()).toContain('weren’t copied, or not completely: 1.');
  // Writes into the question that was copied. If it were copied again, a third text would be in
  // the list below.
  await fill(client, 'questionId0', 'Anything else?');
  // Opening the section again tries the failed question once more.
  await client.click('General');
  const copies = formNamed(client, 'Doors').sections.find(
    ({ FormSectionName }) => FormSectionName === 'General',
  );
  // Sorted by place, because the failed question was stored last but belongs first.
  const texts = copies?.fields
    .toSorted((one, other) => one.Sequence - other.Sequence)
    .map((one) => one.FormCreatorFieldName);
  expect(texts).toEqual(['What is to be packed?', 'Anything else?']);
});

it('says to try again when only the questions to copy couldn’t be read', async () => {
  const client = await openBuilder();
  await begin(client);
  await client.click('Yes, with names');
  const path = xrq.formSectionDetailsList;
  // The fault covers two requests for the questions of the form; a later one gets its answer.
  client.world.faults.push({ path, times: 2, status: 504, delay: 0 });
  await client.tick('Packaging');
  await client.click('Go on to the questions');
  expect(client.text()).toContain('No answer came. Please try again.');
  // Going back and on again reads the questions anew, and the copy succeeds.
  await client.click('Name and sections');
  await client.click('Go on to the questions');
  const question = client.element().querySelector<HTMLInputElement>('#questionId0');
  expect(question?.value).toBe('What is to be packed?');
});

it('keeps options where they were put, also after a gap was filled or the next one deleted', async () => {
  const client = await openOptions();
  // One option is there from the start, so three presses make four.
  for (let blank = 0; blank < 3; blank++) await client.click('Add an option');
  // Writes the options at 0, 2 and 3 and leaves a gap at 1.
  for (const [at, text] of ['Low', '', 'High', 'At once'].entries())
    if (text) await writeOption(client, at, text);
  // The gap is filled last, yet the option has to be stored second.
  await writeOption(client, 1, 'Medium');
  expect(storedOptions(client)).toEqual(['Low', 'Medium', 'High', 'At once']);
  const { length } = client.requests;
  // Writing the same text again sends no request.
  await writeOption(client, 3, 'At once');
  expect(client.requests).toHaveLength(length);

  // Enter in the first option opens a blank one below it, which moves "Medium" to the third place.
  await client.enter('#typeSingleSelectionOptions00');
  // Holds back the deletion, so that it overlaps with the new option being saved.
  client.world.faults.push({ path: xrq.deleteOption, times: 1, status: 200, wait: 40, delay: 0 });
  // Not awaited yet, so the bin of "Medium" is pressed while "Middling" is being written.
  const written = writeOption(client, 1, 'Middling');
  client.element().querySelector<HTMLElement>('[aria-label="Remove Option 3"]')?.click();
  await written;
  await expect.poll(() => client.text()).not.toContain('Saving');
  expect(storedOptions(client)).toEqual(['Low', 'Middling', 'High', 'At once']);
  // The place of the last option must still be right after the insertion and the deletion.
  await writeOption(client, 3, 'Now');
  expect(storedOptions(client)).toEqual(['Low', 'Middling', 'High', 'Now']);
});

it('keeps options where they were put, though some were stored only by another try', async () => {
  const client = await openOptions();
  const all = ['Never', 'Low', 'Medium', 'High', 'At once'];
  const refused = ['Low', 'High', 'At once'];
  for (const [at, text] of all.entries()) {
    if (at) await client.click('Add an option');
    // A fault with `times` 0 hits no request, so every option can push one.
    const times = refused.includes(text) ? 1 : 0;
    client.world.faults.push({ path: xrq.addOptions, times, status: 500, delay: 0 });
    await writeOption(client, at, text);
  }
  // The three refused options are missing, and the other two are in order.
  expect(storedOptions(client)).toEqual(['Never', 'Medium']);
  // The last one would arrive first if all were sent at once.
  client.world.faults.push({ path: xrq.addOptions, times: 2, status: 200, wait: 40, delay: 0 });
  // Tries all three again; each has to find its place between those already stored.
  await client.click('Try again');
  await expect.poll(() => client.text()).not.toMatch(/Saving|Not saved/);
  expect(storedOptions(client)).toEqual(all);
});

it('deletes only the option whose bin was pressed, though it waits for its turn to be created', async () => {
  const client = await openOptions();
  for (let blank = 0; blank < 3; blank++) await client.click('Add an option');
  // "Low" and "High" are stored first, which leaves two blanks between them.
  await writeOption(client, 0, 'Low');
  await writeOption(client, 3, 'High');
  // Holds back the first creation, so the second option has to wait its turn.
  client.world.faults.push({ path: xrq.addOptions, times: 1, status: 200, wait: 40, delay: 0 });
  const written = [writeOption(client, 1, 'Medium'), writeOption(client, 2, 'Middling')];
  // Removes "Middling", at index 2, before it has been created. "Medium", whose creation is under
  // way, must not be deleted in its place.
  client.element().querySelector<HTMLElement>('[aria-label="Remove Option 3"]')?.click();
  await Promise.all(written);
  await expect.poll(() => client.text()).not.toContain('Saving');
  expect(storedOptions(client)).toEqual(['Low', 'Medium', 'High']);
});
