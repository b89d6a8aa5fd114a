/*
 * Tests the end dates on their own first, then the whole way of a spreadsheet through the page.
 * The page tests share `sheetOn`, which puts a workbook into the file field and presses buttons,
 * waiting for an answer each time. The order of presses matters: the sheet is checked first, then
 * the users, and only then is anything assigned. The last test starts from each search page and
 * follows its ticks there and back.
 */
import { CommonService } from '#core/common.service';
import { assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { workbook } from '#demo-server/workbook';
import { AdminAssessment } from '#protocol/assessments/paths';
import { TestClient } from '#testing/test-client';
import { endDays, endFaults, endText, noEnd } from './end-date';

/**
 * Months count from 0, so this is noon on 30 April 2024. The expected texts and the past days
 * below depend on it.
 */
const now = new Date(2024, 3, 30, 12);
const on = { ...noEnd, isOn: true };
const inDays = { ...on, by: 'days' } as const;

// The day count is told only when `by` is 'days': the second row holds days '7' but ends on a
// date, so it gives '0'. The third writes today, 2024-04-30, and leaves the 7 to the count.
it.each([
  [{ ...on, date: '2024-05-01' }, '2024-05-01 11:59 PM', '0'],
  [{ ...on, date: '2024-05-01', time: '09:05', days: '7' }, '2024-05-01 09:05:00', '0'],
  [{ ...inDays, days: '7' }, '2024-04-30 11:59 PM', '7'],
  [{ ...inDays, days: '7', isOn: false }, '', '0'],
])('writes %j', (end, text, days) => {
  expect([endText(end, now), endDays(end)]).toEqual([text, days]);
});

// Due in 10 days from 30 April is 10 May, later than an expiry on 5 May, hence that fault. Two
// equal ends pass, since only a later due date is wrong. '0', '-5' and '1.5' count as not chosen,
// because a number of days must be whole and above zero.
it.each([
  [noEnd, noEnd, []],
  [on, { ...inDays, days: '0' }, ['PLEASESELECTEXPIRYDATE', 'PLEASESELECTDUEINDAYS']],
  [
    { ...inDays, days: '-5' },
    { ...inDays, days: '1.5' },
    ['PLEASESELECTEXPIRYDAYS', 'PLEASESELECTDUEINDAYS'],
  ],
  [{ ...on, date: '2024-04-29' }, noEnd, ['EXPIRYDATESHOULDBELESSTHANTODAY']],
  [{ ...on, date: '2024-05-05' }, { ...inDays, days: '10' }, ['EXPIRYDATESHOULDBELESSTHANDUE']],
  [{ ...on, date: '2024-05-05' }, { ...on, date: '2024-05-05' }, []],
])('finds what is wrong with %j and %j', (expiry, due, faults) => {
  expect(endFaults(expiry, due, now)).toEqual(faults);
});

async function openAssignment(ids: string) {
  const client = new TestClient({ user: 'admin' });
  // Has to come before the page opens, since the page reads the chosen ids once, while it is being
  // created.
  client.get(CommonService).setAssignCourse(ids);
  await client.open('/admin/subpagelist/700/assigncoursebyexcel');
  return { client, ...sheetOn(client) };
}

/** What is done on the page to assign by a sheet. */
function sheetOn(client: TestClient) {
  const choose = async (...codes: string[]) => {
    const field = client.element().querySelector('[type=file]') as HTMLInputElement;
    const rows = [['User_Code'], ...codes.map((code) => [code])];
    const file = new File([new Uint8Array(workbook('Users', rows))], 'users.xlsx');
    // A file field takes no plain array as its `files`, so an own property hides the real one.
    // Without `configurable`, a second `choose` on the same field would throw.
    Object.defineProperty(field, 'files', { value: [file], configurable: true });
    field.dispatchEvent(new Event('change'));
    await expect.poll(() => client.text()).toContain('users.xlsx');
    await client.settle();
  };
  const press = async (button: string, answer: string) => {
    await client.click(button);
    await expect.poll(() => client.text()).toContain(answer);
    await client.settle();
  };
  return { choose, press };
}

it('takes no sheet before anything was chosen', async () => {
  const { client } = await openAssignment('');
  expect(client.text()).toContain('Choose courses first');
  expect(client.element().querySelector('[type=file]')).toBeNull();
});

it('refuses codes that can’t travel, then assigns to the right ones', async () => {
  const { client, choose, press } = await openAssignment('12,14');
  await choose('learner', 'a,b');
  await client.tick('It has a due date');
  // The heading is not counted: 'a,b' is the second code, though it stands in the third row of the
  // sheet.
  await press('Check the sheet', "'a,b' is not a valid user code at row no 2.");
  expect(client.text()).toContain('Choose the day on which it is due');
  // Switches the due date off again, so that the missing day no longer holds up the next check.
  await client.tick('It has a due date');
  await choose('learner ');
  await press('Check the sheet', 'no mistakes');
  await press('Check the users', 'The check found no problems with the users');
  await client.tick('It has a due date');
  await press('Assign', 'Choose the day on which it is due');
  await client.tick('It has a due date');
  await press('Assign', 'Assigned to all users');
  // One entry for each pair of user and course. The code was sent as 'learner ' and arrives
  // without its space.
  expect([...assignmentsOf(client.tenant)]).toEqual([
    'learner CourseIDs 12',
    'learner CourseIDs 14',
  ]);
  const [sent] = client.requests.filter(({ url }) =>
    url.includes(AdminAssessment.LearningInterventionsAssignment),
  );
  expect(sent?.body).toMatchObject({ DueDateTime: '', DueDays: '0', IsMail: 'No' });
});

it.each(['coursesearch', 'searchassess', 'searchlibrary', 'searchlp'])(
  'keeps the ticks of %s until what was ticked is assigned',
  async (search) => {
    const client = new TestClient({ user: 'admin' });
    const { choose, press } = sheetOn(client);
    await client.openEntry(search);
    await client.click('Search');
    // Looked up anew on each call, because `assign` leaves the search page and comes back, and
    // boxes held from before would be stale.
    const boxes = () => [...document.querySelectorAll<HTMLInputElement>('tbody input')].slice(0, 2);
    const ticks = () => boxes().map(({ checked }) => checked);
    const assign = async (place: number, answer: string) => {
      // After a failed attempt the tick is still there, and another click would remove it.
      if (!ticks()[place]) boxes()[place]?.click();
      await client.settle();
      await client.click('Assign by spreadsheet');
      expect(client.text()).toContain('Chosen: 1');
      await choose('learner');
      await press('Check the sheet', 'no mistakes');
      await press('Check the users', 'The check found no problems with the users');
      await press('Assign', answer);
      await client.click('Back to the search');
    };
    const path = AdminAssessment.LearningInterventionsAssignment;
    // The refusal comes once and with status 200, so the page has to find it in the words of the
    // reply, not in an HTTP error. The second attempt gets through.
    client.world.faults.push({ path, times: 1, status: 200, says: 'NOTASSIGNED', delay: 0 });
    await assign(0, 'could not be assigned');
    expect(ticks()).toEqual([true, false]);
    await assign(0, 'were updated');
    // Success clears the ticks, so the last round starts with none and again counts one chosen
    // object.
    expect(ticks()).toEqual([false, false]);
    await assign(1, 'Assigned to all users');
  },
);
