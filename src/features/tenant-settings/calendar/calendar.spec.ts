/*
 * Checks how codes become days and how holidays are ordered, then works through the two calendar
 * pages with a test client. The first tests call the functions directly with small lists. The
 * others click through a page and compare both its text and the data of the demo server, so they
 * cover the forms, the requests and the replies together.
 */
import { domainYearsOf, holidaysOf } from '#demo-server/subjects/tenant-settings/calendar';
import { calendarManagement, type Holiday } from '#protocol/tenant-settings/calendar';
import { TestClient } from '#testing/test-client';
import { type CalendarParts, dayOf, inOrder } from './calendar-parts';

/**
 * Codes start at 1, so a code never equals the index of its entry. This catches a mix-up of the
 * two.
 */
const numbered = (names: readonly string[]) => names.map((Name, i) => ({ Code: i + 1, Name }));
const parts: CalendarParts = {
  years: numbered(['2025', '2026']),
  months: numbered(['January', 'February', 'March']),
  days: numbered(Array.from({ length: 31 }, (_, i) => String(i + 1))),
};
const holiday = (YearCode: number | string, MonthCode: number, DayCode: number): Holiday => ({
  HolidayCode: `${YearCode}-${MonthCode}-${DayCode}`,
  HolidayName: 'Day',
  YearCode,
  MonthCode,
  DayCode,
});

// The expected text has the month as Date counts it, from 0, so February is 1. The code '2' as
// text must match the number 2 in the list. 29 February 2026 would roll over to 1 March and is
// refused, and year code 7 isn't in the list.
it.each([
  [holiday('2', 2, 28), '2026-1-28'],
  [holiday(2, 2, 29), undefined],
  [holiday(7, 1, 1), undefined],
])('finds the day of %j', (row, text) => {
  const day = dayOf(row, parts);
  expect(day && [day.getFullYear(), day.getMonth(), day.getDate()].join('-')).toBe(text);
});

it('shows the next holiday first, and past ones last', () => {
  // In order these are 1 January 2025, 1 March 2026, 1 February 2025 and 1 February 2026. Seen
  // from 15 January 2026, two are to come and rise by date, and two are past and fall.
  const rows = [holiday(1, 1, 1), holiday(2, 3, 1), holiday(1, 2, 1), holiday(2, 2, 1)];
  const codes = inOrder(rows, parts, '2026-01-15').map(({ HolidayCode }) => HolidayCode);
  expect(codes).toEqual(['2-2-1', '2-3-1', '1-2-1', '1-1-1']);
});

it('refuses a day that no month has, then saves the right one', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('tenant/holidays');
  await client.click('New holiday');
  await client.type('Name', 'Leap day');
  await client.choose('DayCode', '31');
  await client.choose('MonthCode', 'February');
  await client.choose('YearCode', String(new Date().getFullYear()));
  await client.click('Save');
  expect(client.text()).toContain('no such day');
  await client.choose('DayCode', '28');
  // The server now fails for calendar requests, so this save can't succeed. Emptying the list
  // afterwards lets the same open form be saved again, with its values kept.
  client.world.faults.push({ path: 'v2/Calendar', times: 9, status: 500, delay: 0 });
  await client.click('Save');
  client.world.faults.length = 0;
  expect(client.text()).toContain('Something went wrong');
  await client.click('Save');
  expect(holidaysOf(client.tenant).at(-1)).toMatchObject({
    HolidayName: 'Leap day',
    MonthCode: 'M2',
    DayCode: 'D28',
  });
  expect(client.text()).toContain('Leap day');
});

it('gives a year to a domain once', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('tenant/years');
  // Two years ahead, so that the first round can add the year and the second one meets it as a
  // duplicate.
  const year = String(new Date().getFullYear() + 2);
  for (const text of ['The year was added', 'already has this year']) {
    await client.click('New year');
    await client.choose('domain', client.tenant.host);
    await client.choose('year', year);
    await client.click('Save');
    expect(client.text()).toContain(text);
  }
  expect(domainYearsOf(client.world)).toHaveLength(3);
  // The first request for the mappings is the one that fills the page. It must end with the bare
  // path, as it asks for all tenants.
  const [asked] = client.requests.filter(({ url }) =>
    url.includes(calendarManagement.getDomainYearMapping),
  );
  expect(asked?.url.endsWith(calendarManagement.getDomainYearMapping)).toBe(true);
});

it('takes a year from a domain by a single request', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('tenant/years');
  const [first, ...others] = domainYearsOf(client.world);
  client.element().querySelector<HTMLElement>('td.commands button')?.click();
  await client.settle();
  expect(client.text()).toMatch(/Remove this year from the tenant\? ?“.+, 20\d\d”/);
  await client.click('Delete');
  expect(client.text()).toContain('The year was removed');
  expect(domainYearsOf(client.world)).toEqual(others);
  const sent = client.requests.filter(({ url }) => url.includes('DELETE'));
  const query = `?Ref_Domain_ID=${first?.Ref_Domain_ID}&YearCode=${first?.YearCode}&Action=DELETE`;
  // Compares the whole list, so a second delete request would fail the test as well as a wrong
  // query.
  expect(sent.map(({ url }) => url.slice(url.indexOf('?')))).toEqual([query]);

  client.element().querySelector<HTMLElement>('td.commands button')?.click();
  await client.settle();
  domainYearsOf(client.world).length = 0; // as another tab does
  await client.click('Delete');
  expect(client.text()).toContain('This entry is no longer in the list');
});
