/*
 * Opens the rankings in a demo world whose tenant settings are chosen by the test, and compares
 * the requests, the tabs and the marked learner with them. The last test lets one request fail to
 * check the retry.
 */
import { newWorld } from '#demo-server/new-world';
import { TestClient } from '#testing/test-client';

async function open(criteria: string[]) {
  const world = newWorld();
  const [tenant] = world.tenants;
  // The settings must be in place before the client opens the page, which reads them while it is
  // created.
  Object.assign(tenant?.settings ?? {}, { chkRankingCriteria: criteria });
  const client = new TestClient({ world, user: 'learner' });
  await client.open('/b2b/rankers');
  // Keeps the part after leaderboard/ of matching addresses, such as
  // OverallRanker?DomainID=20184&Count=10; other requests add nothing.
  const lists = () =>
    client.requests.flatMap(({ url }) => /leaderboard\/(\w+\?.*)/.exec(url)?.slice(1) ?? []);
  const tabs = () => [...document.querySelectorAll('app-rankers-index .tabs button')];
  return { client, lists, tabs };
}

const overall = 'OverallRanker?DomainID=20184&Count=10';
const masterWise = 'MasterRanker?DomainID=20184&Count=10';

// A single ranking gets no tabs, the requests follow the tenant's order, and a name in other
// letter case counts as unknown.
it.each([
  [['Overall'], [overall], 0],
  [['Master Wise'], [masterWise], 0],
  [['Master Wise', 'Overall'], [masterWise, overall], 2],
  [['overall'], [], 0],
])('ranks by what the tenant has ticked: %j', async (criteria, asked, tabCount) => {
  const { client, lists, tabs } = await open(criteria);

  expect(lists()).toEqual(asked);
  expect(tabs()).toHaveLength(tabCount);
  if (tabCount) expect(tabs()[0]?.className).toBe('active');
  expect(client.text().includes('There is no ranking')).toBe(asked.length === 0);
});

it('tells who isn’t among the first, and marks him where he is', async () => {
  const { client } = await open(['Overall', 'Master Wise']);
  const own = () => document.querySelector('.ranks [aria-current]')?.textContent;
  expect(client.text()).toContain('You aren’t among the top ten yet.');
  expect(own()).toBeUndefined();

  await client.click('By department');

  const rank = /Rank (\d+)/.exec(client.text())?.[1];
  expect(own()?.trim()).toMatch(new RegExp(`^${rank}\\s*Ana Lindqvist`));
});

it('offers another try when a ranking can’t be had', async () => {
  const world = newWorld();
  world.faults.push({ path: 'v1/leaderboard/OverallRanker', times: 1, status: 500, delay: 0 });
  const client = new TestClient({ world, user: 'learner' });
  await client.open('/b2b/rankers');
  // A list that failed to load has no row for the learner either, but that must not be told as a
  // place below the first ten.
  expect(client.text()).not.toContain('top ten');

  await client.click('Try again');

  expect(document.querySelectorAll('.ranks li')).toHaveLength(10);
});
