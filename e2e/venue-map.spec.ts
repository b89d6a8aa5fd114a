/*
 * Drags the pin of a venue on the admin page's map and checks that address and latitude follow.
 * Errors of the page and its console are gathered from the start and must be none at the end.
 */
import { expect } from '@playwright/test';
import { menuOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import { tenantOf } from '#testing/signed-calls';
import { test } from './test';

test('a venue lies where its pin was dropped', async ({ signedInAs, world }) => {
  const page = await signedInAs('admin');
  const faults: string[] = [];
  page.on('pageerror', ({ message }) => faults.push(message));
  page.on('console', (line) => line.type() === 'error' && faults.push(line.text()));
  const menu = menuOf(tenantOf(world, 'b2b'));
  // The menu entry's ID is part of the address, so it is looked up in the demo data by its page.
  const entry = menu.find(({ PageUrl }) => PageUrl === 'addvenue')?.MenuStructureID;
  await page.goto(`/admin/subpagelist/${entry}/addvenue`);
  const [latitude, address] = [page.getByLabel('Latitude'), page.getByLabel('Address on the map')];
  await expect(latitude).toHaveValue('52.0705');

  const pin = page.locator('.place-pin');
  // Without the page's smooth scrolling.
  await pin.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  await pin.hover();
  // Hovering has put the pointer on the pin's centre, but x and y are its top left corner, so the
  // drag is shorter than 133 and 41 pixels by half the pin's size in x, and longer by that in y.
  const { x = 0, y = 0 } = (await pin.boundingBox()) ?? {};
  await page.mouse.down();
  await page.mouse.move(x + 133, y - 41, { steps: 5 });
  await page.mouse.up();
  await expect(address).toHaveValue('Quay 19, 2511 The Hague');
  await expect(latitude).toHaveValue(/^52\.071/);
  expect(faults).toEqual([]);
});
