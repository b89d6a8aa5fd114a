/*
 * Drives the import page with a test client against the demo server and looks at the text on the
 * page, the requests sent and what the server has stored. `openImport` signs in, opens the page
 * and makes the given choices in order; its `check` then uploads rows and starts the checks. The
 * tests cover storing with refusals and failures on the way, withdrawing a sheet when a choice
 * changes, and the life of a downloaded workbook.
 */
import { answerPage } from '#demo-server/answer-page';
import { feedbackOf } from '#demo-server/subjects/surveys/feedback';
import { workbook } from '#demo-server/workbook';
import { feedbackModuleKeys as paths } from '#protocol/surveys/paths';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';

async function openImport(...choices: (readonly [id: string, option: string])[]) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('feedbackimport');
  for (const [id, option] of choices) await client.choose(id, option);
  const text = (id: string) => client.element().querySelector(`#${id}`)?.textContent.trim();
  // Puts the rows below two header rows, with two questions in each of two categories. The legend
  // comes first because the page reads the second sheet. The users can be checked only after the
  // sheet has been read, hence the wait.
  const check = async (...rows: string[][]) => {
    const sheet = [
      ['User Code', 'Name', 'C1', '', 'C2', ''],
      ['', '', 'Q1', 'Q2', 'Q1', 'Q2'],
    ];
    const bytes = workbook('Legend', [['Valid ratings']], ['Feedback', [...sheet, ...rows]]);
    await chooseFile(client, new File([new Uint8Array(bytes)], 'feedback.xlsx'));
    await client.click('Check the sheet');
    await expect.poll(() => client.text()).toContain('The sheet has no mistakes.');
    await client.click('Check users and answers');
  };
  const asked = (path: string) => client.requests.filter(({ url }) => url.includes(path));
  return { client, asked, check, text };
}

const course = [
  ['module', 'Elearn'],
  ['object', 'Securing loads'],
] as const;

it('stores answers that fit the form, and nobody is asked for them again', async () => {
  const { client, asked, check } = await openImport(...course);
  // Reading accepts the 9; it is the server that refuses it, so the page doesn't get as far as
  // sending.
  await check(['veteran', '', '9', '1', 'Check twice', '']);
  expect(client.text()).toContain('At row number 1, the feedback is invalid for Question Q1');
  expect(client.text()).not.toContain('Send');

  // Only the next request to the path fails, so the same action succeeds when it is repeated.
  const fail = (path: string) =>
    client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  fail(paths.validateFeedbackData);
  await check(['veteran', '', '2', '1', 'Check twice', '']);
  expect(client.text()).toContain('The answers could not be checked.');

  await check(['veteran', '', '2', '1', 'Check twice', '']);
  fail(paths.uploadFeedbackData);
  await client.click('Send');
  expect(client.text()).toContain('The feedback could not be stored.');
  await client.click('Send');
  expect(client.text()).toContain('The feedback was stored.');
  const [sent] = asked(paths.uploadFeedbackData);
  // The empty last cell is sent as NA, so that each question has an answer in the text.
  expect(JSON.parse((sent?.body as FormData).get('FeedBackAndRating') as string)).toEqual({
    UploadModuleFeedBack: [
      {
        DomainID: 20184,
        ModuleID: '101',
        ModuleCode: 'Elearn',
        FeedbackType: 'USER FEEDBACK ON COURSE',
        ManagerFeedBackID: '0',
        UserCode: 'veteran',
        FeedbackAndRating: 'C1_Q1|2~#C1_Q2|1~#C2_Q1|Check twice~#C2_Q2|NA',
      },
    ],
  });
  expect(feedbackOf(client.tenant)).toMatchObject([
    { moduleID: 101, ratingValue: '11#2#|12#1#|', answerText: '13#Check twice#|14#0#|' },
  ]);

  // With the manager's answers stored as well, nobody is left to ask, and the server makes no
  // workbook.
  await check(['manager', '', '1', '1', 'Nothing', '']);
  await client.click('Send');
  // No window opens here, yet the message must appear, since it depends on the empty reply alone.
  vi.spyOn(window, 'open').mockReturnValue(null);
  await client.click('Download the template');
  expect(client.text()).toContain('Nobody is asked for this feedback any more.');
});

it('withdraws a checked sheet with the object that it was for', async () => {
  const { client, check, text } = await openImport(
    ['module', 'Elearn'],
    ['giver', 'Their managers'],
    ['object', 'Forklift'],
  );
  expect(client.text()).toContain('Choose the period first.');
  await client.choose('period', 'After 30 days');
  await check(['learner', '', '2', 'x', '', '']);
  // The sheet was read for the former period, so the button for checking it must go.
  await client.choose('period', 'After 90 days');
  expect(client.text()).not.toContain('Check users and answers');
  // Feedback about this course isn't given by users.
  await client.choose('giver', 'The users');
  expect(text('object')).toBe('Select Course');

  await client.choose('object', 'Securing loads');
  // This course is on the lists of both givers, so it stays chosen, and it brings no periods
  // along.
  await client.choose('giver', 'Their managers');
  expect(text('object')).toBe('Securing loads on trucks');
  expect(text('period')).toBeUndefined();
});

it('opens the workbook, and has it dropped only once it has arrived', async () => {
  // Only setTimeout is faked, and it runs on with real time in steps of 20 ms until the test jumps
  // ahead by 4000 ms.
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true, advanceTimeDelta: 20 });
  const opened = { opener: null, close: vi.fn(), location: { href: '', replace: vi.fn() } };
  vi.spyOn(window, 'open').mockReturnValue(opened as unknown as Window);
  const { client, asked } = await openImport(...course);
  // Not awaited, since on a slow machine the file may have been deleted by then.
  const done = client.click('Download the template');
  await expect.poll(() => opened.location.replace.mock.calls).toHaveLength(1);
  const [[address]] = opened.location.replace.mock.calls as [[string]];
  // Asks the demo server for the address that was opened; undefined means that the file is gone.
  const file = () =>
    answerPage(client.world, { method: 'GET', url: address, headers: {}, body: '' })?.type;
  expect(file()).toContain('spreadsheet');
  expect(asked(paths.downloadFeedbackExcel)).toHaveLength(1);
  await done;
  await vi.advanceTimersByTimeAsync(4000);
  await client.settle();
  // The second request carries the path of the file instead of "Get", which removes it.
  expect(asked(paths.downloadFeedbackExcel)[1]?.url).not.toContain('FileUrl=Get');
  expect(file()).toBeUndefined();
});
