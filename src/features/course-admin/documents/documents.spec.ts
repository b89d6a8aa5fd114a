/*
 * Tests the pages for library documents as a user would work with them, against a demo server, and
 * two functions of the form directly. The page tests begin with visit(), whose helpers act on the
 * page, read the requests it sent or ask what a learner gets. Some tests write into the demo
 * server's store to play a colleague who changes something meanwhile, or push an entry to
 * `client.world.faults` to make a reply fail. Several expectations pick a save by its position, so
 * a step that saves can't be added or moved without changing those numbers.
 */
import { CommonService } from '#core/common.service';
import { libraryOf } from '#demo-server/subjects/library/store';
import type { LibraryAdminDocument } from '#protocol/course-admin/documents';
import { AdminLibrary } from '#protocol/course-admin/paths';
import {
  library,
  type LibraryList,
  unwrapDocumentPath,
  wrapDocumentPath,
} from '#protocol/courses/library';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { documentRecord, newDocument, shownFileName } from './document-form';

/**
 * Makes a client signed in as an administrator, and helpers bound to it. Call it once in each
 * test, since the helpers count the requests of their own client.
 */
function visit() {
  const client = new TestClient({ user: 'admin' });
  const drop = async (file: File, place = '.file') => {
    // A plain event gets the one property that carries the dropped files. Without `place`, the
    // first file field of the page is used, so the field in the version's dialog has to be named.
    const event = Object.assign(new Event('drop', { cancelable: true }), {
      dataTransfer: { files: [file] },
    });
    client.element().querySelector(place)?.dispatchEvent(event);
    await client.settle();
  };
  const sentTo = (path: string) =>
    client.requests.filter(({ url }) => url.includes(path)).map(({ body }) => body);
  // Saves of a version go to the same address as saves of the document, so both are in this list,
  // in the order they were sent.
  const saved = () =>
    client.requests
      .filter(({ url }) => url.endsWith(AdminLibrary.addDocument))
      .map(({ body }) => body as LibraryAdminDocument);
  const learnersList = () => {
    // Asks the same world as a learner, so a test can check the effect of a save and not just the
    // record that was sent.
    const { body } = signedCalls(client.world, 'b2b', 'learner')('GET', library.list);
    return ((body as LibraryList).documentList ?? []).map(({ name }) => name);
  };
  const press = async (button: string) => {
    // Looks only in an open dialog, as the page behind it has buttons of the same class. If there
    // is no match nothing is pressed, and only a later expectation will show it.
    client.element().querySelector<HTMLElement>(`dialog[open] ${button}`)?.click();
    await client.settle();
  };
  return { client, drop, learnersList, press, saved, sentTo };
}

/**
 * These are 8 bytes, which sizeOf turns into "0.000" MiB. The first test expects that size in its
 * record.
 */
const rules = new File(['%PDF-1.4'], 'rules.pdf', { type: 'application/pdf' });

it('publishes a document, whose file is sent once though the first save is refused', async () => {
  const { client, drop, learnersList, saved, sentTo } = visit();
  await client.openEntry('addmodifylibrary');
  // Saving the empty form brings up all six faults, in the order in which the editor's validator
  // lists them.
  await client.click('Save');
  const faults = [...client.element().querySelectorAll('.ant-alert-error li')];
  expect(faults.map((one) => one.textContent.trim())).toEqual([
    'Please Select Language.',
    'Please Enter Document ID.',
    'Please Enter Document Name.',
    'Please Select Document File.',
    'Please Select Document Type.',
    'Tick the topic.',
  ]);
  await client.choose('language', 'English');
  // This ID is taken. For a new document saveReplies makes such a reply an error, so the page
  // stays open with what was typed.
  await client.type('Document ID', 'd-501');
  await client.type('Name', 'Rules of the new quay');
  await drop(rules);
  await client.choose('category', 'Library Document');
  await client.tick('Minutes');
  await client.click('Save');
  expect(client.text()).toContain('already exists');
  await client.type('Document ID', 'D-900');
  // One save is answered with 504, which leaves open whether the document was added. The next
  // click on Save therefore doesn't report success yet; that takes "Try again".
  client.world.faults.push({ path: AdminLibrary.addDocument, times: 1, status: 504, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain('it may still have worked');
  await client.click('Save');
  expect(client.text()).not.toContain('It was added.');
  await client.click('Try again');
  expect(client.text()).toContain('It was added.');
  // Each of these saves goes through the editor's storeFiles, yet the file itself may be uploaded
  // just once.
  expect(sentTo('ModuleName=LIBRARYADMINDOCUMENT')).toHaveLength(1);
  expect(saved().at(-1)).toMatchObject({
    Ref_Document_ID: '0',
    Ref_Topic_ID: 4,
    FileSize: '0.000',
    VersionLog: [{ Ref_VersionLog_ID: 0, Document_Name: 'Rules of the new quay', Active_Flag: 1 }],
  });
  expect(learnersList()).toContain('Rules of the new quay');
  const path = wrapDocumentPath(saved().at(-1)?.FilePath ?? '');
  const copy = signedCalls(
    client.world,
    'b2b',
    'learner',
  )('GET', `${library.copy}?ViewUrl=${path}`);
  expect(unwrapDocumentPath(String(copy.body))).toMatch(/rules\.pdf$/);
});

it('finds the ticks of the list again on the way back from a document', async () => {
  const { client } = visit();
  await client.openEntry('modifylibrarystatus');
  await client.tick('Shift handover');
  await client.click('Shift handover');
  await client.click('Cancel');
  const ticked = [...client.element().querySelectorAll('tbody tr:has(input:checked)')];
  expect(ticked.map((row) => row.textContent)).toEqual([expect.stringContaining('Shift handover')]);
});

it('keeps what is typed while versions change, and undoes none of them', async () => {
  const { client, drop, learnersList, press, saved } = visit();
  await client.openEntry('modifylibrarystatus');
  await client.click('Shift handover');
  // Typed in the document's form and not saved until the end. The version's record below must
  // still carry the stored D-507.
  await client.type('Document ID', 'D-1000');
  // Plays a colleague who adds a keyword after the page has loaded the document.
  Object.assign(libraryOf(client.tenant).documents.get(507) ?? {}, { Doc_Keywords: 'shift' });
  const rename = (name: string) => client.fill('#version-name', name);
  const button = '.ant-btn-primary';
  const versions = () => client.element().querySelector('app-document-versions')?.textContent ?? '';

  await client.click('New version');
  await drop(rules, 'dialog .file');
  expect(versions()).toContain('Enter the name first');
  await press(button);
  expect(saved()).toHaveLength(0);
  await press('.ant-btn');

  // The third version is the first active one, so its name is also the name in the document's
  // form.
  client.element().querySelectorAll<HTMLElement>('app-document-versions tbody button')[2]?.click();
  await client.settle();
  await rename('Handing over a shift');
  const stored = libraryOf(client.tenant).documents.get(507)?.VersionLog;
  const theirs = stored?.find((one) => one.Ref_VersionLog_ID === 5072);
  // The colleague now changes the mail flag and the file of the very version that is open in the
  // dialog. Renaming it must not put the old values back.
  Object.assign(theirs ?? {}, { Send_Mail: 1, FilePath: 'theirs.docx', FileSize: '2.000' });
  await press(button);
  expect(saved()[0]).toMatchObject({
    DocumentID: 'D-507',
    Doc_Keywords: 'shift', // from a colleague
    FilePath: 'theirs.docx',
    FileSize: '2.000',
    VersionLog: [{ Ref_VersionLog_ID: 5072, Document_Name: 'Handing over a shift', Send_Mail: 1 }],
  });

  await client.click('New version');
  await rename('In pictures');
  await drop(rules, 'dialog .file');
  const fault = { path: AdminLibrary.addDocument, times: 1, status: 504, delay: 0 };
  client.world.faults.push({ ...fault, path: AdminLibrary.modifyDocument, status: 200 }, fault);
  await press(button);
  expect(versions()).toContain('it may still have worked');
  await press(button);
  client.element().querySelector<HTMLElement>('app-question [type=button]')?.click();
  await client.settle();
  expect(versions()).not.toMatch(/went wrong|may still have worked/);
  await press(button);
  await client.click('Try again');
  // The first save was the renaming and the second the one that got the 504, so the repeated one
  // has index 2. Its version is new, hence the ID 0.
  expect(saved()[2]?.VersionLog).toMatchObject([{ Ref_VersionLog_ID: 0, Active_Flag: 0 }]);

  await client.click('Save');
  // Three sources meet in this record: the ID typed at the start, the colleague's keyword and the
  // name given in the version's dialog.
  expect(saved()[3]).toMatchObject({
    DocumentID: 'D-1000',
    Doc_Keywords: 'shift',
    Document_Name: 'Handing over a shift',
    Ref_VersionLog_ID: 5072,
  });
  // A save of the document sends the whole log, so a version missing here would mean that the
  // editor held an outdated list.
  expect(saved()[3]?.VersionLog.map((one) => one.Document_Name)).toEqual([
    'Shift handover 2023',
    'Shift handover 2024',
    'Handing over a shift',
    'In pictures',
  ]);
  expect(learnersList()).toContain('Handing over a shift');
});

it('says when learners can’t see a document, and shows no form for one that is gone', async () => {
  const { client } = visit();
  await client.openEntry('modifylibrarystatus');
  // The list is already on the page and still offers the document, but loading its details finds
  // no row. The editor then shows the failure instead of an empty form, which would look like a
  // new document.
  libraryOf(client.tenant).documents.delete(501);
  await client.click('Signals for crane drivers');
  expect(client.element().querySelector('app-load-failed')).not.toBeNull();
  expect(client.element().querySelector('#name')).toBeNull();

  await client.openEntry('modifylibrarystatus');
  await client.type('Name', 'Minutes of meeting 1');
  await client.click('Search');
  await client.click('Minutes of meeting 1');
  expect(client.text()).toContain('No version is active');
  // Clearing leads from the stored document to a new one within the editor, so both the heading
  // and the fields have to change.
  await client.click('Clear the form');
  expect(client.text()).toContain('New document');
  expect(client.element().querySelector<HTMLInputElement>('#name')?.value).toBe('');
});

it('finds documents by their status, and hides those from learners that it deactivates', async () => {
  const { client, learnersList, press, sentTo } = visit();
  await client.openEntry('modifylibrarystatus');
  // Nothing is ticked yet, so this only brings up the request to tick something.
  await client.click('Delete');
  expect(client.text()).toContain('Please Select atleast one Document to Activate');
  await client.choose('document-status', 'Active');
  await client.type('Name', 'crane');
  await client.click('Search');
  expect(client.text()).not.toContain('Crane rules of 2019');
  await client.tick('The gantry crane');
  await client.click('Deactivate');
  expect(client.text()).toContain('Documents deactivated successfully');
  // The list is narrowed to active documents, so one that was just deactivated has to leave it.
  expect(client.text()).not.toContain('The gantry crane');
  expect(learnersList()).not.toContain('The gantry crane');
  await client.tick('Signals for crane drivers');
  await client.click('Delete');
  // Deleting has to be confirmed in a dialog, while deactivating above took effect at once.
  await press('.ant-btn-primary');
  expect(sentTo(AdminLibrary.documentStatus)).toEqual([
    { Ref_Domain_ID: 20184, Ref_Document_IDs: '504', DocFlag: 'DEACTIVE' },
    { Ref_Domain_ID: 20184, Ref_Document_IDs: '501', DocFlag: 'DELETE' },
  ]);
});

it('adds a topic below the one that is ticked in its dialog, if that is still there', async () => {
  const { client, press, sentTo } = visit();
  await client.openEntry('addmodifylibrary');
  const fillIn = async (name: string) => {
    client.element().querySelector<HTMLElement>('[aria-label="New topic"]')?.click();
    await client.settle();
    await client.fill('#quick-name', name);
    // Ticks the first topic of the tree, which has the ID 1 and becomes the parent.
    await press('app-tree input[type=checkbox]');
  };
  await fillIn('Winches');
  await press('.ant-btn-primary');
  expect(sentTo(AdminLibrary.topicListData).at(-1)).toEqual({
    topicID: 0,
    parentID: 1,
    domainID: 20184,
    name: 'Winches',
    image: '',
    description: '',
  });
  await fillIn('Ropes');
  // The parent disappears after it was ticked and before the dialog is sent.
  libraryOf(client.tenant).topics = [];
  await press('.ant-btn-primary');
  expect(client.text()).toContain('This can’t be found');
  // The same address serves loading and adding, and only adding sends a name. The last request is
  // therefore the one that looked for the parent, and no topic was sent after it.
  expect(sentTo(AdminLibrary.topicListData).at(-1)).not.toHaveProperty('name');
});

it('searches only with both days, in their order', async () => {
  const { client } = visit();
  await client.openEntry('searchlibrary');
  const searches = () =>
    client.requests.map(({ url }) => url).filter((url) => url.includes(AdminLibrary.getDocument));
  await client.type('Added from', '05/03/2026');
  await client.click('Search');
  expect(client.text()).toContain('Enter the last day too.');
  await client.type('Added until', '04/03/2026');
  await client.click('Search');
  expect(client.text()).toContain('The last day is before the first day.');
  // Neither the missing day nor the wrong order may lead to a request.
  expect(searches()).toHaveLength(0);
  await client.type('Added from', '01/03/2026');
  await client.click('Search');
  // Days are typed with the day first and sent with the year first: 01/03/2026 becomes 2026/03/01,
  // with its slashes encoded.
  expect(searches()[0]).toContain(
    '?DomainID=20184&FromDate=2026%2F03%2F01&ToDate=2026%2F03%2F04&DocumentID=&DocumentName=&keywords=&TopicIDs=&CategoryIDs=0&DocTypeIDs=',
  );
  await client.tick('Radio discipline');
  await client.click('Assign by');
  expect(client.get(CommonService).getLibIds()).toBe('503');
  expect(location.pathname).toContain('assignlibrarybyexcel');
});

// Only the part after the last underscore is cut, so "a_b_c.pdf" loses "_c" and keeps "a_b". A
// name without an underscore stays whole.
it.each([
  ['Library/Report_20210305.pdf', 'Report.pdf'],
  ['Library/a_b_c.pdf', 'a_b.pdf'],
  ['Library/Report.pdf', 'Report.pdf'],
])('shows the file %s as %s', (path, name) => {
  expect(shownFileName(path)).toBe(name);
});

it('sends inactive versions back whole', () => {
  const version = {
    Ref_VersionLog_ID: 9,
    Ref_Document_ID: 5,
    Document_Name: 'Old',
    FilePath: 'a/b.pdf',
    FileSize: '1.500',
    Send_Mail: 0,
    Active_Flag: 0,
    Is_Downloadable: 1,
    Document_Version_SeqNo: 1,
    DocumentType: 'PDF',
    DocCategory: '',
  } as const;
  // No version is active, so presentVersion falls back to the first one. That is where the path
  // comes from, as the files passed here hold none.
  const sent = documentRecord(newDocument, 5, { VersionLog: [version] }, { thumbnail: '' }, 1);
  expect(sent).toMatchObject({ FilePath: 'a/b.pdf', VersionLog: [version], Ref_Document_ID: '5' });
});
