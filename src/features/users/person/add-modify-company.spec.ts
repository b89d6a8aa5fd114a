/*
 * Works the company page like an admin and compares the saved request bodies and the demo server's
 * companies with what was entered. Several tests change the server's data while the page is open,
 * to show that a save keeps values the form doesn't show or that somebody else has changed. The
 * last test replaces the save request with fixed replies and checks both the message and whether
 * the form stays open.
 */
import { of } from 'rxjs';
import { companiesOf } from '#demo-server/subjects/users/company-editor';
import { companyDefinitionsOf } from '#demo-server/subjects/users/definitions';
import { addModifyCompanyFields } from '#protocol/users/paths';
import { TestClient } from '#testing/test-client';
import { AddModifyCompanyService } from './add-modify-company.service';

async function openCompanies() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('companies/addmodify');
  // A function rather than a list, so that each call sees the saves made so far. Searches are POST
  // requests too, hence the check of the address.
  const saves = () =>
    client.requests.filter(
      ({ method, url }) =>
        method === 'POST' && url.endsWith(addModifyCompanyFields.addmodifySupplier),
    );
  return { client, saves };
}

it('saves nothing before a type is chosen, then the fields of that type', async () => {
  const { client, saves } = await openCompanies();
  await client.click('New Company');
  await client.click('Save');
  expect(client.text()).toContain('Please enter valid information');
  expect(saves()).toEqual([]);

  await client.choose('masterType', 'Carrier');
  expect(client.text()).not.toContain('Supplier since');
  await client.type('Company Name', 'Waal Tugs');
  await client.type('Fleet size', '6');
  await client.tick('ISO 9001');
  await client.click('Save');
  // Typed values go into companyFieldMapping by field code, whereas the ticked ISO 9001 goes out
  // as the id CV5 in companyMasterDataIDs. The id 0 marks a new company.
  expect(saves().at(-1)?.body).toMatchObject({
    ref_Company_ID: 0,
    companyActive: true,
    companyAccessLevel: '',
    authorityIDs: '',
    companyMasterDataIDs: 'CV5',
    companyFieldMapping: [
      { companyFieldCode: 'F1', companyFieldStartValue: 'Waal Tugs', companyFieldEndValue: '' },
      { companyFieldCode: 'F3', companyFieldStartValue: '6' },
    ],
  });
  expect(client.text()).toContain('Company added');
});

it('opens a company with the fields of its own type, and loses none of its values', async () => {
  const { client } = await openCompanies();
  const [company] = companiesOf(client.tenant);
  const known = companyDefinitionsOf(client.tenant);
  // Switches one field off, so that the company holds a value for which there is no active
  // definition.
  known.definitions = known.definitions.map((one) =>
    one.name === 'Supplier since' ? { ...one, isActive: false } : one,
  );
  // Carrier only affects the columns and the preset of the form. The company opened below is still
  // found, and must show the fields of its own type.
  await client.choose('selectedMasterType', 'Carrier');
  await client.click('Search');
  await client.click('Scheldt Ropes');
  await client.type('Company Name', 'Scheldt Ropes & Sons');
  await client.click('Save');
  expect(client.text()).toContain('Company changed');
  const [now] = companiesOf(client.tenant);
  // The empty object accepts any first field, as its name was changed on purpose. The second field
  // has to be equal to the one before the save.
  expect(now).toMatchObject({ ...company, fields: [{}, company?.fields[1]] });
  expect(now?.fields[0]?.userFieldStartValue).toBe('Scheldt Ropes & Sons');
});

it('keeps what a colleague has changed, also where the server writes ids in small letters', async () => {
  const { client, saves } = await openCompanies();
  await client.click('Search');
  const companies = companiesOf(client.tenant);
  const at = companies.findIndex(({ code }) => code === 'C3');
  // Replaces the stored company C3 as a whole, with the field codes as f1 and f3, to stand for
  // another person's save.
  const store = (size: string) => {
    const value = (userFieldCode: string, userFieldStartValue: string) =>
      ({ userFieldCode, userFieldStartValue, userFieldEndValue: '', isEncrypted: false }) as const;
    const fields = [value('f1', 'Lek Barges'), value('f3', size)];
    companies[at] = { code: 'C3', type: 'CARRIER', masterDataIDs: 'CV5', fields };
  };
  store('14');
  await client.click('Lek Barges');
  // The form was opened with 14, and 20 is stored while it is open. The fleet size isn't touched
  // in the form, so the save must send 20 together with the newly typed name.
  store('20');
  await client.type('Company Name', 'Lek Tugs');
  await client.click('Save');
  expect(saves().at(-1)?.body).toMatchObject({
    companyFieldMapping: [{ companyFieldStartValue: 'Lek Tugs' }, { companyFieldStartValue: '20' }],
  });
});

it('asks before another type drops what was entered', async () => {
  const { client } = await openCompanies();
  await client.click('New Company');
  await client.choose('masterType', 'Carrier');
  await client.tick('ISO 9001');
  await client.choose('masterType', 'Supplier');
  // Cancel has to leave the former type and its fields in place; after Leave, the fields of
  // Carrier are gone.
  await client.click('Cancel');
  expect(client.text()).toContain('Fleet size');
  await client.choose('masterType', 'Supplier');
  await client.click('Leave');
  expect(client.text()).not.toContain('Fleet size');
});

// The last value tells whether the form is still open: a refusal or an empty reply must not throw
// away what was entered.
it.each([
  ['SUCCESS', 'Success', false],
  ['EMAILIDEXISTS', 'Somebody else has this', true],
  ['', 'Something went wrong', true],
])('takes the reply "%s" for "%s"', async (reply, told, isOpen) => {
  const { client } = await openCompanies();
  vi.spyOn(client.get(AddModifyCompanyService), 'addModifyUser').mockReturnValue(of(reply));
  await client.click('New Company');
  await client.choose('masterType', 'Carrier');
  await client.type('Company Name', 'Waal Tugs');
  await client.type('Fleet size', '6');
  await client.tick('ISO 9001');
  await client.click('Save');
  expect(client.text()).toContain(told);
  // Fleet size stands for the open form. It can't come from the table, as no type was chosen on
  // the page and no search was made.
  expect(client.text().includes('Fleet size')).toBe(isOpen);
});
