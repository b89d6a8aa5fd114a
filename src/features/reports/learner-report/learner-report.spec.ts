/*
 * Checks the learner's reports in two ways: first the functions that read replies and prepare
 * requests, then the whole page through a TestClient. The page tests click and choose by visible
 * text, and compare what shows with the requests that the client has recorded. To make a request
 * fail or lag, they push a fault for its path with times set to 1, so that a later try succeeds.
 */
import { AlertService } from '#core/alert.service';
import { elearn } from '#protocol/courses/paths';
import {
  type MasterFilterGroup,
  reportMyPerformance,
  reportTeamPerformance,
} from '#protocol/reports/paths';
import { TestClient } from '#testing/test-client';
import { readCertificate } from './earned-certificates';
import { reportDifferences } from './report-differences';
import { about, itemsIn, rowsIn } from './report-rows';
import { chooseMasters, readTeamReport, sentDay } from './team-reports';

/**
 * The slash before the path keeps out a longer name that merely ends the same.
 */
const asked = (client: TestClient, path: string) =>
  client.requests.filter(({ url }) => new URL(url).pathname.endsWith(`/${path}`));

/**
 * The parameters of the latest request to the path. If there was none, the placeholder address
 * yields an empty object, and the comparison fails instead of the URL constructor.
 */
const query = (client: TestClient, path: string) =>
  Object.fromEntries(new URL(asked(client, path).at(-1)?.url ?? 'http://none').searchParams);

/** Clicks a button of the open tab. */
async function press(client: TestClient, tab: 'own' | 'team', text: string) {
  // Searches one tab only, since an opened tab stays in the page while hidden and both have a
  // button such as "View Report". Without a match nothing is clicked, and the expectations that
  // follow have to notice.
  const buttons = client.element().querySelectorAll<HTMLElement>(`app-${tab}-performance button`);
  [...buttons].find(({ textContent }) => textContent.includes(text))?.click();
  await client.settle();
}

// Business tenants send just the chosen ids, joined by commas. For b2c the position counts: each
// empty choice becomes 0 and a comma follows every value, the last one too.
it.each([
  ['business', ['', '', ''], ''],
  ['business', ['', '12', '', '7'], '12,7'],
  ['b2c', ['', '', ''], '0,0,0,'],
  ['b2c', ['', '12', '', '7'], '0,12,0,7,'],
] as const)('sends masters of %s: %j as "%s"', (edition, chosen, sent) => {
  expect(reportDifferences[edition].sentMasters(chosen)).toBe(sent);
});

// The day comes first and loses its leading zero, as does the month: 2024-03-04 becomes 4/3/2024.
// An empty field stays empty.
it.each([
  ['2024-03-04', '4/3/2024'],
  ['2024-12-31', '31/12/2024'],
  ['', ''],
])('sends the day %s as "%s"', (day, sent) => {
  expect(sentDay(day)).toBe(sent);
});

/**
 * The id serves as the name too. ParentID is a text that can list several parents, such as
 * "11,12".
 */
const city = (MasterDataID: number, ParentID: string | null) => ({
  MasterDataID,
  MasterDataName: String(MasterDataID),
  ParentMasters: null,
  ParentID,
});
/**
 * The ids 1, 11 and 12 share a digit on purpose. Below 1 lies only city 23; a search for "1"
 * within the texts would find 21 and 22 as well.
 */
const masters: readonly MasterFilterGroup[] = [
  { KeyID: 1, KeyName: 'Region', FilterCol: [city(1, null), city(11, null), city(12, '0')] },
  { KeyID: 2, KeyName: 'City', FilterCol: [city(21, '11'), city(22, '11,12'), city(23, '1')] },
  { KeyID: 3, KeyName: 'Shift', FilterCol: [city(31, null)] },
];

// Each case gives the choices, whether they narrow, how many masters each group then offers, and
// the values that remain. Choosing 12 leaves city 22 alone, and 11 leaves 21 and 22. Choosing 1
// leaves 23, so a chosen 22 is emptied. Shift has no parents and keeps its one master throughout.
it.each([
  ['leaves all without a choice', ['', '', ''], true, [3, 3, 1], ['', '', '']],
  ['narrows to what lies below one of several parents', ['12'], true, [3, 1, 1], ['12', '', '']],
  ['drops what is no longer offered', ['1', '22', '31'], true, [3, 1, 1], ['1', '', '31']],
  [
    'leaves masters that lie below nothing',
    ['11', '22', '31'],
    true,
    [3, 2, 1],
    ['11', '22', '31'],
  ],
  ['narrows nothing for customers', ['1', '22'], false, [3, 3, 1], ['1', '22', '']],
] as const)('%s', (_, chosen, narrows, offered, values) => {
  const found = chooseMasters(masters, chosen, narrows);
  expect(found.map(({ master }) => master.FilterCol.length)).toEqual(offered);
  expect(found.map(({ value }) => value)).toEqual(values);
});

it('takes the counts of a team from its own report, and keeps them where it has none', () => {
  // The digit after the "C" tells the rows apart: 1 for the series, 2 for the counts, 3 for the
  // names of masters.
  const counts = { TableFlag: 'C2', NoofAssignedUsers: 9, NoofcompletedUsers: '4' };
  const region = { TableFlag: 'C3', MasterName: 'Region' };
  // Of two rows with counts the first wins, so 9 is kept and not 1. Counts come out as texts,
  // whether they arrive as numbers or not.
  const first = readTeamReport([counts, { ...counts, NoofAssignedUsers: 1 }, region], 'C');
  expect(first).toEqual({ series: [], assigned: '9', completed: '4', masters: ['Region'] });
  const row = { TableFlag: 'C1', CourseName: 'Knots', Users: 2 };
  // Without a C2 row the counts of the earlier report stay, but its masters don't: they become an
  // empty list.
  expect(readTeamReport([row], 'C', first)).toEqual({ ...first, series: [row], masters: [] });
});

it('reads items and certificates whatever the service calls their members', () => {
  // The null must be dropped, and the id has to come from Value, not from TableFlag, which is a
  // number too.
  const rows = rowsIn({ Table: [{ TableFlag: 2, Value: 7, Text: 'Knots' }, null] });
  expect(itemsIn(rows)).toEqual([{ id: '7', text: 'Knots' }]);
  const records = [
    { UserID: 7, RefCourseId: 8, CourseName: 'Ropes' },
    { UserID: 1, RefCourseId: 7, CourseName: 'Knots' },
  ];
  // The item's id is 7. The first record has a 7 as well, but as UserID, and mustn't match.
  expect(about(records, itemsIn(rows)[0])).toEqual([records[1]]);
  // A record of another item, whose topic has the same id.
  const several = { TopicID: 7, CourseID: 8, CourseName: 'Ropes' };
  expect(about([several, ...records], itemsIn(rows)[0])).toEqual([records[1]]);
  const told = { type: 'LP', name: 'R&D', date: '04/09/2025', score: '90' };
  const portal = { Name: 'R&D', RawScore: 90, courseCompletionDate: '04/09/2025' };
  // None of these members but moduleType has a fixed name; the score of 90 becomes a text.
  expect(readCertificate({ moduleType: 'LP', ...portal })).toEqual(told);
});

it('opens on the team once, when the home page showed it last', async () => {
  const stored = { loadTeamPerformanceReport: 'true' };
  const client = new TestClient({ user: 'manager', stored });
  await client.open('/b2b/report');
  // One request for the team and none for the learner show that the other tab wasn't even created.
  // The mark is gone, so the next visit begins with the learner's own tab.
  expect(asked(client, reportTeamPerformance.getCourse)).toHaveLength(1);
  expect(asked(client, reportMyPerformance.getPerformanceReport)).toHaveLength(0);
  expect(localStorage.getItem('loadTeamPerformanceReport')).toBeNull();

  await client.click('My performance');
  expect(client.text()).toContain('Forklift: the daily check');
  await client.click('Team performance');
  // Still one request: the team's tab was hidden, not created anew.
  expect(asked(client, reportTeamPerformance.getCourse)).toHaveLength(1);
});

it('narrows the learner’s own reports to one course, and asks for his records once', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/report');
  await client.choose('own-report', 'Assessments passed and failed');
  expect(client.text()).toContain('Assessments passed and failed | All');
  await client.choose('own-item', 'Radio alphabet');
  // A choice alone changes nothing; the table narrows with "View Report".
  expect(client.text()).toContain('Fire classes');
  await client.click('View Report');
  expect(client.text()).toContain('Assessments passed and failed | Radio alphabet');
  expect(client.text()).not.toContain('Fire classes');
  await client.click('Reset');
  expect(client.text()).toContain('Forklift: the daily check');
  // Another report, the narrowing and the reset all worked with the records at hand.
  expect(asked(client, reportMyPerformance.getPerformanceReport)).toHaveLength(1);
});

it('begins with learning paths for customers, and lists the certificates of these', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open('/b2c/report');
  expect(asked(client, reportMyPerformance.getB2CuserLPData)).toHaveLength(1);
  expect(asked(client, reportMyPerformance.getPerformanceReport)).toHaveLength(0);
  await client.choose('own-report', 'Certificates');
  expect(client.text()).toContain('Savings, step by step');
  expect(client.text()).not.toContain('Health & Safety');
  await client.choose('own-item', 'R&D & Q&A');
  await client.click('View Report');
  expect(client.text()).not.toContain('Savings, step by step');
  // Keeps the test from opening a window. Null is also what a browser returns for a blocked one;
  // the request is made all the same.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  // The first button of a row shows the certificate; one for sharing would come after it.
  client.element().querySelector<HTMLElement>('app-earned-certificates li button')?.click();
  await client.settle();
  open.mockRestore();
  // The chosen name was "R&D & Q&A", so this is its escaped form, not the plain one.
  expect(query(client, elearn.viewCertificate)).toMatchObject({
    ModuleType: 'LP',
    ModuleName: 'R_?_D & Q&A',
    ModuleDate: '04/09/2025',
  });
});

it('refuses a period without an end, and keeps what shows when a report fails', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/report');
  await client.click('Team performance');
  const count = () => asked(client, reportTeamPerformance.getCourse).length;
  const enter = (id: string, day: string) => client.fill(`#${id}`, day);
  await enter('team-from', '04/03/2024');
  await press(client, 'team', 'View Report');
  // Only the start is filled in so far.
  expect(client.get(AlertService).latest()?.text).toBe('ENDDATEGREATERTHANSTARTDATE');
  await enter('team-to', '03/03/2024');
  await press(client, 'team', 'View Report');
  // The end is now a day before the start. It stays in the field to be corrected, and the count of
  // 1 is the request made on opening: neither press sent another.
  expect(client.element().querySelector<HTMLInputElement>('#team-to')?.value).toBe('03/03/2024');
  expect(count()).toBe(1);

  await enter('team-to', '31/12/2026');
  await client.choose('team-item', 'R&D <b>');
  await client.choose('team-master-0', 'North');
  await press(client, 'team', 'View Report');
  // The chosen names go out as ids, and the days without leading zeros.
  expect(query(client, reportTeamPerformance.getCourseOrgReport)).toMatchObject({
    MasterDataIDs: '101',
    Ref_CourseId: '3',
    FromDate: '4/3/2024',
    ToDate: '31/12/2026',
  });
  // The message about the period has to be gone once a report succeeds.
  expect(client.get(AlertService).latest()).toBeNull();
  const shown = client
    .element()
    .querySelector('app-team-performance app-admin-grid tbody')?.textContent;
  // The brackets show as text, which they wouldn't if the name were read as markup.
  expect(shown).toContain('R&D <b>');
  expect(shown).not.toContain('South');

  const fault = { path: reportTeamPerformance.getCourse, times: 1, status: 500, delay: 0 };
  client.world.faults.push(fault);
  await press(client, 'team', 'View Report');
  expect(client.get(AlertService).latest()?.text).toBe('SOMETHING_WENT_WRONG');
  expect(
    client.element().querySelector('app-team-performance app-admin-grid tbody')?.textContent,
  ).toBe(shown);

  // There is no 31 February, so the field holds a text that is no day. "Reset" has to clear this
  // too.
  await enter('team-from', '31/02/2024');
  await press(client, 'team', 'Reset');
  expect(client.element().querySelector<HTMLInputElement>('#team-from')?.value).toBe('');
  expect(client.text()).toContain('Radio discipline'); // "Reset" loads the report of all courses
});

it('prints all rows of the team, and begins another report on its first page', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/report');
  await client.click('Team performance');
  const grid = client.element().querySelector('app-team-performance app-admin-grid');
  const page = document.implementation.createHTMLDocument();
  // Takes the place of the print window: an empty document to write to, and functions that do
  // nothing.
  const opened = { document: page, print: vi.fn(), addEventListener: vi.fn() };
  const open = vi.spyOn(window, 'open').mockReturnValue(opened as unknown as Window);
  const draw = vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('');
  // Goes to the second page first, so that the print can't pass by copying what shows: it must
  // begin with the first row all the same.
  grid?.querySelector<HTMLElement>('[title="2"]')?.click();
  await client.settle();
  await press(client, 'team', 'Print');
  const printed = [...page.querySelectorAll('app-admin-grid tbody tr')];
  expect(printed[0]?.textContent).toContain('Ana Lindqvist');
  expect(printed.length).toBeGreaterThan(100);
  expect(printed.at(-1)?.textContent).not.toBe(printed[0]?.textContent);
  open.mockRestore();
  draw.mockRestore();

  const shownPage = () => grid?.querySelector('.ant-pagination-item-active')?.textContent.trim();
  // Printing has left the grid on its second page; only the change of report leads back to the
  // first.
  expect(shownPage()).toBe('2');
  await client.choose('team-report', 'Assessments of your team');
  expect(shownPage()).toBe('1');
});

it('leads from region to city to people, and back from an empty level', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/report');
  await client.click('Team performance');
  await client.choose('team-report', 'Your team, level by level');
  const drill = () => client.element().querySelector('app-grildown-report')?.textContent ?? '';
  await press(client, 'team', 'South');
  expect(drill()).toContain('Antwerp');
  expect(drill()).toContain('Utrecht');
  await press(client, 'team', 'Utrecht');
  // Utrecht has no rows, so it doesn't join the trail and is held as the empty level. "Back"
  // therefore leads to South, the last level of the trail, and not past it to the regions.
  expect(drill()).toContain('Nobody in your team belongs here');
  await press(client, 'team', 'Back');
  expect(drill()).toContain('Antwerp');
  await press(client, 'team', 'Rotterdam');
  expect(drill()).toContain('Ana Lindqvist');
  // The path joins the id of South, 102, with that of the clicked Rotterdam, 204. Utrecht has left
  // nothing in it.
  expect(asked(client, reportTeamPerformance.getDrilDownReportData).at(-1)?.body).toEqual({
    DomainID: '20184',
    UserID: '2018403',
    CourseID: '',
    Condition: '',
    SelectedMasterDataIDs: '102,204',
  });
  // The trail now holds the first level, South and Rotterdam, so two steps lead back to the
  // regions.
  await press(client, 'team', 'Back');
  await press(client, 'team', 'Back');
  expect(drill()).toContain('Overseas');
});

it('changes a team’s heading together with all its figures', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/report');
  await client.click('Team performance');
  const report = () => client.element().querySelector('app-team-performance > [aria-busy]');
  const figures = () => report()?.querySelector('.counts')?.textContent;
  // Heading and counts are compared as a pair, so a change in just one of them fails the test.
  const shown = () => [report()?.querySelector('h2 + p')?.textContent, figures()];
  const before = shown();
  expect(before[0]).toBe('All');
  await client.choose('team-item', 'Crane signals');
  // Each of the two requests fails once while the other can succeed. Half a report mustn't change
  // the heading, the counts or the table.
  for (const path of [reportTeamPerformance.getCourse, reportTeamPerformance.getCourseOrgReport]) {
    client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
    await press(client, 'team', 'View Report');
    expect(shown()).toEqual(before);
    expect(report()?.querySelector('tbody')?.textContent).toContain('Radio discipline');
  }

  const path = reportTeamPerformance.getCourse;
  // No failure this time, just a reply late enough for the busy state to be seen.
  client.world.faults.push({ path, times: 1, status: 200, delay: 100 });
  // Not awaited yet, because the old heading and figures have to be checked while the reply is on
  // its way.
  const pressed = press(client, 'team', 'View Report');
  await expect.poll(() => report()?.getAttribute('aria-busy')).toBe('true');
  expect(shown()).toEqual(before);
  await pressed;
  await expect.poll(() => report()?.getAttribute('aria-busy')).toBe('false');
  expect(shown()[0]).toBe('Crane signals');
  expect(figures()).not.toBe(before[1]);
});

it('keeps level, trail and heading when it can’t begin anew', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/report');
  await client.click('Team performance');
  const path = reportTeamPerformance.getDrilDownReportData;
  const fail = () => client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  // Set before the report is chosen, so that its very first request fails. That must not look like
  // a team without people.
  fail();
  await client.choose('team-report', 'Your team, level by level');
  expect(client.text()).not.toContain('Nobody in your team');
  await press(client, 'team', 'Try again');
  await press(client, 'team', 'South');
  await client.choose('team-item', 'Crane signals');
  // "Start again" would keep the course of the rows shown, "View Report" would take the newly
  // chosen one. Both fail, so South's cities, the trail and the heading stay.
  for (const button of ['Start again', 'View Report']) {
    fail();
    await press(client, 'team', button);
  }
  expect(client.element().querySelector('app-team-performance h2 + p')?.textContent).toBe('All');
  await press(client, 'team', 'Rotterdam');
  // The course is still the empty one: the component takes over a new course only when its reply
  // has arrived. The path shows that South is still on the trail.
  expect(asked(client, path).at(-1)?.body).toMatchObject({
    CourseID: '',
    SelectedMasterDataIDs: '102,204',
  });
  await press(client, 'team', 'View Report');
  expect(client.element().querySelector('app-team-performance h2 + p')?.textContent).toBe(
    'Crane signals',
  );
  // The same press now succeeds and begins at the first level, where there is nothing to go back
  // to.
  expect(client.element().querySelector('app-grildown-report nav')).toBeNull();
});
