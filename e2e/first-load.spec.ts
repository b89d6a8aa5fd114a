/*
 * Checks how the client starts: which files it requests and when, and what people see while some
 * of them are late, gone or out of reach. The first tests read lists of requests that listeners
 * keep filling while the page works. The group after them blocks the service worker, and holds,
 * aborts or refuses answers by routes or by taking the browser offline. Most of its tests then let
 * the answers through and expect the page to recover. Listeners and routes have to be set before
 * the step that causes the requests.
 */
import { expect, type Page } from '@playwright/test';
import { demoPassword } from '#demo-server/demo-accounts';
import { touredOf } from '#demo-server/subjects/home/tours';
import { tenantOf } from '#testing/signed-calls';
import { test } from './test';

const loader = '#mainloader';
const signIn = '#INPUT_B2B_USER_LOGIN_SIGNINID';
/** A page with the menu, and no content that could change. */
const anyPage = '/b2b/nowhere';

/** The addresses that a page requests, but for the icon, which the browser asks for itself. */
function watchRequests(page: Page): string[] {
  // The caller gets this very array, and it keeps growing as long as the page is open. To start
  // anew, empty it in place or call the function again.
  const addresses: string[] = [];
  page.on('request', (request) => {
    if (request.method() === 'GET' && request.resourceType() !== 'other') {
      addresses.push(request.url());
    }
  });
  return addresses;
}

const isCode = (address: string) => address.includes('/chunk-');

/**
 * Waits until all pages are loaded ahead. They come one after the other, with pauses of up to 3
 * seconds.
 */
async function haveAllAhead(page: Page, asked: readonly string[]): Promise<void> {
  const count = () => asked.filter(isCode).length;
  // Starting at -1 gives at least one round. With 10 files known and 14 after the pause, another
  // round follows; if there are still 14 after that, the loop ends. The pause has to stay longer
  // than the longest one between two files.
  for (let known = -1; known < count();) {
    known = count();
    await page.evaluate(() => new Promise((next) => setTimeout(next, 3500)));
  }
}

/** How many files of code have arrived when the page shows this text. */
function codeUntil(page: Page, text: string): Promise<number> {
  // Call this before the step that brings the text, and await the result after it. The count is
  // the difference to the files that were there at the call. It runs inside the page, so loading
  // another document meanwhile would break it off.
  return page.evaluate((wanted) => {
    const count = () =>
      performance.getEntriesByType('resource').filter(({ name }) => name.includes('/chunk-'))
        .length;
    const before = count();
    return new Promise<number>((resolve) => {
      // Looks only when the document changes, so a text that is already there isn't noticed until
      // the next change.
      const observer = new MutationObserver(() => {
        if (!document.querySelector('app-root')?.textContent.includes(wanted)) return;
        observer.disconnect();
        resolve(count() - before);
      });
      observer.observe(document.body, { characterData: true, childList: true, subtree: true });
    });
  }, text);
}

/** Sets the browser to save data, as people do who pay for each megabyte. */
async function spareData(page: Page): Promise<void> {
  // An init script runs before the page's own scripts, but only in documents opened after this
  // call, so call it before `goto`.
  await page.addInitScript(`Object.defineProperty(navigator, 'connection', {
    value: { saveData: true },
  })`);
}

test('asks for nothing twice, and has its files stored the next time', async ({ page }) => {
  await spareData(page);
  const asked = watchRequests(page);
  await page.goto('/login');
  await expect(page.locator(signIn)).toBeVisible();
  await page.waitForLoadState('networkidle');
  // Keeps each address that has occurred earlier in the list: of a, b, a only the second a is
  // left.
  expect(asked.filter((address, at) => asked.indexOf(address) !== at)).toEqual([]);
  const chunks = asked.filter(isCode); // all of them would be far over a hundred
  expect(chunks.length).toBeLessThan(25);

  // Reloading before the service worker has stored its files would fetch them from the server and
  // fail the check below.
  await page.waitForFunction(async () => Boolean(await caches.match('/start-page.js')));
  // Emptied in place, since the listener goes on writing to this array.
  asked.length = 0;
  const fromServer: string[] = [];
  page.on('response', (reply) => {
    const kind = reply.request().resourceType();
    const isFile = ['document', 'script', 'stylesheet'].includes(kind);
    // Files that the service worker answers, or that the page has made itself as blobs, don't
    // count as coming from the server.
    const isOwn = reply.url().startsWith('blob:') || reply.fromServiceWorker();
    if (isFile && !isOwn) fromServer.push(reply.url());
  });
  await page.reload();
  await expect(page.locator(signIn)).toBeVisible();
  expect(fromServer).toEqual([]);
  await page.waitForLoadState('networkidle');
  // The sign-in needs today's settings: each is asked for once.
  const settings = asked.filter((address) => address.includes('/DomainSettings/'));
  // A set drops repeated addresses, so the two lists are equal only if no address came twice.
  expect([...new Set(settings)]).toEqual(settings);
  expect(settings).toHaveLength(3);

  await page.goto('/demo'); // a page that the service worker doesn't answer itself
  await expect(page.getByText('Outbox').first()).toBeVisible();
});

test('has the code of the home page and of the menu before somebody opens them', async ({
  page,
  server,
}) => {
  touredOf(tenantOf(server.world, 'b2b')).add('learner');
  const all = watchRequests(page);
  await page.goto('/login');
  await page.evaluate((stored) => Object.assign(localStorage, stored), server.storedFor());
  await page.getByLabel('Username').fill('learner');
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await haveAllAhead(page, all);
  // A second list that starts after loading ahead has ended, so it holds only what signing in
  // requests. The first one goes on growing too.
  const asked = watchRequests(page);
  // Not awaited yet: counting has to begin before Enter is pressed.
  const code = codeUntil(page, 'Recently assigned');
  await page.keyboard.press('Enter');
  expect(await code).toBeLessThan(5); // code for charts comes later
  expect(asked.filter((address) => address.includes('/DomainSettings/Module'))).toHaveLength(1);

  const other = await page.context().newPage();
  // This tab is told to save data before it opens, so that the click below shows which code the
  // assessments need.
  await spareData(other);
  await other.goto(anyPage);
  const entry = other.locator('#divMenuList').getByText('Assessments');
  await expect(entry).toBeVisible();
  const needed = watchRequests(other);
  await entry.click();
  await expect(other).toHaveURL(/assess/);
  // If the click loaded no code at all, the comparison below would prove nothing.
  expect(needed.filter(isCode)).not.toEqual([]);
  // What the second tab needed and the first has not requested. Both lists may still grow, so this
  // is asked repeatedly until nothing is left.
  const missing = () => needed.filter((address) => isCode(address) && !all.includes(address));
  await expect.poll(missing).toEqual([]);
});

test('asks for the tenant ahead with the headers of the app', async ({ page }) => {
  const headers = new Map<string, string[]>();
  page.on('request', (request) => {
    // Keeps only the headers that matter here, by parts of their names: `lpid` matches by "lp" and
    // `couponcode` by "code". They are sorted because they are compared as one joined string
    // below.
    const names = Object.keys(request.headers()).filter((name) => /auth|token|code|lp/.test(name));
    headers.set(new URL(request.url()).pathname, names.sort());
  });
  await page.goto('/login');
  await expect(page.locator(signIn)).toBeVisible();
  const ofService = [...headers].filter(([path]) => path.startsWith('/api/'));
  expect(ofService.length).toBeGreaterThan(2);
  const all = ['authorization', 'couponcode', 'lpid', 'x-xsrf-token'];
  expect(ofService.filter(([, names]) => String(names) !== String(all))).toEqual([]);
});

test.describe('without a service worker', () => {
  // Playwright's routes on a page don't see requests that a service worker handles, and these
  // tests depend on their routes.
  test.use({ serviceWorkers: 'block' });

  test('takes name and password before the app has arrived, and then signs in', async ({
    page,
  }) => {
    const app = Promise.withResolvers<undefined>();
    // Holds the app's main script back until the promise is resolved, so that everything up to
    // then happens in the form drawn without it.
    await page.route(/main-.*\.js/, async (route) => {
      await app.promise;
      await route.continue();
    });
    // Waiting for the load event, as `goto` does otherwise, could last forever while the script is
    // held.
    await page.goto('/login', { waitUntil: 'commit' });
    await page.getByLabel('Username').fill('learner');
    await page.getByLabel('Password', { exact: true }).fill(demoPassword);
    await page.getByLabel('Remember me').check();
    const look = () => page.locator('main.sign-in form').evaluate(({ outerHTML }) => outerHTML);
    const drawn = await look();
    await expect(page).toHaveTitle('Sign in to your courses – Harbour');
    // Pressed while the app is still missing. The page has to keep this and sign in once the
    // script arrives, with no second key press.
    await page.keyboard.press('Enter');
    app.resolve(undefined);
    await expect(page.getByText('Recently assigned')).toBeVisible();

    // The drawn form is the same as the app's own.
    await page.evaluate(() => {
      // Keeps the first sign-in from carrying over to the form that is compared next.
      localStorage.clear();
    });
    await page.goto('/login');
    await expect(page.locator('app-root form')).toBeVisible();
    // Leaves out what may differ between the two forms: Angular's empty comments, the `name`
    // attributes, and the class of the ticked box, since only the first form had "Remember me"
    // ticked.
    const letters = (html: string) =>
      html.replace(/<!---->| name="[^"]*"| ant-checkbox-checked/g, '');
    expect(letters(await look())).toBe(letters(drawn));
  });

  test('shows the loader before any stylesheet, and no page without it', async ({ page }) => {
    const styles = Promise.withResolvers<undefined>();
    await page.route(/styles-.*\.css/, async (route) => {
      await styles.promise;
      await route.continue();
    });
    await page.goto('/login', { waitUntil: 'commit' });
    await expect(page.locator(loader).getByText('Please Wait')).toBeVisible();
    // An empty root right after the start would prove little. The pause gives the app time to draw
    // something too early while the stylesheet is held.
    await page.waitForTimeout(1000);
    await expect(page.locator('app-root')).toBeEmpty();
    styles.resolve(undefined);
    await expect(page.locator(signIn)).toBeVisible();
    await expect(page.locator(loader)).toBeHidden();
  });

  for (const file of [/main-.*\.js/, /styles-.*\.css/, /start-page\.js/]) {
    test(`offers another try when ${file.source} doesn't arrive`, async ({ page }) => {
      // Only the first request fails, so the one after "Try again" finds the file.
      await page.route(file, (route) => route.abort(), { times: 1 });
      await page.goto('/login');
      await expect(page.getByText('This page has not loaded yet')).toBeVisible();
      await page.getByRole('button', { name: 'Try again' }).click();
      await expect(page.locator(signIn)).toBeVisible();
    });
  }

  for (const [user, from, entry, title] of [
    ['learner', anyPage, 'E-learning', 'Courses'],
    ['admin', '/admin', 'Audiences', 'Audiences'],
  ] as const) {
    test(`opens "${title}" in the new version when its code is gone`, async ({ signedInAs }) => {
      const page = await signedInAs(user);
      // Without loading ahead, the code behind the link is still to be fetched when the link is
      // clicked.
      await spareData(page);
      await page.goto(from);
      const link = page.locator('#m_aside_left').getByText(entry, { exact: true });
      await expect(link).toBeVisible();
      // Set only once the link shows, since the first page needs its own code.
      await page.route(/chunk-/, (route) => route.fulfill({ status: 404 }));
      await link.click();
      await expect(page.getByText('New version available. Load New Version?')).toBeVisible();
      await page.unroute(/chunk-/);
      const update = page.getByRole('button', { name: 'Update now' });
      // The first attempt to update is made offline. It has to leave the old page in place with
      // its menu, so that the same button works again later.
      await page.context().setOffline(true);
      await update.click();
      await expect(page.getByText('The learning service cannot be reached')).toBeVisible();
      await expect(link).toBeVisible();
      await page.context().setOffline(false);
      await update.click();
      await expect(page.getByRole('heading', { name: title, level: 1 })).toBeVisible();
    });
  }

  test('opens the first page once the network is back', async ({ page }) => {
    const files = /chunk-|\/api\//;
    await page.route(files, (route) => route.abort());
    // This route stays when the others are removed, so recovery must not depend on that file.
    await page.route('/worker.js', (route) => route.abort());
    await page.goto('/login');
    const retry = page.getByRole('button', { name: 'Try again' });
    // Code and service calls all fail here, yet only one button may offer another try.
    await expect(retry).toHaveCount(1);
    await expect(page.getByText('The learning service cannot be reached')).toBeVisible();
    await page.unroute(files);
    await retry.click();
    await expect(page.locator(signIn)).toBeVisible();
  });

  test('offers the new version when not even the first page is left', async ({ page }) => {
    await page.route(/chunk-/, (route) => route.fulfill({ status: 404 }));
    await page.goto('/forgotpassword');
    const update = page.getByRole('button', { name: 'Update now' });
    await expect(update).toBeVisible();
    await page.unroute(/chunk-/);
    await update.click();
    await expect(page.locator('h1')).toBeVisible();
  });

  test('waits for the network to load the code of a page', async ({ signedInAs }) => {
    const page = await signedInAs('learner');
    await spareData(page);
    await page.goto(anyPage);
    const link = page.locator('#divMenuList').getByText('E-learning');
    await expect(link).toBeVisible();
    await page.context().setOffline(true);
    await page.route('/worker.js', () => undefined); // the request never gets an answer
    await link.click();
    const retry = page.locator('app-root').getByRole('button', { name: 'Try again' });
    await expect(retry).toBeVisible();
    const end = page.locator('app-footer');
    // Lines up the lower edge of the footer with that of the window, where the notice could cover
    // it.
    await end.evaluate((footer) => footer.scrollIntoView(false));
    const [footer, notice] = [await end.boundingBox(), await page.locator('.notice').boundingBox()];
    // The footer has to end above the notice: one at 700 with a height of 60 ends at 760, which
    // fits a notice that begins at 770. If either is missing, NaN makes the comparison fail.
    expect((footer?.y ?? NaN) + (footer?.height ?? NaN)).toBeLessThanOrEqual(notice?.y ?? NaN);
    await page.context().setOffline(false);
    await page.unroute('/worker.js');
    await retry.click();
    await expect(page).not.toHaveURL(anyPage);
    await expect(retry).toBeHidden();
  });
});
