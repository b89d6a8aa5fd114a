/*
 * Tests the dashboard at three levels. Some tests call statisticsOf directly with small replies,
 * one sends signed requests to the demo server, and the others drive the page through a test
 * client. Those that need a slow or failing reply push a fault for the statistics path just before
 * the step that should meet it.
 */
import { newWorld } from '#demo-server/new-world';
import { Dashboard } from '#protocol/reports/paths';
import { readSheets } from '#ui/sheets/read-sheets';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { kindOf, statisticsOf } from './statistics';

const path = Dashboard.dashboardStatistics;
/**
 * Returns the key itself, so expectations don't depend on a translation.
 */
const say = (key: string) => key;
/** A long time limit, since the machine may be busy. */
const soon = { timeout: 60_000 };
const shows = (client: TestClient, text: string) =>
  vi.waitFor(() => expect(client.text()).toContain(text), soon);

it('puts figures beside those of all organisations, topic by topic', () => {
  // Numbers come both as text and as numbers, and domainID must not appear as a figure. The rows
  // without a text get the label "", which pairs Courses 3 with 90, while Fire pairs 2 with 40.
  // Radio exists only globally, so its own number stays undefined rather than 0.
  const reply = {
    Elearn: { domainID: 7, Courses: '3', Topics: [{ Topic: 'Fire', Done: 2, AvgRating: '4.5' }] },
    GlobalElearn: [{ Courses: 90 }, { Topic: 'Fire', Done: 40 }, { Topic: 'Radio', Done: 0 }],
  };
  const told = statisticsOf(reply, kindOf('ELEARN'), say).map(({ label, measures }) => [
    label,
    ...measures.map(({ global, isRating, name, own }) => [name, own, global, isRating]),
  ]);
  expect(told).toEqual([
    ['', ['Courses', 3, 90, false]],
    ['Fire', ['Done', 2, 40, false], ['AvgRating', 4.5, undefined, true]],
    ['Radio', ['Done', undefined, 0, false]],
  ]);
});

// Both rows have Users as their single figure, so the groups merge: Users becomes the label, and
// the languages become the titles.
it('shows things with one and the same figure together', () => {
  const Usability = [
    { Language: 'Dutch', Users: 4 },
    { Language: 'Greek', Users: 1 },
  ];
  // An unknown word falls back on the usability kind, which reads the Usability member.
  const [all, ...others] = statisticsOf({ Usability }, kindOf('anything'), say);
  expect(all?.label).toBe('Users');
  expect(all?.measures.map(({ own, title }) => [title, own])).toEqual([
    ['Dutch', 4],
    ['Greek', 1],
  ]);
  expect(others).toEqual([]);
});

// Rows of stars have no text, so their first number moves into the label: Rating 5 with Count 10
// becomes "Rating: 5" with 10. The levels share their first text, Fire, so all their texts are
// joined. Without this, rows with equal labels would overwrite each other's Count.
it.each([
  ['stars', [5, 4].map((Rating) => ({ Rating, Count: Rating * 2 })), ['Rating: 5', 'Rating: 4']],
  [
    'levels of one topic',
    ['Easy', 'Hard'].map((Level, i) => ({ Topic: 'Fire', Level, Count: 10 - i * 2 })),
    ['Fire · Easy', 'Fire · Hard'],
  ],
])('keeps the figures of rows with the same label apart: %s', (_, Rows, titles) => {
  const [all] = statisticsOf({ Elearn: { Rows } }, kindOf('ELEARN'), say);
  expect(all?.measures.map(({ own, title }) => [title, own])).toEqual([
    [titles[0], 10],
    [titles[1], 8],
  ]);
});

// The largest count on a side gets 100 * largest / largest, so each side must have a bar of 100
// per cent. On a common scale the smaller side would stay below that.
it('measures each side by its own largest count, however small an organisation is', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/dashboard');
  await client.click('Courses');
  const widths = (side: string) =>
    [...client.element().querySelectorAll<HTMLElement>(`app-measures.all .${side} .bar`)].map(
      ({ style }) => parseFloat(style.inlineSize),
    );
  expect(Math.max(...widths('own'))).toBe(100);
  expect(Math.max(...widths('global'))).toBe(100);
});

it('stays at the kind that was chosen last, however late others come', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/dashboard');
  // Holds back one reply, that for Courses, so it is still under way when Assessments is chosen.
  client.world.faults.push({ path, times: 1, status: 200, delay: 100 });
  const tabs = [...client.element().querySelectorAll<HTMLElement>('.tabs button')];
  tabs.find(({ textContent }) => textContent.includes('Courses'))?.click();
  await client.click('Assessments');
  const active = () => client.element().querySelector('.tabs .active')?.textContent.trim();
  // The active tab is checked before the figures, since it must change without waiting for them.
  expect(active()).toBe('Assessments');
  await shows(client, 'Passed assessments');

  await client.click('Overall');
  expect(active()).toBe('Overall');
  await shows(client, 'Active users');
});

it('asks for the days that were chosen, and keeps its own figures when that fails', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/dashboard');
  await client.click('Courses');
  await shows(client, 'All organisations');
  // Pushed only after the first figures have shown, so that there is something to keep when the
  // next request fails.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  const [from, to] = client
    .element()
    .querySelectorAll<HTMLInputElement>('app-day-input input:first-of-type');
  for (const [field, day] of [
    [from, '01/03/2026'],
    [to, '31/03/2026'],
  ] as const) {
    if (!field) throw new Error('No field for a day');
    field.value = day;
    field.dispatchEvent(new Event('input'));
    await client.settle();
  }
  const asked = client.requests.filter(({ url }) => url.includes(path)).at(-1)?.url;
  // Days are typed with the day first, but are sent with the year first: 01/03/2026 becomes
  // 2026-03-01.
  expect(asked).toMatch(/StatisticsType=ELEARN&FromDate=2026-03-01&ToDate=2026-03-31$/);
  await shows(client, 'Completed courses');
  // The organisation's own figures stay, but the global ones go, as they may belong to the earlier
  // days.
  expect(client.text()).not.toContain('All organisations');
  // The fault was for one reply, so the second attempt succeeds and the comparison returns.
  await client.click('Try again');
  await shows(client, 'All organisations');
});

it.each(['ASSESS', 'ClassRoomTraining'])('counts nothing of days to come: %s', (type) => {
  const ask = signedCalls(newWorld(), 'b2b', 'manager');
  const figures = (from: string) => {
    const query = `StatisticsType=${type}&FromDate=${from}&ToDate=`;
    const { body } = ask('GET', `${path}?${query}`);
    const [own] = statisticsOf(body as object, kindOf(type), say);
    return own?.measures.map((measure) => measure.own);
  };
  // Proves that the figures aren't 0 to begin with; otherwise the zeros below would say nothing
  // about the days.
  expect(figures('')).not.toContain(0);
  // The three counts must be present as 0, not missing from the reply.
  expect(figures('2999-01-01')).toEqual([0, 0, 0]);
});

it('tells others that they may not see it', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/dashboard');
  expect(client.text()).toContain('You have no access to this page');
  // A refusal is lasting, so the page must not offer another attempt.
  expect(client.text()).not.toContain('Try again');
});

it('exports the courses with the known columns first', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/dashboard');
  // The spy catches the Blob for which the export creates an object URL, so that the written
  // workbook can be read back.
  const create = vi.spyOn(URL, 'createObjectURL');
  await client.click('Export courses');
  const written = () => create.mock.calls[0]?.[0] as Blob | undefined;
  const book = await vi.waitUntil(written, soon);
  const [sheet] = await readSheets(book);
  create.mockRestore();
  const heads = Object.keys(sheet?.rows[0] ?? {});
  expect(heads.slice(0, 3)).toEqual(['Domain Name', 'Domain Abbrevation', 'Course Topic']);
  // The twelve known columns take indexes 0 to 11, so this slice holds the last of them and the
  // one unknown member, which keeps its raw name.
  expect(heads.slice(11)).toEqual(['No. of Users Course Not Attempted', 'courseLevel']);

  client.world.retold = () => null; // the server's reply if there are no courses
  await client.click('Export courses');
  expect(client.text()).not.toContain('Something went wrong');
});

it('sends phones to the web portal without asking for the rows', async () => {
  const client = new TestClient({ user: 'manager', device: new TestPhone() });
  await client.open('/b2b/dashboard');
  await client.click('Export courses');
  // The absence of the path among all requests shows that the export stopped before it asked for
  // the rows.
  const all = client.requests.map(({ url }) => url).join();
  expect(all).not.toContain(Dashboard.dashboardCourseOrgReport);
});
