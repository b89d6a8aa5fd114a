import { expect, type Page } from '@playwright/test';
import { type PageAddress, pageAddresses } from '#testing/page-addresses';
import { speak, test } from './test';

/** Languages with long words, with long texts, and from right to left. */
const languages = ['de', 'ta', 'ar'] as const;

/** One address of each kind of page that learners see. */
const pages = [
  ...new Map(
    pageAddresses
      .filter(({ path }) => !/^\/admin|launchmedia$/.test(path))
      .map((page) => [page.kind, page]),
  ).values(),
];

/** What is too large for a phone: pages that scroll sideways, and buttons of three lines. */
async function tooLarge(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    const beyond = document.documentElement.scrollWidth - innerWidth;
    const high = [...document.querySelectorAll<HTMLElement>('app-root .ant-btn')].filter(
      (button) => {
        const { lineHeight, paddingBlock } = getComputedStyle(button);
        const inside = button.clientHeight - 2 * parseFloat(paddingBlock);
        return inside > 2.5 * parseFloat(lineHeight);
      },
    );
    return [
      ...(beyond > 0 ? [`scrolls sideways by ${beyond}`] : []),
      ...high.map(({ innerText }) => `has a high button: ${innerText}`),
    ];
  });
}

for (const [at, language] of languages.entries()) {
  // Each page shows in one of the languages, and each language on pages of every subject.
  const own = pages.filter((_, i) => i % languages.length === at);
  const visitors = Map.groupBy(
    own,
    ({ tenant, user }, i) => `${user ?? 'nobody'} of ${tenant} (${1 + Math.floor(i / 15)})`,
  );
  for (const [visitor, seen] of visitors) {
    test(`pages of ${visitor} fit on a phone in "${language}"`, async ({ signedInAs }) => {
      const [{ tenant, user }] = seen as [PageAddress, ...PageAddress[]];
      const page = await signedInAs(user, tenant);
      await page.setViewportSize({ width: 390, height: 844 });
      await speak(page, language);
      for (const { address, path } of seen) {
        await page.goto(address);
        await page.locator('#mainloader.gone').waitFor({ state: 'attached' });
        await page.waitForLoadState('networkidle');
        await expect(page.locator('html')).toHaveAttribute('lang', language);
        expect(await tooLarge(page), path).toEqual([]);
      }
    });
  }
}
