/*
 * Drives the mapping page against the demo server and checks which master ids a save sends. Tests
 * move names between the two lists by button or by drag, save, then read the ids out of the
 * recorded POST addresses. A colleague's work is imitated by changing the tenant's mapped set
 * directly, without a request. The expected ids build on the demo data, in which 3, 5 and 6
 * (Department, Designation, Shift) are mapped at the start.
 */
import { mappedMastersOf } from '#demo-server/subjects/competencies/master-mapping';
import { definitionsOf } from '#demo-server/subjects/users/definitions';
import { competency } from '#protocol/competencies/paths';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

const path = competency.competencyMasterMapping;

/**
 * `prepare` runs before the page opens, so the page's first requests already meet the changed data
 * or the fault.
 */
async function openMapping(prepare: (client: TestClient) => void = () => undefined) {
  const client = new TestClient({ user: 'admin' });
  prepare(client);
  await client.openEntry('competency/mastermapping');
  // A label that isn't there is passed over silently; the mistake shows up only in a later
  // expectation.
  const press = async (name: string) => {
    client.element().querySelector<HTMLElement>(`[aria-label="${name}"]`)?.click();
    await client.settle();
  };
  // Yields what follows the parameter, undecoded, one entry per save. An empty mapping gives ''
  // and not a missing entry.
  const saved = () =>
    client.requests
      .filter(({ method, url }) => method === 'POST' && url.includes(path))
      .map(({ url }) => url.split('&CompetencyIds=')[1]);
  return { client, press, saved };
}

it('saves the masters in the order in which they came, and keeps the focus on what has moved', async () => {
  const { client, press, saved } = await openMapping();
  await press('Add Region');
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Remove Region');
  await press('Remove Designation');
  expect(warnsOfLoss()).toBe(true);
  await client.click('Save');
  expect(client.text()).toContain('The user masters for competencies were saved.');
  expect(warnsOfLoss()).toBe(false);
  expect(saved()).toEqual(['1,3,6']);
  for (const name of ['Region', 'Department', 'Shift']) await press(`Remove ${name}`);
  await client.click('Save');
  expect(saved()).toEqual(['1,3,6', '']);
  expect([...mappedMastersOf(client.tenant)]).toEqual([]);
});

it('moves a name that is dragged to the other list', async () => {
  const { client } = await openMapping();
  const entry = [...client.element().querySelectorAll('li[draggable]')].find(({ textContent }) =>
    textContent.includes('City'),
  );
  // A plain Event has no dataTransfer, so the move has to work without it.
  entry?.dispatchEvent(new Event('dragstart'));
  client
    .element()
    .querySelector('[aria-labelledby=competencyMaster]')
    ?.dispatchEvent(new Event('drop'));
  await client.settle();
  expect(client.element().querySelector('[aria-label="Remove City"]')).toBeTruthy();
});

it('maps masters of one name together', async () => {
  const { client, saved } = await openMapping(({ tenant }) => {
    // City (2) now shares its name with Department (3), so saving without a move adds 2 to 3, 5
    // and 6.
    const city = definitionsOf(tenant).definitions.find(({ id }) => id === '2');
    Object.assign(city ?? {}, { name: 'Department' });
  });
  await client.click('Save');
  expect(saved()).toEqual(['2,3,5,6']);
});

it('can’t be saved while the masters are missing', async () => {
  // The fault counts for one request, so the retry gets through.
  const { client, saved } = await openMapping(({ world }) =>
    world.faults.push({ path, times: 1, status: 500, delay: 0 }),
  );
  expect(client.element().querySelector('.action-bar')).toBeNull();
  await client.click('Try again');
  await client.click('Save');
  expect(saved()).toEqual(['3,5,6']);
});

it('keeps what a colleague has mapped since, and what its user has moved himself', async () => {
  const { client, press, saved } = await openMapping();
  mappedMastersOf(client.tenant).add('1');
  await client.comeBack();
  await client.click('Save');
  await press('Remove Designation');
  await client.comeBack();
  await client.click('Save');
  expect(saved()).toEqual(['1,3,5,6', '1,3,6']);
});

it('saves what colleagues have mapped meanwhile with what its user has moved', async () => {
  const { client, press, saved } = await openMapping();
  await press('Remove Department');
  // Added after the page loaded: 3,5,6 without the removed 3 and with the colleague's 2 gives
  // 2,5,6.
  mappedMastersOf(client.tenant).add('2');
  await client.click('Save');
  await press('Remove City');
  await press('Add Department');
  await client.click('Save');
  expect(saved()).toEqual(['2,5,6', '3,5,6']);
});
