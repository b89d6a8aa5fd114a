import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { AdminReport } from '#protocol/reports/paths';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

async function openReport(address: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(`reports/${address}`);
  const sent = (api: keyof typeof AdminReport) =>
    client.requests.filter(({ url }) => url.endsWith(AdminReport[api])).at(-1)?.body;
  /** The buttons that look alike stand in the order of their blocks. */
  const view = async (place: number) => {
    const buttons = [...client.element().querySelectorAll('button')];
    buttons.filter(({ textContent }) => textContent.trim() === 'View Report')[place]?.click();
    await client.settle();
  };
  return { client, sent, view };
}

it('shows the records of those courses and users that the filters leave', async () => {
  const { client, sent, view } = await openReport('elearn/individual');
  const learner = accountOf(client.world, 'b2b', 'learner').person.id;
  const attempt = attemptsOf(client.tenant).get(`${learner} 103`);
  if (!attempt) throw new Error('Nothing begun');
  Object.assign(attempt, { status: 'Completed', score: 0 });

  await client.type('Last name', 'lindqvist');
  await client.tick('Course Topic');
  await client.tick('Terminal safety');
  await client.tick('Course Name');
  expect(client.text()).toContain('Safety rules of 2019');
  expect(client.text()).not.toContain('Forklift');
  await client.tick('Terminal safety');
  await client.tick('Forklift');
  await view(0);

  expect(client.text()).toContain('1 found');
  expect(client.text()).toContain('Ana Lindqvist learner ana.lindqvist@harbour.example');
  expect(client.text()).toContain('Forklift: the daily check SCORM Course Completed 0');
  expect(sent('ElearnReports')).toMatchObject({
    SearchBy: 'LastName,Active',
    SearchValue: 'lindqvist~#All',
    RefTopicIDs: '',
    RefCourseIDs: '103',
    ReportName: 'COURSEINDIVIDUALREPORT',
    ReportType: 'PREVIEW',
  });
  expect(sent('ElearnReports')).not.toHaveProperty('ViewMode');
});
