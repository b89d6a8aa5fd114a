/*
 * Lays out a kitchen drawer and moves a frame about in it with real mouse movements, in a window
 * small enough that the drawer is drawn to scale. Positions on the screen are turned back into
 * millimetres, so the expected numbers don't depend on that scale.
 */
import { expect, type Page } from '@playwright/test';
import { test } from './test';

async function openDrawer(page: Page): Promise<void> {
  await page.goto('/b2b/kitchenfittings/14');
  await page.getByLabel('Height').selectOption('M');
  await page.getByLabel('Finish').selectOption('White');
  await page.getByLabel('Nominal length').selectOption('500');
  await page.getByLabel('Internal drawer width').fill('544');
  await page.getByRole('button', { name: 'Lay out the drawer' }).click();
}

test('frames are dragged into a drawer that is scaled down, about in it, and deleted', async ({
  signedInAs,
}) => {
  const page = await signedInAs('dealer', 'calculator');
  await page.setViewportSize({ width: 560, height: 320 });
  await openDrawer(page);
  const floor = page.locator('.floor');
  const frame = page.getByRole('group', { name: '402.00001' });
  /** Where the drawer begins, in millimetres. */
  const left = async () => {
    const [outside, inside] = [await floor.boundingBox(), await frame.boundingBox()];
    // Either box is missing while its element isn't shown. NaN equals no expected number, so the
    // poll goes on instead of failing with an error.
    if (!outside || !inside) return NaN;
    // The share of the floor's width times 500: a frame that begins at two fifths of it stands at
    // 200.
    return Math.round(((inside.x - outside.x) / outside.width) * 500);
  };
  const box = await floor.boundingBox();
  if (!box) throw new Error('The drawer has no floor');
  expect(box.y + box.height).toBeLessThanOrEqual(320);

  // A share of 0.42 puts the pointer at 210 mm, while the frame is to begin at 200.
  const position = { x: box.width * 0.42, y: box.height / 2 };
  await page.getByRole('button', { name: 'Frame 250' }).dragTo(floor, { targetPosition: position });
  await expect.poll(left).toBe(200);

  const grip = frame.locator('.grip').last();
  const held = await grip.boundingBox();
  if (!held) throw new Error('The frame has no grip');
  await page.mouse.move(held.x + 5, held.y + 5);
  await page.mouse.down();
  // Moves left by 0.21 × 500 = 105 mm. From 200 that would be 95, yet the frame must come to rest
  // at 100.
  await page.mouse.move(held.x + 5 - box.width * 0.21, held.y + 5, { steps: 4 });
  await page.mouse.up();
  await expect.poll(left).toBe(100);

  await frame.click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await expect(frame).toHaveCount(0);
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Discard the changes' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});
