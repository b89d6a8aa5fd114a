/*
 * Tests the rule screens from the user's side, against a demo server whose whole state is in
 * memory, and the reading and showing of a cell's end directly. Most tests start with openRules,
 * which makes a fresh world, signs in an admin and opens the list of rules. They then act through
 * visible labels and compare the page's text, the requests sent and the rules stored. Stored rules
 * are live objects, so changing them in the middle of a test plays a colleague at work, and
 * entries pushed to the world's faults make calls to a path answer differently.
 */
import { TestBed } from '@angular/core/testing';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { demoPassword } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import { audiencesOf } from '#demo-server/subjects/audiences/audiences';
import { rulesOf } from '#demo-server/subjects/audiences/rules';
import { signIn } from '#demo-server/subjects/sign-in/sign-in';
import { AssignAudienceRule as paths } from '#protocol/audiences/paths';
import { noEnd } from '#protocol/audiences/rules';
import { tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';
import { endText, readEnd } from './rule-rows';

// Each row has the typed text, the end read from it and the text shown for that end. Without a
// time the day lasts until 23:59:59, while 8:05 gets a padded hour and 00 seconds. An hour of 25
// fails the pattern as a whole, 31/02 is no day, and 2020 lies before the earliest day passed
// below.
it.each([
  ['', { days: '', on: '' }, ''],
  ['30', { days: '30', on: '' }, '30'],
  ['31/12/2026', { days: '', on: '2026-12-31T23:59:59' }, '31/12/2026 23:59:59'],
  ['31/12/2026 8:05', { days: '', on: '2026-12-31T08:05:00' }, '31/12/2026 08:05:00'],
  ['31/12/2026 25:00', undefined, ''],
  ['31/02/2026', undefined, ''],
  ['01/01/2020', undefined, ''],
  ['soon', undefined, ''],
])('reads the end %j', (text, end, shown) => {
  expect(readEnd(text, '1', '2026-01-01')).toEqual(end);
  // A refused text has no end, so the empty one is shown in its place.
  expect(endText(end ?? noEnd, '1', true)).toBe(shown);
});

async function openRules(setting = 'Advanced', days = {}) {
  const world = newWorld();
  tenantOf(world, 'b2b').settings['rbtAudienceRules'] = setting;
  // Must happen before the client opens the list, so that the page loads the changed rule. The
  // first rule is the one that the tests open as 'Safety, north'.
  Object.assign(rulesOf(tenantOf(world, 'b2b'))[0] ?? {}, days);
  const client = new TestClient({ user: 'admin', world });
  await client.openEntry('audience/rules');
  // Looks the rule up by its exact name at every call and returns the server's own object, not a
  // copy.
  const stored = (name: string) => rulesOf(client.tenant).find((one) => one.name === name);
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.endsWith(path)).map(({ body }) => body);
  const cell = (label: string) => {
    const found = client.element().querySelector<HTMLInputElement>(`[aria-label="${label}"]`);
    // The page's text in the message tells what was there instead, such as a validation error.
    if (!found) throw new Error(`No "${label}" in: ${client.text()}`);
    return found;
  };
  const enter = async (label: string, text: string) => {
    // Setting a value from code fires no event, so the input event is sent by hand for the form to
    // notice.
    Object.assign(cell(label), { value: text }).dispatchEvent(new Event('input'));
    await client.settle();
  };
  const save = async () => {
    // Without such a button nothing is clicked and nothing fails here; the expectations after it
    // have to show that.
    client.element().querySelector<HTMLElement>('.action-bar .ant-btn-primary')?.click();
    await client.settle();
  };
  return { client, stored, sent, cell, enter, save };
}

it('names a rule, says whom it gives what, and they find it after their next sign-in', async () => {
  const { client, stored, enter, cell, save } = await openRules();
  await client.click('New rule');
  await client.type('Name of the rule', 'Safety, north');
  // This name belongs to a stored rule. The refusal must leave the first step open, so the
  // assignments don't appear yet.
  await client.click('Save the rule');
  expect(client.text()).toContain('Rule Already Exists');
  expect(client.element().querySelector('app-rule-assignments')).toBeNull();
  await client.type('Name of the rule', 'Quay, south');
  await client.tick('Active');
  await client.click('Save the rule');

  await client.tick('Passwords that last');
  await client.click('Add to the list');
  // The same object a second time, which the list has to refuse.
  await client.tick('Passwords that last');
  await client.click('Add to the list');
  expect(client.text()).toContain('in the list already');
  // An invalid due text stays in its cell. The first save asks for the audience; once audience and
  // condition are chosen, the next one stops at this row.
  await enter('Due: Passwords that last', 'soon');
  cell('Assigned: Passwords that last').click();
  await save();
  expect(client.text()).toContain('Choose an audience.');
  await client.choose('rule-audience', 'Everybody in the south');
  await client.choose('rule-condition', 'Every sign-in');
  await save();
  expect(client.text()).toContain('some rows in the list need correcting');
  await enter('Due: Passwords that last', '14');
  await save();
  expect(client.text()).toContain('Rule Assigned Successfully');
  expect(stored('Quay, south')?.objects).toMatchObject([{ objectID: '111', dueDays: '14' }]);

  const { world } = client;
  signIn(client.tenant, { UserCode: 'learner', Password: demoPassword });
  // The test bed has to be reset before a client for another user can be set up. The world is
  // handed on, so the learner meets the rule that the admin has saved.
  TestBed.resetTestingModule();
  const learner = new TestClient({ user: 'learner', world });
  await learner.open('/b2b/elearn');
  await learner.click('Office');
  expect(learner.text()).toContain('Passwords that last');
});

it('sends back untouched what was stored, also a name with a comma and a blank', async () => {
  const { client, sent, save } = await openRules('Advanced', { name: 'Safety, north ' });
  await client.click('Safety, north');
  await save();
  // Rows are joined by '|' and their cells by '~', with null for what isn't set. Nothing was
  // edited, so this must equal what was stored.
  expect(sent(paths.AssignRuleTargetAudience)).toMatchObject([
    {
      Audience_Code: 'a101',
      RuleCondition_Code: 'c101',
      Rules_Data:
        'M-COURSE#111~false~false~null~null~1~null~null~null~false~true~null~06-30-2027 18:30:00|' +
        'M-LEARNINGPATH#503~false~false~30~null~null~null~null~null~false~true~null~null',
    },
  ]);
  // Two saves, because the first one's reply is written back into the editor. If the name lost its
  // last blank or was cut at its comma there, the second request would show it.
  for (const about of ['For them all', 'For all of them']) {
    await client.type('Description', about);
    await client.click('Save the rule');
  }
  const same = { Rule_Name: 'Safety, north ', Task: 'U' };
  expect(sent(paths.AddAudienceRule)).toMatchObject([same, same]);
});

it('changes earlier assignments only with the save for which that was ticked', async () => {
  const { client, sent } = await openRules();
  await client.click('Safety, north');
  // The box is ticked anew for the second save and left alone for the third. Had a tick outlived
  // its save, the third request would carry true.
  const ticks = [true, true, false];
  for (const [i, isTicked] of ticks.entries()) {
    if (isTicked) await client.tick('Also change earlier assignments');
    await client.type('Description', `For them all, ${i}`);
    await client.click('Save the rule');
  }
  const saves = ticks.map((UpdatePastAssignment) => ({ UpdatePastAssignment }));
  expect(sent(paths.AddAudienceRule)).toMatchObject(saves);
});

it('assigns what colleagues have added since the rule was opened, not what they have removed', async () => {
  const { client, stored, enter, save } = await openRules();
  await client.click('Safety, north');
  const rule = stored('Safety, north');
  const [course] = rule?.objects ?? [];
  if (!rule || !course) throw new Error('Nothing is assigned');
  // On the server, object 503 gives way to 112 while the page still shows the old list. The save
  // has to bring the typed 14 to 111, take 112 along and not put 503 back.
  rule.objects = [course, { ...course, objectID: '112' }];
  await enter('Due: Passwords that last', '14');
  await save();
  expect(rule.objects).toMatchObject([{ objectID: '111', dueDays: '14' }, { objectID: '112' }]);
  expect(client.text()).not.toContain('For trainers');
});

it('keeps the steps of a rule that a colleague has made progressive since', async () => {
  const { client, stored, enter, save } = await openRules();
  await client.click('Safety, north');
  const rule = stored('Safety, north');
  if (!rule) throw new Error('There is no such rule');
  // The open page still takes the rule for one without steps. Its save must carry over the 7 days
  // and the JOIN that it hasn't shown; the numbers come back as text.
  rule.isProgressive = true;
  rule.objects = rule.objects.map((one) => ({ ...one, Days: 7, OnBasisOf: 'JOIN' }));
  await enter('Due: Passwords that last', '14');
  await save();
  expect(rule.objects).toMatchObject([
    { dueDays: '14', Days: '7', OnBasisOf: 'JOIN' },
    { Days: '7', OnBasisOf: 'JOIN' },
  ]);
});

it('asks when that starts which is added to a rule that a colleague has made progressive', async () => {
  const { client, stored, enter, save } = await openRules();
  await client.click('Safety, north');
  const rule = stored('Safety, north');
  if (!rule) throw new Error('There is no such rule');
  rule.isProgressive = true;
  rule.objects = rule.objects.map((one) => ({ ...one, Days: 7, OnBasisOf: 'JOIN' }));
  // The added row has no start, which the page couldn't know to be needed when it was added. The
  // save learns of the steps, asks for the start and leaves the two stored objects as they are.
  await client.tick('Crane signals');
  await client.click('Add to the list');
  await save();
  expect(client.text()).toContain('Enter a number of days, or a day.');
  expect(rule.objects).toHaveLength(2);
  await enter('Starts: Crane signals', '3');
  await save();
  // The new row is stored second, between the two older ones.
  expect(rule.objects).toMatchObject([{ Days: '7' }, { Days: '3' }, { Days: '7' }]);
});

it('has the ticked objects again for whoever takes another module or type back at once', async () => {
  const { client, cell } = await openRules();
  await client.click('Safety, north');
  await client.tick('Crane signals');
  const shown = (field: string) => client.element().querySelector(`#picked-${field}`)?.textContent;
  // The type and module chosen at first, read from the page so that they can be chosen again
  // below.
  const own = ['type', 'module'].map((field) => shown(field)?.trim() ?? '');
  await client.choose('picked-type', 'Points');
  await client.choose('picked-type', own[0] ?? '');
  await client.choose('picked-module', 'LEARNING PATH');
  await client.choose('picked-module', own[1] ?? '');
  await client.click('Add to the list');
  // Finding the cell at all proves that the row was added, so the tick has survived both detours.
  expect(cell('Due: Crane signals').value).toBe('');
  // The same detour after adding. A tick that came back now would add Crane signals twice and
  // bring up the message.
  await client.choose('picked-module', 'LEARNING PATH');
  await client.choose('picked-module', own[1] ?? '');
  await client.click('Add to the list');
  expect(client.text()).not.toContain('in the list already'); // nothing is ticked any more
});

it.each(['Everybody in the north', 'Overseas'])(
  'assigns nothing to the audience %j once a colleague has deleted it',
  async (name) => {
    const { client, sent, save } = await openRules();
    await client.click('Safety, north');
    await client.choose('rule-audience', name);
    const audiences = audiencesOf(client.tenant);
    // Removes the audience from the server's own list, after it was chosen on the page.
    audiences.splice(
      audiences.findIndex((one) => one.name === name),
      1,
    );
    // Takes the focus off the page's fields first, so that what is recorded below is where the
    // saves lead it.
    (document.activeElement as HTMLElement).blur();
    const led: unknown[] = [];
    client.element().addEventListener('focusin', ({ target }) => {
      const field = target as Element;
      led.push([field.id, field.matches('[inert] *')]); // a locked field takes no focus
    });
    await save();
    await save();
    // One entry for two saves: the first leads to the audience, which must be unlocked by then,
    // and the second finds the focus there already.
    expect(led).toEqual([['rule-audience', false]]);
    const { AssignAudienceRuleList: path } = paths;
    // One call to this path fails with a 500. Neither the save that meets it nor the one after may
    // let the deleted audience through.
    client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
    await save();
    await save();
    expect(client.text()).toContain('no longer offered');
    expect(client.text()).toContain('Choose an audience.');
    expect(sent(paths.AssignRuleTargetAudience)).toEqual([]);
  },
);

it('says that a colleague has deleted the rule whose name is saved', async () => {
  const { client, sent } = await openRules();
  await client.click('Safety, north');
  // Deletes the open rule, which is the first. The editor no longer finds its code in the latest
  // list, so the save ends before any request for the rule is sent.
  rulesOf(client.tenant).shift();
  await client.type('Description', 'For them all');
  await client.click('Save the rule');
  expect(client.text()).toContain('This entry is no longer in the list.');
  expect(sent(paths.AddAudienceRule)).toEqual([]);
});

it('says why a saved rule gives people nothing yet', async () => {
  const { client, save } = await openRules();
  await client.click('Safety, north');
  await save();
  expect(client.text()).not.toMatch(/active yet|Neither/);
  // The rule is active, so this click takes the tick away. Crane signals is added with none of its
  // boxes ticked and therefore reaches nobody; the message has to give both reasons.
  for (const tick of ['Active', 'Crane signals']) await client.tick(tick);
  await client.click('Add to the list');
  await save();
  expect(client.text()).toMatch(/Successfully The rule isn’t active yet. Neither .*: Crane/);
});

it('asks nobody who has taken back what he typed into a row', async () => {
  const { client, enter, cell } = await openRules();
  await client.click('Safety, north');
  const { value } = cell('Due: Passwords that last');
  // First a change, then the cell's original text. Only the first may warn, since typing the old
  // value again leaves nothing to lose.
  for (const text of ['14', value]) {
    cell('Due: Passwords that last').dispatchEvent(new Event('pointerdown'));
    await enter('Due: Passwords that last', text);
    expect(warnsOfLoss()).toBe(text === '14');
  }
});

it('keeps the days of a rule that began long ago', async () => {
  const days = { from: '2020-01-06', until: '2020-12-31' };
  const { client, stored, save } = await openRules('Advanced', days);
  await client.click('Safety, north');
  for (const id of ['from', 'until']) {
    const field = client.element().querySelector(`#rule-${id}`);
    // Leaving a day field without typing must not replace a day that lies in the past.
    field?.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
  }
  await client.type('Description', 'For them all');
  // The description is still unsaved here, so the main button has to save the first step before
  // the assignments.
  await save();
  expect(client.text()).toContain('Rule Assigned Successfully');
  expect(stored('Safety, north')).toMatchObject({ about: 'For them all', ...days });
});

it('asks for what a rule needs that goes step by step from now on', async () => {
  const { client, stored, enter, save } = await openRules();
  await client.click('Safety, north');
  await client.tick('Assign step by step');
  // This save makes the rule progressive, and its assignments need more from then on: first what
  // the days count from, then a start for both rows.
  await save();
  expect(client.text()).toContain('Choose what the days count from.');
  await client.choose('rule-filter', 'Joining date');
  await save();
  expect(client.text()).toContain('Enter a number of days, or a day.');
  await enter('Starts: Passwords that last', '3');
  await enter('Starts: For trainers', '5');
  await save();
  expect(stored('Safety, north')?.objects).toMatchObject([
    { Days: '3', OnBasisOf: 'JOIN' },
    { Days: '5', OnBasisOf: 'JOIN' },
  ]);
});

it('wants days or a day for each object of a progressive rule', async () => {
  const { client, stored, enter, save } = await openRules();
  await client.click('First weeks');
  await enter('Starts: Lift with your legs', '');
  await save();
  expect(client.text()).toContain('Enter a number of days, or a day.');
  // Still the number 7 as it was stored, so the refused save changed nothing. The accepted one
  // below stores the text '9'.
  expect(stored('First weeks')?.objects[0]?.Days).toBe(7);
  await enter('Starts: Lift with your legs', '9');
  await save();
  expect(stored('First weeks')?.objects).toMatchObject([
    { Days: '9', OnBasisOf: 'JOIN' },
    { OnDate: '2027-03-01T00:00:00', OnBasisOf: 'JOIN' },
  ]);
});

it('keeps the kind of start when all that a progressive rule assigned is replaced', async () => {
  const { client, stored, enter, save } = await openRules();
  await client.click('First weeks');
  const rule = stored('First weeks');
  // With no stored objects left, the latest data no longer tells that the days count from JOIN;
  // the page has to remember it. The edited row is saved again, the untouched one stays deleted.
  if (rule) rule.objects = [];
  await enter('Starts: Lift with your legs', '9');
  await save();
  expect(rule?.objects).toMatchObject([{ Days: '9', OnBasisOf: 'JOIN' }]);
});

it.each([
  ['Normal', false],
  ['Advanced', true],
])('offers points as the setting %s allows', async (setting, isOffered) => {
  const { client } = await openRules(setting);
  await client.click('First weeks');
  client.element().querySelector<HTMLElement>('#picked-type')?.click();
  await client.settle();
  const types = client.element().querySelector('#picked-type-choices')?.textContent ?? '';
  // Library is offered under both settings and Authentication under neither; points depend on the
  // setting.
  expect(types).toContain('Library');
  expect(types).not.toContain('Authentication');
  expect(types.includes('Points')).toBe(isOffered);
});

it('assigns a number of points, each number once', async () => {
  const { client, stored, save } = await openRules();
  await client.click('Safety, north');
  await client.choose('picked-type', 'Points');
  // The last character is the letter o, not a zero.
  await client.type('How many points', '5o');
  expect(client.text()).toContain('Enter numbers only.');
  // The second 50 must not make a second row, so two rows join the two stored ones.
  for (const amount of ['50', '50', '80']) {
    await client.type('How many points', amount);
    await client.click('Add to the list');
  }
  // Typed but not added to the list. The save must hold back everything, also the rows for 50 and
  // 80, until the number is added or cleared.
  await client.type('How many points', '90');
  await save();
  expect(client.text()).toContain('Not saved yet: add what you have chosen to the list');
  expect(stored('Safety, north')?.objects).toHaveLength(2);
  await client.type('How many points', '');
  await save();
  expect(stored('Safety, north')?.objects.map(({ objectID }) => objectID)).toEqual([
    '111',
    '503',
    '50',
    '80',
  ]);
});

it('deletes a saved object at once', async () => {
  const { client, stored, cell } = await openRules();
  const other = stored('First weeks');
  // Both rules now share the very same array. Removing an object from one must leave the other
  // with two, so cutting the array in place would fail this test.
  if (other) other.objects = stored('Safety, north')?.objects ?? [];
  await client.click('Safety, north');
  cell('Remove: Passwords that last').click();
  await client.settle();
  // Nothing goes before the question is answered.
  expect(stored('Safety, north')?.objects).toHaveLength(2);
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  // A number, not text: the remaining object is the stored one, as removing doesn't send the list
  // anew.
  expect(stored('Safety, north')?.objects).toMatchObject([{ objectID: 503 }]);
  expect(other?.objects).toHaveLength(2);
  expect(client.text()).toContain('Assignment Deleted Successfully');
});

it('names all that goes from a rule, and keeps the ticks of whoever thinks better of it', async () => {
  const { client, stored } = await openRules();
  await client.click('Safety, north');
  const rows = 'app-assigned-objects tbody .ant-table-selection-column input';
  const ticks = () => [...client.element().querySelectorAll<HTMLElement>(rows)];
  for (const tick of ticks()) tick.click();
  await client.settle();
  // The first answer is no. The second round ticks nothing again, so it works only if the rows and
  // their ticks are still there.
  for (const isSure of [false, true]) {
    await client.click('Remove');
    const [question] = client.get(ConfirmDialogService).questions();
    // The rows whose label the question leaves out; there must be none.
    const unnamed = ticks().filter((tick) => !question?.about?.includes(tick.ariaLabel ?? ''));
    expect([ticks().length, unnamed]).toEqual([2, []]);
    question?.answer(isSure);
    await client.settle();
  }
  expect(stored('Safety, north')?.objects).toEqual([]);
});

it('has no form to save over assignments that didn’t arrive', async () => {
  const { client } = await openRules();
  // Fails once, so the form stays away at first and trying again succeeds. A form with an empty
  // list could otherwise be saved over what is stored.
  const fault = { path: paths.GetTargetedAudienceData, times: 1, status: 500, delay: 0 };
  client.world.faults.push(fault);
  await client.click('First weeks');
  expect(client.element().querySelector('.action-bar .ant-btn-primary')).toBeNull();
  await client.click('Try again');
  expect(client.text()).toContain('Lift with your legs');
});

it('opens a rule of which the server tells nothing as one that assigns nothing', async () => {
  const { client } = await openRules();
  for (const path of [paths.GetTargetedAudienceData, paths.ProgressiveFilterList]) {
    // A 204 is a success without content. Unlike the 500 above, it counts as an empty list and
    // offers no second try.
    client.world.faults.push({ path, times: 1, status: 204, delay: 0 });
  }
  await client.click('First weeks');
  expect(client.text()).toContain('Nothing yet');
  expect(client.text()).not.toContain('Try again');
});
