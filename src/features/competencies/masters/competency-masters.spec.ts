/*
 * Checks the lists for competencies from the click to the request body and to what the demo server
 * then holds. Tests open a list by its address, work through its form or its ticks, and compare
 * the bodies sent with the stored framework. Several of them change the framework directly, to
 * imitate data that differs from what the page shows or expects.
 */
import { frameworkOf } from '#demo-server/subjects/competencies/framework';
import type { CompetencyProficiencyMappingRecord } from '#protocol/competencies/competencies';
import { competency } from '#protocol/competencies/paths';
import { TestClient } from '#testing/test-client';

async function openMasters(address: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(`competency/${address}`);
  // Bodies in the order of sending, so index 0 is the first request. Matching the end of the
  // address leaves out requests with a query after the path.
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.endsWith(path)).map(({ body }) => body);
  // Presses the primary button of the open dialog. With no dialog open nothing happens, and the
  // later expectations fail.
  const confirm = async () => {
    client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
    await client.settle();
  };
  // Headings inside hidden parts are left out, so the result is the title that the user sees. Two
  // visible headings would be joined by a comma and fail the comparison.
  const title = () =>
    [...client.element().querySelectorAll('h1')]
      .filter((one) => !one.closest('[hidden]'))
      .map(({ textContent }) => textContent.trim())
      .join();
  return { client, confirm, sent, title };
}

it('sends no colour for a type that has none, and keeps a stored one', async () => {
  const { client, sent } = await openMasters('types');
  await client.click('New type');
  // The name is still missing, so validation stops the save before any request.
  await client.click('Save');
  expect(sent(competency.AddCompetencyType)).toEqual([]);
  await client.type('Name', 'In the air');
  await client.click('Save');
  expect(client.text()).toContain('Competency Type added successfully');
  // Comparing entries instead of objects also fixes the order of the fields in the body. `Color`
  // is '' because the form drops the untouched field and the blank record's value remains.
  expect(Object.entries(sent(competency.AddCompetencyType)[0] as object)).toEqual([
    ['Ref_Competency_Type_ID', null],
    ['Competency_Type', 'In the air'],
    ['Competency_Type_Code', ''],
    ['Description', ''],
    ['Color', ''],
    ['Created_By', null],
    ['Created_DateTime', ''],
    ['Modified_By', null],
    ['Modified_DateTime', null],
    ['Is_Active', true],
    ['Is_Deleted', false],
    ['Ref_Domain_ID', 20184],
    ['Delete_Competency_Type_Code', ''],
    ['JsonImportData', ''],
  ]);

  const { types } = frameworkOf(client.tenant);
  // Sets a colour and an inactive state on the server, then opens another list in between so that
  // the types are entered anew. Renaming must change neither of the two.
  Object.assign(types[0] ?? {}, { Color: 'rgb(1,2,3)', Is_Active: false });
  await client.openEntry('competency/list');
  await client.openEntry('competency/types');
  await client.click('On the quay');
  await client.type('Name', 'On the quays');
  await client.click('Save');
  expect(types[0]).toMatchObject({
    Competency_Type: 'On the quays',
    Color: 'rgb(1,2,3)',
    Is_Active: false,
  });
});

it('keeps a type in use whose state the service leaves empty', async () => {
  const client = new TestClient({ user: 'admin', rough: false });
  const { types } = frameworkOf(client.tenant);
  // An empty state is not the same as switched off: saving without a change has to store true.
  Object.assign(types[0] ?? {}, { Is_Active: '' });
  await client.openEntry('competency/types');
  await client.click('On the quay');
  await client.click('Save');
  expect(types[0]).toMatchObject({ Is_Active: true });
});

it('deletes no type that is in use, and asks before', async () => {
  const { client, confirm, sent } = await openMasters('types');
  await client.click('Delete');
  expect(client.text()).toContain('Please select Competency Type');
  await client.tick('On the quay');
  await client.click('Delete');
  expect(client.text()).toContain('Delete “On the quay”?');
  // The question is on screen, but nothing may be sent before it is confirmed.
  expect(sent(competency.RemoveCompetencyType)).toEqual([]);
  await confirm();
  expect(client.text()).toContain('Mappped with Other Master');
  // A refused deletion leaves the tick in place.
  expect(client.text()).toContain('1 ticked');
});

it('changes the row that was ticked first, and keeps what was typed when the name is taken', async () => {
  const { client, sent, title } = await openMasters('list');
  // Ticked against the alphabet on purpose: the first tick, not the first row, decides which entry
  // Modify opens.
  await client.tick('Archiving');
  await client.tick('Anchoring');
  await client.click('Modify');
  expect(title()).toBe('Change “Archiving”');
  await client.type('Name', 'Lifting');
  await client.click('Save');
  expect(client.text()).toContain('Competency already exists');
  expect(title()).toBe('Change “Archiving”');
  await client.type('Name', 'Archives');
  await client.click('Save');
  expect(title()).toBe('Competencies');
  // A successful change clears the ticks, while the refused one before it kept the form open.
  expect(client.text()).not.toContain('ticked');
  expect(sent(competency.ModifyCompetency)).toMatchObject([
    { Competency_Name: 'Lifting', Competency_Type_Code: 'T-2', Ref_Domain_ID: '20184' },
    { Competency_Name: 'Archives', Competency_Type_Code: 'T-2', Ref_Domain_ID: '20184' },
  ]);
});

it('deletes with the record that somebody left unsaved', async () => {
  const { client, confirm, sent } = await openMasters('list');
  // Opening the form is enough to fill the unsaved record; nothing is typed before going back.
  await client.click('Archiving');
  client.element().querySelector<HTMLElement>('[aria-label="Back"]')?.click();
  await client.settle();
  const remove = async (name: string) => {
    await client.tick(name);
    await client.click('Delete');
    await confirm();
  };
  await remove('Anchoring');
  await remove('Coaching');
  // The first deletion carries Archiving's values although Anchoring is deleted. Its success
  // empties the record, so the second one goes out with blank fields.
  expect(sent(competency.RemoveCompetency)).toMatchObject([
    { Competency_Name: 'Archiving', DeleteCompetency: expect.stringMatching(/^C-\d+$/) as string },
    { Competency_Name: '', Competency_Code: '' },
  ]);
});

it('keeps the form when a changed level has a name that is taken', async () => {
  const { client, sent, title } = await openMasters('proficiencies');
  await client.click('Knows');
  await client.type('Name', 'Teaches');
  await client.click('Save');
  // The service answers a taken name with this general message, and the form has to stay open for
  // it as well.
  expect(client.text()).toContain('Something went wrong!!');
  expect(title()).toBe('Change “Knows”');
  expect(sent(competency.ModifyProficiency)).toMatchObject([{ Sequence: '1' }]);
});

it('changes a level of a competency as it is stored, and deletes several at once', async () => {
  const { client, confirm, sent, title } = await openMasters('mapping');
  const { mappings } = frameworkOf(client.tenant);
  const stored = mappings.find(({ Proficiency_Description }) =>
    Proficiency_Description?.startsWith('Anchoring'),
  );
  // Changed after the list has loaded, so the row on screen still has the old description. The
  // form must show and send the new one.
  Object.assign(stored ?? {}, { Proficiency_Description: 'Written since' });
  await client.click('Anchoring');
  expect(title()).toBe('Change “Anchoring: Knows”');
  await client.click('Save');
  expect(sent(competency.ModifyCompetencyProficiencyMappingData)).toMatchObject([
    { Proficiency_Description: 'Written since', Is_Ideal: true },
  ]);

  // Rows are ticked by their description, whereas the question names them by competency and level,
  // in the order of ticking.
  await client.tick('Archiving: knows it');
  await client.tick('Anchoring: teaches it');
  await client.click('Delete');
  expect(client.text()).toContain('Delete “Archiving: Knows”, “Anchoring: Teaches”?');
  await confirm();
  const [request] = sent(competency.RemoveCompetencyProficiencyMappingData);
  const { CP_Mapping_Codes } = request as CompetencyProficiencyMappingRecord;
  // One request names both mappings, with a comma between the codes.
  expect(CP_Mapping_Codes).toMatch(/^M-\d+,M-\d+$/);
  expect(client.text()).not.toContain('Archiving: knows it');
});
