/*
 * Checks the rows of a condition's events, first through functions on plain rows and then through
 * the whole admin form. The plain cases cover duplicates, joining, merging with a later stored
 * state, and the lists that go to the server. The async cases each get a new client from
 * `openConditions`, act through visible labels, and compare the page with what the demo server
 * holds. `stored` hands out the demo server's own objects, so a case can also change them to play
 * a colleague's save.
 */
import { conditionsOf } from '#demo-server/subjects/audiences/conditions';
import { eventLists } from '#protocol/audiences/conditions';
import { RuleConditionModule as paths } from '#protocol/audiences/paths';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';
import { addEvent, eventsOverLatest, isDuplicate } from './condition-rows';

/**
 * The row that the other rows spread from. One of its two object names contains a comma, so
 * splitting `objectNames` at commas would give three names for two ids. The criterion and the
 * sign-in range are each open at one end, which the lists have to write as well.
 */
const event = {
  type: 'Elearn',
  moduleCode: 'M1',
  moduleName: 'COURSE',
  objectIDs: '1,2',
  objectNames: 'One, north,Two',
  isAll: false,
  eventCode: 'DONE',
  eventName: 'Done',
  count: '1',
  daysAfterLogin: '',
  criterion: { from: '', to: '80' },
  login: { from: '2026-03-09', to: '' },
};
/**
 * Holds the object id 0 with `isAll` false, so 0 alone doesn't make a row stand for all objects.
 */
const signIn = { ...event, type: 'Authentication', objectIDs: '0', objectNames: '' };
const all = { ...event, isAll: true, objectIDs: '0', objectNames: '' };
const other = { eventCode: 'BEGUN' };

// Each row gives the added event, the events already there, and the expected answers for adding
// and for changing. Object 3 beside a row with all objects is a duplicate when added, yet allowed
// as a change. The id 12 must not count as a duplicate of 1,2, which a comparison by text
// beginnings would report.
it.each([
  ['the same objects', event, [event], true, true],
  ['other objects', { ...event, objectIDs: '3' }, [event], false, false],
  ['an id that begins alike', { ...event, objectIDs: '12' }, [event], false, false],
  ['the same objects for another event', { ...event, ...other }, [event], true, false],
  ['another module', { ...event, moduleCode: 'M2' }, [event], false, false],
  ['a module that has all', { ...event, objectIDs: '3' }, [all], true, false],
  ['all in place of a few', all, [event], false, true],
  ['all beside a few of another event', { ...all, ...other }, [event], true, false],
  ['the same sign-in', signIn, [signIn], true, true],
  ['another sign-in', { ...signIn, ...other }, [signIn], false, false],
])('finds duplicates: %s', (_, added, rows, whenAdded, whenChanged) => {
  // The last argument tells whether the row replaces one that is being changed; the same rows can
  // give opposite answers for it.
  expect([isDuplicate(added, rows, false), isDuplicate(added, rows, true)]).toEqual([
    whenAdded,
    whenChanged,
  ]);
});

it('joins objects that wait for the same event, and lets all take the place of a few', () => {
  // The ids 1,2 and 3 become 1,2,3 in the existing row. Its count of 1 stays, and the 5 of the
  // added row is dropped.
  expect(addEvent([event], { ...event, objectIDs: '3', objectNames: 'Three', count: '5' })).toEqual(
    [{ ...event, objectIDs: '1,2,3', objectNames: 'One, north,Two,Three' }],
  );
  // The row for all objects goes to the end and takes over `saved` from the row it replaces.
  // Without that, the stored event behind the replaced row would be forgotten when the new one is
  // deleted.
  expect(addEvent([{ ...event, saved: [event] }, signIn], all)).toEqual([
    signIn,
    { ...all, saved: [event] },
  ]);
});

// Both sides start from the stored ids 1,2. In the first case one side adds 3 and the other 4,
// which gives 1,2,4,3: the latest ids first, then one's own addition. In the third, each side has
// taken out what the other kept, so nothing would remain for a count of 1, and one's own choice
// stands.
it.each([
  ['objects of both', '1,2,3', '1,2,4', '1,2,4,3'],
  ['objects that one has taken out, and the other has added', '1', '1,2,4', '1,4'],
  ['one’s own objects where too few would be left', '1', '2', '1'],
  ['the choice of everything', '0', '1,2,4', '0'],
])('saves one event with %s', (_, own, theirs, saved) => {
  const of = (objectIDs: string) => ({ ...event, objectIDs, isAll: objectIDs === '0' });
  const stored = { ...event, saved: [event] };
  // Only the latest state has 7 days after the sign-in, so the merged row must take them over
  // although the user's own row has none.
  const latest = { ...of(theirs), daysAfterLogin: '7', saved: [of(theirs)] };
  const rows = eventsOverLatest([{ ...of(own), saved: [event] }], [stored], [latest]);
  expect(rows).toMatchObject([{ ...of(saved), daysAfterLogin: '7' }]);
});

it('writes a position for each event', () => {
  // Object ids are separated by a bar between events, because commas already separate them within
  // one event. The other lists use commas, and an empty value still keeps its position: two events
  // without days give a single comma. Days turn from 2026-03-09 into 09/03/2026, and a missing one
  // into a dash.
  expect(eventLists([event, { ...signIn, login: { from: '', to: '' } }], '1')).toMatchObject({
    AssignmentModule_Codes_Concatinated: 'M1,M1',
    ObjectIDs_Concatinated: '1,2|0',
    NoOfDaysAfterLogin_Concatinated: ',',
    MinCriteriaFrom_Concatinated: ',',
    MinCriteriaTo_Concatinated: '80,80',
    SelectAll_Concatinated: 'false,false',
    Login_From_Concatinated: '09/03/2026,-',
    Login_To_Concatinated: '-,-',
  });
});

async function openConditions() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('audience/conditions');
  // Looks the condition up again at each call, so it also finds one that was created after the
  // page opened.
  const stored = (name: string) => conditionsOf(client.tenant).find((one) => one.name === name);
  // Needs the exact label. If no element has it, nothing is clicked and nothing fails here; the
  // case fails only at a later expectation.
  const press = async (label: string) => {
    client.element().querySelector<HTMLElement>(`[aria-label="${label}"]`)?.click();
    await client.settle();
  };
  const save = async () => {
    client.element().querySelector<HTMLElement>('.action-bar .ant-btn-primary')?.click();
    await client.settle();
  };
  return { client, stored, press, save };
}

it('names a condition, then says what has to happen', async () => {
  const { client, stored, save } = await openConditions();
  await client.click('New condition');
  // Differs from the existing "First sign-in" only in its capitals, and must still be refused. The
  // part for the events stays away until the name is accepted.
  await client.type('Name of the condition', 'first SIGN-IN');
  await client.click('Save the name');
  expect(client.text()).toContain('Rule Condition Already Exists');
  expect(client.element().querySelector('app-condition-events')).toBeNull();
  await client.type('Name of the condition', 'Fire course');
  await client.click('Save the name');

  // Two activities need at least two ticked objects. With one ticked, the form first asks for the
  // event and then for 1 more object, so the order of these steps matters.
  await client.type('Number of activities', '2');
  await client.tick('Fire extinguishers');
  await client.click('Add to the list');
  expect(client.text()).toContain('Choose what has to happen');
  await client.choose('picked-event', 'Completed');
  await client.click('Add to the list');
  expect(client.text()).toContain('Tick 1 more');
  await client.tick('Crane signals');
  // Is read with the day first: the stored range begins on 2026-02-01 and stays open at its end.
  await client.type('Signed in between', '01/02/2026');
  await client.click('Add to the list');
  await client.type('Description', 'For the yard');
  await save();
  expect(client.text()).toContain('The events were saved');
  expect(stored('Fire course')?.about).toBe('For the yard');
  expect(stored('Fire course')?.events).toMatchObject([
    { activity: 'COMPLETED', objects: '105,107', count: '2', login: ['2026-02-01', ''] },
  ]);
});

it('keeps the whole name when only the description changes', async () => {
  const { client, stored } = await openConditions();
  // The list hides the part of the name after the bar. Saving must not shorten the stored name to
  // what is shown.
  expect(client.text()).not.toContain('| Safety');
  await client.click('Course done');
  await client.type('Description', 'For the yard');
  await client.click('Save the name');
  expect(stored('Course done | Safety')?.about).toBe('For the yard');
});

it('changes one event without touching others, and deletes another at once', async () => {
  const { client, stored, press, save } = await openConditions();
  expect(client.text()).not.toContain('| Safety');
  await client.click('Course done');
  await press('Edit: Securing loads on trucks, Fire extinguishers in the yard');
  // Opening an event for a change is no change yet, so leaving would lose nothing.
  expect(warnsOfLoss()).toBe(false);
  await client.tick('Every object of the module');
  // Opening the event again would discard the tick, so the form asks first. The dialog's button
  // that isn't the primary one declines, and the tick is still there to be applied.
  await press('Edit: Securing loads on trucks, Fire extinguishers in the yard');
  expect(client.text()).toContain('Leave anyway?');
  client.element().querySelector<HTMLElement>('dialog[open] button:not(.ant-btn-primary)')?.click();
  await client.settle();
  await client.click('Apply the change');
  await save();
  expect(stored('Course done | Safety')?.events).toMatchObject([{ isAll: true, objects: '0' }]);

  // No save follows: confirming the dialog is enough to empty the stored list.
  await press('Delete: COURSE, all of it');
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('The event was deleted');
  expect(stored('Course done | Safety')?.events).toEqual([]);
});

it('keeps the events that a colleague has added or changed since the form was opened', async () => {
  const { client, stored, save } = await openConditions();
  const condition = stored('Course done | Safety');
  const [first] = condition?.events ?? [];
  await client.click('Course done');
  // Runs after the form was opened, so the form still holds the earlier events. The colleague has
  // changed the days of the first event and added one for object 107.
  if (condition && first) {
    const theirs = { ...first, activity: 'STARTED', objects: '107' };
    condition.events = [{ ...first, daysAfterLogin: '7' }, theirs];
  }
  await client.choose('picked-type', 'Authentication');
  await client.choose('picked-event', 'Signs in for the first time');
  await client.type('Number of activities', '1');
  await save();
  // The colleague's 7 days survive, the user's own new event comes next, and the colleague's added
  // one follows at the end.
  expect(condition?.events).toMatchObject([
    { objects: '101,105', daysAfterLogin: '7' },
    { activity: 'FIRST' },
    { objects: '107' },
  ]);
});

it('keeps the days of a stored event, however they are written', async () => {
  const { client, stored, save } = await openConditions();
  const condition = stored('Course done | Safety');
  const login = ['2026-03-09', '2026-04-30'] as const;
  // Sets the days before the condition is opened, so the form has to read them and write them back
  // unchanged.
  if (condition) condition.events = condition.events.map((one) => ({ ...one, login }));
  await client.click('Course done');
  await save();
  expect(client.text()).toContain('The events were saved');
  expect(condition?.events).toMatchObject([{ login }]);
});

it('deletes all objects together with the few whose place they took', async () => {
  const { client, stored, press } = await openConditions();
  await client.click('Course done');
  await client.choose('picked-event', 'Completed');
  await client.type('Number of activities', '1');
  await client.tick('Every object of the module');
  await client.click('Add to the list');
  // The row for all objects was never saved, but it took the place of a stored one. Deleting it
  // must therefore empty the stored list too.
  await press('Delete: COURSE, all of it');
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(stored('Course done | Safety')?.events).toEqual([]);
});

it('asks about nothing that was only looked at, and takes back an event that was never saved', async () => {
  const { client, stored, press } = await openConditions();
  await client.click('Course done');
  // Choosing a type alone doesn't count as an entry; choosing an event does.
  await client.choose('picked-type', 'Authentication');
  expect(warnsOfLoss()).toBe(false);
  await client.choose('picked-event', 'Signs in');
  expect(warnsOfLoss()).toBe(true);
  await client.type('Number of activities', '1');
  await client.click('Add to the list');
  await press('Delete: Login');
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('The event was deleted');
  expect(warnsOfLoss()).toBe(false);
  // The deleted row existed only in the form, so the one stored event must remain.
  expect(stored('Course done | Safety')?.events).toHaveLength(1);
});

it('saves what is still being typed too, or says why it can’t', async () => {
  const { client, stored, press, save } = await openConditions();
  await client.click('Course done');
  await press('Edit: Securing loads on trucks, Fire extinguishers in the yard');
  // Three activities can't be done with two objects, so the save is held back and the stored count
  // stays 1. With 2 the same save goes through, without the change being applied first.
  await client.type('Number of activities', '3');
  await save();
  expect(client.text()).toContain('Not saved yet: the event below the list isn’t finished.');
  expect(stored('Course done | Safety')?.events).toMatchObject([{ count: '1' }]);
  await client.type('Number of activities', '2');
  await save();
  expect(client.text()).toContain('The events were saved');
  expect(stored('Course done | Safety')?.events).toMatchObject([{ count: '2' }]);

  // Begins a new event that has no count. Cancelling drops it, after which saving works again and
  // adds nothing.
  await client.tick('Crane signals');
  await save();
  expect(client.text()).toContain('Enter a whole number from 1.');
  await client.click('Cancel');
  await save();
  expect(client.text()).not.toContain('Not saved yet');
  expect(stored('Course done | Safety')?.events).toHaveLength(1);
});

it('shows a condition over the list, and leads on to its form', async () => {
  const { client, press } = await openConditions();
  await press('Show the events: First sign-in');
  const dialog = client.element().querySelector('app-condition-details');
  expect(dialog?.textContent).toContain('Signs in for the first time');
  await client.click('Edit');
  expect(client.text()).toContain('Change the condition');
});

it('has no form to save over events that didn’t arrive', async () => {
  const { client } = await openConditions();
  // Fails once with status 500, so the first request for the events is refused and the retry
  // succeeds.
  const fault = { path: paths.GetRuleConditionsDetails, times: 1, status: 500, delay: 0 };
  client.world.faults.push(fault);
  await client.click('Every sign-in');
  // With a save button here, an empty list could be stored over events that merely failed to load.
  expect(client.element().querySelector('.action-bar .ant-btn-primary')).toBeNull();
  await client.click('Try again');
  expect(client.text()).toContain('Signs in');
});
