/*
 * Checks how reference documents behave on a phone, with a fake disk and made-up downloads in
 * place of a network. Each test opens an archive twice through the same `ReferenceDocuments`, and
 * changes what the disk's web offers in between. What the second opening shows then tells whether
 * the stored files or a new download was used.
 */
import { TestBed } from '@angular/core/testing';
import { CourseLauncher } from '#data/courses/launch/course-launcher';
import type { PageVisit } from '#core/open-page';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import type { LaunchStep } from './launch-rules';
import { ReferenceDocuments } from './reference-documents';

const folder = 'data/downloadedpackeged/LearningpathDocuments';

async function documentsOn(device: TestPhone) {
  const client = new TestClient({ user: 'learner', device });
  await client.open('/');
  const page = {
    visitor: { domainID: 1, domainUrl: 'https://quay.example' },
    // Runs the action directly, so awaiting `open` covers the download and the unpacking too.
    run: (_name: string, action: () => Promise<unknown>) => action(),
  } as unknown as PageVisit;
  const documents = TestBed.runInInjectionContext(() => new ReferenceDocuments(page));
  // The document's ID must not be 0, or the address would open externally and nothing would be
  // stored.
  const open = (DocumentUrl: string) =>
    documents.openRefDoc({ DocumentUrl, Ref_Document_ID: 7, ModuleID: 3 } as LaunchStep);
  const shown = () => client.get(CourseLauncher).framed()?.address ?? '';
  return { documents, open, shown };
}

it('unpacks an archive once, and plays a film out of it', async () => {
  const device = new TestPhone();
  const { disk } = device;
  disk.web.set('https://quay.example/docs/signs.v2.zip', 'packed');
  disk.unzip = ((_path: string, to: string) => disk.write(`${to}/hook.mp4`, 'film')) as never;
  const { documents, open, shown } = await documentsOn(device);
  await open('/docs/signs.v2.zip');
  // From here only the unpacked files can serve the archive, and the list must be filled anew by
  // the second opening.
  disk.web.clear();
  documents.unzipContents.set(undefined);

  await open('/docs/signs.v2.zip');
  const [film] = documents.unzipContents()?.files ?? [];
  if (film) await documents.openofflineRefDoc(film);

  // The folder is named up to the first dot, so "signs.v2.zip" gives "signs". The archive itself
  // must be gone, since its presence there counts as not completely unpacked.
  expect([...disk.entries.keys()].filter((path) => path.startsWith(`${folder}/signs/`))).toEqual([
    `${folder}/signs/hook.mp4`,
  ]);
  // The player's start isn't awaited by `openofflineRefDoc`, so its address may come later.
  await vi.waitFor(() => expect(shown()).not.toBe(''));
  const { searchParams } = new URL(shown(), 'https://quay.example');
  expect(searchParams.get('_coursetype')).toBe('Video Course');
  expect(searchParams.get('_url')).toContain('signs/hook.mp4');
});

it('fetches an archive again whose download had failed', async () => {
  const device = new TestPhone();
  const { documents, open } = await documentsOn(device);
  // Nothing is on the web yet, so this download fails and must leave nothing that passes for an
  // unpacked archive.
  await open('/docs/signs.zip');
  expect(documents.unzipContents()).toBeUndefined();
  device.disk.web.set('https://quay.example/docs/signs.zip', 'packed');
  device.disk.unzip = ((_path: string, to: string) =>
    device.disk.write(`${to}/pictures/a.png`, 'picture')) as never;

  await open('/docs/signs.zip');

  // Files in folders below are found too, and `name` lacks their folder: "pictures/a.png" gives
  // "a.png".
  expect(documents.unzipContents()?.files.map(({ name }) => name)).toEqual(['a.png']);
});
