/*
 * Tests the library as it works on a phone, where files on the disk hold the documents and the
 * points. `openLibrary` writes these files, opens the page and returns functions for reading them
 * again. The tests then compare the files with the page and with the requests that were sent. What
 * the phone has at the start must be written before the page opens, because the page reads it
 * then.
 */
import { DeviceError } from '#core/device/device';
import { libraryOf } from '#demo-server/subjects/library/store';
import type { PointsTableRow } from '#protocol/courses/device-records';
import type { DeviceDocumentRecord, LibraryListFile } from '#protocol/courses/library';
import { PhoneOutbox } from '#data/courses/on-phone/phone-outbox';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

/**
 * A row of points for module 9, which is none of the documents used here, so it can be told from
 * the rows that a test brings about.
 */
const points = (Ref_User_ID: number, IsSyn: '0' | '1'): PointsTableRow => ({
  ...{ Ref_User_ID, Ref_Module_ID: 9, Ref_Domain_ID: 5, ModuleType: 'DOCUMENT DOWNLOAD' },
  ...{ ModuleStatus: 'completed', CREATED_DATETIME: '01/03/2024 09:05', IsSyn },
});

/** Opens the library on a phone that also has data of another user. */
async function openLibrary(documentList: readonly Partial<DeviceDocumentRecord>[] = []) {
  const device = new TestPhone();
  const { disk } = device;
  // Replaces the download by writing the address itself as the file's content, so that a file
  // exists without any transfer.
  disk.download = (url, path) => disk.write(path, url);
  const client = new TestClient({ user: 'learner', device });
  const userID = client.tenant.accounts.find(({ person }) => person.UserCode === 'learner')?.person
    .id;
  // The learner's id comes before the spread, so a record with its own `Ref_UserId` keeps it and
  // can belong to somebody else.
  const own = documentList.map((one) => ({ Ref_UserId: userID, ...one }));
  disk.write('data/libraryList.json', JSON.stringify({ topicList: [], documentList: own }));
  // User 99 has one row still to be sent and one already sent. Neither may be touched when the
  // learner's points go out.
  disk.write('data/PointsTableList.json', JSON.stringify([points(99, '0'), points(99, '1')]));
  await client.open('/b2b/library');
  await client.click('Close'); // the message about permissions
  const read = (name: string) => JSON.parse(disk.read(`data/${name}`)) as unknown;
  const documents = () => (read('libraryList.json') as LibraryListFile).documentList ?? [];
  return { client, device, documents, read };
}

it('keeps a document for times without a network, and gives its reader points once', async () => {
  const { client, device, documents, read } = await openLibrary();
  const send = () => client.get(PhoneOutbox).send();

  await client.click('Download');
  expect(documents()[0]).toMatchObject({ IsDownloadedOffline: '1' });
  // Two sendings at the same time must not give the points twice. The check below demands exactly
  // one request, as `toMatchObject` also compares the length of an array.
  await Promise.all([send(), send()]);

  const posts = client.requests.filter(({ url }) => url.includes('Document/Points'));
  expect(posts.map(({ body }) => body)).toMatchObject([
    { Ref_Module_ID: 501, ModuleType: 'DOCUMENT DOWNLOAD', Massage: 'string' },
  ]);
  const rows = read('PointsTableList.json') as PointsTableRow[];
  // '9 0' is the unsent row of user 99: it is still there and still unsent.
  expect(rows.map(({ IsSyn, Ref_Module_ID }) => `${Ref_Module_ID} ${IsSyn}`)).toContain('9 0');

  const page = client.element(); // who has it on the phone may rate it
  page.querySelector<HTMLElement>('[aria-label^="Rating Signals for crane drivers"]')?.click();
  await client.settle();
  page.querySelector<HTMLElement>('[aria-label="4 stars"]')?.click();
  await client.settle();
  expect(client.requests.filter(({ url }) => url.includes('FeedBack/Rating'))).toHaveLength(1);

  await client.open('/b2b/elearn');
  // The page goes by the device's signal and the requests by the client's flag, so both have to
  // say that there is no network.
  device.isOnline.set(false);
  client.online = false;
  await client.open('/b2b/library');
  expect(client.text()).toContain('View Offline');
});

it('lists a document no more whose file was gone', async () => {
  const { client, device } = await openLibrary();
  device.disk.download = () => {
    throw new DeviceError('missing', 'No such file');
  };
  // Cleared only after the page has shown the document, so that it can still be clicked, and a
  // list fetched later doesn't bring it back.
  libraryOf(client.tenant).documents.clear();
  await client.click('Download');
  expect(client.text()).toContain('Signals for crane drivers: This can’t be found');
  await client.click('Close');
  expect(client.text()).not.toContain('Signals for crane drivers');
});

// The three records stand for three cases: 501 is also on the server, 502 is on the phone for
// another user, and 9999 is unknown to the server.
it('takes up what the server says, but for what only the phone knows', async () => {
  const here = { IsDownloadedOffline: '1', newUpdatedPath: 'data/x/a.pdf', Active: '1' } as const;
  const { documents } = await openLibrary([
    { id: 501, name: 'Old name', ...here },
    { id: 502, name: 'Withdrawn', ...here, Ref_UserId: 99 },
    { id: 9999, name: 'Gone', ...here },
  ]);
  // Three records were written at the start, so a fourth shows that the server's list has been
  // merged in.
  await vi.waitFor(() => expect(documents().length).toBeGreaterThan(3));
  // Document 502 occurs once for user 99 and once for the learner. Without `user` both comparisons
  // must be false, which picks the record that isn't of user 99.
  const find = (id: number, user?: number) =>
    documents().find((one) => Number(one.id) === id && (user === 99) === (one.Ref_UserId === 99));

  expect(find(501)).toMatchObject({ ...here, name: 'Signals for crane drivers' });
  expect(find(502, 99)).toMatchObject({ ...here, name: 'Withdrawn' });
  // That user 99 has the file doesn't make it downloaded for the learner.
  expect(find(502)).toMatchObject({ IsDownloadedOffline: '0', showingDocuemntText: 'Download' });
  // Marked as inactive but not removed, and its path on the phone stays known.
  expect(find(9999)).toMatchObject({ ...here, Active: '0' });
});

it.each([null, { message: 'No documents found' }])(
  'says that there are no documents when the service answers %j',
  async (none) => {
    const client = new TestClient({ user: 'learner', device: new TestPhone() });
    // `Object(reply)` turns null and plain values into objects, because `in` would throw on them.
    // Other replies pass unchanged.
    client.world.retold = (reply) => ('documentList' in Object(reply) ? none : reply);
    await client.open('/b2b/library');
    expect(client.text()).toContain('There are no documents for you yet');
  },
);

// 501 was kept with a date before the server's version and loses its file; 503 is up to date and
// stays.
it('takes an old file away when its document has a newer version', async () => {
  const here = { IsDownloadedOffline: '1', Active: '1', name: 'x' } as const;
  const kept = (id: number, courseUpdatedDate: string) => {
    const localPath = `downloadedpackeged/${id}`;
    return { ...here, id, localPath, newUpdatedPath: `data/${localPath}/a.pdf`, courseUpdatedDate };
  };
  const { documents } = await openLibrary([
    kept(501, '2025-12-31T10:00:00'),
    kept(503, '2026-05-01T09:00:00'),
  ]);
  // Two records were written, so a third means that the server's list has been taken up and the
  // dates have been compared.
  await vi.waitFor(() => expect(documents().length).toBeGreaterThan(2));
  const find = (id: number) => documents().find((one) => Number(one.id) === id);

  expect(find(501)).toMatchObject({ IsDownloadedOffline: '0', newUpdatedPath: '' });
  expect(find(501)?.showingDocuemntText).toBe('Download');
  expect(find(503)).toMatchObject({ IsDownloadedOffline: '1' });
});

it('closes a film with the phone’s back button, and stays in the library', async () => {
  const film = { id: 502, name: 'How to use an extinguisher', Active: '1' } as const;
  const path = 'data/downloadedpackeged/film/a.mp4';
  const { client } = await openLibrary([
    { ...film, IsDownloadedOffline: '1', newUpdatedPath: path },
  ]);
  await client.click('View Offline');
  await vi.waitFor(() => expect(document.querySelector('#webURLHolder')).not.toBeNull());

  // Cordova reports the phone's back button as this event on the document.
  document.dispatchEvent(new Event('backbutton'));
  await client.settle();

  expect(document.querySelector('#webURLHolder')).toBeNull();
  // Another document of the list is visible, so the button has closed the film without leaving the
  // page.
  expect(client.text()).toContain('Quay rules');
});
