/*
 * Runs the report pages against a test client, from the filter to the request, the rows, the
 * dialog and the export. `openReport` starts each test and returns the client with `sent`, which
 * looks up what was asked of the server.
 */
import { AdminReport } from '#protocol/reports/paths';
import { TestClient } from '#testing/test-client';
import { LocalizedExcelExportService } from '#ui/sheets/excel-export.service';

HTMLElement.prototype.scrollIntoView = () => undefined; // missing in the test environment

/**
 * A fault has to be in place before the page opens, since the filters may be requested right then.
 */
async function openReport(name: string, fault?: string) {
  const client = new TestClient({ user: 'admin', tenant: 'calculator', rough: false });
  if (fault) client.world.faults.push({ path: fault, times: 9, status: 500, delay: 0 });
  await client.openEntry(`reports/calculator/${name}`);
  // Gives the body of the latest request whose address ends with the path, or undefined if there
  // was none.
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.endsWith(path)).at(-1)?.body;
  return { client, sent };
}

it('narrows articles to calculators, and exports users in the order of their ticks', async () => {
  const { client, sent } = await openReport('articles');
  await client.choose('mappingCalCode', 'DRAWERS');
  await client.tick('Only those with entries');
  await client.click('View Report');
  expect(sent(AdminReport.AddedArticleInPSReport)).toMatchObject({
    ReportName: 'ADDEDARTICALPSREPORT',
    ReportType: 'NORMAL',
    CalculatorName: 'DRAWERS',
    Flag: 'Yes',
  });
  // The spy takes the place of the real export and keeps its arguments: the records first, the
  // file name third.
  const write = vi.spyOn(client.get(LocalizedExcelExportService), 'exportAsExcelFile');
  write.mockResolvedValue();
  await client.tick('Carl Keller');
  await client.tick('Dora Keller');
  await client.click('Export');
  const [rows = [], name] = write.mock.calls[0] ?? [];
  // Two ticks give three rows, because Dora Keller has two articles and each entry is exported as
  // a row of its own.
  expect(rows.map((row) => [row['FullName'], row['BOM Article No.']])).toEqual([
    ['Carl Keller', '300.00012'],
    ['Dora Keller', '100.00001'],
    ['Dora Keller', '100.00002'],
  ]);
  expect(name).toBe('ArticleInPSReportDetails');

  client
    .element()
    .querySelector<HTMLElement>('[aria-label="Show the entries: Dora Keller"]')
    ?.click();
  await client.settle();
  expect(client.element().querySelector('dialog')?.textContent).toContain('100.00002');
});

it('tells who opened calculators on which devices, also when the filters don’t load', async () => {
  // Requests for the filters fail with status 500 here, yet the report must still be asked for and
  // shown.
  const { client, sent } = await openReport('access', AdminReport.ReportFilter);
  await client.choose('platforms', 'ios');
  await client.tick('Android');
  await client.click('View Report');
  const request = sent(AdminReport.UserAccessReport);
  // The platforms are joined in the order of the component's list, where ios comes before Android.
  expect(request).toMatchObject({ platformType: 'ios,Android', Flag: 'All' });
  expect(request).toHaveProperty('REF_USER_ID');
  expect(client.text()).toContain('Carl Keller');

  client
    .element()
    .querySelector<HTMLElement>('[aria-label="Show the entries: Carl Keller"]')
    ?.click();
  await client.settle();
  // The pattern accepts any day with the year last, so the test doesn't depend on a certain date.
  expect(client.element().querySelector('dialog')?.textContent).toMatch(/\d\d\/\d\d\/\d{4}/);
});
