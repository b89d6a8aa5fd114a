/*
 * Runs the administrators' pages for master data and design centres against the demo server. Each
 * test opens a page, acts through visible labels, and then compares three things: the text on the
 * page, the bodies of the requests sent, and the records in the server's store. Faults and a hook
 * on replies let the tests look at the time during an import and at lost answers.
 */
import { Leaving } from '#core/leaving';
import { centersOf } from '#demo-server/subjects/fittings/design-centers';
import { fittingsOf } from '#demo-server/subjects/fittings/store';
import { BOM, BOMAdmin } from '#protocol/fittings/paths';
import { chooseFile } from '#testing/choose-file';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';
import { writeWorkbook } from '#ui/sheets/sheets';

async function openPage(address: string) {
  const client = new TestClient({ user: 'admin', tenant: 'calculator' });
  await client.openEntry(`calculator/${address}`);
  // Filters the client's requests anew at each call, so a later call also sees requests sent
  // since. The bodies come in the order of sending.
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.includes(path)).map(({ body }) => body);
  return { client, sent };
}

/**
 * The first four columns are the questions and the last three the answers, as the stored record
 * further down shows.
 */
const head = [
  ...['Door Weight', 'Door Width', 'Towards Hinge Side', 'Towards Lock Side'],
  ...['Article No', 'Article Description', 'quantity'],
];

/**
 * Makes a workbook in memory with one sheet, where each inner array is a row and each value a text
 * cell.
 */
async function sheetOf(...rows: string[][]): Promise<File> {
  const data = rows.map((row) => row.map((value) => ({ value })));
  return new File([await writeWorkbook([{ sheet: 'VELMORA', data }])], 'doors.xlsx');
}

it('replaces the data of the chosen calculator, and says why it doesn’t', async () => {
  const { client, sent } = await openPage('masterdata');
  await client.choose('mappingCalCode', 'DRAWERS');
  await client.choose('calculatorCode', 'NORLIN DRAWERS');
  // Another group clears the calculator chosen before, so the page asks for one again.
  await client.choose('mappingCalCode', 'LIFT-UP');
  expect(client.text()).toContain('Choose a calculator first');
  // Found, though its group's code ends with a blank.
  await client.choose('calculatorCode', 'RQ-MINI');
  await client.choose('mappingCalCode', 'GLASS DOORS');
  await client.choose('calculatorCode', 'VELMORA');

  await chooseFile(client, new File(['no workbook'], 'broken.xlsx'));
  await client.click('Import the data of VELMORA');
  expect(client.text()).toContain('The server did not accept the file');
  // The refused upload ends the import before its second request, so nothing could be replaced.
  expect(sent(BOMAdmin.importProcess)).toEqual([]);

  // Without its first entry, the head lacks just "Door Weight", the column that the message must
  // name.
  await chooseFile(client, await sheetOf(head.slice(1)));
  await client.click('Import the data of VELMORA');
  expect(client.text()).toContain('These columns are missing: Door Weight');
  expect(client.text()).toContain('doors.xlsx');
  // A file chosen for one calculator must not replace the data of another.
  await client.choose('mappingCalCode', 'DRAWERS');
  await client.choose('calculatorCode', 'SERLUNA');
  expect(client.text()).not.toContain('Import the data of');
  await client.choose('mappingCalCode', 'GLASS DOORS');
  await client.choose('calculatorCode', 'VELMORA');

  await chooseFile(client, await sheetOf(head, ['1-9', '3-8', '', '5', '7.1', 'Pivot & co', '2']));
  const warns: boolean[] = [];
  const leaves: Promise<boolean>[] = [];
  // Called with a reply while the import is still running, which is the only time when these two
  // states can be observed. It hands the reply on unchanged.
  client.world.retold = (reply) => {
    warns.push(warnsOfLoss()); // the window can't be closed without a question
    leaves.push(client.get(Leaving).mayLeave()); // other pages can be opened
    return reply;
  };
  await client.click('Import the data of VELMORA');
  client.world.retold = undefined;
  // The import makes two requests, the upload and the import itself, so the first two replies fall
  // within it.
  expect(warns.slice(0, 2)).toEqual([true, true]);
  expect(await Promise.all(leaves)).not.toContain(false);
  expect(client.element().querySelector('dialog[open]')).toBeNull();
  expect(warnsOfLoss()).toBe(false);
  expect(client.text()).toContain('VELMORA has 1 new rows.');
  // The last request counts, as the try with the missing column came before it.
  expect(sent(BOMAdmin.importProcess).at(-1)).toMatchObject({
    CalculatorName: 'VELMORA',
    CheckProcess: 'MasterProcess',
    Ref_Domain_ID: client.tenant.domainID,
  });
  const { record } = fittingsOf(client.tenant).flatData.get('VELMORA') ?? {};
  // Cells are joined by "~|" and an empty one keeps its place: '1-9', '3-8', '' and '5' give
  // '1-9~|3-8~|~|5'.
  expect(record).toMatchObject({ InputData: '1-9~|3-8~|~|5', OutputData: '7.1~|Pivot & co~|2' });

  // The mocked window makes close() observable: a window opened for a download must not stay open
  // when there is no file.
  const opened = { close: vi.fn() };
  vi.spyOn(window, 'open').mockReturnValue(opened as never);
  await client.click('Download the latest data');
  expect(client.text()).toContain('Please try after 15-20 minutes approximately.');
  expect(opened.close).toHaveBeenCalled();
});

it('says of an import without an answer that it may have worked, and asks before another', async () => {
  const { client, sent } = await openPage('masterdata');
  await client.choose('mappingCalCode', 'GLASS DOORS');
  await client.choose('calculatorCode', 'VELMORA');
  await chooseFile(client, await sheetOf(head, ['1-9', '3-8', '', '5', '7.1', 'Pivot', '2']));
  // One answer is lost, then the server works again. Spread into both faults below, so they differ
  // in the path and in whether the server acts.
  const lost = { times: 1, status: 504, delay: 0 };
  client.world.faults.push({ path: BOMAdmin.ExcelImportProcess, ...lost });
  await client.click('Import the data of VELMORA');
  expect(client.text()).toContain('No answer came. Please try again.');
  // With "acts", the server does the work although its answer is lost. That is why the message
  // must differ from the one after the lost upload.
  client.world.faults.push({ path: BOMAdmin.importProcess, ...lost, acts: true });
  await client.click('Import the data of VELMORA');
  expect(client.text()).toContain('it may still have worked');
  await client.click('Import the data of VELMORA');
  expect(client.text()).toContain('Do it again?');
  // The third click only asks. Still one request means that nothing was imported again without
  // consent.
  expect(sent(BOMAdmin.importProcess)).toHaveLength(1);
});

it('changes design centres, of which others see the active ones', async () => {
  const { client, sent } = await openPage('designcenters');
  // Reads the list of design centres as a dealer does, past the page, to see what an
  // administrator's change means for others.
  const offered = () => {
    const path = `${BOM.GetDesignCenterList}?Ref_Domain_ID=${client.tenant.domainID}`;
    return JSON.stringify(signedCalls(client.world, 'calculator', 'dealer')('GET', path).body);
  };
  await client.click('Lyon');
  await client.type('Name', 'Lyon-Est');
  await client.click('Save');
  expect(client.text()).toContain('The design centre was saved.');
  expect(sent(BOMAdmin.importDesignCenter)).toMatchObject([
    { DesignCenterName: 'Lyon-Est', Address: '4 Quay Road, Lyon', Active: '1' },
  ]);
  // After "Cancel", the page that the user opens next must stay open.
  await client.click('Cancel');
  expect(client.text()).toContain('Lyon-Est');
  await client.click('Porto'); // a centre without address
  expect(client.element().querySelector<HTMLTextAreaElement>('#Address')?.value).toBe('');
  // Waits longer than the 2000 ms after which the saved form would return to the list. Porto's
  // form must still be open then.
  await new Promise((resolve) => setTimeout(resolve, 2100));
  await client.settle();
  expect(client.text()).toContain('Change a design centre');

  await client.click('Cancel');
  expect(offered()).toContain('Lyon-Est');
  // Porto is ticked first on purpose: the request must list the ids in the order of ticking,
  // '5,4', and not in that of the list.
  await client.tick('Porto');
  await client.tick('Lyon-Est');
  await client.click('Deactivate');
  expect(sent(BOMAdmin.managedesigncenter)).toEqual([
    { Ref_Domain_ID: client.tenant.domainID, Ref_DesignCenter_ID: '5,4', Action: 'DEACTIVATE' },
  ]);
  expect(client.text()).toContain('The design centres are inactive.');
  expect(offered()).not.toContain('Lyon-Est');
  // Neither the new name nor the deactivation may add or remove a record.
  expect(centersOf(client.tenant)).toHaveLength(120);
});
