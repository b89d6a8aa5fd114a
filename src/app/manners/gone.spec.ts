/*
 * Deletes things behind an open form by changing the demo world's stores directly, as a colleague
 * would, and then saves. A record, topic or chosen entry that is gone must stop the save with a
 * message, and a chosen entry must also draw the focus to its field. If the request that would
 * reveal the deletion fails, the save has to go through. Further tests show that a deleted
 * signature matters only as long as the schedule or template still needs it.
 */
import { newWorld } from '#demo-server/new-world';
import { conditionsOf } from '#demo-server/subjects/audiences/conditions';
import { rulesOf } from '#demo-server/subjects/audiences/rules';
import { templatesOf as trainingTemplatesOf } from '#demo-server/subjects/classroom/templates';
import { roomsOf } from '#demo-server/subjects/classroom/venues';
import { layoutsOf } from '#demo-server/subjects/communication/layouts';
import { newsOf } from '#demo-server/subjects/communication/news';
import { signaturesOf } from '#demo-server/subjects/communication/signatures';
import { templatesOf } from '#demo-server/subjects/communication/templates';
import { badgeRulesOf } from '#demo-server/subjects/community/badge-rules';
import { bannersOf } from '#demo-server/subjects/content/banners';
import { splashesOf } from '#demo-server/subjects/content/splash';
import { faqOf } from '#demo-server/subjects/content/faq-topics';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { centersOf } from '#demo-server/subjects/fittings/design-centers';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { libraryOf } from '#demo-server/subjects/library/store';
import type { Tenant } from '#demo-server/world';
import { RuleConditionModule } from '#protocol/audiences/paths';
import { classroomTrainingModuleKeys as classroom } from '#protocol/classroom/paths';
import { Communication } from '#protocol/communication/paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { encryptText } from '#protocol/signing/encryption';
import { editors, openRecord } from '#testing/editors';
import { tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

/**
 * Expected of the two audience forms, while the other cases fall back on “This can’t be found”.
 */
const notListed = 'This entry is no longer in the list.';

/** Forms that read their record anew themselves, with all records of their kind. */
const cases: readonly [string, (tenant: Tenant) => unknown[] | Map<unknown, unknown>, string?][] = [
  ['audience/conditions', conditionsOf, notListed],
  ['audience/rules', rulesOf, notListed],
  ['badgerules', badgeRulesOf],
  ['calculator/designcenters', centersOf],
  ['classroomtraining/templatelist', trainingTemplatesOf],
  ['communication/signatures', signaturesOf],
  ['communication/templatelayouts', layoutsOf],
  ['communication/templates', templatesOf],
  ['modifydeletebanner', bannersOf],
  ['modifydeletesplash', splashesOf],
  ['newsandannouncementlist', newsOf],
  ['venuelist', roomsOf],
];

// For an empty list, services also send nothing.
describe.each([{ empty: [] }, { empty: null }])('with $empty for no rows', ({ empty }) => {
  it.each(cases)(
    '%s tells that a record is gone which a colleague has deleted',
    async (address, all, said = 'This can’t be found') => {
      // An address without an entry or without options of its own gets an empty editor.
      const editor = editors.find(([one]) => one === address)?.[1] ?? {};
      const opened = await openRecord(newWorld(), address, editor);
      const { tenant, world } = opened.client;
      const records = all(tenant);
      // Emptied in place, so that the world keeps its own collection and finds nothing in it.
      if (records instanceof Map) records.clear();
      else records.length = 0;
      // Replaces only replies that are empty lists, by null in the second run. All others pass as
      // they are.
      world.retold = (reply) => (Array.isArray(reply) && !reply.length ? empty : reply);
      // Nothing may be sent, so the loss has to be noticed before the change goes out.
      expect(await opened.save()).toMatchObject({
        sent: [],
        isDone: false,
        said,
      });
    },
  );
});

// The last entry of each case gives the store whose topics are emptied after one has been picked.
it.each([
  ['assessment/list', 'Office', publishedOf],
  ['faqadmin/faqlist', 'Trainings on site', faqOf],
  ['modifylibrarystatus', 'Minutes', libraryOf],
  ['searchcourse', 'Office', publishedOf],
  ['classroomtraining/trainingnames', 'Loads', publishedOf],
  ['learningpath/list', 'Office', publishedOf],
])('%s puts nothing into a topic that a colleague has deleted', async (address, topic, kept) => {
  const editor = editors.find(([one]) => one === address)?.[1] ?? {};
  const opened = await openRecord(newWorld(), address, editor);
  const { client } = opened;
  const tree = [...document.querySelectorAll<HTMLElement>('app-pick-tree label')];
  // Picked while the topic still exists, so that the form holds on to a choice that the store then
  // loses.
  tree.find(({ textContent }) => textContent.includes(topic))?.click();
  await client.settle();
  // Changes the object that the store gave out, and leaves its other contents as they are.
  Object.assign(kept(client.tenant), { topics: [] });
  expect(await opened.save()).toMatchObject({ isDone: false, said: 'This can’t be found' });
  // The lost choice stays visible and marked, so that the refusal can be understood.
  expect(client.text()).toContain('(no longer offered)');
});

// `choice` is deleted after it was chosen, `other` remains to replace it, and `path` is the
// request that fails in the last save.
it.each([
  {
    address: 'classroomtraining/addmodifytraining',
    field: 'batch-venue',
    choice: 'Quay, berth 2',
    other: 'Yard, gate 3',
    remove: (tenant: Tenant) => {
      const rooms = roomsOf(tenant);
      const at = rooms.findIndex(({ record }) => record.detailName === 'berth 2');
      rooms.splice(at, 1);
    },
    path: classroom.venueListDetails,
    said: 'This venue has since been deleted.',
  },
  {
    address: 'modifydeletebanner',
    field: 'item',
    choice: 'Crane signals',
    other: 'Lifting for trainers',
    // Has to be the course offered as “Crane signals”, or the deletion would not touch the choice.
    remove: (tenant: Tenant) => publishedOf(tenant).courses.delete(107),
    path: RuleConditionModule.GetModuleListForRuleCondition,
    said: 'This is no longer offered.',
  },
  {
    address: 'communication/templates',
    field: 'template-signature',
    choice: 'NIGHT_DESK',
    other: 'DAY_DESK',
    remove: (tenant: Tenant) => signaturesOf(tenant).delete('NIGHT_DESK'),
    path: Communication.GetAllSignatures,
    said: 'This signature has since been deleted.',
  },
])(
  '$address takes nothing for $field that a colleague has deleted, but goes on if nobody can tell',
  async ({ address, choice, field, other, path, remove, said }) => {
    const world = newWorld();
    const signatures = signaturesOf(tenantOf(world, 'b2b'));
    // Copies the first signature under two names, so that one can be deleted and the other chosen.
    // This comes before the form opens, so that it can offer both.
    const [known] = signatures.values();
    for (const identifier of ['NIGHT_DESK', 'DAY_DESK'])
      if (known) signatures.set(identifier, { ...known, row: { ...known.row, identifier } });
    const editor = editors.find(([one]) => one === address)?.[1] ?? {};
    const opened = await openRecord(world, address, editor);
    const { client } = opened;
    await client.choose(field, choice);
    remove(client.tenant);
    await opened.save();
    // The first save is refused too, and a second press must not slip past the check.
    expect(await opened.save()).toMatchObject({ isDone: false }); // nor when he insists
    expect(client.text()).toContain(said);
    // A deleted choice must not be mistaken for a field left empty.
    expect(client.text()).not.toContain('Please Fill');
    expect(document.activeElement?.id).toBe(field);

    await client.choose(field, other);
    expect(client.text()).not.toContain(said);
    // One failing answer leaves open whether `other` still exists, and that alone must not hold up
    // the save.
    world.faults.push({ path, times: 1, status: 500, delay: 0 });
    expect(await opened.save()).toMatchObject({ isDone: true });
    // The count went from 1 to 0, so the request was really made and did fail.
    expect(world.faults).toMatchObject([{ times: 0 }]);
  },
);

/** Saves a schedule whose signature was deleted while it was being chosen. */
async function scheduleWithoutSignature() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('communication/scheduler');
  await client.tick('EMAIL');
  await client.fill('#main-email-subject', 'Welcome');
  await client.tick('{{UserName}}');
  await client.choose('main-email-signature', 'TRAINING_DESK');
  // Cleared only after the choice, since the form couldn't offer the signature otherwise.
  signaturesOf(client.tenant).clear();
  await client.click('Save');
  expect(client.text()).toContain('This signature has since been deleted.');
  // The form is still open with its refusal, and the callers go on from there.
  return client;
}

it('a schedule takes no signature that a colleague has deleted', async () => {
  const client = await scheduleWithoutSignature();
  await client.click('Save'); // nor when he insists
  expect(client.text()).toContain('This signature has since been deleted.');
  expect(client.text()).not.toContain('Please Fill');
  expect(document.activeElement?.id).toBe('main-email-signature');

  // Choosing none is a valid way out, so the signature is not a field that must be filled.
  await client.choose('main-email-signature', 'No signature');
  await client.click('Save');
  expect(client.text()).toContain('The schedule was added.');
});

it('a signature that a colleague has deleted holds up no schedule that no longer sends its mail', async () => {
  const client = await scheduleWithoutSignature();

  // Nothing is sent on assignment any more, so the mail written before and its signature must no
  // longer count.
  await client.choose('assign', 'Send nothing');
  await client.choose('remind', 'Send reminders');
  await client.choose('point-0', 'Due Date');
  await client.choose('point-to-0', '{{ManagerEmail}}');
  await client.tick('All other reminders use the text sent on assignment');
  await client.tick('SMS');
  await client.tick('{{UserName}}');
  await client.click('Save');
  expect(client.text()).toContain('The schedule was added.');
});

it('a signature that a colleague has deleted holds up no schedule that turns from mails to messages', async () => {
  const client = await scheduleWithoutSignature();
  await client.tick('SMS');
  await client.fill('#main-sms-body', 'Welcome');
  await client.click('Save');
  // While both ways of sending are ticked, the mail still goes out and its signature still counts.
  expect(client.text()).toContain('This signature has since been deleted.');

  await client.tick('EMAIL'); // takes the tick back
  await client.click('Save');
  expect(client.text()).toContain('The schedule was added.');
});

it('leads to a deleted signature in the text for single reminders, which stands in a dialog', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('communication/scheduler');
  await client.tick('SMS');
  await client.fill('#main-sms-body', 'Welcome');
  await client.choose('remind', 'Send reminders');
  await client.choose('point-0', 'Due Date');
  await client.choose('point-to-0', '{{ManagerEmail}}');
  await client.tick('It has a text of its own');
  await client.click('Write the text for individual reminders');
  // Searched only within the dialog's own modes, because the main form has a label EMAIL as well.
  const modes = document.querySelectorAll<HTMLElement>('#own-modes label');
  [...modes].find(({ textContent }) => textContent.includes('EMAIL'))?.click();
  await client.settle();
  await client.fill('#own-email-subject', 'Reminder');
  document.querySelector<HTMLElement>('#own-email-keys li input')?.click();
  await client.choose('own-email-signature', 'TRAINING_DESK');
  await client.click('Done');
  // The dialog has been left by now, so the signature vanishes where the user can't see it.
  signaturesOf(client.tenant).clear();
  await client.click('Save');
  expect(client.text()).toContain('This signature has since been deleted.');
  // A field in a closed dialog can't take the focus, so the save has to open the dialog again
  // first.
  expect(document.activeElement?.id).toBe('own-email-signature');
});

it('a signature that a colleague has deleted holds up no template that needs none', async () => {
  const client = new TestClient({ user: 'admin' });
  const signatures = signaturesOf(client.tenant);
  // Serves as a pattern for the added signature, which therefore needs at least one in the store.
  const [known] = signatures.values();
  if (known)
    signatures.set('NIGHT_DESK', { ...known, row: { identifier: 'NIGHT_DESK', isActive: true } });
  await client.openEntry('communication/templates');
  await client.click('WELCOME');
  await client.choose('template-signature', 'NIGHT_DESK');
  // The first save must fail here, or the change of mode below would prove nothing.
  signatures.clear();
  await client.click('Save');
  expect(client.text()).toContain('This signature has since been deleted.');

  // As an SMS the template needs no signature, so the one chosen before must not block it.
  await client.choose('template-mode', 'SMS');
  await client.click('Change the mode');
  await client.choose('template-to', '{{UserEmail}}');
  await client.tick('{{Company}}');
  await client.click('Save');
  expect(client.text()).toContain('The template was changed.');
});

it('a path takes nothing for a step that a colleague has deleted, but goes on if nobody can tell', async () => {
  const client = new TestClient({ user: 'admin' });
  const { tenant, world } = client;
  // The address carries the path's number 520 encrypted. Encoding keeps characters such as / from
  // splitting the address.
  const word = encodeURIComponent(encryptText('520'));
  await client.open(`/admin/subpagelist/1/blendedlearningpath/addmodify/${word}`);
  const choose = async (field: string, option: string) => {
    // Every step has buttons with the same endings, and the last in the page belongs to the step
    // added last.
    const last = [...document.querySelectorAll(`button[id$="-${field}"]`)].at(-1);
    await client.choose(last?.id ?? '', option);
  };
  await client.click('Add a step');
  await choose('kind', 'Training');
  await choose('object', 'B-31');
  await client.tick('Absent/Present');
  await client.click('Add a step');
  await choose('kind', 'Elearning');
  await choose('topic', 'Loads');
  await choose('object', 'Lifting for trainers');
  await client.tick('Completed');
  // Only the loss of 112 may be reported. The path had 105 before, and an old step must not hold
  // up the save.
  for (const id of [105, 112]) publishedOf(tenant).courses.delete(id); // 105 was a step before
  await client.click('Save');
  await client.click('Save'); // nor when he insists
  const said = [...document.querySelectorAll('app-fault-list li')].map((one) => one.textContent);
  // The path already has 30 steps, so the added training is step 31 and the added course step 32.
  expect(said.map((text) => text.trim())).toEqual([
    'What was chosen for step 32 is no longer offered. Choose something else.',
  ]);
  expect(document.activeElement?.id).toMatch(/-object$/);
  const steps = () => pathsOf(tenant).get(520)?.record?.stepDetails?.slice(30);
  // The store holds no step details for this path yet, so neither of the refused saves has written
  // any.
  expect(steps()).toBeUndefined();

  await choose('object', 'Lift with your legs');
  const { getBatchName, getCourseName } = AdminLearningPath.blended;
  // Trainings and courses are looked up by separate requests, and each fails once.
  for (const path of [getBatchName, getCourseName])
    world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Save');
  expect(world.faults).toMatchObject([{ times: 0 }, { times: 0 }]);
  // Starting at index 30, these are the two new steps: training 31 with one session, and course
  // 102 in place of the deleted one.
  expect(steps()).toMatchObject([{ objectID: 31, sessionData: [{}] }, { objectID: 102 }]);
});
