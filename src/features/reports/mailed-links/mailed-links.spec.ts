/*
 * Tests the pages behind mailed links against the demo server. `followMail` orders a report as an
 * admin, takes the link out of the newest mail and opens it in the same client, which has no user
 * signed in. Other tests open made-up links or let the server fail once.
 */
import { answerPage } from '#demo-server/answer-page';
import { AdminReport, downloadReportFile } from '#protocol/reports/paths';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { readSheets } from '#ui/sheets/read-sheets';

/** Opens the link from the newest mail in a new browser, without any stored data. */
async function followMail(api: 'ElearnReports' | 'couponCodeReport') {
  const client = new TestClient();
  const { world } = client;
  signedCalls(world, 'b2b', 'admin')('POST', AdminReport[api], { ReportName: 'QUAY' });
  // Takes the first link in the mail. Without one, `link` is "" and `new URL` throws, so the test
  // stops here.
  const [, link = ''] = /href="([^"]+)"/.exec(world.outbox.at(-1)?.body ?? '') ?? [];
  await client.open(new URL(link).pathname);
  return client;
}

it('offers the file of a report when the browser opens no window', async () => {
  // `window.open` returns null when a browser blocks the window, so the page has to offer its own
  // link.
  vi.spyOn(window, 'open').mockReturnValue(null);
  const client = await followMail('ElearnReports');
  const url = client.element().querySelector<HTMLAnchorElement>('a.ant-btn')?.href ?? '';
  const file = answerPage(client.world, { method: 'GET', url, headers: {}, body: '' });
  const [sheet] = await readSheets(new Blob([(file?.bytes ?? '') as BlobPart]));
  expect(sheet?.name).toBe('QUAY');
  expect(sheet?.cells[0]).toContain('CourseName');
  const asked = client.requests.find(({ url }) =>
    url.includes(downloadReportFile.ReportFilePathDownload),
  );
  // The "&" ends the number, so that domain 12 wouldn't pass for 1.
  expect(asked?.url).toContain(`Ref_Domain_ID=${client.tenant.domainID}&`);
});

// The first id decodes well and is left to the server to refuse. The other two hold characters
// outside Base64, "€" once the address is decoded and "*", so they become "".
it.each([
  ['reportdownload', btoa('2019-old-link'), 'Link Expired'],
  ['reportdownload', '%E2%82%AC', 'Link Expired'],
  ['importdownload', 'cut*off', 'Download link expired.'],
])('says that the link %s/%s is of no use', async (page, id, text) => {
  const client = new TestClient();
  await client.open(`/${page}/${id}`);
  expect(client.text()).toContain(text);
  expect(client.text()).not.toContain('Please wait');
});

it('offers another try when the server fails', async () => {
  const client = new TestClient();
  const path = downloadReportFile.ReportFilePathDownload;
  // The fault strikes once, so the second try gets the server's real answer.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.open(`/reportdownload/${btoa('2019-old-link')}`);
  await client.click('Try again');
  expect(client.text()).toContain('Link Expired');
});

it('opens an exported file for whom it belongs to, and mails the password', async () => {
  const client = await followMail('couponCodeReport');
  const replace = vi.fn();
  vi.spyOn(window, 'open').mockReturnValue({ close: vi.fn(), location: { replace } } as never);
  await client.type('E-mail address', 'somebody+else@harbour.example');
  await client.click('Download');
  expect(client.text()).toContain('User Not found!');
  expect(replace).not.toHaveBeenCalled();

  await client.type('E-mail address', 'ines.moreau@harbour.example');
  await client.click('Download');
  expect(replace).toHaveBeenCalledWith(expect.stringContaining('/Download/Reports/'));
  expect(client.text()).toContain('The password of the file was sent');
  expect(client.world.outbox.at(-1)?.subject).toBe('Password of your file');
});
