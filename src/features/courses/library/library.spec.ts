/*
 * Drives the library page as a signed-in learner and checks when opening a document counts as a
 * view, who may rate it, and what happens to the copy or window that shows it. The tests click by
 * visible text, send by hand the media events that report a loaded picture or a finished film,
 * then look for parts of addresses among the client's requests. "Document/download" stands for a
 * counted view, "ViewUrl=GET" for the request that follows when a shown copy is closed. Faults and
 * the demo server's records are changed only after the page has opened, so that they meet the
 * click under test.
 */
import { BreadcrumbService } from '#core/breadcrumb.service';
import { libraryOf } from '#demo-server/subjects/library/store';
import { unwrapDocumentPath, wrapDocumentPath } from '#protocol/courses/library';
import { documentIcon, documentKind, documentLook } from '#ui/library-documents/document-kind';
import { TestClient } from '#testing/test-client';

async function openLibrary(): Promise<TestClient> {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/library');
  return client;
}

/**
 * The client's requests pile up over a whole test, so a later count includes the earlier ones:
 * after "Close" and then "pagehide", two requests mean one for each.
 */
const asked = (client: TestClient, path: string) =>
  client.requests.filter(({ url }) => url.includes(path));

// Only the ending of the last name decides: "a.pdf/notes.txt" isn't taken for a PDF. Kind and look
// are separate answers, since "clip.mov" shares the kind "mp4" with "clip.mp4" but has no look.
it.each([
  ['files.docs.example/a/REPORT.PDF', 'zip', undefined],
  ['files.docs.example/a\\talk.mp3', 'mp3', 'sound'],
  ['host/clip.mpeg', 'mp4', undefined],
  ['host/clip.mov', 'mp4', undefined],
  ['host/clip.mp4', 'mp4', 'film'],
  ['host/photo.jpeg', 'image', undefined],
  ['host/a.pdf/notes.txt', 'zip', undefined],
  [undefined, 'zip', undefined],
  ['host/rules.docx', 'word', undefined],
])('tells by the name of %s that it is %s, shown as %s', (address, kind, look) => {
  expect(documentKind(address)).toBe(kind);
  expect(documentLook(address)).toBe(look);
  expect(documentIcon(address)).not.toBe('');
});

it('wraps paths in any script so that one character is one byte', () => {
  // "é" is U+00E9 and fits in one byte, so this path comes back as it was.
  expect(unwrapDocumentPath(wrapDocumentPath('Café/a b.pdf'))).toBe('Café/a b.pdf');
  // "李" and "😀" lie beyond one byte, so they come back as their percent-encoded UTF-8 bytes, three
  // and four of them. The slash and the ending stay readable.
  expect(unwrapDocumentPath(wrapDocumentPath('李/😀.pdf'))).toBe('%E6%9D%8E/%F0%9F%98%80.pdf');
});

it('shows a picture from a copy, counts it once, and has the copy removed', async () => {
  const client = await openLibrary();
  expect(client.text()).toContain('Quay rules');
  await client.click('The gantry crane');
  const picture = client.element().querySelector<HTMLImageElement>('dialog img');
  expect(picture?.src).toMatch(/\/Download\/Preview\/1\/crane\.svg$/);
  // Opening the dialog isn't yet a view; the picture's load event below makes it one.
  expect(asked(client, 'Document/download')).toHaveLength(0);
  picture?.dispatchEvent(new Event('load'));
  await client.settle();
  expect(asked(client, 'Document/download').map(({ body }) => body)).toEqual([
    { domainId: client.tenant.domainID, documentId: '504' },
  ]);
  expect(asked(client, 'DocumentWithTopic')).toHaveLength(2);

  // The original isn't requested, since that would interrupt the reading.
  expect(asked(client, 'ViewUrl=GET')).toHaveLength(0);
  await client.click('Close');
  expect(asked(client, 'ViewUrl=GET')).toHaveLength(1);
  await client.click('The gantry crane');
  expect(asked(client, 'Document/download')).toHaveLength(1);
  // A reader who leaves the page with the dialog open clicks no "Close", so "pagehide" has to
  // bring the same request.
  dispatchEvent(new Event('pagehide'));
  expect(asked(client, 'ViewUrl=GET')).toHaveLength(2);
});

it('shows a document whose file has a "#" in its name', async () => {
  const client = await openLibrary();
  const version = libraryOf(client.tenant).documents.get(504)?.VersionLog[0];
  // This changes the demo server's own record in place. Had the document no version, the path
  // would go to a throwaway object and the last expectation would fail.
  Object.assign(version ?? {}, { FilePath: 'Library/Crane #3.png' });
  await client.open('/b2b/home');
  await client.open('/b2b/library');
  await client.click('The gantry crane');
  const picture = client.element().querySelector<HTMLImageElement>('dialog img');
  // Left as it is, "#" would begin the fragment and cut the address off after "Crane ".
  expect(picture?.src).toMatch(/\/Crane%20%233\.png$/);
});

// The first number is the status that the replaced fetch gives, the second how many views are
// counted: a 404 means that the browser had nothing to show either.
it.each([
  [404, 0],
  [200, 1],
])(
  'counts what can’t show here by the browser, if the server says %s to that: %s',
  async (status, times) => {
    const client = await openLibrary();
    vi.spyOn(window, 'open').mockReturnValue(null);
    vi.spyOn(window, 'fetch').mockResolvedValue(new Response('', { status }));
    await client.click('The gantry crane');
    client.element().querySelector('dialog img')?.dispatchEvent(new Event('error'));
    await client.settle();
    await client.click('Open in the browser');
    await client.click('Close');
    expect(asked(client, 'Document/download')).toHaveLength(times);
    expect(asked(client, 'ViewUrl=GET')).toHaveLength(0); // the browser may still load it
  },
);

it('counts a film when it has played to its end, and once', async () => {
  const client = await openLibrary();
  await client.click('How to use an extinguisher');
  const film = client.element().querySelector('video');
  expect(asked(client, 'Document/download')).toHaveLength(0);
  film?.dispatchEvent(new Event('ended'));
  // A film can be played again, so a second end must not add a view.
  film?.dispatchEvent(new Event('ended'));
  await client.settle();
  expect(asked(client, 'Document/download')).toHaveLength(1);
  // The same element must still be there after the count; a new one would lose the reader's place
  // in the film.
  expect(client.element().querySelector('video')).toBe(film);
});

it('counts a film later whose end the server has refused to count', async () => {
  const client = await openLibrary();
  await client.click('How to use an extinguisher');
  // The fault is used up by one request, so the first count fails with 500 and the next gets
  // through. Both are logged, hence first one and then two.
  client.world.faults.push({ path: 'v1/Document/download', times: 1, status: 500, delay: 0 });
  client.element().querySelector('video')?.dispatchEvent(new Event('ended'));
  await client.click('Close');
  expect(asked(client, 'Document/download')).toHaveLength(1);
  // The second attempt comes by itself after the dialog has closed, so the test polls for it.
  await expect.poll(() => asked(client, 'Document/download')).toHaveLength(2);
});

it('opens a window within the click for what it can’t show, and closes it when that fails', async () => {
  const client = await openLibrary();
  const replace = vi.fn();
  const close = vi.fn();
  // Browsers tend to block windows that aren't opened during a click, so the window comes first,
  // empty, and gets its address through "replace" once that is known.
  const open = vi.spyOn(window, 'open').mockReturnValue({
    location: { replace },
    close,
  } as unknown as Window);
  await client.click('Shift handover');
  expect(replace.mock.calls[0]?.[0]).toContain('/Download/Preview/1/shift-handover.docx');
  expect(asked(client, 'Document/download')).toHaveLength(0);

  // The window is already open when this request fails, so it has to be closed again and the
  // message shown in the page.
  client.world.faults.push({ path: 'v1/Document/View', times: 1, status: 500, delay: 0 });
  await client.click('Café rules');
  expect(close).toHaveBeenCalled();
  expect(client.text()).toContain('Something went wrong');

  // A blocked window shows as null from window.open.
  open.mockReturnValue(null);
  await client.click('Café rules');
  expect(client.text()).toContain('Your browser has blocked the window');
  open.mockRestore();
});

/**
 * Makes a new Response for each call, since a body can be read only once. The wait runs on
 * setTimeout and so follows the fake clock of the test below.
 */
const repliesAfter = (wait: number) => () =>
  new Promise<Response>((resolve) => setTimeout(() => resolve(new Response('')), wait));

// The number says how often the window is closed. Only a file that answers at once counts as
// arrived; after 2000 or 3500 ms, or with a timeout, closing could cut off a file that is still
// coming.
it.each([
  ['has arrived', 1, repliesAfter(0)],
  ['may take the tab some seconds more', 0, repliesAfter(2000)],
  ['its server is slow to give', 0, repliesAfter(3500)],
  ['is still on its way', 0, () => Promise.reject(new DOMException('', 'TimeoutError'))],
])('closes the empty window of a file that %s: %s', async (_, times, reply) => {
  const client = await openLibrary();
  const close = vi.fn();
  // Since "replace" is a stub, "href" stays at "about:blank", as in a tab whose file was
  // downloaded and not shown.
  const location = { href: 'about:blank', replace: vi.fn() };
  vi.spyOn(window, 'open').mockReturnValue({ location, close } as unknown as Window);
  // AbortSignal.timeout isn't driven by the faked timers, so a signal that has already run out
  // takes its place.
  vi.spyOn(AbortSignal, 'timeout').mockReturnValue(AbortSignal.abort());
  vi.spyOn(window, 'fetch').mockImplementation(reply);
  const toFake = ['setTimeout', 'clearTimeout', 'performance'] as const;
  // The fake clock also moves along with real time, so that waits within the click can end before
  // the test advances it itself.
  vi.useFakeTimers({ toFake: [...toFake], shouldAdvanceTime: true });
  await client.click('Shift handover');
  // Well past the slowest reply of 3500 ms, so whether to close has been decided by then.
  await vi.advanceTimersByTimeAsync(8000);
  vi.useRealTimers();
  expect(location.replace).toHaveBeenCalled();
  expect(close).toHaveBeenCalledTimes(times);
});

/**
 * The stars are looked for only after the first click has settled. A missing control is passed
 * over silently, so callers have to check the requests or the text.
 */
async function rateIn(client: TestClient, name: string): Promise<void> {
  client.element().querySelector<HTMLElement>(`[aria-label^="Rating ${name}"]`)?.click();
  await client.settle();
  client.element().querySelector<HTMLElement>('[aria-label="4 stars"]')?.click();
  await client.settle();
}

it.each([
  ['a window has shown', true, 'Call signs', 200],
  ['wasn’t there', false, 'Call signs', 404],
  ['he hasn’t seen to its end', true, 'How to use an extinguisher', 200],
])('lets a reader rate what %s, though no view was counted: %s', async (_, may, name, status) => {
  const client = await openLibrary();
  vi.spyOn(window, 'open').mockReturnValue({
    location: { replace: vi.fn() },
  } as unknown as Window);
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response('', { status }));
  await client.click(name);
  client.element().querySelector('video')?.dispatchEvent(new Event('playing'));
  for (const dialog of client.element().querySelectorAll('dialog')) dialog.close();
  await client.settle();
  // Going to the courses and back shows that the right to rate outlasts the page on which the
  // document was opened.
  await client.open('/b2b/elearn');
  await client.open('/b2b/library');
  await rateIn(client, name);
  expect(asked(client, 'Document/download')).toHaveLength(0);
  expect(asked(client, 'FeedBack/Rating')).toHaveLength(may ? 1 : 0);
});

it('lets nobody rate what he hasn’t seen, and takes the stars of others', async () => {
  const client = await openLibrary();
  const rate = (name: string) => rateIn(client, name);
  await rate('Call signs');
  expect(client.text()).toContain('Open the document first');
  expect(asked(client, 'FeedBack/Rating')).toHaveLength(0);
  // Going back is held off while the dialog is open and allowed again once it has closed.
  expect(client.get(BreadcrumbService).isGoback).toBe(false);
  for (const dialog of client.element().querySelectorAll('dialog')) dialog.close();
  await client.settle();
  expect(client.get(BreadcrumbService).isGoback).toBe(true);

  await rate('Guide by 李 Wei');
  expect(asked(client, 'FeedBack/Rating').at(-1)?.body).toMatchObject({
    ModuleType: 'DOCUMENT',
    OptionID: 4,
  });
  const rows = [...client.element().querySelectorAll('.rating-rows tr')].map((row) =>
    row.textContent.replace(/\s+/g, ' ').trim(),
  );
  expect(rows.map((row) => row.slice(0, 1))).toEqual(['5', '4', '3', '2', '1']);
});

it('says of a withdrawn document that it can’t be found, and lists it no more', async () => {
  const client = await openLibrary();
  // The page still lists the documents it loaded before, so the click meets one that the server no
  // longer has.
  libraryOf(client.tenant).documents.clear();
  await client.click('The gantry crane');
  expect(client.text()).toContain('This can’t be found');
  expect(client.text()).not.toContain('The gantry crane');
});

it('keeps the list when it can’t be asked for anew', async () => {
  const client = await openLibrary();
  client.world.faults.push({ path: 'v1/Document/DocumentWith', times: 1, status: 500, delay: 0 });
  await client.click('The gantry crane');
  expect(client.text()).toContain('Quay rules');
});
