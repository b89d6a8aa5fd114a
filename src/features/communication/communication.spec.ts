import { GlobalErrorHandler } from '#core/global-error-handler';
import { audiencesOf } from '#demo-server/subjects/audiences/audiences';
import { modesOf } from '#demo-server/subjects/communication/masters';
import { newsOf } from '#demo-server/subjects/communication/news';
import { signaturesOf } from '#demo-server/subjects/communication/signatures';
import { audiencemanagementmodule } from '#protocol/audiences/paths';
import { Communication, mailManagement } from '#protocol/communication/paths';
import { NewsAnnouncement } from '#protocol/content/paths';
import { TestClient } from '#testing/test-client';

async function openCommunication(address: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(`communication/${address}`);
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.includes(path)).map(({ body }) => body as object);
  return { client, sent };
}

it('mails the members of an audience what the ticked event sends', async () => {
  const { client, sent } = await openCommunication('triggeraudience');
  await client.click('Send');
  expect(client.text()).toContain('Select All Reuired Fields.');
  await client.click('Close');
  expect(sent(Communication.TriggerAudience)).toEqual([]);
  await client.tick('Quay in the north');
  const [, event] = [...client.element().querySelectorAll('app-tick-list')];
  expect(event?.textContent).toContain('COURSE');
  expect(event?.textContent).not.toContain('OLD');
  event?.querySelectorAll<HTMLInputElement>('input[type=checkbox]')[1]?.click();
  await client.settle();
  const mails = client.element().querySelectorAll('app-tick-list')[2];
  expect(mails?.textContent).not.toContain('WELCOME');
  mails?.querySelectorAll<HTMLInputElement>('input[type=checkbox]')[1]?.click();
  await client.settle();
  const before = client.world.outbox.length;
  const path = Communication.TriggerAudience;
  client.world.faults.push({ path, times: 2, status: 502, delay: 0 });
  await client.click('Send');
  expect(client.text()).toContain('it may still have worked');
  await client.click('Close');
  await client.tick('Overseas');
  await client.click('Send');
  expect(sent(path)).toHaveLength(2);
  await client.click('Close');
  await client.tick('Overseas');
  await client.tick('Overseas');
  audiencesOf(client.tenant).reverse();
  await client.click('Send');
  expect(client.text()).toContain('Do it again?');
  expect(sent(path)).toHaveLength(2);
  await client.click('Try again');
  expect(client.text()).toContain('Success');
  await client.click('Close');
  client.element().querySelector<HTMLElement>('[aria-label="People: Quay in the north"]')?.click();
  await client.settle();
  expect(client.text()).toContain('People in Quay in the north');
  expect(sent(path)).toMatchObject([{}, {}, { domainName: '' }]);
  expect(client.world.outbox.length).toBeGreaterThan(before);
  expect(client.world.outbox.at(-1)?.body).not.toContain('{{');
});

it('mails nobody when a colleague has deleted a ticked audience, and shows what is left', async () => {
  const { client, sent } = await openCommunication('triggeraudience');
  await client.tick('Quay in the north');
  await client.tick('Overseas');
  for (const at of [1, 2]) {
    const list = client.element().querySelectorAll('app-tick-list')[at];
    list?.querySelector<HTMLElement>('li input')?.click();
    await client.settle();
  }
  const { getAudienceMaster: path } = audiencemanagementmodule;
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Send');
  expect(client.text()).toContain('Audiences: 2, events: 1, e-mails: 1');
  await client.click('Close');
  const audiences = audiencesOf(client.tenant);
  audiences.splice(
    audiences.findIndex(({ name }) => name === 'Overseas'),
    1,
  );
  await client.click('Send');
  expect(client.text()).toContain('Something you ticked has since been deleted.');
  expect(client.text()).not.toContain('no longer offered');
  expect(client.text()).toContain('Audiences: 1, events: 1, e-mails: 1');
  expect(sent(Communication.TriggerAudience)).toEqual([]);
});

it('lets templates be chosen anew once somebody looks for other events', async () => {
  const { client } = await openCommunication('triggeraudience');
  const [, events, templates] = client.element().querySelectorAll('app-tick-list');
  for (const list of [events, templates]) {
    list?.querySelector<HTMLElement>('li input')?.click();
    await client.settle();
  }
  expect(templates?.querySelectorAll('li input:checked')).toHaveLength(1);
  const search = events?.querySelector<HTMLInputElement>('app-search-box input');
  await client.fill(search, 'overdue');
  expect(templates?.querySelectorAll('li input:checked')).toHaveLength(0);
  expect(client.text()).toContain('events: 1, e-mails: 0');
});

it('removes ticked addresses with a reason, and keeps the refused ones ticked', async () => {
  const { client, sent } = await openCommunication('suppression');
  await client.choose('domain-0', 'mail.harbour.example');
  for (const address of ['gone@former.example', 'full@box.example']) await client.tick(address);
  await client.click('Remove');
  const asked = client.element().querySelector('dialog[open]')?.textContent;
  expect(asked).toContain('gone@former.example, full@box.example');
  await client.choose('reason', 'looks like spam');
  client.world.faults.push({
    path: mailManagement.DeleteSuppression,
    times: 1,
    status: 500,
    delay: 0,
  });
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(sent(mailManagement.DeleteSuppression)).toHaveLength(2);
  expect(client.text()).toContain('Address has been removed');
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).toContain('1 ticked');
  expect(client.text()).toContain('Export');
  await client.choose('domain-0', 'Choose');
  expect(client.text()).not.toContain('Export');
});

it('names only the first of ten thousand addresses, so that the reason can be found below', async () => {
  const { client } = await openCommunication('suppression');
  await client.choose('domain-0', 'news.harbour.example');
  client.element().querySelector<HTMLElement>('app-admin-grid thead input')?.click();
  await client.settle();
  await client.click('Remove');
  const asked = client.element().querySelector('dialog[open]')?.textContent;
  expect(asked).toContain('a0@old.example, ');
  expect(asked).toContain('a9@old.example, and 9990 more');
});

it('adds a complaint by the query alone, and says in the dialog why it can’t', async () => {
  const { client } = await openCommunication('complaints');
  await client.click('Add an address');
  await client.choose('new-domain', 'mail.harbour.example');
  await client.type('Address', 'nobody');
  await client.click('Save');
  expect(document.querySelector('dialog[open] footer')?.textContent).toContain('went Wrong');
  await client.type('Address', 'a+b@c.example');
  await client.click('Save');
  expect(client.text()).toContain('Address has been added');
  const request = client.requests.at(-1);
  expect(request?.url).toContain('suppressionType=1&address=a%2Bb%40c.example');
  expect(request?.body).toEqual([]);
});

it('asks for no reason where none is sent, as for complaints', async () => {
  const { client, sent } = await openCommunication('complaints');
  await client.choose('domain-1', 'mail.harbour.example');
  client.element().querySelector<HTMLElement>('tbody input')?.click();
  await client.settle();
  await client.click('Note a review');
  expect(document.querySelector('dialog[open] :is(input, select, [role=combobox])')).toBeNull();
  await client.click('Save');
  expect(client.text()).toContain('Review Addedd Successfully');
  expect(sent(mailManagement.DeleteSuppression)).toHaveLength(1);
});

it('publishes no news without its picture, unless somebody takes that out', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('newsandannouncement');
  await client.choose('news-type', 'Announcement');
  await client.type('Header', 'Tea & cake');
  await client.type('Date', '9/3/2026');
  const field = client.element().querySelector('[type=file]') as HTMLInputElement;
  const file = new File(['no picture'], 'cake.png', { type: 'image/png' });
  Object.defineProperty(field, 'files', { value: [file], configurable: true });
  field.dispatchEvent(new Event('change'));
  await expect.poll(() => client.text()).toContain('cake.png');
  await client.settle();
  await client.click('Add');
  const saved = () => client.requests.find(({ url }) => url.includes('AddModifyNews'))?.body;
  expect(saved()).toBeUndefined();
  client.element().querySelector<HTMLElement>('#news-picture + [aria-label^=Remove]')?.click();
  await client.click('Add');
  expect(client.text()).toContain('Added Successfully');
  const record = saved();
  expect(record).toMatchObject({ NewID: 0, flag: 1, News_Header: 'Tea & cake', News_Image: '' });
  expect((record as { News_Date: string }).News_Date).toBe('2026-03-09T10:00:00.000Z');
});

it('tells whoever clicks twice that his news is added, not that the next form is empty', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('newsandannouncement');
  await client.choose('news-type', 'News');
  await client.fill('#news-header', 'The new crane');
  for (const detail of [1, 2]) {
    const click = new MouseEvent('click', { bubbles: true, cancelable: true, detail });
    client.element().querySelector('.action-bar button')?.dispatchEvent(click);
    await client.settle();
  }
  expect(
    newsOf(client.tenant).filter(({ News_Header }) => News_Header === 'The new crane'),
  ).toHaveLength(1);
  expect(client.text()).toContain('Added Successfully');
});

it('finds news by type and header, and deactivates them', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('newsandannouncementlist');
  await client.type('Header', 'Canteen & bar');
  await client.click('Search');
  expect(client.requests.at(-1)?.url).toContain('Flag=2&HeaderName=Canteen%20%26%20bar');
  expect(client.element().querySelector('#formSearch')).toBeNull();
  await client.tick('Canteen & bar');
  await client.click('Deactivate');
  expect(client.text()).toContain('Deactivated Successfully');
  expect(client.requests.at(-1)?.url).not.toContain('HeaderName');
});

it('keeps the ticks when an action on news is refused', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('newsandannouncementlist');
  await client.click('Search');
  const boxes = client.element().querySelectorAll<HTMLElement>('tbody [type=checkbox]');
  for (const box of [...boxes].slice(0, 2)) box.click();
  await client.settle();
  newsOf(client.tenant).splice(0, 1);
  await client.click('Deactivate');
  expect(client.text()).toContain('Some of the news are gone.');
  expect(client.text()).toContain('1 ticked');
});

it('opens no empty form for news that somebody has deleted meanwhile', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('newsandannouncementlist');
  await client.click('Search');
  newsOf(client.tenant).length = 0;
  await client.click('New cranes');
  expect(client.text()).toContain('This can’t be found');
});

it('logs a failed search for news under the name of its page', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('newsandannouncementlist');
  const failed = vi.spyOn(client.get(GlobalErrorHandler), 'logError');
  client.world.faults.push({
    path: NewsAnnouncement.getSearchNewsDetails,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.click('Search');
  const place = ['newsandannouncementmodule', 'newsannouncementlist.component', 'SearchNews()'];
  expect(failed).toHaveBeenCalledWith(expect.anything(), ...place);
});

it('stores a signature a language, with its keys, and stays open after a refusal', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('communication/signatures');
  await client.click('New entry');
  await client.type('Identifier', 'REGARDS');
  await client.type('Name', 'Regards');
  await client.type('Description', 'For all mails');
  await client.click('Save');
  expect(client.text()).toContain('Please Fill All Required Fields.');
  const sent = () =>
    client.requests.filter(({ url }) => url.includes(Communication.CreateUpdateSignatures));
  expect(sent()).toEqual([]);
  await client.tick('{{UserName}}'); // adds the key to the text of each language
  const path = Communication.CreateUpdateSignatures;
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain('Something went wrong');
  const count = sent().length;
  await client.click('Save');
  // The one that was refused before.
  expect(client.text()).toContain('Signature Added Successfully.');
  expect(sent()).toHaveLength(2 * count);
  expect(sent()[0]?.body).toMatchObject({
    signature: '{{UserName}}',
    languageDetails: [],
    templateKeys: [],
  });
});

it('leaves a signature alone whose name somebody else wants, however often he tries', async () => {
  const client = new TestClient({ user: 'admin' });
  const all = signaturesOf(client.tenant);
  const before = structuredClone(all.get('TRAINING_DESK'));
  await client.openEntry('communication/signatures');
  await client.click('New entry');
  await client.type('Identifier', 'TRAINING_DESK');
  await client.type('Name', 'Training desk');
  await client.type('Description', 'For all mails');
  await client.tick('{{UserName}}');
  for (let times = 0; times < 3; times++) {
    await client.click('Save');
    expect(client.text()).toContain('Signature Identifier Already Exists');
  }
  await client.type('Identifier', 'OTHER_DESK');
  await client.click('Save');
  expect(client.text()).toContain('Signature Added Successfully.');
  expect(all.get('TRAINING_DESK')).toEqual(before);
  expect(all.get('OTHER_DESK')?.texts.size).toBe(before?.texts.size);
});

it.each([
  ['REGARDS', 'Signature Updated Successfully.'],
  ['TRAINING_DESK', 'Signature Identifier Already Exists'],
])('saves %s once more after all its answers got lost: %s', async (identifier, told) => {
  const client = new TestClient({ user: 'admin' });
  const all = signaturesOf(client.tenant);
  const before = structuredClone(all.get('TRAINING_DESK'));
  await client.openEntry('communication/signatures');
  await client.click('New entry');
  await client.type('Identifier', identifier);
  await client.type('Name', 'Training desk');
  await client.type('Description', 'For all mails');
  await client.tick('{{UserName}}');
  const path = Communication.CreateUpdateSignatures;
  client.world.faults.push({ path, times: 99, status: 504, delay: 0, acts: true });
  await client.click('Save');
  expect(client.text()).toContain('No answer came');
  client.world.faults.length = 0;
  await client.click('Save');
  expect(client.text()).toContain(told);
  expect(all.get('TRAINING_DESK')).toEqual(before);
  expect(all.get(identifier)?.texts.size).toBe(before?.texts.size);
});

it('leaves a signature to all tenants that a colleague has given them since', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('communication/signatures');
  await client.click('TRAINING_DESK');
  const stored = () => signaturesOf(client.tenant).get('TRAINING_DESK')?.row;
  Object.assign(stored() ?? {}, { isGlobal: true, refDomainID: null });
  await client.fill('#signature-name', 'Desk');
  await client.click('Save');
  expect(stored()).toMatchObject({ name: 'Desk', isGlobalOld: true, refDomainID: null });
});

it('makes a signature one of all tenants, with texts and codes of their own', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('communication/signatures');
  await client.click('TRAINING_DESK');
  await client.tick('For all tenants. ');
  await client.click('Clear the texts');
  await client.tick('{{UserName}}');
  await client.click('Save');
  expect(client.text()).toContain('Signature Added Successfully.');
  const sent = client.requests.filter(({ url }) =>
    url.includes(Communication.CreateUpdateSignatures),
  );
  expect(sent).toHaveLength(2);
  const flags = { isGlobal: true, isGlobalOld: false, modifyFlag: true };
  expect(sent[0]?.body).toMatchObject({ ...flags, signatureCode: '', signature: '{{UserName}}' });
});

it('ticks modes of one name together, and counts both', async () => {
  const client = new TestClient({ user: 'admin' });
  const modes = modesOf(client.tenant);
  const sms = [...modes.values()].find(({ name }) => name === 'SMS');
  modes.set('other', { ...sms, modeCode: 'other', name: ' sms' });
  await client.openEntry('communication/unsubscription');
  await client.tick('SMS');
  expect(client.text()).toContain('Modes 2 ticked');
});

it('ticks with "All" what the search hides too', async () => {
  const { client } = await openCommunication('unsubscription');
  const [modes] = client.element().querySelectorAll('app-tick-list');
  const search = modes?.querySelector<HTMLInputElement>('app-search-box input');
  if (!search) throw new Error('No search');
  const find = (text: string) => client.fill(search, text);
  await find('sms');
  modes?.querySelector<HTMLElement>('label > input')?.click();
  await find('');
  expect(modes?.querySelectorAll('li input:checked')).toHaveLength(3);
});
