/*
 * Plays another site that frames the client's pages, sends them messages or opens them in a
 * window, and checks that they neither show nor run what it names. The stranger's host needs no
 * server, since a route answers for it. Its bait address reveals a page that obeyed: a request for
 * it is recorded with the page it came from. The last test checks the opposite case, a picture
 * from another host that has to show.
 */
import { expect, type Page } from '@playwright/test';
import { globSync } from 'node:fs';
import { launchAddress } from '#protocol/course-run/launch-data';
import { test } from './test';

const files = 'dist/client/browser';
const stranger = 'http://stranger.localhost';
const bait = `${stranger}/bait`;

/**
 * Opens another site's page that frames these addresses, and sends each the messages that a page
 * beside the client might obey. Returns the addresses that did.
 */
async function visitStranger(page: Page, framed: readonly string[]): Promise<string[]> {
  const taken: string[] = [];
  await page.route(`${stranger}/**`, async (route) => {
    // When a page of the client loads the bait into a frame of its own, the parent of that frame
    // is the page that obeyed.
    if (route.request().url() === bait)
      taken.push(route.request().frame().parentFrame()?.url() ?? '');
    await route.fulfill({ contentType: 'text/html', body: '<body>' });
  });
  // Else the browser itself would refuse.
  await page.context().grantPermissions(['local-network-access']);
  await page.goto(stranger);
  await page.evaluate(
    async ([addresses, start]) => {
      const loaded = addresses.map((address) => {
        const frame = document.createElement('iframe');
        frame.src = address;
        document.body.append(frame);
        // Sent after loading, since an earlier message could miss the listener of the page.
        return new Promise((next) => (frame.onload = next)).then(() =>
          frame.contentWindow?.postMessage({ start, values: {} }, '*'),
        );
      });
      await Promise.all(loaded);
      // Nothing tells that a page has ignored the message, so this leaves half a second for a
      // request to the bait.
      await new Promise((next) => setTimeout(next, 500));
    },
    [framed, bait] as const,
  );
  return taken;
}

test('no page beside the client shows or runs what a stranger names', async ({ page, server }) => {
  const client = server.addressOf('b2b');
  // Removes the headers that forbid frames, since some servers don't send them.
  await page.route(`${client}/**`, async (route) => {
    const response = await route.fetch();
    // Playwright gives header names in lower case, so this key replaces the server's header and
    // doesn't stand beside it.
    const headers = { ...response.headers(), 'content-security-policy': '' };
    await route.fulfill({ response, headers });
  });
  const names = {
    app: stranger,
    start: bait,
    url: bait,
    _url: bait,
    _coursetype: 'You Tube Course',
  };
  const query = new URLSearchParams(names).toString();
  const pages = globSync('**/*.html', { cwd: files }).filter((name) => name !== 'index.html');
  // With no built client the list would be empty, and the check after it would pass without
  // testing a page.
  expect(pages).toContain('player.html');
  const addresses = pages.map((name) => `${client}/${name}?${query}`);
  expect(await visitStranger(page, addresses)).toEqual([]);
});

test('no other host frames the client', async ({ page, server }) => {
  await visitStranger(page, [`${server.addressOf('b2b')}/login`]);
  // The browser puts its own error page into a frame that it refuses to fill, so this address
  // shows the refusal.
  expect(page.frames().map((frame) => frame.url())).toContain('chrome-error://chromewebdata/');
});

test('no launch page plays what a stranger opens it with', async ({ page, server }) => {
  const client = server.addressOf('b2b');
  const film = {
    url: `${stranger}/film.mp4`,
    coursetype: 'Video Course',
    API_BaseURL: `${client}/api`,
  };
  const nobody = { userId: '', student_name: '', course_id: '1', userCode: '', apiSecretKey: '' };
  const rest = {
    apiId: '',
    domain_id: '1',
    mobileApp: 'web',
    duration: '',
    learningPathId: '',
  } as const;
  const address = `${client}/${launchAddress({ ...film, ...nobody, ...rest }, Date.now())}`;
  // Frames nothing: it only sets up the stranger's host and opens its page, which then opens the
  // window.
  await visitStranger(page, []);
  const opened = page.waitForEvent('popup');
  await page.evaluate((there) => void window.open(there), address);
  const launched = await opened;
  // Until the page has stopped waiting, it has no video in any case, and the next check would pass
  // too early.
  await expect(launched.locator('#waiting')).toBeHidden();
  await expect(launched.locator('video')).toHaveCount(0);
});

test('pictures of another host show while the service worker serves the client', async ({
  server,
  signedInAs,
}) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/faq');
  // A picture requested before the worker controls the page would go past it and prove nothing.
  await page.waitForFunction(() => navigator.serviceWorker.controller?.state === 'activated');
  const width = await page.evaluate(
    async (address) => {
      const picture = new Image();
      picture.src = address;
      // Rejects if the picture can't be loaded, which fails the test here.
      await picture.decode();
      return picture.naturalWidth;
    },
    `${server.addressOf('signup')}/assets/demo/crane.svg`,
  );
  expect(width).toBeGreaterThan(0);
});
