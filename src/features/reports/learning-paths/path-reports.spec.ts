/*
 * Tests the way from the filter pages to the reports, both through the running app and on the
 * helpers alone. `TestClient` opens a filter page, acts as the user and records the requests,
 * which show what was stored and read back in between. The helpers for criteria, plans and cells
 * are called directly where a table of cases is shorter than clicks.
 */
import { EncryptedStorage } from '#core/encrypted-storage';
import { NavigationService } from '#core/navigation.service';
import { everybody } from '#protocol/audiences/user-search';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { TestClient } from '#testing/test-client';
import { readSheets } from '#ui/sheets/read-sheets';
import { writeWorkbook } from '#ui/sheets/sheets';
import { pathCriteria, pathFilterPlan } from './path-criteria';
import { dashInSecond, typeCells } from './report-cells';

const { report } = AdminLearningPath;

async function openFilter(type: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(`learningpathreport/filter/${type}`);
  // Looks at the requests when called, not when created, so it can be used before and after a
  // click. It gives the latest match, or undefined if there is none.
  const sent = (path: string) => client.requests.filter(({ url }) => url.includes(path)).at(-1);
  return { client, sent };
}

it('asks for the organisation by the ticked paths, and forgets them with new filters', async () => {
  const { client, sent } = await openFilter('orgreport');
  await client.tick('Safe loads');
  await client.tick('New at the terminal');
  await client.tick('Yard basics');
  // The second tick takes "Safe loads" out again, which leaves two ids in the request.
  await client.tick('Safe loads');
  await client.click('View Report');
  const criteria = {
    FromDate: '',
    ToDate: '',
    Ref_Domain_ID: client.tenant.domainID,
    Ref_LP_ID: '501,505',
    SearchBy: 'NA',
    SearchParam: 'NA',
    Flag: 'NA',
    MasterData: 'NA',
  };
  // Comparing the JSON texts checks the order of the keys as well, which `toEqual` would ignore.
  expect(JSON.stringify(sent(report.getOrgReport)?.body)).toBe(JSON.stringify(criteria));
  expect(client.text()).toContain('Yard basics');
  expect(client.text()).not.toContain('Safe loads');

  await client.click('Choose other filters');
  // The link opens the filter page again, whose effect removes the stored criteria.
  expect(client.get(EncryptedStorage).read('LPREPORTPARAMS')).toBeNull();
});

it('leads to the filters when a report has none', async () => {
  const { client } = await openFilter('orgreport');
  // Goes straight to the report with nothing stored, so `criteriaOrFilters` sends the user back
  // and the loader returns undefined instead of a request.
  await client.get(NavigationService).navigate(['learningpathreport/usertypewisereport']);
  await client.settle();
  expect(client.text()).toContain('User types');
  expect(client.requests.some(({ url }) => url.includes('UserTypeWise'))).toBe(false);
});

it('stops only who has chosen to search by code, and typed none', async () => {
  const { client, sent } = await openFilter('summaryreport');
  // "UserCode" is kept even without a text, so `lacksText` is true. The default choice of names
  // would be cleared and let through.
  await client.choose('search-by', 'User code');
  await client.click('View Report');
  expect(client.text()).toContain('Plese enter User Name / User Code');
  expect(sent(report.getSummaryReport)).toBeUndefined();
  await client.type('Search text', 'learner');
  await client.click('View Report');
  expect(sent(report.getSummaryReport)?.body).toMatchObject({ SearchBy: 'UserCode' });
  expect(client.text()).toContain('Ana Lindqvist');
});

// In order: no users means everybody; a choice of names without a text is cleared, but the master
// data stays; a text without a field is looked for in names; the organisation's report passes the
// users on unchanged.
it.each([
  ['summary', undefined, { SearchBy: '', SearchParam: '', Flag: '', MasterData: '' }],
  ['summary', { SearchBy: 'UserName', MasterData: '101' }, { SearchBy: '', MasterData: '101' }],
  ['summary', { SearchParam: 'ana' }, { SearchBy: 'UserName', SearchParam: 'ana' }],
  ['org', { SearchBy: 'UserName' }, { SearchBy: 'UserName', SearchParam: '', Flag: '' }],
] as const)('tells the %s report of %j', (kind, users, expected) => {
  // The `&&` keeps undefined as it is, so that the first case tests missing users and not a
  // filled-in object.
  const criteria = pathCriteria(kind, 1, '', users && { ...everybody, ...users });
  expect(criteria).toMatchObject(expected);
});

it('reads the report in the address in any case, and knows when there is none', () => {
  const kinds = [' OrgReport ', 'summaryreport', 'other', null].map(
    (type) => pathFilterPlan(type).kind,
  );
  // Spaces and case don't matter. An unknown word and a missing one both lead to the individual
  // report.
  expect(kinds).toEqual(['org', 'summary', 'individual', 'individual']);
});

it('takes a name that is still being typed, and shows the totals last', async () => {
  const { client, sent } = await openFilter('usertypeassignment');
  await client.tick('Trainee');
  await client.tick('Own staff');
  const field = client.element().querySelector<HTMLInputElement>('#path-names');
  if (!field) throw new Error('No field for names');
  // The second name contains "&" and a comma: the first must be encoded to stay within its query
  // parameter, and the second shows why names aren't joined with commas.
  for (const name of ['Safe', 'R&D, basics']) {
    await client.fill(field, name);
    field.dispatchEvent(new Event('blur'));
  }
  await client.click('View Report');
  const url = sent(report.getUserTypeWiseAssignmentReport)?.url;
  expect(url).toContain(`&LPName=${encodeURIComponent('Safe#|#R&D, basics')}&UserType=901%2C903`);
  const rows = [...client.element().querySelectorAll('tbody tr')].map((row) =>
    [...row.querySelectorAll('td')].map(({ textContent }) => textContent.trim()),
  );
  // The same columns read "True" or "False" in the first row but keep their numbers in the last.
  // The sixth column lies beyond the types and stays a number in both.
  expect(rows).toEqual([
    ['Safe loads', 'True', 'False', 'True', 'False', '2'],
    ['Total', '1', '0', '1', '0', '2'],
  ]);
});

const text = (value: string | number) => ({ value });

it('writes "-" for nothing in the second column alone', async () => {
  const data = [
    ['Path', 'Users', 'Done'].map(text),
    ['A', 0, 0].map(text),
    [text('B'), null, null],
  ];
  // Written and read back, so the hook is tested on real cells. The head "Users" is in the second
  // column too, but isn't empty and stays.
  const [sheet] = await readSheets(await writeWorkbook([{ sheet: 'Paths', data }], dashInSecond));
  expect(sheet?.cells).toEqual([
    ['Path', 'Users', 'Done'],
    ['A', '-', '0'],
    ['B', '-', ''],
  ]);
});

it('says "True" or "False" of each type, and marks head, total and totals', () => {
  // With 2 as the totals row, row 0 is the head and row 1 the one row of data.
  const change = typeCells(2);
  const look = (value: number | undefined, row: number, column: number) => {
    const cell = change({ value }, row, column);
    return [cell.value, cell.fontWeight];
  };
  // Columns 1 and 4 are the first and last of the types, and 0 and 5 their neighbours, so both
  // ends of the range are tested. Column 5 is bold in the data row too.
  expect([0, 1, 4, 5].map((column) => look(1, 1, column))).toEqual([
    [1, undefined],
    ['True', undefined],
    ['True', undefined],
    [1, 'bold'],
  ]);
  expect(look(undefined, 1, 2)).toEqual(['False', undefined]);
  // Head and totals keep their values even in a column of types: 3 doesn't become "True", nor 0
  // "False".
  expect(look(3, 2, 2)).toEqual([3, 'bold']);
  expect(look(0, 0, 2)).toEqual([0, 'bold']);
});
