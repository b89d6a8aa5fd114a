/*
 * Tests the reading of a forms workbook and the two pages that import job forms and assign their
 * task groups. The cell tables for forms, groups and tasks are turned by `bookOf` into a real
 * spreadsheet file, which either goes straight through `readSheets` and `formsIn` or is chosen on
 * a page run by a `TestClient`. The page tests press a button, wait for an answer in the page's
 * text, and then look at the requests sent and at what the demo server has stored. The tables are
 * shared, so a test that needs other rows spreads them into a new array.
 */
import { AppSessionObject } from '#core/app-session-object';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { readVisitor } from '#core/visitor';
import { answerPage } from '#demo-server/answer-page';
import { assignedJobFormsOf } from '#demo-server/subjects/competencies/on-the-job/assignments';
import { jobFormsOf } from '#demo-server/subjects/competencies/on-the-job/forms';
import { workbook } from '#demo-server/workbook';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { ojt } from '#protocol/competencies/paths';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';
import { readSheets } from '#ui/sheets/read-sheets';
import { formsIn } from './forms-sheet';

type Rows = readonly (readonly string[])[];

/**
 * The tug's blank description checks that an optional cell which is empty leaves no key in the
 * record.
 */
const forms: Rows = [
  ['Name', 'Description'],
  ['Quay crane', 'Alone at the top'],
  ['Tug', ''],
];
/**
 * "3a" is accepted as a sequence, because the rule looks no further than the first character,
 * which must be 1 to 9.
 */
const groups: Rows = [
  ['TaskGroupName', 'Objectives', 'FormName', 'Sequence'],
  ['Towing', 'Ships turn', 'Tug', '1'],
  ['Lifting', 'Nothing swings', 'Quay crane', '3a'],
];
const tasks: Rows = [
  ['TaskName', 'TaskGroupName', 'TaskOptions', 'Owner', 'Sequence'],
  ['Pass the line', 'Towing', 'No, Yes', '', '10'],
];
/**
 * The first table becomes "Sheet1". The others count from index 0, so adding 2 makes the second
 * table "Sheet2", the name that the messages about loose names are expected to show.
 */
const bookOf = (...sheets: readonly Rows[]) => {
  const [first = [], ...others] = sheets;
  const named = others.map((rows, i) => [`Sheet${i + 2}`, rows] as const);
  return new File([new Uint8Array(workbook('Sheet1', first, ...named))], 'sheet.xlsx');
};

const noNumber = 'Please fill only numbers in TaskGroups sheet in Sequence coloumn !!';

// Row numbers are those of the spreadsheet, with the header as row 1. In "a blank between" the
// groups end at row 3, row 4 is empty and isn't reported, and rows 5 and 6 lack fields. The case
// with "0" also has no third sheet, yet the fault in the second wins, since the sheets are checked
// in order. " 1" and "01" fail because the first character is neither trimmed nor allowed to be 0.
it.each<[string, Rows[], string | undefined, number?]>([
  ['forms', [forms.slice(0, 1), groups, tasks], 'Row No : 1\nAll fields are mandatory in Forms'],
  [
    'a blank between',
    [forms, [...groups, [], ['Mooring', '', 'Tug', '2'], ['x']], tasks],
    'Row No : 5 | 6\nAll fields are mandatory in TaskGroup sheet.',
  ],
  ['0 before missing tasks', [forms, [...groups, ['M', 'O', 'Tug', '0']]], noNumber, 4],
  ['a blank first', [forms, [...groups, ['M', 'O', 'Tug', ' 1']], tasks], noNumber, 4],
  ['no third sheet', [forms, groups], 'Row No : 1\nAll fields are mandatory in Tasks sheet.'],
  [
    'a task without number',
    [forms, groups, [...tasks, ['Let go', 'Towing', 'Yes', '', '01']]],
    'Please fill only number in Tasks sheet in  Sequence !!',
    3,
  ],
  ['nothing', [forms, groups, tasks], undefined],
])('finds what is wrong with a workbook: %s', async (_, sheets, text, row) => {
  const { fault } = formsIn(await readSheets(bookOf(...sheets)), 7);
  if (text) expect(fault?.text).toContain(text);
  else expect(fault).toBeUndefined();
  // A missing field names its rows in the text and so has no place; the row is then expected to be
  // undefined. A wrong sequence has a place instead.
  expect(fault?.place?.row).toBe(row);
});

async function openPage(address: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(address);
  // Waits until the answer shows and the page has settled, so that the next step doesn't start
  // amid an unfinished one.
  const press = async (button: string, answer: string) => {
    await client.click(button);
    await expect.poll(() => client.text()).toContain(answer);
    await client.settle();
  };
  // The fields of the form posts to a path, oldest first. Requests with another kind of body are
  // dropped, so a page's loading requests don't count as sent.
  const sent = (path: string) =>
    client.requests
      .filter(({ body, url }) => url.includes(path) && body instanceof FormData)
      .map(({ body }) => Object.fromEntries(body as FormData) as Record<string, string>);
  return { client, press, sent };
}

it('sends each form with all task groups, and each of them with all tasks', async () => {
  const { client, press, sent } = await openPage('ojt/importforms');
  await chooseFile(client, bookOf(forms, groups, tasks));
  await press('Import the forms', 'Form Modified Successfully!!');
  const task = { Name: 'Pass the line', GroupName: 'Towing', TaskOptions: 'No, Yes' };
  const more = { tasks: [{ ...task, Sequence: '10' }] };
  // Both groups carry the same task, although it names only "Towing": the record repeats the whole
  // task list and leaves the linking to the server.
  const taskGroups = [
    { Name: 'Towing', Objectives: 'Ships turn', FormName: 'Tug', Sequence: '1', ...more },
    {
      ...{ Name: 'Lifting', Objectives: 'Nothing swings', FormName: 'Quay crane', Sequence: '3a' },
      ...more,
    },
  ];
  const DomainID = client.tenant.domainID;
  // The text is compared as it stands, so the order of the keys counts too: `taskGroups` and
  // `DomainID` come after the form's own fields. The tug has no `Description` and the task no
  // `Owner`, as both cells are blank.
  expect(sent(ojt.Forms)[0]?.['OJTForms']).toBe(
    JSON.stringify({
      forms: [
        { Name: 'Quay crane', Description: 'Alone at the top', taskGroups, DomainID },
        { Name: 'Tug', taskGroups, DomainID },
      ],
    }),
  );
  // The demo server has linked by name: of the two groups sent with the tug, it keeps the one
  // whose `FormName` is "Tug".
  const tug = jobFormsOf(client.tenant).find(({ name }) => name === 'Tug');
  expect(tug?.groups.map(({ name }) => name)).toEqual(['Towing']);
});

it('asks before rows are sent that belong to nothing in the workbook', async () => {
  const { client, sent } = await openPage('ojt/importforms');
  // The space after "Towing" and the capitals of "TUG" below make these names differ from the
  // known ones. The task is put in twice, so its rows 3 and 4 must be gathered in one line.
  const task = ['Let go', 'Towing ', 'Yes', '', '1'];
  const lost = [...groups, ['Mooring', 'Ships lie still', 'TUG', '2']];
  await chooseFile(client, bookOf(forms, lost, [...tasks, task, task]));
  const answer = async (isYes: boolean) => {
    // The click is awaited only after the answer, because the import itself waits for the dialog.
    const pressed = client.click('Import the forms');
    const { questions } = client.get(ConfirmDialogService);
    await expect.poll(questions).toHaveLength(1);
    const { about } = questions()[0] ?? {};
    expect(about).toMatch(/\nSheet2, row 4: “TUG”\nSheet3, row 3 \| 4: “Towing ”$/);
    questions()[0]?.answer(isYes);
    await pressed;
  };
  await answer(false);
  const lines = () => client.element().querySelector('app-message-lines')?.textContent;
  await expect.poll(lines).toContain('Sheet2, row 4: “TUG”');
  await client.settle();
  expect(sent(ojt.Forms)).toEqual([]);
  // The same file is imported again without being chosen anew, so a "no" must leave it in place.
  // After a "yes" the unknown name is sent unchanged.
  await answer(true);
  await expect.poll(() => client.text()).toContain('Form Modified Successfully!!');
  expect(sent(ojt.Forms)[0]?.['OJTForms']).toContain('"FormName":"TUG"');
});

it('offers its template below two slashes of the tenant', async () => {
  const { client, press } = await openPage('ojt/importforms');
  const url = client.element().querySelector<HTMLAnchorElement>('#UploadPanel a')?.href ?? '';
  const { origin, pathname } = new URL(url);
  const { domainUrl } = readVisitor(client.get(AppSessionObject));
  expect([origin, pathname]).toEqual([domainUrl, '//Download/Form_Import_Sheet.xlsx']);
  // Fetches the template from the demo server and imports it as it is, so a template that breaks
  // the import's own rules fails here.
  const template = answerPage(client.world, { method: 'GET', url, headers: {}, body: '' });
  await chooseFile(client, new File([new Uint8Array(template?.bytes ?? [])], 'template.xlsx'));
  await press('Import the forms', 'Successfully!!');
});

it('keeps a workbook that the server has not taken', async () => {
  const { client, press } = await openPage('ojt/importforms');
  // The fault strikes once: the first press fails, and the second must succeed with the file still
  // chosen.
  client.world.faults.push({ path: ojt.Forms, times: 1, status: 500, delay: 0 });
  // The group names "Pilot" as its form, since a name missing from the first sheet would bring up
  // the question and hold the import.
  const pilots = [...groups.slice(0, 1), ['Towing', 'Ships turn', 'Pilot', '1']];
  await chooseFile(client, bookOf([['Name'], ['Pilot']], pilots, tasks));
  await press('Import the forms', 'Something went wrong!!');
  await press('Import the forms', 'Form Addedd Successfully!!');
  expect(client.text()).not.toContain('sheet.xlsx');
});

it('says which rows lack something, and asks for fewer forms when their text grows too long', async () => {
  const { client, press, sent } = await openPage('ojt/importforms');
  await chooseFile(client, bookOf(forms, [...groups, ['Mooring']], tasks));
  await press('Import the forms', 'Row No : 4');
  expect(client.element().querySelector('app-message-lines li strong')?.textContent).toBe(
    'All fields are mandatory in TaskGroup sheet.',
  );
  const many = (row: readonly string[], count: number) => Array<typeof row>(count).fill(row);
  const [formColumns = [], form = []] = forms;
  const [groupColumns = [], group = []] = groups;
  const [taskColumns = [], task = []] = tasks;
  // 60 forms with 300 groups of 3000 tasks make 54 million tasks of some 80 characters, more than
  // one string can hold. The `RangeError` comes while the record is built, before the group's
  // unknown form "Tug" could lead to a question.
  const book = [
    [formColumns, ...many(form, 60)],
    [groupColumns, ...many(group, 300)],
    [taskColumns, ...many(task, 3000)],
  ];
  await chooseFile(client, bookOf(...book));
  await press('Import the forms', 'Import fewer forms at a time.');
  expect(sent(ojt.Forms)).toEqual([]);
});

/**
 * What the demo server has stored for a user, as "group date", so that a test sees the result and
 * not just the request.
 */
const assigned = (client: TestClient, code: string) => {
  const user = client.tenant.accounts.find(({ person }) => person.UserCode === code);
  return assignedJobFormsOf(client.tenant)
    .filter(({ userID }) => userID === user?.person.id)
    .flatMap((form) => form.groups.map(({ date, name }) => `${name} ${date}`));
};

async function openAssignment(...rows: Rows) {
  const page = await openPage('ojt/assignforms');
  // Without a chosen form there is no file field, so the form has to be chosen before the file.
  expect(page.client.element().querySelector('[type=file]')).toBeNull();
  await page.client.choose('job-form', 'Quay crane');
  const columns = ['User_Code', 'Before the shift', 'Lifting', 'After the shift'];
  await chooseFile(page.client, bookOf([columns, ...rows]));
  return page;
}

it('assigns the task groups that have dates', async () => {
  const { client, press, sent } = await openAssignment(
    ['veteran', '1/2/2030', ' 3/2/2030 ', ''],
    ['manager ', '1/2/2030', '4/2/2030', ''],
  );
  await press('Assign', 'OJT Assign Successfully!!');
  // Two users with two dated groups give four assignments, numbered through: the manager's begin
  // at 3. "After the shift" has no date in either row and is left out, and the spaces around code
  // and date are gone.
  expect(sent(classroomTrainingModuleKeys.checkUser)).toEqual([
    { UserCode: 'veteran|1,veteran|2,manager|3,manager|4' },
  ]);
  expect(assigned(client, 'veteran')).toEqual(['Before the shift 1/2/2030', 'Lifting 3/2/2030']);
  expect(client.text()).toContain('Choose a form first');
});

// In the first case the veteran's assignments are 1 and 2 and the manager's 3 and 4, as the blank
// row 3 makes none. The message therefore names assignment 4 and row 4 for the manager's
// "Lifting". Users who can't be taken have two assignments but get one line.
it.each<[string, Rows, string[]]>([
  [
    'a date that the first row lacks',
    [['veteran', '', '3/2/2030'], [], ['manager', '1/2/2030', '']],
    [
      'All fields are mandatory in Tasks sheet1. Row 2 has no date for “Before the shift”.',
      'All fields are mandatory in Tasks sheet4. Row 4 has no date for “Lifting”.',
    ],
  ],
  ['no code', [['', '1/2/2030']], ['The user code is missing at row no 2.']],
  ['codes that can’t travel', [['a,b', '1/2/2030']], ["'a,b' is not a valid user code"]],
  [
    'users who can’t be taken',
    [
      ['nobody', '1/2/2030', '2/2/2030'],
      ['gone', '1/2/2030', '2/2/2030'],
    ],
    ["'nobody' is not a valid user code", "'gone' user is Inactive."],
  ],
  ['no rows', [], ['Something went wrong!!']],
])('assigns nothing with %s', async (_, rows, texts) => {
  const { client, press } = await openAssignment(...rows);
  await press('Assign', texts[0] ?? '');
  const lines = [...client.element().querySelectorAll('app-message-lines li')];
  // The lines must match exactly, so a message repeated for a second group of the same row would
  // fail.
  expect(lines.map(({ textContent }) => textContent)).toEqual(texts);
  expect(client.text()).toContain('sheet.xlsx');
  expect(assigned(client, 'veteran')).toEqual([]);
});

it('says so when the browser blocks the window of a template', async () => {
  // `window.open` returns null when a browser blocks the window.
  vi.spyOn(window, 'open').mockReturnValue(null);
  const { client } = await openPage('ojt/assignforms');
  await client.choose('job-form', 'Quay crane');
  await client.click('Download the template');
  await expect.poll(() => client.text()).toContain('Your browser has blocked the window.');
});
