/*
 * Tests the report pages of many modules as an admin against the demo server. `openReport` opens a
 * page and returns two helpers beside the client: `press` clicks a button and waits for the page
 * to settle, and `sent` reads the newest request to a report's API. With these the tests compare
 * what the user sets, what the server is asked and what the page then says.
 */
import { Location } from '@angular/common';
import { wrapPath } from '#demo-server/subjects/files/uploads';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { AdminLibrary } from '#protocol/course-admin/paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { AdminReport, type ReportApi, type ReportRequest } from '#protocol/reports/paths';
import { signedCalls } from '#testing/signed-calls';
import { readSheets } from '#ui/sheets/read-sheets';
import { TestClient } from '#testing/test-client';

/** Opens a report. The first request to `missing` fails. */
async function openReport(address: string, missing?: string) {
  const client = new TestClient({ user: 'admin' });
  // Set before the page opens, so that it strikes the requests made while the page loads.
  if (missing) client.world.faults.push({ path: missing, times: 1, status: 500, delay: 0 });
  await client.openEntry(`reports/${address}`);
  const sent = (api: ReportApi) => {
    // Gives the newest match, because some tests press more than once. It is undefined if nothing
    // was sent, which one test relies on.
    const found = client.requests.filter(({ url }) => url.endsWith(AdminReport[api]));
    return found.at(-1)?.body as ReportRequest | undefined;
  };
  const press = async (name: string) => {
    const buttons = [...client.element().querySelectorAll('button')];
    // The whole text must match, so "Preview" doesn't hit "User Preview". A button that isn't
    // found is passed over without an error, and the checks after it have to notice.
    buttons.find(({ textContent }) => textContent.trim() === name)?.click();
    await client.settle();
  };
  return { client, press, sent };
}

/**
 * For reports whose request must hold this key even though no audience is chosen.
 */
const none = { AudienceIDs: '' };

// Each row gives the address, the API, the button, the expected `ReportType` and any further keys
// of the request. An undefined type means that the request must not carry one.
it.each<[string, ReportApi, string, string | undefined, ReportRequest?]>([
  ['assess/individual', 'AssessmentReports', 'View Report', 'Normal'],
  ['assess/organisation', 'AssessmentReports', 'View Report', undefined],
  ['assess/questionwise', 'AssessmentReports', 'View Report', 'Normal'],
  ['library', 'LibraryReports', 'Send report', 'Document'],
  ['library/organisation', 'LibraryReports', 'Send report', 'Document'],
  [
    'training/TMSFEEDBACK',
    'TMSFeedbackReport',
    'View Report',
    'Normal',
    { ...none, feedbackType: 'User' },
  ],
  [
    'learningpath/LPORG',
    'LearningPathReports',
    'Preview',
    'Normal',
    { ...none, LPSearchBy: '', LPSearchValue: '' },
  ],
  ['referencedocuments', 'LPReferenceReport', 'Preview', undefined, { ...none, DocumentIDs: '' }],
  ['portalaccess', 'LoginHistoryReports', 'View Report', undefined],
  ['support', 'IMSGeneralReport', 'View Report', undefined],
])('mails the report at %s', async (address, api, button, type, request = {}) => {
  const { client, press, sent } = await openReport(address);
  await press(button);
  expect(client.text()).toContain('You will get a link to it by e-mail');
  expect(client.world.outbox.at(-1)?.subject).toBe('Your report');
  // No filter has been touched, so these are the values a report starts with: active users, all of
  // them. `toMatchObject` lets the request hold other keys too.
  expect(sent(api)).toMatchObject({ ...request, SearchBy: 'Active', SearchValue: 'All' });
  expect(sent(api)?.['ReportType']).toBe(type);
});

// Each row pairs the label that is ticked with the word that is sent: "Has passed" goes out as
// "Passed", while "Failed" stays as it is.
it.each([
  ['questionwise', 'Has passed', 'Passed'],
  ['individual', 'Failed', 'Failed'],
])('tells of a record ticked at assess/%s what that report wants', async (address, name, told) => {
  const { client, press, sent } = await openReport(`assess/${address}`);
  // The first tick opens the filter, the second picks a choice in it.
  for (const row of ['Assessment Status', name]) await client.tick(row);
  await press('View Report');
  expect(sent('AssessmentReports')?.['AssessmentStatus']).toBe(told);
});

// The ticked topic is "Emergencies", and "Crane licence" belongs to another one. So it may be
// offered only where the topic doesn't narrow the list of assessments.
it.each([
  ['individual', false],
  ['questionwise', true],
])('offers at assess/%s the assessments of other topics, too: %s', async (address, offersAll) => {
  const { client } = await openReport(`assess/${address}`);
  for (const row of ['Assessment Name', 'Assessment Topic', 'Emergencies']) await client.tick(row);
  expect(client.text().includes('Crane licence')).toBe(offersAll);
});

it('sends a report without its other filters only if none of them says its type', async () => {
  // One of the requests for the other filters fails. The report's type depends on them here, so
  // the first press must send nothing; after another try the same press sends "Normal".
  const assessments = await openReport(
    'assess/individual',
    AdminLearningPath.blended.getLearningInterventionGroup,
  );
  await assessments.press('View Report');
  expect(assessments.sent('AssessmentReports')).toBeUndefined();
  await assessments.press('Try again');
  await assessments.press('View Report');
  expect(assessments.sent('AssessmentReports')).toMatchObject({ ReportType: 'Normal' });
});

it('sends the report on documents though its other filters haven’t come', async () => {
  // The counterpart to the test above: the plan for library reports sets `ReportType` to
  // "Document" in its own action, so a failed list of filters doesn't hold the report back.
  const { press, sent } = await openReport('library', AdminLibrary.getDocumentType);
  await press('Send report');
  expect(sent('LibraryReports')).toMatchObject({ ReportType: 'Document' });
});

it('says of a filter that the report doesn’t know that it narrows nothing', async () => {
  const { client, press, sent } = await openReport('referencedocuments');
  for (const row of ['Learning path', 'Radio']) await client.tick(row);
  expect(client.text()).toContain('This doesn’t narrow the report.');
  await press('Preview');
  // "Radio" is ticked, yet the key stays empty, which is why the page has to warn the user.
  expect(sent('LPReferenceReport')).toMatchObject({ LearningPathIDs: '' });
});

it('keeps the people but not the paths when another report is opened, if there is one', async () => {
  const { client, press, sent } = await openReport('learningpath/LPORG');
  const address = client.get(Location).path();
  // Swaps only the report's name in the current address, so the client moves from one report to
  // the next and keeps what it holds.
  const go = (name: string) => client.open(address.replace('LPORG', name));
  await client.type('First name', 'Ana');
  await client.type('Learning Path Name', 'Quay');
  // Lower case with a space at the end, yet it must lead to the plan under LPSUMMARY.
  await go('lpsummary%20');
  expect(client.text()).toContain('Summary of learning paths');
  await press('Preview');
  const request = sent('LearningPathReports');
  expect(request).toMatchObject({
    ReportName: 'LEARNINGPATHSUMMARYREPORT',
    SearchBy: 'FirstName,Active',
  });
  // The first name was kept, as `SearchBy` shows, but the name of the path must be gone from the
  // request.
  expect(request).not.toHaveProperty('LPName');
  await go('other');
  expect(client.text()).toContain('There is no such report');
});

it('shows what learners have asked for, with their files below the tenant’s address', async () => {
  const { client, press, sent } = await openReport('trainingrequests');
  const RequestFilePath = wrapPath(client.tenant, 'Download/ice.pdf');
  const wish = { RequestMessage: 'Ice', DescriptionMessage: 'Winter', RequestFilePath };
  // The learner's request is posted straight to the demo server before the admin presses the
  // button, so the report already includes it.
  const asLearner = signedCalls(client.world, 'b2b', 'learner');
  asLearner('POST', classroomTrainingModuleKeys.requestNewTraining, wish);
  await press('View Report');
  expect(client.text()).toContain('Ice Winter');
  expect(sent('TrainingNewRequest')?.['ReportType']).toBeUndefined();
  expect(client.text()).toContain('Crane signals at night');
  const links = [...client.element().querySelectorAll<HTMLAnchorElement>('td a')];
  // `href` read as a property is a full address, with relative paths resolved against the page.
  // Comparing hosts therefore shows whether the files were placed below the tenant's address.
  const files = links.map(({ href }) => new URL(href));
  const { host } = client.tenant;
  expect(files.map((file) => file.host)).toEqual([host, host, host]);
  expect(files.map(({ pathname }) => pathname)).toContain('/Download/ice.pdf');

  // The order is chosen before the second search, so the check below shows that a new search keeps
  // it.
  await client.click('Training asked for');
  await press('View Report');
  const order = client.element().querySelector('[aria-sort]');
  expect(order?.textContent).toContain('Training asked for');

  // Spied on without a replacement, so the export runs as usual and the Blob it passes can be read
  // back as a sheet.
  const create = vi.spyOn(URL, 'createObjectURL');
  await press('Export');
  const written = () => create.mock.calls[0]?.[0] as Blob | undefined;
  // Writing the sheet can outlast `press`, so this polls until the Blob is there.
  const [sheet] = await readSheets(await vi.waitUntil(written, { timeout: 60_000 }));
  create.mockRestore();
  expect(sheet?.rows.map((row) => row['Training asked for'])).toContain('Ice');
  expect(sheet?.rows[0]?.['Asked on']).toMatch(/^\d\d\/\d\d\/\d{4} \d\d:\d\d$/);
});

it('shows how far people are with their forms', async () => {
  const { client, press, sent } = await openReport('ojt');
  await client.tick('OBPF Name');
  expect(client.text()).not.toContain('Task group');
  expect(client.text()).not.toContain('Former code');
  await press('Preview');
  // Only the filter's name was ticked, no form in it, so `FormCodes` is sent empty.
  expect(sent('OJTIndivisualReport')).toMatchObject({ ReportType: 'Normal', FormCodes: '' });
  expect(client.text()).toContain('2 found');
  expect(client.text()).toContain('Ana Lindqvist');
});

it('empties the filters for people in course reports', async () => {
  const { client, press, sent } = await openReport('elearn');
  await client.type('First name', 'Ana');
  await press('User Preview');
  expect(sent('ElearnReports')).toMatchObject({ SearchBy: 'FirstName,Active' });
  await press('Close');
  await press('Clear');
  await press('User Preview');
  // Before clearing, `SearchBy` was "FirstName,Active". Afterwards only "Active" is left, which is
  // the starting value and not a filter the user filled.
  expect(sent('ElearnReports')).toMatchObject({ SearchBy: 'Active', ReportType: 'PREVIEW' });
});
