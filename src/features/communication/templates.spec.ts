/*
 * Drives the pages for templates, layouts, schedules, signatures and keys through a test client
 * with a demo server behind it. Each test opens one page, acts as a user would, and then checks
 * the text on the page, the records that were sent or the rows that the server keeps. Some tests
 * change those rows directly, to play a colleague who works at the same time, or queue a fault
 * that delays or fails a request. Several texts travel in one string, separated by `#)-!^`, in the
 * order of the ids in `language_ID`.
 */
import { layoutsOf } from '#demo-server/subjects/communication/layouts';
import { idOfLanguage, templatesOf } from '#demo-server/subjects/communication/templates';
import { Communication } from '#protocol/communication/paths';
import { TestClient } from '#testing/test-client';

/**
 * Opens a page as an administrator. `sent` reads the client's requests anew at each call, so its
 * result grows during a test; bodies that aren't form data, or that lack the field, are left out.
 */
async function openTemplates(address: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(`communication/${address}`);
  const typeInto = (id: string, text: string) => client.fill(`#${id}`, text);
  /** The values of this field in all forms that were sent. */
  const sent = (field: string) =>
    client.requests
      .flatMap(({ body }) => (body instanceof FormData ? (body.get(field) ?? []) : []))
      .map((text) => JSON.parse(decodeURIComponent(text as string)) as Record<string, string>);
  return { client, sent, typeInto };
}

it('changes a mail in one language, and leaves all else as it was stored', async () => {
  const { client, sent, typeInto } = await openTemplates('templates');
  await client.click('WELCOME');
  // An event that is switched off is shown if the template has it.
  expect(client.text()).toContain('Retired event');
  // No key has this name, so saving has to stop at the form.
  await typeInto('subject', 'Hi {{Nobody}}');
  await client.click('Save');
  const fault = 'Key {{Nobody}} used in Subject field does not exists';
  expect(client.text()).toContain(fault);
  // This is the separator between languages. Within a subject it would split that into two and
  // shift the ones after it, so it is refused.
  await typeInto('subject', 'Hi #)-!^');
  await client.click('Save');
  expect(client.text()).toContain('from the text in');
  // Neither refused attempt may have sent a template.
  expect(sent('TemplateModelData')).toEqual([]);

  await typeInto('subject', 'Hi {{UserName}}');
  await client.click('Save');
  expect(client.text()).toContain('The template was changed.');
  const [record] = sent('TemplateModelData');
  const subjects = record?.['subject']?.split('#)-!^') ?? [];
  // There is one subject for each language id, including the languages that weren't touched.
  expect(subjects).toHaveLength(record?.['language_ID']?.split(',').length ?? 0);
  // Exactly one language has the new subject; the others keep theirs.
  expect(subjects.filter((subject) => subject === 'Hi {{UserName}}')).toHaveLength(1);
  expect(record).toMatchObject({
    flag: 'UPDATE',
    module_Codes: '',
    to: '{{UserEmail}},desk@harbour.example',
    signature_Identifier: 'TRAINING_DESK',
  });
});

// The form is opened before the colleague's change and saved after it, so its own `isGlobal` is
// out of date by then.
it.each([
  ['templates', 'WELCOME', templatesOf],
  ['templatelayouts', 'LETTER', layoutsOf],
] as const)('leaves to all tenants what a colleague has given them since: %s', async (...test) => {
  const [address, name, rowsOf] = test;
  const { client } = await openTemplates(address);
  await client.click(name);
  const row = [...rowsOf(client.tenant).values()].find((one) => one['identifier'] === name);
  // Changes the server's row in place. If no row were found, the change would go to a throwaway
  // object and the last check would fail.
  Object.assign(row ?? {}, { isGlobal: true });
  await client.type('Identifier', 'NEW_NAME');
  await client.click('Save');
  // The row is looked up by its new name, which also proves that the save arrived.
  const stored = [...rowsOf(client.tenant).values()].find(
    (one) => one['identifier'] === 'NEW_NAME',
  );
  expect(stored).toMatchObject({ isGlobal: true });
});

it('writes a new mail for all tenants from its mode on', async () => {
  const { client, sent, typeInto } = await openTemplates('templates');
  await client.click('New template');
  await client.tick('For all tenants. ');
  await client.type('Identifier', 'NEWS');
  await client.choose('template-mode', 'SMS');
  await client.choose('template-events', 'Course overdue');
  await client.choose('template-groups', 'Safety');
  await client.choose('template-to', 'Other addresses');
  await client.tick('{{UserName}}'); // adds the key to the text of each language
  // Other addresses were chosen as recipients but none is typed yet, which counts as a missing
  // value.
  await client.click('Save');
  expect(client.text()).toContain('Please Fill All Required Fields.');
  await typeInto('template-to-typed', 'nobody');
  await client.click('Save');
  expect(client.text()).toContain('This isn’t an e-mail address: nobody');
  await typeInto('template-to-typed', 'Ana@Quay.example');
  await client.click('Save');
  expect(client.text()).toContain('The template was added.');
  // The length of the array is compared too, so the two refused attempts sent nothing. The body
  // has the key twice, once for each of two languages, and the address keeps its capitals.
  expect(sent('TemplateModelData')).toMatchObject([
    {
      flag: 'INSERT',
      isGlobal: true,
      to: 'Ana@Quay.example',
      body: '{{UserName}}#)-!^{{UserName}}',
    },
  ]);
});

it('gives back the words of all languages when the tick of a key is taken back', async () => {
  const { client, sent } = await openTemplates('templates');
  await client.click('COURSE_ASSIGNED');
  const [name, company] = ['{{UserName}}', '{{Company}}'];
  // The name is clicked five times in all, with the company chosen between the third and the
  // fourth click.
  for (const key of [name, name, name, company, name, name]) await client.tick(key);
  await client.click('Save');
  const texts = sent('TemplateModelData')[0]?.['body']?.split('#)-!^');
  // The set merges languages that share a text. In both that remain, the name is back inside its
  // sentence rather than at the end, and the company, chosen in between, isn't lost.
  expect([...new Set(texts)]).toEqual([
    '<p>Hello {{UserName}}, there is something for you.</p>{{Company}}',
    '<p>Hallo {{UserName}}, er staat iets voor je klaar.</p>{{Company}}',
  ]);
});

it('leads a refused mail to the first gap, in whichever language', async () => {
  const { client, sent, typeInto } = await openTemplates('templates');
  await client.click('WELCOME');
  const select = client.element().querySelector('app-language-texts select') as HTMLSelectElement;
  // Setting `selectedIndex` from code fires no event, so the change has to be announced by hand.
  const show = async (at: number) => {
    select.selectedIndex = at;
    select.dispatchEvent(new Event('change'));
    await client.settle();
  };
  await show(3);
  // An option can have a tick mark behind the language's name; it is cut off so that the name can
  // be compared with the group's label below.
  const [language] = select.selectedOptions[0]?.text.trim().split(' ✓') ?? [];
  // A lone space counts as an empty subject.
  await typeInto('subject', ' ');
  // Goes back to the first language before saving, or the jump to the gap couldn't be seen.
  await show(0);
  await client.click('Save');
  expect(sent('TemplateModelData')).toEqual([]);
  // The form has switched to the fourth language by itself and put the focus into the empty field.
  expect(select.selectedIndex).toBe(3);
  expect(document.activeElement?.id).toBe('subject');
  const group = document.activeElement?.closest('[role=group]');
  expect(group?.getAttribute('aria-label')).toBe(language);
});

it('begins the texts anew with a layout, each in its own language', async () => {
  const { client, sent } = await openTemplates('templates');
  await client.click('WELCOME');
  await client.choose('template-layout', 'LETTER');
  await client.click('Replace the texts');
  await client.choose('template-mode', 'SMS');
  // Another mode would discard the new texts, so there is a question first; after Cancel they must
  // still be there to be saved.
  expect(client.text()).toContain('Choosing it clears the texts and the recipients.');
  await client.click('Cancel');
  await client.click('Save');
  const { body = '', language_ID = '' } = sent('TemplateModelData')[0] ?? {};
  const texts = body.split('#)-!^');
  expect(texts.every((text) => text.startsWith('<!DOCTYPE html>'))).toBe(true);
  // The Dutch text has to stand at the same position as the Dutch id. If it weren't found, `at`
  // would be -1 and the comparison would fail with NaN.
  const at = texts.findIndex((text) => text.includes('Beste'));
  expect(Number(language_ID.split(',')[at])).toBe(idOfLanguage('nl'));
});

it('shows standard templates once somebody looks for some', async () => {
  const { client } = await openTemplates('templates');
  await client.click('Custom templates');
  expect(client.text()).not.toContain('WELCOME');
  await client.choose('find-keys', '{{UserName}}');
  await client.click('Search');
  expect(client.text()).toContain('WELCOME');
  // The map's entries are pairs of id and row; the id is needed to delete the row and to put it
  // back.
  const [id] =
    [...templatesOf(client.tenant)].find(([, row]) => row['identifier'] === 'WELCOME') ?? [];
  const welcome = templatesOf(client.tenant).get(id ?? '');
  templatesOf(client.tenant).delete(id ?? '');
  // Coming back to the page repeats the search, so the deletion shows without a click.
  await client.comeBack();
  expect(client.text()).not.toContain('WELCOME'); // a colleague has deleted it
  if (id && welcome) templatesOf(client.tenant).set(id, welcome);
  await client.comeBack();
  expect(client.text()).toContain('WELCOME');
  // The first search is the one with just a key: it is sent between percent signs, and no words
  // are in the body.
  const { body } = client.requests.find(({ url }) => url.includes('ListUsingFilter')) ?? {};
  expect(body).toEqual({
    refDomainID: client.tenant.domainID,
    isCompulsory: false,
    templateKeys: '%{{UserName}}%',
  });

  // No template has this word, so a search that succeeds empties the list. The two before it fail,
  // first with status 500 and then with a message in place of rows, and must not be mistaken for
  // an empty result.
  await client.type('Words in the text', 'nowhere');
  const path = Communication.GetTemplateDetailsUsingFilter;
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Search');
  expect(client.text()).toContain('WELCOME'); // after a failure, the list stays
  client.world.retold = () => [{ response: 'Session timed out' }];
  await client.click('Search');
  expect(client.text()).toContain('WELCOME');
  // From here on the server answers normally again.
  client.world.retold = undefined;
  await client.click('Search');
  expect(client.text()).not.toContain('WELCOME');
  // Neither changing the kind and back nor opening a form and leaving it may reset the search.
  for (const kind of ['Custom templates', 'Standard templates']) await client.click(kind);
  await client.click('New template');
  await client.click('Cancel');
  // The search fields still have the text that isn't found.
  expect(client.text()).not.toContain('WELCOME');
  // Leaving the form searches with the fields as they are now, so the template returns without a
  // click on Search.
  await client.type('Words in the text', '');
  await client.click('New template');
  await client.click('Cancel');
  expect(client.text()).toContain('WELCOME');
  await client.choose('find-keys', '{{UserName}}'); // choosing it again removes the key
  await client.click('Search');
  expect(client.text()).toContain('WELCOME');
});

it('asks before another kind of template takes the place of one that was begun', async () => {
  const { client } = await openTemplates('templates');
  // The tab that isn't pressed, which is the other kind of template.
  const tab = 'app-template-form app-tabs [aria-pressed=false]';
  await client.click('New template');
  await client.type('Identifier', 'NEWS');
  client.element().querySelector<HTMLElement>(tab)?.click();
  await client.settle();
  // The name is still there because the switch waits for an answer; Leave then gives an empty
  // form.
  expect(client.element().querySelector<HTMLInputElement>('#template-name')?.value).toBe('NEWS');
  await client.click('Leave');
  expect(client.element().querySelector<HTMLInputElement>('#template-name')?.value).toBe('');
});

it('keeps a custom template as it was opened', async () => {
  const { client, sent } = await openTemplates('templates');
  await client.click('Custom templates');
  await client.click('New template');
  await client.tick('For all tenants. ');
  await client.type('Identifier', 'PLAIN_NEWS');
  await client.choose('template-mode', 'SMS');
  await client.choose('template-events', 'Course overdue');
  await client.tick('{{UserName}}');
  await client.click('Save');
  // Opens the new template and saves it without a change, so the second record should repeat the
  // first.
  await client.click('PLAIN_NEWS');
  await client.click('Save');
  expect(client.text()).toContain('The custom template was changed.');
  const [first, second] = sent('CustomTemplateModelData');
  expect(first).not.toHaveProperty('category_Codes');
  // The flag is blanked on both sides, but the code just on the second: the first must have been
  // sent with an empty code, as a new template has none.
  expect({ ...second, flag: '', customTemplateCode: '' }).toEqual({ ...first, flag: '' });
  // The second save changed the row and didn't add another.
  expect(client.element().querySelectorAll('tbody tr')).toHaveLength(1);
});

it('keeps a layout’s form after a refusal, whatever the word', async () => {
  const { client, sent } = await openTemplates('templatelayouts');
  await client.click('New layout');
  await client.tick('{{UserName}}');
  // A layout with this identifier exists already, so the server's refusal must leave the form open
  // for another name.
  await client.type('Identifier', 'LETTER');
  await client.click('Save');
  expect(client.text()).toContain('taken');
  await client.type('Identifier', 'NOTE');
  const path = Communication.ManageTemplateLayout;
  // The fault applies once: the next save fails with status 500, and the one after it gets through
  // with the same entries.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain('New layout');
  await client.click('Save');
  expect(client.text()).toContain('The layout was added.');
  // Earlier attempts may be in the list as well, so the last record is the one to check.
  expect(sent('TemplateLayoutModel').at(-1)).toMatchObject({
    TemplateIdentifier: 'NOTE',
    flag: 'INSERT',
  });
});

it('leaves a changed layout in use, whatever else its record says', async () => {
  const { client, sent } = await openTemplates('templatelayouts');
  // Every stored layout is marked inactive before one is opened; the record sent must say active
  // all the same.
  for (const row of layoutsOf(client.tenant).values()) Object.assign(row, { active_Flag: false });
  await client.click('LETTER');
  await client.type('Identifier', 'NOTE');
  await client.click('Save');
  expect(sent('TemplateLayoutModel').at(-1)).toMatchObject({ flag: 'UPDATE', active_Flag: true });
});

it('schedules a text with reminders, and begins anew', async () => {
  const { client, sent } = await openTemplates('scheduler');
  await client.click('Save');
  expect(client.text()).toContain('Choose at least one mode');
  await client.tick('SMS');
  await client.tick('{{UserName}}');
  await client.choose('remind', 'Send reminders');
  // The box is ticked from the start, so this click unticks it and brings up a separate choice of
  // modes for the reminders.
  await client.tick('All other reminders use the text sent on assignment');
  expect(client.text()).not.toContain('Choose at least one mode'); // he has only just got that choice
  // The second click restores the tick, which is why `isSameTemplate` is true and the reminders'
  // own modes are empty below.
  await client.tick('All other reminders use the text sent on assignment');
  await client.choose('point-0', 'Due Date');
  await client.choose('point-to-0', '{{ManagerEmail}}');
  await client.click('Add a reminder');
  await client.choose('point-1', 'Expiry Date');
  await client.choose('point-to-1', '{{UserEmail}}');
  await client.click('Save');
  expect(client.text()).toContain('The schedule was added.');
  // After saving, the form is empty again and its reminders are gone.
  expect(client.text()).not.toContain('Reminder 1');
  // SMS is the one mode chosen, so the e-mail body stays empty although both fields are sent. The
  // reminders keep the order in which they were added.
  expect(sent('TemplateModelData')).toMatchObject([
    {
      remEscComm: 3,
      modes: 'SMS',
      smsBody: '{{UserName}}',
      emailBody: '',
      remEscblock: { isSameTemplate: true, modes: '' },
      refrencePointsArray: [
        { refPoint: 'Due Date', recipTo: '{{ManagerEmail}}', custTempCode: '' },
        { refPoint: 'Expiry Date', recipTo: '{{UserEmail}}' },
      ],
    },
  ]);
});

it('schedules a text in its writer’s language, though reminders were begun', async () => {
  const { client, sent } = await openTemplates('scheduler');
  await client.choose('remind', 'Send reminders');
  // Taking the reminders back must leave nothing of them: `refrencePointsArray` is empty below.
  await client.choose('remind', 'Send no reminders');
  await client.tick('SMS');
  await client.tick('{{UserName}}');
  await client.tick('SMS');
  await client.tick('SMS'); // ticked again, the mode has its keys again
  await client.click('Save');
  expect(client.text()).toContain('The schedule was added.');
  // A single language id is sent, and the pattern asks for at least one character, so the key
  // codes must have survived the mode being ticked, unticked and ticked again.
  expect(sent('TemplateModelData')).toMatchObject([
    {
      language_ID: '7',
      refrencePointsArray: [],
      smscustomTemplate_Keys_Codes: expect.stringMatching(/./) as string,
    },
  ]);
});

it('complains of no missing mode once a switch of languages has taken the ticks away', async () => {
  const { client } = await openTemplates('scheduler');
  await client.tick('EMAIL');
  // A blur makes the field count as visited, so that a missing mode could be reported from now on.
  document.querySelector('#main-modes input:checked')?.dispatchEvent(new Event('blur'));
  await client.tick('Write it in all languages');
  // Makes sure that the ticks are really gone; otherwise the missing complaint would prove
  // nothing.
  expect(document.querySelector('#main-modes input:checked')).toBeNull();
  expect(client.text()).not.toContain('Choose at least one mode');
});

it('deletes a template among those of the scheduler', async () => {
  const { client } = await openTemplates('scheduler');
  // Presses the delete button of the first row; the question that follows has to name the
  // template.
  client.element().querySelector<HTMLElement>('tbody tr [aria-label^="Delete"]')?.click();
  await client.settle();
  expect(client.text()).toContain('“COURSE_ASSIGNED”');
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('Templates deleted.');
  expect(client.text()).not.toContain('COURSE_ASSIGNED');
});

// Both pages drop the row, but they tell it differently: one reports that the entry is gone, the
// other a normal deletion.
it.each([
  ['templates', 'This entry is no longer in the list.'],
  ['scheduler', 'Templates deleted.'],
])('takes a template for deleted that is gone already, among %s', async (address, told) => {
  const { client } = await openTemplates(address);
  const press = async (selector: string) => {
    client.element().querySelector<HTMLElement>(selector)?.click();
    await client.settle();
  };
  const all = templatesOf(client.tenant);
  await press('tbody tr [aria-label="Delete: COURSE_ASSIGNED"]');
  // The row disappears while the question is open, between the first press and the confirmation. A
  // map may lose entries while it is being iterated.
  for (const [id, row] of all) if (row['identifier'] === 'COURSE_ASSIGNED') all.delete(id);
  await press('dialog[open] .ant-btn-primary');
  expect(client.text()).toContain(told);
  expect(client.text()).not.toContain('COURSE_ASSIGNED');
});

it('shows what was searched for after a deletion, and so whether the template is still there', async () => {
  const { client } = await openTemplates('templates');
  await client.choose('find-keys', '{{UserName}}');
  await client.click('Search');
  // These words are typed but not searched for. If the list were reloaded with them after the
  // deletion, the template would vanish although it still exists.
  await client.type('Words in the text', 'nowhere');
  // Covers the method on this one map, so the row stays and the deletion reports failure.
  templatesOf(client.tenant).delete = () => false; // as one that is in use
  client.element().querySelector<HTMLElement>('[aria-label="Delete: WELCOME"]')?.click();
  await client.settle();
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).toContain('WELCOME');
});

// Cancel closes an untouched form at once but keeps one with entries open. Languages that arrive
// after opening must not make a form look changed, nor hide that something was typed.
it.each([
  ['templatelayouts', 'New layout', 'layout-name'],
  ['signatures', 'New entry', 'signature-identifier'],
])('%s takes no languages that come late for something entered', async (address, add, id) => {
  const { client, typeInto } = await openTemplates(address);
  const path = Communication.GetLanguage;
  const openForm = async (text: string) => {
    client.world.faults.push({ path, times: 1, status: 200, delay: 50 });
    const button = [...client.element().querySelectorAll('button')].find(({ textContent }) =>
      textContent.includes(add),
    );
    button?.click();
    // The languages are still 50 ms away, so this polls for the field instead of waiting until
    // everything has settled.
    const field = await vi.waitUntil(() => client.element().querySelector(`#${id}`));
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }));
    // Not awaited, so that typing begins before the languages are there.
    if (text) void typeInto(id, text);
    field.dispatchEvent(new FocusEvent('blur'));
    await client.settle();
    await client.click('Cancel');
    // True means that the form is still open after Cancel.
    return client.element().querySelector(`#${id}`) !== null;
  };
  expect(await openForm('')).toBe(false);
  expect(await openForm('LATE')).toBe(true);
});

it.each([
  ['signatures', 'TRAINING_DESK'],
  ['templatekeys', 'Company'],
  ['templatelayouts', 'LETTER'],
  ['templates', 'WELCOME'],
])('%s empties no texts unasked whose languages come late', async (address, name) => {
  const { client } = await openTemplates(address);
  // A delay of 200 ms leaves time to click the box before the languages arrive.
  client.world.faults.push({ path: Communication.GetLanguage, times: 1, status: 200, delay: 200 });
  // Some lists open an entry by a link and others by a button, so both are searched.
  const entries = [...client.element().querySelectorAll<HTMLElement>('tbody :is(a, button)')];
  entries.find(({ textContent }) => textContent.includes(name))?.click();
  const box = await vi.waitUntil(() =>
    [...client.element().querySelectorAll('label')]
      .find(({ textContent }) => textContent.includes('For all tenants'))
      ?.querySelector('input'),
  );
  // The first click comes while the languages are under way and must not stick. The second comes
  // after they have arrived, and then the user is asked before texts are cleared.
  box.click();
  await client.settle();
  expect(box.checked).toBe(false);
  box.click();
  await client.settle();
  expect(client.text()).toContain('Clear the texts');
});
