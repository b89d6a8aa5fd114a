/*
 * Drives the search for assessments, the choice of people and the export through a test client
 * against a demo server. The tests read the page's text and the requests sent, so they cover the
 * way from a form to the wire and back. Several of them push a fault that delays a reply, to fix
 * the order in which things happen.
 */
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import type { AssessmentAssignmentRow } from '#protocol/assessments/assignment';
import { AdminAssessment } from '#protocol/assessments/paths';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';
import { readSheets } from '#ui/sheets/read-sheets';

/**
 * The plain search and the people page both lie below this path; the later tests open the other
 * variant of the search by its entry.
 */
const menu = '/admin/subpagelist/1';

it('finds assessments and people, and assigns the ones to the others', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open(`${menu}/searchassess`);
  await client.type('Name', 'tank');
  await client.click('Search');
  // The first request to the list is taken, which is the one that the click above has caused.
  const [search] = client.requests.filter(({ url }) =>
    url.includes(AdminAssessment.getAssessmentList),
  );
  // Parameters without a value stay in the query. Status=Active comes from the plain variant; the
  // list variant would ask for All.
  expect(search?.url.split('?')[1]).toBe(
    'DomainID=20184&Name=tank&TopicIDs=&Status=Active&Sequence=ALL&StartDateTime=&EndDateTime=',
  );
  expect(client.text()).not.toContain('1900'); // the service writes such a day for none
  // Nothing is ticked yet, so this click must give a message and stay on the page.
  await client.click('Assign');
  expect(client.text()).toContain('First tick the assessments');

  await client.tick('Tank inspectors');
  await client.click('Assign');
  expect(client.text()).toContain('Chosen assessments: 1');
  await client.type('Search text', 'lindqvist');
  await client.click('Search');
  await client.tick('learner');
  // A ticked person is work that would be lost on leaving; once the assignment is sent, the same
  // check must be false.
  expect(warnsOfLoss()).toBe(true);
  await client.click('Assign');

  expect(client.text()).toContain('Training Batch Assigned Successfully.');
  const sent = client.requests.find(({ url }) => url.includes(AdminAssessment.assignAssessment));
  // The rows travel as JSON text inside one field of the form data, so they have to be parsed
  // before they can be compared.
  const text = (sent?.body as FormData).get('TrainingsAndUers') as string;
  const { training } = JSON.parse(text) as { training: AssessmentAssignmentRow[] };
  expect(training).toEqual([
    {
      DomainID: 20184,
      UserCode: 'learner',
      ObjectsID: '77',
      ExipryInDays: '',
      ObjectsType: 'ASSESSMENT',
      IsMail: 'No',
      Response: '',
    },
  ]);
  // The people's ticks go after a success, so that a second click can't send the same rows again.
  expect(document.querySelectorAll('tbody input:checked')).toHaveLength(0);
  expect(warnsOfLoss()).toBe(false);

  // The chosen assessments outlast a success, so the same ones can go to more people.
  await client.click('Look for other people');
  expect(client.text()).toContain('Chosen assessments: 1');
  await client.type('Search text', 'nobody at all');
  await client.click('Search');
  expect(client.text()).toContain('Nobody matches this search');
  expect(client.text()).toContain('Look for other people');

  // The search page shows its earlier results again because its last search is kept, but the ticks
  // of the finished assignment must not come back.
  await client.click('Back to the search');
  expect(client.text()).toContain('Tank inspectors');
  expect(document.querySelectorAll('tbody input:checked')).toHaveLength(0);
});

it('says at once when a reload has forgotten what was to be assigned', async () => {
  const client = new TestClient({ user: 'admin' });
  // Opens the people page directly, without the hand-over from the search that would have told it
  // the assessments.
  await client.open(`${menu}/assess/searchuser`);
  expect(client.text()).toContain('Choose assessments first');
  await client.click('Back to the search');
  expect(location.pathname).toBe(`${menu}/searchassess`);
});

it('asks nothing while a range of days lacks an end, or runs backwards', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open(`${menu}/searchassess`);
  const days = document.querySelectorAll<HTMLInputElement>('app-range-field .ant-input');
  const [from, to] = days;
  // Fills one end and searches. The check looks at all requests so far, so neither call may have
  // sent a search.
  const search = async (input: HTMLInputElement | undefined, day: string) => {
    await client.fill(input, day);
    await client.click('Search');
    expect(client.requests.some(({ url }) => url.includes('AssessmentList?'))).toBe(false);
  };
  // With only the first day filled, the range lacks an end. The next call adds a last day one day
  // earlier, which makes it run backwards.
  await search(from, '2026-03-02');
  await search(to, '2026-03-01');
  expect(client.text()).toContain('The last day is before the first day.');
});

it('finds assessments by the filters of a report, and hands on what is ticked now', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('assessment/list');
  expect(client.text()).not.toContain('Score display type');
  await client.type('Name', 'crane');
  await client.click('Search');
  // This tick belongs to the search by name. It must be gone after the search by filters, which
  // the end of the test shows.
  await client.tick('Crane licence');
  expect(client.text()).toContain('1 ticked');

  await client.click('By filters');
  await client.tick('Question Bank');
  await client.tick('Archive');
  await client.click('View Report');
  const sent = client.requests.find(({ url }) => url.includes(AdminAssessment.getAssessmentsLists));
  // Compares only the named fields. Apart from the question bank, they show what is sent for
  // filters left unanswered, such as 0 for a lower bound and an empty start date.
  expect(sent?.body).toMatchObject({
    domainID: 20184,
    questionBank: 'Archive',
    assessmentSequence: 'Both',
    minimumPassingFrom: 0,
    attemptsTo: 0,
    startDate: '',
  });
  expect(client.text()).toContain('Two hundred voyages');
  // The rows have changed since the tick, so there is nothing to hand on and the page asks for
  // ticks.
  await client.click('Assign');
  expect(client.text()).toContain('First tick the assessments');
});

it('shows what was asked for last, whatever arrives last', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('assessment/list');
  const path = AdminAssessment.getAssessmentList;
  // Holds back one reply by 150 ms but leaves it a good one. It meets the first search, so the
  // second overtakes it.
  client.world.faults.push({ path, times: 1, status: 200, delay: 150 });
  await client.type('Name', 'tank');
  // Not awaited, so that the next search starts while this one is still under way.
  void client.click('Search');
  await client.type('Name', 'crane');
  await client.click('Search');
  // 200 ms outlast the delay of 150 ms, so the late reply has had time to do harm before the text
  // is read.
  await new Promise((resolve) => setTimeout(resolve, 200));
  await client.settle();
  expect(client.text()).toContain('Crane licence');
  expect(client.text()).not.toContain('Tank inspectors');
});

it('leads to what it has found, but takes nobody out of a field that he fills in meanwhile', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('assessment/list');
  await client.click('Search');
  // After a search the focus moves to the table of results, which spares keyboard users the way
  // there.
  expect(document.activeElement?.localName).toBe('table');

  const path = AdminAssessment.getAssessmentList;
  client.world.faults.push({ path, times: 1, status: 200, delay: 50 });
  // Not awaited: the field must get the focus during the 50 ms in which the reply is held back.
  void client.click('Search');
  const name = document.querySelector<HTMLInputElement>('#assessment-name');
  name?.focus();
  await client.fill(name, 'crane');
  await new Promise((resolve) => setTimeout(resolve, 100));
  await client.settle();
  // The reply has arrived by now, as 100 ms have passed, and the focus must still be where he
  // types.
  expect(document.activeElement).toBe(name);
});

it('exports all it has found when the ticked assessments were deleted, and says why', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('assessment/list');
  await client.type('Name', 'crane');
  await client.click('Search');
  await client.tick('Crane licence');
  // The name is a link to the editor in this variant. Leaving the list this way keeps the tick.
  await client.click('Crane licence');
  const published = publishedAssessments(client.tenant);
  // Deletes the ticked assessment on the server while the editor is open, so the list that loads
  // after Cancel has no row for the kept tick.
  published.all = published.all.filter(({ name }) => name !== 'Crane licence');
  await client.click('Cancel');
  // The export hands its file to the browser through this call, so the spy can catch the blob.
  const create = vi.spyOn(URL, 'createObjectURL');
  await client.click('Export');
  // Undefined until the file is written, which keeps waitUntil polling; writing a workbook may
  // take a while, hence the long limit.
  const written = () => create.mock.calls[0]?.[0] as Blob | undefined;
  const [sheet] = await readSheets(await vi.waitUntil(written, { timeout: 60_000 }));
  create.mockRestore();
  // The one tick matches no row, so both remaining rows are exported, and the warning below counts
  // the tick that was missed.
  expect(sheet?.rows.map(({ Assessment }) => Assessment)).toEqual([
    'Crane rules of 1998',
    'Crane signals',
  ]);
  await client.settle();
  expect(client.text()).toContain('Ticked, but not in this list: 1');
});
