/*
 * Tests the two points reports through a test client, from the clicks of an admin to the requests
 * sent and the table rows shown. One test calls learnerPoints directly, for cases of mixed types
 * and absent lists. The others open a report with openReport and then work through its page step
 * by step, so the order of their clicks matters.
 */
import { pointIndividualReport, PointOrganisationReport } from '#protocol/reports/paths';
import { TestClient } from '#testing/test-client';
import { learnerPoints } from './point-rows';

/**
 * Opens a report and returns two readers, which look afresh at each call: `sent` gives the body of
 * the latest request whose address ends in the path, `rows` the table's texts with runs of white
 * space made one space.
 */
async function openReport(address: string, path: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(`reports/points/${address}`);
  const sent = () => client.requests.filter(({ url }) => url.endsWith(path)).at(-1)?.body;
  const rows = () =>
    [...client.element().querySelectorAll('tbody tr')].map(({ textContent }) =>
      textContent.replace(/\s+/g, ' ').trim(),
    );
  return { client, sent, rows };
}

it('lists who has points, page by page, and sorts the page on view', async () => {
  const { client, sent, rows } = await openReport('individual', pointIndividualReport.userReport);
  await client.click('User Preview');
  expect(client.text()).toContain('25 found');
  expect(sent()).toMatchObject({ Start_Rage: '', End_Range: '', ReportType: 'NORMAL' });
  expect(rows()).toHaveLength(10);
  expect(rows()[0]).toContain('Ana Lindqvist learner');
  expect(rows()[0]).toContain('Netherlands South Holland Rotterdam Quay Crane operator');

  // Sorting must change the order but not the set of rows: the same ten learners stay on view,
  // though 25 were found.
  const before = rows();
  await client.click('Points');
  expect(rows()).not.toEqual(before);
  expect(rows().toSorted()).toEqual(before.toSorted());

  await client.type('Last name', 'nobody');
  await client.click('User Preview');
  expect(client.text()).toContain('No user matches this search');

  // This reply is a list too, but holds only a message about the session. It has to end as an
  // error, not as a search without matches.
  client.world.retold = () => [{ response: 'Session timed out' }];
  await client.click('User Preview');
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).not.toContain('No user matches this search');
});

it('asks for a range of points by both its ends', async () => {
  const { client, sent } = await openReport('individual', pointIndividualReport.userReport);
  const ends = [...client.element().querySelectorAll<HTMLInputElement>('app-filter-range input')];
  for (const [i, text] of ['400', '600'].entries()) {
    // Counts from the end: i - 2 is -2 for "400" and -1 for "600", so the last two inputs are
    // filled in, lower end first.
    const field = ends.at(i - 2);
    Object.assign(field ?? {}, { value: text });
    // Setting a value from code fires no event, so the page learns of it only through this one.
    field?.dispatchEvent(new Event('input'));
  }
  await client.settle();
  await client.click('User Preview');
  expect(sent()).toMatchObject({ Start_Rage: '400', End_Range: '600' });
});

it('tells what a learner’s masters are called, and leaves out who has no points', () => {
  // SrNo and Total_Point are accepted as numbers and as texts, since the rows below mix both.
  const row = (SrNo: number | string, Total_Point: number | string) => ({
    SrNo,
    Total_Point,
    User_code: `U${SrNo}`,
    User_name: '',
  });
  const userMasters = [
    { MasterName: 'City', UserMaster: 'Antwerp' },
    { MasterName: 'City', UserMaster: 'Utrecht' },
    { MasterName: 'Grade', UserMaster: 'A' },
  ];
  // As texts, "10" would sort before "9"; the expected order shows that SrNo is compared as a
  // number. Totals of "0" and 0 both drop out, and a user with neither list adds nothing.
  const found = learnerPoints([
    { IndivisualPointReport: [row('10', '5'), row(3, '0')], userMasters },
    { IndivisualPointReport: [row('9', 7), row(1, 0)], userMasters: null },
    {},
  ]);
  expect(found.map(({ City, Total_Point, User_code }) => [User_code, Total_Point, City])).toEqual([
    ['U9', 7, ''],
    ['U10', 5, 'Antwerp, Utrecht'],
  ]);
});

it('narrows what the organisation earned by one filter, and shows the lists one ticks', async () => {
  const path = PointOrganisationReport.pointReport;
  const { client, sent, rows } = await openReport('organisation', path);
  expect(client.text()).not.toMatch(/Point Level|Point code/);
  await client.tick('Point Activity');
  await client.tick('Completed a course');
  await client.tick('Shared an idea');
  await client.click('View Report');
  // The ids of the ticked activities are joined by a comma, in one value for the one filter that
  // is sent.
  expect(sent()).toMatchObject({ filedName: 'PointActivity', filedValue: '1,3' });
  expect(rows()).toHaveLength(2);

  const drops = [...client.element().querySelectorAll('app-formbuilder select')];
  const validity = drops.at(-1)?.id ?? '';
  await client.choose(validity, 'Lapsed'); // this filter is used instead of the activities
  await client.click('View Report');
  expect(sent()).toMatchObject({ filedName: 'Validity', filedValue: 'Lapsed' });
  expect(rows()).toEqual([expect.stringContaining('Lapsed after a year')]);
  await client.choose(validity, '');
  await client.click('View Report');

  // A second click on a list takes it away again. List 2 alone gives one row, both lists three,
  // and neither leaves the table empty.
  await client.tick('List 2');
  expect(rows()).toEqual([expect.stringContaining('Lapsed after a year')]);
  await client.tick('List 1');
  expect(rows()).toHaveLength(3);
  await client.tick('List 1');
  await client.tick('List 2');
  expect(rows()).toEqual([]);
});
