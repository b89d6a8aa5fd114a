import { companiesOf } from '#demo-server/subjects/users/company-editor';
import { addModifyCompanyFields } from '#protocol/users/paths';
import { TestClient } from '#testing/test-client';

async function openCompanies() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('companies/addmodify');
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
  expect(client.text()).toContain('Saved');
});

it('opens a company with the fields of its own type, and loses none of its values', async () => {
  const { client } = await openCompanies();
  const [company] = companiesOf(client.tenant);
  await client.choose('selectedMasterType', 'Carrier');
  await client.click('Search');
  await client.click('Scheldt Ropes');
  await client.type('Company Name', 'Scheldt Ropes & Sons');
  await client.click('Save');
  expect(client.text()).toContain('Changed');
  const [now] = companiesOf(client.tenant);
  expect(now).toMatchObject({ ...company, fields: [{}, company?.fields[1]] });
  expect(now?.fields[0]?.userFieldStartValue).toBe('Scheldt Ropes & Sons');
});
