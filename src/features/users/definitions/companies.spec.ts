/*
 * Runs the company definition pages against a demo server and checks both what the user sees and
 * what is posted. Every test opens its own world through one helper, so changes to stored data
 * don't reach the next test. The tests follow the titles, the checks before a save, actions on
 * several rows, a lost answer, and the parents of a saved value.
 */
import { newWorld } from '#demo-server/new-world';
import { companyDefinitionsOf } from '#demo-server/subjects/users/definitions';
import { addModifyCompanyFields, CompanyMaster } from '#protocol/users/paths';
import { tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

async function openCompanies(address: string, word = '') {
  const world = newWorld();
  // The word is set before the page opens, so that the first titles already use it.
  tenantOf(world, 'b2b').settings['txtOrganizationMasterNameText'] = word;
  const client = new TestClient({ user: 'admin', world });
  await client.openEntry(address);
  // Matches part of the URL and reads the requests made so far, so call it after the step it
  // should cover.
  const posts = (path: string) =>
    client.requests.filter(({ method, url }) => method === 'POST' && url.includes(path));
  // Looks only in the open dialog, since the page has a button with the same text. Without a match
  // it clicks nothing and still settles.
  const answer = async (button: string) => {
    const buttons = client.element().querySelectorAll<HTMLElement>('dialog[open] button');
    [...buttons].find(({ textContent }) => textContent.includes(button))?.click();
    await client.settle();
  };
  return { client, posts, answer };
}

it.each([
  ['companies/masters', '', 'Company masters and fields'],
  ['companies/masters', 'Supplier', 'Supplier masters and fields'],
  ['companies/masterdata', 'Supplier', 'Supplier master data'],
])('calls companies at %s by the word "%s"', async (address, word, title) => {
  const { client } = await openCompanies(address, word);
  expect(client.element().querySelector('h1')?.textContent).toBe(title);
});

it('names one fault at a time, then saves a field by codes', async () => {
  const { client, posts } = await openCompanies('companies/masters', 'Supplier');
  await client.click('New master or field');
  await client.click('Save');
  expect(client.text()).toContain('Please Select Control Type.');
  // The message is about the control, yet the focus goes to the name.
  expect(document.activeElement?.id).toBe('name');
  await client.choose('control', 'TextBox');
  await client.click('Save');
  expect(client.text()).toContain('Please Enter Company Master Name.');
  // Neither invalid attempt may reach the server.
  expect(posts('Company')).toEqual([]);

  // The existing name is Country, so this also shows that case makes no difference to the check
  // for duplicates.
  await client.type('Name', 'country');
  await client.click('Save');
  expect(client.text()).toContain('Supplier master or field exists already');

  // The blanks around the name must be gone in the record, and the chosen texts must have become
  // codes.
  await client.type('Name', ' VAT number ');
  await client.choose('type', 'Carrier');
  await client.click('Save');
  expect(posts(addModifyCompanyFields.postCompanyFields).at(-1)?.body).toMatchObject({
    companyFieldCode: '',
    companyFieldName: 'VAT number',
    controlTypeCode: 'CT201',
    masterTypeCode: 'CARRIER',
    minLength: 0,
    maxLength: 10,
    allow_Numeric: true,
    mandatoryMaster: '',
  });
});

it('asks before it acts on several, and says which are in use', async () => {
  const { client, posts, answer } = await openCompanies('companies/masters', 'Supplier');
  for (const name of ['Country', 'Insurance']) await client.tick(name);
  await client.click('Delete');
  expect(client.text()).toContain('Delete the chosen masters and fields?');
  // The first click may only open the question. The request waits for the answer in the dialog.
  expect(posts(CompanyMaster.manageCompanyMaster)).toEqual([]);
  await answer('Delete');
  // One refused row must not hide the success of the other, so both get a line of their own.
  const lines = [...client.element().querySelectorAll('app-message-lines li')];
  expect(lines.map(({ textContent }) => textContent)).toEqual([
    'Country: Supplier master or field is in use',
    'Insurance: Deleted',
  ]);
});

it('says that a deletion may have worked when its answer got lost', async () => {
  const { client, answer } = await openCompanies('companies/masters');
  const path = CompanyMaster.manageCompanyMaster;
  // The fault lets the server carry out the deletion once, but answers with 504.
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await client.tick('Insurance');
  await client.click('Delete');
  await answer('Delete');
  expect(client.text()).toContain('it may still have worked');
  // The failure message names no rows, so the name is gone from the whole page once the list has
  // been read again.
  expect(client.text()).not.toContain('Insurance');
});

it('keeps the parents of a value, and no ticks', async () => {
  const { client } = await openCompanies('companies/masterdata');
  await client.tick('Rotterdam');
  expect(client.text()).toContain('1 ticked');
  await client.click('Antwerp');
  await client.type('Name', 'Antwerp North');
  await client.click('Save');
  expect(client.text()).not.toContain('1 ticked');
  // Looks in the server's own data, which shows what was stored and not just what the page
  // displays. Only the name was typed, so the master and parent must have survived the save.
  const { values } = companyDefinitionsOf(client.tenant);
  expect(values.find(({ name }) => name === 'Antwerp North')).toMatchObject({
    id: 'CV3',
    master: 'CM2',
    parents: ['CV1'],
  });
});
