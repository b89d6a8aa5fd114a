/*
 * Drives the page that corrects one learner's course records through a test client, against a demo
 * server whose records the tests read and change directly. The usual path is to seek a person,
 * choose one and then open a course, with checks on the text, the dialog and the requests sent.
 * Faults pushed onto `client.world.faults` make a request fail or answer late, which is how the
 * tests let requests overlap.
 */
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { updatecoursestatusdetails } from '#protocol/course-admin/paths';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

async function openPage() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('updatecoursestatusdetails');
  const find = async (words: string) => {
    await client.type('User code or e-mail address', words);
    await client.click('Search');
  };
  // Filters anew at each call, so the result holds the requests sent up to then. A query string
  // behind the path doesn't matter.
  const sent = (key: keyof typeof updatecoursestatusdetails) =>
    client.requests.filter(({ url }) => url.includes(updatecoursestatusdetails[key]));
  /** Presses what opens a row, and doesn't wait for the answer. */
  const press = async (text: string) => {
    [...client.element().querySelectorAll<HTMLElement>('td button')]
      .find(({ textContent }) => textContent.trim() === text)
      ?.click();
    // Long enough for the click to start its request, yet far shorter than the 300 ms by which the
    // tests delay an answer.
    await new Promise((resolve) => setTimeout(resolve, 20));
  };
  return { client, find, press, sent };
}

it('writes a value into the record of the person and the course that stand above it', async () => {
  const { client, find, sent } = await openPage();
  await client.click('Search');
  expect(client.text()).toContain('Enter a user code or an e-mail address.');
  await find('ana.lindqvist+hr&x');
  // Unencoded, the `+` would be read as a space and the `&` would end the parameter.
  expect(sent('getUserDetails')[0]?.url).toContain('UserCodeOrEmail=ana.lindqvist%2Bhr%26x');
  await find('ana.lindqvist@');
  await client.click('learner');
  await client.click('Forklift: the daily check');
  const dialog = client.element().querySelector('dialog');
  expect(dialog?.textContent).toMatch(/learner.*Forklift: the daily check/s);
  const path = updatecoursestatusdetails.posCourseManagement;
  // Holds for one request only, so a later save gets through.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.type('Value', 'completed');
  await client.click('Save');
  await client.type('Value', '');
  await client.click('Save');
  expect(dialog?.textContent).toContain('Please fill out this text field');
  await client.type('Data element', 'cmi.core.lesson_status');
  await client.type('Value', 'completed');
  await client.click('Save');

  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  const correction = sent('posCourseManagement')
    .map(({ body }) => body as object)
    .at(-1);
  // Comparing a list of entries checks the order of the fields too, and that there are no others.
  expect(Object.entries(correction ?? {}).map(([field, value]) => `${field} ${value}`)).toEqual([
    'DataElement cmi.core.lesson_status',
    'InputValue completed',
    'Ref_Domain_ID 20184',
    `Ref_User_ID ${id}`,
    'Ref_CourseID 103',
  ]);
  expect(client.text()).toContain('Sync User Missing Data Successfully');
  expect(attemptsOf(client.tenant).get(`${id} 103`)?.status).toBe('Completed');
  // Choosing the learner and opening the course take one load each; the third follows from saving.
  await expect.poll(() => sent('getCourseManagement').length).toBe(3);
});

it('shows whoever comes back what the learner has reached meanwhile', async () => {
  const { client, find } = await openPage();
  await find('ana.lindqvist@');
  await client.click('learner');
  expect(client.text()).not.toContain('Completed');
  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  // Changes the stored attempt behind the page's back. Were there no such attempt, the change
  // would go into the empty object and the test would fail below.
  Object.assign(attemptsOf(client.tenant).get(`${id} 103`) ?? {}, { status: 'Completed' });
  await client.comeBack();
  expect(client.text()).toContain('Completed');
  const path = updatecoursestatusdetails.getCourseManagement;
  // A failed reload must offer another try and still keep the rows that were shown before.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.comeBack();
  expect(client.text()).toContain('Try again');
  expect(client.text()).toContain('Completed');
});

it('opens a course with what a colleague has corrected since, or not at all', async () => {
  const { client, find } = await openPage();
  await find('ana.lindqvist@');
  await client.click('learner');
  const { id } = accountOf(client.world, 'b2b', 'learner').person;
  Object.assign(attemptsOf(client.tenant).get(`${id} 103`) ?? {}, { score: 91 });
  const dialog = () => client.element().querySelector('dialog[open]')?.textContent;
  const path = updatecoursestatusdetails.getCourseManagement;
  // Opening a course loads the records first. When that fails, no dialog may open with the old
  // values; the second press gets an answer and shows the 91.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Forklift: the daily check');
  expect(dialog()).toBeUndefined();
  await client.click('Forklift: the daily check');
  expect(dialog()).toMatch(/Value.*Raw score\s*91/s);
});

it('opens the course that was pressed last, and none once somebody else is sought', async () => {
  const { client, find, press } = await openPage();
  await find('e');
  await press('learner');
  await client.settle();
  const path = updatecoursestatusdetails.getCourseManagement;
  const dialog = () => client.element().querySelector('dialog[open]');
  const beLate = () => client.world.faults.push({ path, times: 1, status: 200, delay: 300 });
  client.element().classList.add('app-root'); // it shows the loader
  // The delay hits the first of the two requests, so the answer for the forklift course comes
  // after the one for the crane course and must not replace it.
  beLate();
  await press('Forklift: the daily check');
  await press('Crane signals');
  expect(client.element().className).toContain('loading');
  await client.settle();
  expect(client.element().className).not.toContain('loading');
  expect(dialog()?.textContent).toContain('Crane signals');
  await client.click('Cancel');

  beLate();
  await press('Forklift: the daily check');
  await press('manager');
  await client.settle();
  expect(client.text()).toMatch(/Courses of manager.*Forklift: the daily check/s);
  expect(dialog()).toBeNull();

  // This time the late answer meets a new search, which must neither open the dialog nor report
  // the course as gone.
  beLate();
  await press('Forklift: the daily check');
  await find('ana');
  expect(client.text()).not.toContain('no longer in the list');
  expect(dialog()).toBeNull();
});

it('never shows one person the courses of another who was chosen before', async () => {
  const { client, find, press, sent } = await openPage();
  await find('e');
  const path = updatecoursestatusdetails.getCourseManagement;
  client.world.faults.push({ path, times: 1, status: 200, delay: 300 });
  await press('learner');
  await press('lower');
  await client.settle();
  // Outlasts the delay of 300 ms, so the answer for the first person has come before the text is
  // checked.
  await new Promise((resolve) => setTimeout(resolve, 350));
  await client.settle();
  expect(sent('getCourseManagement')).toHaveLength(2);
  expect(client.text()).toContain('Courses of lower');
  expect(client.text()).not.toContain('In Progress');
  await find('ana');
  expect(client.text()).not.toContain('Courses of');
});
