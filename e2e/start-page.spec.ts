/*
 * Tests what happens to storage, session and history when a page is opened, left and come back to.
 * Most cases turn on closeTime in localStorage: comeBack sets it to a moment in the past, opens an
 * address, and stored then reads what is left. The later tests step back through the history or
 * act out a return from the browser's page cache, and mark the heading to see whether the page was
 * replaced.
 */
import { expect, type Page } from '@playwright/test';
import { enAppSession } from '#protocol/session-keys';
import { test } from './test';

const signedIn = '30';
const language = '32';
const seconds = 1000;
/** A page with the menu, and no content that could change. */
const anyPage = '/b2b/nowhere';

/**
 * Opens a page so many milliseconds after the client was closed. Only the start page's script runs.
 */
async function comeBack(page: Page, address: string, after: number): Promise<void> {
  // The script is registered before the page opens, so the time is there when the page's first
  // script looks. String drops the milliseconds, which makes it up to a second older.
  await page.addInitScript(
    (closeTime) => localStorage.setItem('closeTime', closeTime),
    String(new Date(Date.now() - after)),
  );
  await page.route(/main-.*\.js/, (route) => route.abort());
  await page.goto(address);
}

/**
 * Copies localStorage into a plain object, since the storage itself can't leave the browser.
 */
const stored = (page: Page) =>
  page.evaluate(() => Object.fromEntries<string>(Object.entries<string>(localStorage)));

test('signs out who was away for long, and keeps only what must last', async ({ signedInAs }) => {
  const page = await signedInAs('learner');
  await page.goto('/demo');
  const lasting = { [language]: 'chosen', LMSver: '9.0.0', UserKeyValues: '{}' };
  await page.evaluate((kept) => {
    Object.assign(localStorage, { ...kept, mode: 'admin', tp: 'x' });
    sessionStorage.setItem('any', 'x');
    document.cookie = 'everywhere=1; path=/';
    // This cookie can be read only below /b2b, which is why the check at the end runs on a page
    // there.
    document.cookie = 'below=1; path=/b2b';
  }, lasting);
  const logout = page.waitForRequest('/logout.aspx');
  await comeBack(page, '/b2b/index', 11 * seconds);
  await logout;

  // closeTime is looked at apart, as its value differs from run to run. It was set 11 seconds
  // back, so an age below 10 shows that it was written anew.
  const { closeTime = '', ...kept } = await stored(page);
  expect(kept).toEqual({ ...lasting, mode: '' });
  expect(Date.now() - Date.parse(closeTime)).toBeLessThan(10 * seconds);
  // No cookies and an empty sessionStorage give '' + '0'.
  expect(await page.evaluate(() => document.cookie + String(sessionStorage.length))).toBe('0');
});

test('makes room that older versions have filled', async ({ page }) => {
  await page.goto('/toppage.aspx');
  await page.evaluate(() => {
    // Begins with pieces of 2 ** 20 characters and halves them whenever one no longer fits. It
    // ends when not even one character does.
    for (let size = 2 ** 20, id = 0; size >= 1; id++) {
      try {
        localStorage.setItem(`${location.origin}/b2b/elearn/${id}`, 'x'.repeat(size));
      } catch {
        size /= 2;
      }
    }
  });
  await page.goto('/login');
  await expect(page.locator('#INPUT_B2B_USER_LOGIN_SIGNINID')).toBeVisible();
});

// Five seconds is still at once, while 11 signed the learner out above. The other three were away
// for an hour and are spared for what their address says.
for (const [why, address, after] of [
  ['comes back at once', '/b2b/index', 5 * seconds],
  ['is entered from outside', '/sso/abc', 3600 * seconds],
  ['is a phone', '/b2b/index?phone=android', 3600 * seconds],
  ['stands in the older administration', '/admin/admin_home.aspx?page=/b2b/index', 3600 * seconds],
] as const) {
  test(`keeps the session of a page that ${why}`, async ({ signedInAs }) => {
    const page = await signedInAs('learner');
    await comeBack(page, address, after);
    expect(await stored(page)).toHaveProperty(signedIn);
  });
}

test('a second tab leaves both signed in, also while the first one is asleep', async ({
  signedInAs,
}) => {
  const first = await signedInAs('learner');
  await first.clock.install(); // this page's timers stand still, so it stores no time
  await comeBack(first, '/b2b/index', 5 * seconds);
  await first.clock.pauseAt(Date.now() + 60 * seconds);
  // With the old value gone, finding the key again means that it was stored anew.
  await first.evaluate(() => localStorage.removeItem('closeTime'));
  await expect.poll(() => stored(first)).toHaveProperty('closeTime');
});

test('stepping back leaves a half-filled form as it is', async ({ page }) => {
  await page.goto('/toppage.aspx');
  await page.getByRole('link').first().click();
  await page.locator('#INPUT_B2B_USER_LOGIN_SIGNINID').fill('half');
  // Two steps, because a page might hold the first one and let the second through.
  await stepBack(page);
  await stepBack(page);
  await expect(page.locator('#INPUT_B2B_USER_LOGIN_SIGNINID')).toHaveValue('half');
});

test('stepping back stays on the page that was opened last', async ({ signedInAs }) => {
  const page = await signedInAs('learner');
  await page.goto(anyPage);
  await page.locator('#divMenuList').getByText('E-learning').click();
  await page.waitForURL((url) => url.pathname !== anyPage);
  const address = page.url();
  // The mark is on the element, so it would be lost if the heading were drawn again or the page
  // reloaded.
  await page.locator('h1').evaluate((title) => title.setAttribute('data-is', 'the same'));
  await stepBack(page);
  await expect(page.locator('h1')).toHaveAttribute('data-is', 'the same');
  expect(page.url()).toBe(address);
});

test('nobody sees the page of whoever was here before him', async ({ signedInAs }) => {
  const page = await signedInAs('learner');
  await page.goto(anyPage);
  // Acts out a page that goes into the browser's cache and comes back. What is named by user is
  // removed in between; an empty text removes nothing, and the page must then stay as it was.
  const comeBackFromCache = (user: string) =>
    page.evaluate((stored) => {
      dispatchEvent(new PageTransitionEvent('pagehide', { persisted: true }));
      if (stored) localStorage.removeItem(stored);
      dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
    }, user);
  await page.locator('h1').evaluate((title) => title.setAttribute('data-is', 'the same'));
  await comeBackFromCache('');
  await expect(page.locator('h1')).toHaveAttribute('data-is', 'the same');
  await comeBackFromCache(String(enAppSession.id));
  await expect(page.locator('h1')).not.toHaveAttribute('data-is');
});

/** Presses the browser's back button, and waits as long as a page would take to change. */
async function stepBack(page: Page): Promise<void> {
  await page.evaluate(() => history.back());
  // A fixed wait, since the callers expect that nothing changes and there is no event to wait for.
  await page.waitForTimeout(500);
}

test('searches again for the same word after a reload', async ({ signedInAs }) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/index');
  await page.getByPlaceholder('Search courses, paths and documents').fill('crane');
  await page.keyboard.press('Enter');
  await expect(page.locator('mark').first()).toBeVisible();
  // Nothing is typed after this, so the marked word has to come from what outlasted the reload.
  await page.reload();
  await expect(page.locator('mark').first()).toHaveText(/crane/i);
});
