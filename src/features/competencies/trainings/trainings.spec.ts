/*
 * Drives the list of trainings and its editor as an admin, with the demo server's data behind
 * them. The tests check both ends of a save or deletion: the bodies that were sent and what is
 * stored afterwards. `openTrainings` gives each test a client of its own and the helpers to read
 * both.
 */
import { trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import { LNA } from '#protocol/competencies/paths';
import { TestClient } from '#testing/test-client';

async function openTrainings(prepare?: (client: TestClient) => void) {
  const client = new TestClient({ user: 'admin' });
  // Has to run before the page opens, so that a fault is in place for the first load.
  prepare?.(client);
  await client.openEntry('lna/trainings');
  // Bodies come in the order of sending, so the last one belongs to the latest save.
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.endsWith(path)).map(({ body }) => body);
  const stored = (name: string) => trainingNamesOf(client.tenant).find((one) => one.name === name);
  /** Ticks a box of the form. The list behind it has the same texts. */
  const tick = async (text: string) => {
    const labels = [
      ...client.element().querySelectorAll('app-training-editor app-tick-list label'),
    ];
    labels
      .find(({ textContent }) => textContent.trim() === text)
      ?.querySelector('input')
      ?.click();
    await client.settle();
  };
  return { client, sent, stored, tick };
}

it('offers the competencies of the chosen type only, and needs one of them', async () => {
  const { client, sent, stored, tick } = await openTrainings();
  await client.click('New training');
  expect(client.text()).toContain('Choose a type of competency first');
  // Differs from the stored "Berth plans" only in case and outer spaces, and is refused as a
  // duplicate further down.
  await client.type('Training name', ' berth plans ');
  await client.choose('training-type', 'On the quay');
  expect(client.text()).not.toContain('Tendering');
  await client.click('Save');
  expect(client.text()).toContain('Tick what the training teaches');

  await tick('Lashing');
  await client.choose('training-type', 'In the office');
  await client.click('Save');
  // "Lashing" isn't one of the new type, so nothing is ticked.
  expect(sent(LNA.PostTraining)).toEqual([]);
  // The form has kept the tick of "Lashing", so going back to its type is enough to make the entry
  // valid again.
  await client.choose('training-type', 'On the quay');
  await client.click('Save');
  expect(sent(LNA.PostTraining)).toMatchObject([
    { competencyTypeCode: 'T-1', competencyIDs: 'C-12' },
  ]);
  await client.choose('training-type', 'In the office');

  await tick('Planning');
  await tick('Customs papers');
  await client.click('Save');
  expect(client.text()).toContain('Training Name Already Exists!!');
  await client.type('Training name', 'Berths by night');
  await client.click('Save');
  expect(client.text()).toContain('Training added successfully.');
  // Compares entries and not the object, so the order of the keys is checked too. "Lashing" is
  // still ticked in the form, but its C-12 isn't sent with the type T-2.
  expect(Object.entries(sent(LNA.PostTraining).at(-1) as object)).toEqual([
    ['trainingID', 0],
    ['topicID', 0],
    ['domainID', 20184],
    ['name', 'Berths by night'],
    ['description', ''],
    ['categoryID', null],
    ['competencyIDs', 'C-22,C-23'],
    ['categoryName', ''],
    ['trainingStatus', ''],
    ['response', ''],
    ['competencyTypeCode', 'T-2'],
    ['isActive', true],
    ['applicableForLNA', true],
  ]);
  expect(stored('Berths by night')).toMatchObject({ competencyIDs: 'C-22,C-23' });
});

it('keeps all that a training has when only its name changes', async () => {
  const { client, stored } = await openTrainings();
  // Read before the edit, as the measure for all that mustn't change.
  const before = stored('Boats away');
  expect(before).toMatchObject({ isForNeeds: false, competencyIDs: 'C-44' });
  await client.click('Boats away');
  await client.type('Training name', 'Boats away at night');
  await client.click('Save');
  expect(client.text()).toContain('Training modified successfully!!');
  // The flag that is off and the competency C-44 have to survive the way through the form,
  // although the test touches neither.
  expect(stored('Boats away at night')).toEqual({ ...before, name: 'Boats away at night' });
});

it('can’t lose the competencies of a training that opens before they have come', async () => {
  // The catalogue fails once, so the editor opens with a training whose competencies it can't
  // match.
  const path = LNA.GetCompetencyProficiencyTypeData;
  const { client, sent } = await openTrainings(({ world }) => {
    world.faults.push({ path, times: 1, status: 500, delay: 0 });
  });
  await client.click('Boats away');
  const save = () =>
    [...client.element().querySelectorAll('button')].find(({ textContent }) =>
      textContent.includes('Save'),
    );
  // Saving now would send the training without competencies.
  expect(save()?.disabled).toBe(true);
  // The fault was good for one request, so this try succeeds and fills the open form, C-44
  // included.
  await client.click('Try again');
  await client.click('Save');
  expect(sent(LNA.PostTraining)).toMatchObject([{ competencyIDs: 'C-44' }]);
});

it('deletes a training once that is confirmed', async () => {
  const { client, sent, stored } = await openTrainings();
  // Taken now, since the training can't be looked up any more once it is deleted.
  const { id } = stored('Boats away') ?? {};
  client.element().querySelector<HTMLElement>('[aria-label="Delete: Boats away"]')?.click();
  await client.settle();
  // The click has only brought up the question, so nothing may have been sent yet.
  expect(sent(LNA.DeleteTraining)).toEqual([]);
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('Training Deleted');
  expect(sent(LNA.DeleteTraining)).toEqual([
    { trainingIDs: String(id), domainID: 20184, Action: 'DELETE', response: '' },
  ]);
  expect(stored('Boats away')).toBeUndefined();
});
