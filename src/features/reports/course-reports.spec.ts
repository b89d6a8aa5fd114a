/*
 * The pages for course and coupon reports are tested here against a demo server whose data some
 * tests change first. `openReport` opens a page as an admin and returns helpers to click a block's
 * button by its place and to read the last request sent to a report address. The checks cover what
 * the page shows, what it sends and, for mailed reports, what lands in the outbox.
 */
import { attemptsOf, openAttempt } from '#demo-server/subjects/courses/courses';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { AdminReport } from '#protocol/reports/paths';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

async function openReport(address: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(`reports/${address}`);
  // Gives the body of the latest request to this address, or undefined if there was none.
  const sent = (api: keyof typeof AdminReport) =>
    client.requests.filter(({ url }) => url.endsWith(AdminReport[api])).at(-1)?.body;
  /** Clicks the button of the block with this number. All of them have the same text. */
  const view = async (place: number) => {
    const buttons = [...client.element().querySelectorAll('button')];
    // Places count from 0 in the order of the page. If there is no button at that place, nothing
    // is clicked and no error is thrown, so a wrong number shows only in the checks that follow.
    buttons.filter(({ textContent }) => textContent.trim() === 'View Report')[place]?.click();
    // A plain `click()` returns at once, so the page needs this wait before its text is read.
    await client.settle();
  };
  return { client, sent, view };
}

it('shows the records of those courses and users that the filters leave', async () => {
  const { client, sent, view } = await openReport('elearn/individual');
  const learner = accountOf(client.world, 'b2b', 'learner').person.id;
  // The key is the person's id and the course's id with a space between them; 103 is the forklift
  // course.
  const attempt = attemptsOf(client.tenant).get(`${learner} 103`);
  if (!attempt) throw new Error('Nothing begun');
  // This changes the stored attempt itself, so the report is made from it. With a score of 0, the
  // expected row ends in `Completed 0`, which fails if a zero is treated like a missing score.
  Object.assign(attempt, { status: 'Completed', score: 0 });

  await client.type('Last name', 'lindqvist');
  await client.tick('Course Topic');
  await client.tick('Terminal safety');
  await client.tick('Course Name');
  expect(client.text()).toContain('Safety rules of 2019');
  expect(client.text()).not.toContain('Forklift');
  // The second click takes the tick away again, which brings the forklift course back into the
  // list of names. That is why `TopicIDs` is empty in the request and just the course is sent.
  await client.tick('Terminal safety');
  await client.tick('Forklift');
  await view(0);

  expect(client.text()).toContain('1 found');
  expect(client.text()).toContain('Ana Lindqvist learner ana.lindqvist@harbour.example');
  expect(client.text()).toContain('Forklift: the daily check SCORM Course Completed 0');
  expect(sent('ElearnReports')).toMatchObject({
    SearchBy: 'LastName,Active',
    SearchValue: 'lindqvist~#All',
    TopicIDs: '',
    RefCourseIDs: '103',
    ReportName: 'COURSEINDIVIDUALREPORT',
    ReportType: 'PREVIEW',
  });
  // `ViewMode` goes with the download tested at the end, not with a preview.
  expect(sent('ElearnReports')).not.toHaveProperty('ViewMode');
});

it('tells of a course that was published since, and when it was completed', async () => {
  const { client, view } = await openReport('elearn/individual');
  const { courses } = publishedOf(client.tenant);
  const known = courses.get(103);
  if (!known) throw new Error('No such course');
  // The page is already open when this course is added, so it stands for one published in the
  // meantime. The copy gets 903 both as its key and as its inner id, while course 103 stays as it
  // is.
  courses.set(903, { ...known, seen: { ...known.seen, id: 903, name: 'New on the quay' } });
  const attempt = openAttempt(
    attemptsOf(client.tenant),
    accountOf(client.world, 'b2b', 'learner'),
    903,
  );
  Object.assign(attempt, { status: 'Completed', completed: '09/03/2026' });
  await client.type('Last name', 'lindqvist');
  await view(0);
  expect(client.text()).toMatch(/New on the quay SCORM Course Completed .*09\/03\/2026/);
});

it('mails the whole report, and takes its word back when that fails', async () => {
  const { client, sent, view } = await openReport('elearn/individual');
  const path = AdminReport.ElearnReports;
  // Only the first request fails. The promise of an e-mail must not stay on the page then, and the
  // second try has to bring it back.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await view(1);
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).not.toContain('You will get a link to it by e-mail');
  await client.click('Close');

  await client.type('Score', '5');
  await view(1);
  expect(client.text()).toContain('You will get a link to it by e-mail');
  expect(client.world.outbox.at(-1)?.body).toContain('/reportdownload/');
  // The score of 5 typed above must not be sent, since this block mails the whole report whatever
  // the filters say.
  expect(sent('ElearnReports')).toMatchObject({ ReportType: 'Normal', FromScore: '', ToScore: '' });
});

it('mails for a period of a year at most, and begins anew with another one', async () => {
  const { client, view } = await openReport('elearn/individual');
  // Counted once the page is open; the same number at the end proves that neither the filters nor
  // the refused period sent a request.
  const { length } = client.requests;
  await client.tick('Course Status');
  await client.tick('Completed');
  await client.type('From', '29/2/2024');
  // The end is set to a year after the start. As 2025 has no 29 February, that day becomes 1
  // March.
  expect(client.element().querySelector<HTMLInputElement>('#report-to')?.value).toBe('01/03/2025');
  // The status ticked before is gone, because another period starts the filters anew.
  expect(client.text()).not.toContain('Completed');
  // One day past the end that was filled in, so the period is longer than a year and is refused.
  await client.type('To', '2/3/2025');
  await view(1);
  expect(client.text()).toContain('Choose two days that are no more than a year apart.');
  expect(client.requests).toHaveLength(length);
});

// Each row holds an address, the place of the button to click and the fields its request must
// contain; further fields are allowed. The organisation report is clicked in the first block and
// puts its report name into `ReportType`.
it.each([
  ['elearn/mandatory', 1, { ReportType: 'MANDATORY', ReportName: 'COURSEMANDATORYREPORT' }],
  [
    'elearn/organisation',
    0,
    {
      DomainID: expect.any(String) as string,
      ReportType: 'COURSEORGANIZATIONREPORT',
      Mandatory: 'All',
      Level: 'All',
    },
  ],
  ['elearn/userfeedback', 1, { ReportType: 'Normal', ReportName: 'COURSEFEEDBACKREPORT' }],
] as const)('asks for %s in its own way', async (address, button, request) => {
  const { sent, view } = await openReport(address);
  await view(button);
  expect(sent('ElearnReports')).toMatchObject(request);
});

it('shows coupons, and the users that a filter finds', async () => {
  const { client, sent, view } = await openReport('couponcodes');
  await client.type('Coupon code', 'spring');
  await view(0);
  expect(client.text()).toContain('SPRING & SUN Expired 0');
  // Dates are written for people, not like "2026-03-09T10:00".
  expect(client.text()).not.toMatch(/\d-\d\dT\d/);
  await client.click('Close');
  await client.type('User code', 'learner');
  await client.click('User Preview');
  expect(client.text()).toContain('1 found');
  // The preview of users goes to the same address as the coupons, so the last request there is the
  // one for the users.
  expect(sent('couponCodeReport')).toMatchObject({ SearchBy: 'UserCode,Active' });
  await client.click('Close');
  await client.type('User code', 'nobody');
  await client.click('User Preview');
  expect(client.text()).toContain('Nothing matches these filters');
});

it('shows only the columns that were picked, and shuts the picker when one goes on elsewhere', async () => {
  const { client } = await openReport('elearn/individual');
  await client.type('User code', 'learner');
  await client.click('User Preview');
  // The grid is searched anew at each call, so `heads` gives the columns that show at that moment.
  // The picker is taken just once and has to stay the same element throughout.
  const all = <Shown extends Element>(selector: string) => [
    ...client.element().querySelectorAll<Shown>(`#previewGrid ${selector}`),
  ];
  const heads = () => all('th').map(({ textContent }) => textContent.trim());
  const [picker] = all<HTMLDetailsElement>('details');
  if (!picker) throw new Error('No picker');

  picker.open = true;
  const names = ['Name', 'Active'];
  for (const label of all<HTMLElement>('details label'))
    if (names.includes(label.textContent.trim())) label.click();
  // Ticking columns must leave the picker open, so that several can be chosen before they are
  // applied.
  expect(picker.open).toBe(true);
  await client.click('Show the ticked ones');
  // Applying the ticks changes the columns and shuts the picker in one go, whereas showing all
  // columns, further down, leaves it open.
  expect([heads(), picker.open]).toEqual([names, false]);

  picker.open = true;
  await client.click('Show all');
  expect(heads()).toContain('Region');
  expect(picker.open).toBe(true);
  // A click on a cell stands for going on elsewhere on the page.
  all<HTMLElement>('td')[0]?.click();
  expect(picker.open).toBe(false);
});

it('says of a report that nobody has set up that there is nothing to filter by', async () => {
  // The test signs in at another tenant, where the coupon report has no filters to offer.
  const client = new TestClient({ user: 'admin', tenant: 'b2c' });
  await client.openEntry('reports/couponcodes');
  expect(client.text()).toContain('This report isn’t set up yet');
});

it('opens the report on mandatory courses as a file', async () => {
  const { client, sent } = await openReport('elearn/mandatory');
  const replace = vi.fn();
  vi.spyOn(window, 'open').mockReturnValue({ close: vi.fn(), location: { replace } } as never);
  await client.click('Download');
  const { host } = client.tenant;
  // The file has to come from the tenant's own host.
  expect(replace).toHaveBeenCalledWith(expect.stringContaining(`http://${host}/Download/Reports/`));
  expect(sent('ElearnReports')).toMatchObject({ ReportType: 'DOWNLOAD', ViewMode: 'Normal' });
});
