/*
 * Runs the splash reports as an administrator against a test client and reads the results from the
 * page and from the recorded requests. `openReport` prepares each test: it sets up failures of the
 * masters request, opens the address and returns helpers that look at the current state whenever
 * they are called.
 */
import { splashModule } from '#protocol/content/paths';
import { widgetsModuleKeys } from '#protocol/home/paths';
import { reportTeamPerformance } from '#protocol/reports/paths';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

async function openReport(address = 'reports/splash', times = 0) {
  const client = new TestClient({ user: 'admin' });
  // Must come before the page opens, as that sends the masters request. With the default of 0 no
  // request fails.
  client.world.faults.push({ path: reportTeamPerformance.getMaster, times, status: 500, delay: 0 });
  await client.openEntry(address);
  const asked = (path: string) =>
    client.requests.filter(({ url }) => url.includes(path)).map(({ url }) => new URL(url));
  // Reads the count of the whole result, not of the page on show: 125 with 100 a page. Without a
  // table this is NaN, which fails the comparisons.
  const rowCount = () =>
    Number(client.element().querySelector('table')?.getAttribute('aria-rowcount'));
  const size = () =>
    client.element().querySelector<HTMLSelectElement>('.action-bar select')?.selectedOptions[0]
      ?.text;
  return { client, asked, rowCount, size };
}

it('shows all answers at first, then those of the ticked masters, on pages that fit', async () => {
  const { client, asked, rowCount, size } = await openReport();
  const ids = () =>
    asked(splashModule.getSplashIndividualReport).at(-1)?.searchParams.get('SelectedMaster_ID');
  expect(ids()).toBe('');
  expect(rowCount()).toBe(125);
  // From 10 in use, 125 rows reach the multiples 50 and 100, and the largest is taken.
  expect(size()).toBe('100 per page');

  await client.tick('Region');
  await client.tick('Overseas');
  await client.tick('City');
  // With "Overseas" ticked, the cities on offer are narrowed to those that belong to it.
  expect(client.text()).not.toContain('Groningen');
  await client.tick('Singapore');
  await client.click('View Report');
  expect(ids()).toBe('103,205,');
  expect(rowCount()).toBe(30);

  await client.tick('Region'); // unticks "Region" with all its values
  await client.click('View Report');
  // The city's own tick survives when the region goes, so 103 drops out and 205 stays.
  expect(ids()).toBe('205,');
});

it('shows all that the filters find on one page, and begins with the size in use', async () => {
  const { client, rowCount, size } = await openReport();
  const sizes = () =>
    [...client.element().querySelectorAll('.action-bar option')].map(({ textContent }) =>
      textContent.trim(),
    );
  expect(sizes()).toEqual(['10 per page', '50 per page', '100 per page', 'All']);
  const filter = client.element().querySelector('[placeholder="Splash name"]') as HTMLInputElement;
  await client.fill(filter, 'e');
  // More than 100 rows would need a second page at 100 a page, so the missing pager shows that
  // filtering puts all hits on one.
  expect(rowCount()).toBeGreaterThan(100);
  expect(client.element().querySelector('nz-pagination')).toBeNull();
  expect(sizes()).toEqual([]);

  await client.tick('Region');
  await client.tick('Overseas');
  await client.click('View Report');
  expect(rowCount()).toBeLessThan(100);
  await client.tick('Region'); // unticks "Region" with all its values
  await client.click('View Report');
  // The short result left 100 in use. Now 100 is the first size, and no multiple of 50 lies
  // between it and 125.
  expect(sizes()).toEqual(['100 per page', 'All']);
  expect(size()).toBe('100 per page');
});

it('keeps what it found when the next search fails', async () => {
  const { client, rowCount } = await openReport();
  const path = splashModule.getSplashIndividualReport;
  // Added after the first load, so that one succeeds and the next search is the one to fail.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('View Report');
  expect(client.text()).toContain('Something went wrong');
  expect(rowCount()).toBe(125);
});

it('asks three times for the masters, and shows the report without them', async () => {
  const { asked, rowCount } = await openReport('reports/splash', 9);
  // One request and two retries; nine failures are more than enough for all three.
  expect(asked(reportTeamPerformance.getMaster)).toHaveLength(3);
  expect(rowCount()).toBe(125);
});

it('counts an answer that somebody has just given', async () => {
  const { client } = await openReport('reports/splash/organisation');
  expect(client.text()).toContain('Helmets on the quay Agreement 250 50 200');
  const path = `${widgetsModuleKeys.splashCount}?SplashID=1`;
  // Another user answers in the same world while the administrator's page stays open. One answer
  // moves from the open to the given ones, and 51 and 199 still make 250.
  signedCalls(client.world, 'b2b', 'learner')('POST', path);
  await client.click('View Report');
  expect(client.text()).toContain('Helmets on the quay Agreement 250 51 199');
});
