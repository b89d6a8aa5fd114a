/*
 * Checks the files, tables, packages and windows that window.phone offers to the client. The calls
 * run inside the page through page.evaluate, and only plain values come back to be compared, so a
 * rejection is turned into its code there. The paths under offer are what the pages download or
 * open. The first group runs twice, with isNative false and true, and both runs must give the same
 * results.
 */
import { expect } from '@playwright/test';
import { TextReader, Uint8ArrayWriter, ZipWriter } from '@zip.js/zip.js';
import { test } from '#testing/phone-page';

async function zip(files: Readonly<Record<string, string>>): Promise<Uint8Array> {
  const writer = new ZipWriter(new Uint8ArrayWriter());
  for (const [name, text] of Object.entries(files)) await writer.add(name, new TextReader(text));
  return writer.close();
}

/**
 * The package tests addresses as well as scripts. Its image is packed under a name with a
 * backslash and asked for as media/a%20b.svg, so it has its width of 7 only if unpacking makes a
 * folder and the request is decoded. On load it reports the query and that width in one value.
 */
const course = await zip({
  'index.html': `<!doctype html><title>Course</title><img src="media/a%20b.svg"><script>
    const { API } = parent;
    addEventListener('load', () =>
      API.LMSSetValue('opened', location.search + document.images[0].width));
    for (const event of ['beforeunload', 'unload']) {
      addEventListener(event, () => API.LMSSetValue(event, 'left'));
    }</script>`,
  'media\\a b.svg': '<svg xmlns="http://www.w3.org/2000/svg" width="7" height="7"/>',
});

// The second entry of hostile.zip climbs out: from data/downloadedpackeged/7, a and the first ..
// cancel out, and the other two lead to data/scormTable.json.
test.use({
  offer: {
    '/course.zip': course,
    '/cut.zip': course.slice(0, 300),
    '/hostile.zip': await zip({ 'good.txt': 'x', 'a/../../../scormTable.json': 'x' }),
    '/breaks-off': 1000,
    '/window': '<title>First</title><a href="/next">Next</a>',
    '/next': '<title>Second</title>',
  },
});

for (const isNative of [false, true]) {
  test.describe(isNative ? 'in the phone app' : 'on a simulated phone', () => {
    test.use({ isNative });

    test('a downloaded file is whole or not there', async ({ page }) => {
      const size = course.length;
      const result = await page.evaluate(async () => {
        const { files } = window.phone;
        const progress: object[] = [];
        const download = (url: string) =>
          files
            .download(url, `data/in/${url}`, (now) => progress.push(now))
            .catch((error: unknown) => (error as { code: string }).code);
        const failures = [await download('course.zip'), await download('nothing')];
        failures.push(await download('breaks-off'));
        // The first report belongs to course.zip, which is downloaded first. The listing then
        // shows that the two failures left no file behind.
        return { failures, first: progress[0], there: await files.list('data/in') };
      });
      expect(result).toEqual({
        failures: [undefined, 'missing', 'network'],
        first: { lengthComputable: true, loaded: size, total: size },
        there: [{ name: 'course.zip', isFolder: false, size }],
      });
    });

    test('an archive stays inside its folder', async ({ page }) => {
      const unpack = (name: string) =>
        page.evaluate(async (name) => {
          const { files } = window.phone;
          // This is the file that the climbing entry aims at; it must still read "mine" after the
          // unpacking.
          await files.write('data/scormTable.json', 'mine');
          await files.download(name, `data/downloadedpackeged/${name}`);
          const failure = await files
            .unzip(`data/downloadedpackeged/${name}`, 'data/downloadedpackeged/7')
            .catch((error: unknown) => (error as { code: string }).code);
          // The folder may be missing after a refusal, which counts as empty. The removal below
          // lets the next archive start with nothing unpacked.
          const unpacked = await files.list('data/downloadedpackeged/7').catch(() => []);
          const table = await files.read('data/scormTable.json');
          await files.remove('data/downloadedpackeged');
          return { failure, unpacked: unpacked.map((entry) => entry.name).sort(), table };
        }, name);

      // good.txt stays inside and comes first, yet it isn't there either: one bad name refuses the
      // whole archive.
      expect(await unpack('hostile.zip')).toEqual({
        failure: 'damaged',
        unpacked: [],
        table: 'mine',
      });
      expect(await unpack('cut.zip')).toMatchObject({ failure: 'damaged' });
      expect(await unpack('course.zip')).toMatchObject({ unpacked: ['index.html', 'media'] });
    });

    test('two writers of a table lose nothing', async ({ page }) => {
      const rows = await page.evaluate(async () => {
        const table = new window.Table<string[]>(window.phone, 'rows.json');
        const write = (writer: string) =>
          Array.from({ length: 20 }, (_, at) =>
            table.change([], (rows) => [...rows, `${writer}${at}`]),
          );
        // All 40 changes start before any is awaited. Each adds a name of its own, from a0 to b19,
        // so an overwritten row would leave fewer than 40.
        await Promise.all([...write('a'), ...write('b')]);
        return table.read();
      });
      expect(new Set(rows).size).toBe(40);
    });

    test('a package runs from the phone and sets its last values when it is left', async ({
      page,
    }) => {
      const result = await page.evaluate(async () => {
        const { files } = window.phone;
        await files.download('course.zip', 'data/downloadedpackeged/course.zip');
        await files.unzip('data/downloadedpackeged/course.zip', 'data/downloadedpackeged/7');
        const values: Record<string, unknown> = {};
        // Resolved by the first value the package sets, the one from its load handler; ending the
        // frame sooner could miss it. Later calls leave the promise as it is.
        const opened = Promise.withResolvers<unknown>();
        const api = {
          values: {},
          LMSGetValue: () => '',
          LMSSetValue(element: string, value: unknown) {
            values[element] = value;
            opened.resolve(value);
          },
        };
        const frame = window.phone.showPackage(
          document.body,
          'data/downloadedpackeged/7/index.html?from=phone',
          api as never,
        );
        await opened.promise;
        await frame.end();
        return { values, left: document.querySelector('iframe') };
      });
      // The query ?from=phone and the width 7 form the first value. The other two are set while
      // end runs, so the frame may go only after the package's handlers have run.
      expect(result).toEqual({
        values: { opened: '?from=phone7', beforeunload: 'left', unload: 'left' },
        left: null,
      });
    });
  });
}

test('players can seek in a file, and tables stay closed', async ({ page }) => {
  const replies = await page.evaluate(async () => {
    const { files } = window.phone;
    await files.write('data/media/a b#.mp3', '0123456789');
    const address = await files.address('data/media/a b#.mp3');
    const ask = async (range?: string) => {
      const reply = await fetch(address, range ? { headers: { range } } : {});
      return [reply.status, await reply.text(), reply.headers.get('content-range')];
    };
    await files.write('data/table.json', '[]');
    const table = await fetch(await files.address('data/table.json'));
    return [
      await ask(),
      await ask('bytes=2-4'),
      await ask('bytes=7-'),
      await ask('bytes=-2'),
      await ask('bytes=10-'),
      table.status,
    ];
  });
  // Both ends of a range count, so 2-4 gives three bytes; -2 means the last two, and 10- starts
  // just past the ten there are. The table exists too, but is answered with 404.
  expect(replies).toEqual([
    [200, '0123456789', null],
    [206, '234', 'bytes 2-4/10'],
    [206, '789', 'bytes 7-9/10'],
    [206, '89', 'bytes 8-9/10'],
    [416, '', 'bytes */10'],
    404,
  ]);
});

test('a window tells what happens in it', async ({ page, context }) => {
  const told: string[] = [];
  await page.exposeFunction('tell', (line: string) => told.push(line));
  const opening = context.waitForEvent('page');
  await page.evaluate(() => {
    const { tell, phone } = window as typeof window & { tell: (line: string) => void };
    const opened = phone.openWindow('/window', (event, url) => {
      tell(`${event} ${new URL(url, location.href).pathname}`);
      if (event === 'loadstop')
        void opened.run('document.title').then((title) => tell(String(title)));
    });
  });
  const opened = await opening;
  await expect.poll(() => told).toEqual(['loadstart /window', 'loadstop /window', 'First']);
  await opened.getByText('Next').click();
  await expect.poll(() => told.slice(3)).toEqual(['loadstart /next', 'loadstop /next', 'Second']);
  await opened.close();
  // The event carries the address the window was opened with, though it shows /next by now.
  await expect.poll(() => told.slice(6)).toEqual(['exit /window']);
});

test('a window that leads to another site has loaded, one without an answer hasn’t', async ({
  page,
  context,
}) => {
  // The same server under another host name is another site to the browser.
  const location = page.url().replace('127.0.0.1', 'localhost');
  await context.route('**/out', (route) => route.fulfill({ status: 302, headers: { location } }));
  await context.route('**/dead', (route) => route.abort());
  const eventsOf = (address: string) =>
    page.evaluate(
      (address) =>
        new Promise((resolve) => {
          const events: string[] = [];
          const opened = window.phone.openWindow(address, (event) => {
            events.push(event);
            // A start settles nothing; the next event decides. /dead gets loaderror without any
            // loadstart before it.
            if (event === 'loadstart') return;
            opened.close();
            resolve(events);
          });
        }),
      address,
    );
  expect(await eventsOf('/out')).toEqual(['loadstart', 'loadstop']);
  expect(await eventsOf('/dead')).toEqual(['loaderror']);
});
