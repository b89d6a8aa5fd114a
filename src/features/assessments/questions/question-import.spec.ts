/*
 * Takes Excel sheets through the import page and checks its messages, the number of uploads and
 * the question store. The order of steps matters: a bank is named, a file is chosen, the sheet is
 * checked, and a check without mistakes offers the import. openImport prepares the page and the
 * helpers that build a workbook from rows of text.
 */
import { questionsOf } from '#demo-server/subjects/assessments/question-store';
import { questionSheet } from '#demo-server/subjects/assessments/question-sheets';
import { workbook } from '#demo-server/workbook';
import { AdminAssessment } from '#protocol/assessments/paths';
import { learnerQuestion } from '#protocol/assessments/stored-questions';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';

/**
 * The order matters to the tests, which replace cells by position: 4 is Question Marks and 6 is
 * Correct Answer.
 */
const columns = [
  ...['Question Type', 'Answer Type', 'Category', 'Randomize Options', 'Question Marks'],
  ...['Question Text', 'Correct Answer', 'Option_1', 'Option_2'],
];
/**
 * A row without mistakes. Correct answers count from 1, so the 2 after the question text marks
 * "Fire", the second option.
 */
const good = ['Normal', 'MCSS', 'Safety -> Smoke', 'No', '2', "Where's smoke?", '2', 'Sea', 'Fire'];

async function openImport() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('assess/importquestions');
  const bringSheet = (rows: readonly string[][]) =>
    chooseFile(client, new File([workbook('Questions', rows).slice()], 'fire.xlsx'));
  // Puts the headings in row 1, so the first row given here is row 2 in the messages.
  const bring = (...rows: string[][]) => bringSheet([columns, ...rows]);
  const uploaded = () =>
    client.requests.filter(({ url }) => url.endsWith(AdminAssessment.uploadQuestionBank)).length;
  return { bring, bringSheet, client, uploaded };
}

it('takes questions into the bank that is named last, and keeps them for another try', async () => {
  const { bring, client, uploaded } = await openImport();
  expect(client.text()).toContain('Name the question bank.');
  await client.type('Question bank', 'Smoke');
  await bring(good);
  await client.click('Check the sheet');
  expect(client.text()).toContain('The sheet has no mistakes.');
  expect(client.text()).not.toContain('will be lost');

  // Another bank name makes the former check void, so the main button must offer the check again
  // instead of the import.
  await client.type('Question bank', '');
  await client.type('Question bank', 'Smoke, 2026');
  const next = client.element().querySelector('app-sheet-import footer .ant-btn-primary');
  expect(next?.textContent).toContain('Check the sheet');
  await client.click('Check the sheet');
  const path = AdminAssessment.uploadQuestionBank;
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Import the questions');
  expect(client.text()).toContain('Nothing was saved.');
  await client.click('Import the questions');

  expect(client.text()).toContain('The questions were added to the question bank.');
  // Counts the failed attempt and the repeated one. No file is chosen in between, so the page must
  // have kept the sheet.
  expect(uploaded()).toBe(2);
  expect(questionsOf(client.tenant).all.at(-1)).toMatchObject({
    questionBankName: 'Smoke, 2026',
    question: "Where's smoke?",
    options: [
      { option: 'Sea', rightanswer: false },
      { option: 'Fire', rightanswer: true },
    ],
  });
});

it('tells every mistake of a sheet, and sends nothing of it', async () => {
  const { bring, client, uploaded } = await openImport();
  await client.type('Question bank', 'Smoke');
  // The second row lacks a number for its marks and is row 3 of the sheet. The third names option
  // 3 of two and is row 4. Both must be told at once.
  await bring(good, good.with(4, 'many'), good.with(6, '3'));
  await client.click('Check the sheet');
  expect(client.text()).toContain(
    'Question Marks column is missing or value is empty at row no 3.',
  );
  expect(client.text()).toContain('Invalid Option number in Correct Answer column at row no 4');
  expect(client.text()).not.toContain('Import the questions');
  expect(uploaded()).toBe(0);
});

it('reads the same sheet again with as many options as it needs', async () => {
  const { bringSheet, client } = await openImport();
  await client.type('Question bank', 'Quay');
  await client.type('Number of options', '2');
  // The sheet has a third option while the number is set to 2. Once it is 3, the same file must
  // pass without being chosen again.
  await bringSheet([
    [...columns, 'QuestionID', 'Option_3'],
    [...good, '12', 'Gate'],
  ]);
  await client.click('Check the sheet');
  expect(client.text()).toContain('Set the number of options to 3');
  await client.type('Number of options', '3');
  await client.click('Check the sheet');
  expect(client.text()).toContain('The sheet has no mistakes.');
});

it('imports nothing of the sheet before once another file was refused', async () => {
  const { bring, client } = await openImport();
  await client.type('Question bank', 'Smoke');
  await bring(good);
  await client.click('Check the sheet');
  // A refused file takes the place of the checked one. If the footer stayed, its button would
  // import the earlier sheet.
  await chooseFile(client, new File([''], 'fire.XLSX'));
  expect(client.text()).toContain('fire.XLSX: Choose an Excel file.');
  expect(client.element().querySelector('app-sheet-import footer')).toBeNull();
});

it('changes nothing by a bank’s own sheet', async () => {
  const { bringSheet, client } = await openImport();
  const { tenant } = client;
  const own = () => questionsOf(tenant).all.filter((one) => one.questionBankName === 'Quay');
  const before = own();
  const query = new URLSearchParams({ QuestionBankName: 'Quay' });
  await client.type('Question bank', 'Quay');
  // These rows bring their own headings, so they go in without those of bring.
  await bringSheet(questionSheet({ query, tenant }));
  await client.click('Check the sheet');
  expect(client.text()).toContain('Corrections that colleagues have made since');
  await client.click('Import the questions');

  expect(client.text()).toContain('The changes were saved.');
  const asked = (all: typeof before) => all.map((one) => learnerQuestion(one));
  // Cells of a sheet are text, so a score of 2 comes back as "2". The comparison covers what
  // learnerQuestion gives, not the whole record.
  expect(asked(own())).toEqual(asked(before).map((one) => ({ ...one, score: String(one.score) })));
});
