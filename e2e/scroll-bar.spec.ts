/*
 * Compares the right edge of the head before and after the news open, on a page without a scroll
 * bar and on one with it.
 */
import { expect } from '@playwright/test';
import { findChromium } from '#tools/find-chromium';
import { test } from './test';

// Playwright hides scroll bars in a headless browser by default, and then both pages would measure
// alike.
test.use({
  launchOptions: { executablePath: findChromium(), ignoreDefaultArgs: ['--hide-scrollbars'] },
});

test('the head stays where it is when the news open, and fills the window', async ({
  signedInAs,
}) => {
  const page = await signedInAs('learner');
  const head = page.locator('.m-header');
  const end = () => head.evaluate((element) => element.getBoundingClientRect().right);
  for (const [address, isLong] of [
    ['/b2b/contact', false],
    ['/b2b/index', true],
  ] as const) {
    await page.goto(address);
    await expect(page.getByRole('heading', { level: 1 })).toBeVisible();
    const width = await page.evaluate(() => innerWidth);
    // innerWidth includes the scroll bar, so the head ends short of it on the long page.
    await expect.poll(async () => (await end()) < width).toBe(isLong);
    const before = await end();
    await page.locator('#m_topbar_notification_icon').click();
    await expect(page.locator('#hidediv')).toBeVisible();
    expect(await end()).toBe(before);
  }
});
