/*
 * Drives the pages of the master lists as an admin would, by clicking, typing and ticking in a
 * test client. The tests check both what the page says and the record that was sent, since much of
 * a record comes from the definition and not from the form. Several change the demo server's maps
 * directly, to stand for stored data or for what a colleague does meanwhile.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import {
  categoriesOf,
  eventsOf,
  modesOf,
  modulesOf,
} from '#demo-server/subjects/communication/masters';
import { servicesOf } from '#demo-server/subjects/communication/services';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow } from '#protocol/communication/records';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

/**
 * Each test gets a client of its own, with a communication page open. This is a helper of the
 * tests, not the function of the same name that loads a master.
 */
async function openMaster(address: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(`communication/${address}`);
  // Gives the bodies of the requests so far whose address contains the path, oldest first. It
  // looks them up at each call, so call it after the step that sends.
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.includes(path)).map(({ body }) => body as MasterRow);
  const confirm = async () => {
    client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
    await client.settle();
  };
  return { client, confirm, sent };
}

it('adds, changes and deletes entries, each by its code', async () => {
  const { client, confirm, sent } = await openMaster('categories');
  await client.click('New entry');
  await client.type('Name', 'Safety');
  await client.click('Save');
  expect(client.text()).toContain('Category Name Already Exists.');
  await client.type('Name', 'Invitations');
  await client.click('Save');
  expect(client.text()).toContain('Category Added Successfully.');

  await client.click('Invitations');
  await client.type('Name', 'Invitations to trainings');
  await client.click('Save');
  expect(client.text()).toContain('Category Updated Successfully.');

  await client.click('Delete');
  expect(client.text()).toContain('Select Category to Delete');
  // The rows are looked up before the deletion, as the server's map may no longer have them
  // afterwards.
  const codes = ['Reminders', 'Welcome'].map((name) =>
    [...categoriesOf(client.tenant).values()].find((row) => row['name'] === name),
  );
  for (const name of ['Reminders', 'Welcome']) await client.tick(name);
  await client.click('Delete');
  await confirm();
  expect(client.text()).toContain('Category Deleted Successfully.');
  const [deleted] = sent(Communication.DeleteCategories);
  // The empty name comes from the master's `blank`: a deletion sends a blank record with the
  // joined codes in it, not the entry itself.
  expect(deleted).toMatchObject({ name: '', refDomainID: client.tenant.domainID });
  // In the order in which they were ticked, not that of the list.
  expect(deleted?.['categoryCode']).toBe(codes.map((row) => row?.['categoryCode']).join());
});

it('shows no secret, and keeps the one that nobody replaces', async () => {
  const { client, sent } = await openMaster('senderemails');
  expect(client.text()).not.toContain('kept');
  await client.click('Training desk');
  await client.type('Name', 'Desk');
  await client.click('Save');
  expect(client.text()).toContain('Sender Email Updated Successfully.');
  const [saved] = sent(Communication.CreateUpdateSenderEmail);
  // The password field was left alone, so it goes out empty instead of with a stored value. The
  // domain is compared as a text because this master lists `refDomainID` in `textIDs`.
  expect(saved).toMatchObject({ password: '', refDomainID: String(client.tenant.domainID) });
});

it('offers what is in use, and what the entry has already', async () => {
  const { client } = await openMaster('apidetails');
  const modes = modesOf(client.tenant);
  // Setting a key that the map already has doesn't add a step to the loop, so the entries can be
  // replaced while it runs. Afterwards EMAIL is inactive and SMS has no `isActive` at all.
  for (const [code, mode] of modes) {
    const { isActive, ...silent } = mode;
    if (mode['name'] === 'SMS')
      modes.set(code, silent); // without `isActive`, the list shows it as switched off
    else modes.set(code, { ...silent, isActive: isActive && mode['name'] !== 'EMAIL' });
  }
  // Goes to another page and back, so that the page is created again and loads the changed modes.
  await client.openEntry('communication/categories');
  await client.openEntry('communication/apidetails');
  await client.click('https://mail.example/v1');
  await client.click('EMAIL');
  // EMAIL is inactive but stays on offer, because this entry already has it. SMS is neither in use
  // nor the entry's own, so it is missing.
  const offered = [...client.element().querySelectorAll('#modeCode-choices li')];
  expect(offered.map(({ textContent }) => textContent.trim())).toEqual([
    'EMAIL',
    'PUSH NOTIFICATIONS',
  ]);
});

it('knows an event’s module though the modules come after the form, and have other capitals', async () => {
  const { client, sent } = await openMaster('categories');
  const events = eventsOf(client.tenant);
  const [first, second] = [...modulesOf(client.world).keys()];
  // Writes the module's code in capitals into each event, while the modules keep theirs in small
  // letters. A plain comparison of the two would find no module.
  const moveTo = (code = '') => {
    for (const [key, event] of events)
      events.set(key, { ...event, moduleCode: code.toUpperCase() });
  };
  moveTo(first);
  // One request fails, so the form opens while a list is still missing; 'Try again' then loads it.
  client.world.faults.push({ path: Communication.GetGridData, times: 1, status: 500, delay: 0 });
  await client.openEntry('communication/events');
  await client.click('COURSE_ASSIGNED');
  await client.click('Try again');
  expect(client.element().querySelector('#moduleCode')?.textContent.trim()).toBe('E-learning');
  // The move happens while the form is open, and only the name is typed after it. The save has to
  // carry the second module, not the one that the form was opened with.
  moveTo(second); // by a colleague
  await client.type('Name', 'Assigned');
  await client.click('Save');
  const [saved] = sent(Communication.CreateUpdateGenEvents);
  expect(String(saved?.['moduleCode']).toLowerCase()).toBe(second);
});

it('says what a module still needs', async () => {
  const { client, sent } = await openMaster('modules');
  const [code, module] = [...modulesOf(client.world)][0] ?? [''];
  // A purchase ID with this wording, even after a space, has to count as not filled in, so the
  // unchanged module can't be saved.
  modulesOf(client.world).set(code, { ...module, purchaseID: ' select purchase id' });
  await client.openEntry('communication/categories');
  await client.openEntry('communication/modules');
  await client.click('E-learning');
  await client.click('Save');
  expect(client.text()).toContain('Please Fill All Required Fields.');
  await client.click('Cancel');
  await client.click('New entry');
  await client.type('Name', 'New');
  await client.click('Save');
  expect(client.text()).toContain('Please Fill All Required Fields.');
  // Neither the old module nor the new one may have reached the server.
  expect(sent(Communication.CreateUpdateModule)).toEqual([]);
});

it('keeps what was typed of a service that the server refuses', async () => {
  const { client, sent } = await openMaster('services');
  await client.click('New entry');
  await client.type('Identifier', 'MAILER');
  await client.type('Name', 'Second');
  await client.click('Save');
  expect(sent(Communication.ManageService)[0]).toMatchObject({ flag: 'INSERT' });
  expect(client.text()).toContain('Another service has this identifier.');
  // Only the identifier is typed again. The second save can succeed only if the form stayed open
  // and kept the name.
  await client.type('Identifier', 'SECOND');
  await client.click('Save');
  expect(sent(Communication.ManageService)[1]).toMatchObject({ ServiceIdentifier: 'SECOND' });
  expect(client.element().querySelector('app-edit-form')).toBeNull();
});

it('says so when the server deletes no service', async () => {
  const { client, confirm } = await openMaster('services');
  // The demo server's own `delete` is replaced, so it reports that nothing was removed and the
  // entry stays in the list.
  servicesOf(client.world).delete = () => false; // as one that is in use
  await client.tick('MAILER');
  await client.click('Delete');
  await confirm();
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).toContain('MAILER');
});

it('keeps a key’s value in each language, and empties them by the switch', async () => {
  const { client, sent } = await openMaster('templatekeys');
  await client.click('{{Company}}');
  const field = [...client.element().querySelectorAll('input')].find(
    ({ labels }) => labels?.[0]?.textContent.trim() === 'English',
  );
  field?.dispatchEvent(new Event('pointerdown'));
  const stored = field?.value ?? '';
  await client.type('English', `${stored}x`);
  expect(warnsOfLoss()).toBe(true);
  // Typing the stored value again has to end the warning: what counts is a difference from what
  // was stored, not that somebody typed.
  await client.type('English', stored);
  expect(warnsOfLoss()).toBe(false);
  await client.type('English', 'Harbour');
  await client.click('Save');
  expect(client.text()).toContain('Template Key Updated Successfully.');
  // Reads the latest save, so each call after another save gives the new values.
  const values = () => {
    const details = sent(Communication.CreateUpdateTemplateKeys).at(-1)?.['languageDetails'];
    return (details as unknown as { keyValue: string }[]).map(({ keyValue }) => keyValue);
  };
  expect(values()).toContain('Harbour');
  await client.click('{{Company}}');
  // The first round answers no to the question, so 'Harbour' has to survive the save, and the
  // entry is opened again for the next round. The second answers yes, and the values have to be
  // emptied.
  for (const isMeant of [false, true]) {
    await client.tick('Its value is always the same');
    client.get(ConfirmDialogService).questions()[0]?.answer(isMeant);
    await client.settle();
    await client.click('Save');
    expect(values().includes('Harbour')).toBe(!isMeant);
    if (!isMeant) await client.click('{{Company}}');
  }
  // A set with just the empty text shows that no language kept a value.
  expect(new Set(values())).toEqual(new Set(['']));
});

it('puts a template of another tenant into a category once', async () => {
  const { client, sent } = await openMaster('templatecategories');
  const other = client.world.tenants.find(({ host }) => host === '127.0.0.7');
  await client.choose('tenant', '127.0.0.7');
  // Both rounds enter the same template and category: the first adds the mapping, the second is
  // told that it exists.
  for (const answer of ['belongs to the category now', 'belongs to this category already']) {
    await client.click('New entry');
    await client.choose('templateCode', 'COURSE_ASSIGNED');
    await client.choose('categoryCode', 'Safety');
    await client.click('Save');
    expect(client.text()).toContain(answer);
  }
  const [mapping] = sent(Communication.CreateUpdateTemplateCategoryMapping);
  // The record has to name the tenant chosen on the page, not that of the user.
  expect(mapping?.['refDomainID']).toBe(other?.domainID);
});
