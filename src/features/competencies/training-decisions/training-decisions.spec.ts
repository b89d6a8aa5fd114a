/*
 * Tests the import and export of training decisions, first by themselves and then through the
 * page. The early tests call decisionsIn, decisionNews and decisionWorkbook directly with small
 * rows. The later ones open the report, upload a workbook built in memory, and check the messages,
 * the request and what the demo server has stored. A fault and a mocked service bring about lost
 * and unusual answers.
 */
import { of } from 'rxjs';
import { LnaService } from '#data/competencies/lna.service';
import { needsOf } from '#demo-server/subjects/competencies/training-requests';
import { workbook } from '#demo-server/workbook';
import { LNA } from '#protocol/competencies/paths';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';
import { readSheets } from '#ui/sheets/read-sheets';
import { writeWorkbook } from '#ui/sheets/sheets';
import { decisionColumns, decisionNews, decisionsIn } from './decision-sheet';
import { decisionWorkbook } from './decision-workbook';

/**
 * A row that passes the checks; the cases below spoil single fields of it.
 */
const row = { UserCode: 'learner', TrainingName: 'Knots', Status: 'Accept', Remark: 'Now' };
const needed = 'These fields UserCode,TrainingName,Status and Remark are mandatory.';

// Rows count from 2, so the second and third are 3 and 4. In the second case the status "x" gets
// no mention, because missing fields end the check before the statuses are looked at.
it.each([
  [[], `Row Number 0.\n${needed}`],
  [
    [row, { ...row, Remark: ' ' }, { ...row, Status: 'x', UserCode: undefined }],
    `Row Number 3 | 4.\n${needed}`,
  ],
  [
    [row, { ...row, Status: 'Later' }],
    'Row Number 3.\nStatus could be only either Accept or Reject',
  ],
  [[{ ...row, Status: ' RE JECT ' }], ''],
])('finds in %j: %s', (rows, fault) => {
  // The domain is only copied into the decisions, so any number does for the fault.
  expect(decisionsIn(rows, 7).fault).toBe(fault);
});

// In the third case the first result is accepted and gives no line, while the second must still
// get the second place, 5, and not 2.
it.each([
  [[], ['The file has been successfully uploaded']],
  [[{ Response: 'TrainingAccepted' }], ['The file has been successfully uploaded']],
  [
    [
      { Response: 'trainingaccepted' },
      { Response: 'NoMappingIsExists', TrainingName: 'Part-time' },
    ],
    ['Row No 5.\u00a0Parttime is not mapped with the Role.'],
  ],
  [[{ Response: 'User left' }], ['Row No 2.\u00a0User left']],
])('says of the reply %j: %j', (reply, texts) => {
  // With no decisions given, the name of a training can come only from the reply.
  const told = decisionNews(reply, { places: [2, 5], training: [] });
  expect(told.map(({ text }) => text)).toEqual(texts);
});

it('exports what it takes back once somebody has decided on every row', async () => {
  // Takes Status and Remark out and puts them back as single spaces, the way the page prepares its
  // rows. ReportType stands first here to show that the export moves it behind the import's
  // columns.
  const { Remark: _, Status: __, ...assigned } = row;
  const rows = [{ ReportType: 'Self', ...assigned, Status: ' ', Remark: ' ' }];
  const [sheet] = await readSheets(await writeWorkbook([decisionWorkbook(rows)]));
  expect(sheet?.cells[0]).toEqual([...decisionColumns, 'ReportType']);
  // The blanks must survive writing and reading and then count as missing, so an untouched export
  // is refused at its first row, number 2.
  expect(decisionsIn(sheet?.rows ?? [], 7).fault).toContain('Row Number 2.');
});

/**
 * The headings are put on top here, so each row has to list its cells in the order of
 * decisionColumns. The answer may come after this returns, which is why the tests poll for it.
 */
async function upload(client: TestClient, rows: readonly string[][]) {
  const bytes = workbook('Decisions', [[...decisionColumns], ...rows]);
  await chooseFile(client, new File([new Uint8Array(bytes)], 'decisions.xlsx'));
  await client.click('Upload the decisions');
}

it('decides on requests by a sheet, and shows what is left', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('lna/report');
  expect(client.text()).toMatch(/Requests to decide on 1 .*Charts and compasses/);
  // One row that can be accepted and one for a training without a mapping: the first must be
  // stored although the second is refused.
  await upload(client, [
    ['learner', 'Charts and compasses', ' ACCEPT ', 'From May'],
    ['learner', 'Mooring lines', 'Reject', 'Too early'],
  ]);
  await expect.poll(() => client.text()).toContain('Mooring lines is not mapped with the Role.');
  await client.settle();
  const sent = client.requests.find(({ url }) => url.endsWith(LNA.PostTrainingAcceptanceExcel));
  // Comparing the entries as a list checks the order of the fields too, which toEqual ignores for
  // objects. It also shows that the status leaves as typed, spaces included.
  expect(Object.entries((sent?.body as { training: object[] }).training[0] ?? {})).toEqual([
    ['DomainID', 20184],
    ['UserCode', 'learner'],
    ['TrainingName', 'Charts and compasses'],
    ['AdminStatus', ' ACCEPT '],
    ['AdminRemark', 'From May'],
    ['ManagerStatus', ''],
    ['ManagerRemark', ''],
  ]);
  expect(client.text()).toContain('Nothing waits for a decision');
  expect(needsOf(client.tenant).requests[0]?.decision.status).toBe('Accepted');
});

it('shows which decisions are stored when their answer got lost', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('lna/report');
  const path = LNA.PostTrainingAcceptanceExcel;
  // With acts set, the server carries out the request and still answers 503. The page can learn of
  // the stored decision only by loading the report again.
  client.world.faults.push({ path, times: 1, status: 503, acts: true, delay: 0 });
  await upload(client, [['learner', 'Charts and compasses', 'Accept', 'From May']]);
  await expect.poll(() => client.text()).toContain('Decisions: No answer came, but it may');
  await expect.poll(() => client.text()).toContain('Nothing waits for a decision');
});

// The reason may come as a plain text or under Message; an answer with neither gets the general
// words.
it.each<[unknown, string]>([
  ['Session expired', 'Session expired'],
  [{ Message: 'Session expired' }, 'Session expired'],
  [{}, 'Something went wrong'],
])('gives the server’s reason for the whole sheet: %j', async (reply, said) => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('lna/report');
  const service = client.get(LnaService);
  // Replaces the method itself, so answers of any shape reach the page; the cast to never lets
  // them past the declared type.
  vi.spyOn(service, 'postTrainingAcceptanceXlsxData').mockReturnValue(of(reply as never));
  await upload(client, [['learner', 'Charts and compasses', 'Accept', 'From May']]);
  await expect.poll(() => client.text()).toContain(`Decisions: ${said}`);
});
