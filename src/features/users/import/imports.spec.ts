/*
 * Plays a user on the two import pages against the demo server and checks page text, recorded
 * requests and stored accounts. openImport hands out helpers bound to one client, so chosen files,
 * planted faults and counted requests belong to the same session. The user import shows its file
 * field after a user type is chosen and uploads on a button press, while the history import sends
 * a file as soon as it is chosen. Faults and spies have to be in place before the request they are
 * meant for. Results of an upload are mostly polled, because the reply can arrive after the action
 * has settled.
 */
import { of } from 'rxjs';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { workbook } from '#demo-server/workbook';
import { common } from '#protocol/tenant-settings/paths';
import { historicalDataImport, UserImport } from '#protocol/users/paths';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';
import { UserImportService } from '../user-import.service';
import { HistoricalDataImportService } from './historical-data-import.service';

/**
 * Opens the page as admin, who may edit, so that a file field can appear at all. The helpers look
 * at live state: sent filters the requests made up to the moment of the call, so call it again
 * after a new upload.
 */
async function openImport(address: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(address);
  const choose = async (rows: readonly (readonly string[])[], name = 'users.xlsx') => {
    // Looked up on each call, because the page may have drawn the field anew. Where no field is
    // shown this is null and the next steps throw, so the user import tests choose a type first.
    const field = client.element().querySelector('[type=file]') as HTMLInputElement;
    // In browsers, too, a file that is chosen again is a new object with the time of the old one.
    const file = new File([new Uint8Array(workbook('Users', rows))], name, { lastModified: 1 });
    // A script can't assign a plain array to files, so the property is defined on the element
    // itself. Without configurable, a second choose on the same element would throw.
    Object.defineProperty(field, 'files', { value: [file], configurable: true });
    field.dispatchEvent(new Event('change'));
    await client.settle();
  };
  const sent = (path: string) => client.requests.filter(({ url }) => url.includes(path));
  const person = (email: string) =>
    client.tenant.accounts.find((account) => account.person.Email === email);
  return { client, choose, sent, person };
}

it.each(['users/import', 'users/historicaldata'])(
  'takes no file at %s from whoever may only view',
  async (address) => {
    const client = new TestClient({ user: 'viewer' });
    await client.openEntry(address);
    expect(client.text()).toContain('may view this, but not change it');
    expect(client.element().querySelector('[type=file]')).toBeNull();
  },
);

/**
 * The rows below fill their cells in this order. Messages count this heading as row 1, so the
 * first person is row 2.
 */
const head = ['Full Name', 'Email ID', 'Mobile Number', 'Password', 'Region', 'Department', 'City'];

it('imports users, and says why rows are left out', async () => {
  const { client, choose, sent, person } = await openImport('users/import');
  expect(client.element().querySelector('[type=file]')).toBeNull();
  await client.choose('userType', 'User');
  expect(warnsOfLoss()).toBe(false);
  // One good row and three with a single fault each: no address, an unknown region, and letters in
  // the phone number. The good one has to be added despite the others.
  await choose([
    head,
    ['Edda Maas', 'edda@example.com', '+31612345678', 'Quay-2026', 'South', 'Yard', 'Newport'],
    ['Nobody', '', '0612345678', 'Quay-2026', 'North', 'Yard', ''],
    ['Lost', 'lost@example.com', '0612345678', 'Quay-2026', 'Atlantis', 'Yard', ''],
    ['Mute', 'mute@example.com', '+31 reception', 'Quay-2026', 'North', 'Yard', ''],
  ]);
  const path = UserImport.uploadUserImportExcel;
  // The first upload gets a 500 and the next one passes. The second click sends the same file
  // without choosing it again, which works because the step keeps its file after a failure.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Import the users');
  expect(client.text()).toContain('Something went wrong');
  await client.click('Import the users');
  await expect.poll(() => client.text()).toContain('Users added: 1');
  expect(client.text()).toContain('Row 3: "Email ID" is missing or no address');
  expect(client.text()).toContain('Row 4: "Atlantis" is no value of "Region"');
  expect(client.text()).toContain('Row 5: "Mobile Number" may contain only digits');
  const ids = person('edda@example.com')?.person.UserMasters.map(
    (row) => row.Ref_UserMasterData_ID,
  );
  expect(ids).toContain(291); // one of two values called "Newport": the one in the south
  // Index 1 is the retry, as index 0 got the 500. The pattern ends with $, so nothing may follow
  // the two flags.
  expect(sent(path)[1]?.url).toMatch(
    /UserType=User&IsMasterDataCode=false&IsIncrementalData=false$/,
  );
});

it('tells no success of a sheet without a good row', async () => {
  const { client, choose } = await openImport('users/import');
  await client.choose('userType', 'User');
  await choose([head, ['Nobody', '', '0612345678', 'Quay-2026', 'North', 'Yard', '']]);
  await client.click('Import the users');
  await expect.poll(() => client.text()).toContain('Row 2: "Email ID" is missing');
  expect(client.text()).not.toContain('Users added');
});

it('takes an answer that counts nobody for a refusal', async () => {
  const { client, choose } = await openImport('users/import');
  // This reply has none of Added, Modified and Refused, which the component takes for a refusal of
  // the whole file. The cast is needed because the reply doesn't have the type that the mocked
  // method declares.
  const refusal = { key: 0, Value: 'Input file is not proper!!' } as unknown as string;
  vi.spyOn(client.get(UserImportService), 'uploadUserImportExcel').mockReturnValue(of(refusal));
  await client.choose('userType', 'User');
  await choose([head]);
  await client.click('Import the users');
  await expect.poll(() => client.text()).toContain('The file can’t be read');
  expect(client.text()).not.toContain('Users added');
});

// With existing values kept, an empty cell leaves the stored number alone. Without that, the
// number in the sheet replaces it.
it.each([
  [true, '+31 6 555 0101'],
  [false, ''],
])('keeps what an empty cell doesn’t tell: %s', async (isIncremental, kept) => {
  const { client, choose, person } = await openImport('users/import');
  const learner = client.tenant.accounts[0];
  if (!learner) throw new Error('Nobody is there');
  const address = learner.person.Email;
  learner.person = { ...learner.person, MobileNumber: '+31 6 555 0101' };
  await client.choose('userType', 'User');
  if (isIncremental) await client.tick('Keep existing values');
  // The incremental run leaves the cell empty and expects the old number. The full run fills it
  // in, and as kept is then empty, the check below falls back to 0612345678.
  const mobile = isIncremental ? '' : '0612345678';
  await choose([head, ['Ana L', address, mobile, '', 'South', 'Yard', '']]);
  await client.click('Import the users');
  await expect.poll(() => client.text()).toContain('changed: 1');
  const { person: now, password } = person(address) ?? {};
  expect(now?.MobileNumber).toBe(kept || '0612345678');
  // The City cell is empty in both runs: the incremental one leaves Rotterdam with the account,
  // the full one takes it away.
  expect(now?.UserMasters.some((row) => row.UserMasterData_Name === 'Rotterdam')).toBe(
    isIncremental,
  );
  expect(password).toBe(learner.password);
});

it('imports history that was chosen before the rights were there as soon as they are', async () => {
  const client = new TestClient({ user: 'admin' });
  const path = common.getUserMenuRoles;
  // Holds back the reply about the rights for 300 ms, so that the file is chosen while they are
  // still unknown.
  client.world.faults.push({ path, times: 1, status: 200, delay: 300 });
  // Not awaited here, since opening would otherwise be over before the test could choose a file.
  const isOpen = client.openEntry('users/historicaldata');
  await expect.poll(() => client.element().querySelector('[type=file]')).not.toBeNull();
  // The content is no workbook, so the message that it can't be read shows that the waiting file
  // was sent after all.
  await chooseFile(client, new File(['a'], 'old.xlsx'));
  await isOpen;
  expect(client.text()).toContain('The file can’t be read');
});

it('asks before it sends history a second time that may be there already', async () => {
  const { client, choose, sent } = await openImport('users/historicaldata');
  const path = historicalDataImport.uploadUserCourseHistoricalData;
  // A 504 doesn't tell whether the rows were stored, so the page has to treat this file as
  // possibly imported.
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  const rows = [['User code', 'Course name', 'Score', 'Completed on']];
  await choose(rows, 'old.xlsx');
  await expect.poll(() => client.text()).toContain('it may still have worked');
  // A file with another name is sent without a question, which makes two requests. Only the
  // doubtful file needs an answer first.
  await choose(rows, 'other.xlsx');
  await expect.poll(() => sent(path)).toHaveLength(2);
  await client.settle();

  void choose(rows, 'old.xlsx'); // ends when the question is answered
  await expect.poll(() => client.text()).toContain('Do it again?');
  await client.click('Cancel');
  // Still the 504 and other.xlsx: after Cancel, no third upload has left.
  expect(sent(path)).toHaveLength(2);
});

it('imports history of the chosen kind at once, also twice from one file name', async () => {
  const { client, choose, sent } = await openImport('users/historicaldata');
  // A clear refusal leaves no doubt about what was stored, so the same name may be sent again
  // below without a question.
  await choose([['Wrong', 'Sheet']], 'old.xlsx');
  await expect.poll(() => client.text()).toContain('The file can’t be read');
  const rows = [['User code', 'Course name', 'Score', 'Completed on']];
  await choose([...rows, ['manager', 'Lift with your legs', '81', '2024-05-17']], 'old.xlsx');
  await expect.poll(() => client.text()).toContain('The history was imported');
  const attempts = [...attemptsOf(client.tenant).values()];
  // The sheet's 2024-05-17 is stored as 17/05/2024, and the score 81 as a number.
  expect(attempts).toContainEqual(expect.objectContaining({ score: 81, completed: '17/05/2024' }));

  await client.tick('Assessments');
  expect(warnsOfLoss()).toBe(false);
  await choose([
    ['User code', 'Assessment name', 'Score', 'Completed on'],
    ['manager', 'Knots', '70', '2024-05-17'],
  ]);
  await client.settle();
  // Takes the rest of the address after ModuleType=, so the comparison also fails if another
  // parameter follows. The refused sheet counts too, hence Elearn twice before Assessment.
  const kinds = sent(historicalDataImport.uploadUserCourseHistoricalData).map(
    ({ url }) => url.split('ModuleType=')[1],
  );
  expect(kinds).toEqual(['Elearn', 'Elearn', 'Assessment']);
});

// An empty object counts as success, and so does key 1, even with a text in Value. Key 0 is a
// refusal of the file, and null is an error.
it.each([
  [{}, 'The history was imported'],
  [{ key: 1, Value: '/Uploads/Not attended.xlsx' }, 'The history was imported'],
  [{ key: 0, Value: 'Upload failed' }, 'The file can’t be read'],
  [null, 'Something went wrong'],
])('takes the reply %j for "%s"', async (reply, told) => {
  const { client, choose } = await openImport('users/historicaldata');
  const service = client.get(HistoricalDataImportService);
  vi.spyOn(service, 'uploadUserCourseHistoricalData').mockReturnValue(of(reply));
  await choose([['Any', 'Sheet']]);
  await expect.poll(() => client.text()).toContain(told);
});
