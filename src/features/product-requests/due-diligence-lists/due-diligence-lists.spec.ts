/*
 * Drives the pages with the due-diligence lists through a test client, as a user would: by
 * address, by visible text and by title. The cases cover the boxes and tabs, the ways from a row
 * to its page and back along the trail, the flags, and the addresses that the trail uses. Expected
 * counts and statuses rest on the sample requests of the tenant, so a change to that data shows up
 * here.
 */
import { TestClient } from '#testing/test-client';

async function open(address: string) {
  const client = new TestClient({ user: 'cm', tenant: 'calculator' });
  await client.open(address);
  return client;
}
const rows = (client: TestClient) => [...client.element().querySelectorAll('tbody tr')];

it('narrows to the stages whose boxes are ticked, and to none by all three', async () => {
  const client = await open('/b2b/initiator');
  // Cuts each status to its first three characters, such as 1.1, then drops duplicates and sorts,
  // so the order of the rows does not matter.
  const statuses = () => {
    const shown = rows(client).map((row) => row.querySelector('.last')?.textContent.trim());
    return [...new Set(shown.map((status) => status?.slice(0, 3)))].sort();
  };
  await client.click('Incomplete');
  expect(statuses()).toEqual(['1.1']);
  // The boxes add up: the first one stays ticked, so both groups show.
  await client.click('In progress');
  expect(statuses()).toEqual(['1.1', '2.3']);
  await client.click('Complete');
  // Status 3.2 belongs to none of the boxes and appears only now, which proves that ticking all
  // three lifts the filter.
  expect(statuses()).toEqual(['1.1', '2.3', '3.2', '6.4']);
  await client.click('My requests');
  expect(rows(client)).toHaveLength(5);
  expect(client.element().querySelector('.m-widget24[aria-pressed=true]')).toBeNull();
});

it('leads from a draft to its replies, and from a completed request to its details', async () => {
  const client = await open('/b2b/initiator');
  const press = async (title: string) => {
    client.element().querySelector<HTMLElement>(`[title="${title}"]`)?.click();
    await client.settle();
  };
  // One number for each of the ten rows: a draft or completed request has one command, the others
  // have none.
  expect(rows(client).map((row) => row.querySelectorAll('.commands button').length)).toEqual([
    1, 0, 0, 1, 1, 0, 0, 1, 1, 0,
  ]);
  await press('Show replies');
  expect(location.pathname).toBe('/b2b/initiator/xrqreply');
  await client.click('Manage Request');
  await press('Show the completed request');
  expect(location.pathname).toBe('/b2b/compliancemanager/compliancecompleted/3');
  expect(client.text()).toContain('Rhein Messen');
  // This trail entry comes from the initiator's page and must survive the visit to the completed
  // request.
  await client.click('Manage Request');
  expect(location.pathname).toBe('/b2b/initiator');
});

it('flags a request until it is flagged again', async () => {
  const client = await open('/b2b/compliancehead');
  // Searched afresh at each use, so the state is read from the button as it stands after the
  // click.
  const flag = () =>
    client.element().querySelector<HTMLElement>('[aria-label="Flag request 20260102"]');
  const press = async () => {
    flag()?.click();
    await client.settle();
    return flag()?.getAttribute('aria-pressed');
  };
  // Array elements are evaluated in order, so the second press starts after the first has settled.
  expect([await press(), await press()]).toEqual(['true', 'false']);
});

// Pairs of an address given to the trail and the page it must end on.
it.each([
  ['Initiator', 'initiator'],
  ['manageduediligence/ComplianceHanager', 'compliancehead'],
  ['manageduediligence/ComplianceManager', 'compliancemanager/compliancecompletedtab'],
  ['manageduediligence/thirdparty', 'thirdparty'],
])('opens what the trail calls %s', async (from, to) => {
  await open(`/b2b/${from}`);
  expect(location.pathname).toBe(`/b2b/${to}`);
});
