/*
 * These tests use two report pages as an admin: one mails what chosen users learn, the other shows
 * their audiences and rules. Each fills in the filters by their labels, clicks the button and then
 * checks the text on the page along with the bodies of the requests behind it.
 */
import { learningIntervention } from '#protocol/learning-path-admin/paths';
import { AdminReport } from '#protocol/reports/paths';
import { TestClient } from '#testing/test-client';
import { ExcelExportService } from '#ui/sheets/excel-export.service';

async function openReport(address: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(`reports/${address}`);
  // The requests are filtered anew at each call, so those made after the page opened are found
  // too.
  const sent = (path: string) => client.requests.filter(({ url }) => url.includes(path));
  return { client, sent };
}

it('mails all that chosen people learn', async () => {
  const { client, sent } = await openReport('interventionusers');
  await client.type('User code', 'learner');
  // The fault holds for one request: the first click fails, and the same click after closing the
  // message succeeds.
  client.world.faults.push({ path: AdminReport.liUsersReport, times: 1, status: 500, delay: 0 });
  await client.click('View Report');
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).not.toContain('You will get a link to it by e-mail');
  await client.click('Close');

  await client.click('View Report');
  expect(client.text()).toContain('You will get a link to it by e-mail');
  const request = sent(AdminReport.liUsersReport).at(-1)?.body as object;
  // Comparing entries checks the order of the first ten fields as well. `SearchValue` has a part
  // for each name in `SearchBy`, joined by `~#`: here `learner` goes with `UserCode` and `All`
  // with `Active`.
  expect(Object.entries(request).slice(0, 10)).toEqual([
    ['DomainID', String(client.tenant.domainID)],
    ['SearchBy', 'UserCode,Active'],
    ['SearchValue', 'learner~#All'],
    ['UserFieldCode', ''],
    ['UserFieldValue', ''],
    ['MasterDataIDs', ''],
    ['AudienceIDs', ''],
    ['ReportName', ''],
    ['ReportType', 'NORMAL'],
    ['TopicIDs', ''],
  ]);
  // The page sets nine fields itself and spreads sixteen empty ones after them, which makes 25.
  expect(Object.keys(request)).toHaveLength(25);
});

it('shows the audiences and the rules of people, each in a list of its own', async () => {
  const { client, sent } = await openReport('audiencerules');
  await client.tick('Region');
  await client.tick('North');
  await client.click('View Report');
  // The ticked region must not reach this search. The count below shows the effect: all accounts
  // and staff are found, not just those in the north.
  expect(sent(learningIntervention.usersList).at(-1)?.body).toMatchObject({ MasterDataIDs: '' });
  const { accounts, staff } = client.tenant;
  const { UserCodes } = sent(AdminReport.audienceRuleReport).at(-1)?.body as {
    UserCodes: string[];
  };
  expect(UserCodes).toHaveLength(accounts.length + staff.length);

  const [audiences, rules] = client.element().querySelectorAll('app-admin-grid');
  expect(audiences?.textContent).toContain('Everybody in the south');
  expect(rules?.textContent).toContain('Safety, north');
  expect(client.text()).not.toMatch(/audience code|rule code/i);
  // The export is replaced, so no file is written and the rows and the name can be read from the
  // call.
  const write = vi.spyOn(client.get(ExcelExportService), 'exportAsExcelFile').mockResolvedValue();
  await client.click('Download');
  const [rows, name] = write.mock.calls[0] ?? [];
  expect(name).toBe('Audiences');
  // `AudienceCode` is not among the keys, since the page removes it before the rows reach the
  // list.
  expect(Object.keys(rows?.[0] ?? {})).toEqual(['UserCode', 'UserName', 'AudienceName']);

  await client.click('Back to the search');
  expect(client.element().querySelector('app-admin-grid')).toBeNull();
});

it('says that there is nobody without audiences, and shows no rules then', async () => {
  const { client, sent } = await openReport('audiencerules');
  await client.type('User code', 'locked');
  await client.click('View Report');
  expect(client.text()).toContain('No user matches this search');
  expect(client.text()).not.toContain('Safety, north');
  await client.type('User code', 'nobody at all');
  await client.click('View Report');
  // Although no user was found, the report is still asked for, with an empty list of codes.
  expect(sent(AdminReport.audienceRuleReport).at(-1)?.body).toEqual({ UserCodes: [] });
  expect(client.element().querySelectorAll('details button:disabled')).toHaveLength(2);
});
