/*
 * Tests the upload of a spreadsheet that maps trainings to people and positions. The first tests
 * call the functions that check rows and word the server's replies. The later ones build real
 * workbooks, upload them through the page and look at the requests and messages. Row numbers in
 * the messages are those a user sees in the spreadsheet, which the tests check with headings and
 * blank rows in place.
 */
import { utils, write } from '@e965/xlsx';
import { answerPage } from '#demo-server/answer-page';
import { LNA } from '#protocol/competencies/paths';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';
import { mappingNews, positionTrainingsIn } from './position-sheet';

const row = { User_Code: 'learner', Position_Code: 'POS-501', 'Training Name': 'Berth plans' };
const needed = 'These fields User_Code,Position_Code and Training Name are mandatory.';

// Row 1 holds the headings, so the entries at index 1 and 3 are reported as rows 3 and 5. An empty
// sheet gives row 0. A User_Code of 0 counts as filled in, so a mere check for falsy values would
// fail here.
it.each([
  [[], `Row No 0.\n${needed}`],
  [[row, { ...row, 'Training Name': undefined }, row, { Other: 1 }], `Row No 3 | 5.\n${needed}`],
  [[{ ...row, User_Code: 0 }], ''],
])('finds in %j: %s', (rows, fault) => {
  expect(positionTrainingsIn(rows, 7).fault).toBe(fault);
});

const mapped = { Response: 'Training Assing successfully!!', PositionCode: '-', TrainingName: '-' };

// Replies are matched by position with the row numbers 2, 4 and 6, so the third reply speaks of
// row 6. A "-" stands for no text, and a reply of nothing else gets the general message. Rows that
// went well share one line, which is left out once another row has failed.
it.each([
  [[mapped, mapped], ['Role and Training mapped Successfully.']],
  [[mapped, mapped, { Response: 'No such user' }], ['Row No 6.\u00a0No such user']],
  [
    [mapped, { Response: '-', PositionCode: '-', TrainingName: 'Lifting, part-time' }],
    ['Row No 4.\u00a0Lifting parttime'],
  ],
  [[{ Response: '-', PositionCode: 'P7', TrainingName: 'Knots' }], ['Row No 2.\u00a0P7\nKnots']],
  [
    [{ Response: '-', PositionCode: '-', TrainingName: '-' }],
    ['Row No 2.\u00a0Something went wrong!!'],
  ],
])('says of the reply %j: %j', (reply, texts) => {
  expect(mappingNews(reply, [2, 4, 6]).map(({ text }) => text)).toEqual(texts);
});

/**
 * Builds a workbook with one sheet per entry, uploads it as an admin and waits for the first
 * message line. Rows are given as arrays of cells, the headings first.
 */
async function upload(sheets: Readonly<Record<string, readonly unknown[][]>>) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('lna/uploadmapping');
  const book = utils.book_new();
  for (const [name, rows] of Object.entries(sheets))
    utils.book_append_sheet(book, utils.aoa_to_sheet(rows as unknown[][]), name);
  const bytes = write(book, { type: 'array', bookType: 'xlsx' }) as ArrayBuffer;
  await chooseFile(client, new File([bytes], 'mapping.xlsx'));
  await client.click('Upload');
  await expect.poll(() => client.element().querySelector('app-message-lines li')).toBeTruthy();
  return client;
}

it('sends each sound sheet by itself, with numbers as numbers, and tells of them all', async () => {
  // The empty second row must neither be sent nor shift the count: the faulty entries below it are
  // still reported as row 3.
  const client = await upload({
    Wrong: [Object.keys(row), [], ['learner', 'POS-501']],
    Sound: [Object.keys(row), Object.values(row)],
    Unknown: [Object.keys(row), [], [4711, 'POS-501', 'Berth plans']],
  });
  const { domainID } = client.tenant;
  const sent = client.requests.filter(({ url }) => url.endsWith(LNA.PostXlsxData));
  const record = { DomainID: domainID, PositionCode: 'POS-501', TrainingName: 'Berth plans' };
  // The sheet with a fault is held back, and the other two go out in separate requests. The code
  // 4711 must stay a number, as it was in its cell.
  expect(sent.map(({ body }) => body)).toEqual([
    { training: [{ ...record, ZonalCode: 'learner' }] },
    { training: [{ ...record, ZonalCode: 4711 }] },
  ]);
  expect(client.text()).toContain(`Wrong: Row No 3. ${needed}`);
  expect(client.text()).toContain('Sound: Role and Training mapped Successfully.');
  expect(client.text()).toContain('Unknown: Row No 3. Nobody has the code "4711"');
  expect(client.text()).toContain('mapping.xlsx'); // the file stays chosen, to be sent again
});

it('takes the template that it offers', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('lna/uploadmapping');
  const url = client.element().querySelector<HTMLAnchorElement>('#UploadPanel a')?.href ?? '';
  // The demo server answers for the very address in the page's link, so the test fails if the link
  // and the offered file drift apart.
  const template = answerPage(client.world, { method: 'GET', url, headers: {}, body: '' });
  await chooseFile(client, new File([new Uint8Array(template?.bytes ?? [])], 'template.xlsx'));
  await client.click('Upload');
  await expect.poll(() => client.text()).toContain('Role and Training mapped Successfully.');
});

it('only checks the kind of file on the other page, and leads to this one', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('lna/questionbank');
  const field = client.element().querySelector('[type=file]') as HTMLInputElement;
  const files = [new File(['x'], 'MAPPING.XLSX')];
  // The `files` of an input can't be set to a plain array, so the property is redefined on this
  // element before the change event is sent by hand.
  Object.defineProperty(field, 'files', { value: files, configurable: true });
  field.dispatchEvent(new Event('change'));
  await expect
    .poll(() => client.text())
    .toContain('You can upload only .xlsx or .xls file templates');
  await client.click('Upload trainings for roles by spreadsheet');
  expect(client.text()).toContain('Download the codes of all positions');
});
