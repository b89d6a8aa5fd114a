/*
 * Works the page of training names as an administrator, against the demo server. `openNames` opens
 * it and returns the client with two helpers. The tests look at the visible text and also at the
 * posted records or the demo data, since a message alone wouldn't prove what was stored.
 */
import { categoriesOf, trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { TestClient } from '#testing/test-client';

async function openNames() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('classroomtraining/trainingnames');
  // A function, so that each call sees the requests made up to then. It keeps the bodies of posts
  // to the address that saves names.
  const sent = () =>
    client.requests
      .filter(({ method, url }) => method === 'POST' && url.endsWith(paths.trainingListDetails))
      .map(({ body }) => body);
  // Ticks the first topic in the tree. If there is no box, nothing is clicked and a later
  // expectation fails.
  const tickTopic = async () => {
    client.element().querySelector<HTMLElement>('app-pick-tree input[type=checkbox]')?.click();
    await client.settle();
  };
  return { client, sent, tickTopic };
}

it('files a new name under a topic, and sends nothing without one', async () => {
  const { client, sent, tickTopic } = await openNames();
  await client.click('New training name');
  await client.type('Training name', 'Fire drill');
  await client.click('Save');
  expect(client.text()).toContain('Tick the topic');
  // The form itself must stop this: the message alone could also follow a refusal by the server.
  expect(sent()).toEqual([]);

  await tickTopic();
  await client.choose('training-category', 'Machines');
  await client.click('Save');
  expect(client.text()).toContain('Training Name Already Exists!!');

  // Only the name is typed again. The topic and category chosen before the refusal must still be
  // there, as the record below shows with category 2.
  await client.type('Training name', 'Beacons at night');
  await client.click('Save');
  expect(client.text()).toContain('Training Name Added Successfully!!');
  expect(client.text()).toContain('Beacons at night');
  // Compares entries and not the object, because `toEqual` ignores the order of an object's keys.
  // `categoryName` is empty since a new name has no earlier category to match.
  expect(Object.entries(sent().at(-1) as object)).toEqual([
    ['trainingID', 0],
    ['topicID', expect.any(Number)],
    ['domainID', 20184],
    ['name', 'Beacons at night'],
    ['description', ''],
    ['categoryID', 2],
    ['competencyIDs', ''],
    ['categoryName', ''],
    ['trainingStatus', ''],
    ['response', ''],
    ['competencyTypeCode', ''],
    ['isActive', true],
  ]);
});

it('changes a name in its place, and keeps what was typed when that fails', async () => {
  const { client, sent, tickTopic } = await openNames();
  const [known] = trainingNamesOf(client.tenant);
  await client.click('First aid refresher');
  await client.type('Training name', 'First aid, second day');
  // Fails one request only, so the second click on Save succeeds with the same form.
  client.world.faults.push({ path: paths.trainingListDetails, times: 1, status: 500, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain('Something went wrong');
  expect(client.element().querySelector<HTMLInputElement>('#training-name')?.value).toBe(
    'First aid, second day',
  );

  await client.click('Save');
  expect(client.text()).toContain('Training Name Modified Successfully!!');
  // Spreading the known record shows that the change left its other fields as they were.
  expect(trainingNamesOf(client.tenant)[0]).toEqual({ ...known, name: 'First aid, second day' });

  await client.click('New training name');
  await client.type('Training name', 'Another');
  await tickTopic();
  await client.click('Save');
  // No category was chosen, so the draft's 0 must arrive as null.
  expect(sent().at(-1)).toMatchObject({ trainingID: 0, categoryID: null });
});

it('offers a category that was added in another tab while the form is open', async () => {
  const { client } = await openNames();
  await client.click('New training name');
  await client.type('Training name', 'Beacons at night');
  const added = { id: 99, name: 'Weather', abbreviation: 'W', description: '', isActive: true };
  // Goes straight into the demo server's data, as a save in another tab would. The page can't know
  // of it until `comeBack`.
  categoriesOf(client.tenant).push(added);
  await client.comeBack();
  await client.choose('training-category', 'Weather');
  expect(client.element().querySelector<HTMLInputElement>('#training-name')?.value).toBe(
    'Beacons at night',
  );
});

it('deletes a name that nobody needs any more', async () => {
  const { client } = await openNames();
  // The button's label names its row. This click only opens the question, and the one in the
  // dialog confirms it.
  client.element().querySelector<HTMLElement>('[aria-label="Delete: Crane licence"]')?.click();
  await client.settle();
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('Training Name Deleted');
  expect(trainingNamesOf(client.tenant).some(({ name }) => name === 'Crane licence')).toBe(false);
});
