/*
 * Works through the list of found courses with a test client: changing the status, deleting after
 * a question, and opening an address without a usable search. openStatus goes straight to the list
 * by encrypting the criteria itself, so the search page plays no part. The tests compare what is
 * on the screen with the queries that were sent.
 */
import { publishedOf } from '#demo-server/subjects/courses/published';
import { AdminCourse } from '#protocol/course-admin/paths';
import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';

/**
 * The criteria are of unknown type so that a test can also pass something that isn't a record.
 */
async function openStatus(criteria: unknown) {
  const client = new TestClient({ user: 'admin' });
  // Encoded so that no character of the encrypted text is taken for a part of the path.
  const list = encodeURIComponent(encryptText(JSON.stringify(criteria)));
  await client.open(`/admin/subpagelist/1/modifycoursestatus/${list}`);
  // A function and not a list, since the requests of interest are made after openStatus has
  // returned.
  const sent = () =>
    client.requests
      .map(({ url }) => url)
      .filter((url) => url.includes(AdminCourse.courseStatus))
      .map((url) => url.slice(url.indexOf('?')));
  return { client, sent };
}

const office = { DomainID: 20184, TopicIDs: '2', Keywords: '', StartDate: '', EndDate: '' };

it('deactivates ticked courses, tells what became of each, and shows them anew', async () => {
  const { client, sent } = await openStatus(office);
  expect(client.text()).toContain('Phishing: look before you click');
  expect(client.text()).not.toContain('Radio discipline');
  await client.tick('C-106');
  await client.tick('C-111');
  await client.click('Deactivate');
  // The ids stand in the order of ticking, with a bare comma between them.
  expect(sent()).toEqual([
    '?Flag=CourseStatus&RefCourseID=106,111&Ref_Domain_ID=20184&UserDomainAccessIDs=20184&IsActive=0',
  ]);
  const lines = [...client.element().querySelectorAll('app-message-lines li')];
  expect(lines.map((line) => line.textContent.trim())).toEqual([
    'C-106 deactivated successfully',
    'C-111 deactivated successfully',
  ]);
  expect(client.text()).toContain('Inactive');
  expect(document.querySelectorAll('tbody input:checked')).toHaveLength(0);
});

it('unticks what was activated, and no course that was ticked meanwhile', async () => {
  const { client } = await openStatus(office);
  await client.tick('C-106');
  // The reply succeeds but comes late, which leaves time to tick another course before it arrives.
  client.world.faults.push({ path: AdminCourse.courseStatus, times: 1, status: 200, delay: 50 });
  // Not awaited yet: the next tick must happen while the activation is still under way.
  const activation = client.click('Activate');
  void client.tick('C-111');
  await activation;
  const ticked = [...document.querySelectorAll('tbody input:checked')];
  expect(ticked.map((box) => box.closest('tr')?.textContent)).toEqual([
    expect.stringContaining('C-111'),
  ]);
});

it('deletes only after a question, and never what is assigned', async () => {
  const { client, sent } = await openStatus({ ...office, TopicIDs: '2,1' });
  // Deletes one course and confirms the question. The text it expects says (1), so no other course
  // may be ticked when it is called.
  const deleteTicked = async (code: string, name: string) => {
    await client.tick(code);
    await client.click('Delete');
    const asked = client.element().querySelector('dialog[open]')?.textContent;
    expect(asked).toContain(`Delete the ticked courses (1)? “${code} ${name}”`);
    client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
    await client.settle();
  };
  await deleteTicked('C-106', 'Phishing: look before you click');
  expect(client.text()).toContain('can’t be deleted');
  // The refused deletion left C-106 ticked, so this click unticks it. Otherwise the next question
  // would be about two courses.
  await client.tick('C-106');
  await deleteTicked('C-901', 'Safety rules of 2019');
  expect(client.text()).toContain('The courses were deleted.');
  expect(sent()).toHaveLength(2);
  const { courses } = publishedOf(client.tenant);
  expect([courses.has(106), courses.has(901)]).toEqual([true, false]);
});

it('leads back when there is no search in the address', async () => {
  // 7 is valid JSON but no record, so the page has no criteria and must not search.
  const { client } = await openStatus(7);
  expect(client.text()).toContain('Back to the search');
  expect(client.requests.some(({ url }) => url.includes(AdminCourse.searchCourse))).toBe(false);
});
