/*
 * Checks templates on two levels. The first tests call the record functions directly with plain
 * objects. The later ones drive the pages through a test client, then compare the texts shown, the
 * requests sent and what the demo server has stored.
 */
import { lacking } from '#demo-server/manners';
import { templatesOf } from '#demo-server/subjects/classroom/templates';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import {
  checkElementIsAvailabe,
  newTemplate,
  type TrainingTemplate,
} from '#protocol/classroom/templates';
import { TestClient } from '#testing/test-client';
import { copyOf, readTemplate, setAvailability, templateRecord } from './template-record';

/**
 * Shared by several tests. That works because setAvailability and templateRecord return new
 * objects and leave their argument as it was.
 */
const whole = newTemplate(1);

it('turns fields on and off, and adds what a template lacks', () => {
  // The first call turns the field off and the second turns it on again, so the result equals the
  // start.
  const off = setAvailability(whole, 'Other', 'Other');
  expect(checkElementIsAvailabe(off, 'Other', 'Other')).toBe(false);
  expect(setAvailability(off, 'Other', 'Other')).toEqual(whole);

  const none: TrainingTemplate = { ...whole, block: [] };
  expect(checkElementIsAvailabe(none, 'Other')).toBe(false);
  // Without a template, a field counts as available.
  expect(checkElementIsAvailabe(undefined, 'Other', 'Other')).toBe(true);
  // A missing field is added as on, not toggled. Its section comes with it, and both have the id
  // 0.
  expect(setAvailability(none, 'Other', 'Other').block).toEqual([
    {
      blockId: 0,
      blockName: 'Other',
      blockFlag: true,
      filed: [{ filedId: 0, filedName: 'Other', filedFlag: true }],
    },
  ]);
});

it('offers no field of a section that comes without any', () => {
  // The section has no list of fields at all, unlike one with an empty list.
  const block = [{ blockId: 3, blockName: 'Enroll', blockFlag: true }];
  expect(checkElementIsAvailabe({ block }, 'Enroll')).toBe(true);
  expect(checkElementIsAvailabe({ block }, 'Enroll', 'Can User Enroll')).toBe(false);
  // readTemplate turns the absent list into an empty one. Without that, setAvailability would fail
  // when it searches the list.
  const read = readTemplate({ ...newTemplate(1), block });
  expect(setAvailability(read, 'Enroll', 'Can User Enroll').block[0]?.filed).toHaveLength(1);
});

it.each([
  ['Enroll', 'Can User Enroll', false],
  ['Agenda', 'Agenda', true],
])('saves the section "%s" without its only field as on: %s', (block, field, isOn) => {
  // The field starts as on, so this call turns it off. Enroll is among the sections that go off
  // with their last field; Agenda isn't, and stays on.
  const saved = templateRecord(setAvailability(whole, block, field), 7);
  expect(saved.domainID).toBe(7);
  expect(checkElementIsAvailabe(saved, block)).toBe(isOn);
});

async function openTemplate(name: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('classroomtraining/templatelist');
  await client.click(name);
  // A function, so that each call reads the requests made up to then.
  const sent = () =>
    client.requests
      .filter(({ method, url }) => method === 'POST' && url.endsWith(paths.template))
      .map(({ body }) => body as TrainingTemplate);
  return { client, sent };
}

it('saves a template as another one, and goes on with the first', async () => {
  const { client, sent } = await openTemplate('On the quay');
  await client.click('Save as another template');
  // The name is still that of the opened template, so the copy is refused and the server keeps its
  // three templates.
  expect(client.text()).toContain('Template Name Already Exists');
  expect(templatesOf(client.tenant)).toHaveLength(3);

  await client.type('Template', 'Quay|two');
  await client.click('Save as another template');
  expect(client.text()).not.toContain('could not be saved');
  const copy = sent().at(-1);
  expect(copy).toMatchObject({ templateID: 0, templateName: 'Quay|two', isDefault: false });
  // Copying the copy changes nothing, which shows that the ids of its sections and fields were
  // already 0.
  expect(copy && copyOf(copy)).toEqual(copy);

  await client.tick('Shops nearby');
  await client.click('Save');
  // The first template is still the one being edited. Its name is cut at the "|", so "Quay|two" is
  // saved as "Quay".
  expect(sent().at(-1)).toMatchObject({ templateID: 1, templateName: 'Quay', isDefault: true });
  expect(templatesOf(client.tenant)).toHaveLength(4);
  expect(checkElementIsAvailabe(templatesOf(client.tenant)[0], ...field)).toBe(false);
});

/**
 * A fixed pair, so that it can be spread into the two name parameters.
 */
const field = ['Shopping Facilities', 'Shopping Facilities'] as const;

it('changes the template of its address, whatever the reply lacks', async () => {
  const { client, sent } = await openTemplate('On the quay');
  // Replies now come without the id, so after reopening only the address can supply the 1.
  client.world.retold = lacking('templateID');
  await client.open(location.pathname);
  await client.click('Save');
  expect(sent()[0]).toMatchObject({ templateID: 1 });
});

it.each([
  [500, 'The template could not be saved'],
  [504, 'it may still have worked'],
])('keeps what was changed after a %s, and says "%s"', async (status, text) => {
  const { client } = await openTemplate('New training template');
  await client.type('Template', 'Night shift');
  // The fault hits a single request. After a 500 the save counts as failed, after a 504 its
  // outcome is unknown.
  client.world.faults.push({ path: paths.template, times: 1, status, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain(text);
  expect(client.element().querySelector<HTMLInputElement>('#template-name')?.value).toBe(
    'Night shift',
  );
});

it('activates only templates that aren’t active, and says what became of them', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('classroomtraining/templatelist');
  // Counts the requests for changing states, to prove that a refused action sends none.
  const count = () =>
    client.requests.filter(({ url }) => url.endsWith(paths.setActiveDeActiveDeleteTemplate)).length;
  await client.click('Activate');
  expect(client.text()).toContain('Tick a template first.');
  await client.click('Close');
  await client.tick('On the quay');
  await client.click('Activate');
  expect(client.text()).toContain('These templates are active already.');
  expect(count()).toBe(0);
  await client.click('Close');

  await client.tick('Short course');
  await client.click('Activate');
  expect(client.text()).toContain('Template activated');
  await client.click('Close');
  // Ticked anew for the second action. The template is active by now, so deactivating isn't
  // refused.
  await client.tick('Short course');
  await client.click('Deactivate');
  expect(client.text()).toContain('Template deactivated');
  // One request for activating and one for deactivating.
  expect(count()).toBe(2);
});
