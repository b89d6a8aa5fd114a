/*
 * Tests the sheet check by itself, then the whole page against the demo server. The page tests
 * build a real workbook, choose it, press the button and wait for the result lines. They look at
 * what the user is told and also at which requests were sent.
 */
import { frameworkOf } from '#demo-server/subjects/competencies/framework';
import { workbook } from '#demo-server/workbook';
import { competency } from '#protocol/competencies/paths';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';
import { frameworkIn } from './framework-sheet';

const sound = {
  Competency_Type: 'On the quay',
  Competency_Name: 'Rigging',
  Proficiency_Name: 'Knows',
  Alias_Name: 'Beginner',
  Sequence: '1',
  Proficiency_Description: 'Ties knots',
  Is_Active: 'TRUE',
};
const letters = 'Please fill only alphabets in Competency Name!!';
const truth = 'Please fill only boolean values in Is Active field !!';

// These rows have no number of their own, so they count from 1, and the empty ones are 1 and 3.
// Sequences are compared as text, which makes "1" and "01" different. Two rows that both lack a
// sequence are reported as duplicates, because that check runs before the one for missing fields.
it.each([
  [[], ['Please upload valid Excel with only one Sheet.', 'Row No : 0\nAll fields are mandatory.']],
  [
    [{ Other: 'x' }, sound, { Other: 'y' }],
    ['Please upload valid Excel with only one Sheet.', 'Row No : 1 | 3\nAll fields are mandatory.'],
  ],
  [[{ ...sound, Competency_Name: 'Rigging 2' }], [letters]],
  [[{ ...sound, Competency_Name: 'Réparer' }], [letters]],
  [[{ ...sound, Competency_Name: undefined }], ['EXCELDATAINVALID']],
  [[{ ...sound, Is_Active: 'true' }], [truth]],
  [[sound, { ...sound, Sequence: '01' }], []],
  [[sound, { ...sound, Competency_Name: 'Mooring' }], ['sequence number is duplicate']],
  [
    [
      { ...sound, Sequence: undefined },
      { ...sound, Sequence: undefined },
    ],
    ['sequence number is duplicate'],
  ],
  [[{ ...sound, Alias_Name: undefined }], ['EXCELDATAINVALID']],
])('finds in %j: %j', (rows, faults) => {
  expect(frameworkIn(rows).faults.map(({ text }) => text)).toEqual(faults);
});

const columns = Object.keys(sound);
/**
 * Changes replace values in place and keep the order of the keys, so the cells stay under their
 * columns.
 */
const rowOf = (changes: Partial<typeof sound>) => Object.values({ ...sound, ...changes });

/**
 * Returns after the first result line has appeared. The helpers it hands back look at the page and
 * the requests anew on each call, so they can be polled.
 */
async function take(...sheets: [string, string[][]][]) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('competency/import');
  const [[name, rows] = ['', []], ...others] = sheets;
  const bytes = workbook(name, rows, ...others);
  await chooseFile(client, new File([new Uint8Array(bytes)], 'framework.xlsx'));
  await client.click('Import the competencies');
  await expect.poll(() => client.element().querySelector('app-message-lines li')).toBeTruthy();
  const told = (kind: string) =>
    client.element().querySelector(`app-message-lines .ant-alert-${kind}`)?.textContent ?? '';
  const sent = () =>
    client.requests.filter(({ url }) => url.endsWith(competency.importCompetencyProficiency));
  return { client, sent, told };
}

it('takes a sound sheet, and tells which row of another one is wrong', async () => {
  // The header is row 1 and the blank line row 2, so the faulty row must be reported as 3, not 2.
  const { client, sent, told } = await take(
    ['Wrong', [columns, [], rowOf({ Competency_Name: 'Rigging 2' })]],
    ['Sound', [columns, rowOf({}), rowOf({ Competency_Name: 'Lifting', Sequence: '2' })]],
  );
  expect(told('error')).toContain(`Wrong, row 3: ${letters}`);
  expect(told('success')).toContain('Sound: Competencies imported successfully');
  expect(client.element().querySelector('app-modal')?.textContent).toContain('Wrong, row 3');
  // Exactly one request: the faulty sheet sends nothing and doesn't hold back the other.
  expect(sent().map(({ body }) => body)).toEqual([
    {
      JsonImportData: JSON.stringify([
        sound,
        { ...sound, Competency_Name: 'Lifting', Sequence: '2' },
      ]),
      Ref_Domain_ID: '20184',
    },
  ]);
  const { competencies } = frameworkOf(client.tenant);
  expect(competencies.filter(({ Competency_Name }) => Competency_Name === 'Lifting')).toHaveLength(
    1,
  );
  expect(competencies.at(-1)).toMatchObject({ Competency_Name: 'Rigging' });
});

it('says as a refusal what the server doesn’t take', async () => {
  // The sheet check lets "first" through, since it only looks for missing or repeated sequences.
  // The refusal is the server's.
  const { told } = await take(['Sheet', [columns, rowOf({ Sequence: 'first' })]]);
  expect(told('error')).toContain('Sheet: Sequence "first" is no number');
  expect(told('success')).toBe('');
});

it('keeps the file, so that it can be taken in again', async () => {
  const { client, sent, told } = await take(['Sheet', [columns, rowOf({})]]);
  expect(sent()).toHaveLength(1);
  // Pressed again without choosing a file. A second request proves that the first run left the
  // file in place.
  await client.click('Import the competencies');
  await expect.poll(() => sent().length).toBe(2);
  await expect.poll(() => told('success')).toContain('imported successfully');
});
