/*
 * Drives the course search as a user would, by labels and button texts, and compares the requests
 * that reach the test client. One test follows ticked courses to the spreadsheet page and back,
 * the other checks which topic and category ids are sent.
 */
import { AdminCourse } from '#protocol/course-admin/paths';
import { TestClient } from '#testing/test-client';

async function openSearch() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('coursesearch');
  // Cuts each address after its first "&", so the first parameter isn't compared: "?a=1&b=2"
  // leaves "b=2".
  const searches = () =>
    client.requests
      .map(({ url }) => url)
      .filter((url) => url.includes(`${AdminCourse.courseSearch}?`))
      .map((url) => url.slice(url.indexOf('&') + 1));
  const find = async (label: string, words: string) => {
    const boxes = [...client.element().querySelectorAll<HTMLInputElement>('input[type=search]')];
    // Several search boxes may be on the page, so the label picks the one that belongs to the
    // list.
    const box = boxes.find((one) => one.getAttribute('aria-label')?.includes(label));
    await client.fill(box, words);
  };
  return { client, find, searches };
}

it('hands the ticked courses on, and is as it was when one comes back', async () => {
  const { client, searches } = await openSearch();
  await client.type('Name', 'radio');
  await client.click('Search');
  expect(searches()).toEqual([
    'TopicIDs=&CategoryIDs=&Course_ID=&CourseName=radio&CompetencyName=&CourseMandatory=ALL',
  ]);
  // Focus has to move to the results once they arrive.
  expect(document.activeElement?.textContent).toContain('Radio discipline');
  await client.click('Assign by spreadsheet');
  expect(client.text()).toContain('Choose courses first');
  expect(location.pathname).toContain('coursesearch');

  await client.tick('Radio discipline');
  await client.click('Assign by spreadsheet');
  expect(location.pathname).toContain('assigncoursebyexcel');
  expect(client.text()).not.toContain('Choose courses first');
  await client.click('Back to the search');
  expect(client.text()).toContain('Radio discipline');
});

it('searches by topics and by those categories only that are on show', async () => {
  const { client, find, searches } = await openSearch();
  await client.tick('Terminal safety');
  await client.tick('Cargo, loose & packed');
  await client.tick('Safety');
  // Hides "Safety", whose id is 1, though it stays ticked.
  await find('Categories', 'cargo');
  await client.click('Search');
  expect(searches()).toEqual([
    'TopicIDs=1&CategoryIDs=2&Course_ID=&CourseName=&CompetencyName=&CourseMandatory=ALL',
  ]);
  await client.click('Clear all filters');
  await find('Categories', '');
  await client.click('Search');
  // The tick on category 1 was hidden during the clearing, so it survived; topic 1 did not.
  expect(searches()[1]).toContain('TopicIDs=&CategoryIDs=1&');
});
