/*
 * Tests for people who work without a mouse or with a much enlarged page. They press real keys
 * through Playwright, then run small functions inside the page that measure the focused element or
 * look for parts that scroll sideways. These functions return plain strings and booleans, since
 * DOM nodes can't be handed back from the browser. An empty list means success, so a failure
 * prints the start of the offending markup.
 */
import { expect, type Page } from '@playwright/test';
import { pageAddresses } from '#testing/page-addresses';
import { test } from './test';

/**
 * The focused element, and whether the middle of its visible part is covered; undefined after the
 * last one.
 */
function lookAtFocus(): { name: string; isSeen: boolean } | undefined {
  const focused = document.activeElement;
  if (!focused || focused === document.body) return undefined;
  const { left, right, top, bottom } = focused.getBoundingClientRect();
  // The rectangle is cut to the window first, as elementFromPoint gives null outside it. A field
  // from x = -40 to 100 is probed at (0 + 100) / 2 = 50, not at 30.
  const across = (Math.max(left, 0) + Math.min(right, innerWidth)) / 2;
  const down = (Math.max(top, 0) + Math.min(bottom, innerHeight)) / 2;
  const there = document.elementFromPoint(across, down);
  // A hit on a child, such as the icon in a button, counts as seen, and so does a hit on an
  // ancestor. An unrelated element on top doesn't.
  const isSeen = there !== null && (focused.contains(there) || there.contains(focused));
  return { name: focused.outerHTML.slice(0, 200), isSeen };
}

/** The elements of a page that get the focus by Tab though they can't be seen. */
async function unseenStops(page: Page): Promise<string[]> {
  const unseen: string[] = [];
  // The limit ends the walk on a page where the focus goes round in circles; stops after the
  // hundredth aren't looked at.
  for (let stop = 0; stop < 100; stop++) {
    await page.keyboard.press('Tab');
    // A long list may still draw its rows.
    await page.evaluate(
      () => new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn))),
    );
    const focused = await page.evaluate(lookAtFocus);
    if (!focused) return unseen;
    if (!focused.isSeen) unseen.push(focused.name);
  }
  return unseen;
}

/**
 * Elements that scroll sideways, except tables. In an enlarged page one would have to scroll for
 * each line.
 */
function wideParts(): string[] {
  return [...document.querySelectorAll('*')]
    .filter((part) => {
      const scrolls = /auto|scroll/.test(getComputedStyle(part).overflowX);
      // The root scrolls without an overflow style of its own, so it counts whatever its style
      // says.
      const isOwn = part === document.scrollingElement || (scrolls && !part.querySelector('table'));
      return isOwn && part.scrollWidth > part.clientWidth;
    })
    .map(({ outerHTML }) => outerHTML.slice(0, 200));
}

for (const [path, what] of [
  ['/competency/list', 'a list with the way to the top over its end'],
  ['/authority/add', 'a form with a tree that is drawn while one passes it'],
] as const) {
  test(`whatever Tab reaches is in sight at four times the size: ${what}`, async ({
    signedInAs,
  }) => {
    const page = await signedInAs('admin');
    // A window of 1280 by 1024 that is enlarged four times has 320 by 256 CSS pixels left.
    await page.setViewportSize({ width: 320, height: 256 });
    await page.goto(pageAddresses.find((one) => one.path.endsWith(path))?.address ?? '');
    await page.locator('#mainloader.gone').waitFor({ state: 'attached' });
    await page.waitForLoadState('networkidle');
    expect(await page.evaluate(wideParts)).toEqual([]);
    expect(await unseenStops(page)).toEqual([]);
  });
}

test('the message of a refused form covers no field that it leads to', async ({ signedInAs }) => {
  const page = await signedInAs('learner');
  await page.setViewportSize({ width: 390, height: 800 });
  await page.goto('/b2b/user/profile');
  await page.getByLabel('First name').fill('');
  await page.getByLabel('First name').evaluate((field) => field.scrollIntoView());
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Nothing was updated')).toBeVisible();
  await expect(page.getByLabel('First name')).toBeFocused();
  // The focus alone isn't enough: a field can have it and still lie under the message.
  expect(await page.evaluate(lookAtFocus)).toMatchObject({ isSeen: true });
});

test('Space ticks an entry of a list, and takes the tick back', async ({ signedInAs }) => {
  const page = await signedInAs('admin');
  await page.goto('/admin/communication/triggeraudience');
  const box = page.getByRole('checkbox', { name: 'Gate' });
  // This focuses the box and sends key events, so the tick has to come from the handling of Space,
  // not from a click.
  await box.press('Space');
  await expect(box).toBeChecked();
  await box.press('Space');
  await expect(box).not.toBeChecked();
});
