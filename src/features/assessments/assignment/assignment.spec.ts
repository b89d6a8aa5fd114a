import type { AssessmentAssignmentRow } from '#protocol/assessments/assignment';
import { AdminAssessment } from '#protocol/assessments/paths';
import { TestClient } from '#testing/test-client';

const menu = '/admin/subpagelist/1';

it('finds assessments and people, and assigns the ones to the others', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open(`${menu}/searchassess`);
  await client.type('Name', 'tank');
  await client.click('Search');
  const [search] = client.requests.filter(({ url }) =>
    url.includes(AdminAssessment.getAssessmentList),
  );
  expect(search?.url.split('?')[1]).toBe(
    'DomainID=20184&Name=tank&TopicIDs=&Status=Active&Sequence=ALL&StartDateTime=&EndDateTime=',
  );
  await client.click('Assign');
  expect(client.text()).toContain('Tick the assessments first');

  await client.tick('Tank inspectors');
  await client.click('Assign');
  expect(client.text()).toContain('Chosen assessments: 1');
  await client.type('Search text', 'lindqvist');
  await client.click('Search');
  await client.tick('learner');
  await client.click('Assign');

  expect(client.text()).toContain('Training Batch Assigned Successfully.');
  const sent = client.requests.find(({ url }) => url.includes(AdminAssessment.assignAssessment));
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
  expect(document.querySelectorAll('tbody input:checked')).toHaveLength(0);
});

it('says at once when a reload has forgotten what was to be assigned', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open(`${menu}/assess/searchuser`);
  expect(client.text()).toContain('Choose assessments first');
  await client.click('Back to the search');
  expect(location.pathname).toBe(`${menu}/searchassess`);
});

it('asks nothing while a range of days lacks an end', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open(`${menu}/searchassess`);
  const from = document.querySelector<HTMLInputElement>('app-range-field input');
  if (from) from.value = '2026-03-01';
  from?.dispatchEvent(new Event('input'));
  await client.click('Search');
  expect(client.requests.some(({ url }) => url.includes('AssessmentList?'))).toBe(false);
});
