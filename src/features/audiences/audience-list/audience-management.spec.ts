/*
 * Drives the audience list through a test client against the demo server, and compares what the
 * page shows with what it sent and what the server has stored. The function openAudiences signs
 * in, may queue faults for one path, opens the list and returns the helpers that the tests share.
 * Some tests change the server's data or queue a fault after the page has opened, to play a
 * colleague's change or a lost answer, so the order of their steps matters.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { audiencesOf } from '#demo-server/subjects/audiences/audiences';
import { storedSide } from '#demo-server/subjects/audiences/membership';
import { mastersOf } from '#demo-server/subjects/users/masters';
import type { DefinitionRequest } from '#protocol/audiences/audiences';
import { filterKinds } from '#protocol/audiences/definition';
import { audiencemanagementmodule as paths } from '#protocol/audiences/paths';
import { reportTeamPerformance } from '#protocol/reports/paths';
import { TestClient } from '#testing/test-client';

async function openAudiences(failing?: string, times = 1) {
  const client = new TestClient({ user: 'admin' });
  // Faults must be queued before the page opens, because the masters are requested as soon as the
  // list appears.
  if (failing) client.world.faults.push({ path: failing, times, status: 500, delay: 0 });
  await client.openEntry('audience/list');
  // Looks in the server's data, not in the page. It returns the live object, which a test may
  // alter to play a colleague.
  const stored = (name: string) => audiencesOf(client.tenant).find((one) => one.name === name);
  // Gives the bodies in the order of sending; an empty array shows that no such request was made.
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.includes(path)).map(({ body }) => body);
  const save = async () => {
    // Names the definition's own button, as the name has a save button too. If there is no such
    // button, the click is skipped and the expectations that follow must notice.
    const button = 'app-audience-definition .action-bar .ant-btn-primary';
    client.element().querySelector<HTMLElement>(button)?.click();
    await client.settle();
  };
  const dialog = () => client.element().querySelector('dialog[open]')?.textContent ?? '';
  return { client, stored, sent, save, dialog };
}

it('names an audience, says who belongs to it, and shows these people before it saves', async () => {
  const { client, stored, sent, save, dialog } = await openAudiences();
  await client.click('New audience');
  // The selector also matches a field that is disabled through its fieldset, which the field's own
  // disabled property would not show.
  expect(client.element().querySelector('#included-names')?.matches(':disabled')).toBe(true);
  // Spaces alone must count as no name and must not reach the server.
  await client.type('Name of the audience', '   ');
  await client.click('Save the name');
  expect(client.text()).toContain('Please Enter Audience Name');
  expect(sent(paths.addAudienceMaster)).toEqual([]);

  await client.type('Name of the audience', ' Northern quays ');
  await client.click('Save the name');
  expect(stored('Northern quays')).toBeDefined();

  await client.tick('Region');
  await client.tick('North');
  await client.click('Show the people');
  // Asks for a number of at least two digits, so a dialog that reports 0 people doesn't pass.
  expect(dialog()).toMatch(/[1-9]\d+/);
  // The array must match in length too, so this also shows that just one trial was sent.
  expect(sent(paths.getTargetAudienceList)).toMatchObject([{ StrMasters: '101,' }]);
  client.element().querySelector<HTMLElement>('dialog[open] button')?.click();
  await client.settle();

  await save();
  expect(stored('Northern quays')?.included.masters).toEqual(['101']);
  // The name hasn't changed since it was added, so saving the people must not send a rename.
  expect(sent(paths.updateAudienceMaster)).toEqual([]);
});

it('asks before it empties what somebody has chosen since the last save', async () => {
  const { client } = await openAudiences();
  await client.click('Everybody in the north');
  await client.tick('South');
  const { questions } = client.get(ConfirmDialogService);
  const isTicked = () =>
    [...client.element().querySelectorAll<HTMLInputElement>('label input:checked')].some(
      ({ labels }) => labels?.[0]?.textContent.trim() === 'South',
    );
  // The refusal comes first, because it leaves the tick in place for the second round, in which
  // the answer is yes.
  for (const isSure of [false, true]) {
    await client.click('Clear both sides');
    expect(questions()).toHaveLength(1);
    expect(isTicked()).toBe(true);
    questions()[0]?.answer(isSure);
    await client.settle();
    expect(isTicked()).toBe(!isSure);
  }
});

// Line breaks, semicolons and commas all separate entries. An address in angle brackets replaces
// the name before it, and the comma inside a quoted name separates nothing.
it.each([
  ['learner\r\nveteran\r\nmanager\r\n', 'learner~veteran~manager'],
  ['ana@quay.example; bo@quay.example', 'ana@quay.example~bo@quay.example'],
  ['ann, bob', 'ann~ bob'],
  ['Ana Berg <ana@quay.example>', 'ana@quay.example'],
  ['"Berg, Ana" <ana@quay.example>, bo@quay.example', 'ana@quay.example~bo@quay.example'],
])('takes the pasted list %j for: %s', async (text, list) => {
  const { client, sent } = await openAudiences();
  await client.click('Gate');
  const field = client.element().querySelector('#excluded-typedCodes') as HTMLInputElement;
  // Must be cancelable: dispatchEvent returns false only if the page could and did prevent the
  // default, which decides below who inserts the text.
  const event = new Event('paste', { cancelable: true });
  const clipboardData = { getData: () => text };
  const typed: string[] = [];
  // Records the words that the page inserts by command, so that they can be filled into the field
  // afterwards.
  const execCommand = (_: string, _showsDialog: boolean, words: string) => typed.push(words);
  Object.assign(document, { execCommand });
  // Browsers paste what the page leaves to them, all in one line.
  if (field.dispatchEvent(Object.assign(event, { clipboardData })))
    typed.push(text.replace(/[\r\n]+/g, ' '));
  await client.fill(field, typed.join(''));
  await client.click('Show the people');
  const { StrFiltersExc } = sent(paths.getTargetAudienceList)[0] as DefinitionRequest;
  // The typed codes are the last part of the filter string, after its last bar.
  expect(StrFiltersExc.split('|').at(-1)).toBe(list);
});

it('says how many stored values a save drops, and keeps people who have left', async () => {
  const { client, stored, save, dialog } = await openAudiences();
  await client.click('Pilot group');
  await save();
  // One stored value is missing from the masters, so check returns 1 and the save waits for an
  // answer.
  expect(dialog()).toContain('no longer on offer: 1.');
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('The audience’s members were saved.');
  expect(stored('Pilot group')?.included.masters).toEqual([]);
  // Only master values are dropped for being unknown; an id among the filters has to survive the
  // save.
  expect(Object.values(stored('Pilot group')?.included.filters ?? {}).flat()).toContain('999999');
});

it.each([paths.getAudienceFilterList, paths.filterMasterData])(
  'has no form to save while %s is missing',
  async (path) => {
    // The fault strikes once, so the first attempt leaves the form out and the second brings it.
    const { client } = await openAudiences(path);
    await client.click('Gate');
    expect(client.element().querySelector('app-audience-side-fields')).toBeNull();
    await client.click('Try again');
    expect(client.element().querySelectorAll('app-audience-side-fields')).toHaveLength(2);
  },
);

it('asks for the masters again by itself only twice, however many audiences one opens', async () => {
  // Three of the four faults are used up while the list opens: one by the first request and two by
  // the automatic repeats. The first click on the button meets the fourth, and the second click
  // succeeds.
  const { client } = await openAudiences(reportTeamPerformance.getMaster, 4);
  const asked = () => client.requests.filter(({ url }) => url.includes('Role=ADMIN')).length;
  expect(asked()).toBe(3);
  await client.click('Gate');
  await client.click('Try again');
  // The repeats are spent by now, so a failed manual attempt adds one request and not three.
  expect(asked()).toBe(4);
  await client.click('Try again');
  expect(client.element().querySelectorAll('app-audience-side-fields')).toHaveLength(2);
});

it('opens the section in which something is wrong', async () => {
  const { client, save } = await openAudiences();
  await client.click('Gate');
  const field = client.element().querySelector<HTMLInputElement>('#excluded-joined') as HTMLElement;
  const section = field.closest('details');
  expect(section?.open).toBe(false);
  // The text is no date, so the form can't be sent, and the save has to open the closed section to
  // show the faulty field.
  Object.assign(field, { value: 'some day' }).dispatchEvent(new Event('input'));
  await save();
  expect(section?.open).toBe(true);
});

it('keeps what was typed when another audience has the name, until somebody takes it back', async () => {
  const { client, stored } = await openAudiences();
  const shown = () => client.element().querySelector<HTMLInputElement>('#audience-name')?.value;
  await client.click('Overseas');
  await client.type('Name of the audience', 'Gate');
  await client.click('Save the name');
  expect(client.text()).toContain('Another audience has this name.');
  expect(stored('Overseas')).toBeDefined();
  expect(shown()).toBe('Gate');
  await client.click('Undo the changes');
  expect(shown()).toBe('Overseas');
});

it('lists an audience that was added though no answer came', async () => {
  const { client, stored } = await openAudiences();
  const path = paths.addAudienceMaster;
  // With acts set, the server carries out the request although it answers 504. The audience then
  // exists while the page knows only of a failure.
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await client.click('New audience');
  await client.type('Name of the audience', 'Riggers');
  await client.click('Save the name');
  expect(stored('Riggers')).toBeDefined();
  await client.click('Back to the list');
  // The name still counts as unsaved, so leaving raises a question, which this button confirms.
  client.element().querySelector<HTMLElement>('app-question .ant-btn-primary')?.click();
  await client.settle();
  // The failed add never emitted renamed, so the right count depends on the list loading again
  // when the form is left.
  expect(client.text()).toContain(`${audiencesOf(client.tenant).length} found`);
});

it('saves a changed name with the people, and neither if that is refused', async () => {
  const { client, save, stored, sent } = await openAudiences();
  await client.click('Overseas');
  await client.type('Name of the audience', 'Gate');
  await save();
  expect(client.text()).toContain('Another audience has this name.');
  // The refused name must stop the save before the people are sent.
  expect(sent(paths.filterMasterDataupdate)).toEqual([]);
  await client.type('Name of the audience', 'Beyond the sea');
  await save();
  expect(stored('Beyond the sea')).toBeDefined();
  expect(sent(paths.filterMasterDataupdate)).toHaveLength(1);
});

it('keeps whom colleagues have added since the list was opened, by new values too', async () => {
  const { client, save, stored } = await openAudiences();
  const audience = stored('Gate');
  const [master] = mastersOf(client.tenant);
  if (!audience || !master) throw new Error('There is no such audience, or no master');
  const holding = (names: string, ...masters: number[]) =>
    storedSide(`${filterKinds.names}|${names}`, masters.join());
  // Changes the server's first master only; the page learns of the value when it next loads the
  // masters.
  const addValue = (MasterDataID: number) => {
    const value = { ...master.FilterCol[0], MasterDataID, MasterDataName: `Quay ${MasterDataID}` };
    Object.assign(master, { FilterCol: [...master.FilterCol, value] });
  };
  // This value appears after the list has loaded the masters but before the form opens, whereas
  // 199 follows while the form is open. The save must learn of both, or it would drop them.
  addValue(198);
  audience.included = holding('Anna~Ben', 301, 198);
  await client.click('Gate');
  addValue(199);
  audience.included = holding('Anna~Ben~Carl', 301, 198, 102, 199);
  // Compared with the opened Anna and Ben, this removes Anna and adds Dora. Carl comes from the
  // colleague, hence Ben, Carl and Dora below.
  await client.fill('#included-names', 'Ben,Dora');
  await save();
  expect(audience.included.filters[filterKinds.names]).toEqual(['Ben', 'Carl', 'Dora']);
  expect(audience.included.masters.toSorted()).toEqual(['102', '198', '199', '301']);
});

it('shows that there are no audiences when the server says nothing', async () => {
  const client = new TestClient({ user: 'admin' });
  // A 204 has no body, so the page must take a missing reply for an empty list.
  client.world.faults.push({ path: paths.getAudienceMaster, times: 1, status: 204, delay: 0 });
  await client.openEntry('audience/list');
  expect(client.text()).toContain('No audiences');
});
