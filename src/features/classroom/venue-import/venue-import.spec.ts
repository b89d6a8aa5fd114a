/*
 * Checks the import of venues at two levels: `venuesIn` alone with plain rows, and then the whole
 * page with a workbook built in memory. Both start from `right`, a row that passes every rule, and
 * `wrong` copies it with some cells changed, so a fault can come only from the change.
 */
import { utils, write } from '@e965/xlsx';
import { roomsOf } from '#demo-server/subjects/classroom/venues';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { chooseFile } from '#testing/choose-file';
import { processorTime } from '#testing/processor-time';
import { TestClient } from '#testing/test-client';
import { venuesIn } from './venue-sheet';

/**
 * The values use the freedom that the rules give: a space in the name, dots and a dash in the
 * address, and signs between the digits of the phone number.
 */
const right = {
  'Venue Name': 'Old Mill',
  'Seating Capacity': '14',
  Email: 'jo.smit-k@mail.example.co',
  Phone: '+31-10/55(5)',
  'Venue Detail Name': 'attic',
  'Contact Person': 'Jo Smit',
  Address: 'Mill Lane 2',
  Company: 'Port Training',
};
const wrong = (change: Partial<typeof right>) => ({ ...right, ...change });

it.each([
  [[right], undefined, undefined],
  [[], 'Row No : 0\nAll fields are mandatory.', undefined],
  [
    [wrong({ Phone: '' }), right, right, wrong({ Company: ' ' })],
    'Row No : 1 | 4\nAll fields are mandatory.',
    undefined,
  ],
  [[right, wrong({ 'Venue Name': 'Old-Mill' })], 'Please fill only alphabets in Venue Name !!', 2],
  ...['0', '-5', '05'].map((seats) => [
    [wrong({ 'Seating Capacity': seats })],
    'Seating capacity cannot be zero or negative !!',
    1,
  ]),
  [[wrong({ 'Seating Capacity': '25 seats' })], undefined, undefined],
  ...['jo', 'jo@example', 'jo@port.info', 'jo..k@a.nl'].map((Email) => [
    [wrong({ Email })],
    'Email ID is Invalid !!',
    1,
  ]),
  [[wrong({ Phone: '010 555' })], 'Only Numeric values allowed in phone numbers !!', 1],
] as [object[], string | undefined, number | undefined][])(
  'says about %j: %s',
  (rows, fault, row) => {
    const { fault: told, ...more } = venuesIn(rows as Parameters<typeof venuesIn>[0]);
    expect(told).toBe(fault);
    // The row is compared only where a fault is expected; otherwise the result holds venues
    // instead.
    if (fault) expect('row' in more ? more.row : undefined).toBe(row);
  },
);

it('is done at once with a long text that is no address', () => {
  // About 32,000 characters that fit the pattern until the final '!'. A pattern that tried many
  // ways to split them would take far longer than the limit.
  const Email = `a@${'b.'.repeat(16_000)}!`;
  const time = processorTime(() => {
    expect(venuesIn([wrong({ Email })]).fault).toBe('Email ID is Invalid !!');
  });
  expect(time).toBeLessThan(200);
});

it('sends the rows of right sheets, and tells of every row that was refused', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('venueimport');
  await client.click('Add the venues');
  expect(client.text()).toContain('You did not select xlsx file.');
  const book = utils.book_new();
  // This room passes the sheet's rules, but the demo server already has it, so the refusal must
  // come from there.
  const taken = wrong({ 'Venue Name': 'Gatehouse', 'Venue Detail Name': 'room 1' });
  const sheets = {
    Ours: [right, taken, wrong({ 'Venue Detail Name': 'cellar' })],
    Theirs: [wrong({ Phone: 'none' })],
  };
  for (const [name, rows] of Object.entries(sheets))
    utils.book_append_sheet(book, utils.json_to_sheet(rows), name);
  const bytes = write(book, { type: 'array', bookType: 'xlsx' }) as ArrayBuffer;
  await chooseFile(client, new File([bytes], 'venues.xlsx'));
  const count = roomsOf(client.tenant).length;

  await client.click('Add the venues');
  // Reading the file and sending go on after the click, so this waits. The result's lines come
  // together, so the checks after it needn't.
  await expect.poll(() => client.text()).toContain('Ours, row 2: Venue Detail Already Exists');
  expect(client.text()).toContain('Theirs, row 1: Only Numeric values allowed in phone numbers !!');
  expect(client.text()).toContain('Venues added: 2');
  expect(roomsOf(client.tenant)).toHaveLength(count + 2);
  const sent = client.requests.filter(
    ({ method, url }) => method === 'POST' && url.endsWith(paths.venueListDetails),
  );
  // Three rows of the first sheet are sent, the refused one included, and none of the second
  // sheet.
  expect(sent).toHaveLength(3);
  // Checks the order of the fields too. The capacity stays text, as in the cell, and the domain is
  // added last.
  expect(Object.entries(sent[0]?.body as object)).toEqual([
    ['name', 'Old Mill'],
    ['detailName', 'attic'],
    ['capacity', '14'],
    ['contactPerson', 'Jo Smit'],
    ['phone', '+31-10/55(5)'],
    ['email', 'jo.smit-k@mail.example.co'],
    ['address', 'Mill Lane 2'],
    ['company', 'Port Training'],
    ['domainID', 20184],
  ]);
});
