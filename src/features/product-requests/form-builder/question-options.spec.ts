/*
 * Drives the form builder through its page, with the demo server behind it, and checks which
 * options end up stored and in which order when requests are slow, refused or overlapping. A test
 * opens a form, types into option fields by their place and compares the server's store with what
 * the page should have saved. Faults change how the next requests to a path are answered, so they
 * are pushed before the action that they should hit. Places in field ids count from 0, while the
 * labels of the delete buttons count from 1.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { requestsOf } from '#demo-server/subjects/product-requests/store';
import { xrq } from '#protocol/product-requests/paths';
import { TestClient } from '#testing/test-client';

/** Begins a form whose only question has options. */
async function openOptions() {
  const client = new TestClient({ user: 'admin', tenant: 'calculator' });
  await client.openEntry('requests/formbuilder');
  await client.type('Name of the form', 'Doors');
  // The last step creates the question with one blank option, so field 0 exists at once and tests
  // add options only from the second on.
  const steps = ['No, one is enough', 'Go on to the questions', 'Add a question', 'One of several'];
  for (const press of steps) await client.click(press);
  return client;
}
/**
 * The first 0 is the question's place in its section, and the option's place follows: place 2
 * gives #typeSingleSelectionOptions02.
 */
const writeOption = (client: TestClient, at: number, text: string) =>
  client.fill(`#typeSingleSelectionOptions0${at}`, text);
/**
 * Reads the server's store and not the page, so it shows what was really saved. It gives undefined
 * if the form or its question isn't there.
 */
const storedOptions = (client: TestClient) =>
  requestsOf(client.tenant)
    .forms.find(({ FormName }) => FormName === 'Doors')
    ?.sections[0]?.fields[0]?.OptionList.map((one) => one.DefaultValue);
const created = (client: TestClient) =>
  client.requests.filter(({ url }) => url.includes(xrq.addOptions));

it('creates an option once, though it is changed before the server has answered', async () => {
  const client = await openOptions();
  client.world.faults.push({ path: xrq.addOptions, times: 1, status: 200, delay: 40 });
  // Both texts are written without waiting in between, while the first answer is held back. Two
  // creations would leave two entries in the store.
  await Promise.all([writeOption(client, 0, 'Oak'), writeOption(client, 0, 'Oak wood')]);
  await expect.poll(() => client.text()).not.toContain('Saving');
  expect(storedOptions(client)).toEqual(['Oak wood']);
});

it('leaves people no choice that consists of blanks', async () => {
  const client = await openOptions();
  await writeOption(client, 0, '  ');
  // The editor turns typed blanks into an empty text, and a new option without text isn't sent.
  expect(created(client)).toHaveLength(0);
  await writeOption(client, 0, 'Oak');
  await writeOption(client, 0, ' ');
  // Blanking a stored option empties its text but keeps its record, so the list still has one
  // entry.
  expect(storedOptions(client)).toEqual(['']);
});

it('asks before it creates an option again that may be there already', async () => {
  const client = await openOptions();
  // With "acts" the server stores the option although the answer is an error, so the page can't
  // know that "Oak" exists.
  const lost = { path: xrq.addOptions, times: 1, status: 504, acts: true, delay: 0 };
  client.world.faults.push(lost);
  await writeOption(client, 0, 'Oak');
  const { questions } = client.get(ConfirmDialogService);
  for (const isSure of [false, true]) {
    expect(client.text()).toContain('Not saved.');
    // The click isn't awaited yet, because the confirmation appears while it is still under way
    // and has to be answered first.
    const pressed = client.click('Try again');
    await expect.poll(questions).toHaveLength(1);
    expect(storedOptions(client)).toEqual(['Oak']);
    questions()[0]?.answer(isSure);
    await pressed;
  }
  // Declining left one "Oak"; agreeing creates the second, which is the duplicate that the
  // question warned about.
  await expect.poll(() => storedOptions(client)).toEqual(['Oak', 'Oak']);
  expect(client.text()).not.toContain('Not saved.');
});

it('keeps options where they were put, also after a gap was filled or the next one deleted', async () => {
  const client = await openOptions();
  for (let blank = 0; blank < 3; blank++) await client.click('Add an option');
  for (const [at, text] of ['Low', '', 'High', 'At once'].entries())
    if (text) await writeOption(client, at, text);
  // Place 1 was left blank, so "Medium" is created after "High" and "At once" but must be stored
  // before them.
  await writeOption(client, 1, 'Medium');
  expect(storedOptions(client)).toEqual(['Low', 'Medium', 'High', 'At once']);
  const { length } = client.requests;
  // Writing the same text again must send nothing, hence the unchanged number of requests.
  await writeOption(client, 3, 'At once');
  expect(client.requests).toHaveLength(length);

  // Enter adds a blank option below the first: Low, blank, Medium, High, At once. "Remove Option
  // 3" therefore deletes "Medium" while "Middling" is being saved at place 1.
  await client.enter('#typeSingleSelectionOptions00');
  client.world.faults.push({ path: xrq.deleteOption, times: 1, status: 200, wait: 40, delay: 0 });
  const written = writeOption(client, 1, 'Middling');
  client.element().querySelector<HTMLElement>('[aria-label="Remove Option 3"]')?.click();
  await written;
  await expect.poll(() => client.text()).not.toContain('Saving');
  expect(storedOptions(client)).toEqual(['Low', 'Middling', 'High', 'At once']);
  // After the deletion "At once" is at place 3 again; changing it shows that page and store still
  // agree on which record is which.
  await writeOption(client, 3, 'Now');
  expect(storedOptions(client)).toEqual(['Low', 'Middling', 'High', 'Now']);
});

it('keeps options where they were put, though some were stored only by another try', async () => {
  const client = await openOptions();
  const all = ['Never', 'Low', 'Medium', 'High', 'At once'];
  const refused = ['Low', 'High', 'At once'];
  for (const [at, text] of all.entries()) {
    if (at) await client.click('Add an option');
    // Only the first try of "Low", "High" and "At once" is refused; with 0 times the fault hits
    // nothing.
    const times = refused.includes(text) ? 1 : 0;
    client.world.faults.push({ path: xrq.addOptions, times, status: 500, delay: 0 });
    await writeOption(client, at, text);
  }
  expect(storedOptions(client)).toEqual(['Never', 'Medium']);
  // The last one would arrive first if all were sent at once.
  client.world.faults.push({ path: xrq.addOptions, times: 2, status: 200, wait: 40, delay: 0 });
  await client.click('Try again');
  await expect.poll(() => client.text()).not.toMatch(/Saving|Not saved/);
  // "Low" is stored later than "Medium" and yet must come before it, as on the page.
  expect(storedOptions(client)).toEqual(all);
});

it('changes no stored option while the one before it is refused', async () => {
  const client = await openOptions();
  for (const [at, text] of ['Low', 'High'].entries()) {
    if (at) await client.click('Add an option');
    await writeOption(client, at, text);
  }
  await client.enter('#typeSingleSelectionOptions00');
  client.world.faults.push({ path: xrq.addOptions, times: 1, status: 500, delay: 0 });
  // Enter moved "High" to place 2, so "Medium" belongs between two stored options. While its
  // creation is refused, both must keep their texts; the second try then puts it in between.
  await writeOption(client, 1, 'Medium');
  expect(client.text()).toContain('Not saved.');
  expect(storedOptions(client)).toEqual(['Low', 'High']);
  await client.click('Try again');
  await expect.poll(() => storedOptions(client)).toEqual(['Low', 'Medium', 'High']);
});

// The second value is the number in the button's label. After Enter the page shows Low, Medium,
// High, so 2 deletes the new option and 3 the one after it.
it.each([
  ['new', 2, ['Low', 'High']],
  ['next', 3, ['Low', 'Medium']],
])('deletes the %s option while the new one is being created', async (_, place, left) => {
  const client = await openOptions();
  await client.click('Add an option');
  await writeOption(client, 0, 'Low');
  await writeOption(client, 1, 'High');
  await client.enter('#typeSingleSelectionOptions00');
  client.world.faults.push({ path: xrq.addOptions, times: 1, status: 200, wait: 40, delay: 0 });
  const written = writeOption(client, 1, 'Medium');
  // "Low" and "High" took two creations. The third shows that "Medium" is on its way, and only
  // then is the button pressed.
  await expect.poll(() => created(client)).toHaveLength(3);
  client.element().querySelector<HTMLElement>(`[aria-label="Remove Option ${place}"]`)?.click();
  await written;
  await expect.poll(() => client.text()).not.toContain('Saving');
  expect(storedOptions(client)).toEqual(left);
  expect(client.element().querySelectorAll('[id^=typeSingleSelectionOptions]')).toHaveLength(2);
});

it('keeps options where they were put, though one of them couldn’t be deleted', async () => {
  const client = await openOptions();
  for (const [at, text] of ['Low', 'High'].entries()) {
    if (at) await client.click('Add an option');
    await writeOption(client, at, text);
  }
  client.world.faults.push({ path: xrq.deleteOption, times: 1, status: 500, delay: 0 });
  client.element().querySelector<HTMLElement>('[aria-label="Remove Option 2"]')?.click();
  await expect.poll(() => client.text()).toContain('Not saved.');
  // "High" stays on the page when its deletion is refused, so Enter moves it to place 2, where
  // "Higher" replaces it.
  await client.enter('#typeSingleSelectionOptions00');
  await writeOption(client, 1, 'Medium');
  await writeOption(client, 2, 'Higher');
  await expect.poll(() => client.text()).not.toMatch(/Saving|Not saved/);
  expect(storedOptions(client)).toEqual(['Low', 'Medium', 'Higher']);
});

it('deletes only the option whose bin was pressed, though it waits for its turn to be created', async () => {
  const client = await openOptions();
  for (let blank = 0; blank < 3; blank++) await client.click('Add an option');
  await writeOption(client, 0, 'Low');
  await writeOption(client, 3, 'High');
  client.world.faults.push({ path: xrq.addOptions, times: 1, status: 200, wait: 40, delay: 0 });
  // Neither write is awaited, so that "Middling" at place 2 is still waiting behind "Medium" when
  // its button, number 3, is pressed.
  const written = [writeOption(client, 1, 'Medium'), writeOption(client, 2, 'Middling')];
  client.element().querySelector<HTMLElement>('[aria-label="Remove Option 3"]')?.click();
  await Promise.all(written);
  await expect.poll(() => client.text()).not.toContain('Saving');
  expect(storedOptions(client)).toEqual(['Low', 'Medium', 'High']);
});

it('takes what is typed into an option while another one is put before it', async () => {
  const client = await openOptions();
  await client.click('Add an option');
  await writeOption(client, 0, 'Low');
  await writeOption(client, 1, 'High');
  await client.enter('#typeSingleSelectionOptions00');
  const written = writeOption(client, 1, 'Medium');
  await Promise.resolve(); // its turn has come, but the page doesn't show that yet
  // Enter moved "High" to place 2, and the new text for it must not end up in "Medium" or get
  // lost.
  await Promise.all([written, writeOption(client, 2, 'Higher')]);
  expect(storedOptions(client)).toEqual(['Low', 'Medium', 'Higher']);
});

it('saves an option that was typed back while an earlier text was on its way', async () => {
  const client = await openOptions();
  await writeOption(client, 0, 'Oak');
  client.world.faults.push({ path: xrq.updateOptions, times: 1, status: 200, wait: 40, delay: 0 });
  const written = [writeOption(client, 0, 'Ash'), writeOption(client, 0, 'Oak')];
  const field = client.element().querySelector<HTMLInputElement>('#typeSingleSelectionOptions00');
  // The half-typed text comes in by an input event alone while the saves are running. Neither it
  // nor "Ash" may remain in the store once "Oak" is written again.
  if (field) field.value = 'Oak w';
  field?.dispatchEvent(new Event('input'));
  await Promise.all(written);
  await expect.poll(() => client.text()).not.toContain('Saving');
  await writeOption(client, 0, 'Oak');
  expect(storedOptions(client)).toEqual(['Oak']);
});

it('leaves the focus where somebody types by the time an option is deleted', async () => {
  const client = await openOptions();
  for (const [at, text] of ['Low', 'High', 'Now'].entries()) {
    if (at) await client.click('Add an option');
    await writeOption(client, at, text);
  }
  const press = async (place: number, next: string) => {
    client.world.faults.push({ path: xrq.deleteOption, times: 1, status: 200, wait: 40, delay: 0 });
    const find = (selector: string) => client.element().querySelector<HTMLElement>(selector);
    const bin = `[aria-label="Remove Option ${place}"]`;
    // click() doesn't move the focus in the DOM, but the editor compares the focused element
    // before and after the deletion, so the button is focused by hand.
    find(bin)?.focus();
    find(bin)?.click();
    find(next || bin)?.focus();
    await expect.poll(() => find(bin)).toBeNull();
    // The editor moves the focus only after the next rendering, so the button's disappearance
    // alone isn't enough to wait for.
    await client.settle();
    return document.activeElement?.id;
  };
  // The user went to field 0 meanwhile and stays there; otherwise the focus would go to field 1,
  // the one before the deleted option.
  expect(await press(3, '#typeSingleSelectionOptions00')).toBe('typeSingleSelectionOptions00');
  // Here the focus stayed on the button that vanished, so it goes to the option before: button 2
  // is place 1, which leads to field 0.
  expect(await press(2, '')).toBe('typeSingleSelectionOptions00');
});
