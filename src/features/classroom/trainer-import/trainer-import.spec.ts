/*
 * Checks the import of trainers, first the faults found in plain rows, then the whole way through
 * the page. The page tests build a real workbook, choose it as a file and click through the steps.
 * They compare what the page says with what the demo server has stored.
 */
import { trainersOf } from '#demo-server/subjects/classroom/trainers';
import { workbook } from '#demo-server/workbook';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';
import { trainersIn } from './trainer-sheet';

/**
 * Left-out values are undefined, which trainersIn treats like empty text.
 */
const row = (User_Code?: string, Authority_Name?: string) => ({ User_Code, Authority_Name });

// Rows count from 1 without the header. A code with a blank at its end is no fault here.
it.each([
  [[row('a', 'T'), row('b ', 'T')], []],
  [
    [row('', 'T'), row('b')],
    ['missing 1', 'Authority Missing at2.'],
  ],
  [[row('a', 'T'), row('b', 'T'), row('a', 'T')], ["User 'a' is duplicate in sheet."]],
  [[row('a,b', 'T')], ["'a,b' is not a valid user code at row no 1."]],
  [[row('a', 'T|U')], ["'T|U' is not a valid authority at row no 1."]],
])('finds in %j: %j', (rows, faults) => {
  const found = trainersIn(rows, (at) => `missing ${at}`);
  // Each row yields four entries, empty where there is no fault. Two good rows give eight empty
  // texts, which are dropped before comparing.
  expect(found.faults.filter(Boolean)).toEqual(faults);
});

/**
 * Adds the header row and stops after starting the check of the sheet, so a test still has to wait
 * for its result.
 */
async function openImport(...rows: string[][]) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('trainerimport');
  const bytes = workbook('Trainers', [['User_Code', 'Authority_Name'], ...rows]);
  await chooseFile(client, new File([new Uint8Array(bytes)], 'trainers.xlsx'));
  await client.click('Check the sheet');
  return client;
}

it('imports users whom the server knows, with their rights', async () => {
  const client = await openImport(['E00009', 'Editors'], ['learner', 'Editors']);
  // Polls, since the file is read asynchronously.
  await expect.poll(() => client.text()).toContain('The sheet has no mistakes.');
  await client.click('Check the users');
  await client.click('Import the trainers');
  expect(client.text()).toContain('The trainers were imported.');
  expect(
    client.requests.findLast(({ url }) => url.endsWith(paths.TrainerUsingExcel))?.body,
  ).toEqual({
    TrainerAndAuthority: 'E00009|Editors,learner|Editors',
    Ref_Domain_ID: 20184,
  });
  expect(trainersOf(client.tenant).has('learner')).toBe(true);
});

// In the first case the demo server itself refuses. In the second its answer is replaced.
it.each([
  ['Nobodies', undefined, 'Nobody was imported'], // there is no profile with this name
  ['Editors', 'The import has failed', 'The import has failed'],
])('says as a refusal what the server says of %s', async (profile, says, text) => {
  const client = await openImport(['learner', profile]);
  await expect.poll(() => client.text()).toContain('The sheet has no mistakes.');
  await client.click('Check the users');
  // The status is 200, so the refusal can be told only from the text.
  const fault = { path: paths.TrainerUsingExcel, times: 1, status: 200, delay: 0 };
  if (says) client.world.faults.push({ ...fault, says });
  await client.click('Import the trainers');
  expect(client.element().querySelector('.ant-alert-error')?.textContent).toContain(text);
  // With the replaced answer the trainer is stored all the same, although the page reports a
  // failure.
  expect(trainersOf(client.tenant).has('learner')).toBe(Boolean(says));
});

it('lets nobody pass whom the server doesn’t know, and is free again after an empty sheet', async () => {
  const client = await openImport(['ghost', 'Editors']);
  await expect.poll(() => client.text()).toContain('The sheet has no mistakes.');
  await client.click('Check the users');
  expect(client.text()).toContain("'ghost' is not a valid user code at row no 1.");
  // The import isn't offered until the users have passed their check.
  expect(client.text()).not.toContain('Import the trainers');

  // This workbook has a header but no rows below it.
  await chooseFile(
    client,
    new File([new Uint8Array(workbook('None', [['User_Code']]))], 'no.xlsx'),
  );
  await client.click('Check the sheet');
  await expect.poll(() => client.text()).toContain('The sheet has no rows');
  expect(client.text()).not.toContain('Check the sheet');
  // The panel for choosing a file is no longer inert, so another sheet can follow.
  expect(client.element().querySelector('#UploadPanel[inert]')).toBeNull();
});
